import type { Point } from '#engine/math';
import type { BoardType } from '#framework/BoardType';
import { Moment } from '#framework/Moment';
import type { BaseTask } from './orders/BaseTask';

/** The player has come to a board whose orders show. */
export const orderBarOpened = new Moment<[board: BoardType]>(['EntrustController', 'CardTaskKeepViewController']);

/** An order is reported, right before it is paid: events with orders of their own tell more. */
export const orderReported = new Moment<[order: BaseTask]>();

/** An order is being paid: what events make of it besides its rewards. They show it by `later`, when the player is to see it. */
export const orderRewarded = new Moment<[order: BaseTask, from: Point, later: (show: () => void) => void]>([
  'BankController',
  'CupAchieveTaskController',
  'ChefController',
  'EntrustController',
]);

/**
 * An order is done: its things are gone, its rewards paid. What the player sees of it follows. Who counts orders does it
 * here: the save takes the count along with the order.
 */
export const orderHandedIn = new Moment<[order: BaseTask, boardType: BoardType]>([
  'FortunateCatController',
  'WorkshopController',
  'ChefController',
  'MainBPController',
]);
