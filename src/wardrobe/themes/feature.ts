import type { Feature } from '#common/Feature';

/** Loaded from level 2 on. */
export const feature: Feature = { concerns: ({ level }) => level >= 2 };
