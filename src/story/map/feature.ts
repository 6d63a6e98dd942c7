import type { Feature } from '#common/Feature';

/** The first room is finished soon after the first furniture. */
export const feature: Feature = { concerns: ({ level }) => level >= 2 };
