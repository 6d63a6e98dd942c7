import { requestMatch } from '#activity/match/requestMatch';
import { playerLevel } from '#activity/playerLevel';
import { claimFromServer } from '#common/rewards/serverRewards';
import { showClaimFailure } from '#common/rewards/showClaimFailure';
import { SkyTaskModel } from '#config/generated/models';
import { type SkyTaskRow, SkyTaskType, skyTaskAt, wishOf } from '#config/skyTaskAt';
import { GetType } from '#data/enums/GetType';
import { PlayerManager } from '#data/PlayerManager';
import { BaseController } from '#framework/classes/BaseController';
import { controller } from '#framework/classes/decorators';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { dispatch } from '#framework/hooks/EventManager';
import { trackEvent } from '#framework/hooks/trackEvent';
import { PrefUtils } from '#framework/host/PrefUtils';
import { make } from '#schema/codec';
import {
  NcCommitTaskSkySchema,
  NcGetReceivedTasksSkySchema,
  NsCommitTaskSkySchema,
  NsGetReceivedTasksSkySchema,
  type SkyTaskCount,
  SkyTaskCountSchema,
} from '#schema/pb';
import type {} from './SkyController';

/** Maximum number of tasks of each type that are available at the same time. */
const OPEN_TASKS = { [SkyTaskType.WISH]: 1, [SkyTaskType.COUNT]: 3, [SkyTaskType.RANK]: 1 };

/** A row in the notebook. The locked row has no task: it stands for the tasks that follow. */
export interface NotebookLine {
  readonly state: 'due' | 'open' | 'locked' | 'paid';
  readonly task?: SkyTaskRow;
}

const taskKeyOf = ({ taskType, taskId }: SkyTaskRow): string => `${taskType}:${taskId}`;

/**
 * The notebook of the balloon race. It has tasks for finished races, which the server counts, and wishes, which cost
 * meteor pieces.
 */
@controller('SkyTaskController')
export class SkyTaskController extends BaseController {
  /** Task progress from the last server response. */
  private records: readonly SkyTaskCount[] = [];
  private hasRecords = false;
  private readonly runningClaims = new Map<string, Promise<boolean>>();
  /**
   * True if the notebook has already opened automatically for this reason. Starting a wish resets `wish`, claiming a
   * task resets `tasks`.
   */
  private readonly hasAutoOpenedFor = { wish: false, tasks: false };

  override onGameStart(): void {
    if (this.rules?.canVisit('endOfShow')) void this.refresh();
  }

  /** Loads the task progress from the server. Keeps the old progress if the request fails. */
  async refresh(): Promise<void> {
    const request = make(NcGetReceivedTasksSkySchema, { activityId: String(this.rules?.activity?.id ?? '') });
    const response = await requestMatch(request, NsGetReceivedTasksSkySchema);
    if (!response?.content) return;
    const before = this.dueTasks.map(taskKeyOf);
    this.records = response.content.taskCount;
    this.openPendingWish();
    const done = this.dueTasks.filter((task) => !before.includes(taskKeyOf(task)));
    // The first response also has tasks that were finished in an earlier session, so no event is dispatched for it.
    if (this.hasRecords && done.length) dispatch(EventName.SKY_TASK_CAN_REWARD, done);
    this.hasRecords = true;
  }

  /**
   * Returns true if the notebook should open automatically: once when a wish is available, and once when all available
   * tasks are finished.
   */
  shouldAutoOpen(): boolean {
    const { hasAutoOpenedFor, wishTask, dueTasks, raceTasks } = this;
    const isFor = {
      wish: wishTask !== undefined && this.canReward(wishTask),
      tasks: raceTasks.length > 0 && dueTasks.length === raceTasks.length,
    };
    const reason = (['wish', 'tasks'] as const).find((each) => isFor[each] && !hasAutoOpenedFor[each]);
    if (reason) hasAutoOpenedFor[reason] = true;
    return reason !== undefined;
  }

  /** Number of wishes in this event run. */
  get wishesMade(): number {
    return this.recordOf(SkyTaskType.WISH)?.taskIds.length ?? 0;
  }

  /** Returns the next unclaimed tasks of a type. */
  openTasks(type: SkyTaskType): readonly SkyTaskRow[] {
    const claimed = this.recordOf(type)?.taskIds ?? [];
    const tasks: SkyTaskRow[] = [];
    for (let id = 1; tasks.length < OPEN_TASKS[type]; id++) {
      const task = skyTaskAt(SkyTaskModel.modelsArray, type, id);
      if (!task) break;
      if (!claimed.includes(id)) tasks.push(task);
    }
    return tasks;
  }

  /** The available tasks for races, without wishes. */
  get raceTasks(): readonly SkyTaskRow[] {
    return [...this.openTasks(SkyTaskType.COUNT), ...this.openTasks(SkyTaskType.RANK)];
  }

  get dueTasks(): readonly SkyTaskRow[] {
    return this.raceTasks.filter((task) => this.canReward(task));
  }

  /** Rows of the notebook: finished tasks first, then unfinished ones, the locked row, and claimed ones. */
  get lines(): readonly NotebookLine[] {
    const open = this.raceTasks.map((task): NotebookLine => ({ state: this.canReward(task) ? 'due' : 'open', task }));
    const claimed = [SkyTaskType.COUNT, SkyTaskType.RANK].flatMap((type) => this.claimedTasks(type));
    return [
      ...open.filter(({ state }) => state === 'due'),
      ...open.filter(({ state }) => state === 'open'),
      { state: 'locked' },
      ...claimed.map((task): NotebookLine => ({ state: 'paid', task })),
    ];
  }

