import { dispatchUnclaimedChange } from '#common/rewards/unclaimedChanged';
import { TaskState } from '#data/enums/TaskState';
import { TaskType } from '#data/enums/TaskType';
import { PlayerManager } from '#data/PlayerManager';
import { withTimeout } from '#framework/async/withTimeout';
import { Entry } from '#framework/Entry';
import { AudioPath } from '#framework/generated/AudioPath';
import { Logger } from '#framework/host/Logger';
import { playSound } from '#framework/sound/playSound';
import { delayPromise } from '#framework/utils/GameUtils';
import type { Bar } from '../bar/Bar';
import type { BaseTaskBottom } from '../cells/BaseTaskBottom';
import { TaskBottom } from '../cells/TaskBottom';
import type { BaseTask } from '../orders/BaseTask';
import type { OrderPayout } from '../payout/OrderPayout';
import { TaskAnimType } from '../TaskInterface';
import { confirmHandIn } from './confirmHandIn';
import { showCat } from './grantCatReward';
import { handInOnServer } from './handInOnServer';
import { handInOrder } from './handInOrder';
import type { OrderBoard } from './OrderBoard';
import { type NeededItem, planTake, type TakePlan } from './planTake';

/** Maximum number of milliseconds to wait until the items have reached the order. */
const MAX_ANIMATION_MS = 3000;
/** Seconds to wait while the customer looks happy. */
const CUSTOMER_ANIMATION_SECONDS = 0.55;

/** Hands in orders, one at a time: first the prompts, then `handInOrder`, then the animations. */
export class HandIn {
  private isRunning = false;
  private readonly queue: BaseTask[] = [];

  constructor(private readonly bar: Bar) {}

  get isCompleting(): boolean {
    return this.isRunning;
  }

  /** Hands in an order. Returns false if the order cannot be handed in, or must wait for another one. */
  start(order: BaseTask): boolean {
    const cell = this.bar.cellOf(order);
    if (!cell?.isReady || cell.isAnimating) return false;
    // Hides the button even if the order has to wait for another one, so that the player sees that the tap was noticed.
    cell.isAnimating = true;
    cell.updateView();
    if (this.isRunning) {
      this.queue.push(order);
      return false;
    }
    this.isRunning = true;
    void this.processOrder(order, cell);
    return true;
  }

  private async processOrder(order: BaseTask, cell: BaseTaskBottom): Promise<void> {
    let result: HandInResult | undefined;
    try {
      const agreedPlan = await this.confirm(order, cell);
      // Checks the order and its items again, because both can have changed while the prompts were open.
      const plan = agreedPlan && order.taskState === TaskState.DoTasking && this.createPlan(order, cell);
      if (plan && takesOnlyAgreedItems(agreedPlan, plan)) result = await this.complete(order, cell, plan);
    } catch (error) {
      Logger.error(`Order ${order.markStr} was not handed in.`, error);
    }
    try {
      if (result) await this.show(cell, result);
    } catch (error) {
      Logger.error(`Order ${order.markStr} is completed, but its animation failed.`, error);
    }
    this.isRunning = false;
    cell.isAnimating = false;
    if (result) this.bar.onCompleted(order);
    else this.bar.onHandInCancelled();
    this.startQueued();
  }

  /**
   * Starts the next order of the queue. An order is skipped if its items are gone, or if the player has left the board.
   */
  private startQueued(): void {
    for (const order of this.queue.splice(0)) {
      const cell = this.bar.cellOf(order);
      if (!cell) continue;
      cell.isAnimating = false;
      if (!this.bar.isActive() || !this.start(order)) cell.updateView();
    }
  }

  /**
   * Opens the prompts for an order, if there are any. Returns which items the order takes, or undefined if the player
   * cancels or an item is missing.
   */
  private async confirm(order: BaseTask, cell: BaseTaskBottom): Promise<TakePlan | undefined> {
    const plan = this.createPlan(order, cell);
    if (!plan) {
      Logger.error(`Order ${order.markStr} is marked as ready, but some of its items are missing.`);
      return undefined;
    }
    if (!(await confirmHandIn(order, plan))) return undefined;
    if (!plan.fromWarehouse.length) return plan;
    const prompt = Entry.getController('BoardOrderViewController');
    return (await prompt?.tryTakeItemFromWareHouse(picksOf(plan))) ? plan : undefined;
  }

