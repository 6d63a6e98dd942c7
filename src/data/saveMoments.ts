import type { Point } from '#engine/math';
import type { ResourceType } from '#framework/constants/ResourceDefine';
import { Moment } from '#framework/hooks/Moment';
import { Question } from '#framework/hooks/Question';
import type { StoreCardRecord } from '#net/SingleRoomState';
import type { WareItem } from './SavedItem';

/** Emitted after a resource was spent. `amount` is positive. */
export const resourceSpent = new Moment<[type: ResourceType, amount: number]>([
  'CupAchieveTaskController',
  'PetPassCardController',
  'main_bp_finish_task',
  'FireflyController',
  'ShortVideoViewController',
  'ChefController',
]);

/** How the player has earned a resource: by an order, by selling an item, or from an item that contains it. */
export type Earning = 'order' | 'sale' | 'item';

/**
 * Emitted after the player has got a resource from an order, a sold item or a used item. Not emitted if a live event
 * has handled the resource itself. `from` is where the resource comes from, in world coordinates.
 */
export const resourceEarned = new Moment<[type: ResourceType, amount: number, by: Earning, from: Point]>([
  'DreamActivityController',
]);

export const levelGained = new Moment<[level: number]>(['DreamActivityController']);

/** True if the player has a valid weekly pass. Energy is then restored faster and up to a higher limit. */
export const isWeeklyPassValid = new Question<[], boolean>(false);

/** True if the player can put items into the VIP slots of the warehouse. */
export const hasVipRights = new Question<[], boolean>(false);

/**
 * Called when the player receives an item that does not belong to the main board. The feature of its board adds the
 * item and returns true.
 */
export const takeItemForOtherBoard = new Question<[itemId: string, count: number], boolean>(false, [
  'CupController',
  'ChefController',
  'MidAutumnController',
]);

/** Creates an item. Returns undefined until the code of the board is loaded. */
export const createItemFromId = new Question<[itemId: string], WareItem | undefined>(undefined);

/**
 * Emitted when the server replaces the items in the warehouse. `gone` are the old items, `come` the new ones. Also
 * emitted when another save is loaded. Then `come` is empty.
 */
export const storedItemsReplaced = new Moment<[gone: readonly WareItem[], come: readonly WareItem[]]>();

/** True if the game has tutorials. If not, the first tutorial counts as finished. */
export const hasRookieGuide = new Question<[], boolean>(false);

/** True if the first tutorial is running or is just ending. */
export const isInRookieChecker = new Question<[], boolean>(false);

export const rookieGuideEnded = new Moment();

/**
 * Emitted when the game has stopped saving, because another save replaces the current one. The game must then restart.
 */
export const saveReplaced = new Moment(['Socket']);

/**
 * Emitted after each request that includes the save or can change it. `version` is that of the uploaded save. undefined
 * if the server has not accepted a save.
 */
export const saveUploaded = new Moment<[version: number | undefined]>();

/**
 * Emitted when the server has sent a new list of special cards, such as the weekly pass. Not emitted for an empty list.
 */
export const storeCardsChanged = new Moment<[cards: readonly StoreCardRecord[]]>();
