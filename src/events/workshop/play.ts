import type { Play } from '#activity/testing/EventRun';
import { energyCost } from '#board/boardMoments';
import { Entry } from '#framework/Entry';
import { tracked } from '#framework/trackEvent';
import { RunState } from '../looporder/LoopRun';

const NAME = 'play of the workshop';

const rules = () => Entry.getController('WorkshopController');
const came = { runs: 0, timedOrders: 0, milestones: 0 };

/** Whoever begins to play rings the bell, where it is not there to ring by itself. */
energyCost.attach(NAME, () => {
  const event = rules();
  event?.join();
  if (event?.run.state === RunState.Prepare && event.run.hasRoom) event.run.open('byItself');
});
tracked.attach(NAME, (name, { order_num = 0, stage = 0 }) => {
  if (name !== 'endless_close') return;
  came.runs++;
  came.timedOrders += Number(order_num);
  came.milestones += Number(stage);
});

/** Orders are filled like all others. */
export const play: Play = () => ({ ...came, inThisRun: rules()?.run.orders ?? 0 });
