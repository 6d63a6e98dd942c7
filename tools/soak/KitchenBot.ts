/*
 * Plays a kitchen board in simulated time and records where an action makes items vanish or appear
 * without a cause. `act` picks an action, which looks for a suitable target in the current state
 * and returns false if it finds none. Otherwise it passes its work to `checked`, which compares
 * `owned` before and after and writes differences to `faults`. Actions reach the board through
 * simulated touches or direct calls to the controllers, then let frames pass with `wait` so that
 * the result is there for the second count. The kitchen must be open, because the `board` getter
 * throws without a view.
 */
import type { OpenEvent } from '#activity/testing/openEvent';
import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import { DragResult, ItemType } from '#board/items/ItemDefine';
import { ProduceItem } from '#board/items/ProduceItem';
import { getMenuOtherItemId } from '#board/items/recipes';
import type { BaseMachineData } from '#board/machines/BaseMachineData';
import { UnclaimedItemListViewController } from '#board/received/UnclaimedItemListViewController';
import type { GameBoardView } from '#board/screen/GameBoardView';
import type { Point } from '#engine/math';
import type { ChefController } from '#events/chef/ChefController';
import type { ChefData } from '#events/chef/ChefData';
import type { ChefBoardViewController } from '#events/chef/kitchen/ChefBoardViewController';
import type { GameBoardMachineLayer } from '#events/chef/kitchen/GameBoardMachineLayer';
import { BoardType } from '#framework/constants/BoardType';
import { EventName } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { decode, encode } from '#schema/codec';
import { UserChefDataSchema } from '#schema/pb';
import type { TaskManager } from '#tasks/TaskManager';
import { without } from './without';

const FRAMES_PER_SECOND = 10;
/** The item that a bubble leaves if it was not opened in time. */
const BURST_BUBBLE_ITEM = '1620086';
const REFILLED_ENERGY = 100;
const SKIP_MERGE_CHANCE = 0.75;

type Action = (this: KitchenBot) => Promise<boolean>;

/**
 * Plays the kitchen of the cooking contest, partly at random. Counts the items on the board, in the machines, and among
 * the received items. While a machine is working, its future dish counts instead of the ingredients.
 */
export class KitchenBot {
  /**
   * Differences are collected here instead of thrown, so a run continues after the first one.
   * `done` uses the same labels as keys, which shows how often an action took place.
   */
  readonly faults: string[] = [];
  readonly done: Record<string, number> = {};
  seconds = 0;

  constructor(
    private readonly event: OpenEvent<ChefController>,
    private readonly kitchen: ChefBoardViewController,
    private readonly orders: TaskManager,
    private readonly random: () => number,
  ) {}

  /**
   * Tries actions in order until one returns true, so at most one takes effect per call. If none
   * does, ten simulated seconds pass, which gives machines and producers time to change.
   */
  async act(): Promise<void> {
    const { resData } = this.event.save;
    if (resData.getResourceByType(ResourceType.ChefPower) < 1) {
      resData.setResourceByType(ResourceType.ChefPower, REFILLED_ENERGY);
    }
    // Draws one random number per rare action, whether or not an earlier one was chosen. Chosen
    // actions go before the usual ones, but can still return false and let the next have its turn.
    const rare = RARE_ACTIONS.filter(([, chance]) => this.random() < chance).map(([action]) => action);
    for (const action of [...rare, ...USUAL_ACTIONS]) if (await action.call(this)) return;
    await this.wait(10);
  }

  async wait(seconds: number): Promise<void> {
    const { stage } = this.event;
    // Clock and stage must advance together: the clock takes milliseconds (100 per frame), the
    // stage seconds (0.1). Parts of a frame round up: `wait(1.23)` gives the bound 12.3 and so
    // runs 13 frames.
    for (let frame = 0; frame < seconds * FRAMES_PER_SECOND; frame++) {
      stage.host.clock.forward(1000 / FRAMES_PER_SECOND);
      await stage.frames(1, 1 / FRAMES_PER_SECOND);
    }
    this.seconds += seconds;
  }

