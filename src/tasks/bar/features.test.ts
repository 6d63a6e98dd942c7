/*
 * Defines an invented event with entrances, a handler and a cell for timed orders, plus a
 * fortunate cat made of empty nodes, and checks how the order bar treats them. The classes are
 * registered by name when the module loads, before a stage is opened. The objects pancakes and cat
 * hold the state that these classes and hooks read, so a test steers the event by changing a
 * field. The setup before each test resets the event and withdraws its entrances, while tests that
 * switch the cat on also switch it off.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { BoardController } from '#board/registry/BoardController';
import { ChefTaskModel, LuckyCatModel } from '#config/generated/models';
import changeBoard from '#content/prefabs/remote/-views/changeboard/change_board_view';
import { TaskState } from '#data/enums/TaskState';
import { TaskType } from '#data/enums/TaskType';
import { PlayerManager } from '#data/PlayerManager';
import { fillTable } from '#data/testing/testTables';
import { Prefab } from '#engine/assets/assets';
import type { Rect } from '#engine/math';
import { compilePrefab, node } from '#engine/prefab/builder';
import '#events/chef/ChefTaskBottom';
import '#events/chef/ChefTaskHandler';
import { SnowQuestion } from '#events/dicetrip/SnowQuestion';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { retryNow } from '#framework/assets/retryUntilLoaded';
import { registerClass } from '#framework/classes/registry';
import { BoardType } from '#framework/constants/BoardType';
import { EventName } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { AudioPath } from '#framework/generated/AudioPath';
import { EventManager } from '#framework/hooks/EventManager';
import { TickManager } from '#framework/time/TickManager';
import { ChildView } from '#framework/views/ChildView';
import { ViewManager } from '#framework/views/ViewManager';
import { CELL, OrderBarStage } from '#hosts/headless/OrderBarStage';
import { make } from '#schema/codec';
import { EnRewardType, RewardItemSchema } from '#schema/pb';
import type { BaseTaskBottom } from '../cells/BaseTaskBottom';
import { drawCatReward, isCatWorking } from '../cells/fortunateCat';
import { TaskBottom } from '../cells/TaskBottom';
import { TaskHandler } from '../handlers/TaskHandler';
import { orderBarOpened, orderHandedIn } from '../orderMoments';
import { BaseTask } from '../orders/BaseTask';
import { BoardChangeType, eventBoardSwitch } from './BoardChangeView';
import { registerSideCell } from './sideCellRows';
import { TaskView } from './TaskView';
import type { TimedEvent } from './TimedEvent';
import { canOpenNextRun, timedEvent } from './timedOrders';

const heard: string[] = [];
// Vitest moves this call above the imports and above heard. That works because heard is read when
// a sound is played, not when the factory runs.
vi.mock('#framework/sound/playSound', () => ({ playSound: (path: string) => void heard.push(path) }));

/* An invented live event with an entrance and timed orders on the order bar. */

const pancakes = {
  isOpen: true,
  ids: ['71'],
  width: 90,
  counted: 0,
  shown: [] as string[],
  early: 0 as number | undefined,
};

/**
 * An entrance whose node is built in memory. Calling refreshCall makes the bar check again whether
 * the entrance is still wanted.
 */
@registerClass('PancakeEntrance')
class PancakeEntrance extends ChildView {
  refreshCall: (() => void) | undefined;

  /**
   * Records the width that the bar reports during loading. game can still be unset here, because
   * some tests register the entrance before they open the stage.
   */
  async loadPrefab(): Promise<Prefab> {
    // A tutorial can ask for the entrance while its prefab is still loading.
    pancakes.early = game?.bar.entranceRect('PancakeEntrance').width;
    // The width is read while loading, so a test has to set it before the entrance is loaded.
    return new Prefab('pancake', compilePrefab('pancake', node('pancake', { size: [pancakes.width, 90] })));
  }
  canShow(): boolean {
    return true;
  }
  getViewRect(): Rect {
    return this.boundNode.worldBounds;
  }
  showView(): void {
    this.show();
  }
  hideView(): void {
    this.hide();
  }
}

/**
 * A second entrance under its own name. It inherits loadPrefab, so a spy on the prototype of
 * PancakeEntrance sees its loads too.
 */
