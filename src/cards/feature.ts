import type { Feature } from '#common/Feature';

/** A mail or an event may bring a card long before the album opens. */
export const feature: Feature = { concerns: ({ level }) => level >= 4 };
