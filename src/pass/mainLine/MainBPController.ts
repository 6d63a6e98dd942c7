import { goToBoard } from '#activity/kit/goToBoard';
import { ShowViewTask } from '#activity/popups/ShowViewTask';
import { BoardController } from '#board/registry/BoardController';
import { RedDotType } from '#common/redDots/RedDotType';
import { refreshRedDots } from '#common/redDots/refreshRedDots';
import { MainBpTaskModel, PackArrayModel } from '#config/generated/models';
import { packNumber } from '#config/packNumber';
import { PlayerManager } from '#data/PlayerManager';
import { type MainBpTaskRecord, UserMainBpTaskDataModel } from '#data/parts/UserMainBpTaskDataModel';
import { TaskDetailType } from '#data/TaskDetailType';
import { ZERO } from '#engine/math';
import { BaseController } from '#framework/BaseController';
import { Entry } from '#framework/Entry';
import { dispatch, EventManager } from '#framework/EventManager';
import { EventName } from '#framework/GameEnum';
import { i18nManager } from '#framework/i18nManager';
import { PrefUtils } from '#framework/PrefUtils';
import { registerClass } from '#framework/registry';
import { TickManager, TickTokSecond } from '#framework/TickManager';
import { trackEvent } from '#framework/trackEvent';
import { drawFixedTask, drawTasks, type TaskRow, TaskType } from './dailyTasks';
import { lastMorning, morningOf, nextMorning } from './mornings';

/** Something that tasks count; `objID` is the item of a merge. */
export interface TaskProgress {
  readonly count: number;
  readonly type: TaskDetailType;
  readonly objID?: string;
}

/** A task has moved on; without a record it is a new one by now. */
export interface TaskUpdate {
  readonly datas: MainBpTaskRecord | undefined;
}

const DAY = 86_400;
const RUN = 28 * DAY;
/** Gifts can still be claimed after the last task. */
const SHOWN_AFTERWARDS = 68_400;
/** Away for so long, a player comes back to tasks that pay more. */
const AWAY = 3 * DAY;
const MOST = 5;
/** So many normal tasks open the last one. */
const NINE = 9;
/** Of players; those of this list are asked. */
const GROUPS = 16;
const PLAYERS = '9990024';
/** What the points of the present tasks multiply with; the save knows only that they do. */
const FACTOR = 'com.game.mainbp.factor';

const WORDS: Readonly<Record<TaskDetailType, string>> = {
  [TaskDetailType.POWER]: 'main_bp_task_01',
  [TaskDetailType.STAR]: 'main_bp_task_02',
  [TaskDetailType.OREDER]: 'main_bp_task_03',
  [TaskDetailType.DIAMOND]: 'main_bp_task_04',
  [TaskDetailType.MERGEOBJ]: 'main_bp_task_06',
  [TaskDetailType.MERGECOUNT]: 'main_bp_task_05',
};

const pass = () => Entry.getController('MainLineBpPassCardViewController');

/**
 * The daily tasks of the main pass: one run of 28 days for each player, new tasks every morning. The tasks are those of
 * the save; nothing is remembered beside it.
 */
@registerClass('MainBPController')
export class MainBPController extends BaseController {
  /** The player has accepted them and not seen yet where they are. */
  hasJustBegun = false;
  private hasNewTasks = false;
  /** The latest morning on which tasks were looked after. */
  private morning = 0;

  override onInit(): void {
    Entry.getManager(EventManager)?.addListener(
      EventName.MAIN_BP_FINISH_TASK,
      (progress) => this.handleTaskEvent(progress),
      this,
    );
  }

  override onGameStart(): void {
    this.morning = lastMorning(TickManager.timestamp);
    if (this.isOpenCanPlay()) this.refreshIfDue();
    else if (!this.isOnline()) this.clearUserTaskData();
    TickManager.unregisterTickTokListener(TickTokSecond.S, this.tick, this);
    TickManager.registerTickTokListener(TickTokSecond.S, this.tick, this);
  }

