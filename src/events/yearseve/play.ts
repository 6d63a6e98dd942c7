import type { EventPlay } from '#activity/testing/EventPlayContext';
import { Entry } from '#framework/Entry';
import { BANGERS_PER_WHIP } from './whip';

/** The server draws the signs, and bots play without one: the bangers tell how many there would be. */
export const play: EventPlay = () => {
  const { banger = 0 } = Entry.getController('YearsEveController')?.activityData ?? {};
  return { bangers: banger, signs: Math.floor(banger / BANGERS_PER_WHIP) };
};
