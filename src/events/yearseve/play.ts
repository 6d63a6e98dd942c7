import type { EventPlay } from '#activity/testing/EventPlayContext';
import { Entry } from '#framework/Entry';
import { BANGERS_PER_WHIP } from './whip';

/** Bot: only counts the firecrackers, because signs need a server. */
export const play: EventPlay = () => {
  const { banger = 0 } = Entry.getController('YearsEveController')?.activityData ?? {};
  return { bangers: banger, signs: Math.floor(banger / BANGERS_PER_WHIP) };
};
