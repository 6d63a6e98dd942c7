import type { EventPlayContext } from '#activity/testing/EventPlayContext';
import type { ChefBoardData } from '#board/data/ChefBoardData';
import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import { DragResult, ItemType, type MachineType, TouchResult } from '#board/items/ItemDefine';
import { newItem } from '#board/items/newItem';
import { ProduceItem } from '#board/items/ProduceItem';
import { getMaterialItemIds, getModelOnMenuById, isItemOnMenu } from '#board/items/recipes';
import type { BaseMachineData } from '#board/machines/BaseMachineData';
import { BoardPlay, type PlayedBoard } from '#board/testing/BoardPlay';
import { ChefMergeItemModel } from '#config/generated/models';
import { PlayerManager } from '#data/PlayerManager';
import { BoardType } from '#framework/constants/BoardType';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { acceptNewOrders, KINDS_OFFERED_AT_OPENING } from '#tasks/bar/newOrders';
import { TIMED_KINDS } from '#tasks/bar/timedOrders';
import type { BaseTask } from '#tasks/orders/BaseTask';
import type { TaskManager } from '#tasks/TaskManager';
import { handInFrom } from '#tasks/testing/handInFrom';

/** Seconds of game time that the bot needs for each action. */
const ACTION_SECONDS = { tap: 1, merge: 2, cook: 4, order: 5, take: 2 } as const;
/** Chance that the bot works for the largest order next, after it has handed in an order. */
const LARGE_ORDER_CHANCE = 0.25;
/** With fewer empty cells, the bot may sell items that no order needs. */
const MIN_EMPTY_CELLS = 5;

const rowOf = (id: string | undefined) => ChefMergeItemModel.getModelById(id ?? '');
const kindOf = ({ item }: GameBoardGrid) => item?.itemConfig?.isCreator;

/** A bot that plays the kitchen by the game's rules. It cooks the dishes that orders need. */
export class KitchenBot extends BoardPlay<ChefBoardData> {
  private prefersLargeOrders = false;

  constructor(
    kitchen: PlayedBoard<ChefBoardData>,
    private readonly orders: TaskManager,
    private readonly run: EventPlayContext,
  ) {
    super(kitchen);
  }

  /** Plays for this many seconds of game time, or until nothing is left to do. */
  async visit(seconds: number): Promise<void> {
    acceptNewOrders(this.orders, BoardType.CHEF, KINDS_OFFERED_AT_OPENING);
    for (let left = seconds; left > 0; ) {
      const time = this.step();
      this.check('cooking');
      if (!time) return;
      left -= time;
      await this.run.wait(time);
    }
  }

  /**
   * Does the next action, if one is possible. Returns the seconds until the next step, or 0 if nothing is left to do.
   */
  private step(): number {
    const plan = this.plan();
    if (this.takeDish()) return ACTION_SECONDS.take;
    if (plan.ready && this.handIn(plan.ready)) return ACTION_SECONDS.order;
    if (this.data.gameBoard.validGridCount > 2 && this.receive()) return ACTION_SECONDS.take;
    if (this.useGift()) return ACTION_SECONDS.tap;
    if (plan.dishes.some((dish) => this.cook(dish))) return ACTION_SECONDS.cook;
    if (this.mergeFor(plan)) return ACTION_SECONDS.merge;
    if (this.tapFor(plan)) return ACTION_SECONDS.tap;
    if (this.mergeFor(plan, true)) return ACTION_SECONDS.merge;
    if (this.sellSpareItem(plan)) return ACTION_SECONDS.take;
    return this.machines.some((machine) => machine.isWorking()) ? 10 : 0;
  }

  /** Also marks the items as discovered, because new orders depend on the discovered items. */
  protected override addExpected(...ids: readonly (string | undefined)[]): void {
    super.addExpected(...ids);
    for (const id of ids) discover(id);
  }

  /** Also counts the items and dishes in the machines. */
  protected override getOwnedItemIds(): string[] {
    const inside = this.machines.flatMap((machine) =>
      machine.isFree() ? machine.items.flatMap(({ itemId }) => itemId ?? []) : machine.targetItem,
    );
    return [...super.getOwnedItemIds(), ...inside];
  }

  private get machines(): readonly BaseMachineData[] {
    return this.data.machineDatas;
  }

  private get power(): number {
    return PlayerManager.instance?.userResData.getResourceByType(ResourceType.ChefPower) ?? 0;
  }

  /**
   * Finds an order that the bot can hand in, and the items that the other open orders still need. Small and timed
   * orders come first, or large ones if `prefersLargeOrders` is true.
   */
  private plan() {
    const { prefersLargeOrders } = this;
    const worth = (order: BaseTask) => {
      const whole = order.taskItems.reduce((sum, { goodId }) => sum + worthOf(goodId), 0);
      return prefersLargeOrders ? -whole : TIMED_KINDS.includes(order.taskType) ? 0 : whole;
    };
    const spare = new Map<string, number>();
    for (const { item } of this.movableGrids) spare.set(item?.itemId ?? '', (spare.get(item?.itemId ?? '') ?? 0) + 1);
    for (const machine of this.machines) {
      if (!machine.isFree()) spare.set(machine.targetItem, (spare.get(machine.targetItem) ?? 0) + 1);
    }
    const take = (id: string): boolean => {
      const left = spare.get(id) ?? 0;
      spare.set(id, Math.max(0, left - 1));
      return left > 0;
    };
    let ready: BaseTask | undefined;
    const dishes: string[] = [];
    const things: string[] = [];
    const open = this.orders.getAllDoingTasks(BoardType.CHEF).filter((order) => order.isUnlocked(BoardType.CHEF));
    for (const order of open.sort((a, b) => worth(a) - worth(b))) {
      const missing = order.taskItems.map(({ goodId }) => goodId).filter((id) => !take(id));
      if (!missing.length) ready ??= order;
      for (const id of missing) {
        if (!isItemOnMenu(id)) things.push(id);
        else {
          dishes.push(id);
          things.push(...getMaterialItemIds(id).filter((part) => !take(part)));
        }
      }
    }
    return { ready, dishes, things, spare };
  }

