import type { RunEnd } from '#activity/Activity';
import { BaseActivityController, type RunRecord } from '#activity/BaseActivityController';
import { AutomaticPage } from '#activity/kit/pages/AutomaticPage';
import type { EventMatch } from '#activity/match/EventMatch';
import { type RaceRecord, raceMatch, SpaceStatus } from '#activity/match/races';
import { isInBoard, isInRoom } from '#activity/playerLocation';
import type { RedDotType } from '#common/redDots/RedDotType';
import { refreshRedDots } from '#common/redDots/refreshRedDots';
import { MatchStageModel } from '#config/generated/models';
import { packNumber } from '#config/packNumber';
import type { GetType } from '#data/enums/GetType';
import { PlayerManager } from '#data/PlayerManager';
import type { GameEvents, PlainEvent } from '#framework/hooks/EventPayloads';
import { trackEvent } from '#framework/hooks/trackEvent';
import { TickManager } from '#framework/time/TickManager';
import { TipsManager } from '#framework/views/TipsManager';
import type { NsReceiveFiveGroupRankReward as Prize, RewardItem } from '#schema/pb';
import { SeenStandings } from './SeenStandings';

/** The save is uploaded each time the player has gained this many points, so that opponents see the new score. */
const REPORT_EVERY_POINTS = 51;
/** If the server lacks more points than this after an upload, the player is told to check the connection. */
const MAX_UNREPORTED_POINTS = 10;
/** No race can be joined if the event ends in less than this time. */
const MIN_SECONDS_TO_JOIN = 600;

export interface RaceData extends RaceRecord, RunRecord {
  readonly currentStage: string;
  readonly rankGift: boolean;
  addScore(points: number): void;
  addCurrentStage(stageId: string): void;
}

/** Names of the events that are dispatched when the score, the rank or the status of the race changes. */
export interface RaceEvents {
  readonly scoreChange: PlainEvent;
  readonly placeChange: PlainEvent;
  readonly statusChange: keyof GameEvents;
}

/** From where the player joined a race. The number is sent as `open_type` of the report "match_open". */
export enum JoinSource {
  First,
  Cell,
  Next,
}

/** Returns the number of a stage, from 1. For example, "1680002" is stage 2. */
export const stageNumber = (stageId: string): number => Number.parseInt(stageId.slice(4), 10) || 1;

/**
 * Base class for the rules of a race of five players. Merges give points. A player who has enough points for the stage
 * has finished the race, and can then join the next one. The server chooses the opponents and decides the ranks.
 *
 * A subclass adds its record in the save, its events, and further rewards of a stage (`settleStage`,
 * `hasRewardReceive`).
 */
export abstract class RaceController<Data extends RaceData = RaceData> extends BaseActivityController {
  abstract override get record(): Data | undefined;
  abstract readonly events: RaceEvents;
  /** Source of the rewards, for reports. */
  protected abstract readonly getType: GetType;
  protected abstract readonly redDot: RedDotType;

  private readonly automaticPage = new AutomaticPage(
    () => this.isPageDue,
    () => this.openPage(),
    { canOpenHere: () => isInBoard() || isInRoom(), keepsWaiting: true },
  );
  private race: EventMatch<Prize> | undefined;
  /** True if the page should open automatically, because the race has started or the player has finished it. */
  private isPageDue = false;
  private pointsSinceReport = 0;

  /** Opens the page of the race. Called after the race has started or the player has finished it. */
  protected abstract openPage(): void;

  override get displayLevel(): number {
    return packNumber('raceShowLevel');
  }

  override get playLevel(): number {
    return packNumber('raceLevel');
  }

  get match(): EventMatch<Prize> {
    this.race ??= raceMatch({
      event: this,
      record: () => this.existingRecord,
      getType: this.getType,
      grantDueRewards: () => this.settleStage(),
    });
    return this.race;
  }

  get status(): SpaceStatus {
    return this.record?.status ?? SpaceStatus.NONE;
  }

  get seenStandings(): SeenStandings {
    const { activityId = '', biStage = 1 } = this.record ?? {};
    return new SeenStandings(`last_player_score_${this.activityType}`, `${activityId}:${biStage}`);
  }

  /** The current stage. If the table no longer contains it, the last stage of the table. */
  get stage(): MatchStageModel | undefined {
    return MatchStageModel.getModelById(this.record?.currentStage ?? '') ?? MatchStageModel.modelsArray.at(-1);
  }

  get target(): number {
    return this.stage?.target ?? 0;
  }

  get isComplete(): boolean {
    return this.target > 0 && (this.record?.currentScore ?? 0) >= this.target;
  }

  /** ID of the reward bundle for the player's rank, or '' if this rank has no reward. */
  get rankBundle(): string {
    return this.stage?.rankGift[this.record?.rank ?? 0] ?? '';
  }

  /** The player's rank in the race, from 1. */
  get place(): number {
    return (this.record?.rank ?? 0) + 1;
  }

  /** True if the player is not in a race, and no opponents are being searched for. */
  get canJoinRace(): boolean {
    return this.status === SpaceStatus.NONE || this.status === SpaceStatus.WAITFORFIGHT;
  }

  /** True if the player has scored a point or finished a race in this event run. */
  isJoinActivity(): boolean {
    const { biStage = 1, currentScore = 0 } = this.record ?? {};
    return this.levelCanPlay && this.status !== SpaceStatus.NONE && (biStage > 1 || currentScore > 0);
  }

