import type { Play } from '#activity/testing/EventRun';
import { BoardController } from '#board/registry/BoardController';
import { BoardType } from '#framework/BoardType';
import { Entry } from '#framework/Entry';
import { tracked } from '#framework/trackEvent';
import { RunState } from '../looporder/LoopRun';
import { KitchenBot } from './testing/KitchenBot';

/** Seconds at the stove. */
const SITTING = 8 * 60;
const came = { runs: 0, timedOrders: 0, kitchenOrders: 0 };

tracked.attach('play of the chef', (name, { order_num = 0 }) => {
  if (name === 'activity_task_finish') came.kitchenOrders++;
  if (name !== 'endless_close') return;
  came.runs++;
  came.timedOrders += Number(order_num);
});

/** Goes into the kitchen, and cooks until the power is gone or the time is over. */
export const play: Play = async (run) => {
  const rules = Entry.getController('ChefController');
  const record = rules?.userChefData;
  const orders = Entry.getManager('TaskManager');
  // In the whole game it may be too early for him.
  if (!rules?.isPlayable || !record || !orders) return came;
  BoardController.enterBoard(BoardType.CHEF);
  if (rules.run.state === RunState.Prepare && rules.run.hasRoom) rules.run.open('byItself');
  const kitchen = { data: record.boardData, received: record.unclaimedItemData };
  await new KitchenBot(kitchen, orders, run).visit(SITTING);
  BoardController.exitBoard(BoardType.CHEF);
  return { ...came, power: rules.chefPowerCount };
};
