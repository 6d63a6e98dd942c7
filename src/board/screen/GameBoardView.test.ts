/*
 * Plays on a board in a headless screen by sending touches, then checks the items, the save, the
 * tips and the pictures. `open()` starts a game with the given cells and stores it in `game`,
 * which the other helpers read, so each test has to call it first. `drag()` sends a whole gesture
 * without letting time pass, while `tap()` waits half a second afterwards. Tests can therefore
 * check the data directly after a drag, and the pictures once the animations have run. Cells are
 * written as "x,y", counted from 0.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import '#board/rules/allRules';
import { RewardType } from '#common/rewards/FunctionsUtils';
import { type MergeItemModel, SelectedChestModel, ToolItemRuleModel } from '#config/generated/models';
import { TaskDetailType } from '#data/enums/TaskDetailType';
import { unsentPlay } from '#data/sync/unsentPlay';
import { fillTable } from '#data/testing/testTables';
import { engine } from '#engine/Engine';
import type { Point } from '#engine/math';
import { node } from '#engine/prefab/builder';
import { BaseController } from '#framework/classes/BaseController';
import { BaseManager } from '#framework/classes/BaseManager';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { blockInput } from '#framework/views/blockInput';
import { TipsManager } from '#framework/views/TipsManager';
import { BoardScreen } from '#hosts/headless/BoardScreen';
import { itemProduced, itemsMerged, reasonToStayOnBoard } from '../boardMoments';
import '../chest/CustomBoxView';
import { CustomBoxViewController } from '../chest/CustomBoxViewController';
import { UserBoardDataModel } from '../data/UserBoardDataModel';
import { ItemState, ItemType, PropItemType, ToolItemType } from '../items/ItemDefine';
import { ItemHelper } from '../items/ItemHelper';
import { newItem } from '../items/newItem';
import { ProduceItem } from '../items/ProduceItem';
import { BoardFuncHelper } from '../registry/BoardFuncHelper';
import { ToolItemController } from '../rules/props/ToolItemController';
import { JuicerAnimation } from '../view/effects/JuicerAnimation';
import { BoardViewController } from './BoardViewController';
import type { GameBoardView } from './GameBoardView';

const [WHEAT, COOKIE, TEA, GRAND, GRANDER, STAR] = ['1', '2', '3', '7', '8', '10225'] as const;
const [FLOUR, DOUGH] = ['5', '6'] as const;
const [BASKET, BOOSTER] = ['11', '22'] as const;
const [CHEST, CARDS, JUICER, BOX] = ['10249', '33', '44', '55'] as const;
/**
 * Shared by the basket and the locked box. The basket gives two items and then has to wait, and
 * its only possible product is `WHEAT`, so the tests can predict each result.
 */
const producer = { outPut: 2, storeNum: 1, cdTime: 3600, mergeState: 2, createData: [`${WHEAT}_10_0`] };
/**
 * Two chains can merge: `WHEAT` to `COOKIE`, and `FLOUR` through `DOUGH` and `GRAND` to `GRANDER`.
 * `TEA` has no merge target, so it can fill a board without offering merges.
 */
const rows: readonly Partial<MergeItemModel>[] = [
  { id: WHEAT, lv: 1, mergeTarget: COOKIE, sellPrice: 0 },
  { id: COOKIE, lv: 2, sellPrice: 3 },
  { id: TEA, lv: 1 },
  { id: FLOUR, lv: 1, mergeTarget: DOUGH },
  { id: DOUGH, lv: 2, mergeTarget: GRAND },
  { id: GRAND, lv: 7, mergeTarget: GRANDER },
  { id: GRANDER, lv: 8 },
  { id: STAR, isCreator: ItemType.Resource, useRestype: ResourceType.Star, useResnum: 1 },
  { id: BASKET, ...producer, isCreator: ItemType.TapProduce, energyUse: 1, ownchain: '10' },
  { id: CHEST, isCreator: ItemType.CustomBox, ownchain: '12' },
  { id: BOX, ...producer, isCreator: ItemType.BoxProduce, mergeState: 0, ownchain: '15' },
  { id: JUICER, isCreator: ItemType.Tool, useRestype: ToolItemType.JUICER, ownchain: '14' },
  { id: CARDS, isCreator: ItemType.MatchCardBox, ownchain: '13', outPut: 1, storeNum: 1, mergeState: 2 },
  { id: BOOSTER, isCreator: ItemType.Prop, useRestype: PropItemType.Booster, useResnum: 3600, ownchain: '11' },
];
/**
 * The warehouse gets a single row, so one stored item fills it.
 */
const SLOTS = [{ id: '1', beginLock: 1, unlockType: 2 }];

/** Test double of the card controller, without a current season. */
@registerClass('CardController')
class Cards extends BaseController {
  /**
   * Static, so that a test can set it before the controller is created.
   */
  static kind: RewardType;
  levelOk = true;
  cardActivityValid = false;
  getCurMatchBoxId = () => '';
  cardBoxConfigFrom = () => undefined;
  cardRewardTypeFromCardBox = () => Cards.kind;
  /**
   * Fails the test if a card is requested although there is no season.
   */
  takeCardFromCardBox = () => expect.unreachable();
}

