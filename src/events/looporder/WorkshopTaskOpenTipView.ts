import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { BaseView } from '#framework/views/BaseView';
import { TipsManager } from '#framework/views/TipsManager';
import { i18nRichText } from '#framework/widgets/i18nRichText';
import type {} from '#store/packs/GiftPackViewController';
import { decorateWindow } from './decorateWindow';
import type { LoopRun } from './LoopRun';

/** Window that sells an earlier start of the next round. The price falls while the window is open. */
@registerClass('WorkshopTaskOpenTipView')
export class WorkshopTaskOpenTipView extends BaseView<'remote/-activity/-workShop/opentip/workshop_task_open_tip_view'> {
  private run: LoopRun | undefined;

  override onInit(): void {
    this.addClickEventListenerByName('cancel_btn', () => this.viewController?.hideView());
    this.addClickEventListenerByName('ensure_btn', () => this.buyStart());
    this.loopCall(1, 1, () => this.updatePrice());
  }

  override onOpen(run: LoopRun): void {
    this.run = run;
    decorateWindow(this, run.helperSkin);
    this.updatePrice();
  }

  override onClose(): void {
    this.run = undefined;
  }

  private updatePrice(): void {
    const { run } = this;
    if (!run) return;
    // The price is 0 if the pause is over or the round has started. Then there is nothing to buy.
    if (run.price > 0) this.getComponentWithName('content', i18nRichText)?.setParams(run.price);
    else this.viewController?.hideView();
  }

  private buyStart(): void {
    if (this.run?.buyStart() !== 'tooDear') {
      this.viewController?.hideView();
      return;
    }
    Entry.getController('GiftPackViewController')?.showSYLB();
    TipsManager.instance?.show('tishi_nodiamond');
  }
}
