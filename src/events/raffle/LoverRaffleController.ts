import type { Activity, RunEnd } from '#activity/Activity';
import { BaseActivityController } from '#activity/BaseActivityController';
import { claimKnownReward } from '#common/rewards/claimKnownReward';
import { claimFromServer } from '#common/rewards/serverRewards';
import { type TicketLevels, ticketGrant } from '#common/rewards/ticketGrant';
import { GetType } from '#data/enums/GetType';
import { PlayerManager } from '#data/PlayerManager';
import { activityRecord } from '#data/parts/UserActivityDataModel';
import { controller } from '#framework/classes/decorators';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';
import { TickManager } from '#framework/time/TickManager';
import { TipsManager } from '#framework/views/TipsManager';
import { askServer } from '#net/askServer';
import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import * as pb from '#schema/pb';
import { LoverRaffleData, RaffleResult } from './LoverRaffleData';

type RaffleState = pb.NsShowTicketValentine;

/**
 * The state of the raffle is requested again only after this time, unless `force` is true. Also the delay between
 * automatic requests.
 */
const REFRESH_SECONDS = 10;

/**
 * Rules of the raffle. Its tickets are in the rewards of another event, and in packs. After the end of play, the server
 * draws the winners.
 */
@controller('LoverRaffleController')
export class LoverRaffleController extends BaseActivityController {
  readonly activityType = pb.EnActivityType.ACTIVITY_TYPE_RAFFLE;
  private latestState: { readonly run: string; readonly state: RaffleState } | undefined;
  private runningRequest: Promise<RaffleState | undefined> | undefined;
  private timer = 0;

  get raffleData(): LoverRaffleData | undefined {
    return PlayerManager.instance?.userData.activityData.raffleData;
  }

  get record(): LoverRaffleData | undefined {
    return this.raffleData;
  }

  override get playLevel(): number {
    return 14;
  }

  /** The event whose rewards contain the tickets. */
  get linkActivity(): Activity | undefined {
    return Entry.getManager('ActivityManager')?.getActivityById(this.activity?.activityParam ?? '');
  }

  get isCollecting(): boolean {
    return this.isActivityOpen && this.linkActivity?.isOpenUntil('endOfShow') === true;
  }

  get isDrawn(): boolean {
    return this.activity?.isOver('endOfPlay') ?? false;
  }

  /**
   * The player's tickets and result in the current event run, as the server last sent them. undefined until they are
   * loaded.
   */
  get valentineData(): RaffleState | undefined {
    return this.latestState?.run === this.run ? this.latestState.state : undefined;
  }

  get tickets(): readonly number[] {
    return this.valentineData?.ticketList ?? [];
  }

  get result(): RaffleResult {
    return this.valentineData?.rewardLevel ?? RaffleResult.ToBeSettled;
  }

  get isSettled(): boolean {
    return this.isDrawn && this.result !== RaffleResult.ToBeSettled;
  }

  /** True if the player has claimed the reward, or has seen that there is none. */
  get isDone(): boolean {
    return this.isRecordOfRun && this.raffleData?.hasGetTicketReward === true;
  }

  canShowBtn(): boolean {
    const isThere = this.canVisit('endOfShow') && !this.isDone;
    return isThere && (this.linkActivity?.isOnline() === true || this.tickets.length > 0);
  }

  /**
   * Returns true if tickets can be granted now. `leftRunId` is the ID of the event run that the tickets come from, if
   * it has already ended.
   */
  canTakeTicket(leftRunId?: string): boolean {
    return this.isPlayable && (leftRunId ? this.activity?.activityParam === leftRunId : this.isCollecting);
  }

  /**
   * Requests the raffle tickets for these levels of a pass, or for these rewards of a room. If the request fails, tells
   * the player and rejects.
   */
  async requestTakeTicket(levels: readonly TicketLevels[], leftRunId?: string): Promise<void> {
    const list = levels.filter((each) => each?.level.length);
    if (!this.canTakeTicket(leftRunId) || !list.length) return;
    const activityId = Number(leftRunId ?? this.linkActivity?.id ?? 0);
    const request = make(pb.NcLevelTicketValentineSchema, {
      activityId,
      list: list.map(({ levelType, level }) => ({ levelType, level: [...level] })),
    });
    const claim = await claimFromServer(request, pb.NsLevelTicketValentineSchema, GetType.RaffleReward, HANDLED_CODES);
    const isAlreadyGranted = claim.outcome === 'refused' && HANDLED_CODES.includes(claim.code);
    if (claim.outcome !== 'granted' && !isAlreadyGranted) {
      TipsManager.instance?.show('raffle_no_answer');
      throw new Error('接口请求失败');
    }
    if (claim.outcome === 'granted') void this.loadState(true);
  }

