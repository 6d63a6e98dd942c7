import type { Feature } from '#common/Feature';

/** Loaded shortly before the player finishes the first room. */
export const feature: Feature = { concerns: ({ level }) => level >= 2 };
