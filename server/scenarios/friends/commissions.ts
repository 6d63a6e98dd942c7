/*
 * Puts the items that two commissions ask for on the board, and hands in one unfinished order per
 * deal. The server's grant comes first; the board and the order's state change after it. Counting
 * relies on the account's grants, so an item counts either while it lies on the board or as part
 * of a granted order.
 */
import { TaskState } from '#data/enums/TaskState';
import { TaskType } from '#data/enums/TaskType';
import { BoardType } from '#framework/constants/BoardType';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { EnMid } from '#schema/pb';
import type { OrderBoard } from '#tasks/handin/OrderBoard';
import type { BaseTask } from '#tasks/orders/BaseTask';
import { isGranted } from '../../accounts/isGranted';
import { GameTables } from '../../GameTables';
import type { Friend } from './Friend';
import type { TradedGoods } from './TradedGoods';

const WIDTH = 7;
const COMMISSION_IDS = ['2270001', '2270002'];
const orders = new GameTables().rows('entrustTasks').filter(({ linkEntrust }) => COMMISSION_IDS.includes(linkEntrust));
/**
 * One entry per required item, so an item that several orders need is listed several times.
 */
const wanted = orders.flatMap(({ taskItems }) => taskItems);

const doneOf = ({ account }: Friend) => orders.filter(({ id }) => isGranted(account, `commission:${id}`));

/**
 * Items for commissions: the server takes them and grants the rewards, then the game removes them from the board and
 * marks the order as completed.
 */
export const commissions: TradedGoods = {
  grants: [EnMid.MID_NC_COMPLETE_TASK],
  begin({ cells, rules, save }) {
    for (const id of COMMISSION_IDS)
      Object.assign(save.entrustData.getOrCreateEntrustData(id), { hadGift: true, isAccepted: true });
    // The free cells are listed before any is filled, so index i keeps pointing to a different
    // cell for each item. Items beyond the last free cell are left out.
    const free = cells.filter(({ isEmpty }) => isEmpty);
    wanted.forEach((id, i) => {
      const cell = free[i];
      if (cell) cell.item = rules.newItem(id);
    });
  },
  async deal({ rules, save }) {
    const { taskData } = save;
    // Takes the first order that this save does not show as complete; once all are complete, a
    // deal does nothing.
    const row = orders.find(({ id }) => !taskData.checkTaskComplete(id, TaskType.EntrustTask));
    if (!row) return;
    const order = { taskId: row.id, taskType: TaskType.EntrustTask, markStr: row.id } as BaseTask;
    taskData.updateTaskState(row.id, TaskType.EntrustTask, TaskState.DoTasking, true);
    const cellOf = (itemId: string) => save.boardData?.gameBoard.boardGrids.find(({ item }) => item?.itemId === itemId);
    // Items that are not on the board are left out of the request instead of being sent as empty
    // entries.
    const fromBoard = row.taskItems.flatMap((itemId) => {
      const grid = cellOf(itemId);
      return grid?.item ? { grid, item: grid.item, neededItem: { itemId, position: { x: 0, y: 0 } } } : [];
    });
    const board = { indexForGrid: ({ vector }) => vector.x + vector.y * WIDTH } as OrderBoard;
    const granted = await rules.grantByServer(order, { fromBoard, fromWarehouse: [] }, BoardType.MAIN, board);
    // Without a grant, the items and the order stay as they are, so a later deal can try again.
    if (!granted) return;
    for (const { grid } of granted.fromBoard) grid.clearItem();
    save.taskData.updateTaskState(row.id, TaskType.EntrustTask, TaskState.CompleteTask, true);
  },
  countGoods(friend) {
    const itemsOnBoard = friend.cells.filter(({ item }) => item && wanted.includes(item.itemId ?? '')).length;
    // An order of two items counts 2 while they lie on the board, and still 2 when it is granted
    // and they are gone.
    return { 'ordered items': doneOf(friend).reduce((sum, { taskItems }) => sum + taskItems.length, itemsOnBoard) };
  },
  receivedResources: (friend) => ({
    [ResourceType.Star]: doneOf(friend).reduce((sum, { rewardMagicnum }) => sum + rewardMagicnum, 0),
    [ResourceType.Diamond]: doneOf(friend).reduce((sum, { diamond }) => sum + diamond, 0),
  }),
};
