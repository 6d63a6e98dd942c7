import type { Feature } from '#common/Feature';

/** Only until it has been seen to its end. */
export const feature: Feature = { concerns: ({ playerData }) => !playerData.watchedStory };
