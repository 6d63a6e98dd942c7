import type { Point } from '#engine/math';
import type { BoardType } from '#framework/constants/BoardType';
import { Moment } from '#framework/hooks/Moment';
import { Question } from '#framework/hooks/Question';
import type { GameBoardGrid } from './grid/GameBoardGrid';
import type { BaseItem } from './items/BaseItem';
import type { GridChangeSource } from './items/ItemDefine';
import type { ProduceItem } from './items/ProduceItem';
import type { ResourceItem } from './items/ResourceItem';
import type { BornActivityData, BornResult, ResourceInfo } from './rules/BornResult';
import type { MergeResult } from './rules/MergeResult';

// Events that give points for merges, and for productions with the double bet (twice the energy for an item of a higher
// level).
const RACE_CONTROLLERS = ['SpaceTravelController', 'FansWarController', 'SkyTravelController'];

/** Called when a production has taken its energy. `cost` is 0 for producers that need none. */
export const energySpent = new Moment<[cost: number]>(['ButterFlyController', 'BalloonController']);

/**
 * Called when a production has taken energy while the double bet is on and allowed for the producer. With the double
 * bet, most producers take twice the energy and give better items.
 */
export const doubleEnergySpent = new Moment<[board: BoardType]>(RACE_CONTROLLERS);

/** Called when two items have merged, before the animation. `at` is in world coordinates. */
export const itemsMerged = new Moment<[result: MergeResult, at: Point, board: BoardType]>([
  'CupAchieveTaskController',
  'MidAutumnController',
  'HalloweenController',
  'CandyController',
]);

/** Called for each merge that can give race points: not in tutorials, and not on the mid-autumn board. */
export const mergeScored = new Moment(RACE_CONTROLLERS);

/** True if the producer can give items now without using up its stock. */
export const isProductionFree = new Question<[itemId: string], boolean>(false, [
  'WorkshopController',
  'ChefController',
  'ClickSandClockViewController',
]);

/** True while no window may open automatically, because the player is busy. */
export const isPlayerBusy = new Question<[], boolean>(false);

/**
 * True if a live event accepts the resource of this item now, false if the event refuses it. undefined if no loaded
 * event uses this resource.
 */
export const canEventTakeResource = new Question<[item: ResourceItem], boolean | undefined>(undefined);

/**
 * For an item that an order needs: returns a function that asks the player before the item is used, and calls `use` if
 * the player agrees. undefined if no question is needed.
 */
export const confirmItemUse = new Question<[item: ResourceItem], ((use: () => void) => void) | undefined>(undefined);

/** True if the information bar can offer to use this resource item for a live event. */
export const canUseResource = new Question<[item: ResourceItem], boolean>(false);

/** True for the lanterns and lamps of the firefly event. */
export const isEventBottle = new Question<[itemId: string], boolean>(false, ['FireflyController']);

/** Text key of the reason why the item can't be put into the warehouse. undefined if there is no such reason. */
export const reasonToStayOnBoard = new Question<[item: BaseItem], string | undefined>(undefined, ['BalloonController']);

/** Decides what a production gives in addition to its item. */
export interface ExtraDrops {
  tryExtraBorn(result: BornResult): readonly { itemIds: readonly string[]; type: string }[];
  tryBornActivityData(producer: ProduceItem): readonly BornActivityData[];
}

/** Called when the player has opened a board, and it has become the current board. */
export const boardEntered = new Moment<[board: BoardType]>(['ChefController', 'YearsEveController']);

/** Called when the page of the main board is no longer visible. */
export const boardPageHidden = new Moment();

/** Asks the live events to start a tutorial on this board. True if one of them has started it. */
export const startEventGuide = new Question<[board: BoardType], boolean>(false, [
  'ScratchController',
  'BingoViewController',
  'WorkshopController',
]);

/** Called when the change to the tab of a board has ended, whether or not a tutorial has started. */
export const boardFocused = new Moment<[board: BoardType]>([
  'ButterFlyController',
  'BalloonController',
  'HalloweenController',
]);

/** Called when items of a board were merged or removed, for one of the reasons in `GridChangeSource`. */
export const boardChanged = new Moment<[source: GridChangeSource, board: BoardType]>(['ScratchController']);

/**
 * Called when `placeItem()` has put an item on a cell, such as the product of a producer or a reward. Its animation
 * follows.
 */
export const itemPlaced = new Moment<[item: BaseItem, grid: GameBoardGrid, board: BoardType]>([
  'PetPassCardController',
  'FireflyController',
]);

/** Called when the animation of an item that was put on a board has ended. */
export const itemLanded = new Moment<[item: BaseItem, board: BoardType]>();

/** Called when the player has sold or discarded an item. */
export const itemSold = new Moment<[item: BaseItem, board: BoardType]>(['PetPassCardController']);

/** Hands a resource to its live event. Returns true if an event took it. `from` is in world coordinates. */
export const giveResourceToEvent = new Question<[info: ResourceInfo, from: Point], boolean>(false);

/**
 * Called after a successful production, and after a tap has used up an item. Not called for automatic productions, or
 * for results that a tutorial has created.
 */
export const itemProduced = new Moment<[result: BornResult, at: Point, board: BoardType]>([
  'MidAutumnController',
  'CandyController',
  'GameStoneController',
  'YearsEveController',
  'YuanXiaoController',
  'GoddessDayController',
]);

/**
 * Called when a production has given something for a live event, such as fireflies. See
 * `registerBornActivityDataEvent()`.
 */
export const eventItemsProduced = new Moment<[data: BornActivityData, producer: GameBoardGrid, board: BoardType]>([
  'FireflyController',
]);

/** Called when the animation of a merge has ended, so that tutorials and windows can open. */
export const mergeShown = new Moment<[result: MergeResult, at: Point, board: BoardType]>([
  'ChefController',
  'CandyController',
]);

/** Why an item with an event's mark is gone. The events write these numbers into their reports. */
export enum LeaveReason {
  /** Also used when an order takes the item from the warehouse. */
  Merged = 1,
  Sold = 2,
  Taken = 3,
  Processed = 4,
}

export interface LeavingItem {
  readonly item: BaseItem;
  /** The cell of the item; undefined if it was in a bubble or in the warehouse. */
  readonly grid?: GameBoardGrid | undefined;
}

/**
 * Called when items with a butterfly or a balloon are merged, sold, taken or processed. `from` is in world coordinates.
 */
export const markedItemsLeft = new Moment<
  [items: readonly LeavingItem[], end: LeaveReason, from: Point, board: BoardType]
>(['ButterFlyController', 'BalloonController']);
