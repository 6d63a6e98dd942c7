import type { EventPlay } from '#activity/testing/EventPlayContext';
import { Entry } from '#framework/Entry';
import { BANGERS_PER_WHIP } from './whip';

/**
 * For bots: returns the number of firecrackers, and the number of signs that they would give. Does not exchange them,
 * because only a server can draw signs.
 */
export const play: EventPlay = () => {
  const { banger = 0 } = Entry.getController('YearsEveController')?.activityData ?? {};
  return { bangers: banger, signs: Math.floor(banger / BANGERS_PER_WHIP) };
};
