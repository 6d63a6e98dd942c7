import { everybody, type Feature } from '#common/Feature';

/** Everybody can be offered something, and whoever has paid gets it at once. */
export const feature: Feature = { concerns: everybody };
