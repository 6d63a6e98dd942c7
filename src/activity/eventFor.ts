import type { UserDataModel } from '#data/UserDataModel';
import { Entry } from '#framework/Entry';
import type { EnActivityType } from '#schema/pb';
import type {} from './ActivityManager';

/** For the "feature.ts" of a live event: one of its runs shows, and the player has nearly the level to see it. */
export const isEventFor = (save: UserDataModel, type: EnActivityType, displayLevel = 4): boolean =>
  save.level >= displayLevel - 1 && (Entry.getManager('ActivityManager')?.isActivityOnline(type) ?? false);
