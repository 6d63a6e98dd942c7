import { createReward } from '#common/rewards/bundles';
import { EnErrorCode } from '#schema/apiMsg';
import {
  EnRewardType,
  EnUserResourceType,
  type NcCompleteTask,
  NcCompleteTaskSchema,
  type UserTaskData,
} from '#schema/pb';
import { isGranted } from '../accounts/isGranted';
import { takeRewards } from '../cards/takeRewards';
import { invalid, Refusal } from '../Refusal';
import { withGrant } from '../save/grant';
import { readPart } from '../save/readPart';
import { SaveChange } from '../save/SaveChange';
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

/** Hands in an order of a commission: removes the items and adds the rewards. The game marks the order as completed. */
function completeTask({ account, body, tables }: Request<NcCompleteTask>): HandlerResult {
  const task = tables.row('entrustTasks', body.taskId);
  if (!task || body.taskType !== COMMISSION_ORDER) throw invalid(`no commission order "${body.taskId}"`);
  const claim = `commission:${body.taskId}`;
  if (isGranted(account, claim)) throw new Refusal(EnErrorCode.CODE_GOT_REWARD, `${claim} was handed in before`);

  const change = new SaveChange(account.save.parts);
  const commission = change.open('entrustData').entrustDatas.find((each) => each.id === task.linkEntrust);
  if (!commission?.isAccepted || commission.isCompleted) throw invalid(`commission ${task.linkEntrust} is not running`);
  checkOrder(readPart(account.save.parts, 'taskData'), body.taskId, task.unlockId);

  const { grids } = change.open('boardData');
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

  const done = withGrant(account, change.changedParts(), claim);
  return { parts: [servedSave(done)], account: done };
}

/** Throws if the player cannot hand in the order now. */
function checkOrder(tasks: UserTaskData, taskId: string, after: readonly string[]): void {
  const orders = tasks.typeTaskDatas.find((each) => each.type === COMMISSION_ORDER);
  if (!orders?.doingTasks.includes(taskId)) throw invalid(`order ${taskId} is not on the bar`);
  const missing = after.find((id) => id !== '0' && !orders.completedTasks.includes(id));
  if (missing !== undefined) throw invalid(`order ${missing} comes first`);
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
