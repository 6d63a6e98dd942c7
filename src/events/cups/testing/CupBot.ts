import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import { DragResult, ItemType, TouchResult } from '#board/items/ItemDefine';
import { ItemHelper } from '#board/items/ItemHelper';
import { ProduceItem } from '#board/items/ProduceItem';
import { RulesPlay } from '#board/testing/RulesPlay';
import { moduleChanged } from '#common/tabs/moduleChanged';
import { TaskType } from '#data/enums/TaskType';
import { PlayerManager } from '#data/PlayerManager';
import { BoardType } from '#framework/constants/BoardType';
import { GameModule } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import type { Stage } from '#hosts/headless/Stage';
import { BuildRoomViewController } from '#rooms/build/BuildRoomViewController';
import { RoomConfigController } from '#rooms/config/RoomConfigController';
import { saveBuild } from '#rooms/flows/saveBuild';
import type { BaseTask } from '#tasks/orders/BaseTask';
import { TaskManager } from '#tasks/TaskManager';
import { handInFrom } from '#tasks/testing/handInFrom';
import { costOf, type OrderPlan, planOrders } from '#tools/soak/planOrders';
import { CupRoomViewController } from '../CupRoomViewController';

const CUP = BoardType.CUP;
/** With fewer empty cells, the bot also merges items that no order needs. */
const MIN_EMPTY_CELLS = 12;
/** Maximum number of actions in a visit. */
const MAX_STEPS = 2000;

const lineOf = (id: string | undefined) => ItemHelper.itemConfigForId(id ?? '')?.ownchain;
const idOf = ({ item }: GameBoardGrid): string => item?.itemId ?? '';

/** A bot that plays the current cup by the game's rules. */
export class CupBot {
  readonly done = { energy: 0, orders: 0, merges: 0, built: 0 };
  readonly board: RulesPlay;
  private readonly orders: TaskManager;
  private readonly rooms: CupRoomViewController;
  private readonly dialog: BuildRoomViewController;
  private turn = 0;

  constructor(stage: Stage) {
    const cup = PlayerManager.instance?.userData.cupData?.currentCupData;
    if (!cup) throw new Error('No cup is in play.');
    RoomConfigController.warmUp();
    this.rooms = stage.controller(CupRoomViewController);
    this.dialog = stage.controller(BuildRoomViewController);
    this.orders = Entry.getManager(TaskManager) ?? stage.entry.addManager(TaskManager);
    this.orders.initTasks();
    moduleChanged.emit(GameModule.Cup);
    this.board = new RulesPlay(stage, { data: cup.boardData, received: cup.unclaimedItemData });
    this.orders.onEnterTaskView(CUP);
  }

  /** Plays with this amount of energy until nothing is left to do. */
  visit(energy: number): void {
    const { board } = this;
    board.energy = energy;
    this.orders.getNextTasks(undefined, undefined, CUP);
    for (let steps = 0; steps < MAX_STEPS && this.step(); steps++);
    this.done.energy += energy - board.energy;
  }

  /** Removes items of these lines, as the game does when a cup is started again. */
  sellLines(lines: readonly string[]): void {
    const { board } = this;
    for (const grid of board.movableGrids) if (lines.includes(lineOf(idOf(grid)) ?? '')) board.sell(grid);
    board.received.clearLineItems(lines);
  }

  private step(): boolean {
    const idsOnBoard = this.board.movableGrids.map(idOf);
    // Stores that the player has discovered these items.
    for (const id of idsOnBoard) PlayerManager.instance?.userData.statisticData.addNewMergeItemId(id);
    const plan = planOrders(this.targetOrders, idsOnBoard);
    if (plan.ready) return this.handIn(plan.ready);
    return this.build() || this.merge(plan) || this.openGifts() || this.tap(plan) || this.sell(plan);
  }

  /**
   * The orders for which the bot works. When the room is complete, stars are useless, so only the last order remains.
   */
  private get targetOrders(): BaseTask[] {
    const orders = this.orders.getAllDoingTasks(CUP).filter((order) => order.canTake());
    const last = orders.filter(({ taskType }) => taskType === TaskType.CupLimitTask);
    return last.length && this.rooms.isRoomObjectAllBuilt ? last : orders;
  }

  private handIn(order: BaseTask): boolean {
    if (!handInFrom(this.board, order)) return false;
    this.done.orders++;
    return true;
  }