/** Test double of the tutorials. */
@registerClass('GuideManager')
class Guides extends BaseManager {
  isForced = false;
  isExecuting = () => this.isForced;
  isExecuteForceGuide = () => this.isForced;
  /**
   * The last test replaces this function to record when a tutorial is ended.
   */
  finishGuideById: (id: string) => unknown = () => undefined;
}

let game: BoardScreen;
let tips: string[] = [];

beforeEach(() => {
  tips = [];
  // Records the keys of the tips instead of showing them, so a test can check which ones the
  // player would have seen, and in which order.
  vi.spyOn(TipsManager.prototype, 'show').mockImplementation((key) => void tips.push(String(key)));
});

afterEach(() => void vi.restoreAllMocks());

async function open(board: Readonly<Record<string, string>>): Promise<GameBoardView> {
  game = await BoardScreen.open(rows, { board }, SLOTS);
  const view = Entry.getController(BoardViewController)?.gameBoardView;
  if (!view) throw new Error('The board did not open.');
  for (const { item } of game.board.boardGrids) ItemHelper.handleMergeItemInitialState(item);
  return view;
}

/** Returns the item ids for a full board: those in `cells`, and `TEA` in all other cells. */
function full(cells: Readonly<Record<string, string>>): Record<string, string> {
  // Seven columns and nine rows give 63 cells. Index 8, for example, becomes "1,1": the remainder
  // of 8 / 7 is 1, and the whole part is 1.
  const places = Array.from({ length: 63 }, (_, index) => `${index % 7},${Math.floor(index / 7)}`);
  // `cells` is spread last, so its entries replace the `TEA` in the same places.
  return { ...Object.fromEntries(places.map((place) => [place, TEA])), ...cells };
}

const cellAt = (place: string) => {
  const [x = 0, y = 0] = place.split(',').map(Number);
  const grid = game.board.gridAt({ x, y });
  // Stops with the name of the cell, so that a typing error in a test isn't mistaken for an empty
  // cell.
  if (!grid) throw new Error(`There is no cell ${place}.`);
  return grid;
};
const itemAt = (place: string): string | undefined => cellAt(place).item?.itemId;

/**
 * The id is always 1, so successive touches come from the same finger.
 */
const finger = (location: Point) => ({ id: 1, location, screen: location });
type Touched = ReturnType<typeof finger>;

/**
 * `to` is either a cell or a point in world coordinates, which allows drops outside the board.
 */
function drag(view: GameBoardView, from: string, to: string | Point): void {
  const start = view.toWorld(cellAt(from).center);
  const end = typeof to === 'string' ? view.toWorld(cellAt(to).center) : to;
  engine.touches.start(finger(start));
  // Passes through the middle first, so the board sees a movement in two steps rather than a
  // single jump.
  engine.touches.move(finger({ x: (start.x + end.x) / 2, y: (start.y + end.y) / 2 }));
  engine.touches.move(finger(end));
  engine.touches.end(finger(end));
}

async function tap(view: GameBoardView, place: string): Promise<void> {
  const at = finger(view.toWorld(cellAt(place).center));
  engine.touches.start(at);
  engine.touches.end(at);
  await game.stage.seconds(0.5);
}

/** Returns the item ids that the board would have after a restart. */
function saved(): string[] {
  // Loads the save into a new model. An item that exists only in the live board, and not in the
  // serialized data, would be absent here.
  const copy = new UserBoardDataModel(game.save);
  const kept = game.save.boardData?.serialization();
  if (kept) copy.deserialization(kept);
  return copy.gameBoard.boardGrids.flatMap(({ item }) => item?.itemId ?? []).sort();
}

test('moves a dragged item with the finger', async () => {
  const view = await open({ '2,2': WHEAT });
  const start = view.toWorld(cellAt('2,2').center);
  engine.touches.start(finger(start));
  engine.touches.move(finger({ x: start.x + 60, y: start.y + 40 }));
  const dragged = view.layers.animation.dragItemAnimation?.animatingItemView.node;
  // The drag began at the centre of the cell, so the picture has to be exactly under the finger,
  // moved by 60 and 40.
  expect(dragged?.worldPosition).toEqual({ x: start.x + 60, y: start.y + 40 });
});

