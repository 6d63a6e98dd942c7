import { BaseActivityController } from '#activity/BaseActivityController';
import { isInBoard, isInMainModule } from '#activity/popups/where';
import type { TimedEvent } from '#board/awaited';
import { MergeItemModel, StagerewardModel } from '#config/generated/models';
import { PlayerManager } from '#data/PlayerManager';
import { activityRecord } from '#data/parts/UserActivityDataModel';
import { TaskType } from '#data/TaskType';
import { BoardType } from '#framework/BoardType';
import { controller } from '#framework/decorators';
import { EventName } from '#framework/GameEnum';
import { EnActivityType, type RewardItem } from '#schema/pb';
import type { BaseTask } from '#tasks/orders/BaseTask';
import { TaskRewardType } from '#tasks/TaskInterface';
import type { LoopEvent } from '../looporder/LoopEvent';
import { LoopOrder } from '../looporder/LoopOrder';
import { LoopRun } from '../looporder/LoopRun';
import { showSettlement } from '../looporder/showSettlement';
import { WorkshopData } from './WorkshopData';

/** The rules of the workshop: for a quarter of an hour one order follows another, and the baskets for them never run empty. */
@controller('WorkshopController')
export class WorkshopController extends BaseActivityController implements TimedEvent, LoopEvent {
  readonly activityType = EnActivityType.ACTIVITY_TYPE_WORKSHOP;
  readonly loops = {
    board: BoardType.MAIN,
    kind: TaskType.WorkshopTask,
    points: TaskRewardType.WorkshopPassValue,
    milestones: () => StagerewardModel.modelsArray,
    opened: { paid: 'a', byItself: 'p', byTap: 'p' },
  };
  readonly run = new LoopRun(this);

  get record(): WorkshopData | undefined {
    return PlayerManager.instance?.userData.activityData.workshopData;
  }

  get loopRecord(): WorkshopData | undefined {
    return this.record;
  }

  override get isParticipated(): boolean {
    return this.record?.isParticipated ?? false;
  }

  /** The player has read the invitation. */
  join(): void {
    const { record } = this;
    if (!record || !this.isPlayable) return;
    record.isParticipated = true;
    this.run.start();
  }

  get hasStarted(): boolean {
    return this.run.isStarted;
  }

  inLoopTaskTime(): boolean {
    return this.run.isOpen;
  }

  canOpenTask(): boolean {
    return this.run.hasRoom;
  }

  cantPopup(): boolean {
    return this.run.isOpen && this.isMainBoardViewTop();
  }

  isMainBoardViewTop(): boolean {
    return isInMainModule() && isInBoard();
  }

  /** The guide begins the first run, which is a gift. */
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
    return this.run.isFree(MergeItemModel.getModelById(itemId)?.ownchain ?? '');
  }

  onOrderHandedIn(order: BaseTask): void {
    if (!(order instanceof LoopOrder) || order.taskType !== this.loops.kind) return;
    this.run.count(order);
    this.eventManager?.dispatchEvent(EventName.WORKSHOP_LOOP_TASK_COMPLETE);
  }

  /** A run without a shop is played for stars alone. */
  protected override get needsShop(): boolean {
    return false;
  }

  /** What the last run has brought is counted before the player's eyes while the event shows. */
  protected override get leavesAt(): 'endOfShow' {
    return 'endOfShow';
  }

  protected override get themeKey(): string {
    return `workshop_theme_changed${this.activity?.id}`;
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

activityRecord('workshopData', () => new WorkshopData());

declare module '#data/parts/UserActivityDataModel' {
  interface ActivityRecords {
    workshopData: WorkshopData;
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    WorkshopController: WorkshopController;
  }
}
