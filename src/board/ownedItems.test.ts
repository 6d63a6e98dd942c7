/*
 * Follows items between the board, the warehouse and the received items of a headless game, by
 * taps on named nodes or by direct calls. Each test opens its own game and keeps it in `game`,
 * which the check after each test also reads. Several tests compare `ownedItemIds` before and
 * after the moves: equal lists mean that no item was lost or doubled, wherever it now lies.
 */
import { afterEach, expect, test } from 'vitest';
import { MainTaskModel, type MergeItemModel } from '#config/generated/models';
import { engine } from '#engine/Engine';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { BoardScreen } from '#hosts/headless/BoardScreen';
import { OrderPayout } from '#tasks/payout/OrderPayout';
import { putOnMainBoard } from '#tasks/payout/putOnMainBoard';
import { ItemState } from './items/ItemDefine';
import { ItemFactory } from './items/ItemFactory';
import { BoardViewController } from './screen/BoardViewController';

const [BREAD, CAKE, TEA] = ['10001', '10002', '10003'] as const;
const rows: readonly Partial<MergeItemModel>[] = [{ id: BREAD }, { id: CAKE }, { id: TEA }];
/**
 * The first three slots are open from the start; each of the other two costs 10 diamonds.
 */
const SLOTS = [
  { id: '1', beginLock: 1, unlockType: 2 },
  { id: '2', beginLock: 1, unlockType: 2 },
  { id: '3', beginLock: 1, unlockType: 2 },
  { id: '4', beginLock: 0, unlockType: 2, unlockprice: 10 },
  { id: '5', beginLock: 0, unlockType: 2, unlockprice: 10 },
];

let game: BoardScreen;

/** Describes a board full of tea, except for the last `free` cells. Returns the item ids by cell. */
function boardWith(free: number): Record<string, string> {
  // Fills row by row with 7 columns: index 8 is '1,1'. With 2 free cells, the last index is 60, or
  // '4,8', so '5,8' and '6,8' stay empty.
  const cells = Array.from({ length: 63 - free }, (_, index) => `${index % 7},${Math.floor(index / 7)}`);
  return Object.fromEntries(cells.map((cell) => [cell, TEA]));
}

afterEach(() => {
  // An error that the game only logs does not stop a test, so this check makes the test fail.
  expect(game.stage.logTexts('error')).toEqual([]);
});

test('puts one received item on the board with each tap, until none is left', async () => {
  game = await BoardScreen.open(rows, { received: { [BREAD]: 3 } });
  const { ownedItemIds } = game;
  // `left` is the number still received after the tap: the first tap gives 1 item on the board and
  // 2 left.
  for (const left of [2, 1, 0]) {
    await game.tap('unclaimed_item_btn');
    expect([game.items.length, game.save.unclaimedData.unclaimedItemData.count]).toEqual([3 - left, left]);
  }
  expect(game.ownedItemIds).toEqual(ownedItemIds);
  await expect(game.tap('unclaimed_item_btn')).rejects.toThrow('no visible node');
});

test('opens a list for several kinds of received items, and closes it when one kind is left', async () => {
  game = await BoardScreen.open(rows, { board: boardWith(2), received: { [BREAD]: 2, [CAKE]: 2 } });
  const { ownedItemIds } = game;
  await game.tap('unclaimed_item_btn');
  await expect(game.tap('unclaimed_item_btn')).rejects.toThrow('no visible node');
  await game.tap('unclaimed_item', 1);
  await game.tap('unclaimed_item', 1);
  expect(game.items.filter((id) => id !== TEA)).toEqual([BREAD, BREAD]);
  // The button was hidden while the list was open, so this tap proves that the list has closed.
  // The two breads took the last free cells, so the tap moves nothing and both cakes stay
  // received.
  await game.tap('unclaimed_item_btn');
  expect([game.ownedItemIds, game.save.unclaimedData.unclaimedItemData.count]).toEqual([ownedItemIds, 2]);
});

test('puts the items that were tapped in the warehouse on the board when the window closes, as many as fit', async () => {
  game = await BoardScreen.open(rows, { board: boardWith(2), warehouse: [CAKE, BREAD, CAKE] }, SLOTS);
  const { ownedItemIds } = game;
  game.warehouse.showView();
  await game.stage.seconds(1);
  for (const slot of [0, 1, 2]) await game.tap('ware_grid', slot);
  await game.tap('sort_btn');
  // Still the 61 items from the start, because tapped items wait for the window to close.
  expect(game.items).toHaveLength(61);
  await game.tap('close_btn');
  // Two of the three tapped items fit; the second cake stays in the warehouse.
  expect(game.items.filter((id) => id !== TEA).sort()).toEqual([BREAD, CAKE]);
  expect([game.ownedItemIds, game.warehouse.allWareObjects.some((slot) => slot.cantShow)]).toEqual([
    ownedItemIds,
    false,
  ]);
});