// Each row drags the `WHEAT` from "0,0" to the given target, and lists the cells to compare
// afterwards. `undefined` stands for a cell that must be empty.
test.each([
  ['merges equal items', '1,0', { '0,0': undefined, '1,0': COOKIE }],
  ['puts the item on an empty cell', '5,5', { '0,0': undefined, '5,5': WHEAT }],
  ['swaps different items', '2,0', { '0,0': TEA, '2,0': WHEAT }],
  ['returns the item from a different one under ice', '3,0', { '0,0': WHEAT, '3,0': TEA }],
  ['merges with the same item under ice', '4,0', { '0,0': undefined, '4,0': COOKIE }],
  ['returns the item from outside the board', { x: 5, y: 5 }, { '0,0': WHEAT }],
])('at the end of a drag: %s', async (_, to, result) => {
  const view = await open({ '0,0': WHEAT, '1,0': WHEAT, '2,0': TEA, '3,0': TEA, '4,0': WHEAT });
  // `open()` takes only ids, so the two items under ice get their state here.
  for (const place of ['3,0', '4,0']) Object.assign(cellAt(place).item ?? {}, { state: ItemState.Sealed });
  drag(view, '0,0', to);
  const now = () => Object.fromEntries(Object.keys(result).map((place) => [place, itemAt(place)]));
  // Checked before any time passes, and again after the animation: the drop decides the result at
  // once, and the animation must not change it.
  expect(now()).toEqual(result);
  await game.stage.seconds(1.5);
  expect(now()).toEqual(result);
  const shown = Object.keys(result).map((place) => view.itemLayer.itemAt(cellAt(place).vector)?.node?.active);
  // The node of a cell stays active even if the cell is empty, so true is expected for every cell
  // in the list.
  expect(shown).toEqual(shown.map(() => true));
  expect(game.stage.logTexts('error')).toEqual([]);
});

test('saves all results of a merge before its animation ends', async () => {
  // All 63 cells are taken, so the extra item of the merge can only land in the cell that the
  // dragged item leaves.
  const view = await open(full({ '1,1': GRAND, '3,3': GRAND }));
  // A neighbour of the target cell. The merge has to change it from invisible to sealed.
  Object.assign(cellAt('3,4').item ?? {}, { state: ItemState.Invisible });
  const counted: unknown[] = [];
  itemsMerged.attach('test', ({ nextItemId }) => counted.push(nextItemId));
  EventManager.instance?.addListener(EventName.MAIN_BP_FINISH_TASK, ({ type }) => counted.push(type), counted);
  // No time passes between this drag and the checks of the data and the save, so none of the
  // results may depend on the animation.
  drag(view, '1,1', '3,3');
  itemsMerged.detach('test');
  expect(counted).toEqual([GRANDER, TaskDetailType.MERGEOBJ, TaskDetailType.MERGECOUNT]);
  expect([itemAt('3,3'), itemAt('1,1'), cellAt('3,4').item?.state]).toEqual([GRANDER, STAR, ItemState.Sealed]);
  expect(saved()).toContain(STAR);
  await game.stage.seconds(2);
  // Two items merge into one and a `STAR` is added: 63 - 2 + 1 + 1 is 63 again.
  expect([game.items.length, itemAt('1,1')]).toEqual([63, STAR]);
  expect(view.itemLayer.itemAt({ x: 1, y: 1 })?.node?.active).toBe(true);
});

test('leaves no picture if a merged item is dragged away during its animation', async () => {
  const view = await open({ '0,0': WHEAT, '1,0': WHEAT });
  drag(view, '0,0', '1,0');
  // Long enough for the animation of the merge to start, but not to end.
  await game.stage.seconds(0.06);
  drag(view, '1,0', '5,5');
  await game.stage.seconds(1.5);
  const seen = ['0,0', '1,0', '5,5'].map(
    (place) => view.itemLayer.itemAt(cellAt(place).vector)?.node?.find('content')?.active,
  );
  // Only the last cell may still show a picture. One left in "1,0" would belong to an item that
  // has moved on.
  expect([itemAt('5,5'), seen]).toEqual([COOKIE, [false, false, true]]);
});

// The drag makes a `DOUGH`. If merging goes on, it joins the other `DOUGH` to give `GRAND`, and
// that joins the other `GRAND` to give `GRANDER` and a `STAR`. Otherwise the board keeps two
// `DOUGH` and one `GRAND`. The `WHEAT` has no partner and stays in all cases.
test.each([
  ['continues automatically if `isAutoMergeEnable` is true', true, false, [GRANDER, STAR, WHEAT]],
  ['ends its automatic merges with the next touch', true, true, [DOUGH, DOUGH, GRAND, WHEAT]],
  ['is not continued if `isAutoMergeEnable` is false', false, false, [DOUGH, DOUGH, GRAND, WHEAT]],
])('a merge %s', async (_, mayGoOn, touched, left) => {
  Object.assign(BoardFuncHelper, { isAutoMergeEnable: mayGoOn });
  const view = await open({ '0,0': FLOUR, '1,0': FLOUR, '2,0': DOUGH, '3,0': GRAND, '6,6': WHEAT });
  drag(view, '0,0', '1,0');
  if (touched) await tap(view, '6,6');
  await game.stage.seconds(6);
  // This setting is changed directly on a shared object, so `restoreAllMocks()` wouldn't reset it
  // for the following tests.
  Object.assign(BoardFuncHelper, { isAutoMergeEnable: false });
  expect(game.items.sort()).toEqual([...left].sort());
  expect(game.stage.logTexts('error')).toEqual([]);
});

