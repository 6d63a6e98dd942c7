import { BaseActivityController } from '#activity/BaseActivityController';
import { AutomaticPage } from '#activity/kit/pages/AutomaticPage';
import { isInBoard, isInRoom } from '#activity/playerLocation';
import { guideManager } from '#common/guides';
import { RedDotType } from '#common/redDots/RedDotType';
import { refreshRedDots } from '#common/redDots/refreshRedDots';
import { packNumber } from '#config/packNumber';
import { GetType } from '#data/enums/GetType';
import { PlayerManager } from '#data/PlayerManager';
import { saveModel } from '#data/UserDataModel';
import { controller } from '#framework/classes/decorators';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { i18nManager } from '#framework/texts/i18nManager';
import { TickManager } from '#framework/time/TickManager';
import { GameUtils } from '#framework/utils/GameUtils';
import { EnActivityType, type RewardItem } from '#schema/pb';
import { FansWarData } from './FansWarData';
import { matchingTime, opponentFans, opponentMerges, roundAt } from './rounds';
import { Fans_War_Max_Level, type Title, titleOf, titleOfLevel, titleRewards } from './titles';

export enum PlayerStatus {
  MATCHING,
  FIGHTING,
  NO_PARTICIPATE,
}

export interface RoundResult {
  readonly isWon: boolean;
  /** Additional fans for winning the round. They are already included in the player's total. 0 after a lost round. */
  readonly bonus: number;
}

const MINUTE = 60;
const OPPONENT_COUNT = 4;

/**
 * The rules of the fan meeting. In each round, the player and a simulated opponent compete for a fixed number of fans.
 * The fans of all rounds are added up and lead to new titles, which give rewards.
 */
@controller('FansWarController')
export class FansWarController extends BaseActivityController {
  readonly activityType = EnActivityType.ACTIVITY_TYPE_ONE_ON_ONE_FANS;
  readonly titles = titleRewards(() => this.record);
  private readonly page = new AutomaticPage(
    () => this.isPlayable && (this.isRoundComplete || this.dueTitle !== undefined),
    () => Entry.getController('FansWarMatchViewController')?.showView(),
  );
  private readonly invitation = new AutomaticPage(
    () => this.isPlayable && !this.isParticipated,
    () => Entry.getController('FansWarOpenViewController')?.showView(),
    { canOpenHere: () => isInBoard() || isInRoom() },
  );
  private searchTimer = 0;
  private opponentTimer = 0;

  get record(): FansWarData | undefined {
    return PlayerManager.instance?.userData.fansWarData;
  }

  override get isParticipated(): boolean {
    return this.record?.isParticipated ?? false;
  }

  get curPlayerStatus(): PlayerStatus {
    if (!this.isParticipated) return PlayerStatus.NO_PARTICIPATE;
    return this.record?.curRoundAiId ? PlayerStatus.FIGHTING : PlayerStatus.MATCHING;
  }

  /** True while an opponent is being searched for. */
  get isMatching(): boolean {
    return this.searchTimer !== 0;
  }

  /** The current round. While there is no opponent, the next round. */
  get round() {
    const { accumRounds = 0 } = this.record ?? {};
    return roundAt(this.curPlayerStatus === PlayerStatus.FIGHTING ? accumRounds - 1 : accumRounds);
  }

  /** Fans of this round that neither side has won yet. */
  get fansLeft(): number {
    const { curRoundPlayerScore = 0, curRoundAiScore = 0 } = this.record ?? {};
    return Math.max(0, (this.round?.fansCount ?? 0) - curRoundPlayerScore - curRoundAiScore);
  }

  get isRoundComplete(): boolean {
    return this.curPlayerStatus === PlayerStatus.FIGHTING && this.fansLeft === 0;
  }

  /** True if the player has at least as many fans of this round as the opponent. */
  get isAhead(): boolean {
    const { curRoundPlayerScore = 0, curRoundAiScore = 0 } = this.record ?? {};
    return curRoundPlayerScore >= curRoundAiScore;
  }

  get nextTitle(): Title {
    return titleOfLevel((this.record?.rewardLevel ?? 0) + 1);
  }

