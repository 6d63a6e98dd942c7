import type { Feature } from '#common/Feature';

/** Rewards may be decorations from the first events on. */
export const feature: Feature = { concerns: ({ level }) => level >= 2 };
