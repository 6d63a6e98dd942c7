/*
 * Tests how the marks of a live event follow its registration, with the balloon as the example.
 * Before each test, a new headless board opens and a balloon row is registered, whose rules are
 * one shared `event` object. The tests then switch that object, clear marks, let a hook throw or
 * move the clock, and read the results from nodes, payloads, mocks and the log.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { engine } from '#engine/Engine';
import { node as draft } from '#engine/prefab/builder';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { TickManager } from '#framework/time/TickManager';
import { ChildView } from '#framework/views/ChildView';
import { BoardScreen } from '#hosts/headless/BoardScreen';
import { GameBoardBubble } from '../data/GameBoardBubble';
import type { GameBoardGrid } from '../grid/GameBoardGrid';
import { ItemFactory } from '../items/ItemFactory';
import { MergeResult } from '../rules/MergeResult';
import type { MarkView } from '../view/marks/MarkView';
import { BalloonPayload, BalloonType } from './BalloonPayload';
import { clearMarks } from './clearMarks';
import { registerMark } from './markDefinitions';
import { addMergeMarks } from './mergeMarks';

const BREAD = '10001';
const TEMPLATE = 'gameassets/-views/board-2/game_board/prefabs/game_board_balloon';

class BalloonView extends ChildView implements MarkView {
  boardGrid: GameBoardGrid | undefined;
  refresh = () => this.show();
  reset = () => this.hide();
}

/**
 * `rules` returns this same object each time, so `turn` can open and close the event by changing
 * it in place.
 */
const event = { isPlayable: false, hasChangeTheme: false, activity: undefined };
const row = { rules: () => event, cell: { view: BalloonView, template: TEMPLATE, node: 'balloon' } };
let game: BoardScreen;

const marked = () => {
  const item = ItemFactory.createItem(BREAD);
  const balloon = new BalloonPayload();
  balloon.type = BalloonType.NORMAL;
  if (item) item.payload.balloon = balloon;
  return item;
};
/**
 * Changes the rules before it sends the event, so that listeners already read the new state. The
 * second of stage time lets the cells update.
 */
const turn = async (isPlayable: boolean) => {
  event.isPlayable = isPlayable;
  Entry.getManager(EventManager)?.dispatchEvent(EventName.ACTIVITY_OPEN_STATUS_CHANGE, { id: 1, type: 37 });
  await game.stage.seconds(1);
};
/**
 * Gives undefined if the node is missing, so an expected 0 also proves that the node exists.
 */
const shown = () => engine.root.find('activity_icon')?.children.length;

beforeEach(async () => {
  game = await BoardScreen.open([{ id: BREAD }], { board: { '0,0': BREAD }, warehouse: [BREAD] }, [
    { id: '1', beginLock: 1, unlockType: 2 },
  ]);
  game.stage.prefab(TEMPLATE, draft('game_board_balloon'));
  // Registrations outlive a test, so this also replaces a row that an earlier test has changed.
  registerMark('balloon', row);
});

test('shows the marks of an event as soon as it opens, and hides them when it closes', async () => {
  expect(shown()).toBe(0);
  await turn(true);
  // One view for each of the 63 cells, although no item on the board has a balloon.
  expect(shown()).toBe(63);
  await turn(false);
  expect(shown()).toBe(0);
});

test('removes the marks of an event from the board, the warehouse and bubbles', () => {
  const [grid] = game.board.boardGrids;
  const [slot] = game.warehouse.allWareObjects;
  const floating = marked();
  const onBoard = marked();
  const stored = marked();
  if (!grid || !slot || !stored) throw new Error('The test has no cell or no slot for the marked items.');
  grid.item = onBoard;
  slot.itemData = stored;
  game.save.boardData?.boardData.addBubble(new GameBoardBubble(floating));
  // A missing item gives undefined here and so fails both comparisons.
  const marks = () => [onBoard, stored, floating].map((item) => item?.payload.hasBalloon);
  clearMarks('butterFly');
  expect(marks()).toEqual([true, true, true]);
  clearMarks('balloon');
  expect(marks()).toEqual([false, false, false]);
});

test('continues a merge if an event throws', () => {
  const createForMerge = () => {
    throw new Error('There are no balloons.');
  };
  // `callMark` catches the error and returns undefined, so `addMergeMarks` adds no mark and
  // returns normally.
  registerMark('balloon', { ...row, createForMerge });
  const result = MergeResult.success.setNextItemId(BREAD);
  addMergeMarks(result, BREAD);
  expect([result.marks.marksFromMerges, game.stage.logTexts('error')]).toEqual([
    [],
    [expect.stringContaining('balloon')],
  ]);
  game.stage.host.logEntries.length = 0;
});

test('reports the end of a special mark only when its event is loaded', async () => {
  const rules = vi.fn<() => typeof event | undefined>();
  const onExpired = vi.fn();
  registerMark('balloon', { ...row, rules, onExpired });
  const balloon = Object.assign(new BalloonPayload(), { type: BalloonType.LIMIT });
  ItemFactory.createItem(BREAD)?.addMark(balloon);
  // The countdown has started with `addMark`, so a jump of 86,400 seconds ends it.
  TickManager.syncTimestamp(TickManager.timestamp + 24 * 3600);
  await game.stage.seconds(2);
  expect(onExpired).not.toHaveBeenCalled();
  rules.mockReturnValue(event);
  await game.stage.seconds(2);
  // The end was not lost while `rules` returned undefined: it is now reported once, with the same
  // balloon.
  expect(onExpired.mock.calls).toEqual([[balloon]]);
});
