import type { Feature } from '#common/Feature';

/** The tab opens at level 16. */
export const feature: Feature = { concerns: ({ level }) => level >= 15 };