test('sells only one slot of the warehouse for two quick taps', async () => {
  game = await BoardScreen.open(rows, {}, SLOTS);
  const { resData } = game.save;
  const seen = () => [resData.getResourceByType(ResourceType.Diamond), game.warehouse.getUnlockedWareObjects().length];
  resData.setResourceByType(ResourceType.Diamond, 15);
  game.warehouse.showView();
  await game.stage.seconds(1);
  // Not awaited, so that the second tap comes before the first has finished. 15 diamonds pay for
  // one slot: 5 are left, and 3 open slots become 4.
  const buying = game.tap('unlock_btn');
  const again = game.tap('unlock_btn');
  await Promise.all([buying, again]);
  expect(seen()).toEqual([5, 4]);
  await game.stage.seconds(1);
  await game.tap('unlock_btn');
  expect(seen()).toEqual([5, 4]);
});

const lines: readonly Partial<MergeItemModel>[] = [
  { id: '1', ownchain: 'old', lv: 1 },
  { id: '7', ownchain: 'old', lv: 7 },
  { id: '11', ownchain: 'maker', lv: 3, isCreator: 1 },
  ...['10215', '10219', '10222'].map((id) => ({ id, ownchain: 'gift' })),
  { id: BREAD },
];

test('replaces all items of the lines that an order retires', async () => {
  const board = { '0,0': '1', '1,0': '1', '2,0': BREAD };
  const slots = [{ id: '1', unlockType: 3 }, ...SLOTS.slice(1)];
  game = await BoardScreen.open(lines, { board, warehouse: ['7', '11'], received: { '1': 4, [BREAD]: 1 } }, slots);
  const [first] = game.board.boardGrids;
  if (first?.item) first.item.state = ItemState.Sealed;
  const { taskData } = game.save;
  taskData.recycleMergeLines = ['maker', 'other'];
  const retire = (row: object) => BoardViewController.recycleItemsWhenSpecificTaskComplete(row);
  const { ownedItemIds } = game;
  // Neither call changes anything: the first row is no `MainTaskModel`, and the second has no
  // lines.
  retire({ recyleLines: ['old'] });
  retire(Object.assign(new MainTaskModel(), { recyleLines: [] }));
  expect([game.ownedItemIds, taskData.recycleMergeLines]).toEqual([ownedItemIds, ['maker', 'other']]);
  retire(Object.assign(new MainTaskModel(), { recyleLines: ['old', 'maker'] }));
  // Ten items stay ten: the two on the board and the four received with id '1' become six '10215',
  // while '7' and '11' become the last two.
  expect(game.ownedItemIds).toEqual([BREAD, BREAD, ...Array(6).fill('10215'), '10219', '10222']);
  // The new item keeps the sealed state of the old one, and 'maker' moves behind 'other' instead
  // of being listed twice.
  expect([first?.item?.state, taskData.recycleMergeLines]).toEqual([ItemState.Sealed, ['other', 'old', 'maker']]);
});

test('shows the VIP slots of the warehouse only if the player can buy access or has items in them', async () => {
  game = await BoardScreen.open(rows, {}, [{ id: '1', unlockType: 3 }, ...SLOTS.slice(1)]);
  const shown = async () => {
    game.warehouse.showView();
    await game.stage.seconds(1);
    let count = 0;
    engine.root.walk(({ name, activeInHierarchy }) => {
      if (name === 'ware_grid' && activeInHierarchy) count++;
    });
    game.warehouse.hideView();
    await game.stage.seconds(1);
    return count;
  };
  // Two open slots and two for sale; the VIP slot is hidden while it is empty.
  expect(await shown()).toBe(4);
  const [vip] = game.warehouse.mVipWareObjects;
  if (vip) vip.itemData = ItemFactory.createItem(CAKE);
  expect(await shown()).toBe(5);
  if (vip) vip.itemData = undefined;
  expect(await shown()).toBe(4);
});

// Each row gives the end of the test name, the number of free cells and the cakes on the board
// before the payout is shown.
test.each([
  ['moves it to its cell', 1, [CAKE]],
  ['moves it to the received items if the board is full', 0, []],
])('adds the reward item of an order at once, and %s when the payout is shown', async (_what, free, lying) => {
  game = await BoardScreen.open(rows, { board: boardWith(free) });
  const payment = new OrderPayout();
  const { animation } = Entry.getController(BoardViewController)?.gameBoardView?.layers ?? expect.fail();
  const flying = () => animation.boundNode.children.length;
  const still = flying();
  putOnMainBoard(CAKE, { x: 100, y: 1000 }, payment);
  expect([game.items.filter((id) => id !== TEA), game.ownedItemIds.filter((id) => id === CAKE)]).toEqual([
    lying,
    [CAKE],
  ]);
  await game.stage.seconds(0.5);
  // The cake is already owned, but its animation waits for `payment.show()`.
  expect(flying()).toBe(still);
  payment.show({ x: 100, y: 1000 });
  await game.stage.frames(3);
  expect(flying()).toBe(still + 1);
});

test('removes the items of cleared lines from the board, the warehouse and the received items', async () => {
  game = await BoardScreen.open(lines, {
    board: { '0,0': '1', '2,0': BREAD },
    warehouse: ['7'],
    received: { '1': 4, [BREAD]: 1 },
  });
  const taken = BoardViewController.recycleItemLines(['old']);
  // One '1' from the board and four received, plus '7' from the warehouse. Unlike in a retired
  // line, these get no replacement.
  expect([...taken].sort()).toEqual(['1', '1', '1', '1', '1', '7']);
  expect(game.ownedItemIds).toEqual([BREAD, BREAD]);
});
