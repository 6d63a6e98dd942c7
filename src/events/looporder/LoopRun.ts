import { Milestones } from '#activity/kit/Milestones';
import { showLater } from '#activity/paidAtLeaving';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { packNumber } from '#config/packNumber';
import { GetType } from '#data/GetType';
import { PlayerManager } from '#data/PlayerManager';
import { unsentPlay } from '#data/unsentPlay';
import type { BoardType } from '#framework/BoardType';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/EventManager';
import { EventName } from '#framework/GameEnum';
import { ResourceType, UseType } from '#framework/ResourceDefine';
import { TickManager } from '#framework/TickManager';
import { TIMER_HANDLER_INVALID, TimerManager } from '#framework/TimerManager';
import { trackEvent } from '#framework/trackEvent';
import { make } from '#schema/codec';
import { type RewardItem, WorkshopTaskRewardDataSchema } from '#schema/pb';
import type { TaskRewardType } from '#tasks/TaskInterface';
import type { LoopEvent, LoopRecord, Milestone, Opening, Settlement } from './LoopEvent';
import type { LoopOrder } from './LoopOrder';
import { LoopOrderHandler } from './LoopOrderHandler';

export enum RunState {
  /** Until the next run may begin. */
  Loading = 0,
  /** It may begin now. */
  Prepare = 1,
  Open = 2,
}

/** No run is offered when less of the event is left. */
const LEAST_TIME = 300;
const MINUTE = 60;

/**
 * The timed runs of an event: a wait, a quarter of an hour of orders one after another, what it has brought, the next
 * wait. The clock alone decides how a run stands; so it ends in time, also while nobody plays.
 */
export class LoopRun {
  private watch = TIMER_HANDLER_INVALID;

  constructor(private readonly event: LoopEvent) {}

  get board(): BoardType {
    return this.event.loops.board;
  }

  get points(): TaskRewardType {
    return this.event.loops.points;
  }

  get host(): string | undefined {
    return this.event.loops.host;
  }

  get state(): RunState {
    const { record } = this;
    if (!record?.taskLoadTime) return RunState.Loading;
    if (record.taskStartTime && this.timeLeft > 0 && this.event.isPlayable) return RunState.Open;
    return this.waitLeft > 0 ? RunState.Loading : RunState.Prepare;
  }

  get isOpen(): boolean {
    return this.state === RunState.Open;
  }

  /** Waiting for the first run has begun. */
  get isStarted(): boolean {
    return (this.record?.taskLoadTime ?? 0) > 0;
  }

  /** The player has had no run in this event yet, and can have one. */
  get isFirst(): boolean {
    return this.isStarted && !this.record?.taskStartTime && this.hasRoom;
  }

  /** One more run fits into the event. */
  get hasRoom(): boolean {
    return this.event.isPlayable && (this.event.activity?.intervalToClose() ?? 0) >= LEAST_TIME;
  }

  get needsSettling(): boolean {
    return (this.record?.taskCompleteTimes ?? 0) > 0 && !this.isOpen;
  }

  /** Orders done since the last settlement. */
  get orders(): number {
    return this.record?.taskCompleteTimes ?? 0;
  }

  /** Seconds of an open run, which ends with the event at the latest. */
  get timeLeft(): number {
    const whole = secondsTo((this.record?.taskStartTime ?? 0) + packNumber('workshopTime'));
    return Math.min(whole, this.event.activity?.intervalToClose() ?? 0);
  }

  /** Seconds until the next run may begin; they count from the beginning of the last one. */
  get waitLeft(): number {
    return secondsTo((this.record?.taskLoadTime ?? 0) + this.wait);
  }

  /** In diamonds, to begin now. */
  get price(): number {
    return this.state === RunState.Loading
      ? Math.ceil(this.waitLeft / MINUTE) * packNumber('workshopDiamondsPerMinute')
      : 0;
  }

  /** The event was introduced: waiting for its first run begins, once. */
  start(): void {
    const { record } = this;
    if (!record || this.isStarted || !this.event.isPlayable) return;
    record.taskLoadTime = TickManager.timestamp;
    this.follow();
    PlayerManager.sync();
  }

  /** After a start of the game, and whenever the state changes: bar and board hear of it, and of the run's end in time. */
  follow(): void {
    this.rest();
    const { record, state, isOpen } = this;
    if (!record || !this.isStarted) return;
    record.state = state;
    if (isOpen) this.watch = Entry.getManager(TimerManager)?.loopCall(1, 1, () => this.lookAtClock()) ?? this.watch;
    else this.takeBack();
    const event = isOpen ? EventName.LOOP_TASK_OPEN : EventName.LOOP_TASK_LOAD;
    Entry.getManager(EventManager)?.dispatchEvent(event, [this.board]);
  }

  /** The event is over, and with it a run that still had time. */
  close(): void {
    this.rest();
    if (this.record) this.record.taskStartTime = 0;
    this.takeBack();
  }

  private rest(): void {
    Entry.getManager(TimerManager)?.cancel(this.watch);
    this.watch = TIMER_HANDLER_INVALID;
  }

