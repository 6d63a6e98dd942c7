import type { Feature } from '#common/Feature';
import { packNumber } from '#config/packNumber';

/** Loaded one level before the player can open the collection book. */
export const feature: Feature = { concerns: ({ level }) => level >= packNumber('bookLevel') - 1 };
