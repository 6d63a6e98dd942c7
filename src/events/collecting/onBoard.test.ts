/*
 * Runs the balloon rules together with the real board page in a headless stage. beforeEach()
 * builds a new screen with a running balloon event and puts three equal pies in the top row, and
 * the helpers read the shared `screen` and `balloons` that it sets. The tests then act through the
 * board view, by dragging, selling or serving orders, let the stage run for some seconds, and
 * compare the paid points with what the scene shows.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { ActivityCtrlManager } from '#activity/ActivityCtrlManager';
import { ActivityManager } from '#activity/ActivityManager';
import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import { newItem } from '#board/items/newItem';
import '#board/rules/allRules';
import { BoardViewController } from '#board/screen/BoardViewController';
import { ClientConfigManager } from '#config/ClientConfigManager';
import { engine } from '#engine/Engine';
import type { Point } from '#engine/math';
import { RecyclePoolManager } from '#framework/assets/RecyclePoolManager';
import { retryNow } from '#framework/assets/retryUntilLoaded';
import { classByName, type NewClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { EventManager } from '#framework/hooks/EventManager';
import { TickManager } from '#framework/time/TickManager';
import { ViewManager } from '#framework/views/ViewManager';
import { BoardScreen } from '#hosts/headless/BoardScreen';
import { Stage } from '#hosts/headless/Stage';
import type { BasePassCardViewController } from '#pass/BasePassCardViewController';
import { SDKManager } from '#platform/SDKManager';
import { EnActivityType } from '#schema/pb';
import { readConfig } from '#tools/schema/packConfig';
import { BalloonController } from '../balloon/BalloonController';
import '../balloon/register';
import { MarkKind } from '#board/marks/MarkKind';

/* Tests balloons on the page of the main board, as the player sees them. */

const PIE = '10006';
/**
 * Read once for all tests. beforeEach() applies the tables again for each new stage.
 */
const tables = readConfig(['content/tables']);

let screen: BoardScreen;
let balloons: BalloonController;
const board = () => screen.stage.entry.getController(BoardViewController)?.gameBoardView ?? expect.fail();
const at = (x: number, y: number) => screen.board.gridAt({ x, y }) ?? expect.fail();
const points = () => balloons.pass?.passCardValue;
const isMasked = () => engine.root.find('topUIContainer')?.find('mask')?.activeInHierarchy ?? false;
/**
 * Adds a balloon to the item without a merge. The countdown starts only after the balloon belongs
 * to the item.
 */
const mark = (grid: GameBoardGrid, kind = MarkKind.Normal) => {
  const balloon = balloons.newMark(kind);
  grid.item?.addMark(balloon);
  balloon.startCounting(900);
};

beforeEach(async () => {
  vi.spyOn(SDKManager.Pay, 'hasPay', 'get').mockReturnValue(true);
  const stage = new Stage();
  ClientConfigManager.override(tables);
  const now = 1_800_000_000;
  TickManager.syncTimestamp(now);
  // The event is set before the screen is shown, because the managers and the controller are
  // created while it opens. The run lasts 48 hours and stays visible for 24 more.
  ActivityManager.data = [
    {
      activityId: '1',
      type: EnActivityType.ACTIVITY_TYPE_BALLOON,
      startTime: now,
      endTime: now + 48 * 3600,
      startShowTime: now,
      endShowTime: now + 72 * 3600,
    },
  ];
  screen = await BoardScreen.show(stage, () => {
    stage.entry.addManager(ActivityManager);
    const starts = stage.entry.addManager(ActivityCtrlManager);
    balloons = stage.controller(BalloonController);
    starts.onGameStart();
  });
  screen.save.playerData.level = 20;
  // Marks the tutorials as finished, so that they do not start in the middle of a test.
  screen.save.playerData.finishGuides.add('BalloonAppearChecker').add('BalloonCollectChecker');
  stage.controller(classByName('BalloonPassCardViewController') as NewClass<BasePassCardViewController>);
  balloons.gameStart();
  stage.entry.getManager(EventManager)?.dispatchEvent(EventName.ACTIVITY_OPEN_STATUS_CHANGE, { id: 1, type: 37 });
  const record = balloons.record ?? expect.fail();
  // With `send` true, the next merge is not the free first one. The pool starts empty, and tests
  // that need points add them.
  Object.assign(record, { send: true, scorePool: 0 });
  // Empties the three rows with y below 3, so that the pies are the only items there. refresh()
  // then shows the changed cells.
  for (const { vector } of screen.board.boardGrids) if (vector.y < 3) at(vector.x, vector.y).item = undefined;
  for (const x of [0, 1, 2]) at(x, 0).item = newItem(PIE);
  board().refresh();
  await stage.seconds(1);
});

