import type { Feature } from '#common/Feature';

/** One pass or another always runs, and shows from level 4. */
export const feature: Feature = { concerns: ({ level }) => level >= 3 };
