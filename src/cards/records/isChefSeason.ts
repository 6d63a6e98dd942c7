import { Entry } from '#framework/Entry';

/** The contest of the chefs can be played now. */
export const isChefSeason = (): boolean => Entry.getController('ChefController')?.isPlayable ?? false;
