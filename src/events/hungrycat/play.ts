import type { EventPlay } from '#activity/testing/EventPlayContext';
import { packNumber } from '#config/packNumber';
import { TaskType } from '#data/enums/TaskType';
import { engine } from '#engine/Engine';
import { BoardType } from '#framework/constants/BoardType';
import { Entry } from '#framework/Entry';
import { orderHandedIn } from '#tasks/orderMoments';
import { CarType } from './PetEventViewController';
import type { PetPassCardController } from './PetPassCardController';

const POINTS_PER_VAN = 30;
/** The bot accepts new orders and ends late ones at this interval. */
const ORDER_CHECK_SECONDS = 20;
let counts = { catOrders: 0, vans: 0 };
let countedRules: PetPassCardController | undefined;

/**
 * Bot: gets the points of one van in each call, if the pool has enough points. The first call also starts
 * `handleOrders`.
 */
export const play: EventPlay = () => {
  const rules = Entry.getController('PetPassCardController');
  if (!rules) throw new Error('PetPassCardController is missing: its feature is not loaded.');
  if (countedRules !== rules) {
    countedRules = rules;
    counts = { catOrders: 0, vans: 0 };
    handleOrders();
  }
  if (rules.isPlayable && rules.pool.points >= packNumber('vanPool')) {
    const vans = Entry.getController('PetEventViewController');
    vans?.addTapPoints(POINTS_PER_VAN);
    vans?.onVanGone(POINTS_PER_VAN, CarType.NORMAL);
    counts.vans++;
  }
  return { pool: rules.pool.points, ...counts };
};

/** Accepts new orders of the cat and ends late ones, because bots have no order bar. */
function handleOrders(): void {
  const manager = Entry.getManager('TaskManager');
  const orders = manager?.getTaskHandler(TaskType.PetLimitTask);
  // Tells the handler that the board is open, because the code of this event is loaded after the board.
  orders?.onTaskViewChange(BoardType.MAIN);
  orderHandedIn.attach('playHungryCat', ({ taskType }) => {
    if (taskType === TaskType.PetLimitTask) counts.catOrders++;
  });
  let secondsSinceCheck = 0;
  engine.onStep((dt) => {
    secondsSinceCheck += dt;
    if (secondsSinceCheck < ORDER_CHECK_SECONDS) return;
    secondsSinceCheck = 0;
    for (const late of orders?.findTimeoutTasks() ?? []) orders?.setTaskComplete(late);
    manager?.getNextTasks(TaskType.PetLimitTask, undefined, BoardType.MAIN);
  });
}
