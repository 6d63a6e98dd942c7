import { goToBoard } from '#activity/kit/board/goToBoard';
import { ShowViewTask } from '#activity/popups/ShowViewTask';
import { BoardController } from '#board/registry/BoardController';
import { RedDotType } from '#common/redDots/RedDotType';
import { refreshRedDots } from '#common/redDots/refreshRedDots';
import { MainBpTaskModel, PackArrayModel } from '#config/generated/models';
import { packNumber } from '#config/packNumber';
import { TaskDetailType } from '#data/enums/TaskDetailType';
import { PlayerManager } from '#data/PlayerManager';
import { type MainBpTaskRecord, UserMainBpTaskDataModel } from '#data/parts/UserMainBpTaskDataModel';
import { ZERO } from '#engine/math';
import { BaseController } from '#framework/classes/BaseController';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { dispatch, EventManager } from '#framework/hooks/EventManager';
import { trackEvent } from '#framework/hooks/trackEvent';
import { PrefUtils } from '#framework/host/PrefUtils';
import { i18nManager } from '#framework/texts/i18nManager';
import { TickManager, TickTokSecond } from '#framework/time/TickManager';
import { drawFixedTask, drawTasks, NORMAL_TASK_COUNT, SEASON_DAYS, type TaskRow, TaskType } from './dailyTasks';
import { lastMorning, morningOf, nextMorning } from './mornings';

/**
 * An action of the player that tasks count, such as handing in an order. If the type is MERGEOBJ, `objID` is the id of
 * the new item.
 */
export interface TaskProgress {
  readonly count: number;
  readonly type: TaskDetailType;
  readonly objID?: string;
}

/** Data that is dispatched when a task has changed. `datas` is undefined if the task is no longer in the save. */
export interface TaskUpdate {
  readonly datas: MainBpTaskRecord | undefined;
}

const DAY_SECONDS = 86_400;
const RUN_SECONDS = SEASON_DAYS * DAY_SECONDS;
/** Seconds after the end of the daily tasks in which the player can still claim rewards. */
const CLAIM_SECONDS = 68_400;
/** Seconds of absence after which the tasks give more points. */
const MIN_ABSENCE_SECONDS = 3 * DAY_SECONDS;
const MAX_FACTOR = 5;
/** Number of groups into which players are divided. A table contains the groups that are invited to the daily tasks. */
const GROUP_COUNT = 16;
const INVITED_GROUPS_ROW_ID = '9990024';
/** Preference with the factor for the points of the current tasks. The save stores only that there is a factor. */
const FACTOR_KEY = 'com.game.mainbp.factor';

const TASK_TEXTS: Readonly<Record<TaskDetailType, string>> = {
  [TaskDetailType.POWER]: 'main_bp_task_01',
  [TaskDetailType.STAR]: 'main_bp_task_02',
  [TaskDetailType.OREDER]: 'main_bp_task_03',
  [TaskDetailType.DIAMOND]: 'main_bp_task_04',
  [TaskDetailType.MERGEOBJ]: 'main_bp_task_06',
  [TaskDetailType.MERGECOUNT]: 'main_bp_task_05',
};

const pass = () => Entry.getController('MainLineBpPassCardViewController');

/** The daily tasks. A player can start them once, and they end after about 28 days. */
@registerClass('MainBPController')
export class MainBPController extends BaseController {
  /** True from the start of the daily tasks until their cell in the order bar is created. */
  hasJustBegun = false;
  private hasNewTasks = false;
  /** Unix time of the last morning for which the game has checked whether new tasks are due. */
  private lastCheckedMorning = 0;

  override onInit(): void {
    Entry.getManager(EventManager)?.addListener(
      EventName.MAIN_BP_FINISH_TASK,
      (progress) => this.handleTaskEvent(progress),
      this,
    );
  }

