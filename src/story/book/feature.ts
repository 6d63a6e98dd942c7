import type { Feature } from '#common/Feature';
import { packNumber } from '#config/packNumber';

/** Loaded one level before the drawer shows the collection book. */
export const feature: Feature = { concerns: ({ level }) => level >= packNumber('bookLevel') - 1 };