  /**
   * A free machine counts with the ingredients it holds, any other with its target item, so a dish
   * that gets ready during a wait changes nothing. A received entry with count 3 adds its id three
   * times.
   */
  get owned(): string[] {
    const { boardData, unclaimedItemData } = this.record;
    return [
      ...boardData.gameBoard.boardGrids.flatMap(({ item }) => item?.itemId ?? []),
      ...boardData.machineDatas.flatMap((each) =>
        each.isFree() ? each.items.flatMap(({ itemId }) => itemId ?? []) : each.targetItem,
      ),
      ...unclaimedItemData.datas.flatMap(({ itemId, count }) => Array<string>(count).fill(itemId)),
    ].sort();
  }

  /** Hands in an order that is ready. */
  async handIn(): Promise<boolean> {
    const order = this.orders.getAllDoingTasks(BoardType.CHEF).find((each) => each.checkTaskComplete());
    if (!order) return false;
    const goods = order.taskItems.map(({ goodId }) => goodId);
    // The goods may disappear, and the gains have no limit because an order can bring rewards. If
    // `completeTask` returns false, `checked` doesn't accept the loss of the goods either.
    return this.checked('order', goods, undefined, async () => {
      const begun = this.kitchen.taskView?.completeTask(order) ?? false;
      await this.wait(3);
      return begun;
    });
  }

  /** Puts an ingredient into a machine. Starts a recipe only if its second ingredient is on the board, too. */
  async cook(): Promise<boolean> {
    for (const machine of this.machines.filter((each) => each.isFree())) {
      const { freeItems } = this;
      const first = machine.firstItem?.itemId;
      // With an ingredient already inside, the item must fit as the second one. With an empty
      // machine, it must be accepted and have its partner among the free items.
      const grid = freeItems.find(({ item }) => {
        const id = item?.itemId ?? '';
        if (first) return machine.canItemPutIn(id) && machine.canPutSecondItemIn(id);
        const partner = machine.canItemPutIn(id) ? getMenuOtherItemId(id, machine.machineType) : undefined;
        return partner !== undefined && freeItems.some((other) => other.item?.itemId === partner);
      });
      if (!grid) continue;
      // The first ingredient only moves from the board into the machine, so nothing may change in
      // the count. The second starts the recipe: both ingredients leave the count and one dish
      // enters it.
      const consumed = first ? [first, grid.item?.itemId ?? ''] : [];
      const dish = first ? 1 : 0;
      return this.checked('cook', consumed, dish, () => this.drag(grid.center, this.centerOf(machine)));
    }
    return false;
  }

  async takeBack(): Promise<boolean> {
    // A machine that is free but not empty holds an ingredient and isn't cooking yet. Returning it
    // needs a free cell and leaves the count as it was.
    const machine = this.machines.find((each) => each.isFree() && !each.isEmpty);
    if (!machine || this.freeCells < 1) return false;
    return this.checked('take back', [], 0, async () => {
      const isBack = this.board.layers.machine?.returnIngredient(machine) ?? false;
      await this.wait(1);
      return isBack;
    });
  }

  async speedUp(): Promise<boolean> {
    const machine = this.machines.find((each) => each.isWorking());
    if (!machine) return false;
    return this.checked('speed up', [], 0, async () => {
      this.board.layers.machine?.speedUp(machine);
      // `speedUp` finishes the dish. The taps follow up to two seconds later, sometimes in the same second.
      await this.wait(this.random() * 2);
      // No frame passes between the two touches. The dish was already counted as the target item,
      // so if it came out twice, the limit of 0 gains would report it.
      this.board.onTouch(this.centerOf(machine));
      this.board.onTouch(this.centerOf(machine));
      await this.wait(1);
      return true;
    });
  }

