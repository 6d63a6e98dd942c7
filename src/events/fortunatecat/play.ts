import type { EventPlay } from '#activity/testing/EventPlayContext';
import { Entry } from '#framework/Entry';

/** Calls the cat as often as that is free. */
export const play: EventPlay = () => {
  const cat = Entry.getController('FortunateCatController');
  cat?.takeFreeRight();
  return { called: cat?.hasOpenFreeRight ? 1 : 0 };
};
