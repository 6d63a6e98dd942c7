import { liveEventByName } from '#framework/liveEventByName';

/** True if the chef event can be played now. */
export const isChefSeason = (): boolean => liveEventByName('ChefController')?.isPlayable ?? false;
