import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { BoardController } from '#board/registry/BoardController';
import { ChefTaskModel, LuckyCatModel } from '#config/generated/models';
import changeBoard from '#content/prefabs/remote/-views/changeboard/change_board_view';
import { PlayerManager } from '#data/PlayerManager';
import { TaskState } from '#data/TaskState';
import { TaskType } from '#data/TaskType';
import { fillTable } from '#data/testTables';
import { Prefab } from '#engine/assets/assets';
import type { Rect } from '#engine/math';
import { compilePrefab, node } from '#engine/prefab/builder';
import '#events/chef/ChefTaskBottom';
import '#events/chef/ChefTaskHandler';
import { SnowQuestion } from '#events/dicetrip/SnowQuestion';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { BoardType } from '#framework/BoardType';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/EventManager';
import { EventName } from '#framework/GameEnum';
import { AudioPath } from '#framework/generated/AudioPath';
import { ResourceType } from '#framework/ResourceDefine';
import { registerClass } from '#framework/registry';
import { retryNow } from '#framework/retryUntilLoaded';
import { TickManager } from '#framework/TickManager';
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
vi.mock('#framework/playSound', () => ({ playSound: (path: string) => void heard.push(path) }));

/* A live event far above the orders: all that it brings to them stands here. */

const pancakes = {
  isOpen: true,
  ids: ['71'],
  width: 90,
  counted: 0,
  shown: [] as string[],
  early: 0 as number | undefined,
};

@registerClass('PancakeEntrance')
class PancakeEntrance extends ChildView {
  refreshCall: (() => void) | undefined;

