import type { Feature } from '#common/Feature';
import { packNumber } from '#config/packNumber';

/** The event starts when the player reaches this level. */
export const joinLevel = (): number => packNumber('dreamLevel');

/**
 * The code of the event is needed from one level before `joinLevel()` until the end of the event. Players who are above
 * this level and have not joined do not get the event.
 */
export const feature: Feature = {
  concerns: (save) => {
    const { joinTimes = 0, hadSettle = false } = save.stored('dreamActivityData') ?? {};
    if (joinTimes > 0) return !hadSettle;
    return save.level === joinLevel() - 1 || save.level === joinLevel();
  },
};
