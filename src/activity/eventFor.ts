import type { UserDataModel } from '#data/UserDataModel';
import { Entry } from '#framework/Entry';
import type { EnActivityType } from '#schema/pb';
import type {} from './ActivityManager';

/**
 * Condition for the "feature.ts" of a live event. True if the event is online and the player's level is at least
 * `displayLevel - 1`.
 */
export const isEventFor = (save: UserDataModel, type: EnActivityType, displayLevel = 4): boolean =>
  save.level >= displayLevel - 1 && (Entry.getManager('ActivityManager')?.isActivityOnline(type) ?? false);