  private createPlan(order: BaseTask, cell: BaseTaskBottom): TakePlan | undefined {
    const neededItems = order.taskItems.map(({ goodId }, k): NeededItem => {
      const icon = cell.taskItemIcons[k]?.node ?? cell.boundNode;
      return { itemId: goodId, position: icon.worldPosition };
    });
    const warehouse = PlayerManager.instance?.userData.unclaimedData;
    const board = this.bar.gameBoardView;
    const grids = [...(board?.getLegalItemsByInfo(...neededItems).validGrids ?? [])];
    // The item that the player has selected on the board is used first.
    grids.sort((a, b) => Number(b === board?.selectBoardGrid) - Number(a === board?.selectBoardGrid));
    return planTake(neededItems, grids, warehouse ? [...warehouse.vipWareHouseDatas, ...warehouse.wareHouseDatas] : []);
  }

  /** Completes the order. If it belongs to a commission, the server must first grant its rewards. */
  private async complete(order: BaseTask, cell: BaseTaskBottom, plan: TakePlan): Promise<HandInResult | undefined> {
    const { gameBoardView: board, boardType } = this.bar;
    if (!board) return undefined;
    if (order.taskType !== TaskType.EntrustTask) return this.commit(board, order, cell, plan);
    const grantedPlan = await handInOnServer(order, plan, boardType, board);
    return grantedPlan && this.commit(board, order, cell, grantedPlan, true);
  }

  private commit(
    board: OrderBoard,
    order: BaseTask,
    cell: BaseTaskBottom,
    plan: TakePlan,
    isGranted = false,
  ): HandInResult | undefined {
    board.unselect(plan.fromBoard.map(({ grid }) => grid));
    const from = cell.boundNode.worldPosition;
    const payout = handInOrder(board, order, plan, { from, isGranted, showCat: (gift) => showCat(cell, gift) });
    return payout && { payout, itemAnimations: board.showTaken([...plan.fromBoard, ...plan.fromWarehouse]) };
  }

  private async show(cell: BaseTaskBottom, { itemAnimations, payout }: HandInResult): Promise<void> {
    await withTimeout(itemAnimations, MAX_ANIMATION_MS, 'The items did not reach their order in time.').catch((error) =>
      Logger.error('The animation of the items to their order failed.', error),
    );
    if (!cell.isValid()) return;
    for (const icon of cell.taskItemIcons) if (icon.isActive()) icon.playCompleteAnim();
    playSound(AudioPath.RECEIVE);
    payout.show(cell.boundNode.worldPosition);
    if (cell instanceof TaskBottom) {
      cell.taskNPC?.playCompleteAnim();
      void this.bar.animateToReceivedItems(cell).finally(dispatchUnclaimedChange);
    } else dispatchUnclaimedChange();
    await delayPromise(CUSTOMER_ANIMATION_SECONDS);
    if (!cell.isValid() || cell.staysForNextOrder) return;
    await new Promise<void>((resolve) => cell.playAnim(TaskAnimType.HIDE, cell.restX, resolve));
  }
}

interface HandInResult {
  readonly itemAnimations: Promise<unknown>;
  readonly payout: OrderPayout;
}

const picksOf = ({ fromWarehouse }: TakePlan) =>
  fromWarehouse.map(({ slot, neededItem }) => ({ Itemid: neededItem.itemId, wareId: slot.wareId }));

/** True if the player has agreed to each item that the plan takes out of the warehouse. */
function takesOnlyAgreedItems(agreed: TakePlan, plan: TakePlan): boolean {
  const agreedItemIds = agreed.fromWarehouse.map(({ neededItem }) => neededItem.itemId);
  return plan.fromWarehouse.every(({ neededItem }) => {
    const index = agreedItemIds.indexOf(neededItem.itemId);
    if (index >= 0) agreedItemIds.splice(index, 1);
    return index >= 0;
  });
}
