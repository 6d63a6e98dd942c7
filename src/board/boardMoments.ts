import { Moment } from '#framework/Moment';
import { Question } from '#framework/Question';

/** A production has spent energy; the amount is already gone. */
export const energyCost = new Moment<[cost: number]>(['ButterFlyController', 'BalloonController']);

/** It was spent double: the races give a point for that. */
export const doubleEnergySpent = new Moment(['SpaceTravelController', 'FansWarController', 'SkyTravelController']);

/** A producer may give without touching its store. */
export const freeProduction = new Question<[itemId: string], boolean>(false, [
  'WorkshopController',
  'ChefController',
  'ClickSandClockViewController',
]);

/** The player has come to a board, or left one. */
export const boardEntered = new Moment(['YearsEveController']);
export const boardLeft = new Moment();
