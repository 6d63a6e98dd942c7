import type { Play } from '#activity/testing/EventRun';
import { Entry } from '#framework/Entry';

/** Calls the cat as often as that is free. */
export const play: Play = () => {
  const cat = Entry.getController('FortunateCatController');
  cat?.takeFreeRight();
  return { called: cat?.hasOpenFreeRight ? 1 : 0 };
};