  /** The lowest title that the player has reached, but whose reward has not been granted. */
  get dueTitle(): Title | undefined {
    const { nextTitle } = this;
    return (this.record?.accumScore ?? 0) >= nextTitle.fansCount ? nextTitle : undefined;
  }

  get needsInvitation(): boolean {
    return this.levelCanPlay && !this.isParticipated;
  }

  override clearOldActivityData(): void {
    this.cancelAll();
    super.clearOldActivityData();
  }

  chooseCharacter(characterIndex: number): void {
    if (this.record) this.record.characterId = String(characterIndex);
  }

  join(): void {
    const { record } = this;
    if (!record || !this.isPlayable || record.isParticipated) return;
    record.isParticipated = true;
    trackEvent('superstar_activity_start', {
      activity_name: this.activity?.activityName || 'SuperStar',
      appearance: record.characterIndex + 1,
    });
    refreshRedDots(RedDotType.OneOnOneFansMain);
    PlayerManager.sync();
    this.dispatchStatus();
  }

  /** Starts the search for the next opponent. Does nothing if a search is already running. */
  beginMatch(): void {
    if (this.isMatching || !this.isPlayable || this.curPlayerStatus !== PlayerStatus.MATCHING) return;
    this.searchTimer = this.timerManager?.delayCall(matchingTime(), () => this.matchSuccess()) ?? 0;
  }

  /** Adds the fans for merges. Also called for a production with double energy, which counts as one merge. */
  addUserScore(merges = 1): void {
    const { record } = this;
    if (!record || !this.isPlayable || this.curPlayerStatus !== PlayerStatus.FIGHTING) return;
    const fans = Math.min(this.fansFor(merges), this.fansLeft);
    if (fans > 0) {
      record.accumScore += fans;
      record.curRoundPlayerScore += fans;
      record.record.push(TickManager.timestamp);
      this.dispatchScore(true);
    }
    if (this.isRoundComplete || this.dueTitle) this.page.openWhenIdle();
  }

  addAIScore(merges = 1): void {
    const { record } = this;
    if (!record || !this.isPlayable || this.curPlayerStatus !== PlayerStatus.FIGHTING) {
      this.stopOpponent();
      return;
    }
    const { fansLeft } = this;
    const fans = Math.min(this.fansFor(merges), fansLeft);
    if (fansLeft > 0) {
      record.curAiAccumScore += fans;
      record.curRoundAiScore += fans;
      record.aiLastTime = TickManager.timestamp;
      this.dispatchScore(false);
      PlayerManager.sync();
    }
    if (this.isRoundComplete) this.page.openWhenIdle();
  }

  /** Ends a complete round and adds the bonus. Returns undefined if the round is not complete. */
  settleRound(): RoundResult | undefined {
    const { record, round, isAhead: isWon } = this;
    if (!record || !this.isRoundComplete) return undefined;
    trackEvent('superstar_match_finish', {
      get_fans: record.curRoundPlayerScore,
      match_result: isWon ? 'win' : 'lose',
      match_round: record.accumRounds,
      enemy_fans: record.curRoundAiScore,
    });
    const bonus = isWon ? (round?.rewardFans ?? 0) : 0;
    if (isWon) record.winRounds++;
    record.accumScore += bonus;
    record.endRound();
    this.stopOpponent();
    PlayerManager.sync();
    this.dispatchStatus();
    return { isWon, bonus };
  }

  /** Grants the reward of `dueTitle`, if there is one. */
  grantTitleReward(): readonly RewardItem[] {
    const { dueTitle } = this;
    if (!dueTitle) return [];
    const rewards = this.titles.claimRewards([dueTitle], GetType.FansReward);
    PlayerManager.sync();
    trackEvent('superstar_reward_get', { reward_id: Math.min(dueTitle.level, Fans_War_Max_Level) });
    this.eventManager?.dispatchEvent(EventName.ONE_ON_ONE_GET_REWARD);
    return rewards;
  }

  /** Invites the player if the event can be played and they have not joined it. */
  override onCurActivityOpenStatusChange(): void {
    if (this.isPlayable && !this.isParticipated) this.invitation.openWhenIdle();
  }