  override onDestroy(): void {
    TickManager.unregisterTickTokListener(TickTokSecond.S, this.tick, this);
  }

  get taskDatas(): UserMainBpTaskDataModel {
    return PlayerManager.instance?.userData.mainBpTaskData ?? new UserMainBpTaskDataModel();
  }

  get curBpTasks(): readonly MainBpTaskRecord[] {
    return this.taskDatas.todayTasks;
  }

  /** The normal ones from easy to hard, the repeated one, and the last one. Nothing while one of these two is missing. */
  get allTasks(): readonly TaskRow[] {
    const rows = this.curBpTasks.flatMap(({ id }) => MainBpTaskModel.getModelById(id) ?? []);
    const of = (type: TaskType) => rows.filter(({ taskType }) => taskType === type);
    const normal = of(TaskType.NORMAL).sort((a, b) => a.taskDetail - b.taskDetail || a.taskGoal - b.taskGoal);
    const [[fixed], [last]] = [of(TaskType.FIXED), of(TaskType.HIGHLEVEL)];
    return fixed && last ? [...normal, fixed, last] : [];
  }

  findUserTask(id: string): MainBpTaskRecord | undefined {
    return this.curBpTasks.find((task) => task.id === id);
  }

  /** How many of the nine are done. */
  get finished(): number {
    return this.allTasks.filter(({ id, taskType }) => taskType === TaskType.NORMAL && this.findUserTask(id)?.received)
      .length;
  }

  getHighLevelTaskStatus(): boolean {
    return this.finished >= NINE;
  }

  getTaskNameLabel(detail: TaskDetailType, params: readonly (string | number)[]): string {
    const key = WORDS[detail];
    return key ? i18nManager.getLabel(key, params) : '';
  }

  /** What normal tasks and the last one multiply their points with. */
  get RemedyFactory(): number {
    const { isRemedy, lastRefreshTime } = this.taskDatas;
    if (!isRemedy) return 1;
    const [drawn, factor] = PrefUtils.getString(FACTOR).split('_').map(Number);
    // Drawn on another device: it is known only that they pay more.
    return drawn === lastRefreshTime && factor ? factor : 2;
  }

  /** The points of a task, as it pays them now. */
  pointsOf({ taskType, taskBonus }: TaskRow): number {
    return taskType === TaskType.FIXED ? taskBonus : taskBonus * this.RemedyFactory;
  }

  /** There are tasks that the player has not seen. */
  get RefreshFlag(): boolean {
    return this.hasNewTasks;
  }

  set RefreshFlag(isSet: boolean) {
    this.hasNewTasks = isSet;
    refreshRedDots(RedDotType.MainLineBp);
  }

  get endShowTime(): number {
    return this.taskDatas.endTime + SHOWN_AFTERWARDS;
  }

  isOpenCanPlay(): boolean {
    return TickManager.timestamp < this.taskDatas.endTime;
  }

  isOnline(): boolean {
    return TickManager.timestamp < this.endShowTime;
  }

  isEndShow(): boolean {
    return this.isOnline() && !this.isOpenCanPlay();
  }

  isPlayerFirstEnter(): boolean {
    return this.taskDatas.id === '';
  }

  isPlayingBpTask(): boolean {
    return !this.isPlayerFirstEnter() && this.taskDatas.endTime !== 0;
  }

  isUserMatchCondition(group: number): boolean {
    return PackArrayModel.getModelById(PLAYERS)?.unlockprice.map(Number).includes(group) ?? false;
  }

  get canPlayLevelLimit(): number {
    return packNumber('dailyPassLevel');
  }

  /** 1 on the first day, 29 when only gifts are left. */
  calCurrentDays(): number {
    if (!this.isOnline()) return 0;
    // Whoever begins just at midnight has a whole day more before him.
    return Math.max(1, 29 - Math.floor((this.endShowTime - TickManager.timestamp) / DAY));
  }

