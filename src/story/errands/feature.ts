import type { Feature } from '#common/Feature';

/** Loaded one level before the first commission is offered. */
export const feature: Feature = { concerns: ({ level }) => level >= 14 };
