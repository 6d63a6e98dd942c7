import type { Feature } from '#common/Feature';

/** Loaded one level before the settings have a button for the first film. */
export const feature: Feature = { concerns: ({ level }) => level >= 19 };
