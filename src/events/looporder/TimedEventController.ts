import { BaseActivityController } from '#activity/BaseActivityController';
import { ItemHelper } from '#board/items/ItemHelper';
import type { RewardItem } from '#schema/pb';
import type { TimedEvent } from '#tasks/bar/TimedEvent';
import type { BaseTask } from '#tasks/orders/BaseTask';
import type { LoopEvent, LoopRecord } from './LoopEvent';
import { LoopOrder } from './LoopOrder';
import { LoopRun } from './LoopRun';
import { showSettlement } from './showSettlement';

/** Base class for the rules of a live event with timed rounds. */
export abstract class TimedEventController extends BaseActivityController implements TimedEvent, LoopEvent {
  abstract readonly roundSettings: LoopEvent['roundSettings'];
  abstract get loopRecord(): LoopRecord | undefined;
  /** True if no window may open automatically, because a round is running on the visible board. */
  abstract cantPopup(): boolean;
  readonly run = new LoopRun(this);

  get hasStarted(): boolean {
    return this.run.isStarted;
  }

  inLoopTaskTime(): boolean {
    return this.run.isOpen;
  }

  canOpenTask(): boolean {
    return this.run.hasTimeForRound;
  }

  /** Starts a round for free. Called by the tutorial. */
  tryOpenTask(): void {
    this.run.startRound('byTap');
  }

  checkTaskTimeout(): void {
    this.run.resetOrders();
  }

  needSettle(): boolean {
    return this.run.needsSettling;
  }

  settle(onSeen: () => void): void {
    showSettlement(this.run, onSeen);
  }

  checkFreeProduce(itemId: string): boolean {
    return this.run.hasUnlimitedProducers(ItemHelper.itemConfigForId(itemId)?.ownchain ?? '');
  }

  /** Counts an order of this event, and returns false for all other orders. */
  onOrderHandedIn(order: BaseTask): boolean {
    if (!(order instanceof LoopOrder) || order.taskType !== this.roundSettings.kind) return false;
    this.run.countOrder(order);
    return true;
  }

  protected override onPlayable(): void {
    if (this.run.hasOutdatedCounters) this.run.resetDailyCounters();
    this.run.updateState();
  }

  override onCurActivityOpenStatusChange(): void {
    if (!this.isPlayable) this.run.updateState();
  }

  protected override leaveRun(): readonly RewardItem[] {
    this.run.cancelRound();
    return this.run.settle()?.rewards ?? [];
  }
}
