import { isInBoard, isInMainModule } from '#activity/playerLocation';
import { StagerewardModel } from '#config/generated/models';
import { TaskType } from '#data/enums/TaskType';
import { PlayerManager } from '#data/PlayerManager';
import { activityRecord } from '#data/parts/UserActivityDataModel';
import { controller } from '#framework/classes/decorators';
import { BoardType } from '#framework/constants/BoardType';
import { EventName } from '#framework/constants/GameEnum';
import { EnActivityType } from '#schema/pb';
import type { BaseTask } from '#tasks/orders/BaseTask';
import { TaskRewardType } from '#tasks/TaskInterface';
import { TimedEventController } from '../looporder/TimedEventController';
import { WorkshopData } from './WorkshopData';

/** Rules of the workshop event. It has timed rounds on the main board. */
@controller('WorkshopController')
export class WorkshopController extends TimedEventController {
  readonly activityType = EnActivityType.ACTIVITY_TYPE_WORKSHOP;
  readonly roundSettings = {
    board: BoardType.MAIN,
    kind: TaskType.WorkshopTask,
    points: TaskRewardType.WorkshopPassValue,
    milestones: () => StagerewardModel.modelsArray,
    reportValues: { paid: 'a', byItself: 'p', byTap: 'p' },
  };

  get record(): WorkshopData | undefined {
    return PlayerManager.instance?.userData.activityData.workshopData;
  }

  get loopRecord(): WorkshopData | undefined {
    return this.record;
  }

  override get isParticipated(): boolean {
    return this.record?.isParticipated ?? false;
  }

  /**
   * Records that the player takes part. The first call in an event run also starts the pause before the first round.
   */
  join(): void {
    const { record } = this;
    if (!record || !this.isPlayable) return;
    record.isParticipated = true;
    this.run.startWaiting();
  }

  cantPopup(): boolean {
    return this.run.isOpen && this.isMainBoardViewTop();
  }

  isMainBoardViewTop(): boolean {
    return isInMainModule() && isInBoard();
  }

  override onOrderHandedIn(order: BaseTask): boolean {
    const isCounted = super.onOrderHandedIn(order);
    if (isCounted) this.eventManager?.dispatchEvent(EventName.WORKSHOP_LOOP_TASK_COMPLETE);
    return isCounted;
  }

  /** The event is also played on platforms without payment. On these platforms, orders give no points for its pass. */
  protected override get needsShop(): boolean {
    return false;
  }

  /** The player can still see the result of the last round after play has ended. */
  protected override get leavesAt(): 'endOfShow' {
    return 'endOfShow';
  }

  protected override get themeKey(): string {
    return `workshop_theme_changed${this.activity?.id}`;
  }
}

activityRecord('workshopData', () => new WorkshopData());

declare module '#data/parts/UserActivityDataModel' {
  interface ActivityRecords {
    workshopData: WorkshopData;
  }
}
