import type { Feature } from '#common/Feature';
import { packNumber } from '#config/packNumber';

/** The event starts when the player reaches this level. */
export const joinLevel = (): number => packNumber('dreamLevel');

/**
 * Needed from one level before the start of the event until its end. Players who are already above the start level do
 * not get the event.
 */
export const feature: Feature = {
  concerns: (save) => {
    const { joinTimes = 0, hadSettle = false } = save.stored('dreamActivityData') ?? {};
    if (joinTimes > 0) return !hadSettle;
    return save.level === joinLevel() - 1 || save.level === joinLevel();
  },
};
