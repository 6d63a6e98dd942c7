import type { EventPlay } from '#activity/testing/EventPlayContext';
import { energySpent } from '#board/boardMoments';
import { Entry } from '#framework/Entry';
import { countRounds } from '../looporder/countRounds';
import { RunState } from '../looporder/LoopRun';

const NAME = 'play of the workshop';

const rules = () => Entry.getController('WorkshopController');

/** Bots have no order bar with the bell, so this starts each round when they spend energy. */
energySpent.attach(NAME, () => {
  const event = rules();
  event?.join();
  if (event?.run.state === RunState.Prepare && event.run.hasTimeForRound) event.run.startRound('byItself');
});
/**
 * Bot: returns the numbers of rounds, orders and reached milestones. Bots complete timed orders in the same way as all
 * other orders.
 */
export const play: EventPlay = () => {
  const { run } = rules() ?? {};
  if (!run) throw new Error('WorkshopController is missing: its feature is not loaded.');
  return { ...countRounds(run), inThisRun: run.orders };
};
