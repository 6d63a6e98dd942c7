import { announceUnclaimed } from '#common/rewards/unclaimedChanged';
import { PlayerManager } from '#data/PlayerManager';
import { TaskState } from '#data/TaskState';
import { TaskType } from '#data/TaskType';
import { Entry } from '#framework/Entry';
import { delayPromise } from '#framework/GameUtils';
import { AudioPath } from '#framework/generated/AudioPath';
import { Logger } from '#framework/Logger';
import { playSound } from '#framework/playSound';
import { withTimeout } from '#framework/withTimeout';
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
import { type NeededItem, planTake, relocatePlan, type TakePlan } from './planTake';

/** Flights never take longer; whatever becomes of them, the bar goes on. */
const MAX_ANIMATION_MS = 3000;
/** Seconds for the giver's joy before the card leaves. */
const CUSTOMER_ANIMATION_SECONDS = 0.55;

/**
 * Hands orders in, one at a time; who was touched meanwhile comes next. First the questions; then, in one step that
 * nothing can cut in two, the things leave the board, the rewards are paid and the order is done; at last the player sees
 * it happen.
 */
export class HandIn {
  private running = false;
  private readonly queue: BaseTask[] = [];

  constructor(private readonly bar: Bar) {}

  get isCompleting(): boolean {
    return this.running;
  }

  /** False when nothing begins now: the order is not ready, or it waits for another one. */
  start(order: BaseTask): boolean {
    const cell = this.bar.cellOf(order);
    if (!cell?.isReady || cell.isAnimating) return false;
    // Its button goes in either case: the touch was heard.
    cell.isAnimating = true;
    cell.updateView();
    if (this.running) {
      this.queue.push(order);
      return false;
    }
    this.running = true;
    void this.run(order, cell);
    return true;
  }

  private async run(order: BaseTask, cell: BaseTaskBottom): Promise<void> {
    let done: HandInResult | undefined;
    try {
      const agreed = await this.confirm(order, cell);
      // Things may have moved while the player thought about it, and the order may have gone.
      const createPlan = agreed && order.taskState === TaskState.DoTasking && this.plan(order, cell);
      if (createPlan && isCoveredBy(agreed, createPlan)) done = await this.complete(order, cell, createPlan);
    } catch (error) {
      Logger.error(`Order ${order.markStr} was not handed in.`, error);
    }
    try {
      if (done) await this.show(cell, done);
    } catch (error) {
      Logger.error(`Order ${order.markStr} is done, but could not be shown to the end.`, error);
    }
    this.running = false;
    cell.isAnimating = false;
    if (done) this.bar.onCompleted(order);
    else this.bar.onRestored();
    this.startQueued();
  }

  /** The one before may have taken its things, and whoever has left the board meanwhile is asked nothing there. */
  private startQueued(): void {
    for (const order of this.queue.splice(0)) {
      const cell = this.bar.cellOf(order);
      if (!cell) continue;
      cell.isAnimating = false;
      if (!this.bar.isActive() || !this.start(order)) cell.updateView();
    }
  }

  /** The plan that the player has agreed to. */
  private async confirm(order: BaseTask, cell: BaseTaskBottom): Promise<TakePlan | undefined> {
    const plan = this.plan(order, cell);
    if (!plan) {
      Logger.error(`Order ${order.markStr} is marked as ready, but not all of its things are there.`);
      return undefined;
    }
    if (!(await confirmHandIn(order, plan))) return undefined;
    if (!plan.fromWarehouse.length) return plan;
    const question = Entry.getController('BoardOrderViewController');
    return (await question?.tryTakeItemFromWareHouse(picksOf(plan))) ? plan : undefined;
  }

  private plan(order: BaseTask, cell: BaseTaskBottom): TakePlan | undefined {
    const wanted = order.taskItems.map(({ goodId }, k): NeededItem => {
      const icon = cell.taskItemIcons[k]?.node ?? cell.boundNode;
      return { itemId: goodId, position: icon.worldPosition };
    });
    const slots = PlayerManager.instance?.userData.unclaimedData;
    const board = this.bar.gameBoardView;
    const grids = [...(board?.getLegalItemsByInfo(...wanted).validGrids ?? [])];
    // The very thing that the player has tapped goes first.
    grids.sort((a, b) => Number(b === board?.selectBoardGrid) - Number(a === board?.selectBoardGrid));
    return planTake(wanted, grids, slots ? [...slots.vipWareHouseDatas, ...slots.wareHouseDatas] : []);
  }

  /** Commissions are the server's: what it has granted lies in the save already, and is only shown. */
  private async complete(order: BaseTask, cell: BaseTaskBottom, plan: TakePlan): Promise<HandInResult | undefined> {
    const { gameBoardView: board, boardType } = this.bar;
    if (!board) return undefined;
    if (order.taskType !== TaskType.EntrustTask) return this.commit(board, order, cell, plan);
    if (!(await handInOnServer(order, plan, boardType, board))) return undefined;
    const { validGrids } = board.getLegalItemsByInfo(...plan.fromBoard.map(({ wanted }) => wanted));
    return this.commit(board, order, cell, relocatePlan(plan, validGrids), true);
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
    const payment = handInOrder(board, order, plan, { from, isGranted, showCat: (gift) => showCat(cell, gift) });
    return payment && { payment, flights: board.showTaken([...plan.fromBoard, ...plan.fromWarehouse]) };
  }

  private async show(cell: BaseTaskBottom, { flights, payment }: HandInResult): Promise<void> {
    await withTimeout(flights, MAX_ANIMATION_MS, 'The things took too long to reach their order.').catch((error) =>
      Logger.error('The things did not fly to their order.', error),
    );
    if (!cell.isValid()) return;
    for (const icon of cell.taskItemIcons) if (icon.isActive()) icon.playCompleteAnim();
    playSound(AudioPath.RECEIVE);
    payment.show(cell.boundNode.worldPosition);
    if (cell instanceof TaskBottom) {
      cell.taskNPC?.playCompleteAnim();
      void this.bar.animateToReceivedItems(cell).finally(announceUnclaimed);
    } else announceUnclaimed();
    await delayPromise(CUSTOMER_ANIMATION_SECONDS);
    if (!cell.isValid() || cell.keepsPlace) return;
    await new Promise<void>((resolve) => cell.playAnim(TaskAnimType.HIDE, cell.restX, resolve));
  }
}

interface HandInResult {
  readonly flights: Promise<unknown>;
  readonly payment: OrderPayout;
}

const picksOf = ({ fromWarehouse }: TakePlan) =>
  fromWarehouse.map(({ slot, wanted }) => ({ Itemid: wanted.itemId, wareId: slot.wareId }));

/** Only what the player has agreed to leaves the warehouse. */
function isCoveredBy(agreed: TakePlan, plan: TakePlan): boolean {
  const agreedItemIds = agreed.fromWarehouse.map(({ wanted }) => wanted.itemId);
  return plan.fromWarehouse.every(({ wanted }) => {
    const index = agreedItemIds.indexOf(wanted.itemId);
    if (index >= 0) agreedItemIds.splice(index, 1);
    return index >= 0;
  });
}
