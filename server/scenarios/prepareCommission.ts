/*
 * Sets up one commission order with the real task code and returns two actions for a test. `earn`
 * accepts the commission and places the needed items; `tap` hands them in, first on the server and
 * then on the page. Both work on the same order and the same save, so `earn` has to come before
 * `tap`.
 */
import { expect } from 'vitest';
import { TaskState } from '#data/enums/TaskState';
import { TaskType } from '#data/enums/TaskType';
import { BoardType } from '#framework/constants/BoardType';
import type { OrderBoard } from '#tasks/handin/OrderBoard';
import type { GamePage } from './GamePage';
import type { playEvents } from './playEvents';

type Instance = Awaited<ReturnType<typeof playEvents>>;

/** Prepares the first order of a commission. */
export async function prepareCommission({ controllers, game: { board }, save }: GamePage, instance: Instance) {
  const { TaskManager } = await import('#tasks/TaskManager');
  const { EntrustController } = await import('#story/errands/EntrustController');
  await import('#story/errands/EntrustTaskHandler');
  const { handInOnServer } = await import('#tasks/handin/handInOnServer');
  const { handInOrder } = await import('#tasks/handin/handInOrder');
  const { planTake } = await import('#tasks/handin/planTake');
  const { newItem } = await import('#board/items/newItem');
  const { userData } = save;
  const main = userData.boardData ?? expect.fail('no board');
  if (!main.gameBoard.isInit) main.gameBoard.initBoardGrids(board.BoardSize);
  controllers.set('EntrustController', instance.addController(EntrustController));
  const orders = instance.addManager(TaskManager);
  // Loads the orders of this type, from which the next line takes its own.
  orders.initTasks([TaskType.EntrustTask]);
  const order = orders.getTaskById('22700010', TaskType.EntrustTask) ?? expect.fail('no order');
  const position = { x: 0, y: 0 };
  const neededItems = order.taskItems.map(({ goodId: itemId }) => ({ itemId, position }));
  const width = board.BoardSize.width;
  // Has only the one method that is needed here. It numbers the cells row by row: with a width of
  // 7, x 2 and y 1 give 2 + 1 × 7 = 9.
  const orderBoard = { indexForGrid: ({ vector }) => vector.x + vector.y * width } as OrderBoard;
  // Planned anew at each tap, because an earlier hand-in changes the board and the warehouse.
  const plan = () => planTake(neededItems, main.gameBoard.boardGrids, userData.unclaimedData.wareHouseDatas);
  return {
    earn: () => {
      Object.assign(userData.entrustData.getOrCreateEntrustData('2270001'), { hadGift: true, isAccepted: true });
      orders.getTaskHandler(TaskType.EntrustTask)?.setTaskState(order, TaskState.DoTasking);
      // The player has each item three times. One kind is on the board, the other one in the warehouse.
      const [onBoard = '', stored = ''] = neededItems.map(({ itemId }) => itemId);
      for (const cell of main.gameBoard.boardGrids.slice(0, 3)) cell.item = newItem(onBoard);
      for (const slot of userData.unclaimedData.wareHouseDatas.slice(0, 3))
        Object.assign(slot, { unlocked: true, itemData: newItem(stored) });
    },
    tap: async () => {
      const items = plan();
      // Outside the state `DoTasking`, or without a plan, a tap does nothing, so tapping again
      // after a finished order is harmless.
      if (order.taskState !== TaskState.DoTasking || !items) return;
      const granted = await handInOnServer(order, items, BoardType.MAIN, orderBoard);
      const view = { boardData: main.boardData, toWorld: () => position };
      // The page removes the items and closes the order only after the server has granted it. A
      // refused or failed request leaves the board as it was.
      if (granted) handInOrder(view, order, granted, { isGranted: true });
    },
  };
}
