import { everybody, type Feature } from '#common/Feature';

/** All players need the store, because it also delivers paid purchases. */
export const feature: Feature = { concerns: everybody };
