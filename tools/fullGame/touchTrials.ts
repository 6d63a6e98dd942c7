import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import { ItemType } from '#board/items/ItemDefine';
import { ItemFactory } from '#board/items/ItemFactory';
import { BoardController } from '#board/registry/BoardController';
import type { GameBoardView } from '#board/screen/GameBoardView';
import { ShopType } from '#data/enums/ShopType';
import { PlayerManager } from '#data/PlayerManager';
import { Button } from '#engine/components/Button';
import { Label } from '#engine/components/Label';
import { ScrollView } from '#engine/components/ScrollView';
import { engine } from '#engine/Engine';
import type { Point } from '#engine/math';
import type { Node } from '#engine/Node';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { randomElement } from '#framework/utils/lists';
import { PriceButton } from '#framework/widgets/PriceButton';
import { TaskView } from '#tasks/bar/TaskView';
import type { BaseTask } from '#tasks/orders/BaseTask';
import { type ImpreciseFinger, pointNear, randomBetween } from './ImpreciseFinger';
import { buttonOf } from './InventoryCheck';
import type { WindowOpener } from './WindowOpener';

/** How the game has understood a touch. undefined if the touch was not possible. */
type Result = 'heard' | 'lost' | 'misunderstood' | undefined;
export type ResultCounts = Readonly<Record<'heard' | 'lost' | 'misunderstood', number>>;
export type TouchTrials = Readonly<Record<string, () => Promise<Result>>>;

const BOARD_TAB: Point = { x: 412, y: 84 };
const HOME_BUTTON: Point = { x: 54, y: 57 };
const STORE_LIST: Point = { x: 375, y: 650 };
/** Buttons in the room that open a window. */
const WINDOW_BUTTON = /\/status_bar_view\/.*(_layer|\/store)$|\/activity_btn$|\/(vip|ad)Button$/;
/** Seconds until the player reacts, until a page has changed, and until the cells of the order bar have moved. */
const [REACTION_SECONDS, PAGE_CHANGE_SECONDS, ORDER_SLIDE_SECONDS] = [0.25, 3, 0.6];
/** Design units per second. A list below this speed seems to stand still. */
const MAX_STILL_SPEED = 150;
const CURRENCIES = [ResourceType.Diamond, ResourceType.Coin];
const START_AMOUNT = 100_000;
const TAP_COUNT = 5;
/** Distance from the center of a button to the tapped point near its edge, as a share of the button's height. */
const EDGE_OFFSET = 0.45;
const STORE_TIMEOUT_SECONDS = 60;
/**
 * Average number of tries that a trial may need for one result. Some tries give no result, because the touch is not
 * possible.
 */
const MAX_TRIES_PER_RESULT = 10;

/**
 * Repeats each trial until it has given `times` results. Returns how often each result occurred, by the name of the
 * trial.
 */
export async function countTrials(trials: TouchTrials, times: number): Promise<Record<string, ResultCounts>> {
  const all: Record<string, ResultCounts> = {};
  for (const [what, run] of Object.entries(trials)) {
    const counts = { heard: 0, lost: 0, misunderstood: 0 };
    for (let tries = 0; counts.heard + counts.lost + counts.misunderstood < times; tries++) {
      if (tries > times * MAX_TRIES_PER_RESULT) throw new Error(`The trial "${what}" was possible in too few tries.`);
      const result = await run();
      if (result) counts[result]++;
    }
    all[what] = counts;
  }
  return all;
}

/**
 * Returns trials for several pages. Each trial touches something, and returns how the game has understood the touch.
 */
