import type { Feature } from '#common/Feature';

/** Players need the code of the cups from this level on, one level before the tab of the cups is unlocked. */
const MIN_LEVEL = 11;

export const feature: Feature = {
  concerns: (save) => save.level >= MIN_LEVEL || save.stored('cupData') !== undefined,
};