@registerClass('SyrupEntrance')
class SyrupEntrance extends PancakeEntrance {}

/**
 * Handler of the event's timed orders. It offers one order at a time, and can offer a completed order again
 * immediately.
 */
registerClass('WorkshopTaskHandler')(
  class extends TaskHandler {
    /**
     * Registers one order per id. They pay 0 stars, so the stars counted in the tests come from
     * other orders.
     */
    initTasks(): void {
      for (const id of pancakes.ids) {
        this.registerTask(
          new BaseTask({ id, taskType: this.taskType, taskItems: ['10001'], rewardMagicnum: 0, rewardItems: [] }),
        );
      }
    }
    /**
     * With one slot, two ids give two orders that take turns in the bar instead of standing side
     * by side.
     */
    maxAcceptCount(): number {
      return 1;
    }
    /**
     * Reads the flag at each call, so the orders become invalid as soon as isOpen changes, without
     * any signal to the bar.
     */
    isTaskValid(board: BoardType): boolean {
      return board === BoardType.MAIN && pancakes.isOpen;
    }
    /**
     * The completed order first returns to the state from which orders are accepted. Otherwise
     * nothing would be left to offer when 71 is the sole id. With 71 and 72 the waiting one goes
     * first, so 71 is followed by 72, and 72 by 71.
     */
    findNextTask(previousId?: string): BaseTask[] {
      const previous = previousId ? this.getTaskById(previousId) : undefined;
      if (previous) this.setTaskState(previous, TaskState.CanNotAccept);
      return this.accept(this.getCanNotAccept().slice(0, this.unusedSlotCount), 'pancake');
    }
  },
);

registerClass('WorkshopTaskBottom')(
  class extends TaskBottom {
    static loadPrefab(): Promise<Prefab | undefined> {
      return Entry.getManager(AssetsManager)?.loadPrefabAsync(CELL) ?? Promise.resolve(undefined);
    }
    /**
     * Lets the next order move into this cell instead of a new one. The timed order tests rely on
     * this when they hold on to one cell.
     */
    override get staysForNextOrder(): boolean {
      return true;
    }
    /**
     * The cell already holds the next order when this runs, so the argument and this.task can
     * differ. With a single id both are 71.
     */
    override onTaskComplete({ taskId }: BaseTask): void {
      pancakes.shown.push(`${taskId} done, ${this.task?.taskId} next`);
    }
  },
);

/** A fortunate cat whose parts are empty nodes. */
const cat = { isWorking: false };
isCatWorking.attach('FortunateCatController', () => cat.isWorking);
// The amount equals the level, so the number of diamonds that a test finds tells which level was
// drawn.
drawCatReward.attach('FortunateCatController', (level) =>
  cat.isWorking ? make(RewardItemSchema, { type: EnRewardType.REWARD_TYPE_DIAMOND, amount: level }) : undefined,
);

/**
 * Gives the three parts below an empty node as their prefab. Their methods do nothing, but have to
 * exist for the cells to call them.
 */
class CatPart extends ChildView {
  static async loadPrefab(): Promise<Prefab> {
    return new Prefab('cat', compilePrefab('cat', node('cat')));
  }
}
registerClass('FortunateCatTaskText')(
  class extends CatPart {
    updateTime(): void {}
  },
);
registerClass('FortunateCatTaskSpine')(
  class extends CatPart {
    playCatSpine(): void {}
  },
);
registerClass('FortunateCatTaskIcon')(
  class extends CatPart {
    updateView(): void {}
    async playShakingAnim(): Promise<void> {}
    hideTips(): void {}
  },
);

let game: OrderBarStage;
/**
 * Returns the cells of the accepted orders of one type, in the order of the handler. Orders
 * without a cell are dropped, and a missing handler gives an empty list.
 */
const cells = (type: TaskType): BaseTaskBottom[] =>
  game.orders
    .getTaskHandler(type)
    ?.getDoingTasks()
    .flatMap((order) => game.bar.cellOf(order) ?? []) ?? [];

beforeEach(() => {
  Object.assign(pancakes, { isOpen: true, ids: ['71'], width: 90, counted: 0, shown: [] });
  // A new registration takes the place of the one from an earlier test. With no boards and a
  // constant false, neither entrance appears until a test registers it again.
  for (const cell of [PancakeEntrance, SyrupEntrance]) registerSideCell({ cell, boards: [], isWanted: () => false });
});

