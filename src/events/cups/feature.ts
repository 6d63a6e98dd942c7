import type { Feature } from '#common/Feature';

/** One level before the tab opens; and whoever has a cup starts where he left. */
const MIN_LEVEL = 11;

export const feature: Feature = {
  concerns: (save) => save.level >= MIN_LEVEL || save.stored('cupData') !== undefined,
};