describe('an item with a balloon gives its points once', () => {
  const drag = (from: Point, to: Point) => {
    board().onDragStart(from);
    board().onDragMove(from, to);
    board().onDragEnd(from, to);
  };
  // Lets an order take one item. The position is where the item flies to, which does not matter
  // for the points.
  const take = (grid: GameBoardGrid) =>
    board().orders.flyGridToPos([{ vector: grid.vector, position: { x: 0, y: 0 } }], [grid]);

  // Moves the item with its balloon into a storage slot, then lets the warehouse use it up. The
  // slot must get the item before the cell is cleared, because clearing removes it from there.
  const takeStored = () => {
    const [slot = expect.fail()] = screen.save.unclaimedData.wareHouseDatas;
    slot.itemData = at(0, 0).item;
    at(0, 0).clearItem();
    screen.warehouse.deleteItem(PIE);
  };

  it.each<[string, () => unknown]>([
    ['when it is merged', () => drag(at(0, 0).center, at(1, 0).center)],
    ['when it is sold', () => board().saleItemWithProvider(at(0, 0))],
    ['when an order takes it', () => take(at(0, 0))],
    ['when an order takes it out of the warehouse', takeStored],
  ])('%s', async (_, leave) => {
    mark(at(0, 0));
    void leave();
    await screen.stage.seconds(3);
    // An item of level 6 is worth 4 points. If two steps of the same action collected the balloon,
    // there would be 8.
    expect(points()).toBe(4);
  });
});

it('a frenzy also marks items that were added after its start, when the board opens again', async () => {
  // A frenzy that began just now, although the pies have no marks yet. Opening the board again
  // must add them.
  Object.assign(balloons.record ?? {}, { lastBingeTs: TickManager.timestamp, scorePool: 100 });
  board().onClose();
  board().onOpen();
  await screen.stage.seconds(0.5);
  expect(board().layers.activityIcon.balloonAt({ x: 0, y: 0 })?.inAnimating?.()).toBe(true);
});

it('the naughty balloon does not escape to an item that the same order takes', async () => {
  // With too few points in the pool, the balloon would be caught for that reason, and the test
  // would prove nothing about the order.
  balloons.pool.add(80);
  mark(at(0, 0), MarkKind.Special);
  const taken = [at(0, 0), at(1, 0), at(2, 0)];
  const pairs = taken.map(({ vector }) => ({ vector, position: { x: 0, y: 0 } }));
  void board().orders.flyGridToPos(pairs, taken);
  const isElsewhere = screen.board.boardGrids.some(({ item }) => item?.payload.balloon?.isLimit);
  // All three pies leave together, so none of them may become the refuge. The balloon is caught
  // and pays double: 2 × 4 = 8.
  expect([isElsewhere, points()]).toEqual([false, 8]);
});

it('the naughty balloon moves to its new item at once if the player touches the screen', async () => {
  balloons.pool.add(80);
  mark(at(0, 0), MarkKind.Special);
  board().refresh();
  await screen.stage.seconds(0.5);
  void board().orders.flyGridToPos([{ vector: { x: 0, y: 0 }, position: { x: 0, y: 0 } }], [at(0, 0)]);
  await screen.stage.seconds(1);
  // The mark already belongs to the new item while the mask still covers the screen and the
  // balloon is on its way. The tap only shortens the animation.
  const refuge = screen.board.boardGrids.find(({ item }) => item?.payload.balloon?.isLimit) ?? expect.fail();
  expect([isMasked(), points()]).toEqual([true, 4]);
  screen.stage.tap();
  await screen.stage.seconds(0.2);
  expect(isMasked()).toBe(false);
  expect(engine.root.find('line')?.parent?.position).toEqual(refuge.rect.center);
});

it('the naughty balloon appears over its item as soon as its prefab is loaded', async () => {
  const { stage } = screen;
  const template = 'remote/-balloon/board/board_limit_balloon';
  // The prefab is removed from the pool and the page is built again below, so that the page has to
  // load it anew while it is unavailable.
  stage.entry.getManager(RecyclePoolManager)?.removeRecyclePrefab(template);
  const bring = stage.makeUnavailable(template);
  const page = stage.entry.getController(BoardViewController) ?? expect.fail();
  page.destroyView();
  stage.entry.getManager(ViewManager)?.showView(page);
  await stage.seconds(1);
  balloons.pool.add(80);
  mark(at(0, 0), MarkKind.Special);
  board().refresh();
  await stage.seconds(0.2);
  expect(engine.root.find('line')).toBeUndefined();
  bring();
  // Loads again at once instead of waiting for the next attempt. The balloon must then appear
  // without another refresh() of the board.
  retryNow();
  await stage.seconds(0.2);
  expect(engine.root.find('line')?.parent?.position).toEqual(at(0, 0).rect.center);
});