afterEach(() => {
  expect(game?.stage.logTexts('error') ?? []).toEqual([]);
});

test('adds the entrance of an event during the game, and removes it when the event ends', async () => {
  game = await OrderBarStage.open([{ id: '1', taskgroup: 8 }], []);
  expect(game.bar.entranceRect('PancakeEntrance').width).toBe(0);
  registerSideCell({ cell: PancakeEntrance, boards: [BoardType.MAIN], isWanted: () => pancakes.isOpen });
  await game.stage.seconds(1);
  // Sets the visibility first, because an entrance on a hidden bar has to report the width 0 even
  // when it is loaded.
  const seenWidth = (isBoardThere: boolean) => {
    game.bar.boundNode.active = isBoardThere;
    return game.bar.entranceRect('PancakeEntrance').width;
  };
  expect([pancakes.early, seenWidth(false), seenWidth(true)]).toEqual([0, 0, 90]);
  pancakes.isOpen = false;
  // Fetched before the refresh, because the bar then removes it from the map, and the view itself
  // still has to be checked.
  const entrance = game.bar.entranceMap.get('PancakeEntrance') as PancakeEntrance | undefined;
  entrance?.refreshCall?.();
  await game.stage.seconds(1);
  expect([game.bar.entranceMap.size, entrance?.isValid()]).toEqual([0, false]);
});

test.each([
  ['appears in its own position when a later attempt succeeds', true, 90],
  ['does not appear if its event has ended by then', false, 0],
])('an entrance whose prefab cannot be loaded at first %s', async (_what, isOpen, width) => {
  // Rejects the first call alone. The pancake entrance is registered first and gets the failure,
  // while the syrup entrance loads normally.
  const load = vi.spyOn(PancakeEntrance.prototype, 'loadPrefab').mockRejectedValueOnce(new Error('The line is gone.'));
  registerSideCell({ cell: PancakeEntrance, boards: [BoardType.MAIN], isWanted: () => pancakes.isOpen });
  registerSideCell({ cell: SyrupEntrance, boards: [BoardType.MAIN], isWanted: () => true });
  game = await OrderBarStage.open([{ id: '1', taskgroup: 8 }], []);
  await game.stage.seconds(1);
  const late = () => game.bar.entranceRect('PancakeEntrance');
  const next = () => game.bar.entranceRect('SyrupEntrance');
  // Two calls: the failed load of the pancake entrance, and the load of the syrup entrance, which
  // shares the method.
  expect([load.mock.calls.length, late().width, next().width]).toEqual([2, 0, 90]);
  // Changed before the later attempt. In the second row the event is over by then, so the entrance
  // must stay away even though its prefab can be loaded.
  pancakes.isOpen = isOpen;
  game.bar.onOpen();
  await game.stage.seconds(1);
  retryNow();
  await game.stage.seconds(1);
  expect(late().width).toBe(width);
  // The position follows the order of registration, not the order in which the prefabs arrive.
  expect(late().x).toBeLessThan(next().x);
  // The spy sits on the prototype, which the following tests use too.
  load.mockRestore();
});

test('scrolls to a ready order behind a wide entrance', async () => {
  pancakes.width = 700;
  registerSideCell({ cell: PancakeEntrance, boards: [BoardType.MAIN], isWanted: () => pancakes.isOpen });
  game = await OrderBarStage.open([{ id: '1', taskgroup: 8, taskItems: ['10004'] }], ['10004']);
  await game.stage.seconds(2);
  const window = game.bar.strip.parent?.worldBounds;
  const ready = game.bar.getFirstTaskWorldRect();
  expect(game.bar.entranceRect('PancakeEntrance').width).toBe(700);
  // The order stands behind the entrance, so its right edge lies inside the window after the bar
  // has scrolled.
  expect(ready.x + ready.width).toBeLessThanOrEqual((window?.x ?? 0) + (window?.width ?? 0));
});

