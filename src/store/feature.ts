import { everybody, type Feature } from '#common/Feature';

/** All players need the store, because paid orders are delivered at the login. */
export const feature: Feature = { concerns: everybody };