test('keeps a chest in its cell while it is open, and replaces it by the chosen item at once', async () => {
  const view = await open({ '3,3': CHEST, '0,0': TEA });
  game.stage.controller(CustomBoxViewController);
  fillTable(
    SelectedChestModel,
    [WHEAT, COOKIE, FLOUR].map((chestItem, id) => ({ id: String(id), chestId: CHEST, chestItem })),
  );
  // Opens the chest and tries to drag it away immediately, which must fail. Then waits for the
  // window, and closes it if the name of a button is given.
  const lift = async (closing?: string) => {
    view.selection.select(cellAt('3,3'));
    view.onTouch(cellAt('3,3').center);
    drag(view, '3,3', '5,5');
    expect(itemAt('3,3')).toBe(CHEST);
    await game.stage.seconds(2);
    if (closing) await game.tap(closing);
  };
  await lift('no_btn');
  // After a cancelled choice the chest has to be movable again, so it is dragged to another cell
  // and back.
  for (const [from, to] of [
    ['3,3', '4,4'],
    ['4,4', '3,3'],
  ] as const) {
    drag(view, from, to);
    expect(itemAt(to)).toBe(CHEST);
    await game.stage.seconds(1);
  }
  await lift();
  await game.tap('choice_1');
  const press = () => engine.root.find('ok_btn')?.emit('click');
  press();
  // A second click while the window is closing must not give a second item.
  press();
  expect(game.items.sort()).toEqual([COOKIE, TEA]);
  // The window is still closing, so the cell of the chosen item counts as animating. `TEA`
  // therefore isn't swapped with it and returns to its own cell.
  drag(view, '0,0', '3,3');
  expect([itemAt('3,3'), itemAt('0,0')]).toEqual([COOKIE, TEA]);
  await game.stage.seconds(2);
  expect([game.items.sort(), view.itemLayer.itemAt({ x: 3, y: 3 })?.node?.active]).toEqual([[COOKIE, TEA], true]);
  expect(game.stage.logTexts('error')).toEqual([]);
});

/** Test double of the window that sells energy. */
@registerClass('PlusPowerViewController')
class Shop extends BaseController {
  readonly tryTriggerPowerGift = vi.fn();
}

// The first of the six taps selects the basket, and the others fail for lack of energy. The offer
// must wait until the taps stop, and then come once only.
test('offers energy when the player has stopped tapping without energy', async () => {
  const view = await open({ '3,3': BASKET });
  const { tryTriggerPowerGift: offered } = game.stage.controller(Shop);
  game.save.resData.setResourceByType(ResourceType.Power, 0);
  for (let taps = 0; taps < 6; taps++) await tap(view, '3,3');
  expect(offered).not.toHaveBeenCalled();
  await game.stage.seconds(5);
  expect(offered).toHaveBeenCalledOnce();
});

test('opens the windows of two chests one after the other, and keeps both chests if nothing is chosen', async () => {
  const places = ['3,3', '5,5'];
  const view = await open(Object.fromEntries(places.map((place) => [place, CHEST])));
  game.stage.controller(CustomBoxViewController);
  // Both chests are touched without a pause, so the second one is requested before the window of
  // the first has opened.
  for (const place of places) {
    view.selection.select(cellAt(place));
    view.onTouch(cellAt(place).center);
  }
  const isFree = () => places.map((place) => !cellAt(place).isAnimating);
  const seen: unknown[] = [];
  for (const _ of places) {
    await game.stage.seconds(2);
    // Recorded while a window is open. During the first window both chests are held in place,
    // during the second only the other one, and at the end neither.
    seen.push(isFree());
    await game.tap('no_btn');
  }
  await game.stage.seconds(2);
  expect([...seen, isFree()]).toEqual([
    [false, false],
    [true, false],
    [true, true],
  ]);
});

test('keeps a chest visible and closed if a tutorial starts while the chest is opening', async () => {
  const view = await open({ '3,3': CHEST });
  const chests = game.stage.controller(CustomBoxViewController);
  const guides = game.stage.entry.addManager(Guides);
  const openChest = async (isForced: boolean) => {
    view.selection.select(cellAt('3,3'));
    view.onTouch(cellAt('3,3').center);
    // Set after the touch, so the tutorial begins while the opening animation is already running.
    guides.isForced = isForced;
    await game.stage.seconds(2);
    return [chests.isViewVisible, view.itemLayer.itemAt({ x: 3, y: 3 })?.node?.active];
  };
  // The window must not open during the tutorial, and the picture of the chest has to come back.
  expect(await openChest(true)).toEqual([false, true]);
  // Without a tutorial the same chest opens normally. Its picture is hidden while the window is
  // shown.
  expect(await openChest(false)).toEqual([true, false]);
});

