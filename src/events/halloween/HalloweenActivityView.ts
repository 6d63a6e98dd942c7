import { IdleHint } from '#activity/kit/pages/IdleHint';
import { countDown } from '#activity/kit/widgets/countDown';
import { showLater } from '#activity/paidAtLeaving';
import { startGuide } from '#common/guides';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { showRewards } from '#common/rewards/showRewards';
import { packNumber } from '#config/packNumber';
import { isMe } from '#data/isMe';
import { PlayerManager } from '#data/PlayerManager';
import { SpriteAtlas } from '#engine/assets/assets';
import { Opacity } from '#engine/components/Opacity';
import { ProgressBar } from '#engine/components/ProgressBar';
import { Sprite } from '#engine/components/Sprite';
import { engine } from '#engine/Engine';
import type { Rect } from '#engine/math';
import { TouchEvent } from '#engine/Touches';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { i18nManager } from '#framework/texts/i18nManager';
import { BaseView } from '#framework/views/BaseView';
import { blockInput } from '#framework/views/blockInput';
import { showAndWait } from '#framework/views/showAndWait';
import { TipsManager } from '#framework/views/TipsManager';
import { make } from '#schema/codec';
import { RankEntrySchema } from '#schema/pb';
import { RewardManager } from '#shell/rewards/RewardManager';
import type { HalloweenActivityViewController } from './HalloweenActivityViewController';
import { type HalloweenController, rewardsOf, type Settlement } from './HalloweenController';
import { HalloweenStatus } from './HalloweenData';
import { HalloweenPlayerView } from './HalloweenPlayerView';
import { PotView } from './PotView';
import { RewardBoxes } from './RewardBoxes';

export type TutorialTarget = 'pumpkins' | 'players' | 'reward' | 'gauge' | 'stock';

/** Seconds for which the banner is fully visible. The banner says that the other players of the match were found. */
const BANNER_SECONDS = 1.5;
/** Added to the progress of a damaged pot, so that the first hit is visible on the bar. */
const MIN_BAR_PROGRESS = 0.03;
const SLIDE_DISTANCE = 120;
/** Seconds for which the page shows the reward for the player's new place in the match. */
const REWARD_DETAIL_SECONDS = 5;
/** Seconds between two requests for the hits of the other players. */
const REFRESH_SECONDS = 10;

/**
 * Page of the Halloween event, in which four players break a pot together. All rewards are saved before they are
 * animated, so the page can close at any time.
 */
@registerClass('HalloweenActivityView')
export class HalloweenActivityView extends BaseView<'remote/-activity/-halloween/activity/prefab/halloween_activity_view'> {
  private readonly potView = new PotView(this);
  private readonly boxes = new RewardBoxes(this, (place) => this.rules?.getRankRewardId(place) ?? '');
  private readonly idleHint = new IdleHint(
    this,
    '220022',
    () => this.canHint && startGuide('checkHalloweenViewClickPumpkinGuide'),
    packNumber('potHintAfter'),
  );
  private playerCells: readonly HalloweenPlayerView[] = [];
  /**
   * True while the reward of a broken pot is claimed and shown. The page does not show the next pot during this time.
   */
  isSettling = false;
  private isJoining = false;

  override onInit(): void {
    this.playerCells = (this.getNodeWithName('players')?.children ?? []).map((node) => {
      const playerCell = new HalloweenPlayerView(this);
      playerCell.bindNode(node);
      return playerCell;
    });
    this.potView.onHitsShown = () => void this.claimReward();
    this.boxes.startPulsing();
    this.idleHint.begin();
    engine.touches.screen.on(TouchEvent.Start, () => this.idleHint.restartWait(), this);
    countDown(this, this.rules?.activity);
    this.loopCall(0.5, 0.5, () => this.animateDots());
    this.loopCall(REFRESH_SECONDS, REFRESH_SECONDS, () => this.refreshMatch());
    // Repeated each second, because another tutorial can still be running when the page opens.
    this.loopCall(1, 1, () => this.startFirstTutorial());
    this.addEventListener(EventName.UP_RES, () => this.showSticks());
    this.addEventListener(EventName.USER_DATA_UPDATE, () => this.showSticks());
    this.addEventListener(EventName.HALLOWEEN_STATUS_UPDATE, () => void this.onStatusChanged());
    this.addEventListener(EventName.HALLOWEEN_REMAIN_CHANGE, () => {
      this.showMatch();
      if (!this.potView.isBusy && !this.rules?.isRewardRefused) void this.claimReward();
    });
    this.addEventListener(EventName.HALLOWEEN_RANK_CHANGE, () => this.showRewardOfRank());
    this.addClickEventListenerByName('pumpkins', () => this.clickPumpkins());
    this.addClickEventListenerByName('start_next', () => void this.startNext());
    this.addClickEventListenerByName('matching_success', () => this.setNodeActive('matching_success', false));
    this.addClickEventListenerByName('rule_btn', () => Entry.getController('HalloweenRuleViewController')?.showView());
    this.addClickEventListenerByName('go_btn', () => this.page?.goToBoard());
    this.addClickEventListenerByName('close_btn2', () => this.page?.hideView());
    for (const [i, box] of this.boxes.nodes.entries()) {
      this.addClickEventListener(box, () => this.boxes.showContent(i + 1));
    }
  }

