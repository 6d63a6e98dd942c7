import type { Feature } from '#common/Feature';

/** The drawer offers it, which nobody opens in the first minutes. */
export const feature: Feature = { concerns: ({ level }) => level >= 2 };
