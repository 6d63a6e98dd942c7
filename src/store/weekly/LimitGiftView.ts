/*
 * Fills the window of the weekly pack from the state that `LimitGiftViewController` holds. Prices,
 * art and rewards are read once in `onOpen`, so the controller must have chosen the pack and
 * loaded its art before the window opens. After that only the countdown is refreshed, and it also
 * closes the window when the event run ends. A click on the buy button leads to `buy`, whose
 * result only decides whether the window closes.
 */
import { buy } from '#common/pay/buy';
import { windowTitleOf } from '#common/pay/windowTitleOf';
import { SpriteAtlas } from '#engine/assets/assets';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { registerClass } from '#framework/classes/registry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { BaseView } from '#framework/views/BaseView';
import { ChildView } from '#framework/views/ChildView';
import { snowVfx } from '#framework/widgets/snowVfx';
import { payments } from '#platform/pay/payments';
import { EnPayPointType, EnRewardType as Kind, type RewardItem } from '#schema/pb';
import { RewardManager } from '#shell/rewards/RewardManager';
import type { LimitGiftViewController } from './LimitGiftViewController';

/**
 * Rewards of other kinds get no entry in the row, although they stay in the controller's
 * `rewards`.
 */
const SHOWN_KINDS: readonly Kind[] = [
  Kind.REWARD_TYPE_POWER,
  Kind.REWARD_TYPE_DIAMOND,
  Kind.REWARD_TYPE_MERGE_ITEM,
  Kind.REWARD_TYPE_CHEF_POWER,
];

/** The window of the weekly pack. It shows a picture or an animation, the rewards and the price. */
@registerClass('LimitGiftView')
export class LimitGiftView extends BaseView<'remote/-views/-limitgift/prefab/limit_gift_view'> {
  override onInit(): void {
    this.addClickEventListenerByName('buy_btn', () => void this.pay());
    this.loopCall(1, 1, () => this.showTime());
  }

  override onOpen(): void {
    const { giftModel, rewards } = this.offer;
    this.setText('orgPrice', `￥${giftModel?.showAmount ?? 0}`);
    this.setText('price', `￥${giftModel?.realAmount ?? 0}`);
    this.showArt();
    this.showRewards(rewards.filter(({ type, amount }) => amount > 0 && SHOWN_KINDS.includes(type)));
    this.showTime();
  }

  private get offer(): LimitGiftViewController {
    return this.viewController as LimitGiftViewController;
  }

  private showArt(): void {
    const { figure, picture, giftModel } = this.offer;
    const spine = this.getComponentWithName('bg_spine', Skeleton);
    const image = this.getComponentWithName('bg_img', Sprite);
    const atlas = this.getAssetWithName('textures', SpriteAtlas);
    // `loadArt` sets either the figure or the picture, so at most one of the two nodes is visible.
    // If neither was loaded, both are hidden.
    this.setNodeActive('bg_spine', figure !== undefined);
    this.setNodeActive('bg_img', picture !== undefined);
    if (spine && figure) {
      spine.data = figure;
      spine.setAnimation(giftModel?.animationConf ?? '', true);
    }
    if (image && picture) image.spriteFrame = picture;
    // Petals go only with a picture, not with an animation. A name that the atlas lacks becomes an
    // empty list and drops out, so three names with one unknown give two frames. With no frames
    // left, the node is switched off below.
    const petals = picture ? (giftModel?.animationPic ?? []).flatMap((name) => atlas?.getSpriteFrame(name) ?? []) : [];
    if (petals.length) this.getComponentWithName('flower', snowVfx)?.setSpriteFrames(petals);
    this.setNodeActive('flower', petals.length > 0);
  }

  private showRewards(rewards: readonly RewardItem[]): void {
    const template = this.getPrefabWithName('reward_item');
    const row = this.getNodeWithName('reward_layout');
    if (!template || !row) return;
    // `onOpen` can run again for another pack. Without this, the new rewards would be added behind
    // the old ones.
    row.destroyAllChildren();
    for (const reward of rewards) {
      const node = instantiate(template);
      row.addChild(node);
      new WeeklyReward(this, node).fill(reward);
    }
  }

  private showTime(): void {
    const { activity } = this.offer;
    // A missing activity counts as ended too. The lines below still run then, with 0 seconds left,
    // which hides the countdown.
    if (!activity?.isOnline()) this.viewController?.hideView();
    const left = activity?.intervalToClose() ?? 0;
    this.setNodeActive('count_down', left > 0);
    this.setText('count_time', this.offer.formatTime(left));
  }

  /** Starts the payment. Closes the window if the player has paid. `DeliveryController` delivers the goods. */
  private async pay(): Promise<void> {
    const { giftModel, giftLevel, triggerType } = this.offer;
    // Ignores further clicks while a purchase of this pack is in progress, so they neither start a
    // payment nor send the events again.
    if (!giftModel || payments.isBuying(giftModel.id)) return;
    trackEvent('GiftClickBtn', { gift_id: giftModel.id });
    trackEvent('one_level_gift', { gift_level: giftLevel, open_type: triggerType });
    const { id, realAmount: price } = giftModel;
    const purchase = {
      point: EnPayPointType.WEEK_LOOP_GIFT,
      id,
      price,
      name: '限时礼包',
      title: windowTitleOf(this),
      count: 3,
    };
    const isPaid = await buy(purchase);
    // The player may have closed the window during the payment, so it is hidden only if it is
    // still active.
    if (isPaid && this.isActive()) this.viewController?.hideView();
  }
}

class WeeklyReward extends ChildView<'remote/-views/-limitgift/prefab/reward_item'> {
  constructor(page: BaseView, node: Node) {
    super(page);
    this.bindNode(node);
  }

  fill(reward: RewardItem): void {
    // A single merge item is shown without a number. Two of them show "×2", and one diamond still
    // shows "×1".
    const isAlone = reward.type === Kind.REWARD_TYPE_MERGE_ITEM && reward.amount <= 1;
    RewardManager.showReward(this.getComponentWithName('icon', Sprite), reward);
    this.setText('count', `×${reward.amount}`);
    this.setNodeActive('count', !isAlone);
  }
}