test.each([
  ['tells the player to keep a small card box', RewardType.LOW_LEVEL_MATCH_CARD, 'christmas_tips5'],
  ['tells the player that the event is over for other card boxes', RewardType.MATCH_CARD, 'tishi_offline'],
])('without a card season: %s', async (_, kind, tip) => {
  const view = await open({ '3,3': CARDS });
  Cards.kind = kind;
  game.stage.controller(Cards);
  // The first tap selects the box, and the second tries to open it. One tip is therefore expected,
  // and the box stays.
  await tap(view, '3,3');
  await tap(view, '3,3');
  expect([tips, game.items]).toEqual([[tip], [CARDS]]);
});

test('lets the player drag and merge items that are still moving to their cells', async () => {
  const view = await open({ '3,3': BASKET, '0,0': WHEAT, '6,6': WHEAT });
  game.save.resData.setResourceByType(ResourceType.Power, 9);
  const produce = async () => {
    // This tap only selects the basket; the next touch produces the item.
    await tap(view, '3,3');
    const before = new Set(
      game.board.boardGrids.filter(({ item }) => item).map(({ vector }) => `${vector.x},${vector.y}`),
    );
    const at = finger(view.toWorld(cellAt('3,3').center));
    engine.touches.start(at);
    engine.touches.end(at);
    // After four frames the new item is in its cell, but its picture is still on the way.
    await game.stage.frames(4);
    // Finds the new item by its cell, the only one that was empty before the touch and is filled
    // now.
    const born = game.board.boardGrids.find(({ item, vector }) => item && !before.has(`${vector.x},${vector.y}`));
    if (!born) throw new Error('The basket has given no item.');
    return `${born.vector.x},${born.vector.y}`;
  };
  const caught = await produce();
  // Drags an item that is still moving. Below, the reverse is tested: another item is dropped on a
  // moving one.
  drag(view, caught, '0,0');
  expect([itemAt(caught), itemAt('0,0')]).toEqual([undefined, COOKIE]);
  const target = await produce();
  drag(view, '6,6', target);
  expect([itemAt('6,6'), itemAt(target)]).toEqual([undefined, COOKIE]);
  await game.stage.seconds(2);
  // Moving items are drawn by copies in the animation layer. None may be left over when the drags
  // have interrupted them.
  const pictures = view.layers.animation.boundNode.children.filter(({ name }) => /^put_|^game_board_item/.test(name));
  // Two `WHEAT` from the start and two from the basket make two `COOKIE`.
  expect([game.items.sort(), pictures]).toEqual([[BASKET, COOKIE, COOKIE], []]);
  for (const { vector } of game.board.boardGrids) expect(view.itemLayer.itemAt(vector)?.node?.active).toBe(true);
  expect(game.stage.logTexts('error')).toEqual([]);
});

test('hides an item that the server has removed, and keeps the other items', async () => {
  const view = await open({ '0,0': COOKIE, '6,6': COOKIE });
  const kept = cellAt('6,6').item;
  const record = game.save.boardData?.serialization() ?? expect.fail();
  // Only the cell "0,0" passes, because both of its coordinates are zero.
  for (const grid of record.grids) if (!grid.x && !grid.y) grid.item = undefined;
  game.save.boardData?.override(record);
  Entry.getManager(EventManager)?.dispatchEvent(EventName.USER_DATA_UPDATE);
  await game.stage.seconds(1);
  // Compares the object itself: an item that the server has not changed must not be replaced by an
  // equal one.
  expect([itemAt('0,0'), cellAt('6,6').item === kept]).toEqual([undefined, true]);
  // Looks at the content of the node, because the node of an empty cell can be active as well.
  const isShown = (cell: string) =>
    view.itemLayer.itemAt(cellAt(cell).vector)?.boundNode.child('content')?.activeInHierarchy;
  expect(['0,0', '6,6'].map(isShown)).toEqual([false, true]);
});

test('refills a producer as soon as a booster is dropped on it', async () => {
  const view = await open({ '0,0': BOOSTER, '6,6': BASKET });
  const basket = cellAt('6,6').item;
  if (!(basket instanceof ProduceItem)) throw new Error('The basket produces nothing.');
  // The first tap selects the basket, and the other two take its two items.
  for (let count = 0; count < 3; count++) await tap(view, '6,6');
  expect(basket.canProduce).toBe(false);
  // Forgets the actions so far, so the final check can only be met by the drop of the booster.
  unsentPlay.markSent();
  drag(view, '0,0', '6,6');
  expect([itemAt('0,0'), basket.canProduce, unsentPlay.exists]).toEqual([undefined, true, true]);
});

test('counts the unlocking of a box as an action of the player', async () => {
  const view = await open({ '3,3': BOX });
  unsentPlay.markSent();
  await tap(view, '3,3');
  // The first tap has only selected the box, which is no action worth sending.
  expect(unsentPlay.exists).toBe(false);
  await tap(view, '3,3');
  expect([view.hasBoxBeingUnlock, unsentPlay.exists]).toEqual([true, true]);
});

test("doesn't count an item that is added automatically as an action of the player", async () => {
  const view = await open(full({}));
  unsentPlay.markSent();
  // No cell is free, so the item goes to the received items. That alone must not look like play.
  view.puts.putItemInBoard(newItem(STAR) ?? expect.fail(), { x: 0, y: 0 });
  expect([game.save.unclaimedData.unclaimedItemData.countOf(STAR), unsentPlay.exists]).toEqual([1, false]);
});

