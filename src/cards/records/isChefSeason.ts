import { liveEventByName } from '#framework/liveEventByName';

export const isChefSeason = (): boolean => liveEventByName('ChefController')?.isPlayable ?? false;
