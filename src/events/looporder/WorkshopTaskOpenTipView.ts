import { Entry } from '#framework/Entry';
import { registerClass } from '#framework/registry';
import { BaseView } from '#framework/views/BaseView';
import { TipsManager } from '#framework/views/TipsManager';
import { i18nRichText } from '#framework/widgets/i18nRichText';
import type {} from '#store/packs/GiftPackViewController';
import { dressPlace } from './dressHelper';
import type { LoopRun } from './LoopRun';

/** Diamonds for the time until the next run. The price falls while the player thinks about it. */
@registerClass('WorkshopTaskOpenTipView')
export class WorkshopTaskOpenTipView extends BaseView<'remote/-activity/-workShop/opentip/workshop_task_open_tip_view'> {
  private run: LoopRun | undefined;

  viewPrefabDirectory(): string {
    return 'remote/-activity/-workShop/opentip';
  }

  override onInit(): void {
    this.addClickEventListenerByName('cancel_btn', () => this.viewController?.hideView());
    this.addClickEventListenerByName('ensure_btn', () => this.buy());
    this.loopCall(1, 1, () => this.follow());
  }

  override onOpen(run: LoopRun): void {
    this.run = run;
    dressPlace(this, run.host);
    this.follow();
  }

  override onClose(): void {
    this.run = undefined;
  }

  private follow(): void {
    const { run } = this;
    if (!run) return;
    // By now it costs nothing, or has begun by itself.
    if (run.price > 0) this.getComponentWithName('content', i18nRichText)?.setParams(run.price);
    else this.viewController?.hideView();
  }

  private buy(): void {
    if (this.run?.openEarly() !== 'tooDear') {
      this.viewController?.hideView();
      return;
    }
    Entry.getController('GiftPackViewController')?.showSYLB();
    TipsManager.instance?.show('tishi_nodiamond');
  }
}
