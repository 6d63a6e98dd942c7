/*
 * Fills the window that sells a gift box for money and starts the payment. The offer comes from
 * the view controller; `onInit` turns its configured goods into reward cells once, and keeps the
 * same filtered list so that `pay` can report its length. Without an offer the window can still be
 * closed, but it shows no rewards and a click on the buy button does nothing.
 */
import { buy } from '#common/pay/buy';
import { windowTitleOf } from '#common/pay/windowTitleOf';
import { convertConfigPropsToPbDatas } from '#common/rewards/rewardLists';
import type { Button } from '#engine/components/Button';
import { Label } from '#engine/components/Label';
import type { Layout } from '#engine/components/Layout';
import { Sprite } from '#engine/components/Sprite';
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { registerClass } from '#framework/classes/registry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { BaseView } from '#framework/views/BaseView';
import { TemplateRef } from '#framework/views/TemplateRef';
import { EnRewardType as Kind, EnPayPointType as Point, type RewardItem } from '#schema/pb';
import { RewardManager } from '#shell/rewards/RewardManager';
import type { CardGiftViewController } from './CardGiftViewController';

/**
 * Rewards of other types get no cell and are not part of the count that `pay` passes on.
 */
const SHOWN_REWARD_TYPES: readonly Kind[] = [
  Kind.REWARD_TYPE_POWER,
  Kind.REWARD_TYPE_DIAMOND,
  Kind.REWARD_TYPE_MERGE_ITEM,
];

/** Nodes and components of the window, found by name. */
@registerClass('CardGiftViewRef')
export class CardGiftViewRef extends TemplateRef {
  declare readonly container: Node;
  declare readonly reward: Node;
  declare readonly rewardLayout: Layout;
  declare readonly buyBtnButton: Button;
  declare readonly btnCloseButton: Button;
  declare readonly priceLabel: Label;
  declare readonly orgPriceLabel: Label;
}

/**
 * Fills one copy of the `reward_item` prefab. All the work happens in the constructor, and the
 * caller only needs `node` to add it to the window.
 */
class CardGiftRewardCell {
  constructor(
    readonly node: Node,
    reward: RewardItem,
  ) {
    RewardManager.showReward(node.find('icon')?.getComponent(Sprite), reward);
    const { type, amount } = reward;
    const count = node.find('count')?.getComponent(Label);
    if (!count) return;
    count.text = `x${amount}`;
    // A single merge item shows no number, while two show "x2". Power and diamonds show their
    // amount even if it is 1.
    count.node.active = type !== Kind.REWARD_TYPE_MERGE_ITEM || amount > 1;
  }
}

/** Shows the rewards and the price of the gift box. */
@registerClass('CardGiftView')
export class CardGiftView extends BaseView<'remote/-card/gift/card_gift_view'> {
  private rewards: readonly RewardItem[] = [];

  override onInit(): void {
    const ref = this.getRef<CardGiftViewRef>();
    // Both handlers are attached before the check for an offer, so that the close button works
    // without one.
    this.addClickEventListener(ref.btnCloseButton, () => this.viewController?.hideView());
    this.addClickEventListener(ref.buyBtnButton, () => void this.pay());
    const { offer } = this;
    if (!offer) return;
    ref.priceLabel.text = `￥${offer.price}`;
    ref.orgPriceLabel.text = `￥${offer.Oriprice}`;
    // Set before the template is looked up, so the count in `pay` doesn't depend on whether the
    // cells could be drawn.
    this.rewards = convertConfigPropsToPbDatas(offer.props).filter(
      ({ type, amount }) => amount > 0 && SHOWN_REWARD_TYPES.includes(type),
    );
    const template = this.getPrefabWithName('reward_item');
    if (!template) return;
    for (const each of this.rewards) ref.reward.addChild(new CardGiftRewardCell(instantiate(template), each).node);
    // The layout is updated once, after the last cell has been added, so that it takes all of them
    // into account.
    ref.rewardLayout.updateLayout();
  }

  private get offer() {
    return (this.viewController as CardGiftViewController).giftModel;
  }

  private async pay(): Promise<void> {
    const { offer } = this;
    if (!offer) return;
    // Sent before the payment starts, so it counts clicks, including those that don't end in a
    // purchase.
    trackEvent('GiftClickBtn', { gift_id: offer.id });
    const { id, price } = offer;
    // Number of different rewards, not the sum of their amounts: 50 diamonds and 2 merge items
    // give 2.
    const count = this.rewards.length;
    const purchase = { point: Point.POINT_GIFT, id, price, name: '惊喜卡牌盒', title: windowTitleOf(this), count };
    const isPaid = await buy(purchase);
    // After a payment that failed or was cancelled the window stays open, and the player can try
    // again.
    if (isPaid) this.viewController?.hideView();
  }
}
