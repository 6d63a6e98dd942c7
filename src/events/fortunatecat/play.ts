import type { EventPlay } from '#activity/testing/EventPlayContext';
import { Entry } from '#framework/Entry';

/** Starts today's free time with the lucky cat, if it is still available. */
export const play: EventPlay = () => {
  const cat = Entry.getController('FortunateCatController');
  cat?.takeFreeRight();
  return { called: cat?.hasOpenFreeRight ? 1 : 0 };
};
