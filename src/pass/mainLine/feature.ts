import type { Feature } from '#common/Feature';
import { packNumber } from '#config/packNumber';

/** The daily tasks. */
export const feature: Feature = { concerns: ({ level }) => level >= packNumber('30888', 13) - 1 };
