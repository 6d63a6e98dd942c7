import { afterEach, beforeEach, describe, expect, test } from 'vitest';
import orderWindow from '#content/prefabs/gameassets/-views/order/board_order_view';
import cellTemplate from '#content/prefabs/gameassets/-views/task-3/prefabs/task_bottom';
import slotTemplate from '#content/prefabs/gameassets/-views/task-3/prefabs/task_item_bg';
import rewardTemplate from '#content/prefabs/gameassets/-views/task-3/prefabs/task_reward_icon';
import barTemplate from '#content/prefabs/gameassets/-views/task-3/task_view';
import { PlayerManager } from '#data/PlayerManager';
import { TaskType } from '#data/TaskType';
import { engine } from '#engine/Engine';
import { instantiate } from '#engine/prefab/instantiate';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { BoardType } from '#framework/BoardType';
import { ResourceType } from '#framework/ResourceDefine';
import { ViewManager } from '#framework/views/ViewManager';
import '#framework/views/ViewAnimators';
import type { Stage } from '#hosts/headless/Stage';
import { BoardOrderViewController } from '../BoardOrderViewController';
import type { GameBoardGrid, OrderBoard } from '../boardSide';
import '../BoardOrderView';
import type { TaskManager } from '../TaskManager';
import { orderRows, stageWithOrders } from '../testOrders';
import { TaskView } from './TaskView';

const VIEWS = 'gameassets/-views';

let stage: Stage;
let orders: TaskManager;
let board: FakeBoard;
let bar: TaskView;

/** Cells with items; what is taken arrives a little later. */
class FakeBoard implements OrderBoard {
  readonly grids: GameBoardGrid[];
  constructor(items: readonly string[]) {
    this.grids = items.map((itemId, x) => {
      const grid = {
        isEmpty: false,
        vector: { x, y: 0 },
        item: { itemId, isFrozen: false, payload: {} } as GameBoardGrid['item'],
        clearItem() {
          grid.item = undefined;
        },
      };
      return grid;
    });
  }

  get items(): string[] {
    return this.grids.flatMap((grid) => grid.item?.itemId ?? []);
  }

  getLegalItemsByInfo(...wanted: readonly { itemId: string }[]) {
    return { validGrids: this.grids.filter(({ item }) => wanted.some(({ itemId }) => itemId === item?.itemId)) };
  }

  async flyGridToPos(_pairs: readonly object[], grids: readonly GameBoardGrid[]): Promise<void> {
    for (const grid of grids) grid.clearItem();
    await new Promise<void>((resolve) => engine.scheduler.once(0.3, () => resolve()));
  }

  flyWareItemToPos(): void {}
}

const stars = () => PlayerManager.instance?.userResData.getResourceByType(ResourceType.Star);
const doing = () => orders.getAllDoingTasks(BoardType.MAIN).map(({ taskId }) => taskId);
const order = (taskId: string) => {
  const found = orders.getTaskById(taskId, TaskType.MainTask);
  if (!found) throw new Error(`There is no order ${taskId}.`);
  return found;
};
/** As the board does after every change. */
const mark = () => {
  const warehouse = PlayerManager.instance?.userData.unclaimedData.wareHouseDatas.map((slot) => slot.itemData?.itemId);
  for (const task of orders.getAllDoingTasks(BoardType.MAIN)) {
    const held = [...board.items, ...(warehouse ?? [])];
    for (const item of task.taskItems) {
      const index = held.indexOf(item.goodId);
      item.isComplete = index >= 0;
      if (index >= 0) held.splice(index, 1);
    }
  }
  orders.updateTaskView(true, BoardType.MAIN);
};

async function openBar(rows: Parameters<typeof orderRows>[0], items: readonly string[], most = 30): Promise<void> {
  ({ stage, orders } = stageWithOrders({ 30044: most }));
  stage.prefab(`${VIEWS}/task-3/prefabs/task_item_bg`, slotTemplate);
  stage.prefab(`${VIEWS}/task-3/prefabs/task_reward_icon`, rewardTemplate);
  stage.prefab(`${VIEWS}/task-3/prefabs/task_bottom`, cellTemplate);
  stage.prefab(`${VIEWS}/task-3/task_view`, barTemplate);
  stage.prefab(`${VIEWS}/order/board_order_view`, orderWindow);
  orderRows(rows);
  orders.initTasks();
  board = new FakeBoard(items);
  bar = new TaskView();
  const template = await stage.entry.getManager(AssetsManager)?.loadPrefabAsync(`${VIEWS}/task-3/task_view`);
  if (!template) throw new Error('There is no template for the bar.');
  const node = instantiate(template);
  engine.root.addChild(node);
  bar.bindNode(node);
  bar.gameBoardView = board;
  bar.onOpen();
  mark();
  await stage.seconds(1);
}

afterEach(() => {
  expect(stage.logged('error')).toEqual([]);
});