test('adds the products of a tool as soon as an item is dropped on it', async () => {
  fillTable(ToolItemRuleModel, [
    { id: '1', toolType: ToolItemType.JUICER, dealItem: WHEAT, targetItems: [FLOUR, TEA] },
  ]);
  // Watches the method without replacing it, so the real animation still runs and its end can be
  // checked.
  const works = vi.spyOn(JuicerAnimation.prototype, 'playJuicerAnimation');
  const view = await open({ '0,0': WHEAT, '3,3': JUICER });
  game.stage.controller(ToolItemController);
  unsentPlay.markSent();
  drag(view, '0,0', '3,3');
  // The `WHEAT` is used up, the tool stays, and both products are there before the animation has
  // run.
  expect(game.items.sort()).toEqual([FLOUR, JUICER, TEA].sort());
  expect(unsentPlay.exists).toBe(true);
  await game.stage.seconds(2);
  expect(works).toHaveBeenCalledOnce();
  for (const { vector } of game.board.boardGrids) expect(view.itemLayer.itemAt(vector)?.node?.active).toBe(true);
  expect(game.stage.logTexts('error')).toEqual([]);
});

test('treats a short quick drag as a tap, also across the edge of a cell', async () => {
  const view = await open({ '3,3': BASKET, '0,0': TEA });
  const { x, y } = view.toWorld(cellAt('3,3').center);
  // Moves the finger sideways by `way`, holds it for `seconds`, and then reports whether the
  // basket is selected and how many items there are.
  const slip = async (way: number, seconds = 0, from = x) => {
    engine.touches.start(finger({ x: from, y }));
    engine.touches.move(finger({ x: from + way, y }));
    await game.stage.seconds(seconds);
    engine.touches.end(finger({ x: from + way, y }));
    await game.stage.seconds(1);
    return [view.selection.grid === cellAt('3,3'), game.items.length];
  };
  expect(await slip(15)).toEqual([true, 2]);
  // Neither a slow movement of 15 nor a quick one of 40 is a tap, so the basket stays selected but
  // gives nothing.
  expect([await slip(15, 0.5), await slip(40)]).toEqual([
    [true, 2],
    [true, 2],
  ]);
  expect(await slip(15)).toEqual([true, 3]);
  // Starts 40 beside the centre and ends 55 beside it, in the next cell. It still counts as a tap
  // on the basket, which gives its second item.
  expect(await slip(15, 0, x + 40)).toEqual([true, 4]);
});

test('selects a producer with the first tap, takes energy for the next ones, and tells why a tap fails', async () => {
  const view = await open({ '3,3': BASKET });
  const { resData } = game.save;
  resData.setResourceByType(ResourceType.Power, 1);
  // The number of items, the energy left and the key of the latest tip.
  const seen = () => [game.items.length, resData.getResourceByType(ResourceType.Power), tips.at(-1)];
  await tap(view, '3,3');
  expect(seen()).toEqual([1, 1, undefined]);
  await tap(view, '3,3');
  expect(seen()).toEqual([2, 0, undefined]);
  await tap(view, '3,3');
  // The basket still has an item to give, but the energy is used up, so the tip is about energy.
  expect(seen()).toEqual([2, 0, 'tishi_tilibuzhu']);
  resData.setResourceByType(ResourceType.Power, 9);
  await tap(view, '3,3');
  await tap(view, '3,3');
  // With new energy, the first of these taps takes the second item and costs 1 of 9. The next one
  // finds the basket empty, which gives another tip and costs nothing.
  expect(seen()).toEqual([3, 8, 'tishi_cd']);
});

test('takes no energy if the board is full', async () => {
  const view = await open(full({ '3,3': BASKET }));
  game.save.resData.setResourceByType(ResourceType.Power, 5);
  for (let count = 0; count < 2; count++) await tap(view, '3,3');
  // The first tap selects the basket and the second fails, so there is one tip and all 5 units of
  // energy are left.
  expect([game.items.length, game.save.resData.getResourceByType(ResourceType.Power), tips]).toEqual([
    63,
    5,
    ['tishi_qpfull'],
  ]);
});

test('stores items that are dropped on the warehouse, until it is full', async () => {
  const view = await open({ '0,0': COOKIE, '1,0': TEA });
  // Remembered before the drags: a stored item still belongs to the player, so this list must be
  // the same at the end.
  const { ownedItemIds } = game;
  const door = game.warehouse.entryRect().center;
  for (const place of ['0,0', '1,0']) {
    drag(view, place, door);
    await game.stage.seconds(1);
  }
  // `COOKIE` takes the only place. `TEA` is refused with a tip and stays on the board.
  expect([game.items, tips, game.ownedItemIds]).toEqual([[TEA], ['tishi_ckfull'], ownedItemIds]);
});