export function createTouchTrials(finger: ImpreciseFinger, windows: WindowOpener): TouchTrials {
  /** Index of the last tested button among the buttons that open a window. Each try tests the next button. */
  let openerIndex = 0;

  async function goHome(): Promise<void> {
    await windows.close();
    if (!boardInFront()) return;
    await finger.tap(HOME_BUTTON);
    await finger.wait(PAGE_CHANGE_SECONDS);
  }

  async function goToBoard(): Promise<GameBoardView> {
    await windows.close();
    if (!boardInFront()) {
      await finger.tap(BOARD_TAB);
      await finger.wait(PAGE_CHANGE_SECONDS);
    }
    return boardInFront() ?? failMissing('the board');
  }

  async function goToStore(): Promise<ScrollView> {
    await windows.close();
    for (const purse of CURRENCIES) PlayerManager.instance?.userResData.setResourceByType(purse, START_AMOUNT);
    Entry.getController('StoreViewController')?.showView({ type: ShopType.Treasure });
    // In a browser page, the files of the store must be loaded first.
    for (let waited = 0; waited < STORE_TIMEOUT_SECONDS; waited++) {
      await finger.wait(1);
      const lists = engine.root.getComponentsInChildren(ScrollView);
      const shelves = lists.find(({ node }) => node.name === 'store_box' && node.activeInHierarchy);
      if (!shelves) continue;
      await finger.wait(1);
      return shelves;
    }
    return failMissing('the store');
  }

  async function missThenTap(): Promise<Result> {
    const button = randomElement(visibleButtons());
    if (!button) return undefined;
    const { miss, hit } = finger.aimBeside(button);
    if (!isOnScreen(miss) || buttonAt(miss) || buttonAt(hit) !== button) return undefined;
    let isThere = true;
    const pressed = await finger.recordClicks(async () => {
      await finger.tap(miss);
      await finger.wait(randomBetween(0.05, 0.35));
      // The first tap may have opened a window above the button.
      isThere = buttonAt(hit) === button;
      if (isThere) await finger.tap(hit);
    }, button);
    await finger.wait(0.7);
    if (!isThere) return undefined;
    return pressed.includes(button) ? 'heard' : 'lost';
  }

  async function flick(list: ScrollView): Promise<void> {
    const isNearEnd = list.offset.y > list.maxOffset.y / 2;
    await finger.flick(STORE_LIST, randomBetween(60, 200) * (isNearEnd ? -1 : 1));
  }

  return {
    async 'corrects a near miss in the room'() {
      await goHome();
      return missThenTap();
    },

    async 'corrects a near miss on the board'() {
      await goToBoard();
      return missThenTap();
    },

    async 'slips on an item'() {
      const board = await goToBoard();
      const cells = board.gameBoard.boardGrids.filter(isPlainItem);
      const before = cells.map(({ item }) => item);
      const cell =
        randomElement(cells.filter((grid) => grid !== board.selection.grid)) ?? failMissing('an item on the board');
      const { x, y } = board.toWorld(cell.center);
      await finger.slip({ x: x + randomBetween(-42, 42), y: y + randomBetween(-42, 42) });
      await finger.wait(0.7);
      if (cells.some(({ item }, i) => item !== before[i])) return 'misunderstood';
      return board.selection.grid === cell ? 'heard' : 'lost';
    },

    async 'taps on a producer while hints come and go'() {
      const board = await goToBoard();
      const producer = board.gameBoard.boardGrids.find(
        ({ item }) => item?.itemConfig?.isCreator === ItemType.TapProduce,
      );
      if (!producer) return failMissing('a producer');
      board.selection.select(producer);
      await finger.wait(randomBetween(0.3, 6));
      const place = board.toWorld(producer.center);
      // An automatic window may cover the producer.
      if (!board.boundNode.parent?.isAncestorOf(engine.touches.targetNodeAt(place) ?? engine.root)) return undefined;
      const heard = await recordCalls(board.productions, 'produce', async () => {
        for (let tap = 0; tap < TAP_COUNT; tap++) {
          await finger.tap(pointNear(place, 0, 25));
          await finger.wait(randomBetween(0.05, 0.3));
        }
      });
      return resultOf(heard.length, TAP_COUNT);
    },

    async 'hands in an order while others move'() {
      const board = await goToBoard();
      const bar = TaskView.instantiate ?? failMissing('the order bar');
      const makeReady = hideItemsOf(board, randomElement(readyOrders(bar)));
      await finger.wait(ORDER_SLIDE_SECONDS + 1);
      const since = randomBetween(0, 1);
      // Players don't aim at an order that moves. So the finger aims before the orders start to move, or after they
      // have stopped.
      let aim = since < 2 * REACTION_SECONDS ? chooseReadyOrder(bar) : undefined;
      makeReady();
      await finger.wait(since);
      if (since >= 2 * REACTION_SECONDS) {
        await finger.wait(Math.max(0, ORDER_SLIDE_SECONDS - since));
        aim = chooseReadyOrder(bar);
        await finger.wait(REACTION_SECONDS);
      }
      if (!aim) return undefined;
      const { order, place } = aim;
      const heard = await recordCalls(bar, 'completeTask', () => finger.tap(place));
      return heard.every((each) => each === order) ? resultOf(heard.length, 1) : 'misunderstood';
    },

    async 'hands in an order that has just become ready'() {
      const board = await goToBoard();
      const bar = TaskView.instantiate ?? failMissing('the order bar');
      await finger.wait(ORDER_SLIDE_SECONDS);
      // The player aims at an order that is not ready yet, and taps just after it has become ready.
      const { order, place } =
        randomElement(visibleOrders(bar).filter((each) => !bar.cellOf(each.order)?.isReady)) ?? {};
      if (!order || !place) return undefined;
      const takeBack = addOrderItems(board, order);
      await finger.wait(randomBetween(0, 0.6));
      // An automatic window may cover the order bar now.
      const isInFront = isOnBar(bar, place);
      const heard = await recordCalls(bar, 'completeTask', () => finger.tap(place));
      takeBack();
      if (!isInFront) return undefined;
      return heard.every((each) => each === order) ? resultOf(heard.length, 1) : 'misunderstood';
    },

    async 'flicks through the store, and taps on a price'() {
      const list = await goToStore();
      await flick(list);
      while (speedOf(list) > MAX_STILL_SPEED) await finger.wait(0.03);
      await finger.wait(randomBetween(0, 0.4));
      const price = randomElement(visiblePriceButtons())?.node;
      if (!price) return undefined;
      const pressed = await finger.recordClicks(() => finger.tap(price.worldPosition), price);
      return resultOf(pressed.length, 1);
    },

    async 'stops the store with a tap'() {
      const list = await goToStore();
      await flick(list);
      await finger.wait(randomBetween(0.02, 0.1));
      const price = randomElement(visiblePriceButtons())?.node;
      if (!price || speedOf(list) < 2 * MAX_STILL_SPEED) return undefined;
      const pressed = await finger.recordClicks(() => finger.tap(price.worldPosition), price);
      return pressed.length ? 'misunderstood' : 'heard';
    },

    async 'taps twice on a price'() {
      await goToStore();
      const offer = randomElement(visiblePriceButtons().filter((each) => priceOf(each) > 0));
      if (!offer) return undefined;
      const [price, before] = [priceOf(offer), money()];
      const pressed = await finger.recordClicks(() => finger.tapTwice(offer.node.worldPosition));
      // The player pays the price once, or nothing if the taps led to no purchase. Any other amount is a fault.
      return [0, price].includes(before - money()) ? resultOf(pressed.length, 1) : 'misunderstood';
    },

    async 'taps twice on a button that opens a window'() {
      await goHome();
      const opener = randomElement(visibleButtons().filter(({ path }) => WINDOW_BUTTON.test(path)));
      if (!opener) return undefined;
      const pressed = await finger.recordClicks(async () => {
        await finger.tapTwice(opener.worldBounds.center);
        await finger.wait(1);
      });
      if (!pressed.length) return 'lost';
      return pressed.every((each) => each === opener) ? 'heard' : 'misunderstood';
    },

    async 'taps many times at the edge of a button that opens a window'() {
      await goHome();
      const openers = visibleButtons().filter(({ path }) => WINDOW_BUTTON.test(path));
      const opener = openers[++openerIndex % openers.length];
      if (!opener) return undefined;
      const { center, height } = opener.worldBounds;
      const edge = { x: center.x, y: center.y + EDGE_OFFSET * height };
      if (buttonAt(edge) !== opener) return undefined;
      const pressed = await finger.recordClicks(async () => {
        for (let tap = 0; tap < 2 * TAP_COUNT; tap++) {
          await finger.tap(edge);
          await finger.wait(randomBetween(0.05, 0.3));
        }
        await finger.wait(1);
      });
      if (!pressed.includes(opener)) return 'lost';
      return pressed.some((each) => each.getComponent(PriceButton)) ? 'misunderstood' : 'heard';
    },
  };
}

