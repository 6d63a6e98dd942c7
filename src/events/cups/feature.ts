import type { Feature } from '#common/Feature';

/** One level before the tab opens; and whoever has a cup starts where he left. */
const LEVEL = 11;

export const feature: Feature = {
  concerns: (save) => save.level >= LEVEL || save.stored('cupData') !== undefined,
};
