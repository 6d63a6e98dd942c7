import { canOpenWindowNow } from '#board/registry/automaticWindows';
import { LimitCardBoxTaskModel, LimitChiefCardBoxTaskModel } from '#config/generated/models';
import { packNumber } from '#config/packNumber';
import { TaskState } from '#data/enums/TaskState';
import { PlayerManager } from '#data/PlayerManager';
import { registerClass } from '#framework/classes/registry';
import { BoardType } from '#framework/constants/BoardType';
import { Entry } from '#framework/Entry';
import { TickManager } from '#framework/time/TickManager';
import { randomElement } from '#framework/utils/lists';
import type { Bar } from '#tasks/bar/Bar';
import { CardBoxTaskHandler } from './CardBoxTaskHandler';
import { clearSeasonOrders } from './clearSeasonOrders';
import { isOpenFor } from './MainCardTask';
import { MatchCardTask } from './MatchCardTask';

type Row = LimitCardBoxTaskModel | LimitChiefCardBoxTaskModel;

const cards = () => Entry.getController('CardController');

/**
 * Handles season orders. They give card boxes of the season and have a time limit. A new one appears after the player
 * has completed some other orders.
 */
@registerClass('MatchCardTaskHandler')
export class MatchCardTaskHandler extends CardBoxTaskHandler<Row, MatchCardTask> {
  /** For each board, the value of `completed` when the count for the next season order started. */
  private readonly completedAtStart = new Map<BoardType, number>();

  protected get isOpen(): boolean {
    return cards()?.cardActivityValid ?? false;
  }

  override resetTasks(): void {
    super.resetTasks();
    this.userTaskData?.setupTaskLimitedTimeDatas(this.taskType);
  }

  maxAcceptCount(): number {
    return isOpenFor(this.boardType) ? packNumber('cardOrders') : 0;
  }

  isAcceptCountLimit(): boolean {
    return this.unusedSlotCount <= 0;
  }

  /**
   * If the player has completed enough orders, accepts the next season order and returns it in a list. From then on,
   * season orders that were completed before can be offered again.
   */
  findNextTask(_previousId?: string): MatchCardTask[] {
    if (!this.canOffer || this.completedSinceStart < packNumber('cardOrdersBetween')) return [];
    const done = this.getCompleteTasks();
    const next = randomElement(this.filterUnlocked(this.getCanNotAccept())) ?? randomElement(this.filterUnlocked(done));
    if (!next) return [];
    for (const order of done) this.setTaskState(order, TaskState.CanNotAccept);
    this.accept([next], 'match card task');
    this.setTimeLimit(next, next.timeLimit);
    if (!this.isAcceptCountLimit()) this.resetCompleteTaskCount();
    return [next];
  }

  override onTaskComplete(order: MatchCardTask): void {
    this.removeTaskLimitedTimeData(order);
    if (this.unusedSlotCount === 1) this.resetCompleteTaskCount();
  }

  resetCompleteTaskCount(): void {
    this.completedAtStart.set(this.boardType ?? BoardType.MAIN, this.completed);
  }

  clearDoingTasks(): void {
    clearSeasonOrders();
  }

  /** Offers more time for an order whose time is over. If the prompt can't open now, the order stays. */
  override expire(order: MatchCardTask, bar: Bar): void {
    const prompt = Entry.getController('CardTaskKeepViewController');
    if (!prompt || prompt.isBlocked || prompt.isViewVisible) return;
    if (!bar.isActive() || !this.isOpen || !canOpenWindowNow(bar.boardType)) return;
    prompt.isBlocked = true;
    prompt.setDealTask(order);
    prompt.onDealBtnClick = (kept) => {
      prompt.isBlocked = false;
      this.setTimeLimit(kept, kept.keepTime);
      PlayerManager.sync();
      if (bar.isValid()) bar.arrange(true);
    };
    prompt.onCancelBtnClick = (declined) => {
      prompt.isBlocked = false;
      bar.replaceOrder(declined);
    };
    prompt.showView();
  }

  protected rowsFor(isChef: boolean): readonly Row[] {
    return isChef ? LimitChiefCardBoxTaskModel.modelsArray : LimitCardBoxTaskModel.modelsArray;
  }

  protected createOrder(row: Row): MatchCardTask {
    return new MatchCardTask(row);
  }

  /** Lets the order end after `seconds`, or at the end of the season if that is earlier. */
  private setTimeLimit(order: MatchCardTask, seconds: number): void {
    const now = TickManager.timestamp;
    this.setTaskLimitedTimeData(order, Math.min(cards()?.curMatchEndTime ?? 0, now + seconds));
    this.taskManager?.matchCardTaskAcceptTimeMap.set(order.taskId, now);
  }

  private get completedSinceStart(): number {
    return this.completed - (this.completedAtStart.get(this.boardType ?? BoardType.MAIN) ?? 0);
  }

  /** Number of orders of all kinds that were completed on this board since the game started. */
  private get completed(): number {
    const { taskManager: manager } = this;
    if (this.boardType === undefined) return manager?.completeMainBoardTaskCount ?? 0;
    return manager?.completedTaskCount ?? 0;
  }
}
