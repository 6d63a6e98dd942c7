import type { Feature } from '#common/Feature';

/** The first friend asks for help at level 15. */
export const feature: Feature = { concerns: ({ level }) => level >= 14 };
