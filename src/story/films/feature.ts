import type { Feature } from '#common/Feature';

/** Loaded one level before the player can watch the first film. */
export const feature: Feature = { concerns: ({ level }) => level >= 19 };
