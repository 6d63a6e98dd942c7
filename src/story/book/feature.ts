import type { Feature } from '#common/Feature';
import { packNumber } from '#config/packNumber';

/** It lies in the drawer. */
export const feature: Feature = { concerns: ({ level }) => level >= packNumber('bookLevel') - 1 };
