import type { Point } from '#engine/math';
import type { BoardType } from '#framework/BoardType';
import { Moment } from '#framework/Moment';
import { Question } from '#framework/Question';
import type { BaseItem } from './items/BaseItem';
import type { ProduceItem } from './items/ProduceItem';
import type { ResourceItem } from './items/ResourceItem';
import type { BalloonPayload } from './marks/BalloonPayload';
import type { ButterFlyPayload } from './marks/ButterFlyPayload';
import type { BornActivityData, BornResult, ResourceInfo } from './rules/BornResult';
import type { MergeResult } from './rules/MergeResult';

const RACES = ['SpaceTravelController', 'FansWarController', 'SkyTravelController'];

/** A production has spent energy; the amount is already gone. */
export const energyCost = new Moment<[cost: number]>(['ButterFlyController', 'BalloonController']);

/** It was spent double: the races give a point for that. */
export const doubleEnergySpent = new Moment(RACES);

/** Two items have become one. */
export const itemsMerged = new Moment(['CupAchieveTaskController']);

/** The same, outside of guides and small boards: the races give a point. */
export const mergeScored = new Moment(RACES);

/** A merge may bring a butterfly or a balloon that settles on the new item. */
export const butterFlyOfMerge = new Question<[targetId: string, nextId: string], ButterFlyPayload | undefined>(
  undefined,
);
export const balloonOfMerge = new Question<
  [targetId: string, nextId: string, hasBubble: boolean],
  BalloonPayload | undefined
>(undefined);

/** A producer may give without touching its store. */
export const freeProduction = new Question<[itemId: string], boolean>(false, [
  'WorkshopController',
  'ChefController',
  'ClickSandClockViewController',
]);

/** Whether a live event takes its resource now; the event itself tells the player why not. */
export const eventTakesResource = new Question<[item: ResourceItem], boolean>(false);

/** Extra drops of events, and what events draw from a production. */
export interface ExtraDrops {
  tryExtraBorn(result: BornResult): readonly { itemIds: readonly string[]; type: string }[];
  tryBornActivityData(producer: ProduceItem): readonly BornActivityData[];
}

/** The player has come to a board, or left one. */
export const boardEntered = new Moment<[board: BoardType]>(['YearsEveController']);
export const boardLeft = new Moment<[board: BoardType]>();

/** A live event takes a resource that an item on the board gave; true when it has. `from` is in the world. */
export const eventResourceGained = new Question<[info: ResourceInfo, from: Point], boolean>(false);

/** Something came of a tap on the board: events that count productions look at it. */
export const produced = new Moment<[result: BornResult, at: Point]>([
  'MidAutumnController',
  'CandyController',
  'GameStoneController',
  'YearsEveController',
  'YuanXiaoController',
  'GoddessDayController',
]);

/** A merge has been shown to its end. */
export const mergeShown = new Moment<[result: MergeResult, at: Point]>([
  'MidAutumnController',
  'HalloweenController',
  'CandyController',
]);

/** How an item with an event's mark has left the board. */
export enum MarkEnd {
  Merged = 1,
  Sold = 2,
  Taken = 3,
  Processed = 4,
}

/** Items leave the board with their butterflies and balloons; the events pay for them. `from` is in the world. */
export const marksLeft = new Moment<[items: readonly BaseItem[], end: MarkEnd, from: Point]>([
  'ButterFlyController',
  'BalloonController',
]);