describe('handing in', () => {
  beforeEach(() =>
    openBar(
      [
        { id: '1', taskgroup: 8, taskItems: ['10001', '10002'], rewardMagicnum: 7, rewardItems: ['10003'] },
        { id: '2', taskgroup: 8, taskItems: ['10001'], unlockId: ['1'] },
      ],
      ['10001', '10004', '10002', '10001'],
    ),
  );

  test('takes what is wanted, pays, and makes room for the next order; at no moment half of it', async () => {
    const moments = new Set<string>();
    const look = () => moments.add(JSON.stringify([board.items.length, stars(), doing()]));
    look();
    expect(bar.completeTask(order('1'))).toBe(true);
    expect(bar.completeTask(order('1'))).toBe(false);
    for (let frame = 0; frame < 180; frame++) {
      look();
      await stage.frames();
    }
    look();
    expect([...moments]).toEqual([JSON.stringify([4, 0, ['1']]), JSON.stringify([2, 7, ['2']])]);
    expect(board.items).toEqual(['10004', '10001']);
    expect(PlayerManager.instance?.userData.unclaimedData.unclaimedItemData.has('10003')).toBe(true);
    expect([bar.isCompleting, bar.cellOf(order('1')), bar.cellOf(order('2'))?.boundNode.scale]).toEqual([
      false,
      undefined,
      1,
    ]);
  });

  test('an order whose marks are wrong is not paid, and stays', async () => {
    board.grids[2]?.clearItem();
    expect(bar.completeTask(order('1'))).toBe(true);
    await stage.seconds(2);
    expect([stars(), doing(), board.items]).toEqual([0, ['1'], ['10001', '10004', '10001']]);
    expect(stage.logged('error').splice(0)).toHaveLength(1);
    stage.host.logged.length = 0;
  });

  describe('with things from the warehouse', () => {
    let question: BoardOrderViewController;
    const slot = () => PlayerManager.instance?.userData.unclaimedData.wareHouseDatas[0];

    beforeEach(async () => {
      const views = stage.entry.getManager(ViewManager);
      question = stage.entry.addController(BoardOrderViewController);
      if (views) question.gm_init(views);
      board.grids[2]?.clearItem();
      const stored = slot();
      if (stored)
        stored.itemData = { itemId: '10002', serialization: () => undefined, deserialization: () => undefined };
      mark();
      expect(bar.completeTask(order('1'))).toBe(true);
      await stage.seconds(0.5);
    });

    test.each([
      ['cancels', () => question.onCancelHandle()],
      ['loses the window', () => question.hideView()],
    ])('the player %s: nothing has happened, and the order can be handed in again', async (_what, leave) => {
      leave();
      await stage.seconds(2);
      expect([stars(), doing(), board.items.length, slot()?.itemData?.itemId]).toEqual([0, ['1'], 3, '10002']);
      expect(bar.completeTask(order('1'))).toBe(true);
    });

    test('the player goes on: board and warehouse give one thing each', async () => {
      expect(question.idsArray).toEqual([{ Itemid: '10002', wareId: '1' }]);
      question.onGoOnHandle();
      await stage.seconds(2);
      expect([stars(), doing(), board.items, slot()?.itemData]).toEqual([7, ['2'], ['10004', '10001'], undefined]);
    });

    test('a thing that went while the player thought about it is not paid for', async () => {
      board.grids[0]?.clearItem();
      board.grids[3]?.clearItem();
      question.onGoOnHandle();
      await stage.seconds(2);
      expect([stars(), doing(), slot()?.itemData?.itemId]).toEqual([0, ['1'], '10002']);
    });
  });
});

describe('thirty orders', () => {
  const many = Array.from({ length: 45 }, (_, index) => ({
    id: String(100 + index),
    taskgroup: 8,
    taskItems: index % 2 ? ['10002'] : ['10001', '10003', '10003'],
  }));

  beforeEach(() => openBar(many, ['10002']));

  test('ready ones come first, only those in sight are drawn, and cells are used again', async () => {
    const cells = doing().map((id) => bar.cellOf(order(id)));
    expect(cells.filter(Boolean)).toHaveLength(30);
    expect(cells.filter((cell) => cell?.boundNode.active).length).toBeLessThan(7);
    const first = orders.getSortAllDoingTasks(BoardType.MAIN)[0];
    expect([first?.taskItems.length, first && bar.cellOf(first)?.index]).toEqual([1, 0]);
    const nodes = bar.strip.children.length;
    for (let round = 0; round < 5; round++) {
      const [ready] = orders.getSortAllDoingTasks(BoardType.MAIN);
      if (ready) bar.completeTask(ready);
      await stage.seconds(2);
      board.grids[0] = new FakeBoard(['10002']).grids[0] as GameBoardGrid;
      mark();
    }
    expect([stars(), doing().length, bar.strip.children.length]).toEqual([15, 30, nodes]);
  });
});
