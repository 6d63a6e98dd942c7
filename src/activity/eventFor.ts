import type { UserDataModel } from '#data/UserDataModel';
import { Entry } from '#framework/Entry';
import type { EnActivityType } from '#schema/pb';
import type {} from './ActivityManager';

/**
 * True if the event is online and the player's level is `displayLevel - 1` or higher. Use this in the "feature.ts" of a
 * live event, so that its code is loaded one level before `displayLevel`.
 */
export const isEventFor = (save: UserDataModel, type: EnActivityType, displayLevel = 4): boolean =>
  save.level >= displayLevel - 1 && (Entry.getManager('ActivityManager')?.isActivityOnline(type) ?? false);
