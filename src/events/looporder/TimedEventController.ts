import { BaseActivityController } from '#activity/BaseActivityController';
import { ItemHelper } from '#board/items/ItemHelper';
import type { RewardItem } from '#schema/pb';
import type { TimedEvent } from '#tasks/bar/TimedEvent';
import type { BaseTask } from '#tasks/orders/BaseTask';
import type { LoopEvent, LoopRecord } from './LoopEvent';
import { LoopOrder } from './LoopOrder';
import { LoopRun } from './LoopRun';
import { showSettlement } from './showSettlement';

/** The rules of a live event whose orders come in runs against the clock: what bar and board ask of these runs. */
export abstract class TimedEventController extends BaseActivityController implements TimedEvent, LoopEvent {
  abstract readonly loops: LoopEvent['loops'];
  abstract get loopRecord(): LoopRecord | undefined;
  /** A run is open on the board in front. */
  abstract cantPopup(): boolean;
  readonly run = new LoopRun(this);

  get hasStarted(): boolean {
    return this.run.isStarted;
  }

  inLoopTaskTime(): boolean {
    return this.run.isOpen;
  }

  canOpenTask(): boolean {
    return this.run.hasRoom;
  }

  /** A guide begins a run, which is a gift. */
  tryOpenTask(): void {
    this.run.open('byTap');
  }

  checkTaskTimeout(): void {
    this.run.takeBack();
  }

  needSettle(): boolean {
    return this.run.needsSettling;
  }

  settle(seen: () => void): void {
    showSettlement(this.run, seen);
  }

  checkFreeProduce(itemId: string): boolean {
    return this.run.isFree(ItemHelper.itemConfigForId(itemId)?.ownchain ?? '');
  }

  /** True for an order of its runs. */
  onOrderHandedIn(order: BaseTask): boolean {
    if (!(order instanceof LoopOrder) || order.taskType !== this.loops.kind) return false;
    this.run.count(order);
    return true;
  }

  protected override onPlayable(): void {
    if (this.run.isOfAnotherDay) this.run.beginDay();
    this.run.follow();
  }

  override onCurActivityOpenStatusChange(): void {
    if (!this.isPlayable) this.run.follow();
  }

  protected override leaveRun(): readonly RewardItem[] {
    this.run.close();
    return this.run.settle()?.rewards ?? [];
  }
}
