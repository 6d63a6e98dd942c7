import { BaseActivityController } from '#activity/BaseActivityController';
import { AutomaticPage } from '#activity/kit/AutomaticPage';
import { isInBoard, isInRoom } from '#activity/popups/where';
import { guideManager } from '#common/guides';
import { RedDotType } from '#common/redDots/RedDotType';
import { refreshRedDots } from '#common/redDots/refreshRedDots';
import { packNumber } from '#config/packNumber';
import { GetType } from '#data/GetType';
import { PlayerManager } from '#data/PlayerManager';
import { saveModel } from '#data/UserDataModel';
import { controller } from '#framework/decorators';
import { Entry } from '#framework/Entry';
import { EventName } from '#framework/GameEnum';
import { GameUtils } from '#framework/GameUtils';
import { i18nManager } from '#framework/i18nManager';
import { TickManager } from '#framework/TickManager';
import { trackEvent } from '#framework/trackEvent';
import { EnActivityType, type RewardItem } from '#schema/pb';
import { FansWarData } from './FansWarData';
import { matchingTime, opponentFans, opponentMerges, roundAt } from './rounds';
import { Fans_War_Max_Level, type Title, titleOf, titleOfLevel, titleRewards } from './titles';

export enum PlayerStatus {
  MATCHING,
  FIGHTING,
  NO_PARTICIPATE,
}

/** How a round has ended. */
export interface RoundEnd {
  readonly isWon: boolean;
  /** Added to the player's fans already; 0 after a lost round. */
  readonly bonus: number;
}

const MINUTE = 60;
const OPPONENT_COUNT = 4;

/**
 * The rules of the fan meeting: merges win fans, and so does a rival whom this device plays, minute by minute. They share
 * the fans of a round; whoever has more of them in the end has won it. All fans together earn titles, which pay.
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
    { isNear: () => isInBoard() || isInRoom() },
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

  /** A rival is on his way. */
  get isMatching(): boolean {
    return this.searchTimer !== 0;
  }

  /** The present round, or the one that comes when a rival is found. */
  get round() {
    const { accumRounds = 0 } = this.record ?? {};
    return roundAt(this.curPlayerStatus === PlayerStatus.FIGHTING ? accumRounds - 1 : accumRounds);
  }

  /** Fans of the round that nobody has won yet. */
  get fansLeft(): number {
    const { curRoundPlayerScore = 0, curRoundAiScore = 0 } = this.record ?? {};
    return Math.max(0, (this.round?.fansCount ?? 0) - curRoundPlayerScore - curRoundAiScore);
  }

  get isRoundComplete(): boolean {
    return this.curPlayerStatus === PlayerStatus.FIGHTING && this.fansLeft === 0;
  }

  /** The player has at least as many fans of this round as the rival. */
  get isAhead(): boolean {
    const { curRoundPlayerScore = 0, curRoundAiScore = 0 } = this.record ?? {};
    return curRoundPlayerScore >= curRoundAiScore;
  }

  get nextTitle(): Title {
    return titleOfLevel((this.record?.rewardLevel ?? 0) + 1);
  }

  /** The lowest title that is reached and not paid. */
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

  chooseLook(look: number): void {
    if (this.record) this.record.characterId = String(look);
  }

  join(): void {
    const { record } = this;
    if (!record || !this.isPlayable || record.isParticipated) return;
    record.isParticipated = true;
    trackEvent('superstar_activity_start', {
      activity_name: this.activity?.activityName || 'SuperStar',
      appearance: record.look + 1,
    });
    refreshRedDots(RedDotType.OneOnOneFansMain);
    PlayerManager.sync();
    this.dispatchStatus();
  }

  /** Looks for the next rival; one search at a time. */
  beginMatch(): void {
    if (this.isMatching || !this.isPlayable || this.curPlayerStatus !== PlayerStatus.MATCHING) return;
    this.searchTimer = this.timerManager?.delayCall(matchingTime(), () => this.matchSuccess()) ?? 0;
  }

  /** The player has merged, or spent double energy. */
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

  /** Ends a round whose fans are all won, with its bonus, in one step. Nothing while it goes on. */
  settleRound(): RoundEnd | undefined {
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

  /** Pays the lowest title that is due. */
  payTitle(): readonly RewardItem[] {
    const { dueTitle } = this;
    if (!dueTitle) return [];
    const rewards = this.titles.claimRungs([dueTitle], GetType.FansReward);
    PlayerManager.sync();
    trackEvent('superstar_reward_get', { reward_id: Math.min(dueTitle.level, Fans_War_Max_Level) });
    this.eventManager?.dispatchEvent(EventName.ONE_ON_ONE_GET_REWARD);
    return rewards;
  }

  /** It opens while somebody plays. */
  override onCurActivityOpenStatusChange(): void {
    if (this.isPlayable && !this.isParticipated) this.invitation.openWhenIdle();
  }

  /** A newcomer is shown the stage before his first rival is looked for. */
  protected override onPlayable(): void {
    const knowsStage = guideManager()?.isGuideCheckerExecuted('FansWarMatchingViewChecker') ?? true;
    if (this.curPlayerStatus === PlayerStatus.FIGHTING) this.startOpponent(true);
    else if (knowsStage || this.record?.accumRounds) this.beginMatch();
  }

  /** A round that was won and titles that were reached are paid, whether or not anybody came to fetch them. */
  protected override leaveRun(): readonly RewardItem[] {
    this.cancelAll();
    this.settleRound();
    const rewards: RewardItem[] = [];
    while (this.dueTitle) rewards.push(...this.payTitle());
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

  /** The rival wins fans every minute, and one for each minute in which the game was closed. */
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

declare module '#framework/Controllers' {
  interface Controllers {
    FansWarController: FansWarController;
  }
}

declare module '#framework/EventPayloads' {
  interface EventPayloads {
    [EventName.ONE_ON_ONE_MATCH_BEGIN]: undefined;
    [EventName.ONE_ON_ONE_GET_REWARD]: undefined;
    [EventName.ONE_ON_ONE_STATUS_CHANGE]: PlayerStatus;
    [EventName.ONE_ON_ONE_ADD_SCORE]: { readonly self: boolean };
  }
}