  /** Begins a run; false when none can begin. What the last one still owes is paid first. */
  open(way: Opening): boolean {
    const { record } = this;
    if (!record || !this.isStarted || this.isOpen || !this.event.isPlayable) return false;
    showLater(this.settle()?.rewards ?? []);
    this.takeBack();
    const now = TickManager.timestamp;
    Object.assign(record, { rewardDatas: [], taskStartTime: now, taskLoadTime: now });
    record.dayTaskOpenCount++;
    this.follow();
    trackEvent('endless_open', { wsopen_type: this.event.loops.opened[way], wsopen_num: record.dayTaskOpenCount });
    PlayerManager.sync();
    return true;
  }

  /** Diamonds shorten the wait: as many as it costs in this moment, and none when the run can begin by now. */
  openEarly(): 'free' | 'paid' | 'tooDear' | 'refused' {
    const { price } = this;
    if (this.isOpen || !this.isStarted || !this.hasRoom) return 'refused';
    const purse = PlayerManager.instance?.userResData;
    if (price > 0 && !purse?.minusResource(ResourceType.Diamond, price, UseType.OpenLoopTask)) return 'tooDear';
    this.open(price > 0 ? 'paid' : 'byTap');
    return price > 0 ? 'paid' : 'free';
  }

  /** The order drawn last, which a report names. */
  noteOrder(taskId: string): void {
    if (this.record) this.record.taskId = taskId;
  }

  /** An order of the run is done; its rewards are paid. */
  count(order: LoopOrder): void {
    const { record } = this;
    // One that was on its way as the time ran out would begin a count of its own.
    if (!record || !(this.isOpen || record.taskCompleteTimes > 0)) return;
    record.taskCompleteTimes++;
    for (const { type, count } of order.rewardItems) {
      const sum = record.rewardDatas.find((each) => each.type === type);
      if (sum) sum.count = (sum.count ?? 0) + count;
      else record.rewardDatas.push(make(WorkshopTaskRewardDataSchema, { type, count }));
    }
  }

  /** Counts a run that is over and pays its milestones: all in one step, so each run pays once. */
  settle(): Settlement | undefined {
    const { record } = this;
    if (!record || !this.needsSettling) return undefined;
    const { milestones, points } = this.event.loops;
    const orders = record.taskCompleteTimes;
    const reached = this.ladder.reached(orders);
    record.taskCompleteTimes = 0;
    const rewards = unsentPlay.ignoreDuring(() => this.ladder.claimRungs(reached, GetType.WorkshopSettle));
    const earned = record.rewardDatas.map(({ type = 0, count = 0 }) => ({ type: type as TaskRewardType, count }));
    const score = earned.find(({ type }) => type === points)?.count ?? 0;
    trackEvent('endless_close', {
      order_num: orders,
      order_score: score,
      propID: this.handler?.getTaskById(record.taskId)?.configModel.taskItems[0] ?? '',
      stage: rewards.length,
      wsopen_num: record.dayTaskOpenCount,
    });
    PlayerManager.sync();
    return { orders, score, earned, milestones: milestones(), reached, rewards };
  }

  /** What the first one gets who shows his run to others today. */
  get shareReward(): readonly RewardItem[] {
    if ((this.record?.dayShareCount ?? 1) > 0) return [];
    return FunctionsUtils.convertConfigPropsToPbDatas(String(packNumber('workshopShareReward')));
  }

  /** The player has shown his run to others: gives what that has paid. */
  share(): readonly RewardItem[] {
    const { record, shareReward } = this;
    if (!record) return [];
    record.dayShareCount++;
    FunctionsUtils.takeAndSyncPbRewards(shareReward, GetType.WorkshopSettleShare);
    return shareReward;
  }

  /** Counters of the day begin anew. */
  beginDay(): void {
    if (this.record) Object.assign(this.record, { dayShareCount: 0, dayTaskOpenCount: 0 });
  }

  /** Its counters are still those of the day of the last run: for code that was not there at midnight. */
  get isOfAnotherDay(): boolean {
    const { taskStartTime = 0, dayTaskOpenCount = 0 } = this.record ?? {};
    return dayTaskOpenCount > 0 && !TickManager.isTimeToday(taskStartTime);
  }

  /** Producers of the order's line give without a pause. */
  isFree(line: string): boolean {
    return this.isOpen && line !== '' && this.handler?.getDoingTasks()[0]?.produceLineId === line;
  }

  /** Without a run there is none of its orders. */
  takeBack(): void {
    if (!this.isOpen) this.handler?.resetAllTask();
  }

  private get record(): LoopRecord | undefined {
    return this.event.loopRecord;
  }

  private get handler(): LoopOrderHandler | undefined {
    const handler = Entry.getManager('TaskManager')?.getTaskHandler(this.event.loops.kind);
    return handler instanceof LoopOrderHandler ? handler : undefined;
  }

  private get wait(): number {
    const { taskStartTime = 0, dayTaskOpenCount = 0 } = this.record ?? {};
    if (!taskStartTime) return packNumber('workshopFirstPause');
    return (
      packNumber('workshopPause') +
      Math.min(dayTaskOpenCount, packNumber('workshopLongerPauses')) * packNumber('workshopMorePause')
    );
  }

  private get ladder(): Milestones<Milestone> {
    const { milestones } = this.event.loops;
    return new Milestones({ rungs: milestones, points: ({ order }) => order, reward: ({ reward }) => reward });
  }

  private lookAtClock(): void {
    if (!this.isOpen) this.follow();
  }
}

const secondsTo = (moment: number): number => Math.max(0, moment - TickManager.timestamp);
