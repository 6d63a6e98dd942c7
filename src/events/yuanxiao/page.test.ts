/*
 * Runs the dumpling page on a simulated stage with real board rules and checks the buttons, the
 * dough, the end page and the energy. Each test starts from a fresh event with four pieces of
 * dough, opens the page, and then clicks nodes or drags items as a player would. Time passes only
 * through the stage, so the waits decide which animations have finished before a check.
 */
import { beforeEach, expect, it } from 'vitest';
import { type OpenEvent, openEvent } from '#activity/testing/openEvent';
import '#board/rules/allRules';
import { DragResult } from '#board/items/ItemDefine';
import { newItem } from '#board/items/newItem';
import { Label } from '#engine/components/Label';
import { engine } from '#engine/Engine';
import { ResourceType } from '#framework/constants/ResourceDefine';
import '#framework/views/ViewAnimators';
import './YuanXiaoBoardView';
import { isEndPageDue, YuanXiaoBoardViewController } from './YuanXiaoBoardViewController';
import { FINISHED_DUMPLING, NEW_DUMPLING, YuanXiaoController } from './YuanXiaoController';

/**
 * Replaced before each test, so the helpers below have to read these variables when called.
 */
let event: OpenEvent<YuanXiaoController>;
let kitchen: YuanXiaoController;
let page: YuanXiaoBoardViewController;
const data = () => kitchen.record ?? expect.fail();
const board = () => page.getView()?.board ?? expect.fail();
const node = (name: string) => page.getView()?.boundNode.find(name);
const text = (name: string) => node(name)?.getComponent(Label)?.text;
const itemsOnBoard = () => data().board.gameBoard.boardGrids.flatMap(({ item }) => item?.itemId ?? []);
const isMasked = () => engine.root.find('topUIContainer')?.find('mask')?.activeInHierarchy ?? false;
const open = async () => {
  page.showView();
  await event.stage.seconds(2);
};
const dough = (count: number) => event.save.resData.setResourceByType(ResourceType.TangYuan, count);
/** Makes a finished dumpling by merging two items. */
const layLast = () => {
  // This cell has to be free for the extra item. The merge partner is the one that already lies at
  // column 2, row 1.
  const grid = data().board.gameBoard.gridAt({ x: 3, y: 0 }) ?? expect.fail();
  grid.item = newItem('2200003');
  merge([3, 0], [2, 1]);
};
const merge = (from: readonly [number, number], to: readonly [number, number]) => {
  // Cells are given as column and row, and a cell outside the board fails the test.
  const [a, b] = [from, to].map(([x, y]) => board().gameBoard.gridAt({ x, y }) ?? expect.fail());
  if (!a || !b) return;
  // Checked before the drag, so that a wrong starting board fails here and not later as a missing
  // dumpling.
  expect(board().rules.drag.predictDragResult(a, b)).toBe(DragResult.Merge);
  const [start, end] = [a.center, b.center];
  board().onDragStart(start);
  board().onDragMove(start, end);
  board().onDragEnd(start, end);
};

beforeEach(() => {
  event = openEvent(YuanXiaoController, { startsRules: true });
  kitchen = event.rules;
  page = event.stage.controller(YuanXiaoBoardViewController);
  page.gameStart();
  // Any value above 0 makes hasHadDough true. Otherwise showView would only show a tip and the
  // page would stay closed.
  data().accumulateStuffOutputScore = 1;
  // Enough for one dumpling but not for two: 4 - 3 = 1.
  dough(4);
});

it('makes a dumpling for three pieces of dough, and shows the button to the main board without enough dough', async () => {
  await open();
  expect([itemsOnBoard().length, node('make_btn')?.active, node('collect_btn')?.active]).toEqual([3, true, false]);
  node('make_btn')?.emit('click');
  expect([itemsOnBoard().filter((id) => id === NEW_DUMPLING).length, text('tang_yuan_value')]).toEqual([2, '1']);
  await event.stage.seconds(2);
  // One piece of dough is left, so this click adds no item and the button to the main board
  // appears.
  node('make_btn')?.emit('click');
  expect([itemsOnBoard().length, kitchen.dough, node('collect_btn')?.active]).toEqual([4, 1, true]);
});

it('shows the end page to a player who has taken part without seeing the opening page', async () => {
  await event.at(49);
  // Play is over at this point, but the player has not taken part yet, so no end page is due.
  expect(isEndPageDue()).toBe(false);
  await event.at(2);
  // Opening the board while the event is playable sets participate, which is what changes the
  // result below.
  await open();
  page.hideView();
  await event.at(49);
  expect(isEndPageDue()).toBe(true);
});

it('takes no dough if the board is full', async () => {
  await open();
  // Fills only the empty cells and keeps the initial items. The dough would be enough, so only the
  // full board can stop the click.
  for (const grid of data().board.gameBoard.boardGrids) grid.item ??= newItem(NEW_DUMPLING);
  node('make_btn')?.emit('click');
  expect(kitchen.dough).toBe(4);
});

it('hands in a finished dumpling, shows its milestone, and grants the energy after a tap', async () => {
  await open();
  layLast();
  await event.stage.seconds(1.5);
  expect([data().dumplingMadeScore, itemsOnBoard().includes(FINISHED_DUMPLING)]).toEqual([1, false]);
  await event.stage.seconds(9);
  expect([isMasked(), text('reward_value')]).toEqual([false, '+25']);
  const before = event.save.resData.getResourceByType(ResourceType.Power);
  node('exchange')?.emit('click');
  // The second click must not pay again: the first one has set the count to 0, so the energy rises
  // by 25 and not by 50.
  node('exchange')?.emit('click');
  expect([event.save.resData.getResourceByType(ResourceType.Power) - before, data().dumplingMadeScore]).toEqual([
    25, 0,
  ]);
});

// The times cover closing right after the merge, during the animations and after the hand-in,
// which the test above finds done at 1.5 seconds.
it.each([0, 0.7, 1.5, 4])('counts a dumpling once if the page closes %f seconds after the merge', async (seconds) => {
  await open();
  layLast();
  await event.stage.seconds(seconds);
  event.stage.tap();
  page.hideView();
  await event.stage.seconds(3);
  await open();
  await event.stage.seconds(9);
  expect([data().dumplingMadeScore, itemsOnBoard().includes(FINISHED_DUMPLING), isMasked()]).toEqual([1, false, false]);
  expect(text('reward_value')).toBe('+25');
});
