import type { Feature } from '#common/Feature';

/** The code of this folder is loaded one player level before the first film is unlocked. */
export const feature: Feature = { concerns: ({ level }) => level >= 19 };
