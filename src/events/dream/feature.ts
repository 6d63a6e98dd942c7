import type { Feature } from '#common/Feature';
import { packNumber } from '#config/packNumber';

/** Whoever rises to this level sets out. */
export const joinLevel = (): number => packNumber('dreamLevel');

/** From a level before the path begins until it is settled. Whoever has risen past that level has none. */
export const feature: Feature = {
  concerns: (save) => {
    const { joinTimes = 0, hadSettle = false } = save.stored('dreamActivityData') ?? {};
    if (joinTimes > 0) return !hadSettle;
    return save.level === joinLevel() - 1 || save.level === joinLevel();
  },
};
