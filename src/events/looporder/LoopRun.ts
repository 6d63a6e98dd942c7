import { Milestones } from '#activity/kit/rules/Milestones';
import { showLater } from '#activity/paidAtLeaving';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { packNumber } from '#config/packNumber';
import { GetType } from '#data/enums/GetType';
import { PlayerManager } from '#data/PlayerManager';
import { unsentPlay } from '#data/sync/unsentPlay';
import type { BoardType } from '#framework/constants/BoardType';
import { EventName } from '#framework/constants/GameEnum';
import { ResourceType, UseType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { trackEvent } from '#framework/hooks/trackEvent';
import { TickManager } from '#framework/time/TickManager';
import { TIMER_HANDLER_INVALID, TimerManager } from '#framework/time/TimerManager';
import { make } from '#schema/codec';
import { type RewardItem, WorkshopTaskRewardDataSchema } from '#schema/pb';
import type { TaskRewardType } from '#tasks/TaskInterface';
import type { LoopEvent, LoopRecord, Milestone, Settlement, StartReason } from './LoopEvent';
import type { LoopOrder } from './LoopOrder';
import { LoopOrderHandler } from './LoopOrderHandler';

export enum RunState {
  /** No round is running, and the pause before the next one is not over. */
  Loading = 0,
  /** The pause before the next round is over. */
  Prepare = 1,
  Open = 2,
}

/** A round is offered only if the event still lasts at least this long. */
const MIN_SECONDS_FOR_ROUND = 300;
const SECONDS_PER_MINUTE = 60;

/**
 * The timed rounds of a live event, and the pauses between them. The state is calculated from saved start times, so a
 * round also ends while the game is closed.
 */
export class LoopRun {
  private timer = TIMER_HANDLER_INVALID;

  constructor(private readonly event: LoopEvent) {}

  get board(): BoardType {
    return this.event.roundSettings.board;
  }

  get points(): TaskRewardType {
    return this.event.roundSettings.points;
  }

  get helperSkin(): string | undefined {
    return this.event.roundSettings.helperSkin;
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

  /** True if the pause before the first round has started. */
  get isStarted(): boolean {
    return (this.record?.taskLoadTime ?? 0) > 0;
  }

  /**
   * True from the start of the pause before the first round until this round starts. False if there is not enough time
   * left for a round.
   */
  get isFirst(): boolean {
    return this.isStarted && !this.record?.taskStartTime && this.hasTimeForRound;
  }

  /** True if there is enough time for another round before the event ends. */
  get hasTimeForRound(): boolean {
    return this.event.isPlayable && (this.event.activity?.intervalToClose() ?? 0) >= MIN_SECONDS_FOR_ROUND;
  }

  get needsSettling(): boolean {
    return (this.record?.taskCompleteTimes ?? 0) > 0 && !this.isOpen;
  }

  /** Number of completed orders in the current round, or in the last one until its rewards are granted. */
  get orders(): number {
    return this.record?.taskCompleteTimes ?? 0;
  }

  /** Seconds until the current round ends. A round ends with the event at the latest. */
  get timeLeft(): number {
    const whole = secondsTo((this.record?.taskStartTime ?? 0) + packNumber('workshopTime'));
    return Math.min(whole, this.event.activity?.intervalToClose() ?? 0);
  }

  /** Remaining seconds of the pause before the next round. Only valid while no round is running. */
  get waitLeft(): number {
    return secondsTo((this.record?.taskLoadTime ?? 0) + this.waitSeconds);
  }

  /** Price in diamonds to start the next round now, or 0 if there is no pause. */
  get price(): number {
    return this.state === RunState.Loading
      ? Math.ceil(this.waitLeft / SECONDS_PER_MINUTE) * packNumber('workshopDiamondsPerMinute')
      : 0;
  }

  /** Starts the pause before the first round. Does nothing if it has started before. */
  startWaiting(): void {
    const { record } = this;
    if (!record || this.isStarted || !this.event.isPlayable) return;
    record.taskLoadTime = TickManager.timestamp;
    this.updateState();
    PlayerManager.sync();
  }

  /** Updates order bar and board to the current state, and starts a timer for the end of a running round. */
  updateState(): void {
    this.stopTimer();
    const { record, state, isOpen } = this;
    if (!record || !this.isStarted) return;
    record.state = state;
    if (isOpen) this.timer = Entry.getManager(TimerManager)?.loopCall(1, 1, () => this.checkTime()) ?? this.timer;
    else this.resetOrders();
    const event = isOpen ? EventName.LOOP_TASK_OPEN : EventName.LOOP_TASK_LOAD;
    Entry.getManager(EventManager)?.dispatchEvent(event, [this.board]);
  }

  /** Ends a running round, and makes all orders available again. */
  cancelRound(): void {
    this.stopTimer();
    if (this.record) this.record.taskStartTime = 0;
    this.resetOrders();
  }

  private stopTimer(): void {
    Entry.getManager(TimerManager)?.cancel(this.timer);
    this.timer = TIMER_HANDLER_INVALID;
  }

  /**
   * Starts a round. If the rewards of the last round are not granted yet, grants them first. Returns false if no round
   * can start.
   */
  startRound(reason: StartReason): boolean {
    const { record } = this;
    if (!record || !this.isStarted || this.isOpen || !this.event.isPlayable) return false;
    showLater(this.settle()?.rewards ?? []);
    this.resetOrders();
    const now = TickManager.timestamp;
    Object.assign(record, { rewardDatas: [], taskStartTime: now, taskLoadTime: now });
    record.dayTaskOpenCount++;
    this.updateState();
    trackEvent('endless_open', {
      wsopen_type: this.event.roundSettings.reportValues[reason],
      wsopen_num: record.dayTaskOpenCount,
    });
    PlayerManager.sync();
    return true;
  }

  /** Starts the next round at once. Costs diamonds during a pause, and nothing after it. */
  buyStart(): 'free' | 'paid' | 'tooDear' | 'refused' {
    const { price } = this;
    if (this.isOpen || !this.isStarted || !this.hasTimeForRound) return 'refused';
    const resources = PlayerManager.instance?.userResData;
    if (price > 0 && !resources?.minusResource(ResourceType.Diamond, price, UseType.OpenLoopTask)) return 'tooDear';
    this.startRound(price > 0 ? 'paid' : 'byTap');
    return price > 0 ? 'paid' : 'free';
  }

  /** Stores the latest order for the report at the end of the round. */
  saveLastOrder(taskId: string): void {
    if (this.record) this.record.taskId = taskId;
  }

  /** Adds a completed order and its rewards to the result of the round. */
  countOrder(order: LoopOrder): void {
    const { record } = this;
    // An order that is completed after the end of the round still counts until the rewards of the round are granted,
    // but only if another order was counted before.
    if (!record || !(this.isOpen || record.taskCompleteTimes > 0)) return;
    record.taskCompleteTimes++;
    for (const { type, count } of order.rewardItems) {
      const sum = record.rewardDatas.find((each) => each.type === type);
      if (sum) sum.count = (sum.count ?? 0) + count;
      else record.rewardDatas.push(make(WorkshopTaskRewardDataSchema, { type, count }));
    }
  }

  /**
   * Grants the milestone rewards of the last round, and returns its result. Returns undefined if the round is still
   * running, has no completed orders, or was settled before.
   */
  settle(): Settlement | undefined {
    const { record } = this;
    if (!record || !this.needsSettling) return undefined;
    const { milestones, points } = this.event.roundSettings;
    const orders = record.taskCompleteTimes;
    const reachedMilestones = this.milestoneRewards.reached(orders);
    record.taskCompleteTimes = 0;
    const rewards = unsentPlay.ignoreDuring(() =>
      this.milestoneRewards.claimRewards(reachedMilestones, GetType.WorkshopSettle),
    );
    const orderRewards = record.rewardDatas.map(({ type = 0, count = 0 }) => ({ type: type as TaskRewardType, count }));
    const score = orderRewards.find(({ type }) => type === points)?.count ?? 0;
    trackEvent('endless_close', {
      order_num: orders,
      order_score: score,
      propID: this.handler?.getTaskById(record.taskId)?.configModel.taskItems[0] ?? '',
      stage: rewards.length,
      wsopen_num: record.dayTaskOpenCount,
    });
    PlayerManager.sync();
    return { orders, score, orderRewards, milestones: milestones(), reachedMilestones, rewards };
  }

  /** Reward for sharing a result, once a day. Empty if the player has already shared one today. */
  get shareReward(): readonly RewardItem[] {
    if ((this.record?.dayShareCount ?? 1) > 0) return [];
    return FunctionsUtils.convertConfigPropsToPbDatas(String(packNumber('workshopShareReward')));
  }

  /** Counts a shared result and grants its reward. Returns the reward. */
  claimShareReward(): readonly RewardItem[] {
    const { record, shareReward } = this;
    if (!record) return [];
    record.dayShareCount++;
    FunctionsUtils.takeAndSyncPbRewards(shareReward, GetType.WorkshopSettleShare);
    return shareReward;
  }

  resetDailyCounters(): void {
    if (this.record) Object.assign(this.record, { dayShareCount: 0, dayTaskOpenCount: 0 });
  }

  /** True if the daily counters are from an earlier day: rounds were counted, but the last one did not start today. */
  get hasOutdatedCounters(): boolean {
    const { taskStartTime = 0, dayTaskOpenCount = 0 } = this.record ?? {};
    return dayTaskOpenCount > 0 && !TickManager.isTimeToday(taskStartTime);
  }

  /** Returns true if the producers of an item line have no cooldown during the current order. */
  hasUnlimitedProducers(line: string): boolean {
    return this.isOpen && line !== '' && this.handler?.getDoingTasks()[0]?.produceLineId === line;
  }

  /** Makes all orders available again if no round is running. */
  resetOrders(): void {
    if (!this.isOpen) this.handler?.resetAllTask();
  }

  private get record(): LoopRecord | undefined {
    return this.event.loopRecord;
  }

  private get handler(): LoopOrderHandler | undefined {
    const handler = Entry.getManager('TaskManager')?.getTaskHandler(this.event.roundSettings.kind);
    return handler instanceof LoopOrderHandler ? handler : undefined;
  }

  private get waitSeconds(): number {
    const { taskStartTime = 0, dayTaskOpenCount = 0 } = this.record ?? {};
    if (!taskStartTime) return packNumber('workshopFirstPause');
    return (
      packNumber('workshopPause') +
      Math.min(dayTaskOpenCount, packNumber('workshopLongerPauses')) * packNumber('workshopMorePause')
    );
  }

  private get milestoneRewards(): Milestones<Milestone> {
    const { milestones } = this.event.roundSettings;
    return new Milestones({ milestones, pointsOf: ({ order }) => order, rewardOf: ({ reward }) => reward });
  }

  private checkTime(): void {
    if (!this.isOpen) this.updateState();
  }
}

const secondsTo = (moment: number): number => Math.max(0, moment - TickManager.timestamp);