test("doesn't store an item that an event keeps on the board, and tells why", async () => {
  const view = await open({ '1,1': WHEAT });
  reasonToStayOnBoard.attach('test', ({ itemId }) => (itemId === WHEAT ? 'tips_firefly04' : undefined));
  drag(view, '1,1', game.warehouse.entryRect().center);
  // Detached before the check, so that a failed check doesn't leave the listener active for other
  // tests.
  reasonToStayOnBoard.detach('test');
  expect([itemAt('1,1'), tips]).toEqual([WHEAT, ['tips_firefly04']]);
});

test('lets a tutorial use an item that the player would have to confirm', async () => {
  const view = await open({ '3,3': STAR });
  await tap(view, '3,3');
  // Makes the rules ask for a confirmation, which would hold up a normal tap.
  vi.spyOn(view.rules.touch, 'needAskUse').mockReturnValue(true);
  expect(view.guides.predictTutorialBornTouch(cellAt('3,3').center)).toBe(true);
});

test('reports productions of the player to live events, but not those of tutorials', async () => {
  const view = await open({ '2,2': BASKET, '3,3': STAR });
  const made: (string | undefined)[] = [];
  itemProduced.attach('test', ({ bornItem, resourceInfo }) =>
    made.push(bornItem?.itemId ?? String(resourceInfo?.count)),
  );
  // The basket can't produce `TEA` by itself, so a `TEA` on the board shows that the tutorial's
  // choice was used.
  await view.guides.onTutorialBornTouch(cellAt('2,2').center, TEA);
  await view.guides.onTutorialUseResourceItemTouch(cellAt('3,3').center, STAR);
  expect([made, game.items.includes(TEA), itemAt('3,3')]).toEqual([[], true, undefined]);
  await tap(view, '2,2');
  await tap(view, '2,2');
  itemProduced.detach('test');
  // The first tap selects the basket, so only the second one is reported.
  expect(made).toEqual([WHEAT]);
});

test('ends the drag of an item that an order takes', async () => {
  const view = await open({ '0,0': COOKIE });
  const start = view.toWorld(cellAt('0,0').center);
  engine.touches.start(finger(start));
  engine.touches.move(finger({ x: start.x + 50, y: start.y }));
  // Not awaited, because the item has to be taken while the finger is still down.
  void view.takeItemsFromBoard({ itemId: COOKIE, position: { x: 0, y: 0 } });
  await game.stage.frames(2);
  expect(view.layers.animation.dragItemAnimation).toBeNull();
  // The finger goes on moving after its item has gone. That must neither start a new drag nor
  // bring the item back.
  engine.touches.move(finger({ x: start.x + 90, y: start.y }));
  engine.touches.end(finger({ x: start.x + 50, y: start.y }));
  await game.stage.seconds(1.5);
  expect([game.items, view.layers.animation.dragItemAnimation]).toEqual([[], null]);
  // No `COOKIE` is left, so the same request has to fail instead of waiting.
  await expect(view.takeItemsFromBoard({ itemId: COOKIE, position: { x: 0, y: 0 } })).rejects.toThrow('Not enough');
});

test("doesn't move the new item in the cell of a dragged one that was removed", async () => {
  const view = await open({ '0,0': WHEAT });
  const [from, to] = ['0,0', '3,3'].map((place) => finger(view.toWorld(cellAt(place).center))) as [Touched, Touched];
  engine.touches.start(from);
  engine.touches.move(to);
  // Removes the dragged item and puts another into the same cell, as can happen while the finger
  // is down. The drop must move neither of them.
  view.orders.clearItemAtVector(cellAt('0,0').vector);
  cellAt('0,0').item = newItem(TEA);
  engine.touches.end(to);
  await game.stage.seconds(1);
  expect([itemAt('0,0'), itemAt('3,3')]).toEqual([TEA, undefined]);
  expect(view.layers.animation.dragItemAnimation).toBeNull();
});

test('returns a dragged item when input is blocked, and accepts the next drag', async () => {
  const view = await open({ '0,0': WHEAT, '1,0': WHEAT });
  const [from, to] = ['0,0', '1,0'].map((place) => finger(view.toWorld(cellAt(place).center))) as [Touched, Touched];
  engine.touches.start(from);
  engine.touches.move(to);
  // Input is free again when this ends, so the drag must have been cancelled by the block itself,
  // not by the later release.
  await blockInput(() => game.stage.seconds(0.5));
  engine.touches.end(to);
  await game.stage.seconds(0.5);
  // The finger was over an equal item when it was released, but the two must not have merged.
  expect([itemAt('0,0'), itemAt('1,0')]).toEqual([WHEAT, WHEAT]);
  drag(view, '0,0', '1,0');
  expect(itemAt('1,0')).toBe(COOKIE);
});

