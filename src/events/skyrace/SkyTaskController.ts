import { requestMatch } from '#activity/match/requestMatch';
import { playerLevel } from '#activity/playerLevel';
import { claimFromServer } from '#common/rewards/serverRewards';
import { showClaimFailure } from '#common/rewards/showClaimFailure';
import { SkyTaskModel } from '#config/generated/models';
import { type SkyTaskRow, SkyTaskType, skyTaskAt, wishOf } from '#config/skyTaskAt';
import { GetType } from '#data/GetType';
import { PlayerManager } from '#data/PlayerManager';
import { BaseController } from '#framework/BaseController';
import { controller } from '#framework/decorators';
import { Entry } from '#framework/Entry';
import { dispatch } from '#framework/EventManager';
import { EventName } from '#framework/GameEnum';
import { trackEvent } from '#framework/trackEvent';
import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import {
  NcCommitTaskSkySchema,
  NcGetReceivedTasksSkySchema,
  NsCommitTaskSkySchema,
  NsGetReceivedTasksSkySchema,
  type SkyTaskCount,
} from '#schema/pb';
import type {} from './SkyController';

/** So many tasks of each kind lie open at once. */
const OPEN = { [SkyTaskType.WISH]: 1, [SkyTaskType.COUNT]: 3, [SkyTaskType.RANK]: 1 };

/** A line of the notebook. The one without a task stands for what comes next. */
export interface NoteLine {
  readonly state: 'due' | 'open' | 'locked' | 'paid';
  readonly task?: SkyTaskRow;
}

const nameOf = ({ taskType, taskId }: SkyTaskRow): string => `${taskType}:${taskId}`;

/** The notebook of the balloon race: tasks for finished races, which the server counts, and wishes for what they pay. */
@controller('SkyTaskController')
export class SkyTaskController extends BaseController {
  /** As the server told them last. */
  private records: readonly SkyTaskCount[] = [];
  private hasRecords = false;
  private readonly commits = new Map<string, Promise<boolean>>();
  /** For what the notebook has opened by itself; it does so again when that was taken. */
  private readonly hasOpenedFor = { wish: false, tasks: false };

  override onGameStart(): void {
    if (this.rules?.canVisit('endOfShow')) void this.refresh();
  }

  /** Without an answer the last good one stays. */
  async refresh(): Promise<void> {
    const question = make(NcGetReceivedTasksSkySchema, { activityId: String(this.rules?.activity?.id ?? '') });
    const answer = await requestMatch(question, NsGetReceivedTasksSkySchema);
    if (!answer?.content) return;
    const before = this.dueTasks.map(nameOf);
    this.records = answer.content.taskCount;
    const done = this.dueTasks.filter((task) => !before.includes(nameOf(task)));
    // What was done in an earlier visit is no news.
    if (this.hasRecords && done.length) dispatch(EventName.SKY_TASK_CAN_REWARD, done);
    this.hasRecords = true;
  }

  /** True once when a wish can be made, and once when all tasks are done: the notebook opens by itself. */
  wantsToOpen(): boolean {
    const { hasOpenedFor: seen, wishTask, dueTasks, raceTasks } = this;
    const isFor = {
      wish: wishTask !== undefined && this.canReward(wishTask),
      tasks: raceTasks.length > 0 && dueTasks.length === raceTasks.length,
    };
    const reason = (['wish', 'tasks'] as const).find((each) => isFor[each] && !seen[each]);
    if (reason) seen[reason] = true;
    return reason !== undefined;
  }

  /** How many wishes were made in this run. */
  get wishesMade(): number {
    return this.recordOf(SkyTaskType.WISH)?.taskIds.length ?? 0;
  }

  /** The next ones that are not paid. */
  open(type: SkyTaskType): readonly SkyTaskRow[] {
    const paid = this.recordOf(type)?.taskIds ?? [];
    const tasks: SkyTaskRow[] = [];
    for (let id = 1; tasks.length < OPEN[type]; id++) {
      const task = skyTaskAt(SkyTaskModel.modelsArray, type, id);
      if (!task) break;
      if (!paid.includes(id)) tasks.push(task);
    }
    return tasks;
  }

