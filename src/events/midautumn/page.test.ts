/*
 * Plays the page of the mini board on a test stage and checks what the player sees against what
 * the record stores. Before each test, a new event, its rules and the page controller are created,
 * and the helpers read them through shared variables when they are called. A merge needs the view,
 * so the page is opened first. The waits with `event.stage.seconds` place a check before, during
 * or after an animation.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { type OpenEvent, openEvent } from '#activity/testing/openEvent';
import '#board/rules/allRules';
import { getFestivalItems } from '#board/items/festivalItems';
import { newItem } from '#board/items/newItem';
import { BoardController } from '#board/registry/BoardController';
import { Label } from '#engine/components/Label';
import { engine } from '#engine/Engine';
import { ZERO } from '#engine/math';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { TickManager } from '#framework/time/TickManager';
import '#framework/views/ViewAnimators';
import './MidAutumnActivityView';
import { MidAutumnActivityViewController } from './MidAutumnActivityViewController';
import { MidAutumnController } from './MidAutumnController';

let event: OpenEvent<MidAutumnController>;
let rules: MidAutumnController;
let page: MidAutumnActivityViewController;
const data = () => rules.record ?? expect.fail();
const light = (level: number) => getFestivalItems()[level - 1]?.id ?? expect.fail();
/**
 * Undefined if the view or the node is missing. A click sent with `?.` then does nothing, so the
 * checks after it have to show that it worked.
 */
const node = (name: string) => page.getView()?.boundNode.find(name);
/**
 * An empty cell gives [], which `flatMap` drops, so the length is the number of items on the
 * board.
 */
const itemsOnBoard = () => data().board.gameBoard.boardGrids.flatMap(({ item }) => item?.itemId ?? []);
const isMasked = () => engine.root.find('topUIContainer')?.find('mask')?.activeInHierarchy ?? false;
const open = async () => {
  page.showView();
  await event.stage.seconds(2);
};
/** Puts two equal items on the board and merges them. */
const merge = async (level: number) => {
  const board = page.getView()?.board ?? expect.fail();
  const [a, b] = [0, 1].map((x) => board.gameBoard.gridAt({ x, y: 4 }) ?? expect.fail());
  if (!a || !b) return;
  a.item = newItem(light(level));
  b.item = newItem(light(level));
  board.onDragStart(a.center);
  board.onDragMove(a.center, b.center);
  board.onDragEnd(a.center, b.center);
  await event.stage.seconds(3);
};

beforeEach(() => {
  event = openEvent(MidAutumnController, { startsRules: true });
  rules = event.rules;
  page = event.stage.controller(MidAutumnActivityViewController);
  page.gameStart();
});

it('moves items from the bag to the board as long as it has empty cells', async () => {
  data().bag.addItem(light(2));
  await open();
  node('add')?.emit('click');
  // The board starts with two items and the bag with one. After `addItem` the bag has two, and the
  // click moves one of them: 3 on the board, 1 left.
  expect([itemsOnBoard().length, data().bag.count]).toEqual([3, 1]);
  for (const grid of data().board.gameBoard.boardGrids) grid.item ??= newItem(light(5));
  node('add')?.emit('click');
  expect(data().bag.count).toBe(1);
});

it('opens automatically when the bag has enough items, but not during a drag', async () => {
  vi.spyOn(BoardController, 'inTabBoardView').mockReturnValue(true);
  const place = { id: 1, location: ZERO, screen: ZERO };
  // Fills the bag up to 32 items in total, whatever the start of the event has put in.
  data().bag.addItem(light(1), 32 - data().bag.count);
  engine.touches.start(place);
  const isOpen = async () => {
    await event.stage.seconds(3);
    return page.isViewVisible;
  };
  page.autoShowView();
  expect(await isOpen()).toBe(false);
  // If the player has already opened the page, it does not open automatically.
  await open();
  page.hideView();
  engine.touches.end(place);
  expect(await isOpen()).toBe(false);
  page.autoShowView();
  expect(await isOpen()).toBe(true);
});

