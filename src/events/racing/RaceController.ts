import type { RunEnd } from '#activity/Activity';
import { BaseActivityController, type RunRecord } from '#activity/BaseActivityController';
import { AutomaticPage } from '#activity/kit/AutomaticPage';
import type { EventMatch } from '#activity/match/EventMatch';
import { type RaceRecord, raceMatch, SpaceStatus } from '#activity/match/races';
import { isInBoard, isInRoom } from '#activity/popups/where';
import type { RedDotType } from '#common/redDots/RedDotType';
import { refreshRedDots } from '#common/redDots/refreshRedDots';
import { MatchStageModel } from '#config/generated/models';
import { packNumber } from '#config/packNumber';
import type { GetType } from '#data/GetType';
import { PlayerManager } from '#data/PlayerManager';
import type { EventPayloads, PlainEvent } from '#framework/EventPayloads';
import { TickManager } from '#framework/TickManager';
import { trackEvent } from '#framework/trackEvent';
import { TipsManager } from '#framework/views/TipsManager';
import type { NsReceiveFiveGroupRankReward as Prize, RewardItem } from '#schema/pb';
import { SeenStandings } from './SeenStandings';

/** After so many points the server hears of them, and the others see where the player is. */
const REPORTED = 51;
/** With more points on their way than this the connection must be slow. */
const LAG = 10;
/** Seconds before the end in which nobody sets out any more. */
const LAST_CALL = 600;

export interface RaceData extends RaceRecord, RunRecord {
  readonly currentStage: string;
  readonly rankGift: boolean;
  addScore(points: number): void;
  addCurrentStage(stageId: string): void;
}

/** What the record tells the game: a point was made, the player has another place, the race another state. */
export interface RaceEvents {
  readonly scored: PlainEvent;
  readonly placed: PlainEvent;
  readonly changed: keyof EventPayloads;
}

/** What brings somebody into a race, as it is reported. */
export enum SetOut {
  First,
  Cell,
  Next,
}

/** From 1. */
export const stageNumber = (stageId: string): number => Number.parseInt(stageId.slice(4), 10) || 1;

/**
 * The rules of a race of five. Each merge is a point; whoever has as many as the stage wants is there, gets the prize of
 * his place and goes on to the next stage. The server knows who races with whom, and who came first.
 *
 * Another race extends it with its record, the events of that, and what its stages pay besides (`settleStage`,
 * `hasRewardReceive`). Its page extends `RacePage`, its prize window is a `registerRankReward`.
 */
export abstract class RaceController<Data extends RaceData = RaceData> extends BaseActivityController {
  abstract override get record(): Data | undefined;
  abstract readonly events: RaceEvents;
  /** What the prizes are booked as. */
  protected abstract readonly getType: GetType;
  protected abstract readonly redDot: RedDotType;

  private readonly offer = new AutomaticPage(
    () => this.isNews,
    () => this.openPage(),
    { isNear: () => isInBoard() || isInRoom(), waits: true },
  );
  private race: EventMatch<Prize> | undefined;
  /** The race has begun or ended, and the player has not seen it yet. */
  private isNews = false;
  private unreported = 0;

