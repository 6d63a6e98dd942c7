import type { Feature } from '#common/Feature';

/** Loaded from level 3, because passes can be visible from level 4. */
export const feature: Feature = { concerns: ({ level }) => level >= 3 };
