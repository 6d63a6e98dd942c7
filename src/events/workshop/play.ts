import type { EventPlay } from '#activity/testing/EventPlayContext';
import { energyCost } from '#board/boardMoments';
import { Entry } from '#framework/Entry';
import { countRuns } from '../looporder/countRuns';
import { RunState } from '../looporder/LoopRun';

const NAME = 'play of the workshop';

const rules = () => Entry.getController('WorkshopController');

/** Whoever begins to play rings the bell, where it is not there to ring by itself. */
energyCost.attach(NAME, () => {
  const event = rules();
  event?.join();
  if (event?.run.state === RunState.Prepare && event.run.hasRoom) event.run.open('byItself');
});
/** Orders are filled like all others. */
export const play: EventPlay = () => {
  const { run } = rules() ?? {};
  if (!run) throw new Error('There is no workshop.');
  return { ...countRuns(run), inThisRun: run.orders };
};