  /** Drawn once in a player's life: not every group may be asked to play. */
  drawGroup(): number {
    const { taskDatas } = this;
    if (!taskDatas.groupId) {
      taskDatas.groupId = String(1 + Math.floor(Math.random() * GROUPS));
      this.trackPlayerGroupId(Number(taskDatas.groupId));
      PlayerManager.sync();
    }
    return Number(taskDatas.groupId);
  }

  trackPlayerGroupId(group: number): void {
    trackEvent('bp_show', { group_id: group });
  }

  /** Where the tasks are played; whoever is on a board stays there. */
  goToBoard(): void {
    goToBoard('anywhere');
  }

  /** Each player has one run. */
  firstOpenBp(id: string): void {
    if (!this.isPlayerFirstEnter()) return;
    const { taskDatas } = this;
    taskDatas.id = id;
    taskDatas.endTime = morningOf(TickManager.timestamp + RUN);
    taskDatas.isRemedy = false;
    this.createAllTasks();
    this.hasJustBegun = true;
    PlayerManager.sync();
    dispatch(EventName.ACTIVITY_OPEN_STATUS_CHANGE);
    dispatch(EventName.UPDATE_BUTTONS);
    this.followOnBoard();
  }

  clearUserTaskData(): void {
    Object.assign(this.taskDatas, { isRemedy: false, endTime: 0, lastRefreshTime: 0, todayTasks: [] });
  }

  createAllTasks(): void {
    const { taskDatas, allTasks } = this;
    const drawn = drawTasks(pass()?.reached ?? 1);
    const one = (type: TaskType) => [...drawn, ...allTasks].find(({ taskType }) => taskType === type) ?? [];
    const normal = drawn.filter(({ taskType }) => taskType === TaskType.NORMAL);
    const rows = [normal, one(TaskType.FIXED), one(TaskType.HIGHLEVEL)].flat();
    taskDatas.todayTasks = rows.map(({ id }) => newRecord(id));
    taskDatas.lastRefreshTime = TickManager.timestamp;
  }

  /** Seconds; 0 just at five. */
  refreshIntervalTime(): number {
    const now = TickManager.timestamp;
    return nextMorning(now) - now;
  }

  get dayRefreshTimeLabel(): string {
    return TickManager.formatTimeWithoutUnit(this.refreshIntervalTime());
  }

  isRefresh(): boolean {
    const { lastRefreshTime, isRemedy } = this.taskDatas;
    if (pass()?.getFinishAll()) return false;
    if (this.getRemedyFactory() > 1) return true;
    const now = TickManager.timestamp;
    const today = morningOf(now);
    // Who has just come back has a whole day for the tasks that pay more.
    return now >= today && lastRefreshTime < today && !(isRemedy && now - lastRefreshTime <= DAY);
  }

  /** What tasks that are drawn now would multiply their points with. */
  getRemedyFactory(): number {
    const absence = TickManager.timestamp - this.taskDatas.lastRefreshTime;
    return absence < AWAY ? 1 : Math.min(MOST, Math.ceil(absence / (2 * DAY)));
  }

  /** All that an event changes is in the save before anybody hears of it. */
  handleTaskEvent({ count, type, objID }: TaskProgress): void {
    if (!this.isOpenCanPlay() || pass()?.getFinishAll()) return;
    const isLastOpen = this.getHighLevelTaskStatus();
    const counted = this.allTasks.flatMap((row) => {
      const record = this.findUserTask(row.id);
      const isCounted =
        row.taskDetail === type &&
        (row.taskType !== TaskType.HIGHLEVEL || isLastOpen) &&
        (type !== TaskDetailType.MERGEOBJ || row.taskNeedItem === objID);
      return record && !record.received && isCounted ? [{ row, record }] : [];
    });
    const [first] = counted;
    if (!first) return;
    let points = 0;
    for (const { row, record } of counted) {
      record.count = Math.min(row.taskGoal, record.count + count);
      record.received = record.count >= row.taskGoal;
      if (record.received) points += this.finish(row);
    }
    pass()?.addPoints(points);
    this.finishRemedy();
    if (points > 0) PlayerManager.sync();

    if (BoardController.inBoard() && !Entry.getController('StoreViewController')?.isViewVisible) {
      dispatch(EventName.MAIN_BP_ACHIEVE_TASK_VALUE_UPDATE, { datas: first.record });
    }
    if (points > 0) pass()?.announce(points, ZERO);
    for (const { row } of counted) {
      dispatch(EventName.MAIN_BP_TASK_VALUE_UPDATE, { datas: this.findUserTask(row.id) });
    }
  }

