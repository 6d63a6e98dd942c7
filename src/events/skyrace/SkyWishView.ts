import { Sprite } from '#engine/components/Sprite';
import { tween } from '#engine/Tween';
import { Entry } from '#framework/Entry';
import { AudioPath } from '#framework/generated/AudioPath';
import { i18nManager } from '#framework/i18nManager';
import { playSound } from '#framework/playSound';
import { registerClass } from '#framework/registry';
import { trackEvent } from '#framework/trackEvent';
import { BaseView } from '#framework/views/BaseView';
import { blockInput } from '#framework/views/blockInput';
import { SDKManager } from '#platform/SDKManager';
import { EnRewardType as Kind, type RewardItem } from '#schema/pb';
import { RewardManager } from '#shell/rewards/RewardManager';
import { createRewardWidget, loadRewardWidgets, type RewardWidget } from '#shell/rewards/rewardWidgets';
import { closeWithEvent } from './closeWithEvent';
import type { SkyWishViewController } from './SkyWishViewController';

const STARS = [0, 1, 2] as const;
/** From one star to the next. */
const APART = 176;
/** A whole card in the cell of a thing. */
const CARD = 0.4;

/** Three shooting stars: the player opens one, and sees what lies in the others. */
@registerClass('SkyWishView')
export class SkyWishView extends BaseView<'remote/-activity/-sky/wish/prefab/sky_wish_view'> {
  private card: RewardWidget | undefined;

  viewPrefabDirectory(): string {
    return 'remote/-activity/-sky/wish/prefab';
  }

  override onInit(): void {
    closeWithEvent(this);
    for (const i of STARS) this.addClickEventListenerByName(`star_${i}`, () => void this.choose(i));
    this.addClickEventListenerByName('cancel_btn', () => this.page.take());
    this.addClickEventListenerByName('buy_btn', () => void this.page.pay());
  }

  override onOpen(): void {
    this.setText('price', i18nManager.getLabel('sky_wish_all', [this.page.price]));
    const { length = 0 } = this.wish?.stars ?? {};
    for (const i of STARS) {
      const star = this.getNodeWithName(`star_${i}`);
      if (!star) continue;
      star.active = i < length;
      // Without a season of cards there are two.
      star.x += (STARS.length - length) * (APART / 2);
    }
    this.draw();
  }

  private drawReward(i: (typeof STARS)[number], reward: RewardItem | undefined): void {
    const isCard = reward?.type === Kind.REWARD_TYPE_CARD;
    this.setNodeActive(`card_${i}`, isCard);
    this.setNodeActive(`count_${i}`, !isCard);
    this.setText(`count_${i}`, `x${reward?.amount ?? 0}`);
    if (isCard) void this.showCard(i, reward);
    else RewardManager.showReward(this.getComponentWithName(`icon_${i}`, Sprite), reward);
  }

  /** With its own picture and stars, when that comes. */
  private async showCard(i: (typeof STARS)[number], reward: RewardItem): Promise<void> {
    await loadRewardWidgets([reward]);
    const place = this.getNodeWithName(`icon_${i}`);
    if (!this.isValid() || !place) return;
    this.card ??= createRewardWidget(reward.type, this, place);
    this.card?.showReward(reward);
    this.card?.doNotShowTags?.();
    if (this.card) this.card.boundNode.scale = CARD;
  }

  private get page(): SkyWishViewController {
    return this.viewController as SkyWishViewController;
  }

  private get wish() {
    return Entry.getController('SkyController')?.wish;
  }

  private async choose(i: (typeof STARS)[number]): Promise<void> {
    if (!this.wish?.choose(i)) return;
    trackEvent('skynote_select_wish', {
      wish_type: this.wish.kind,
      debris_num: Entry.getController('SkyController')?.meteorPieceCount ?? 0,
    });
    await blockInput(async () => {
      await this.open(i);
      const others = STARS.filter((each) => each !== i && each < (this.wish?.stars.length ?? 0));
      if (this.isActive()) await Promise.all(others.map((each) => this.open(each)));
    });
    if (this.isActive()) this.draw();
  }

  private async open(i: (typeof STARS)[number]): Promise<void> {
    const opened = this.getNodeWithName(`open_${i}`);
    if (!opened) return;
    playSound(AudioPath.CHESS_JUMPING);
    this.drawReward(i, this.wish?.stars[i]);
    this.setNodeActive(`closed_${i}`, false);
    opened.active = true;
    await tween(opened).set({ scale: 0 }).to(0.45, { scale: 1 }, { easing: 'backOut' }).finished();
  }

  private draw(): void {
    const { stars = [], left = [], kept = [] } = this.wish ?? {};
    // Without a star there is nothing to choose: the window must let go of the player.
    const isChosen = kept.length > 0 || !stars.length;
    const isForSale = SDKManager.Pay.hasPay && left.length > 0 && kept.length === 1;
    for (const i of STARS) {
      const star = stars[i];
      this.drawReward(i, star);
      this.setNodeActive(`closed_${i}`, !isChosen);
      this.setNodeActive(`open_${i}`, isChosen);
      this.setNodeActive(`tag_${i}`, isChosen && star !== undefined && !this.isIn(left, i));
    }
    this.setNodeActive('prompt', !isChosen);
    this.setNodeActive('dreamers', !isChosen);
    this.setNodeActive('pay_prompt', isChosen && isForSale);
    this.setNodeActive('btn_container', isChosen);
    this.setNodeActive('buy_btn', isForSale);
  }

  /** Each reading makes the things anew. */
  private isIn(left: readonly { readonly type: number; readonly itemId: string }[], i: number): boolean {
    const star = this.wish?.stars[i];
    return left.some(({ type, itemId }) => type === star?.type && itemId === star.itemId);
  }
}
