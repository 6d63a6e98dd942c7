import type { Point } from '#engine/math';
import { Moment } from '#framework/Moment';
import { Question } from '#framework/Question';
import type { ResourceType } from '#framework/ResourceDefine';
import type { StoreCardRecord } from '#net/SingleRoomState';
import type { WareItem } from './SavedItem';

/** A resource was spent; the amount is above 0 and already gone from the save. */
export const resourceSpent = new Moment<[type: ResourceType, amount: number]>([
  'CupAchieveTaskController',
  'PetPassCardController',
  'main_bp_finish_task',
  'FireflyController',
  'ShortVideoViewController',
  'ChefController',
]);

/** What the player has done for a resource. */
export type Earning = 'order' | 'sale' | 'item';

/**
 * Play has earned a resource, and the save has it: an order handed in, an item sold, an item that held it. What is
 * bought or given is not earned. `from` is in the world.
 */
export const resourceEarned = new Moment<[type: ResourceType, amount: number, by: Earning, from: Point]>([
  'DreamActivityController',
]);

/** The player has risen to this level, and its rewards wait for him. */
export const levelGained = new Moment<[level: number]>(['DreamActivityController']);

/** Energy comes back faster and further while a weekly pass is valid. */
export const isWeeklyPassValid = new Question<[], boolean>(false);

/** VIP slots of the warehouse take items. */
export const hasVipRights = new Question<[], boolean>(false);

/** An item of another board than the main one was won; the feature that owns its board takes it and answers true. */
export const takeItemForOtherBoard = new Question<[itemId: string, count: number], boolean>(false, [
  'CupController',
  'ChefController',
  'MidAutumnController',
]);

/** Makes a live item for an id; as long as no board is loaded there is none, and items sleep in their records. */
export const createItemFromId = new Question<[itemId: string], WareItem | undefined>(undefined);

/** Things in the warehouse have made way for others, by a correction of the server or with the whole save. */
export const storedItemsReplaced = new Moment<[gone: readonly WareItem[], come: readonly WareItem[]]>();

/** The rookie guide is part of the game; without it, it counts as over. */
export const hasRookieGuide = new Question<[], boolean>(false);

/** The guide that is ending now is the rookie's. */
export const isInRookieChecker = new Question<[], boolean>(false);

export const rookieGuideEnded = new Moment();

/** Another page of this browser plays on with the save: this one has to begin anew. */
export const saveReplaced = new Moment(['Socket']);

/** An upload of the save has ended, well or not; it may have come along with another request. */
export const saveUploaded = new Moment();

/** The server has changed the player's store cards. */
export const storeCardsChanged = new Moment<[cards: readonly StoreCardRecord[]]>();