  override onOpen(): void {
    // `onOpen` is also called if the page is already open.
    if (!this.isOpening) return;
    this.isSettling = false;
    this.showAll();
  }

  override onClose(): void {
    this.potView.stopAnimation();
  }

  override onDestroy(): void {
    engine.touches.screen.offAll(this);
  }

  override onOpenAnimationComplete(): void {
    void this.claimReward();
    this.showMatchFound();
  }

  getGuideBoundingBox(target: TutorialTarget, index = 0): Rect | undefined {
    if (target === 'players') return this.playerCells[index]?.boundNode.visibleWorldBounds;
    return target === 'reward'
      ? this.boxes.nodes[0]?.visibleWorldBounds
      : this.getNodeWithName(target)?.visibleWorldBounds;
  }

  clickRankReward(): void {
    this.boxes.showContent(1);
  }

  hideRankReward(): void {
    this.boxes.hide();
  }

  /** Called when the player taps the pot, also during the tutorial. */
  clickPumpkins(): void {
    this.idleHint.restartWait();
    const { rules } = this;
    if (!rules || this.isSettling || this.status !== HalloweenStatus.FIGHTING) return;
    if (rules.hasReward) void this.claimReward();
    else if (!rules.getResourceCount()) TipsManager.instance?.show('stick_not_enough');
    else if (rules.hitPumpkins()) {
      this.potView.hit();
      this.showMatch();
    }
  }

  private get page(): HalloweenActivityViewController | undefined {
    return Entry.getController('HalloweenActivityViewController');
  }

  private get rules(): HalloweenController | undefined {
    return Entry.getController('HalloweenController');
  }

  private get status(): HalloweenStatus {
    return this.rules?.halloweenStatus ?? HalloweenStatus.NONE;
  }

  private get isSearching(): boolean {
    return this.status === HalloweenStatus.MATCHING;
  }

  /**
   * True if the hint to hit the pot can appear. For the tutorial pot, only after the player's first hit, because the
   * tutorial explains this hit.
   */
  private get canHint(): boolean {
    const { rules } = this;
    const isTutorialDone = !rules?.isGuide || (rules.halloweenData?.score ?? 0) > 0;
    return (
      this.status === HalloweenStatus.FIGHTING && isTutorialDone && !this.isSettling && !!rules?.getResourceCount()
    );
  }

  private async onStatusChanged(): Promise<void> {
    if (!this.isActive() || this.isSettling) return;
    if (this.status === HalloweenStatus.FIGHTING) await this.rules?.match.updatePlayers();
    if (!this.isActive() || this.isSettling) return;
    this.showAll();
    this.showMatchFound();
  }

  private showAll(): void {
    const { status, rules } = this;
    const { isSearching } = this;
    const isFighting = status === HalloweenStatus.FIGHTING;
    const canStart = !isSearching && !isFighting && rules?.isPlayable === true;
    this.setNodeActive('waiting', isSearching);
    this.setNodeActive('gauge', isFighting);
    this.showLastHit(isFighting);
    this.setNodeActive('start_next', canStart);
    this.setNodeActive('go_btn', !canStart && rules?.isPlayable === true);
    this.potView.show(rules?.getPumpkinIndex() ?? 1);
    const mini = this.getComponentWithName('mini_pumpkins', Sprite);
    if (mini) mini.spriteFrame = this.atlas?.getSpriteFrame(`icon_0${rules?.getPumpkinIndex()}`);
    this.showReward('last_prize', rules?.pot.lastHitReward);
    this.showReward('join_prize', rules?.pot.joinReward);
    this.showSticks();
    this.showMatch();
  }

  /** During a match, requests the current number of hits of each player. */
  private refreshMatch(): void {
    if (this.isActive() && !this.isSettling && this.status === HalloweenStatus.FIGHTING)
      void this.rules?.match.updatePlayers();
  }

  /** Shows the damage of the pot, and each player's number of hits. */
  private showMatch(): void {
    const { rules } = this;
    if (!rules || this.isSettling) return;
    const { maxCount, remainCount } = rules.pot;
    const left = Math.max(0, remainCount - rules.uncountedHits);
    const damage = maxCount ? Math.min(1, (maxCount - left) / maxCount) : 0;
    const bar = this.getComponentWithName('progress_bar', ProgressBar);
    if (bar) bar.progress = damage && Math.min(1, damage + MIN_BAR_PROGRESS);
    this.setText(
      'remain_label',
      left ? i18nManager.getLabel('halloween_pot_left', [left]) : i18nManager.getLabel('halloween_pot_breaks'),
    );
    const isFighting = this.status === HalloweenStatus.FIGHTING;
    for (const [i, playerCell] of this.playerCells.entries()) {
      const player = isFighting ? rules.list[i] : undefined;
      if (player)
        playerCell.showPlayerInfo(player, rules.isGuide && i ? this.atlas?.getSpriteFrame(`portrait_${i}`) : undefined);
      else if (i || !this.isSearching) playerCell.showWaiting();
      else playerCell.showPlayerInfo(make(RankEntrySchema, { userId: PlayerManager.instance?.userData.userId ?? '' }));
    }
  }