  private finish(row: TaskRow): number {
    const factor = this.RemedyFactory;
    trackEvent('main_bp_task_finish', {
      task_id: row.id,
      task_score: row.taskBonus,
      buff_multiple: factor,
      task_type: factor > 1 ? 2 : 1,
    });
    if (row.taskType === TaskType.FIXED) this.refreshFixedTask(row.id);
    return this.pointsOf(row);
  }

  private refreshFixedTask(done: string): void {
    const next = drawFixedTask();
    const { todayTasks } = this.taskDatas;
    const place = todayTasks.findIndex(({ id }) => id === done);
    if (next && place >= 0) todayTasks[place] = newRecord(next.id);
  }

  /** Who has done all that he had missed goes on with the tasks of the day. */
  private finishRemedy(): void {
    const { taskDatas } = this;
    const isOpen = ({ id, received }: MainBpTaskRecord) =>
      !received && MainBpTaskModel.getModelById(id)?.taskType !== TaskType.FIXED;
    if (!taskDatas.isRemedy || taskDatas.todayTasks.some(isOpen)) return;
    taskDatas.isRemedy = false;
    this.createAllTasks();
  }

  /** True when there are new tasks. */
  private refreshIfDue(): boolean {
    if (!this.isRefresh()) return false;
    const factor = this.getRemedyFactory();
    this.taskDatas.isRemedy = factor > 1;
    this.createAllTasks();
    PrefUtils.setString(FACTOR, `${this.taskDatas.lastRefreshTime}_${factor}`);
    this.RefreshFlag = true;
    PlayerManager.sync();
    return true;
  }

  /** A device may sleep over the morning: what counts is that it lies behind. */
  private tick(): void {
    const morning = lastMorning(TickManager.timestamp);
    if (morning > this.morning) {
      this.morning = morning;
      if (this.isOpenCanPlay() && this.refreshIfDue()) this.showNewTasks();
    }
    if (this.taskDatas.endTime && !this.isOnline()) {
      this.clearUserTaskData();
      pass()?.payForgotten();
      dispatch(EventName.UPDATE_BUTTONS);
      this.followOnBoard();
    }
  }

  /** As soon as nothing else speaks. */
  private showNewTasks(): void {
    if (pass()?.isViewVisible) pass()?.hideView();
    const isDue = () => this.RefreshFlag;
    new ShowViewTask('new daily tasks', { view: 'MainLineUnlockViewController', ends: 'endAtOnce', isDue }).execute();
  }

  /** The pass stands among the orders while it can be played. */
  followOnBoard(): void {
    dispatch(EventName.REFRESH_TASK_TEMP_VIEW);
  }
}

const newRecord = (id: string): MainBpTaskRecord => ({ id, count: 0, received: false });

declare module '#framework/Controllers' {
  interface Controllers {
    MainBPController: MainBPController;
  }
}

declare module '#framework/EventPayloads' {
  interface EventPayloads {
    [EventName.MAIN_BP_FINISH_TASK]: TaskProgress;
    [EventName.MAIN_BP_ACHIEVE_TASK_VALUE_UPDATE]: TaskUpdate;
    [EventName.MAIN_BP_TASK_VALUE_UPDATE]: TaskUpdate;
  }
}
