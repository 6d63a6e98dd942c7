import type { Feature } from '#common/Feature';
import { packNumber } from '#config/packNumber';

/** The daily tasks. */
export const feature: Feature = { concerns: ({ level }) => level >= packNumber('dailyPassLevel') - 1 };
