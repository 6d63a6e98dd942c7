import { everybody, type Feature } from '#common/Feature';

/** Needed by all players, because everyone can receive mail. */
export const feature: Feature = { concerns: everybody };
