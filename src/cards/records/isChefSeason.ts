import { liveEventByName } from '#framework/liveEventByName';

/** The contest of the chefs can be played now. */
export const isChefSeason = (): boolean => liveEventByName('ChefController')?.isPlayable ?? false;