  /** Merges two items. Mostly skips this while there are free cells. */
  async merge(): Promise<boolean> {
    // On a full board no random number is drawn and the merge is always tried, since it can free a
    // cell.
    if (this.freeCells > 0 && this.random() < SKIP_MERGE_CHANCE) return false;
    const grids = this.board.gameBoard.boardGrids;
    for (const from of this.shuffled(this.freeItems)) {
      // Searches all cells, not just the free items, so the drag rules alone decide what is a
      // valid target.
      const to = grids.find((each) => this.board.rules.drag.predictDragResult(from, each) === DragResult.Merge);
      const id = from.item?.itemId ?? '';
      if (to) return this.checked('merge', [id, id], undefined, () => this.drag(from.center, to.center));
    }
    return false;
  }

  async produce(): Promise<boolean> {
    const makers = this.freeItems.filter(({ item }) => item instanceof ProduceItem && item.canProduce);
    const [maker] = this.shuffled(makers);
    if (!maker || this.freeCells < 1) return false;
    return this.checked('produce', [], 1, () => this.tap(maker));
  }

  async useGift(): Promise<boolean> {
    const gift = this.freeItems.find(({ isResource }) => isResource);
    const id = gift?.item?.itemId ?? '';
    return gift !== undefined && this.checked('use', [id], 0, () => this.tap(gift));
  }

  async receive(): Promise<boolean> {
    const [first] = this.record.unclaimedItemData.datas;
    if (!first || this.freeCells < 1) return false;
    const list = Entry.getController(UnclaimedItemListViewController);
    return this.checked('receive', [], 0, async () => {
      const isTaken = list?.putOnBoard(first.itemId, { x: 100, y: 1100 }) ?? false;
      await this.wait(1);
      return isTaken;
    });
  }

  async sell(): Promise<boolean> {
    if (this.freeCells > 0) return false;
    // Sells only items of the plain merge kind, so producers stay on the board.
    const [grid] = this.shuffled(this.freeItems.filter(({ item }) => item?.itemConfig?.isCreator === ItemType.Merge));
    if (!grid?.item) return false;
    return this.checked('sell', [grid.item.itemId ?? ''], 0, async () => {
      this.board.saleItemWithProvider(grid);
      await this.wait(1);
      return true;
    });
  }

  /** Restarts the event from its stored data, as after a restart of the game. */
  async restart(): Promise<boolean> {
    return this.checked('restart', [], 0, async () => {
      const { record } = this;
      // Stores the record before `leave`, so changes made by leaving are not restored. Going
      // through the encoded form means that just what the schema carries survives, and the item
      // count must still match afterwards.
      const stored = encode(UserChefDataSchema, record.serialization());
      record.leave();
      await this.wait(this.random() * 40);
      record.deserialization(decode(UserChefDataSchema, stored));
      Entry.getManager(EventManager)?.dispatchEvent(EventName.USER_DATA_UPDATE);
      await this.wait(2);
      return true;
    });
  }

  async leaveAndReturn(): Promise<boolean> {
    return this.checked('leave', [], 0, async () => {
      this.kitchen.toMainBoard();
      // Stays away for 3 to 43 seconds, so machines may finish meanwhile. Nothing may use the
      // `board` getter until the view is shown again.
      await this.wait(3 + this.random() * 40);
      this.kitchen.showView();
      await this.wait(3);
      return true;
    });
  }

  private get record(): ChefData {
    const record = this.event.rules.userChefData;
    if (!record) throw new Error('The save has no record of the kitchen.');
    return record;
  }

  private get board(): GameBoardView {
    const board = this.kitchen.gameBoardView;
    if (!board) throw new Error('The kitchen is not open.');
    return board;
  }

  private get machines(): readonly BaseMachineData[] {
    return this.record.boardData.machineDatas;
  }

  /** Board cells with an item that can be moved. */
  private get freeItems(): GameBoardGrid[] {
    return this.board.gameBoard.boardGrids.filter(
      ({ item, isItemValid, isMachine }) => isItemValid && !item?.isFrozen && !isMachine,
    );
  }

