import type { Feature } from '#common/Feature';

/** The daily tasks begin at level 13. */
export const feature: Feature = { concerns: ({ level }) => level >= 12 };
