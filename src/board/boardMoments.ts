import type { Point } from '#engine/math';
import type { BoardType } from '#framework/BoardType';
import { Moment } from '#framework/Moment';
import { Question } from '#framework/Question';
import type { GameBoardGrid } from './grid/GameBoardGrid';
import type { BaseItem } from './items/BaseItem';
import type { GridChangeSource } from './items/ItemDefine';
import type { ProduceItem } from './items/ProduceItem';
import type { ResourceItem } from './items/ResourceItem';
import type { BornActivityData, BornResult, ResourceInfo } from './rules/BornResult';
import type { MergeResult } from './rules/MergeResult';

// Several boards lie over each other at times: whatever happens on one of them names it.

const RACES = ['SpaceTravelController', 'FansWarController', 'SkyTravelController'];

/** A production has spent energy; the amount is already gone. */
export const energyCost = new Moment<[cost: number]>(['ButterFlyController', 'BalloonController']);

/** It was spent double: the races give a point for that. */
export const doubleEnergySpent = new Moment<[board: BoardType]>(RACES);

/** Two items have become one: what that earns is counted now, in the same step. `at` is in the world. */
export const itemsMerged = new Moment<[result: MergeResult, at: Point, board: BoardType]>([
  'CupAchieveTaskController',
  'MidAutumnController',
  'HalloweenController',
  'CandyController',
]);

/** The same, outside of guides and small boards: the races give a point. */
export const mergeScored = new Moment(RACES);

/** A producer may give without touching its store. */
export const isProductionFree = new Question<[itemId: string], boolean>(false, [
  'WorkshopController',
  'ChefController',
  'ClickSandClockViewController',
]);

/** What the player does wants his whole attention, as orders against the clock do: nothing opens by itself over it. */
export const isPlayerBusy = new Question<[], boolean>(false);

/** Whether a live event takes its resource now; an event that refuses its own tells the player why. */
export const canEventTakeResource = new Question<[item: ResourceItem], boolean | undefined>(undefined);

/** An event asks before a thing of its own is used that an order wants, and goes on with `use` when the player agrees. */
export const confirmItemUse = new Question<[item: ResourceItem], ((use: () => void) => void) | undefined>(undefined);

/** An event's resource can be used now, and the bar below the board says so. */
export const canUseResource = new Question<[item: ResourceItem], boolean>(false);

/** An event's bottle, empty, half full or full: it has no line to show. */
export const isEventBottle = new Question<[itemId: string], boolean>(false, ['FireflyController']);

/** An event keeps a thing on the board: the text that tells the player why. */
export const reasonToStayOnBoard = new Question<[item: BaseItem], string | undefined>(undefined, ['BalloonController']);

/** Extra drops of events, and what events draw from a production. */
export interface ExtraDrops {
  tryExtraBorn(result: BornResult): readonly { itemIds: readonly string[]; type: string }[];
  tryBornActivityData(producer: ProduceItem): readonly BornActivityData[];
}

/** The player has come to a board. */
export const boardEntered = new Moment<[board: BoardType]>(['ChefController', 'YearsEveController']);

/** The page of the main board is not in front any more. */
export const boardPageHidden = new Moment();

/** The player has arrived at a board, and none of its own guides speaks: an event that begins one answers true. */
export const startEventGuide = new Question<[board: BoardType], boolean>(false, [
  'ScratchController',
  'BingoViewController',
  'WorkshopController',
]);

/** The same, whether a guide speaks or not: events remind of themselves. */
export const boardFocused = new Moment<[board: BoardType]>([
  'ButterFlyController',
  'BalloonController',
  'HalloweenController',
]);

/** Other items lie on a board than before. */
export const boardChanged = new Moment<[source: GridChangeSource, board: BoardType]>(['ScratchController']);

/** An item has come onto a board from elsewhere: from a producer, the warehouse, a reward. */
export const itemPlaced = new Moment<[item: BaseItem, grid: GameBoardGrid, board: BoardType]>([
  'PetPassCardController',
  'FireflyController',
]);

/** It has flown in, and lies there for the player's eyes. */
export const itemLanded = new Moment<[item: BaseItem, board: BoardType]>();

/** The player has sold an item; its price is paid. */
export const itemSold = new Moment<[item: BaseItem, board: BoardType]>(['PetPassCardController']);

/** A live event takes a resource that an item on the board gave: true. Others say nothing. `from` is in the world. */
export const giveResourceToEvent = new Question<[info: ResourceInfo, from: Point], boolean>(false);

/** Something came of a tap on the board: events that count productions look at it. */
export const itemProduced = new Moment<[result: BornResult, at: Point, board: BoardType]>([
  'MidAutumnController',
  'CandyController',
  'GameStoneController',
  'YearsEveController',
  'YuanXiaoController',
  'GoddessDayController',
]);

/** What an event has drawn from a production (`registerBornActivityDataEvent`) comes out of the producer. */
export const eventItemsProduced = new Moment<[data: BornActivityData, producer: GameBoardGrid, board: BoardType]>([
  'FireflyController',
]);

/** A merge has been shown to its end: now guides and windows may come. What it has earned is paid by then. */
export const mergeShown = new Moment<[result: MergeResult, at: Point, board: BoardType]>([
  'ChefController',
  'CandyController',
]);

/** How an item with an event's mark has left the board; the events report these numbers. */
export enum LeaveReason {
  /** Also when an order takes it from the warehouse. */
  Merged = 1,
  Sold = 2,
  Taken = 3,
  Processed = 4,
}

export interface LeavingItem {
  readonly item: BaseItem;
  /** Where it lay; nowhere when it comes from a bubble or the warehouse. */
  readonly grid?: GameBoardGrid | undefined;
}

/** Items leave the board with what merges have brought (board/marks); the events pay for it. `from` is in the world. */
export const markedItemsLeft = new Moment<
  [items: readonly LeavingItem[], end: LeaveReason, from: Point, board: BoardType]
>(['ButterFlyController', 'BalloonController']);
