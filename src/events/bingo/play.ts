import type { EventPlay } from '#activity/testing/EventPlayContext';
import { Entry } from '#framework/Entry';

/** Scratches cards until the player can't pay for another one. */
export const play: EventPlay = () => {
  const bingo = Entry.getController('BingoController');
  if (!bingo) throw new Error('The code of the bingo event is not loaded.');
  while (bingo.draw());
  return { rows: bingo.latestRewards.entries.length, coins: bingo.coins };
};