test('shows a requested entrance first, and the ready order when the player has closed all windows', async () => {
  pancakes.width = 700;
  registerSideCell({ cell: PancakeEntrance, boards: [BoardType.MAIN], isWanted: () => pancakes.isOpen });
  game = await OrderBarStage.open([{ id: '1', taskgroup: 8, taskItems: ['10004'] }], ['10004']);
  const seen = () => {
    const window = game.bar.strip.parent?.worldBounds ?? expect.fail('the bar has no window');
    // The full width has to lie inside the window. An entrance that is partly visible counts as
    // false.
    const isIn = (rect: Rect) => rect.x >= window.x && rect.x + rect.width <= window.x + window.width;
    return [isIn(game.bar.entranceRect('PancakeEntrance')), isIn(game.bar.getFirstTaskWorldRect())];
  };
  // In the first round the request comes while the bar is hidden, and onOpen follows. In the
  // second the bar is visible and onOpen is not called. Each round starts with the order in view,
  // so the second also shows that the bar returns to it within six seconds after the windows are
  // closed.
  for (const isThere of [false, true]) {
    await game.stage.seconds(6);
    expect(seen()).toEqual([false, true]);
    game.bar.boundNode.active = isThere;
    TaskView.requestScrollTo('PancakeEntrance');
    game.bar.boundNode.active = true;
    if (!isThere) game.bar.onOpen();
    // The help window of the event covers the bar for a while.
    const windows = vi.spyOn(ViewManager.prototype, 'showingMaskCount', 'get').mockReturnValue(1);
    // Longer than the six seconds above, so it is the open window, not a lack of time, that keeps
    // the entrance in view.
    await game.stage.seconds(9);
    expect(seen()).toEqual([true, false]);
    windows.mockRestore();
  }
});

test('adds an order that a new item of the chef event unlocks, and plays a sound', async () => {
  game = await OrderBarStage.open([{ id: '1', taskgroup: 8 }], []);
  // The fields that both rows share. The second row adds 10003 as a condition, so 92001 is held
  // back at first.
  const order = { taskType: TaskType.ChefTask, taskItems: ['10002'], rewardMagicnum: 1, rewardItems: [], unlockId: [] };
  fillTable(ChefTaskModel, [
    { ...order, id: '91001', taskgroup: 1, Levelunlockid: 0, unlockItems: [] },
    { ...order, id: '92001', taskgroup: 2, Levelunlockid: 0, unlockItems: ['10003'] },
  ]);
  game.orders.initTaskHandler(TaskType.ChefTask)?.initTasks();
  BoardController.enterBoard(BoardType.CHEF);
  game.bar.boardType = BoardType.CHEF;
  game.bar.onOpen();
  await game.stage.seconds(1);
  const guests = () => game.orders.getAllDoingTasks(BoardType.CHEF).map(({ taskId }) => taskId);
  expect(guests()).toEqual(['91001']);
  // Sounds from opening the bar must not count below.
  heard.length = 0;
  PlayerManager.instance?.userData.statisticData.addNewMergeItemId('10003');
  // No time passes after the new item is recorded, so the order and the sound have to come within
  // that same call.
  expect([guests(), heard]).toEqual([['91001', '92001'], [AudioPath.SFX_BLOCKERTREATBOX]]);
});

// The cup is offered on the main board, and the chef event on its own board, where it leads back.
// The last value also gives the expected number of calls to go, as 1 or 0.
test.each([
  ['shows the way to a cup on the main board', BoardChangeType.CUP, BoardType.MAIN, true],
  ['shows the way back on the board of the chef event', BoardChangeType.CHEF, BoardType.CHEF, true],
  ['shows no way to the chef event on the main board', BoardChangeType.CHEF, BoardType.MAIN, false],
  ['shows no way if no event has its own board', BoardChangeType.NONE, BoardType.MAIN, false],
])('%s', async (_what, type, board, isWay) => {
  let ways = 0;
  game = await OrderBarStage.open([{ id: '1', taskgroup: 8 }], []);
  game.stage.prefab('remote/-views/changeboard/change_board_view', changeBoard);
  // A falsy type makes the hook answer undefined, as if no event had its own board.
  eventBoardSwitch.attach('PancakeController', () => (type ? { type, go: () => void ways++ } : undefined));
  game.bar.boardType = board;
  game.bar.onOpen();
  await game.stage.seconds(1);
  // Detached before the checks, so that a failed check leaves nothing behind. The click below
  // still reaches go, so the view does not ask the hook again for it.
  eventBoardSwitch.detach('PancakeController');
  const way = game.bar.strip.find('change_board_view');
  expect(way?.active ?? false).toBe(isWay);
  if (way?.active) way.find('click_btn')?.emit('click');
  expect(ways).toBe(Number(isWay));
});

