/*
 * Applies from one level below the configured `leagueLevel`, so 16 there means level 15.
 */
import type { Feature } from '#common/Feature';
import { packNumber } from '#config/packNumber';

export const feature: Feature = { concerns: ({ level }) => level >= packNumber('leagueLevel') - 1 };