test('moves two equal items towards each other as a hint, until the next touch', async () => {
  const view = await open({ '0,0': WHEAT, '4,4': WHEAT, '2,2': TEA });
  const moved = () => {
    const bodies = ['0,0', '4,4', '2,2'].map((place) =>
      view.itemLayer.itemAt(cellAt(place).vector)?.node?.find('content'),
    );
    // At rest, the content of a cell has an x of 0. Any other value means that the hint has moved
    // it.
    return bodies.map((body) => body?.x !== 0);
  };
  await game.stage.seconds(2.2);
  // These animations repeat until the next touch, so `finiteCount` doesn't count them.
  expect([moved(), engine.tweens.finiteCount]).toEqual([[true, true, false], 0]);
  await tap(view, '2,2');
  expect(moved()).toEqual([false, false, false]);
});

test('shows the cloth of the chosen theme below the order bar on all screen sizes', async () => {
  const view = await open({});
  // The controller below reads this variable at each call, so a test step can change the theme
  // without a new controller.
  let chosen = 'plain';
  @registerClass('ThemeController')
  class Themes extends BaseController {
    chosenBoardThemeId = () => chosen;
    defaultBoardTheme = () => 'plain';
    boardThemeDataWithId = (id: string) => ({ themePicture: id });
  }
  game.stage.controller(Themes);
  // Chooses a theme, announces the change, and returns the names of the nodes in the background
  // once two frames have passed.
  const cloths = async (id: string) => {
    chosen = id;
    EventManager.instance?.dispatchEvent(EventName.CHANGE_BOARD_THEME);
    await game.stage.frames(2);
    return view.node?.parent?.find('bg')?.children.map(({ name }) => name);
  };
  game.stage.prefab('remote/-theme/-boardbg/blossom-5/theme', node('blossom'));
  game.stage.prefab('remote/-theme/-boardbg/sea-5/theme', node('sea'));
  // No prefab exists for "lost", so the previous cloth must go without a new one. "plain" is the
  // default theme and has no cloth either.
  expect([await cloths('blossom'), await cloths('lost'), await cloths('sea'), await cloths('plain')]).toEqual([
    ['blossom'],
    [],
    ['sea'],
    [],
  ]);
  await cloths('sea');
  const { host } = game.stage;
  for (const height of [1334, 1624, 1100]) {
    host.screen = { ...host.screen, window: { width: 750, height } };
    host.events.emit('resize');
    await game.stage.frames(2);
    const [cloth, counter] = ['sea', 'task_view'].map((name) => view.node?.parent?.find(name)?.y);
    // The cloth has to follow the order bar when the height of the window changes.
    expect(cloth).toBe(counter);
  }
});

test.each([
  ['a tablet with a home bar', { width: 664, height: 1180 }, { top: 0, bottom: 20 }],
  ['the same tablet in landscape format', { width: 461, height: 820 }, { top: 0, bottom: 20 }],
  ['a phone in landscape format', { width: 219, height: 390 }, { top: 0, bottom: 21 }],
  ['a low phone with a notch', { width: 360, height: 640 }, { top: 24, bottom: 0 }],
  ['a low phone with the menu button of a mini game', { width: 375, height: 667 }, { top: 58, bottom: 0 }],
])('covers little of the information bar and leaves space for orders on %s', async (_screen, window, edges) => {
  const view = await open({});
  const { host } = game.stage;
  host.screen = { ...host.screen, window, insets: { ...edges, left: 0, right: 0 } };
  host.events.emit('resize');
  await game.stage.frames(2);
  const [bar, orders] = ['board_bottom_view', 'task_view'].map((name) => view.node?.parent?.find(name));
  if (!view.node || !bar || !orders) throw new Error('The screen has no bars.');
  // The height by which the information bar reaches over the lower edge of the board. Less than a
  // quarter of the bar may overlap.
  const covered = bar.worldBounds.top - view.node.worldBounds.y;
  // The distance from the order bar to the top of the safe area, where the customers need more
  // than 300.
  const room = engine.screen.safeArea.top - orders.worldPosition.y;
  expect([covered < bar.worldBounds.height / 4, room > 300]).toEqual([true, true]);
});

test('ends a hint with a touch outside the board, and shows it again later', async () => {
  const calls: string[] = [];
  registerClass('GuideTrigger')(
    class {
      /**
       * `push()` returns the new length, which is above 0, so this one hint is recorded and
       * accepted. For other tutorials the answer is false, and nothing is recorded.
       */
      static offer = (guide: string) => guide === 'checkCompleteTaskGuide' && calls.push('hint') > 0;
    },
  );
  await open({ '0,0': WHEAT });
  game.stage.entry.addManager(Guides).finishGuideById = (id) => id === '210033' && calls.push('end');
  await game.stage.seconds(3.5);
  expect(calls).toEqual(['hint']);
  // A point near the corner of the screen, outside the board. The hint has to end there too.
  const beside = finger({ x: 5, y: 5 });
  engine.touches.start(beside);
  engine.touches.end(beside);
  expect(calls).toEqual(['hint', 'end']);
  // The same wait as before the first hint: after the touch, the time without input is counted
  // anew.
  await game.stage.seconds(3.5);
  expect(calls).toEqual(['hint', 'end', 'hint']);
});