test('emits `orderBarOpened` when the player comes to a board', async () => {
  const opened: BoardType[] = [];
  // Attached before the stage is opened, because opening it already brings the player to a board.
  orderBarOpened.attach('PancakeController', (board) => opened.push(board));
  game = await OrderBarStage.open([{ id: '1', taskgroup: 8 }], []);
  orderBarOpened.detach('PancakeController');
  expect(opened).toEqual([BoardType.MAIN]);
});

describe('timed orders', () => {
  test.each([
    ['one', ['71'], ['71 done, 71 next', '71 done, 71 next', '71 done, 71 next']],
    ['two', ['71', '72'], ['71 done, 72 next', '72 done, 71 next', '71 done, 72 next']],
  ])('are counted each time and keep their cell, with %s different orders', async (_what, ids, shown) => {
    pancakes.ids = ids;
    // One 10001 for each of the three rounds. The normal order wants 10004, so it is not ready and
    // does not compete for them.
    game = await OrderBarStage.open([{ id: '1', taskgroup: 8, taskItems: ['10004'] }], ['10001', '10001', '10001']);
    // The player refuses this prompt, if it appears.
    const question = game.stage.controller(SnowQuestion);
    vi.spyOn(question, 'isCanShow', 'get').mockReturnValue(true);
    // A refusal must not hold back a timed order, so the count below still has to reach three.
    vi.spyOn(question, 'showPrompt').mockRejectedValue(new Error('not now'));
    orderHandedIn.attach('PancakeController', () => pancakes.counted++);
    // Fetched once for all rounds: cell.task moves on to the next order while the cell stays the
    // same object.
    const [cell] = cells(TaskType.WorkshopTask);
    for (let round = 0; round < 3; round++) {
      if (cell?.task) game.bar.completeTask(cell.task);
      await game.stage.seconds(2);
      game.updateOrderItems();
    }
    orderHandedIn.detach('PancakeController');
    expect([pancakes.counted, pancakes.shown]).toEqual([3, shown]);
    expect(cells(TaskType.WorkshopTask)[0] === cell).toBe(true);
  });

  test('disappear when the round ends without an event being dispatched', async () => {
    game = await OrderBarStage.open([{ id: '1', taskgroup: 8 }], []);
    const [cell] = cells(TaskType.WorkshopTask);
    expect(cell?.isActive()).toBe(true);
    pancakes.isOpen = false;
    // Nothing tells the bar that the round is over, so it has to notice this by itself within 21
    // seconds.
    await game.stage.seconds(21);
    expect(cell?.isActive()).toBe(false);
  });
});

// Three conditions have to hold: the pause before the first round has begun, no round is running,
// and there is time for another. Each hidden row breaks one of them.
test.each([
  ['hidden before the pause of the first round', false, false, true, false],
  ['visible between two rounds', true, false, true, true],
  ['hidden during a round', true, true, true, false],
  ['hidden if there is no time for another round', true, false, false, false],
])('the cell that starts the next round is %s', (_when, hasStarted, isRunOpen, isTimeLeft, isWanted) => {
  const run = { hasStarted, inLoopTaskTime: () => isRunOpen, canOpenTask: () => isTimeLeft };
  // The event belongs to the main board, so the chef board gets false even in the row where the
  // main board gets true.
  timedEvent.attach('PancakeController', (board) => (board === BoardType.MAIN ? (run as TimedEvent) : undefined));
  expect([BoardType.MAIN, BoardType.CHEF].map(canOpenNextRun)).toEqual([isWanted, false]);
  timedEvent.detach('PancakeController');
});

