import type { EventPlay } from '#activity/testing/EventPlayContext';
import { packNumber } from '#config/packNumber';
import { TaskType } from '#data/TaskType';
import { engine } from '#engine/Engine';
import { BoardType } from '#framework/BoardType';
import { Entry } from '#framework/Entry';
import { orderHandedIn } from '#tasks/orderMoments';
import { CarType } from './PetEventViewController';
import type { PetPassCardController } from './PetPassCardController';

/** What a player taps out of a van. */
const TAPS = 30;
/** Seconds from one look for orders to the next. */
const LOOK = 20;
let seen = { catOrders: 0, vans: 0 };
let played: PetPassCardController | undefined;

/** Whoever plays the board feeds the cat, too; a visit is long enough for one van. From the second one on there are orders. */
export const play: EventPlay = () => {
  const rules = Entry.getController('PetPassCardController');
  if (!rules) throw new Error('There is no hungry cat.');
  if (played !== rules) {
    played = rules;
    seen = { catOrders: 0, vans: 0 };
    followOrders();
  }
  if (rules.isPlayable && rules.pool.points >= packNumber('vanPool')) {
    const vans = Entry.getController('PetEventViewController');
    vans?.book(TAPS);
    vans?.end(TAPS, CarType.NORMAL);
    seen.vans++;
  }
  return { pool: rules.pool.points, ...seen };
};

/** In place of the order bar. */
function followOrders(): void {
  const manager = Entry.getManager('TaskManager');
  const orders = manager?.getTaskHandler(TaskType.PetLimitTask);
  // The rules came after the board.
  orders?.onTaskViewChange(BoardType.MAIN);
  orderHandedIn.attach('playHungryCat', ({ taskType }) => {
    if (taskType === TaskType.PetLimitTask) seen.catOrders++;
  });
  let passed = 0;
  engine.onStep((dt) => {
    passed += dt;
    if (passed < LOOK) return;
    passed = 0;
    for (const late of orders?.findTimeoutTasks() ?? []) orders?.setTaskComplete(late);
    manager?.getNextTasks(TaskType.PetLimitTask, undefined, BoardType.MAIN);
  });
}