  /** The page opens by itself: the race has begun, or the player is there. */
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
      record: () => this.saved,
      getType: this.getType,
      settle: () => this.settleStage(),
    });
    return this.race;
  }

  get status(): SpaceStatus {
    return this.record?.status ?? SpaceStatus.NONE;
  }

  get seen(): SeenStandings {
    const { activityId = '', biStage = 1 } = this.record ?? {};
    return new SeenStandings(`last_player_score_${this.activityType}`, `${activityId}:${biStage}`);
  }

  /** A stage that is no longer in the table is raced as the last one. */
  get stage(): MatchStageModel | undefined {
    return MatchStageModel.getModelById(this.record?.currentStage ?? '') ?? MatchStageModel.modelsArray.at(-1);
  }

  get target(): number {
    return this.stage?.target ?? 0;
  }

  get isComplete(): boolean {
    return this.target > 0 && (this.record?.currentScore ?? 0) >= this.target;
  }

  /** The bundle of the player's place; '' for a place without a prize. */
  get prize(): string {
    return this.stage?.rankGift[this.record?.rank ?? 0] ?? '';
  }

  /** From 1. */
  get place(): number {
    return (this.record?.rank ?? 0) + 1;
  }

  /** No race runs for the player, nor is one looked for. */
  get isFree(): boolean {
    return this.status === SpaceStatus.NONE || this.status === SpaceStatus.WAITFORFIGHT;
  }

  /** The player has done something in this run. */
  isJoinActivity(): boolean {
    const { biStage = 1, currentScore = 0 } = this.record ?? {};
    return this.levelCanPlay && this.status !== SpaceStatus.NONE && (biStage > 1 || currentScore > 0);
  }

  hasRankReward(): boolean {
    return this.isComplete && this.prize !== '' && !this.record?.rankGift;
  }

  /** Something of the finished stage waits. */
  hasRewardReceive(): boolean {
    return this.hasRankReward();
  }

  /** '' behind the last stage, which repeats. */
  getNextStage(): string {
    const id = String(Number(this.record?.currentStage) + 1);
    return MatchStageModel.getModelById(id) ? id : '';
  }

  /** The player has merged, or spent double energy. */
  addUserScore(points = 1): void {
    const { record } = this;
    if (!record || !this.isPlayable || this.status !== SpaceStatus.FIGHTING || this.isComplete) return;
    const gain = Math.min(points, this.target - record.currentScore);
    if (gain === this.target - record.currentScore) this.beforeFinish();
    record.addScore(gain);
    this.match.sortPlayers();
    this.unreported += gain;
    if (this.isComplete) void this.finish();
    else if (this.unreported >= REPORTED) void this.report();
  }

  /** Takes part in the next race; false when that did not work, or it is too late for one. */
  async join(from: SetOut): Promise<boolean> {
    if (this.checkGameOverTenMinit() || !(await this.match.join())) return false;
    this.track('match_open', { open_type: from });
    return true;
  }

  /** The player looks at the race: its page need not call him. */
  noteSeen(): void {
    this.isNews = false;
  }

  /** Leaves a finished stage as soon as nothing of it waits any more. */
  checkNextStage(): boolean {
    const { record } = this;
    if (!record || !this.isComplete || this.hasRewardReceive()) return false;
    record.addCurrentStage(this.getNextStage() || record.currentStage);
    record.setStatus(SpaceStatus.WAITFORFIGHT);
    refreshRedDots(this.redDot);
    PlayerManager.sync();
    return true;
  }

  gotoNextStage(from = SetOut.Next): Promise<boolean> {
    this.checkNextStage();
    return this.join(from);
  }

  /** Fetches the prize of the player's place; false while it still waits. */
  async requestGetRankReward(): Promise<boolean> {
    await this.match.claim();
    if (this.hasRankReward()) return false;
    this.track('match_rankgift_get', { match_rank: this.place });
    refreshRedDots(this.redDot);
    return true;
  }

  /** The event is about to end. Tells the player so, unless it is only asked. */
  checkGameOverTenMinit(showTip = true): boolean {
    const left = this.activity?.intervalToClose() ?? LAST_CALL;
    if (left >= LAST_CALL) return false;
    if (showTip) TipsManager.instance?.show('Space_Ten_Over', [TickManager.formatActivityButtonTime(left)]);
    return true;
  }

  override onGameStart(): void {
    this.eventManager?.addListener(this.events.changed, () => this.followState(), this);
  }

  override clearOldActivityData(): void {
    this.settleStage();
    super.clearOldActivityData();
  }

  /** Prizes can be fetched after the last point. */
  protected override get leavesAt(): RunEnd {
    return 'endOfShow';
  }

  protected override onPlayable(): void {
    this.match.start();
    refreshRedDots(this.redDot);
  }

  /** The prize of a place that nobody has fetched comes from the server, by mail. */
  protected override leaveRun(): readonly RewardItem[] {
    this.offer.cancel();
    this.match.stop();
    return this.settleStage();
  }

  /** Pays what the device owes for a finished stage, before that is left in another way than by playing on. */
  protected settleStage(): readonly RewardItem[] {
    return [];
  }

  /** The next point is the last one. */
  protected beforeFinish(): void {}

  protected track(name: string, more: Readonly<Record<string, number>> = {}): void {
    trackEvent(name, { match_stage: this.record?.biStage ?? 1, ...more });
  }

  private get saved(): Data {
    const { record } = this;
    if (!record) throw new Error('There is no race without a save.');
    return record;
  }

  private async finish(): Promise<void> {
    this.track('match_finish', { match_rank: this.place });
    this.unreported = 0;
    await this.match.onFinished();
    refreshRedDots(this.redDot);
    this.tellPlayer();
  }

  private async report(): Promise<void> {
    this.unreported = 0;
    await PlayerManager.upload();
    const isSeen = await this.match.look();
    if (isSeen && this.match.unreportedPoints > LAG) TipsManager.instance?.show('UI_internet_check');
  }

  private followState(): void {
    if (this.status === SpaceStatus.FIGHTING && !this.isComplete) this.tellPlayer();
    else this.isNews = false;
  }

  private tellPlayer(): void {
    this.isNews = true;
    this.offer.openWhenIdle();
  }
}