  override onGameStart(): void {
    this.lastCheckedMorning = lastMorning(TickManager.timestamp);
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

  /**
   * Normal tasks, then the repeated task, then the last task. Empty if the repeated task or the last task is missing.
   */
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

  /** Number of completed normal tasks. */
  get finished(): number {
    return this.allTasks.filter(({ id, taskType }) => taskType === TaskType.NORMAL && this.findUserTask(id)?.received)
      .length;
  }

  getHighLevelTaskStatus(): boolean {
    return this.finished >= NORMAL_TASK_COUNT;
  }

  getTaskNameLabel(detail: TaskDetailType, params: readonly (string | number)[]): string {
    const key = TASK_TEXTS[detail];
    return key ? i18nManager.getLabel(key, params) : '';
  }

  /** Factor for the points of the normal tasks and the last task. 1 if the player was not away for several days. */
  get RemedyFactory(): number {
    const { isRemedy, lastRefreshTime } = this.taskDatas;
    if (!isRemedy) return 1;
    const [drawn, factor] = PrefUtils.getString(FACTOR_KEY).split('_').map(Number);
    // Uses 2 if another device has created the tasks, because the factor is stored only there.
    return drawn === lastRefreshTime && factor ? factor : 2;
  }

  /** Returns the points that a task gives. After a long absence, they can be higher. */
  pointsOf({ taskType, taskBonus }: TaskRow): number {
    return taskType === TaskType.FIXED ? taskBonus : taskBonus * this.RemedyFactory;
  }

  /** True if a red dot tells the player about new tasks. False again after the page of the pass has opened. */
  get RefreshFlag(): boolean {
    return this.hasNewTasks;
  }

  set RefreshFlag(isSet: boolean) {
    this.hasNewTasks = isSet;
    refreshRedDots(RedDotType.MainLineBp);
  }

  get endShowTime(): number {
    return this.taskDatas.endTime + CLAIM_SECONDS;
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
    return PackArrayModel.getModelById(INVITED_GROUPS_ROW_ID)?.unlockprice.map(Number).includes(group) ?? false;
  }

  get canPlayLevelLimit(): number {
    return packNumber('dailyPassLevel');
  }

  /** Returns the day of the event run, starting with 1. Returns 0 when the event run is over. */
  calCurrentDays(): number {
    if (!this.isOnline()) return 0;
    // Without `Math.max`, the result would be 0 at the start of an event run that begins at midnight.
    return Math.max(1, 29 - Math.floor((this.endShowTime - TickManager.timestamp) / DAY_SECONDS));
  }

  /** Returns the player's group. It is chosen at random once and never changes. */
  drawGroup(): number {
    const { taskDatas } = this;
    if (!taskDatas.groupId) {
      taskDatas.groupId = String(1 + Math.floor(Math.random() * GROUP_COUNT));
      this.trackPlayerGroupId(Number(taskDatas.groupId));
      PlayerManager.sync();
    }
    return Number(taskDatas.groupId);
  }

  trackPlayerGroupId(group: number): void {
    trackEvent('bp_show', { group_id: group });
  }

  /** Opens a board, where the player can work on the tasks. Stays on the current board if one is open. */
  goToBoard(): void {
    goToBoard('anywhere');
  }

  /** Starts the daily tasks, if the player has never started them. */
  firstOpenBp(id: string): void {
    if (!this.isPlayerFirstEnter()) return;
    const { taskDatas } = this;
    taskDatas.id = id;
    taskDatas.endTime = morningOf(TickManager.timestamp + RUN_SECONDS);
    taskDatas.isRemedy = false;
    this.createAllTasks();
    this.hasJustBegun = true;
    PlayerManager.sync();
    dispatch(EventName.ACTIVITY_OPEN_STATUS_CHANGE);
    dispatch(EventName.UPDATE_BUTTONS);
    this.updateOrderBar();
  }

  clearUserTaskData(): void {
    Object.assign(this.taskDatas, { isRemedy: false, endTime: 0, lastRefreshTime: 0, todayTasks: [] });
  }

  createAllTasks(): void {
    const { taskDatas, allTasks } = this;
    const drawn = drawTasks(pass()?.reachedLevels ?? 1);
    const one = (type: TaskType) => [...drawn, ...allTasks].find(({ taskType }) => taskType === type) ?? [];
    const normal = drawn.filter(({ taskType }) => taskType === TaskType.NORMAL);
    const rows = [normal, one(TaskType.FIXED), one(TaskType.HIGHLEVEL)].flat();
    taskDatas.todayTasks = rows.map(({ id }) => createRecord(id));
    taskDatas.lastRefreshTime = TickManager.timestamp;
  }

  /** Returns the seconds until it is five o'clock in the morning, when the daily tasks can change. */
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
    // Players who were away keep the tasks with more points for a full day.
    return now >= today && lastRefreshTime < today && !(isRemedy && now - lastRefreshTime <= DAY_SECONDS);
  }

