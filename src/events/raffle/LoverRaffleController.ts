import type { Activity, RunEnd } from '#activity/Activity';
import { BaseActivityController } from '#activity/BaseActivityController';
import { claimFromServer } from '#common/rewards/serverRewards';
import { type TicketLevels, ticketGrant } from '#common/rewards/ticketGrant';
import { GetType } from '#data/GetType';
import { PlayerManager } from '#data/PlayerManager';
import { activityRecord } from '#data/parts/UserActivityDataModel';
import { controller } from '#framework/decorators';
import { Entry } from '#framework/Entry';
import { EventName } from '#framework/GameEnum';
import { Logger } from '#framework/Logger';
import { TickManager } from '#framework/TickManager';
import { TipsManager } from '#framework/views/TipsManager';
import { askServer } from '#net/askServer';
import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import * as pb from '#schema/pb';
import { LoverRaffleData, RaffleResult } from './LoverRaffleData';

type News = pb.NsShowTicketValentine;

/** Seconds between two questions about the same raffle. */
const REST = 10;

/**
 * The rules of the raffle beside another event, whose rewards hold its tickets. The server hands them out and draws when
 * play is over; here is asked, and held, what it says.
 */
@controller('LoverRaffleController')
export class LoverRaffleController extends BaseActivityController {
  readonly activityType = pb.EnActivityType.ACTIVITY_TYPE_RAFFLE;
  private held: { readonly run: string; readonly news: News } | undefined;
  private asking: Promise<News | undefined> | undefined;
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

  /** The event whose rewards hold the tickets. */
  get linkActivity(): Activity | undefined {
    return Entry.getManager('ActivityManager')?.getActivityById(this.activity?.activityParam ?? '');
  }

  get isCollecting(): boolean {
    return this.isActivityOpen && this.linkActivity?.isOpenUntil('endOfShow') === true;
  }

  get isDrawn(): boolean {
    return this.activity?.isOver('endOfPlay') ?? false;
  }

  /** What the server has said last of this run. */
  get valentineData(): News | undefined {
    return this.held?.run === this.run ? this.held.news : undefined;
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

  /** The player has seen how it ended, and has what he won. */
  get isDone(): boolean {
    return this.isRecordOfRun && this.raffleData?.hasGetTicketReward === true;
  }

  canShowBtn(): boolean {
    const isThere = this.canVisit('endOfShow') && !this.isDone;
    return isThere && (this.linkActivity?.isOnline() === true || this.tickets.length > 0);
  }

  /** Those that were bought with the event beside it take part until the draw. */
  canTakeTicket(leftRun?: string): boolean {
    return this.isPlayable && (leftRun ? this.activity?.activityParam === leftRun : this.isCollecting);
  }

  /** Resolves when the tickets of these levels are settled. Rejects when nobody knows, and tells the player. */
  async requestTakeTicket(levels: readonly TicketLevels[], leftRun?: string): Promise<void> {
    const list = levels.filter((each) => each?.level.length);
    if (!this.canTakeTicket(leftRun) || !list.length) return;
    const activityId = Number(leftRun ?? this.linkActivity?.id ?? 0);
    const wish = make(pb.NcLevelTicketValentineSchema, {
      activityId,
      list: list.map(({ levelType, level }) => ({ levelType, level: [...level] })),
    });
    const claim = await claimFromServer(wish, pb.NsLevelTicketValentineSchema, GetType.RaffleReward, NOTHING_MORE);
    const isHad = claim.outcome === 'refused' && NOTHING_MORE.includes(claim.code);
    if (claim.outcome !== 'granted' && !isHad) {
      TipsManager.instance?.show('raffle_no_answer');
      throw new Error('接口请求失败');
    }
    if (claim.outcome === 'granted') void this.look(true);
  }

  /** Asks how the raffle stands; what is known already is good enough for a few seconds. */
  look(force = false): Promise<News | undefined> {
    const last = this.raffleData?.requestTime ?? 0;
    if (!force && this.valentineData && TickManager.timestamp - last < REST) return Promise.resolve(this.valentineData);
    this.asking ??= this.ask().finally(() => {
      this.asking = undefined;
    });
    return this.asking;
  }

  /** Fetches the prize of a drawn player; true when it lies in the save. */
  async requestGetTicketReward(): Promise<boolean> {
    const wish = make(pb.NcReceiveRewardValentineSchema, { activityId: this.run });
    const claim = await claimFromServer(wish, pb.NsReceiveRewardValentineSchema, GetType.RaffleReward);
    const isHad = claim.outcome === 'refused' && claim.code === EnErrorCode.CODE_GOT_REWARD;
    if (claim.outcome === 'granted' || isHad) this.finish();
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
    this.wait();
  }

  override onCurActivityOpenStatusChange(): void {
    this.wait();
  }

  protected override get leavesAt(): RunEnd {
    return 'endOfShow';
  }

  private get run(): string {
    return String(this.activity?.id ?? '');
  }

  private async ask(): Promise<News | undefined> {
    const { run } = this;
    const question = make(pb.NcShowTicketValentineSchema, { activityId: run });
    try {
      const news = await askServer(question, pb.NsShowTicketValentineSchema);
      // A drawn result stays, whatever comes late.
      if (!this.isSettled) this.held = { run, news };
      if (this.raffleData) this.raffleData.requestTime = TickManager.timestamp;
      this.eventManager?.dispatchEvent(EventName.UPDATE_BUTTONS);
      return this.valentineData;
    } catch (error) {
      Logger.info('How the raffle stands is not known.', error);
      return undefined;
    }
  }

  /** Looks once while there are tickets to come, and again and again when the draw is due. */
  private wait(): void {
    this.timerManager?.cancel(this.timer);
    if (!this.canVisit('endOfShow') || this.isDone || this.isSettled) return;
    void this.look(this.isDrawn).then(() => {
      if (this.isSettled || !this.canVisit('endOfShow')) return;
      if (this.isDrawn || !this.valentineData) this.timer = this.timerManager?.delayCall(REST, () => this.wait()) ?? 0;
    });
  }
}

/** The tickets of a level are had already, or it has none. */
const NOTHING_MORE: readonly EnErrorCode[] = [EnErrorCode.CODE_GOT_REWARD, EnErrorCode.CODE_INVALID_REWARD];

activityRecord('raffleData', () => new LoverRaffleData());

ticketGrant.attach('LoverRaffleController', (leftRun) => {
  const raffle = Entry.getController('LoverRaffleController');
  return raffle?.canTakeTicket(leftRun) ? (levels) => raffle.requestTakeTicket(levels, leftRun) : undefined;
});

declare module '#data/parts/UserActivityDataModel' {
  interface ActivityRecords {
    raffleData: LoverRaffleData;
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    LoverRaffleController: LoverRaffleController;
  }
}