  hasRankReward(): boolean {
    return this.isComplete && this.rankBundle !== '' && !this.record?.rankGift;
  }

  /** True if the player can claim a reward of the finished stage. */
  hasRewardReceive(): boolean {
    return this.hasRankReward();
  }

  /** Returns the ID of the next stage, or '' if the current stage is the last one. The player then repeats it. */
  getNextStage(): string {
    const id = String(Number(this.record?.currentStage) + 1);
    return MatchStageModel.getModelById(id) ? id : '';
  }

  /** Adds points, up to the target of the stage. Does nothing if the player is not in a race. */
  addUserScore(points = 1): void {
    const { record } = this;
    if (!record || !this.isPlayable || this.status !== SpaceStatus.FIGHTING || this.isComplete) return;
    const gain = Math.min(points, this.target - record.currentScore);
    if (gain === this.target - record.currentScore) this.onLastPoint();
    record.addScore(gain);
    this.match.sortPlayers();
    this.pointsSinceReport += gain;
    if (this.isComplete) void this.finish();
    else if (this.pointsSinceReport >= REPORT_EVERY_POINTS) void this.reportPoints();
  }

  /** Joins the next race. Returns false if that failed, or if the event ends in less than 10 minutes. */
  async join(from: JoinSource): Promise<boolean> {
    if (this.checkGameOverTenMinit() || !(await this.match.join())) return false;
    this.track('match_open', { open_type: from });
    return true;
  }

  /** Called when the page shows the race, because the page then no longer has to open automatically. */
  markAsSeen(): void {
    this.isPageDue = false;
  }

  /** Prepares the next race if the current one is finished and all its rewards are claimed. Returns true if it did. */
  checkNextStage(): boolean {
    const { record } = this;
    if (!record || !this.isComplete || this.hasRewardReceive()) return false;
    record.addCurrentStage(this.getNextStage() || record.currentStage);
    record.setStatus(SpaceStatus.WAITFORFIGHT);
    refreshRedDots(this.redDot);
    PlayerManager.sync();
    return true;
  }

  gotoNextStage(from = JoinSource.Next): Promise<boolean> {
    this.checkNextStage();
    return this.join(from);
  }

  /** Claims the reward for the player's rank. Returns false if it could not be claimed yet. */
  async requestGetRankReward(): Promise<boolean> {
    await this.match.claim();
    if (this.hasRankReward()) return false;
    this.track('match_rankgift_get', { match_rank: this.place });
    refreshRedDots(this.redDot);
    return true;
  }

  /**
   * Returns true if the event ends in less than 10 minutes. The player then sees a message, unless `showTip` is false.
   */
  checkGameOverTenMinit(showTip = true): boolean {
    const left = this.activity?.intervalToClose() ?? MIN_SECONDS_TO_JOIN;
    if (left >= MIN_SECONDS_TO_JOIN) return false;
    if (showTip) TipsManager.instance?.show('Space_Ten_Over', [TickManager.formatActivityButtonTime(left)]);
    return true;
  }

  override onGameStart(): void {
    this.eventManager?.addListener(this.events.statusChange, () => this.onStatusChanged(), this);
  }

  override clearOldActivityData(): void {
    this.settleStage();
    super.clearOldActivityData();
  }

  /** The record is kept after play has ended, because rewards can still be claimed. */
  protected override get leavesAt(): RunEnd {
    return 'endOfShow';
  }

  protected override onPlayable(): void {
    this.match.start();
    refreshRedDots(this.redDot);
  }

  /** Does not claim the reward for the rank: if the player has not claimed it, the server sends it by mail. */
  protected override leaveRun(): readonly RewardItem[] {
    this.automaticPage.cancel();
    this.match.stop();
    return this.settleStage();
  }

  /**
   * Grants and returns the unclaimed rewards of the finished stage, except the reward for the rank. By default, there
   * are no such rewards.
   */
  protected settleStage(): readonly RewardItem[] {
    return [];
  }

  /** Called before the player gets the last point of the race. */
  protected onLastPoint(): void {}

  protected track(name: string, more: Readonly<Record<string, number>> = {}): void {
    trackEvent(name, { match_stage: this.record?.biStage ?? 1, ...more });
  }

  private get existingRecord(): Data {
    const { record } = this;
    if (!record) throw new Error('The record of the race is missing: no save is loaded.');
    return record;
  }

  private async finish(): Promise<void> {
    this.track('match_finish', { match_rank: this.place });
    this.pointsSinceReport = 0;
    await this.match.onFinished();
    refreshRedDots(this.redDot);
    this.openPageWhenIdle();
  }

  private async reportPoints(): Promise<void> {
    this.pointsSinceReport = 0;
    await PlayerManager.upload();
    const hasResponse = await this.match.updatePlayers();
    if (hasResponse && this.match.unreportedPoints > MAX_UNREPORTED_POINTS)
      TipsManager.instance?.show('UI_internet_check');
  }

  private onStatusChanged(): void {
    if (this.status === SpaceStatus.FIGHTING && !this.isComplete) this.openPageWhenIdle();
    else this.isPageDue = false;
  }

  private openPageWhenIdle(): void {
    this.isPageDue = true;
    this.automaticPage.openWhenIdle();
  }
}
