/*
 * Introduces an album or, for a season that is over, sums it up and pays out what is left. The
 * opening data is stored first, because the getters for the album and for the season's state read
 * it. A finished season then runs in a fixed order: the lines fade in one by one, the reward
 * button appears, the server settles the season, the rewards are shown and the window closes. If
 * the server does not settle, the window stays open and the button can be pressed again.
 */
import { createReward } from '#common/rewards/bundles';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { postponeRewards } from '#common/rewards/postponeCounters';
import { showRewards } from '#common/rewards/showRewards';
import { Opacity } from '#engine/components/Opacity';
import { Sprite } from '#engine/components/Sprite';
import { engine } from '#engine/Engine';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { i18nManager } from '#framework/texts/i18nManager';
import { BaseView } from '#framework/views/BaseView';
import { EnRewardType, type RewardItem } from '#schema/pb';
import { CardController } from '../CardController';
import { CardGroupSelectType } from '../CardDefine';
import { CardHelper } from '../CardHelper';
import type { CardGroupData } from '../records/CardGroupData';
import type { CardMatchData } from '../records/CardMatchData';
import type { CardIntroduceViewController, IntroductionOpening } from './CardIntroduceViewController';

/**
 * The order here is the order in which the lines appear.
 */
const LINES = ['match_end_1', 'match_end_2', 'match_end_3', 'match_end_4'] as const;
/** Duration of the fade-in of one line in the summary. */
const LINE_SECONDS = 1.5;
/**
 * The button comes after the four lines, so it starts to appear 4 × 1.5 = 6 seconds after the
 * opening animation and is fully visible one second later.
 */
const BUTTON_SECONDS = 1;
/** Distance by which the background of a season is moved to the left, by season id. */
const BACKGROUND_OFFSETS: Readonly<Record<string, number>> = { s0002: 20 };

const rewardsOf = ({ rewardPropId }: CardGroupData): readonly RewardItem[] =>
  FunctionsUtils.convertConfigPropsToPbDatas(rewardPropId);

@registerClass('CardIntroduceView')
export class CardIntroduceView extends BaseView<'remote/-card/introduce/prefab/card_introduce_view'> {
  /**
   * Replaced at each opening. Until then the type MAIN without a due album makes isOver false.
   */
  private opening: IntroductionOpening = { type: CardGroupSelectType.MAIN, matchId: '' };
  private isSettling = false;

  override onInit(): void {
    this.addClickEventListenerByName('collect_btn', () => this.controller.collect());
    this.addClickEventListenerByName('reward_btn', () => void this.settle());
  }

  override onOpen(opening: unknown): void {
    this.opening = opening as IntroductionOpening;
    // Read only after the new opening is stored, because both getters depend on it.
    const { isOver, album } = this;
    const isMain = this.opening.type === CardGroupSelectType.MAIN;
    this.setNodeActive('main_box_prompt_container', isMain);
    this.setNodeActive('match_box_prompt_container', !isMain && !isOver);
    this.setNodeActive('match_over_prompt_container', isOver);
    this.setNodeActive('collect_btn', !isOver);
    // Hidden here and shown by showSummary, so nobody can settle before the summary has finished.
    this.setNodeActive('reward_btn', false);
    this.showPictures();
    const save = CardController.instance?.userCardData;
    // Marks the introduction as seen only when it is open. So it opens again at the next visit if the player leaves
    // while it is still loading.
    if (save && !isMain && !isOver) save.cardCollect = 1;
    if (!isOver || !album) return;
    this.setText('card_count', album.getCollectedCardCount());
    this.setText('group_count', album.collectedGroupCount());
    const diamonds = album.countRedundantCardSalePrice();
    this.setText('reward_count', diamonds);
    this.setText('reward_btn_label', i18nManager.getLabel(diamonds > 0 ? 'card_take_diamonds' : 'card_season_okay'));
    // Made invisible before the opening animation, so the texts do not show until their own fade
    // begins.
    for (const name of LINES) this.fade(name, 0);
  }

  override onOpenAnimationComplete(): void {
    if (this.isOver) void this.showSummary();
  }

  /** Clears the season's pictures, because their atlas is released. */
  override onClose(): void {
    for (const name of [...LINES, 'reward_btn'] as const) {
      const opacity = this.getComponentWithName(name, Opacity);
      // Keeps a fade from running on after the window has closed.
      if (opacity) engine.tweens.stopAllByTarget(opacity);
    }
    for (const name of ['bg', 'match_end_0'] as const) this.show(name, undefined);
  }

