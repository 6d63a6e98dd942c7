/*
 * Fills one cell of the shop with goods and handles taps on its button. upUI stores the goods as
 * the model, refreshes the lock and the price on each call, and rebuilds the pictures only for
 * another orderGift. A tap goes to clickGetBtn, which works on the stored model but asks the shop
 * controller again whether these goods come first. Each reward picture is a child view of its own
 * inside the cell.
 */
import { buy } from '#common/pay/buy';
import { windowTitleOf } from '#common/pay/windowTitleOf';
import { convertConfigPropsToPbDatas } from '#common/rewards/rewardLists';
import type { UnlimitedGiftModel } from '#config/generated/models';
import { Sprite } from '#engine/components/Sprite';
import { engine } from '#engine/Engine';
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { tween } from '#engine/Tween';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { trackEvent } from '#framework/hooks/trackEvent';
import type { BaseView } from '#framework/views/BaseView';
import { ChildView } from '#framework/views/ChildView';
import { paintButton } from '#framework/widgets/paintButton';
import { canWatchOrSkip, watchOrSkip } from '#platform/ad/rewardedVideos';
import { payments } from '#platform/pay/payments';
import { RewardAdSpot } from '#platform/RewardAdSpot';
import { EnRewardType as Kind, EnPayPointType as Point, type RewardItem } from '#schema/pb';
import { RewardManager } from '#shell/rewards/RewardManager';
import { isFree, LittleShopViewController } from './LittleShopViewController';

/** Scales of the reward pictures in cells with one, two, or more rewards. */
const REWARD_SCALES = [1.2, 1, 0.8] as const;

/** One cell of the little shop. Only the goods in the first cell can be taken, the others are locked. */
export class ShopItem extends ChildView<'remote/-views/-littleshop/prefab/shop_item'> {
  private model: UnlimitedGiftModel | undefined;
  /**
   * The orderGift whose rewards are in the cell now.
   */
  private shownGift = 0;

  constructor(
    page: BaseView,
    node: Node,
    private readonly shop: LittleShopViewController,
  ) {
    super(page);
    this.bindNode(node);
  }

  override onInit(): void {
    this.addClickEventListenerByName('buyButton', () => void this.clickGetBtn());
  }

  /** `position` is the index of the cell. The goods at 0 can be taken. */
  upUI(gift: UnlimitedGiftModel | undefined, position: number): void {
    if (!gift) return;
    this.model = gift;
    const isOffered = position === 0;
    this.setNodeActive('lock', !isOffered);
    this.setNodeActive('mask', !isOffered);
    this.setNodeActive('chaozhi', gift.priceTag === 1);
    this.pulse(isOffered);
    this.showPrice(gift);
    // The position and the ad state can change while the goods stay the same, so the lines above
    // run each time. Building rewards destroys and instantiates nodes, so it waits for another
    // orderGift.
    if (this.shownGift === gift.orderGift) return;
    this.shownGift = gift.orderGift;
    this.showRewards(convertConfigPropsToPbDatas(String(gift.orderGift)));
    this.showArt(gift);
  }

  get lock(): Node | undefined {
    return this.getNodeWithName('lock');
  }

  get pointsIcon(): Node | undefined {
    return this.getNodeWithName('points_icon');
  }

  private pulse(isPulsing: boolean): void {
    const button = this.getNodeWithName('buyButton');
    if (!button) return;
    // The tween repeats forever, so the old one must stop first, or each refresh would add another
    // to the same button. It can stop halfway, for example at 1.1, hence the reset of the scale.
    engine.tweens.stopAllByTarget(button);
    button.scale = 1;
    if (!isPulsing) return;
    const calm = { easing: 'quadInOut' } as const;
    tween(button).to(0.5, { scale: 1.15 }, calm).to(0.5, { scale: 1 }, calm).repeatForever().start();
  }

