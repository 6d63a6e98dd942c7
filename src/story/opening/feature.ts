import type { Feature } from '#common/Feature';

/** Loaded for players who have not seen the story to its end. */
export const feature: Feature = { concerns: ({ playerData }) => !playerData.watchedStory };
