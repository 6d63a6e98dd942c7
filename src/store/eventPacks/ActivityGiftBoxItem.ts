import type { Purchase } from '#common/pay/buy';
import type { GiftModel } from '#config/generated/models';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { trackEvent } from '#framework/hooks/trackEvent';
import { i18nManager } from '#framework/texts/i18nManager';
import { EnPayPointType, EnRewardType as Kind, type RewardItem } from '#schema/pb';
import type { GiftBoxGoods } from '#shell/rewards/GiftBoxGoods';
import { createPackPurchase } from '../packs/createPackPurchase';
import { GiftBoxItem } from '../packs/GiftBoxItem';
import { type SignChooser, signChooserFor } from './signChooser';

/** A pack of a live event, with the number of purchases that are left. */
@registerClass('ActivityGiftBoxItem')
export class ActivityGiftBoxItem extends GiftBoxItem {
  override isShop = false;
  /** Returns the number of purchases that count towards the pack's limit. */
  countOf: (id: string) => number = () => 0;
  targetPointType = EnPayPointType.ACTIVITY_GIFT;
  private zodiacFreeBox: SignChooser | undefined;
  private loadingChooser: Promise<SignChooser | undefined> | undefined;
  /**
   * Called after a purchase. Each callback replaces the picture of a chosen zodiac sign with the usual picture of the
   * reward.
   */
  private readonly resetCallbacks: (() => void)[] = [];
  private triggerType = 0;
  private payTag = '';

  override onInit(): void {
    super.onInit();
    this.addEventListener(EventName.GIFT_PACK_UP, () => {
      this.zodiacFreeBox?.resetSelect();
      for (const show of this.resetCallbacks) show();
      this.nextFrameCall(() => this.upUI());
    });
  }

  override upUI(): void {
    super.upUI();
    const row = this.giftModel;
    if (row) this.setText('buy_count', i18nManager.getLabel('pack_limited_to', [this.leftOf(row)]));
  }

  setTriggerType(openType: number): void {
    this.triggerType = openType;
  }

  setPayTag(payTagId: string): void {
    this.payTag = payTagId;
  }

  protected override leftOf({ id, limitNum }: GiftModel): number {
    return limitNum - this.countOf(id);
  }

  protected override purchaseOf(row: GiftModel): Purchase {
    const purchase = createPackPurchase(row, {
      point: this.targetPointType,
      signs: this.zodiacFreeBox?.selectZodiacIds ?? [],
    });
    const signs = purchase.rewards?.filter(({ type }) => type === Kind.REWARD_TYPE_ZODIAC).map(({ itemId }) => itemId);
    trackEvent('three_level_gift_buy', {
      gift_id: row.id,
      open_type: this.triggerType,
      sub_par: signs ?? [],
      paytag: this.payTag,
    });
    return purchase;
  }

  protected override onGoodsBuilt(cell: GiftBoxGoods, reward: RewardItem): void {
    super.onGoodsBuilt(cell, reward);
    const node = cell.boundNode;
    // Hides raffle tickets. `ThreeGiftPackView` shows their number.
    if (reward.type === Kind.REWARD_TYPE_LOVER_REWARD_TICKET) node.active = false;
    if (reward.type !== Kind.REWARD_TYPE_ZODIAC_FREE_BOX) return;
    this.resetCallbacks.push(() => cell.upUI(reward));
    cell.setTouchEvent(() => void this.chooseSigns(cell, reward.amount));
  }

  /**
   * Opens the `SignChooser` of this pack. It is created at the first tap, because its position depends on the position
   * of the cell.
   */
  private async chooseSigns(cell: GiftBoxGoods, maxSigns: number): Promise<void> {
    const { giftModel: row, parentView: page } = this;
    if (!row || !page || (row.limitNum > 0 && this.leftOf(row) < 1)) return;
    const chooserOptions = {
      page,
      giftId: row.id,
      maxSigns,
      icon: cell.getRewardIcon(),
      at: cell.boundNode.worldPosition,
    };
    this.loadingChooser ??= signChooserFor(chooserOptions);
    this.zodiacFreeBox = await this.loadingChooser;
    if (!this.zodiacFreeBox) this.loadingChooser = undefined;
    this.zodiacFreeBox?.setActivite(true);
  }
}