  /** Loads the state of the raffle. Returns the last one if it is only a few seconds old, unless `force` is true. */
  loadState(force = false): Promise<RaffleState | undefined> {
    const last = this.raffleData?.requestTime ?? 0;
    if (!force && this.valentineData && TickManager.timestamp - last < REFRESH_SECONDS)
      return Promise.resolve(this.valentineData);
    this.runningRequest ??= this.requestState().finally(() => {
      this.runningRequest = undefined;
    });
    return this.runningRequest;
  }

  /** Claims the reward of a winner. Returns true if it was granted now. */
  async requestGetTicketReward(): Promise<boolean> {
    if (this.isDone) return false;
    const request = make(pb.NcReceiveRewardValentineSchema, { activityId: this.run });
    const claim = await claimKnownReward(request, pb.NsReceiveRewardValentineSchema, GetType.RaffleReward);
    const isAlreadyGranted = claim.outcome === 'refused' && claim.code === EnErrorCode.CODE_GOT_REWARD;
    if (claim.outcome === 'granted' || isAlreadyGranted) this.finish();
    else TipsManager.instance?.show('UI_wlyc');
    return claim.outcome === 'granted';
  }

  finish(): void {
    const data = this.raffleData;
    if (!data || this.isDone) return;
    data.hasGetTicketReward = true;
    PlayerManager.sync();
    this.eventManager?.dispatchEvent(EventName.UPDATE_BUTTONS);
  }

  override gameStart(): void {
    super.gameStart();
    this.scheduleRefresh();
  }

  override onCurActivityOpenStatusChange(): void {
    this.scheduleRefresh();
  }

  protected override get leavesAt(): RunEnd {
    return 'endOfShow';
  }

  private get run(): string {
    return String(this.activity?.id ?? '');
  }

  private async requestState(): Promise<RaffleState | undefined> {
    const { run } = this;
    const request = make(pb.NcShowTicketValentineSchema, { activityId: run });
    try {
      const state = await askServer(request, pb.NsShowTicketValentineSchema);
      // Keeps the final result if another response arrives late.
      if (!this.isSettled) this.latestState = { run, state };
      if (this.raffleData) this.raffleData.requestTime = TickManager.timestamp;
      this.eventManager?.dispatchEvent(EventName.UPDATE_BUTTONS);
      return this.valentineData;
    } catch (error) {
      Logger.info('The state of the raffle could not be loaded.', error);
      return undefined;
    }
  }

  /**
   * Loads the state of the raffle. Repeats this until it succeeds, and after the end of play until the result is known.
   */
  private scheduleRefresh(): void {
    this.timerManager?.cancel(this.timer);
    if (!this.canVisit('endOfShow') || this.isDone || this.isSettled) return;
    void this.loadState(this.isDrawn).then(() => {
      if (this.isSettled || !this.canVisit('endOfShow')) return;
      if (this.isDrawn || !this.valentineData)
        this.timer = this.timerManager?.delayCall(REFRESH_SECONDS, () => this.scheduleRefresh()) ?? 0;
    });
  }
}

/** With these error codes, the server says that it has no tickets left to grant for the requested levels. */
const HANDLED_CODES: readonly EnErrorCode[] = [EnErrorCode.CODE_GOT_REWARD, EnErrorCode.CODE_INVALID_REWARD];

activityRecord('raffleData', () => new LoverRaffleData());

ticketGrant.attach('LoverRaffleController', (leftRunId) => {
  const raffle = Entry.getController('LoverRaffleController');
  return raffle?.canTakeTicket(leftRunId) ? (levels) => raffle.requestTakeTicket(levels, leftRunId) : undefined;
});

declare module '#data/parts/UserActivityDataModel' {
  interface ActivityRecords {
    raffleData: LoverRaffleData;
  }
}
