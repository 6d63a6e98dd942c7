import type { Feature } from '#common/Feature';

/** Loaded for players whose opening story is not over. */
export const feature: Feature = { concerns: ({ playerData }) => !playerData.watchedStory };
