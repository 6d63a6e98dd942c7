import { type PackName, packNumber } from '#config/packNumber';
import type { Point } from '#engine/math';
import type { BoardType } from '#framework/constants/BoardType';
import { EventName } from '#framework/constants/GameEnum';
import type { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { Logger } from '#framework/host/Logger';
import { TaskRewardType } from '../TaskInterface';
import type { OrderPayout } from './OrderPayout';

/** Data of an order from which an event calculates its points. */
export interface PricedOrder {
  readonly stars: number;
  readonly taskType: number;
  /** True for most orders that give card boxes. Events can give a different number of points for them. */
  readonly isForCards: boolean;
}

/** One reward of a completed order. */
export interface EventShare {
  readonly count: number;
  readonly goodId: string;
  /** World coordinates of the order's cell. */
  readonly from: Point;
  readonly payout: OrderPayout;
}

/** A reward that a feature registers for orders, such as the points of a live event. */
export interface OrderShare {
  readonly type: TaskRewardType;
  /** Returns the amount for an order. Missing if the orders define their amounts themselves. */
  readonly amount?: (order: PricedOrder) => number;
  /** Id of the item, if the reward is an item. */
  readonly goodId?: string;
  /** True if orders on this board can give the reward now. Always true if missing. */
  readonly isGiven?: (board: BoardType) => boolean;
  /** Grants the reward. `payout` can show it later. */
  readonly giveShare: (share: EventShare) => void;
  /** Name of the reward's picture in the atlas of the orders. Missing if the atlas has none. */
  readonly picture?: string;
  /** Set if the reward is given but not shown on order cells. */
  readonly isHidden?: true;
}

const rows = new Map<TaskRewardType, OrderShare>();

/** Registers a reward that orders can give. */
export const registerOrderShare = (row: OrderShare): void => void rows.set(row.type, row);

export const orderShareOf = (type: TaskRewardType): OrderShare | undefined => rows.get(type);

/**
 * Calls `question` with a registered reward. Returns undefined if the reward is not registered, or if `question` throws
 * an error.
 */
export function callOrderShare<Answer>(
  type: TaskRewardType,
  question: (row: OrderShare) => Answer,
): Answer | undefined {
  const row = rows.get(type);
  try {
    return row && question(row);
  } catch (error) {
    Logger.error(`The event for the reward ${TaskRewardType[type]} failed.`, error);
    return undefined;
  }
}

const DEFAULT_STARS_PER_POINT = 9;

/** Number of stars for which an order gives one event point. */
export const starsPerPoint = (name: PackName): number => packNumber(name) || DEFAULT_STARS_PER_POINT;

/** Makes the entrance of an event animate the points that it receives. */
export function flyToEntrance({ count, payout }: EventShare, resourceType: ResourceType, passCardId = ''): void {
  payout.showLater((animationPoint) =>
    Entry.getManager(EventManager)?.dispatchEvent(EventName.UP_PASSCARD_RES, {
      resourceType,
      addValue: count,
      isNotShowAnimation: false,
      isRealNumber: false,
      animationPoint,
      passCardId,
    }),
  );
}