  get wishTask(): SkyTaskRow | undefined {
    return this.openTasks(SkyTaskType.WISH)[0];
  }

  progressOf(task: SkyTaskRow): number {
    const { taskType, condition } = task;
    const counts = this.recordOf(taskType)?.countList ?? [];
    if (taskType === SkyTaskType.WISH) return this.rules?.meteorPieceCount ?? 0;
    return counts[taskType === SkyTaskType.RANK ? (condition[1] ?? 1) - 1 : 0] ?? 0;
  }

  canReward(task: SkyTaskRow): boolean {
    return this.progressOf(task) >= (task.condition[0] ?? 0);
  }

  /** Reports that the player has tapped the wish button, in the notebook or in the window of the pack. */
  trackWish(openType: 'note' | 'gift'): void {
    trackEvent('skynote_click_wish', { new_open_type: openType, debris_num: this.rules?.meteorPieceCount ?? 0 });
  }

  /** Claims the reward of a task, or starts the wish. A second call during the request returns the same promise. */
  commit(task: SkyTaskRow): Promise<boolean> {
    const name = taskKeyOf(task);
    const running = this.runningClaims.get(name);
    if (running) return running;
    const claim = this.claim(task).finally(() => this.runningClaims.delete(name));
    this.runningClaims.set(name, claim);
    return claim;
  }

  private get rules() {
    return Entry.getController('SkyController');
  }

  private claimedTasks(type: SkyTaskType): readonly SkyTaskRow[] {
    const ids = [...(this.recordOf(type)?.taskIds ?? [])].sort((a, b) => a - b);
    return ids.flatMap((id) => skyTaskAt(SkyTaskModel.modelsArray, type, id) ?? []);
  }

  private recordOf(type: number): SkyTaskCount | undefined {
    return this.records.find(({ taskType }) => taskType === type);
  }

  private async claim(task: SkyTaskRow): Promise<boolean> {
    const { taskId, taskType } = task;
    const { activity, record, wish } = this.rules ?? {};
    // A new wish would replace the unfinished one, whose rewards would be lost. So this returns true, and the
    // unfinished wish continues.
    if (taskType === SkyTaskType.WISH && wish?.isOpen) return true;
    if (!activity || !record || !this.canReward(task)) return false;
    const message = make(NcCommitTaskSkySchema, { activityId: String(activity.id), taskId, taskType });
    const isWish = taskType === SkyTaskType.WISH;
    const isRetry = isWish && PrefUtils.getInt(this.pendingWishKey) === taskId;
    if (isWish) PrefUtils.setInt(this.pendingWishKey, taskId);
    const claim = await claimFromServer(message, NsCommitTaskSkySchema, GetType.SkyWish);
    // The wish may have been made and ended on another device. So it is not opened here, unless an earlier request of
    // this device had no response.
    if (isWish && !isRetry && claim.outcome === 'refused') PrefUtils.clearData(this.pendingWishKey);
    // If the response was lost, the new list of the server shows if the task is claimed.
    if (claim.outcome !== 'granted') await this.refresh();
    const isOpen = this.openTasks(taskType).some((each) => each.taskId === taskId);
    if (claim.outcome === 'refused' || (claim.outcome === 'unanswered' && isOpen)) {
      if (isOpen) showClaimFailure(claim);
      return false;
    }
    if (isWish) this.openPendingWish([taskId]);
    this.markAsClaimed(task);
    this.hasAutoOpenedFor[isWish ? 'wish' : 'tasks'] = false;
    PlayerManager.sync();
    trackEvent('skynote_gift_get', {
      task_id: taskId,
      task_type: taskType,
      debris_num: this.rules?.meteorPieceCount ?? 0,
    });
    dispatch(EventName.SKY_TASK_COMMIT);
    return true;
  }

  /**
   * Opens the last requested wish if it is one of the `granted` ones. If the response to the request was lost, the next
   * list of tasks contains it.
   */
  private openPendingWish(granted = this.recordOf(SkyTaskType.WISH)?.taskIds ?? []): void {
    const { wish } = this.rules ?? {};
    const taskId = PrefUtils.getInt(this.pendingWishKey);
    const task = skyTaskAt(SkyTaskModel.modelsArray, SkyTaskType.WISH, taskId);
    if (!wish || wish.isOpen || !task || !granted.includes(taskId)) return;
    wish.open(wishOf(task, playerLevel()));
    PrefUtils.clearData(this.pendingWishKey);
    PlayerManager.sync();
  }

  /** Storage key for the number of the last requested wish. */
  private get pendingWishKey(): string {
    return `sky_wish_${this.rules?.activity?.id}`;
  }

  private markAsClaimed({ taskId, taskType }: SkyTaskRow): void {
    const record = this.recordOf(taskType);
    // The server's list has no entry for a type without progress.
    if (!record) this.records = [...this.records, make(SkyTaskCountSchema, { taskType, taskIds: [taskId] })];
    else if (!record.taskIds.includes(taskId)) record.taskIds = [...record.taskIds, taskId];
  }
}

declare module '#framework/hooks/EventPayloads' {
  interface EventPayloads {
    [EventName.SKY_TASK_CAN_REWARD]: readonly SkyTaskRow[];
  }
}
