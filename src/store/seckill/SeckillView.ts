/*
 * Shows the pack and takes its changing state from `SeckillViewController` on each refresh,
 * without keeping a copy. The rewards are laid out once at the start, and the price and picture
 * are set on each opening. The buttons and the clock are refreshed on opening, after a pack event
 * and once a second while the window is active, so they follow the sale without any tap.
 */
import { buy } from '#common/pay/buy';
import { windowTitleOf } from '#common/pay/windowTitleOf';
import { rewardTypeToResType } from '#common/rewards/rewardKinds';
import { convertConfigPropsToPbDatas } from '#common/rewards/rewardLists';
import { Sprite } from '#engine/components/Sprite';
import { instantiate } from '#engine/prefab/instantiate';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { i18nManager } from '#framework/texts/i18nManager';
import { BaseView } from '#framework/views/BaseView';
import { CommonRewardItem } from '#shell/rewards/CommonRewardItem';
import { createPackPurchase } from '../packs/createPackPurchase';
import { showPack } from '../packs/showPack';

const REWARD_GAP = 50;
/**
 * Just one of these nodes is visible at a time. The list also gives `currentButton` its return
 * type, so a name that isn't in it doesn't compile.
 */
const BUTTONS = ['no_begin_btn', 'buy_btn', 'buied_btn', 'end_btn'] as const;

/** The window of the flash sale. It shows the pack before, during and after the sale. */
@registerClass('SeckillView')
export class SeckillView extends BaseView<'remote/seckill/seckill_view'> {
  override onInit(): void {
    this.showRewards();
    this.addClickEventListenerByName('buy_btn', () => void this.pay());
    this.addEventListener(EventName.GIFT_PACK_UP, () => this.upUI());
    this.loopCall(1, 1, () => this.isActive() && this.upUI());
  }

  override onOpen(): void {
    const row = this.sale?.seckillGiftModel;
    if (!row) return;
    this.setText('price', `￥${row.price}`);
    showPack(row, {
      picture: this.getComponentWithName('pack_img', Sprite),
      discount: undefined,
      originalPrice: this.getNodeWithName('org'),
    });
    this.upUI();
  }

  private get sale() {
    return Entry.getController('SeckillViewController');
  }

  private upUI(): void {
    const { sale } = this;
    if (!sale) return;
    const hasBegun = sale.isBeginBuy();
    const button = this.currentButton();
    for (const each of BUTTONS) this.setNodeActive(each, each === button);
    this.setNodeActive('pic_buy02', hasBegun);
    const left = hasBegun ? sale.getEndTimeToString() : sale.getStartTimeToString();
    // The controller returns "No" if no time is left or the sale has no end day. The clock is then
    // hidden.
    this.setNodeActive('clock', left !== 'No');
    this.setText('count_time', i18nManager.getLabel(hasBegun ? 'UI_buy_countdown' : 'UI_miaosha_countdown', [left]));
    if (!hasBegun) this.setText('begin_lable', left);
  }

  /**
   * The order of the checks matters: a pack that isn't on sale yet is also not valid, so the start
   * is tested before the validity.
   */
  private currentButton(): (typeof BUTTONS)[number] {
    const row = this.sale?.seckillGiftModel;
    if (!this.sale?.isBeginBuy()) return 'no_begin_btn';
    if (this.sale.isValidNow) return 'buy_btn';
    // The offer is no longer valid here. If purchases are left, the time has run out; if none are
    // left, the player has used them up. A missing row or controller counts as none left.
    return row && (Entry.getController('GiftPackController')?.leftOf(row) ?? 0) > 0 ? 'end_btn' : 'buied_btn';
  }

  private showRewards(): void {
    const template = this.getPrefabWithName('common_reward_Item');
    const place = this.getNodeWithName('reward_items');
    const rewards = convertConfigPropsToPbDatas(this.sale?.seckillGiftModel?.props ?? '');
    if (!template || !place) return;
    // A single reward is centred. Two or more fill two columns from the left.
    const columns = rewards.length < 2 ? 1 : 2;
    rewards.forEach(({ type, itemId, amount }, k) => {
      const node = instantiate(template);
      const step = node.width + REWARD_GAP;
      // With a node width of 100 the step is 150: the first two rewards lie at x = -75 and 75, and
      // the third starts a new row at x = -75, y = -150.
      node.position = { x: ((k % columns) - (columns - 1) / 2) * step, y: -Math.floor(k / columns) * step };
      place.addChild(node);
      // Rewards without an item id are shown by their resource type, or by the raw reward type if
      // it has no resource type.
      node.getComponent(CommonRewardItem)?.upValue(amount, itemId || String(rewardTypeToResType(type) ?? type));
    });
  }

  private async pay(): Promise<void> {
    const row = this.sale?.seckillGiftModel;
    if (!row) return;
    trackEvent('GiftClickBtn', { gift_id: row.id });
    // `name` and `title` follow the spread, so they replace any values of the same name in it.
    await buy({ ...createPackPurchase(row), name: '秒杀礼包', title: windowTitleOf(this) });
  }
}
