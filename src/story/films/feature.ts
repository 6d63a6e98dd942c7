import type { Feature } from '#common/Feature';

/** The settings show the first film from level 20. */
export const feature: Feature = { concerns: ({ level }) => level >= 19 };
