import type { Point } from '#engine/math';
import type { BoardType } from '#framework/constants/BoardType';
import { Moment } from '#framework/hooks/Moment';
import type { BaseTask } from './orders/BaseTask';

/** Emitted when the player has come to a board and its order bar is open. */
export const orderBarOpened = new Moment<[board: BoardType]>(['EntrustController', 'CardTaskKeepViewController']);

/** Emitted when a completed order is reported to analytics. Events can add their own reports. */
export const orderReported = new Moment<[order: BaseTask]>();

/**
 * Emitted before `grantOrderRewards` is called. Functions that are passed to `later` run when the rewards are shown.
 */
export const orderRewarded = new Moment<[order: BaseTask, from: Point, later: (show: () => void) => void]>([
  'BankController',
  'CupAchieveTaskController',
  'ChefController',
  'EntrustController',
]);

/**
 * Emitted when an order is completed: its items are removed and its rewards are granted. Count orders here, so that the
 * same save contains the count.
 */
export const orderHandedIn = new Moment<[order: BaseTask, boardType: BoardType]>([
  'FortunateCatController',
  'WorkshopController',
  'ChefController',
  'MainBPController',
]);
