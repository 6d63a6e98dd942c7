import type { Feature } from '#common/Feature';
import { packNumber } from '#config/packNumber';

/** Loaded one level before the player can start the daily tasks. */
export const feature: Feature = { concerns: ({ level }) => level >= packNumber('dailyPassLevel') - 1 };