  /**
   * Continues the current round, or starts the search for an opponent. For new players, the tutorial on the event's
   * page starts this search.
   */
  protected override onPlayable(): void {
    const hasSeenStageTutorial = guideManager()?.isGuideCheckerExecuted('FansWarMatchingViewChecker') ?? true;
    if (this.curPlayerStatus === PlayerStatus.FIGHTING) this.startOpponent(true);
    else if (hasSeenStageTutorial || this.record?.accumRounds) this.beginMatch();
  }

  /**
   * Called after the end of the event. Ends the current round if it is complete, and grants the rewards of all titles
   * that the player has reached.
   */
  protected override leaveRun(): readonly RewardItem[] {
    this.cancelAll();
    this.settleRound();
    const rewards: RewardItem[] = [];
    while (this.dueTitle) rewards.push(...this.grantTitleReward());
    return rewards;
  }

  protected override get themeKey(): string {
    return `fans_war_theme_changed${this.activity?.id}`;
  }

  private matchSuccess(): void {
    const { record } = this;
    this.searchTimer = 0;
    if (!record || this.curPlayerStatus !== PlayerStatus.MATCHING) return;
    record.accumRounds++;
    record.curAiAccumScore = opponentFans(roundAt(record.accumRounds - 1), record.accumScore, this.fansFor(1));
    record.curRoundAiId = String(GameUtils.randomInt(1, OPPONENT_COUNT + 1));
    this.eventManager?.dispatchEvent(EventName.ONE_ON_ONE_MATCH_BEGIN);
    trackEvent('superstar_match_open', {
      owned_fans: record.accumScore,
      star_level: i18nManager.getLabel(titleOf(record.accumScore).desc),
      match_round: record.accumRounds,
    });
    this.dispatchStatus();
    this.startOpponent();
  }

  /**
   * From now on, the opponent gets fans every minute. If `wasAway` is true, the opponent also gets fans for the minutes
   * since `aiLastTime`, unless `aiLastTime` is 0.
   */
  private startOpponent(wasAway = false): void {
    const { aiLastTime = 0 } = this.record ?? {};
    if (wasAway && aiLastTime) this.addAIScore(Math.max(0, Math.floor((TickManager.timestamp - aiLastTime) / MINUTE)));
    this.stopOpponent();
    this.opponentTimer = this.timerManager?.loopCall(MINUTE, MINUTE, () => this.playOpponentMinute()) ?? 0;
  }

  private playOpponentMinute(): void {
    const { record, round } = this;
    if (!record || !round) return;
    const isDecided = Math.max(record.curRoundPlayerScore, record.curRoundAiScore) > round.fansCount / 2;
    this.addAIScore(opponentMerges(round, record.countRecentGains(TickManager.timestamp), isDecided));
  }

  private stopOpponent(): void {
    this.timerManager?.cancel(this.opponentTimer);
    this.opponentTimer = 0;
  }

  private cancelAll(): void {
    this.stopOpponent();
    this.timerManager?.cancel(this.searchTimer);
    this.searchTimer = 0;
    this.page.cancel();
    this.invitation.cancel();
  }

  private fansFor(merges: number): number {
    return packNumber('fansPerMerge') * merges;
  }

  private dispatchScore(self: boolean): void {
    this.eventManager?.dispatchEvent(EventName.ONE_ON_ONE_ADD_SCORE, { self });
  }

  private dispatchStatus(): void {
    this.eventManager?.dispatchEvent(EventName.ONE_ON_ONE_STATUS_CHANGE, this.curPlayerStatus);
  }
}

saveModel('fansWarData', () => new FansWarData());

declare module '#data/UserDataModel' {
  interface SaveModels {
    fansWarData: FansWarData;
  }
}

declare module '#framework/hooks/EventPayloads' {
  interface EventPayloads {
    [EventName.ONE_ON_ONE_STATUS_CHANGE]: PlayerStatus;
    [EventName.ONE_ON_ONE_ADD_SCORE]: { readonly self: boolean };
  }
}
