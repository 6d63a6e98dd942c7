import { ChiefCardBoxTaskModel, MainCardBoxTaskModel } from '#config/generated/models';
import { TaskState } from '#data/enums/TaskState';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { randomElement } from '#framework/utils/lists';
import { canWatchAd } from '#platform/ad/rewardedVideos';
import { RewardAdSpot } from '#platform/RewardAdSpot';
import type { Bar } from '#tasks/bar/Bar';
import { exchangeForVideo } from '#tasks/handlers/exchangeForVideo';
import { CardBoxTaskHandler } from './CardBoxTaskHandler';
import { isOpenFor, MainCardTask } from './MainCardTask';

type Row = MainCardBoxTaskModel | ChiefCardBoxTaskModel;

/**
 * Orders for boxes with cards of the permanent albums. The order bar has at most one order of each group. A completed
 * order is followed by another one of its group, if one is unlocked.
 */
@registerClass('MainCardTaskHandler')
export class MainCardTaskHandler extends CardBoxTaskHandler<Row, MainCardTask> {
  protected get isOpen(): boolean {
    return Entry.getController('CardController')?.levelOk ?? false;
  }

  maxAcceptCount(): number {
    return isOpenFor(this.boardType) ? this.groups.size : 1;
  }

  findNextTask(previousId?: string): MainCardTask[] {
    if (!this.canOffer) return [];
    const previous = previousId ? this.getTaskById(previousId) : undefined;
    const offered = previous ? this.findSuccessor(previous) : this.fillGroups();
    return this.accept(offered, 'main card task');
  }

  /** True if the player can watch a video to replace this order with another one of its group. */
  canExchange(order: MainCardTask): boolean {
    return (
      this.taskManager?.canShowMainCardAd() === true &&
      canWatchAd(RewardAdSpot.MainCardTaskRefresh) &&
      this.findOthersOfGroup(order).length > 0
    );
  }

  /** Asks the player whether to watch a video to replace the order. */
  override exchange(order: MainCardTask, bar: Bar): void {
    Entry.getController('CardTaskRefreshViewController')?.showView(() =>
      exchangeForVideo(RewardAdSpot.MainCardTaskRefresh, bar, () => this.replace(order, bar)),
    );
  }

  protected rowsFor(isChef: boolean): readonly Row[] {
    return isChef ? ChiefCardBoxTaskModel.modelsArray : MainCardBoxTaskModel.modelsArray;
  }

  protected createOrder(row: Row): MainCardTask {
    return new MainCardTask(row);
  }

  /** Ids of all groups of orders. Orders with `groupId` 0 belong to no group. */
  private get groups(): ReadonlySet<number> {
    return new Set(this.getAllTasks().flatMap(({ groupId }) => (groupId > 0 ? [groupId] : [])));
  }

  private findOthersOfGroup({ groupId, taskId }: MainCardTask): MainCardTask[] {
    const others = this.getCanNotAccept().filter((each) => each.groupId === groupId && each.taskId !== taskId);
    return this.filterUnlocked(others);
  }

  /** Returns a list with another order of the group, or an empty list if no other one is unlocked. */
  private findSuccessor(previous: MainCardTask): MainCardTask[] {
    const next = randomElement(this.findOthersOfGroup(previous));
    if (!next) return [];
    this.setTaskState(previous, TaskState.CanNotAccept);
    return [next];
  }

  private fillGroups(): MainCardTask[] {
    const running = new Set(this.getDoingTasks().map(({ groupId }) => groupId));
    const all = this.filterUnlocked(this.getAllTasks());
    return [...this.groups]
      .filter((group) => !running.has(group))
      .flatMap((group) => randomElement(all.filter(({ groupId }) => groupId === group)) ?? [])
      .slice(0, this.unusedSlotCount);
  }

  private replace(order: MainCardTask, bar: Bar): void {
    const { taskManager: manager } = this;
    if (!manager || !bar.replaceOrder(order)) return;
    manager.startMainCardAdRefresh();
    const count = manager.getMainCardTaskRefreshCount() + 1;
    manager.setMainCardTaskRefreshCount(count);
    trackEvent('main_card_task_refresh', { task_id: order.taskId, refresh_num: count });
  }
}
