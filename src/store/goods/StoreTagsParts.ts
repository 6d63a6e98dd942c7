/*
 * Fills in the title, the countdown and the refresh button of a shelf. upModel() of the base class
 * stores the row and calls resetShow(), while the countdown is also rewritten through upTime() as
 * time passes. The button takes the diamonds itself, and leaves what follows to the callback
 * `clickEvent`.
 */
import { packNumber } from '#config/packNumber';
import { PlayerManager } from '#data/PlayerManager';
import { Sprite } from '#engine/components/Sprite';
import { ResourceType, UseType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { TipsManager } from '#framework/views/TipsManager';
import { RefreshType } from './refreshTimes';
import { StorePart } from './StorePart';

/* The heading of a shelf. Its data comes from the first goods of the shop. */

export class StoreTagsBg extends StorePart<'store_tags_bg'> {
  protected resetShow(): void {
    this.getComponentWithName('title', Sprite)?.setFrameByName(`UI_shop_title_text_${this.model?.type}`);
  }
}

/** Shows the time until the shop is refreshed. */
export class StoreTagsLabel extends StorePart<'store_tags_label'> {
  upTime(): void {
    const store = Entry.getController('StoreViewController');
    const hour = this.model?.RefreshType ? (store?.getRefreshTimeByModel(this.model) ?? -1) : -1;
    // -1 stands for a shop without a refresh time. The old text then stays, and resetShow() hides
    // its node if the row has no refresh type.
    if (store && hour > 0) this.setText('countTime', store.getResetTimeToString(hour));
  }

  protected resetShow(): void {
    this.setNodeActive('countTimeNode', (this.model?.RefreshType ?? RefreshType.NONE) !== RefreshType.NONE);
    this.upTime();
  }
}

/** Button that immediately refreshes the goods of its shelf for diamonds. */
export class StoreTagsBtn extends StorePart<'store_tags_btn'> {
  /**
   * The owner of the shelf must set this, because refresh() itself changes no goods.
   */
  clickEvent: (() => void) | undefined;

  override onInit(): void {
    this.addClickEventListener(this.boundNode, () => this.refresh());
  }

  get canShow(): boolean {
    return this.model?.RefreshType === RefreshType.Manual;
  }

  protected resetShow(): void {
    this.boundNode.active = this.canShow;
    this.setText('diamondCount', this.cost);
  }

  private get cost(): number {
    return packNumber('refreshDiamonds');
  }

  private refresh(): void {
    const { cost, model } = this;
    // This check comes before the payment, so a shop that has nothing to renew costs no diamonds.
    if (!model || !Entry.getController('StoreViewController')?.canRenew(model.type)) {
      TipsManager.instance?.show('UI_store_all_new');
      return;
    }
    // minusResource() checks and takes the diamonds in one step. Missing player data counts as a
    // failed payment.
    if (!PlayerManager.instance?.userResData.minusResource(ResourceType.Diamond, cost, UseType.StoreRefresh)) {
      TipsManager.instance?.show('tishi_nodiamond');
      return;
    }
    this.clickEvent?.();
    // Comes after the callback, so that the payment and the changes of the callback are synced
    // together.
    PlayerManager.sync();
    trackEvent('StoreRefresh', { cost });
  }
}