describe('while the player stays on the board', () => {
  beforeEach(async () => {
    game = await OrderBarStage.open(
      [
        { id: '1', taskgroup: 8 },
        { id: '2', taskgroup: 8, unlockId: ['1'] },
        { id: '40001', taskType: TaskType.RandomLowlyTask },
      ],
      ['10001'],
      { 30013: 180 },
    );
  });

  test('small orders appear after a while', async () => {
    expect(game.orderIds).not.toContain('40001');
    // The clock jumps ahead by 180 in one step. The bar then has 121 seconds of play to react.
    TickManager.syncLocalTime(TickManager.timestamp + 180);
    await game.stage.seconds(121);
    expect(game.orderIds).toContain('40001');
    expect(cells(TaskType.RandomLowlyTask)).toHaveLength(1);
  });

  test('an order whose time is over is replaced, without rewards and without taking items', async () => {
    const [cell] = cells(TaskType.MainTask);
    // A cell can report several times that the time of its order is over.
    for (let look = 0; look < 3; look++) cell?.onTimeoutHandler?.();
    await game.stage.seconds(1);
    // The three reports count as one: order 2 takes the place of order 1 and stays. Order 71 is
    // the timed order of the invented event, which is accepted in this stage as well.
    expect([game.orderIds, game.stars, game.board.items]).toEqual([['2', '71'], 0, ['10001']]);
  });

  test('an order is completed if its time ends while it is handed in', async () => {
    const order = game.order('1');
    game.bar.completeTask(order);
    // Follows directly on completeTask, so the hand-in is already running and wins: 3 stars are
    // paid and the 10001 is used up. An expired order would leave 0 stars and the item.
    game.bar.expire(order);
    await game.stage.seconds(2);
    expect([game.orderIds, game.stars, game.board.items]).toEqual([['2', '71'], 3, []]);
  });
});

test.each([
  ['adds a reward to an order whose cat is not loaded yet', '1', 2],
  ['adds nothing to a timed order', '71', 0],
])('the fortunate cat %s', async (_what, id, gift) => {
  fillTable(LuckyCatModel, [{ taskStarNum: [0, 5] }, { taskStarNum: [6, 15] }]);
  game = await OrderBarStage.open([{ id: '1', taskgroup: 8, rewardMagicnum: 7 }], ['10001']);
  // Switched on without dispatching an event, so the cells have not loaded a cat. The 7 stars of
  // order 1 fall into the second range, 6 to 15, which gives level 2 and therefore 2 diamonds. The
  // timed order 71 gets none.
  cat.isWorking = true;
  const diamonds = () => PlayerManager.instance?.userResData.getResourceByType(ResourceType.Diamond) ?? 0;
  const before = diamonds();
  game.bar.completeTask(game.order(id));
  await game.stage.seconds(2);
  cat.isWorking = false;
  expect([diamonds() - before, game.board.items]).toEqual([gift, []]);
});

test('the fortunate cat is on normal orders while its event gives rewards, and adds a reward to them', async () => {
  fillTable(LuckyCatModel, [{ taskStarNum: [0, 5] }, { taskStarNum: [6, 15] }]);
  game = await OrderBarStage.open(
    [
      { id: '1', taskgroup: 8, rewardMagicnum: 7 },
      { id: '2', taskgroup: 8, taskItems: ['10004'] },
    ],
    ['10001'],
  );
  cat.isWorking = true;
  // Tells the existing cells that the cat has changed, so that they can load its parts in the
  // following second.
  EventManager.instance?.dispatchEvent(EventName.UP_FORTUNATE_CAT);
  await game.stage.seconds(1);
  const seated = (type: TaskType) => cells(type).map((cell) => cell.fortunateCatTaskIcon !== undefined);
  // Both normal orders carry the cat, although order 2 lacks its item. The timed order has none.
  expect([seated(TaskType.MainTask), seated(TaskType.WorkshopTask)]).toEqual([[true, true], [false]]);
  const diamonds = () => PlayerManager.instance?.userResData.getResourceByType(ResourceType.Diamond) ?? 0;
  const before = diamonds();
  game.bar.completeTask(game.order('1'));
  // The diamonds have to be there after three frames, not at the end of the hand-in, which gets
  // two more seconds below.
  await game.stage.frames(3);
  expect(diamonds() - before).toBe(2);
  await game.stage.seconds(2);
  cat.isWorking = false;
  // This time no event is dispatched, so the cat has to leave by itself in little more than a
  // second. One normal order is left by then, hence the single entry.
  await game.stage.seconds(1.1);
  expect(seated(TaskType.MainTask)).toEqual([false]);
});