  async loadPrefab(): Promise<Prefab> {
    // A guide may look for it already.
    pancakes.early = game?.bar.entranceRect('PancakeEntrance').width;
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

@registerClass('SyrupEntrance')
class SyrupEntrance extends PancakeEntrance {}

/** Orders of a run: one at a time, and each may come again at once. */
registerClass('WorkshopTaskHandler')(
  class extends TaskHandler {
    initTasks(): void {
      for (const id of pancakes.ids) {
        this.registerTask(
          new BaseTask({ id, taskType: this.taskType, taskItems: ['10001'], rewardMagicnum: 0, rewardItems: [] }),
        );
      }
    }
    maxAcceptCount(): number {
      return 1;
    }
    isTaskValid(board: BoardType): boolean {
      return board === BoardType.MAIN && pancakes.isOpen;
    }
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
    override get keepsPlace(): boolean {
      return true;
    }
    override onTaskComplete({ taskId }: BaseTask): void {
      pancakes.shown.push(`${taskId} done, ${this.task?.taskId} next`);
    }
  },
);

/** The fortunate cat of a test: each of its parts is a blank picture. */
const cat = { isWorking: false };
isCatWorking.attach('FortunateCatController', () => cat.isWorking);
drawCatReward.attach('FortunateCatController', (level) =>
  cat.isWorking ? make(RewardItemSchema, { type: EnRewardType.REWARD_TYPE_DIAMOND, amount: level }) : undefined,
);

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
const cells = (type: TaskType): BaseTaskBottom[] =>
  game.orders
    .getTaskHandler(type)
    ?.getDoingTasks()
    .flatMap((order) => game.bar.cellOf(order) ?? []) ?? [];

beforeEach(() => {
  Object.assign(pancakes, { isOpen: true, ids: ['71'], width: 90, counted: 0, shown: [] });
  for (const cell of [PancakeEntrance, SyrupEntrance]) registerSideCell({ cell, boards: [], isWanted: () => false });
});

afterEach(() => {
  expect(game?.stage.logged('error') ?? []).toEqual([]);
});

test('an event brings its entrance while somebody plays, and takes it away', async () => {
  game = await OrderBarStage.open([{ id: '1', taskgroup: 8 }], []);
  expect(game.bar.entranceRect('PancakeEntrance').width).toBe(0);
  registerSideCell({ cell: PancakeEntrance, boards: [BoardType.MAIN], isWanted: () => pancakes.isOpen });
  await game.stage.seconds(1);
  const seenWidth = (isBoardThere: boolean) => {
    game.bar.boundNode.active = isBoardThere;
    return game.bar.entranceRect('PancakeEntrance').width;
  };
  expect([pancakes.early, seenWidth(false), seenWidth(true)]).toEqual([0, 0, 90]);
  pancakes.isOpen = false;
  const entrance = game.bar.entranceMap.get('PancakeEntrance') as PancakeEntrance | undefined;
  entrance?.refreshCall?.();
  await game.stage.seconds(1);
  expect([game.bar.entranceMap.size, entrance?.isValid()]).toEqual([0, false]);
});

test.each([
  ['enters once it has come, in its own place', true, 90],
  ['stays away when its event has ended by then', false, 0],
])('an entrance whose template fails %s', async (_what, isOpen, width) => {
  const load = vi.spyOn(PancakeEntrance.prototype, 'loadPrefab').mockRejectedValueOnce(new Error('The line is gone.'));
  registerSideCell({ cell: PancakeEntrance, boards: [BoardType.MAIN], isWanted: () => pancakes.isOpen });
  registerSideCell({ cell: SyrupEntrance, boards: [BoardType.MAIN], isWanted: () => true });
  game = await OrderBarStage.open([{ id: '1', taskgroup: 8 }], []);
  await game.stage.seconds(1);
  const late = () => game.bar.entranceRect('PancakeEntrance');
  const next = () => game.bar.entranceRect('SyrupEntrance');
  expect([load.mock.calls.length, late().width, next().width]).toEqual([2, 0, 90]);
  pancakes.isOpen = isOpen;
  game.bar.onOpen();
  await game.stage.seconds(1);
  retryNow();
  await game.stage.seconds(1);
  expect(late().width).toBe(width);
  expect(late().x).toBeLessThan(next().x);
  load.mockRestore();
});

test('what can be handed in shows, however much stands before it', async () => {
  pancakes.width = 700;
  registerSideCell({ cell: PancakeEntrance, boards: [BoardType.MAIN], isWanted: () => pancakes.isOpen });
  game = await OrderBarStage.open([{ id: '1', taskgroup: 8, taskItems: ['10004'] }], ['10004']);
  await game.stage.seconds(2);
  const window = game.bar.strip.parent?.worldBounds;
  const ready = game.bar.getFirstTaskWorldRect();
  expect(game.bar.entranceRect('PancakeEntrance').width).toBe(700);
  expect(ready.x + ready.width).toBeLessThanOrEqual((window?.x ?? 0) + (window?.width ?? 0));
});

test('who was invited to an event sees its entrance first, and then who can be served', async () => {
  pancakes.width = 700;
  registerSideCell({ cell: PancakeEntrance, boards: [BoardType.MAIN], isWanted: () => pancakes.isOpen });
  game = await OrderBarStage.open([{ id: '1', taskgroup: 8, taskItems: ['10004'] }], ['10004']);
  const seen = () => {
    const window = game.bar.strip.parent?.worldBounds ?? expect.fail('the bar has no window');
    const isIn = (rect: Rect) => rect.x >= window.x && rect.x + rect.width <= window.x + window.width;
    return [isIn(game.bar.entranceRect('PancakeEntrance')), isIn(game.bar.getFirstTaskWorldRect())];
  };
  for (const isThere of [false, true]) {
    await game.stage.seconds(6);
    expect(seen()).toEqual([false, true]);
    game.bar.boundNode.active = isThere;
    TaskView.requestScrollTo('PancakeEntrance');
    game.bar.boundNode.active = true;
    if (!isThere) game.bar.onOpen();
    // The rules of the event lie over it for a while.
    const windows = vi.spyOn(ViewManager.prototype, 'showingMaskCount', 'get').mockReturnValue(1);
    await game.stage.seconds(9);
    expect(seen()).toEqual([true, false]);
    windows.mockRestore();
  }
});

test('a new thing of the kitchen brings the guest who wants it, and he is heard', async () => {
  game = await OrderBarStage.open([{ id: '1', taskgroup: 8 }], []);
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
  heard.length = 0;
  PlayerManager.instance?.userData.statisticData.addNewMergeItemId('10003');
  expect([guests(), heard]).toEqual([['91001', '92001'], [AudioPath.SFX_BLOCKERTREATBOX]]);
});

test.each([
  ['a cup is reached from the main board', BoardChangeType.CUP, BoardType.MAIN, true],
  ['the kitchen leads back', BoardChangeType.CHEF, BoardType.CHEF, true],
  ['the kitchen has another way in', BoardChangeType.CHEF, BoardType.MAIN, false],
  ['without a second board there is no way', BoardChangeType.NONE, BoardType.MAIN, false],
])('%s', async (_what, type, board, isWay) => {
  let ways = 0;
  game = await OrderBarStage.open([{ id: '1', taskgroup: 8 }], []);
  game.stage.prefab('remote/-views/changeboard/change_board_view', changeBoard);
  eventBoardSwitch.attach('PancakeController', () => (type ? { type, go: () => void ways++ } : undefined));
  game.bar.boardType = board;
  game.bar.onOpen();
  await game.stage.seconds(1);
  eventBoardSwitch.detach('PancakeController');
  const way = game.bar.strip.find('change_board_view');
  expect(way?.active ?? false).toBe(isWay);
  if (way?.active) way.find('click_btn')?.emit('click');
  expect(ways).toBe(Number(isWay));
});

test('a board that shows its orders says so', async () => {
  const opened: BoardType[] = [];
  orderBarOpened.attach('PancakeController', (board) => opened.push(board));
  game = await OrderBarStage.open([{ id: '1', taskgroup: 8 }], []);
  orderBarOpened.detach('PancakeController');
  expect(opened).toEqual([BoardType.MAIN]);
});

describe('orders of a run', () => {
  test.each([
    ['one', ['71'], ['71 done, 71 next', '71 done, 71 next', '71 done, 71 next']],
    ['two', ['71', '72'], ['71 done, 72 next', '72 done, 71 next', '71 done, 72 next']],
  ])('of %s are counted each time, on the same cell', async (_what, ids, shown) => {
    pancakes.ids = ids;
    game = await OrderBarStage.open([{ id: '1', taskgroup: 8, taskItems: ['10004'] }], ['10001', '10001', '10001']);
    // This player would never agree.
    const question = game.stage.controller(SnowQuestion);
    vi.spyOn(question, 'isCanShow', 'get').mockReturnValue(true);
    vi.spyOn(question, 'showPrompt').mockRejectedValue(new Error('not now'));
    orderHandedIn.attach('PancakeController', () => pancakes.counted++);
    const [cell] = cells(TaskType.WorkshopTask);
    for (let round = 0; round < 3; round++) {
      if (cell?.task) game.bar.completeTask(cell.task);
      await game.stage.seconds(2);
      game.mark();
    }
    orderHandedIn.detach('PancakeController');
    expect([pancakes.counted, pancakes.shown]).toEqual([3, shown]);
    expect(cells(TaskType.WorkshopTask)[0] === cell).toBe(true);
  });

  test('go when the run ends without a word', async () => {
    game = await OrderBarStage.open([{ id: '1', taskgroup: 8 }], []);
    const [cell] = cells(TaskType.WorkshopTask);
    expect(cell?.isActive()).toBe(true);
    pancakes.isOpen = false;
    await game.stage.seconds(21);
    expect(cell?.isActive()).toBe(false);
  });
});

test.each([
  ['before the first run was started', false, false, true, false],
  ['between two runs', true, false, true, true],
  ['during a run', true, true, true, false],
  ['when no run fits in any more', true, false, false, false],
])('the cell that waits for a run: %s', (_when, hasStarted, isRunOpen, isTimeLeft, isWanted) => {
  const run = { hasStarted, inLoopTaskTime: () => isRunOpen, canOpenTask: () => isTimeLeft };
  timedEvent.attach('PancakeController', (board) => (board === BoardType.MAIN ? (run as TimedEvent) : undefined));
  expect([BoardType.MAIN, BoardType.CHEF].map(canOpenNextRun)).toEqual([isWanted, false]);
  timedEvent.detach('PancakeController');
});

describe('who stays on the board', () => {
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

  test('gets the small orders that come with time', async () => {
    expect(game.doing).not.toContain('40001');
    TickManager.syncLocalTime(TickManager.timestamp + 180);
    await game.stage.seconds(121);
    expect(game.doing).toContain('40001');
    expect(cells(TaskType.RandomLowlyTask)).toHaveLength(1);
  });

  test('loses an order whose time is up, and the next ones come; nothing is paid or taken', async () => {
    const [cell] = cells(TaskType.MainTask);
    // Cells say so at each look.
    for (let look = 0; look < 3; look++) cell?.onTimeoutHandler?.();
    await game.stage.seconds(1);
    expect([game.doing, game.stars, game.board.items]).toEqual([['2', '71'], 0, ['10001']]);
  });

  test('keeps an order that is being handed in when its time is up', async () => {
    const order = game.order('1');
    game.bar.completeTask(order);
    game.bar.expire(order);
    await game.stage.seconds(2);
    expect([game.doing, game.stars, game.board.items]).toEqual([['2', '71'], 3, []]);
  });
});

test.each([
  ['an order whose cat has not come into the picture yet', '1', 2],
  ['one against the clock, which has none', '71', 0],
])('the fortunate cat and %s', async (_what, id, gift) => {
  fillTable(LuckyCatModel, [{ taskStarNum: [0, 5] }, { taskStarNum: [6, 15] }]);
  game = await OrderBarStage.open([{ id: '1', taskgroup: 8, rewardMagicnum: 7 }], ['10001']);
  cat.isWorking = true;
  const diamonds = () => PlayerManager.instance?.userResData.getResourceByType(ResourceType.Diamond) ?? 0;
  const before = diamonds();
  game.bar.completeTask(game.order(id));
  await game.stage.seconds(2);
  cat.isWorking = false;
  expect([diamonds() - before, game.board.items]).toEqual([gift, []]);
});

test('the fortunate cat sits on orders while its right runs, and adds to what they pay', async () => {
  fillTable(LuckyCatModel, [{ taskStarNum: [0, 5] }, { taskStarNum: [6, 15] }]);
  game = await OrderBarStage.open(
    [
      { id: '1', taskgroup: 8, rewardMagicnum: 7 },
      { id: '2', taskgroup: 8, taskItems: ['10004'] },
    ],
    ['10001'],
  );
  cat.isWorking = true;
  EventManager.instance?.dispatchEvent(EventName.UP_FORTUNATE_CAT);
  await game.stage.seconds(1);
  const seated = (type: TaskType) => cells(type).map((cell) => cell.fortunateCatTaskIcon !== undefined);
  expect([seated(TaskType.MainTask), seated(TaskType.WorkshopTask)]).toEqual([[true, true], [false]]);
  const diamonds = () => PlayerManager.instance?.userResData.getResourceByType(ResourceType.Diamond) ?? 0;
  const before = diamonds();
  game.bar.completeTask(game.order('1'));
  await game.stage.frames(3);
  expect(diamonds() - before).toBe(2);
  await game.stage.seconds(2);
  cat.isWorking = false;
  await game.stage.seconds(1.1);
  expect(seated(TaskType.MainTask)).toEqual([false]);
});
