import { buy, type Purchase } from '#common/pay/buy';
import { convertConfigPropsToPbDatas } from '#common/rewards/rewardLists';
import type { GiftModel } from '#config/generated/models';
import { Prefab } from '#engine/assets/assets';
import { Sprite } from '#engine/components/Sprite';
import { instantiate } from '#engine/prefab/instantiate';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { i18nManager } from '#framework/texts/i18nManager';
import { ChildView } from '#framework/views/ChildView';
import { paintButton } from '#framework/widgets/paintButton';
import { payments } from '#platform/pay/payments';
import { EnRewardType as Kind, type RewardItem } from '#schema/pb';
import { GiftBoxGoods } from '#shell/rewards/GiftBoxGoods';
import { createPackPurchase } from './createPackPurchase';
import { GiftPackController } from './GiftPackController';
import { GiftQuotaType } from './quotas';
import { SurpriseInfo } from './SurpriseInfo';
import { showPack } from './showPack';

const RESET_PERIODS: readonly GiftQuotaType[] = [
  GiftQuotaType.EveryDay,
  GiftQuotaType.EveryWeek,
  GiftQuotaType.EveryMonth,
];

/**
 * A pack with its contents and a buy button. Used on the store's page with gift packs and in the windows of live
 * events.
 */
@registerClass('GiftBoxItem')
export class GiftBoxItem extends ChildView<'remote/-views/store/parts/gift_box_item_style_1'> {
  giftModel: GiftModel | undefined;
  /** True in the store. The number of purchases left is shown as "1/2" there, and as "限购1次" elsewhere. */
  isShop = true;
  /**
   * True if the player can tap a surprise in the pack to see what it may contain. A surprise is a reward with a random
   * amount.
   */
  CanTouchItem = false;
  /** True if the event of the pack has ended. The pack can't be bought then. */
  isEventOver = false;
  /** Returns true if the explanation of a surprise opens automatically. */
  shouldExplainSurprise = (): boolean => false;
  /** Called when the player starts a purchase. By default, reports it like a purchase of a scratch card pack. */
  onBuy = (id: string): void => Entry.getController('ActivityGiftpackController')?.trackViewBuyEvent(id);
  protected goods: GiftBoxGoods[] = [];

  override onInit(): void {
    this.addClickEventListenerByName('buyBtn', () => void this.pay());
    this.addEventListener(EventName.GIFT_PACK_UP, () => this.nextFrameCall(() => this.upUI()));
  }

  setModel(row: GiftModel): void {
    this.giftModel = row;
  }

  /** Shows or hides the content. Cells outside of the visible area are hidden. */
  set nodeActive(active: boolean) {
    this.setNodeActive('disNode', active);
  }

  upUI(): void {
    const row = this.giftModel;
    if (!row) return;
    this.showLeft(row);
    this.setText('priceLabel', `￥${row.price}`);
    showPack(row, {
      picture: this.getComponentWithName('pack_img', Sprite),
      discount: this.getNodeWithName('dis_bg'),
      originalPrice: this.getNodeWithName('org'),
    });
    const title = this.getComponentWithName('card_name_sprite', Sprite);
    const words = title?.atlas?.getSpriteFrame(row.pagetitle);
    if (title && words) title.spriteFrame = words;
    if (!this.goods.length) this.buildGoods(row);
    this.upTime();
  }

  /** Starts or stops the rotating light behind the contents. */
  setLightActive(isShining: boolean): void {
    for (const each of this.goods) isShining ? each.startLight() : each.stopLight();
  }

  /** Updates the remaining time of the pack and the colour of its buy button. */
  upTime(): void {
    const row = this.giftModel;
    const packs = Entry.getController(GiftPackController);
    if (!row || !packs) return;
    const left = row.countdown > 0 ? packs.conuntGiftTime(row.id) : 'No';
    const isOver = row.countdown > 0 && left === 'No';
    const renews = row.countdown <= 0 && RESET_PERIODS.includes(row.type);
    this.setNodeActive('count_down_bg', left !== 'No' || renews);
    this.setText('count_down', renews ? packs.getGiftPackResetTimeById(row.type) : left);
    paintButton(this.getNodeWithName('buyBtn'), isOver || this.isEventOver ? 'grey' : 'green');
  }

  /** Number of purchases left until the limit of the pack. */
  protected leftOf(row: GiftModel): number {
    return Entry.getController(GiftPackController)?.leftOf(row) ?? 0;
  }

  protected purchaseOf(row: GiftModel): Purchase {
    return createPackPurchase(row);
  }

  protected onGoodsBuilt(cell: GiftBoxGoods, { type, itemId }: RewardItem): void {
    if (this.CanTouchItem && type === Kind.REWARD_TYPE_RANDOM_SOURCE) this.explain(cell, itemId);
  }

  private showLeft(row: GiftModel): void {
    const left = this.leftOf(row);
    const isLimited = row.limitNum !== -1;
    const isSoldOut = isLimited && left < 1;
    this.setNodeActive('buyBtn', !isSoldOut);
    this.setNodeActive('buied_btn', isSoldOut);
    this.setNodeActive('count_bg', isLimited && !isSoldOut);
    this.setNodeActive('buy_count', isLimited && !isSoldOut);
    this.setText('count_bg', i18nManager.getLabel(this.isShop ? 'pack_left' : 'pack_limited'));
    this.setText('buy_count', this.isShop ? `${left}/${row.limitNum}` : i18nManager.getLabel('pack_times', [left]));
  }

  private buildGoods(row: GiftModel): void {
    const template = this.getAssetWithName('gift_box_goods', Prefab);
    const place = this.getNodeWithName('goodsLayer');
    if (!template || !place) return;
    for (const each of [...place.children]) each.destroy();
    this.goods = convertConfigPropsToPbDatas(row.props).map((reward) => {
      const node = instantiate(template);
      place.addChild(node);
      const cell = new GiftBoxGoods(this);
      cell.bindNode(node);
      cell.upUI(reward);
      this.onGoodsBuilt(cell, reward);
      return cell;
    });
  }

  /** Opens an explanation when the player taps the surprise, or automatically if `shouldExplainSurprise` is true. */
  private explain(cell: GiftBoxGoods, surprise: string): void {
    const info = SurpriseInfo.create(this, surprise, cell.boundNode);
    if (!info) return;
    cell.showRedDotNode();
    cell.setTouchEvent(() => info.toggle());
    if (this.shouldExplainSurprise()) this.delayCall(0.6, () => info.popUp());
  }

  private async pay(): Promise<void> {
    const row = this.giftModel;
    if (!row || !Entry.getController(GiftPackController)?.getGitfIsValidById(row.id) || payments.isBuying(row.id))
      return;
    if (this.isEventOver || (row.limitNum > 0 && this.leftOf(row) < 1)) return;
    trackEvent('GiftClickBtn', { gift_id: row.id });
    this.onBuy(row.id);
    await buy(this.purchaseOf(row));
  }
}
