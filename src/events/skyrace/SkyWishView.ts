/*
 * Lets the player open one star, reveals the rest, and then offers to keep the free reward or buy
 * the others. The chosen and bought rewards are held by the wish of the event controller, and this
 * view redraws itself from them, so a reopened window shows the same stage. Payment and the end of
 * the wish are left to the view controller.
 */
import { Sprite } from '#engine/components/Sprite';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { AudioPath } from '#framework/generated/AudioPath';
import { trackEvent } from '#framework/hooks/trackEvent';
import { playSound } from '#framework/sound/playSound';
import { i18nManager } from '#framework/texts/i18nManager';
import { BaseView } from '#framework/views/BaseView';
import { blockInput } from '#framework/views/blockInput';
import { SDKManager } from '#platform/SDKManager';
import { EnRewardType as Kind, type RewardItem } from '#schema/pb';
import { RewardManager } from '#shell/rewards/RewardManager';
import { createRewardWidget, loadRewardWidgets, type RewardWidget } from '#shell/rewards/rewardWidgets';
import { closeWithEvent } from './closeWithEvent';
import type { SkyWishViewController } from './SkyWishViewController';

const STAR_SLOTS = [0, 1, 2] as const;
/**
 * A missing star shifts the others by half of this distance. With three stars the shift is 0, and
 * with two it is (3 - 2) * 88 = 88.
 */
const STAR_DISTANCE = 176;
const CARD_SCALE = 0.4;

/** The wish window. The player chooses a star, and then sees the rewards in the others. */
@registerClass('SkyWishView')
export class SkyWishView extends BaseView<'remote/-activity/-sky/wish/prefab/sky_wish_view'> {
  /**
   * The card widget, created when a card is first shown and reused for later cards.
   */
  private card: RewardWidget | undefined;

  override onInit(): void {
    closeWithEvent(this);
    for (const i of STAR_SLOTS) this.addClickEventListenerByName(`star_${i}`, () => void this.choose(i));
    // The same button ends the wish whether or not the other stars have been bought. `claim`
    // decides if it can end now.
    this.addClickEventListenerByName('cancel_btn', () => void this.page.claim());
    this.addClickEventListenerByName('buy_btn', () => void this.page.pay());
  }

  override onOpen(): void {
    this.setText('price', i18nManager.getLabel('sky_wish_all', [this.page.price]));
    const { length = 0 } = this.wish?.stars ?? {};
    for (const i of STAR_SLOTS) {
      const star = this.getNodeWithName(`star_${i}`);
      if (!star) continue;
      star.active = i < length;
      // There are only two stars if no card season is running. They are centered.
      star.x += (STAR_SLOTS.length - length) * (STAR_DISTANCE / 2);
    }
    this.render();
  }

  /**
   * Draws the content of a star. A card gets its own widget and has no count, while any other
   * reward gets an icon and a count.
   */
  private renderReward(i: (typeof STAR_SLOTS)[number], reward: RewardItem | undefined): void {
    const isCard = reward?.type === Kind.REWARD_TYPE_CARD;
    this.setNodeActive(`card_${i}`, isCard);
    this.setNodeActive(`count_${i}`, !isCard);
    this.setText(`count_${i}`, `x${reward?.amount ?? 0}`);
    if (isCard) void this.showCard(i, reward);
    else RewardManager.showReward(this.getComponentWithName(`icon_${i}`, Sprite), reward);
  }

  /** Loads the prefab of the card, then shows the card over the placeholder. */
  private async showCard(i: (typeof STAR_SLOTS)[number], reward: RewardItem): Promise<void> {
    await loadRewardWidgets([reward]);
    const place = this.getNodeWithName(`icon_${i}`);
    // The view can be destroyed while the prefab loads, so this is checked before anything is
    // attached to it.
    if (!this.isValid() || !place) return;
    this.card ??= createRewardWidget(reward.type, this, place);
    this.card?.showReward(reward);
    this.card?.doNotShowTags?.();
    if (this.card) this.card.boundNode.scale = CARD_SCALE;
  }

  private get page(): SkyWishViewController {
    return this.viewController as SkyWishViewController;
  }

  private get wish() {
    return Entry.getController('SkyController')?.wish;
  }

  /**
   * Handles a tap on a star. The wish refuses a second choice, so further taps end at the first
   * line without a report or an animation.
   */
  private async choose(i: (typeof STAR_SLOTS)[number]): Promise<void> {
    if (!this.wish?.choose(i)) return;
    trackEvent('skynote_select_wish', {
      wish_type: this.wish.kind,
      debris_num: Entry.getController('SkyController')?.meteorPieceCount ?? 0,
    });
    // Input stays blocked until the chosen star and then the others have opened, so no button can
    // be pressed halfway through.
    await blockInput(async () => {
      await this.animateOpening(i);
      // With two stars and slot 1 chosen, this leaves only slot 0, because slot 2 is not below the
      // length 2.
      const others = STAR_SLOTS.filter((each) => each !== i && each < (this.wish?.stars.length ?? 0));
      if (this.isActive()) await Promise.all(others.map((each) => this.animateOpening(each)));
    });
    // The prompts, tags and buttons change only now, after all stars are open.
    if (this.isActive()) this.render();
  }

  private async animateOpening(i: (typeof STAR_SLOTS)[number]): Promise<void> {
    const opened = this.getNodeWithName(`open_${i}`);
    if (!opened) return;
    playSound(AudioPath.CHESS_JUMPING);
    // Draws the reward again just before it is revealed. Choosing a star that is not a card can
    // replace the card that is for sale, so the earlier drawing may be outdated.
    this.renderReward(i, this.wish?.stars[i]);
    this.setNodeActive(`closed_${i}`, false);
    opened.active = true;
    // The scale is set to 0 first, so the star grows from nothing instead of appearing at full
    // size.
    await tween(opened).set({ scale: 0 }).to(0.45, { scale: 1 }, { easing: 'backOut' }).finished();
  }

  private render(): void {
    const { stars = [], rewardsForSale = [], keptRewards = [] } = this.wish ?? {};
    // If there are no stars to choose, the buttons are shown so that the player can close the window.
    const isChosen = keptRewards.length > 0 || !stars.length;
    // Exactly one kept reward means that the free star is chosen and nothing has been bought yet.
    // After the purchase there are more, and the buy button disappears.
    const isForSale = SDKManager.Pay.hasPay && rewardsForSale.length > 0 && keptRewards.length === 1;
    for (const i of STAR_SLOTS) {
      const star = stars[i];
      this.renderReward(i, star);
      this.setNodeActive(`closed_${i}`, !isChosen);
      this.setNodeActive(`open_${i}`, isChosen);
      // Marks the stars that the player keeps. If slot 1 is chosen and the other two have
      // different rewards, only slot 1 gets the tag.
      this.setNodeActive(`tag_${i}`, isChosen && star !== undefined && !this.isLeft(rewardsForSale, i));
    }
    this.setNodeActive('prompt', !isChosen);
    this.setNodeActive('dreamers', !isChosen);
    this.setNodeActive('pay_prompt', isChosen && isForSale);
    this.setNodeActive('btn_container', isChosen);
    this.setNodeActive('buy_btn', isForSale);
  }

  /** Returns true if the reward of star `i` is one of the rewards in `left`. */
  private isLeft(left: readonly { readonly type: number; readonly itemId: string }[], i: number): boolean {
    const star = this.wish?.stars[i];
    return left.some(({ type, itemId }) => type === star?.type && itemId === star.itemId);
  }
}
