import type { Feature } from '#common/Feature';

/** Loaded before events can give avatars, frames and cards as rewards. */
export const feature: Feature = { concerns: ({ level }) => level >= 2 };