  private showReward(name: 'last_prize' | 'join_prize', bundle = ''): void {
    const [reward] = FunctionsUtils.convertConfigPropsToPbDatas(bundle);
    const cell = this.getNodeWithName(name);
    if (!reward || !cell) return;
    RewardManager.showReward(cell.child('icon')?.getComponent(Sprite), reward);
    this.setText(name === 'last_prize' ? 'last_count' : 'join_count', `x${reward.amount}`);
  }

  /** During a match, shows the panel with the reward for the last hit. Otherwise hides the panel. */
  private showLastHit(isFighting: boolean): void {
    const [panel, rewardNode] = [this.getNodeWithName('last'), this.getNodeWithName('last_bg')];
    if (!panel || !rewardNode || panel.active === isFighting) return;
    panel.active = isFighting;
    if (!isFighting) return;
    for (const node of [panel, rewardNode]) engine.tweens.stopAllByTarget(node);
    const { x } = panel;
    panel.x = x + SLIDE_DISTANCE;
    rewardNode.scale = 0;
    tween(panel).to(0.5, { x }, { easing: 'quadOut' }).start();
    tween(rewardNode)
      .delay(0.5)
      .to(0.3, { scale: 1 }, { easing: 'backOut' })
      .call(() => tween(rewardNode).to(1, { scale: 1.05 }).to(1, { scale: 1 }).repeatForever().start())
      .start();
  }

  private showSticks(): void {
    this.setText('item_count', this.rules?.getResourceCount() ?? 0);
  }

  private showRewardOfRank(): void {
    const { rank = 0 } = this.rules ?? {};
    if (this.isActive() && !this.isSettling && rank <= 3) this.boxes.showContent(rank, REWARD_DETAIL_SECONDS);
  }

  /**
   * Shows the banner that says that the other players of the match were found. Does this at most once for each match.
   */
  private showMatchFound(): void {
    const { rules } = this;
    const banner = this.getNodeWithName('matching_success');
    const cover = banner?.getComponent(Opacity);
    if (!banner || !cover || !this.isActive() || !rules?.isMatchNew || rules.hasReward) return;
    rules.setMatchSuccessTag();
    banner.active = true;
    cover.opacity = 0;
    tween(cover)
      .to(0.5, { opacity: 255 })
      .delay(BANNER_SECONDS)
      .to(0.5, { opacity: 0 })
      .call(() => {
        banner.active = false;
      })
      .start();
  }

  /** Claims the reward of a broken pot, then shows the explosion, the hits of all players, and the rewards. */
  private async claimReward(): Promise<void> {
    const { rules } = this;
    if (this.isSettling || !this.isActive() || !rules?.hasReward) return;
    this.isSettling = true;
    this.idleHint.restartWait();
    const claim = await rules.requestGetReward();
    if (claim?.settlement) await this.showResult(claim.settlement);
    else if (!claim) TipsManager.instance?.show('UI_internet_check');
    this.isSettling = false;
    if (!this.isActive()) return;
    this.showAll();
    // Closes the page, because there are no further pots after play has ended.
    if (claim && !rules.isPlayable) this.page?.hideView();
  }

  private async showResult(settlement: Settlement): Promise<void> {
    const me = settlement.players.find(isMe);
    const { normal = [], lastHit = [] } = me ? rewardsOf(me, settlement) : {};
    const rewards = [...normal, ...lastHit];
    if (this.isActive()) {
      this.setNodeActive('matching_success', false);
      await blockInput(() => this.potView.explode());
    }
    if (!this.isActive()) return showLater(rewards);
    await showAndWait(Entry.getController('HalloweenRewardViewController'), settlement);
    await showRewards(rewards);
  }

  private async startNext(): Promise<void> {
    if (this.isJoining) return;
    this.isJoining = true;
    this.idleHint.restartWait();
    await this.rules?.joinAndRefresh(1);
    this.isJoining = false;
    if (!this.isActive()) return;
    if (this.status < HalloweenStatus.MATCHING) TipsManager.instance?.show('UI_internet_error');
    this.showAll();
  }

  /** Starts the tutorial if the current pot is the tutorial pot and the player has not seen the tutorial yet. */
  private startFirstTutorial(): void {
    const isFirst = this.rules?.isGuide && this.status === HalloweenStatus.FIGHTING;
    if (isFirst && this.isActive() && !this.isOpening && !this.isSettling) startGuide('checkHalloweenViewGuide');
  }

  private animateDots(): void {
    const dots = this.getNodeWithName('dot')?.children ?? [];
    const count = Math.floor(engine.time * 2) % (dots.length + 1);
    for (const [i, dot] of dots.entries()) dot.active = i < count;
  }

  private get atlas(): SpriteAtlas | undefined {
    return this.getAssetWithName('halloween_activity', SpriteAtlas);
  }
}