  /** Returns the factor for the points of new tasks. It is greater than 1 after a long absence. */
  getRemedyFactory(): number {
    const absence = TickManager.timestamp - this.taskDatas.lastRefreshTime;
    return absence < MIN_ABSENCE_SECONDS ? 1 : Math.min(MAX_FACTOR, Math.ceil(absence / (2 * DAY_SECONDS)));
  }

  /**
   * Counts an action of the player for the tasks that need it. Changes the tasks and points in the save before it
   * dispatches events.
   */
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
      if (record.received) points += this.completeTask(row);
    }
    pass()?.addPoints(points);
    this.replaceRemedyTasks();
    if (points > 0) PlayerManager.sync();

    if (BoardController.inBoard() && !Entry.getController('StoreViewController')?.isViewVisible) {
      dispatch(EventName.MAIN_BP_ACHIEVE_TASK_VALUE_UPDATE, { datas: first.record });
    }
    if (points > 0) pass()?.announce(points, ZERO);
    for (const { row } of counted) {
      dispatch(EventName.MAIN_BP_TASK_VALUE_UPDATE, { datas: this.findUserTask(row.id) });
    }
  }

  private completeTask(row: TaskRow): number {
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
    const index = todayTasks.findIndex(({ id }) => id === done);
    if (next && index >= 0) todayTasks[index] = createRecord(next.id);
  }

  /** When the player has completed all tasks with a factor, creates new tasks without a factor. */
  private replaceRemedyTasks(): void {
    const { taskDatas } = this;
    const isOpen = ({ id, received }: MainBpTaskRecord) =>
      !received && MainBpTaskModel.getModelById(id)?.taskType !== TaskType.FIXED;
    if (!taskDatas.isRemedy || taskDatas.todayTasks.some(isOpen)) return;
    taskDatas.isRemedy = false;
    this.createAllTasks();
  }

  /** Creates new tasks if necessary. Returns true if it did. */
  private refreshIfDue(): boolean {
    if (!this.isRefresh()) return false;
    const factor = this.getRemedyFactory();
    this.taskDatas.isRemedy = factor > 1;
    this.createAllTasks();
    PrefUtils.setString(FACTOR_KEY, `${this.taskDatas.lastRefreshTime}_${factor}`);
    this.RefreshFlag = true;
    PlayerManager.sync();
    return true;
  }

  /**
   * Creates new tasks in the morning if they are due, and deletes all tasks when the event run is over. Compares stored
   * times, because the device may have been asleep at five o'clock.
   */
  private tick(): void {
    const morning = lastMorning(TickManager.timestamp);
    if (morning > this.lastCheckedMorning) {
      this.lastCheckedMorning = morning;
      if (this.isOpenCanPlay() && this.refreshIfDue()) this.showNewTasks();
    }
    if (this.taskDatas.endTime && !this.isOnline()) {
      this.clearUserTaskData();
      pass()?.grantForgottenRewards();
      dispatch(EventName.UPDATE_BUTTONS);
      this.updateOrderBar();
    }
  }

  /** Opens the window with the new tasks when the screen is free. */
  private showNewTasks(): void {
    if (pass()?.isViewVisible) pass()?.hideView();
    const isDue = () => this.RefreshFlag;
    new ShowViewTask('new daily tasks', {
      view: 'MainLineUnlockViewController',
      flowAction: 'endAtOnce',
      isDue,
    }).execute();
  }

  /** Adds the cell of the pass to the order bar or removes it, if necessary. */
  updateOrderBar(): void {
    dispatch(EventName.REFRESH_TASK_TEMP_VIEW);
  }
}

const createRecord = (id: string): MainBpTaskRecord => ({ id, count: 0, received: false });

declare module '#framework/hooks/EventPayloads' {
  interface EventPayloads {
    [EventName.MAIN_BP_FINISH_TASK]: TaskProgress;
    [EventName.MAIN_BP_ACHIEVE_TASK_VALUE_UPDATE]: TaskUpdate;
    [EventName.MAIN_BP_TASK_VALUE_UPDATE]: TaskUpdate;
  }
}
