import { createReward } from '#common/rewards/bundles';
import {
  EnRewardType,
  EnUserResourceType,
  type NcCompleteTask,
  NcCompleteTaskSchema,
  UserBoardDataSchema,
  UserEntrustDataSchema,
  type UserTaskData,
  UserTaskDataSchema,
} from '#schema/pb';
import { takeRewards } from '../cards/takeRewards';
import { invalid } from '../Refusal';
import { withGrant } from '../save/grant';
import { Part, SaveChange } from '../save/SaveChange';
import { servedSave } from '../save/servedSave';
import { type HandlerResult, handle, type Request } from './Request';

export const orders = [handle(NcCompleteTaskSchema, completeTask)];

const COMMISSION_ORDER = 16;
const BOARD_WIDTH = 7;
const NORMAL_STATE = 0;

/** A board cell or a slot of the warehouse. */
interface ItemHolder {
  item?: { id?: string; state?: number } | undefined;
}

/** Completes an order of a commission: removes the items, adds the rewards, marks the order as completed. */
function completeTask({ account, body, tables }: Request<NcCompleteTask>): HandlerResult {
  const task = tables.row('entrustTasks', body.taskId);
  if (!task || body.taskType !== COMMISSION_ORDER) throw invalid(`no commission order "${body.taskId}"`);

  const change = new SaveChange(account.save.parts);
  const commission = change
    .open(Part.Entrusts, UserEntrustDataSchema)
    .entrustDatas.find((each) => each.id === task.linkEntrust);
  if (!commission?.isAccepted || commission.isCompleted) throw invalid(`commission ${task.linkEntrust} is not running`);
  completeOrder(change.open(Part.Tasks, UserTaskDataSchema), body.taskId, task.unlockId);

  const { grids } = change.open(Part.Board, UserBoardDataSchema);
  const cells = body.boardIds.map((position) => {
    const [index, itemId] = parseItemAt(position);
    const cell = grids.find(({ x = 0, y = 0 }) => y * BOARD_WIDTH + x === index);
    return takeItem(position, cell, itemId);
  });
  const slots = body.warehouseIds.map((position) => {
    const [index, itemId] = parseItemAt(position);
    return takeItem(position, change.property.warehouseGrids[index], itemId);
  });
  if ([...cells, ...slots].sort().join() !== [...task.taskItems].sort().join())
    throw invalid('these are not the items that the order asks for');

  if (task.rewardMagicnum > 0) change.addResource(EnUserResourceType.RES_TYPE_STAR, task.rewardMagicnum);
  if (task.diamond > 0) change.addResource(EnUserResourceType.RES_TYPE_DIAMOND, task.diamond);
  for (const itemId of task.rewardItems) change.addItem(itemId, 1);
  if (task.rewardCard) takeRewards(change, [createReward(EnRewardType.REWARD_TYPE_CARD, task.rewardCard, 1)], tables);

  const done = withGrant(account, change.changedParts());
  return { parts: [servedSave(done)], account: done };
}

function completeOrder(tasks: UserTaskData, taskId: string, after: readonly string[]): void {
  const orders = tasks.typeTaskDatas.find((each) => each.type === COMMISSION_ORDER);
  if (!orders?.doingTasks.includes(taskId)) throw invalid(`order ${taskId} is not on the bar`);
  const missing = after.find((id) => id !== '0' && !orders.completedTasks.includes(id));
  if (missing !== undefined) throw invalid(`order ${missing} comes first`);
  orders.doingTasks = orders.doingTasks.filter((id) => id !== taskId);
  orders.limitedTimeDatas = orders.limitedTimeDatas.filter((each) => each.taskId !== taskId);
  orders.completedTasks.push(taskId);
}

function parseItemAt(position: string): [number, string] {
  const [index = '', itemId = ''] = position.split(',');
  return [/^\d+$/.test(index) ? Number(index) : -1, itemId];
}

function takeItem(position: string, holder: ItemHolder | undefined, itemId: string): string {
  const { item } = holder ?? {};
  if (!holder || item?.id !== itemId || (item.state ?? NORMAL_STATE) !== NORMAL_STATE)
    throw invalid(`"${position}" cannot be taken`);
  holder.item = undefined;
  return itemId;
}