  /** Those for races, not the wish. */
  get raceTasks(): readonly SkyTaskRow[] {
    return [...this.open(SkyTaskType.COUNT), ...this.open(SkyTaskType.RANK)];
  }

  get dueTasks(): readonly SkyTaskRow[] {
    return this.raceTasks.filter((task) => this.canReward(task));
  }

  /** What can be taken stands first, what was paid last. */
  get lines(): readonly NoteLine[] {
    const open = this.raceTasks.map((task): NoteLine => ({ state: this.canReward(task) ? 'due' : 'open', task }));
    const paid = [SkyTaskType.COUNT, SkyTaskType.RANK].flatMap((type) => this.paid(type));
    return [
      ...open.filter(({ state }) => state === 'due'),
      ...open.filter(({ state }) => state === 'open'),
      { state: 'locked' },
      ...paid.map((task): NoteLine => ({ state: 'paid', task })),
    ];
  }

  get wishTask(): SkyTaskRow | undefined {
    return this.open(SkyTaskType.WISH)[0];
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

  /** The player has asked for his wish: in the notebook, or beside the pack. */
  trackWish(openType: 'note' | 'gift'): void {
    trackEvent('skynote_click_wish', { new_open_type: openType, debris_num: this.rules?.meteorPieceCount ?? 0 });
  }

  /** Takes what a task pays, or opens the wish; asked twice it is one claim. */
  commit(task: SkyTaskRow): Promise<boolean> {
    const name = nameOf(task);
    const running = this.commits.get(name);
    if (running) return running;
    const claim = this.claim(task).finally(() => this.commits.delete(name));
    this.commits.set(name, claim);
    return claim;
  }

  private get rules() {
    return Entry.getController('SkyController');
  }

  private paid(type: SkyTaskType): readonly SkyTaskRow[] {
    const ids = [...(this.recordOf(type)?.taskIds ?? [])].sort((a, b) => a - b);
    return ids.flatMap((id) => skyTaskAt(SkyTaskModel.modelsArray, type, id) ?? []);
  }

  private recordOf(type: number): SkyTaskCount | undefined {
    return this.records.find(({ taskType }) => taskType === type);
  }

  private async claim(task: SkyTaskRow): Promise<boolean> {
    const { taskId, taskType } = task;
    const { activity, record, wish } = this.rules ?? {};
    // An open wish comes first: its stars would be lost. It was paid for, whatever pieces are left.
    if (taskType === SkyTaskType.WISH && wish?.isOpen) return true;
    if (!activity || !record || !this.canReward(task)) return false;
    const message = make(NcCommitTaskSkySchema, { activityId: String(activity.id), taskId, taskType });
    const claim = await claimFromServer(message, NsCommitTaskSkySchema, GetType.SkyWish);
    const isPaid = claim.outcome === 'refused' && claim.code === EnErrorCode.CODE_GOT_REWARD;
    if (claim.outcome === 'granted') {
      if (taskType === SkyTaskType.WISH) wish?.open(wishOf(task, playerLevel()));
      this.note(task);
      this.hasOpenedFor[taskType === SkyTaskType.WISH ? 'wish' : 'tasks'] = false;
      PlayerManager.sync();
      trackEvent('skynote_gift_get', {
        task_id: taskId,
        task_type: taskType,
        debris_num: this.rules?.meteorPieceCount ?? 0,
      });
      dispatch(EventName.SKY_TASK_COMMIT);
    } else if (isPaid) await this.refresh();
    else showClaimFailure(claim);
    return claim.outcome === 'granted';
  }

  private note({ taskId, taskType }: SkyTaskRow): void {
    const record = this.recordOf(taskType);
    if (record) record.taskIds = [...record.taskIds, taskId];
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    SkyTaskController: SkyTaskController;
  }
}

declare module '#framework/EventPayloads' {
  interface EventPayloads {
    [EventName.SKY_TASK_COMMIT]: undefined;
    [EventName.SKY_TASK_CAN_REWARD]: readonly SkyTaskRow[];
  }
}