it('changes the countdown when a flame has reached the firecracker', async () => {
  await open();
  data().bangerBoomOverTime = TickManager.timestamp + 100;
  await event.stage.seconds(1.1);
  const shown = () => node('banger_countdown')?.getComponent(Label)?.text;
  vi.spyOn(rules.firecracker, 'shortenFuse').mockImplementation(() => {
    data().bangerBoomOverTime -= 60;
    return true;
  });
  const before = shown();
  // Not awaited, because `merge` takes three seconds and the label must be checked after one.
  void merge(1);
  await event.stage.seconds(1);
  expect(shown()).toBe(before);
  await event.stage.seconds(5);
  // About 7 of the 100 seconds have passed and the flame takes 60, so some 33 are left. Without
  // the flame, the label would still show more than a minute.
  expect(shown()).toMatch(/^00:3\d$/);
});

it('shows a new item until the player continues, then hands in the top item', async () => {
  await open();
  await merge(9);
  expect([node('celebration')?.active, data().getRewardCount]).toEqual([true, 0]);
  const before = event.save.resData.getResourceByType(ResourceType.Power);
  node('celebration')?.emit('click');
  await event.stage.seconds(0.1);
  expect([data().getRewardCount, itemsOnBoard().includes(light(10)), isMasked()]).toEqual([1, false, false]);
  expect(event.save.resData.getResourceByType(ResourceType.Power) - before).toBe(150);
});

it('hands in the top item at the next opening if the page was closed during the full-screen animation', async () => {
  await open();
  await merge(9);
  page.hideView();
  await event.stage.seconds(1);
  // Closing the page does not hand in the item. The count stays at 0 until the page opens again.
  expect(data().getRewardCount).toBe(0);
  await open();
  await event.stage.seconds(2);
  expect([data().getRewardCount, itemsOnBoard().includes(light(10))]).toEqual([1, false]);
});

it.each([0, 1.6, 2.4])(
  'places the items of a burst once if the page closes %f seconds after the end of the countdown',
  async (seconds) => {
    await open();
    data().bangerBoomOverTime = TickManager.timestamp;
    await event.stage.seconds(1 + seconds);
    page.hideView();
    await event.stage.seconds(2);
    // If the identity is still "0_0", the page closed before the burst. The board must then hold
    // just its two start items, so the identity and the items change together.
    const missed = data().curBangerIdentity === '0_0';
    expect(itemsOnBoard().length === 2).toBe(missed);
    await open();
    await event.stage.seconds(15);
    // "0_1" and not "0_2": whether the burst came before or after the closing, it happened once.
    expect([data().curBangerIdentity, itemsOnBoard().length > 2, isMasked()]).toEqual(['0_1', true, false]);
  },
);

it('hands in the top item only after the burst for which its merge has made space', async () => {
  data().getRewardCount = 1;
  data().curBangerIdentity = '1_0';
  data().bangerBoomOverTime = TickManager.timestamp;
  await open();
  await event.stage.seconds(1);
  const { boardGrids } = data().board.gameBoard;
  // Seven cells are empty. A burst needs eight, so the merge must empty one more.
  for (const grid of boardGrids.slice(0, 7)) grid.clearItem();
  for (const grid of boardGrids.slice(7)) grid.item = newItem(light(3));
  await event.stage.seconds(12);
  expect(data().curBangerIdentity).toBe('1_0');
  // Two items become one, which empties the eighth cell. The burst comes first and the hand-in
  // then starts the next stage, so "1_0" ends as "2_0".
  await merge(9);
  await event.stage.seconds(3);
  expect([data().getRewardCount, data().curBangerIdentity]).toEqual([2, '2_0']);
  // Without the burst, the board would have 16 items.
  expect(itemsOnBoard().length).toBeGreaterThan(16);
});
