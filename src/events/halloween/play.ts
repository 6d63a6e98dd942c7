import type { EventPlay } from '#activity/testing/EventPlayContext';
import { Entry } from '#framework/Entry';

/** Seconds: hits are told together, and nothing can be hit while the server counts. */
const BREATH = 1.5;

/** Hits as long as there are sticks, and goes from pot to pot. Without a server there are only the sticks to count. */
export const play: EventPlay = async (run) => {
  const pots = Entry.getController('HalloweenController');
  if (!pots) throw new Error('The pots are not there.');
  await pots.comeToPot();
  for (let idle = 0; pots.getResourceCount() && pots.pot.maxCount && idle < 5; ) {
    if (pots.hasReward && (await pots.requestGetReward())) await pots.comeToPot(1);
    else if (pots.hitPumpkins()) idle = 0;
    else idle++;
    await run.wait(BREATH);
  }
  return { sticks: pots.getResourceCount(), round: pots.halloweenData?.joinCnt ?? 0 };
};