  private build(): boolean {
    const [next] = this.rooms.nextCanBuildRoomObjectIds();
    const row = next && RoomConfigController.roomObjectModelWithObjectId(GameModule.Cup, next);
    if (!row) return false;
    this.done.built++;
    return saveBuild(row, this.dialog.getNextBuildRewardItemId(), () => this.rooms.unlockRoomObject(row.id));
  }

  /**
   * Merges two items: frozen items first, then producers, then items that lead to what an order needs. Merges others
   * only if there are few empty cells or no energy.
   */
  private merge({ spare, unfilled }: OrderPlan): boolean {
    const { board } = this;
    const { movableGrids } = board;
    const highest = new Map<string | undefined, number>();
    for (const id of unfilled.flatMap(({ missing }) => missing))
      highest.set(lineOf(id), Math.max(highest.get(lineOf(id)) ?? 0, costOf(id)));
    const isTight = board.data.gameBoard.validGridCount < MIN_EMPTY_CELLS || board.energy < 1;
    let best: { readonly from: GameBoardGrid; readonly to: GameBoardGrid; readonly score: number } | undefined;
    for (const from of movableGrids) {
      const id = idOf(from);
      const isProducer = from.item instanceof ProduceItem;
      const loose = from.item?.itemConfig?.isCreator === ItemType.Merge ? (spare.get(id) ?? 0) : 2;
      const to = board.grids.find(
        (each) =>
          each !== from &&
          idOf(each) === id &&
          (each.item?.isFrozen || loose > 1) &&
          board.drag.predictDragResult(from, each) === DragResult.Merge,
      );
      if (!to || loose < 1) continue;
      const isLacking = (highest.get(lineOf(id)) ?? 0) > costOf(id);
      const score = to.item?.isFrozen ? 100 : isProducer ? 90 : isLacking ? 50 / costOf(id) : isTight ? 0.1 : 0;
      if (score > (best?.score ?? 0)) best = { from, to, score };
    }
    if (!best) return false;
    board.drop(best.from, best.to);
    this.done.merges++;
    return true;
  }

  /** Taps an item that gives a resource, or puts a received item onto the board. */
  private openGifts(): boolean {
    const { board } = this;
    const gift = board.movableGrids.find(({ item }) => item?.itemConfig?.isCreator === ItemType.Resource);
    if (gift && board.tap(gift) === TouchResult.Select) board.tap(gift);
    if (gift?.isEmpty) return true;
    return board.received.count > 0 && board.data.gameBoard.validGridCount > 2 && board.receive();
  }

  private tap({ unfilled }: OrderPlan): boolean {
    const { board } = this;
    if (board.energy < 1 || board.data.gameBoard.validGridCount < 1) return false;
    const producers = board.movableGrids.filter(({ item }) => item instanceof ProduceItem && item.canProduce);
    const given = ({ item }: GameBoardGrid) => lineOf(item?.itemConfig?.createData[0]?.split('_')[0]);
    const able = (ids: readonly string[]) =>
      ids.filter((id) => producers.some((producer) => given(producer) === lineOf(id)));
    const last = unfilled.find(({ order }) => order.taskType === TaskType.CupLimitTask);
    const others = unfilled
      .filter((unfilledOrder) => unfilledOrder !== last)
      .sort((a, b) => a.missingCost - b.missingCost);
    const isForLast = last && able(last.missing).length === last.missing.length && this.turn++ % 2;
    const [aim] = [...(isForLast ? [last] : []), ...others, ...(last ? [last] : [])].flatMap(({ missing }) =>
      able(missing),
    );
    const [producer] = producers
      .filter((each) => !aim || given(each) === lineOf(aim))
      .sort((a, b) => (b.item?.itemConfig?.lv ?? 0) - (a.item?.itemConfig?.lv ?? 0));
    const before = board.energy;
    // The first tap may only select the producer.
    for (let taps = 0; producer && taps < 2 && board.energy === before; taps++) board.tap(producer);
    return board.energy < before;
  }

  /** If the board is full and energy is left, sells an item that no order needs. */
  private sell({ spare }: OrderPlan): boolean {
    const { board } = this;
    if (board.energy < 1 || board.data.gameBoard.validGridCount > 0) return false;
    const [thing] = board.movableGrids
      .filter((each) => each.item?.itemConfig?.isCreator === ItemType.Merge && (spare.get(idOf(each)) ?? 0) > 0)
      .sort((a, b) => costOf(idOf(a)) - costOf(idOf(b)));
    if (thing) board.sell(thing);
    return thing !== undefined;
  }
}
