import type { EventPlay } from '#activity/testing/EventPlayContext';
import { Entry } from '#framework/Entry';

/** Scratches cards until the coins are used up. */
export const play: EventPlay = () => {
  const bingo = Entry.getController('BingoController');
  if (!bingo) throw new Error('There is no bingo shop.');
  while (bingo.draw());
  return { rows: bingo.prizes.entries.length, coins: bingo.coins };
};