  /**
   * Free goods show only the free label, and goods for money only the price. The rest count as
   * video goods and show the icon together with the free label. Only they can get a grey button,
   * if no ad can be watched or skipped.
   */
  private showPrice(gift: UnlimitedGiftModel): void {
    const isPaid = !isFree(gift) && gift.moneyType === ResourceType.Money;
    const isVideo = !isFree(gift) && !isPaid;
    this.setNodeActive('priceIcon', isVideo);
    this.setNodeActive('priceLabel', isPaid);
    this.setNodeActive('free', !isPaid);
    this.setText('priceLabel', `￥${gift.price}`);
    paintButton(
      this.getNodeWithName('buyButton'),
      isVideo && !canWatchOrSkip(RewardAdSpot.LittleShop) ? 'grey' : 'green',
    );
  }

  private showArt({ order, points }: UnlimitedGiftModel): void {
    const atlas = this.shop.spriteResource;
    // The plates repeat after MAX_SHOW_ITEM_COUNT goods. A multiple of that count leaves the
    // remainder 0, which the second operand turns into the last plate.
    const plate = order % LittleShopViewController.MAX_SHOW_ITEM_COUNT || LittleShopViewController.MAX_SHOW_ITEM_COUNT;
    const [ground, icon] = [this.getComponentWithName('bg', Sprite), this.getComponentWithName('points_icon', Sprite)];
    if (ground) ground.spriteFrame = atlas?.getSpriteFrame(`big0${plate}`);
    if (icon) icon.spriteFrame = atlas?.getSpriteFrame('icon');
    this.setNodeActive('points_node', this.shop.isUserBelongCondition());
    this.setText('points', `×${points}`);
  }

  private showRewards(rewards: readonly RewardItem[]): void {
    const row = this.getNodeWithName('h_rewardLayout');
    row?.destroyAllChildren();
    for (const reward of rewards) {
      const isItem = reward.type === Kind.REWARD_TYPE_MERGE_ITEM;
      const template = this.parentView?.getPrefabWithName(isItem ? 'shop_merge_item' : 'shop_resource');
      if (!template) continue;
      const node = instantiate(template);
      // Two rewards give index 1 and scale 1. Five give index 4, which is outside the list, so 0.8
      // applies.
      node.scale = REWARD_SCALES[rewards.length - 1] ?? REWARD_SCALES[2];
      row?.addChild(node);
      new ShopReward(this, node).fill(reward);
    }
  }

  private async clickGetBtn(): Promise<void> {
    const { model: gift, shop } = this;
    // A tap does nothing before the first goods are set, during a payment for the same goods, or
    // in a locked cell. The first id is read again here because the chain may have moved since the
    // cell was filled.
    if (!gift || payments.isBuying(gift.id) || shop.getShowRreards()[0] !== gift.id) return;
    // Built before claimGoods moves the chain on, so the report describes the shop at the time of
    // the tap.
    const report = { goods_level: shop.getGoodsLevel(gift.id), paytag: shop.shopData?.payTagId ?? '' };
    trackEvent('unlimited_gift_btn_click', report);
    if (isFree(gift)) shop.claimGoods(gift);
    else if (gift.moneyType === ResourceType.Video)
      watchOrSkip(RewardAdSpot.LittleShop, (watched) => watched && shop.claimGoods(gift));
    else {
      const { id, price } = gift;
      trackEvent('unlimited_gift_buy', { ...report, price, gift_id: id });
      await buy({ point: Point.LITTLE_SHOPE, id, price, name: '小卖部', title: windowTitleOf(this.shop.getView()) });
    }
  }
}

/**
 * Serves both reward prefabs, so each of them needs nodes named icon and value.
 */
class ShopReward extends ChildView<'remote/-views/-littleshop/prefab/shop_resource'> {
  constructor(page: BaseView, node: Node) {
    super(page);
    this.bindNode(node);
  }

  fill(reward: RewardItem): void {
    RewardManager.showReward(this.getComponentWithName('icon', Sprite), reward);
    this.setText('value', `×${reward.amount}`);
    this.setNodeActive('value', reward.amount > 1);
  }
}
