/*
 * Tells whether the chef event can be played now, and returns false if its controller isn't found.
 */
import { liveEventByName } from '#framework/classes/liveEventByName';

export const isChefSeason = (): boolean => liveEventByName('ChefController')?.isPlayable ?? false;
