import { eventNamed } from '#framework/eventNamed';

/** The contest of the chefs can be played now. */
export const isChefSeason = (): boolean => eventNamed('ChefController')?.isPlayable ?? false;