  private takeDish(): boolean {
    for (const machine of this.machines) {
      machine.checkWorkDone();
      const dish = machine.isWorkDone() ? newItem(machine.targetItem) : undefined;
      if (!dish || !this.puts.putItemFromPosition(dish, { x: 300, y: 0 }).isSuccess) continue;
      discover(machine.takeTargetItem());
      return true;
    }
    return false;
  }

  private cook(dish: string): boolean {
    const recipe = getModelOnMenuById(dish)?.[0];
    const machine = recipe && this.data.getMachineData(recipe.cookTool as MachineType);
    if (!machine?.isFree() || !machine.isEmpty) return false;
    const { movableGrids } = this;
    const parts = getMaterialItemIds(dish).map((id) => movableGrids.find(({ item }) => item?.itemId === id));
    const [first, second] = parts;
    if (!first?.item || !second?.item) return false;
    for (const grid of [first, second]) {
      const { item } = grid;
      grid.clearItem();
      if (item) machine.putItem(item);
      this.removeExpected(item?.itemId);
    }
    super.addExpected(machine.targetItem);
    return true;
  }

  private handIn(order: BaseTask): boolean {
    if (!handInFrom(this, order)) return false;
    this.prefersLargeOrders = Math.random() < LARGE_ORDER_CHANCE;
    return true;
  }

  private useGift(): boolean {
    const gift = this.movableGrids.find((grid) => grid.isResource);
    return gift !== undefined && this.use(gift);
  }

  /** Taps an item. Returns true if this has changed the energy of the kitchen or the number of items. */
  private use(grid: GameBoardGrid): boolean {
    const { power } = this;
    const count = this.getOwnedItemIds().length;
    if (this.tap(grid) === TouchResult.Select) this.tap(grid);
    return this.power !== power || this.getOwnedItemIds().length !== count;
  }

  /**
   * Merges two suitable items. Returns false if there are none. If `all` is true, also merges items that do not help
   * with an order.
   */
  private mergeFor({ things, spare }: ReturnType<KitchenBot['plan']>, all = false): boolean {
    const { movableGrids } = this;
    const isNeeded = (row = rowOf(undefined)) =>
      things.some((id) => rowOf(id)?.ownchain === row?.ownchain && (rowOf(id)?.lv ?? 0) > (row?.lv ?? 0));
    const isTight = this.data.gameBoard.validGridCount < MIN_EMPTY_CELLS;
    for (const from of movableGrids) {
      const { itemId = '' } = from.item ?? {};
      const isProducer = from.item instanceof ProduceItem;
      const left = isProducer ? 2 : (spare.get(itemId) ?? 0);
      const twin = this.grids.find((to) => to !== from && this.drag.predictDragResult(from, to) === DragResult.Merge);
      if (!twin || left < (twin.item?.isFrozen ? 1 : 2)) continue;
      if (!isProducer && !twin.item?.isFrozen && !isNeeded(rowOf(itemId)) && !isTight && !all) continue;
      this.drop(from, twin);
      return true;
    }
    return false;
  }

  private tapFor({ things }: ReturnType<KitchenBot['plan']>): boolean {
    if (this.data.gameBoard.validGridCount < 2) return false;
    const producers = this.movableGrids.filter(
      ({ item }) => item instanceof ProduceItem && item.canProduce && this.power >= (item.itemConfig?.energyUse ?? 0),
    );
    const gives = ({ item }: GameBoardGrid, line: string | undefined) =>
      item?.itemConfig?.createData.some((drop) => rowOf(drop.split('_')[0])?.ownchain === line);
    for (const id of things) {
      const producer = producers.find((each) => gives(each, rowOf(id)?.ownchain));
      if (producer) return this.use(producer);
    }
    const [any] = producers;
    return any !== undefined && this.data.gameBoard.validGridCount > MIN_EMPTY_CELLS && this.use(any);
  }

  /** If there are few empty cells, sells an item that no order needs. */
  private sellSpareItem({ spare }: ReturnType<KitchenBot['plan']>): boolean {
    if (this.data.gameBoard.validGridCount >= MIN_EMPTY_CELLS) return false;
    const plain = this.movableGrids.filter((grid) => kindOf(grid) === ItemType.Merge);
    const [least] = plain
      .filter(({ item }) => (spare.get(item?.itemId ?? '') ?? 0) > 0)
      .sort((a, b) => worthOf(a.item?.itemId) - worthOf(b.item?.itemId));
    if (least) this.sell(least);
    return least !== undefined;
  }
}

const discover = (id = '') => PlayerManager.instance?.userData.statisticData.addNewMergeItemId(id);

/** Returns how many items of level 1 are needed to make this item. */
function worthOf(id: string | undefined): number {
  const materials = id ? getMaterialItemIds(id) : [];
  if (materials.length) return materials.reduce((sum, each) => sum + worthOf(each), 0);
  return 2 ** ((rowOf(id)?.lv ?? 1) - 1);
}