const resultOf = (heard: number, meant: number): Result =>
  heard === meant ? 'heard' : heard < meant ? 'lost' : 'misunderstood';

function failMissing(what: string): never {
  throw new Error(`The trial needs ${what} on the screen.`);
}

export function boardInFront(): GameBoardView | undefined {
  const board = BoardController.getCurBoard();
  return board?.isActive() ? board : undefined;
}

const isPlainItem = ({ isItemValid, item }: GameBoardGrid): boolean =>
  isItemValid && !item?.isFrozen && item?.itemConfig?.isCreator === ItemType.Merge;

const buttonAt = (place: Point): Node | undefined => buttonOf(engine.touches.targetNodeAt(place) ?? engine.root);

function isOnScreen({ x, y }: Point): boolean {
  const { width, height } = engine.screen.visibleSize;
  return x > 0 && x < width && y > 0 && y < height;
}

function isTouchable(button: Node): boolean {
  const { center } = button.worldBounds;
  return button.activeInHierarchy && isOnScreen(center) && buttonAt(center) === button;
}

const visibleButtons = (): Node[] =>
  engine.root
    .getComponentsInChildren(Button)
    .flatMap(({ interactable, node }) => (interactable && isTouchable(node) ? node : []));

const visiblePriceButtons = (): PriceButton[] =>
  engine.root
    .getComponentsInChildren(PriceButton)
    .filter(({ interactable, node }) => interactable && isTouchable(node));

