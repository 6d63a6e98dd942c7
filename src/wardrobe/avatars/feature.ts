import type { Feature } from '#common/Feature';

/** The code of this folder is loaded from player level 2 on. */
export const feature: Feature = { concerns: ({ level }) => level >= 2 };
