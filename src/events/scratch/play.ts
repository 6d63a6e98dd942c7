import type { EventPlay } from '#activity/testing/EventPlayContext';
import { Entry } from '#framework/Entry';
import type { ScratchController } from './ScratchController';
import { SIDE } from './ScratchDefine';

const cards = new WeakMap<ScratchController, number>();

/**
 * Bot: opens all cells of a card at once if there are enough coins. Otherwise opens single cells, but only until the
 * first big prize of the event run is found.
 */
export const play: EventPlay = () => {
  const rules = Entry.getController('ScratchController');
  const data = rules?.scratchData;
  if (!rules || !data) throw new Error('ScratchController or its record is missing.');
  for (;;) {
    rules.checkRefreshData();
    const [place = 0] = data.coveredIndexes;
    const isOpen = rules.takeAllReward().length > 0;
    if (isOpen) cards.set(rules, (cards.get(rules) ?? 0) + 1);
    else if (data.hadSecondPrize || !rules.takeReward(place % SIDE, Math.floor(place / SIDE))) break;
  }
  return { cards: cards.get(rules) ?? 0, coins: rules.scratchCoinCount };
};