  private get freeCells(): number {
    return this.board.gameBoard.validGridCount;
  }

  private centerOf({ machineType }: BaseMachineData): Point {
    const layer = this.board.layers.machine as GameBoardMachineLayer;
    const view = layer.machineWithType(machineType);
    if (!view) throw new Error('The kitchen does not show the machine.');
    // A point on the machine, above its ingredients.
    return { x: view.rect.center.x, y: view.rect.center.y + view.rect.height / 4 };
  }

  /**
   * Draws one number per element and sorts by it, leaving the given list unchanged. For a, b, c
   * with the draws 0.7, 0.2, 0.5 the result is b, c, a. The same sequence from `random` gives the
   * same order.
   */
  private shuffled<T>(list: readonly T[]): T[] {
    return list
      .map((each) => [this.random(), each] as const)
      .sort(([a], [b]) => a - b)
      .map(([, each]) => each);
  }

  private async tap(grid: GameBoardGrid): Promise<boolean> {
    const { item } = grid;
    // The first touch selects the cell and is left out if it is selected already. The second one
    // triggers the item.
    if (!grid.equalTo(this.board.selectBoardGrid)) this.board.onTouch(grid.center);
    await this.wait(0.2);
    // If the item changed after the first touch, another touch would hit whatever is in the cell
    // now.
    if (grid.item !== item) return true;
    this.board.onTouch(grid.center);
    await this.wait(0.5);
    return true;
  }

  private async drag(from: Point, to: Point): Promise<boolean> {
    this.board.onDragStart(from);
    await this.wait(0.1);
    this.board.onDragMove(from, to);
    this.board.onDragEnd(from, to);
    // Gives the board seven frames to finish the drop before `checked` counts again. The result is
    // true even if the board refused the drop.
    await this.wait(0.7);
    return true;
  }

  /**
   * Runs an action, and checks that no items are lost or doubled. The action may remove the items in `consumed`, and
   * add up to `maxGains` items, or any number if `maxGains` is undefined. Items from burst bubbles don't count.
   */
  private async checked(
    what: string,
    consumed: readonly string[],
    maxGains: number | undefined,
    run: () => Promise<boolean>,
  ): Promise<boolean> {
    const before = this.owned;
    const happened = await run();
    const after = this.owned;
    // `consumed` permits losses but doesn't demand them. A merge of two a into one b loses a, a,
    // which are both permitted, and gains b. If the action returned false, any loss is a fault.
    const lost = without(without(before, after), happened ? consumed : []);
    const gained = without(after, before).filter((id) => id !== BURST_BUBBLE_ITEM);
    if (lost.length) this.faults.push(`${what}: lost ${lost}`);
    if (gained.length > (maxGains ?? Number.POSITIVE_INFINITY)) this.faults.push(`${what}: doubled ${gained}`);
    if (happened) this.done[what] = (this.done[what] ?? 0) + 1;
    return happened;
  }
}

/**
 * The tables hold unbound methods, so `act` has to supply the bot with `call`. They must stand
 * below the class, which can't be read before its declaration has run.
 */
const { prototype: bot } = KitchenBot;
/**
 * The chances are independent, so about one call of `act` in ten draws at least one of these.
 */
const RARE_ACTIONS: readonly (readonly [Action, chance: number])[] = [
  [bot.restart, 0.01],
  [bot.leaveAndReturn, 0.01],
  [bot.takeBack, 0.04],
  [bot.speedUp, 0.04],
];
/**
 * The order is the priority. `sell` comes last, so an item is given up only if the board is full
 * and no other action worked.
 */
const USUAL_ACTIONS: readonly Action[] = [
  bot.handIn,
  bot.receive,
  bot.cook,
  bot.useGift,
  bot.merge,
  bot.produce,
  bot.sell,
];
