import type { EventPlay } from '#activity/testing/EventPlayContext';
import { Entry } from '#framework/Entry';

/** Pause after each hit. The next hit is not possible while the previous one is reported to the server. */
const HIT_PAUSE_SECONDS = 1.5;

/** Bot: uses its sticks for hits, and claims the rewards of broken pots. */
export const play: EventPlay = async (run) => {
  const pots = Entry.getController('HalloweenController');
  if (!pots) throw new Error('HalloweenController is missing: its feature is not loaded.');
  await pots.joinAndRefresh();
  for (let idle = 0; pots.getResourceCount() && pots.pot.maxCount && idle < 5; ) {
    if (pots.hasReward && (await pots.requestGetReward())) await pots.joinAndRefresh(1);
    else if (pots.hitPumpkins()) idle = 0;
    else idle++;
    await run.wait(HIT_PAUSE_SECONDS);
  }
  return { sticks: pots.getResourceCount(), round: pots.halloweenData?.joinCnt ?? 0 };
};
