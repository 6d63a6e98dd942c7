import type { EventPlay } from '#activity/testing/EventPlayContext';
import { Entry } from '#framework/Entry';

/** Uses the free time of the day. */
export const play: EventPlay = () => {
  const cat = Entry.getController('FortunateCatController');
  cat?.takeFreeRight();
  return { called: cat?.hasOpenFreeRight ? 1 : 0 };
};
