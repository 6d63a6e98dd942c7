import type { Play } from '#activity/testing/EventRun';
import { Entry } from '#framework/Entry';
import { TickManager } from '#framework/TickManager';

/** Calls the cat as often as that is free. */
export const play: Play = () => {
  const cat = Entry.getController('FortunateCatController');
  cat?.takeFreeRight();
  return { minutes: Math.max(0, (cat?.activityData?.end ?? 0) - TickManager.timestamp) / 60 };
};