/** Returns the price in diamonds or coins, or 0 if the goods have another price. */
function priceOf({ node, subsets }: PriceButton): number {
  const labels = [node, ...subsets].flatMap((each) => each?.getComponentsInChildren(Label) ?? []);
  return Number(labels.find((label) => label.node.activeInHierarchy && /^\d+$/.test(label.text))?.text ?? 0);
}

const money = (): number =>
  CURRENCIES.reduce((sum, purse) => sum + (PlayerManager.instance?.userResData.getResourceByType(purse) ?? 0), 0);

const speedOf = ({ speed }: ScrollView): number => Math.hypot(speed.x, speed.y);

const ordersOf = (bar: TaskView): BaseTask[] => Entry.getManager('TaskManager')?.getAllDoingTasks(bar.boardType) ?? [];

export const readyOrders = (bar: TaskView): BaseTask[] => ordersOf(bar).filter((order) => bar.cellOf(order)?.isReady);

/** Returns a random order that can be handed in, and the position of its button. */
function chooseReadyOrder(bar: TaskView): { readonly order: BaseTask; readonly place: Point } | undefined {
  const aims = readyOrders(bar).flatMap((order) => {
    const button = bar.cellOf(order)?.completeBtn?.button;
    return button && isTouchable(button) ? { order, place: button.worldBounds.center } : [];
  });
  return randomElement(aims);
}

/** Returns the orders on the visible part of the order bar, and the positions where their buttons are or will be. */
const visibleOrders = (bar: TaskView): { readonly order: BaseTask; readonly place: Point }[] =>
  ordersOf(bar).flatMap((order) => {
    const place = bar.cellOf(order)?.completeBtn?.button?.worldBounds.center;
    return place && isOnBar(bar, place) && isOnScreen(place) ? { order, place } : [];
  });

const isOnBar = (bar: TaskView, place: Point): boolean =>
  bar.boundNode.isAncestorOf(engine.touches.targetNodeAt(place) ?? engine.root);

/** Puts the items of an order on free board cells. Returns a function that removes them. */
function addOrderItems(board: GameBoardView, { taskItems }: BaseTask): () => void {
  const grids = board.gameBoard.boardGrids.filter(({ isEmpty }) => isEmpty).slice(0, taskItems.length);
  for (const [i, grid] of grids.entries()) grid.item = ItemFactory.createItem(taskItems[i]?.goodId ?? '');
  board.orders.refreshTasks();
  return () => {
    for (const grid of grids) grid.clearItem();
    board.orders.refreshTasks();
  };
}

/** Clears all board cells with items of this order. Returns a function that puts the items back. */
export function hideItemsOf(board: GameBoardView, order: BaseTask | undefined): () => void {
  const wanted = order?.taskItems.map(({ goodId }) => goodId) ?? [];
  const grids = board.gameBoard.boardGrids.filter(({ item }) => wanted.includes(item?.itemId ?? ''));
  const items = grids.map(({ item }) => item);
  for (const { vector } of grids) board.orders.clearItemAtVector(vector);
  return () => {
    for (const [i, grid] of grids.entries()) grid.item = items[i];
    board.refreshGridItems(...grids.map(({ vector }) => vector));
    board.orders.refreshTasks();
  };
}

/** Replaces a method of `owner` during `run`. Returns the first argument of each call. */
async function recordCalls<T extends object>(
  owner: T,
  method: keyof T & string,
  run: () => Promise<unknown>,
): Promise<unknown[]> {
  const calls: unknown[] = [];
  Reflect.set(owner, method, (argument: unknown) => calls.push(argument));
  try {
    await run();
    return calls;
  } finally {
    Reflect.deleteProperty(owner, method);
  }
}
