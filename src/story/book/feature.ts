import type { Feature } from '#common/Feature';

/** It lies in the drawer from level 10. */
export const feature: Feature = { concerns: ({ level }) => level >= 9 };