  private get controller(): CardIntroduceViewController {
    return this.viewController as CardIntroduceViewController;
  }

  private get album(): CardMatchData | undefined {
    // A due album goes before the lookup, which would find the album that now uses the id.
    return this.opening.due ?? CardController.instance?.getMatchData(this.opening.matchId);
  }

  private get isOver(): boolean {
    const { type, matchId, due } = this.opening;
    const cards = CardController.instance;
    if (due) return true;
    // Without a due album, only a season can be over: either no card activity is valid or another
    // season is current. If 's0002' is current, 's0001' is over.
    return type === CardGroupSelectType.MATCH && (!cards?.cardActivityValid || matchId !== cards.curMatchId);
  }

  private showPictures(): void {
    const { type, matchId } = this.opening;
    // Other types have no atlas. They get the general background and an empty 'match_end_0'.
    const atlas = type === CardGroupSelectType.MATCH ? CardHelper.matchIntroAtlasMap.get(matchId) : undefined;
    this.show('bg', atlas?.getSpriteFrame('match_bg') ?? this.getSpriteFrameWithName('bg_main'));
    this.show('match_end_0', atlas?.getSpriteFrame('match_end'));
    const scene = this.getNodeWithName('bg');
    // With its atlas, season s0002 is placed at x = -20. Without an atlas x goes back to 0, so no
    // offset remains from an earlier opening.
    if (scene) scene.x = atlas ? -(BACKGROUND_OFFSETS[matchId] ?? 0) : 0;
  }

  private show(name: 'bg' | 'match_end_0', frame: Sprite['spriteFrame']): void {
    const sprite = this.getComponentWithName(name, Sprite);
    if (sprite) sprite.spriteFrame = frame;
  }

  private async showSummary(): Promise<void> {
    // Goes on only after a fade that reports 'finished'. Any other result ends the summary before
    // the button appears.
    for (const name of LINES) if ((await this.fade(name, LINE_SECONDS)) !== 'finished') return;
    this.setNodeActive('reward_btn', true);
    await this.fade('reward_btn', BUTTON_SECONDS);
  }

  /** Fades in a node. With 0 seconds, only makes it invisible. */
  private fade(name: (typeof LINES)[number] | 'reward_btn', seconds: number) {
    const opacity = this.getComponentWithName(name, Opacity);
    if (!opacity) return;
    opacity.opacity = 0;
    return seconds ? tween(opacity).to(seconds, { opacity: 255 }, { easing: 'sineOut' }).finished() : undefined;
  }

  private async settle(): Promise<void> {
    // Drops presses while a request or the reward display is still running. The finally block
    // below lifts this again, also after an error.
    if (this.isSettling) return;
    this.isSettling = true;
    try {
      await this.settleAndShowRewards();
    } finally {
      this.isSettling = false;
    }
  }

  private async settleAndShowRewards(): Promise<void> {
    const { matchId } = this.opening;
    const { album } = this;
    // Both amounts are worked out before the request, because success marks the album as settled
    // and the player's card data is then reset.
    const diamonds = album?.countRedundantCardSalePrice() ?? 0;
    const rewards = album?.groupDatas.filter((group) => group.canReward()).flatMap(rewardsOf) ?? [];
    // Nothing has been changed or shown yet at this point, so the player can simply try again.
    if (!(await this.controller.requestCardSeasonSettle(matchId))) return;
    const cards = CardController.instance;
    cards?.resetUserCardData();
    cards?.refreshRedDot();
    trackEvent('season_card_settled', { select_match_id: matchId, cur_match_id: cards?.curMatchId ?? '' });
    // With no diamonds the list stays empty, so there is nothing to postpone or animate.
    const saleRewards = diamonds > 0 ? [createReward(EnRewardType.REWARD_TYPE_DIAMOND, '', diamonds)] : [];
    const countDiamonds = postponeRewards(saleRewards);
    // Shows the rewards that the player had not claimed for complete groups.
    await showRewards(FunctionsUtils.mergeRewardItems(rewards)).finally(countDiamonds);
    // The window may be gone after the wait. The season is settled by then, and only the animation
    // and the closing are skipped.
    if (!this.isValid()) return;
    for (const reward of saleRewards) FunctionsUtils.playAddResAnimation(reward, this.boundNode.worldPosition);
    this.controller.hideView();
  }
}
