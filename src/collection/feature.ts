import type { Feature } from '#common/Feature';
import { packNumber } from '#config/packNumber';

/** The code of this folder is loaded one player level before the player can open the collection book. */
export const feature: Feature = { concerns: ({ level }) => level >= packNumber('bookLevel') - 1 };
