import { type PackName, packNumber } from '#config/packNumber';
import type { Point } from '#engine/math';
import type { BoardType } from '#framework/BoardType';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/EventManager';
import { EventName } from '#framework/GameEnum';
import { Logger } from '#framework/Logger';
import type { ResourceType } from '#framework/ResourceDefine';
import { TaskRewardType } from '../TaskInterface';
import type { OrderPayout } from './OrderPayout';

/** An order, as an event sees it that takes its share. */
export interface PricedOrder {
  readonly stars: number;
  readonly taskType: number;
  /** It pays for the card album, too. */
  readonly isForCards: boolean;
}

/** What an order pays to an event now. */
export interface EventShare {
  readonly count: number;
  readonly goodId: string;
  /** The order's cell in the world. */
  readonly from: Point;
  readonly payment: OrderPayout;
}

/** All that orders have to do with an event: it brings this row from its own folder. */
export interface OrderShare {
  readonly type: TaskRewardType;
  /** How much an order pays; where orders have rewards of their own, they say it. */
  readonly amount?: (order: PricedOrder) => number;
  /** The thing that it pays. */
  readonly goodId?: string;
  /** Whether orders on this board pay it now; always when nothing is said. */
  readonly isPaid?: (board: BoardType) => boolean;
  /** Into the save at once; the payment shows it when the player is to see it. */
  readonly giveShare: (share: EventShare) => void;
  /** In the atlas of the orders; things have their own. */
  readonly picture?: string;
  /** Paid, but never shown on a cell. */
  readonly isHidden?: true;
}

const rows = new Map<TaskRewardType, OrderShare>();

/** Where it stands among an order's rewards, orders/orderRewards.ts knows. */
export const registerOrderShare = (row: OrderShare): void => void rows.set(row.type, row);

export const orderShareOf = (type: TaskRewardType): OrderShare | undefined => rows.get(type);

/** What an event says of its share; one that is not in the game, or fails, says nothing. */
export function callOrderShare<Answer>(
  type: TaskRewardType,
  question: (row: OrderShare) => Answer,
): Answer | undefined {
  const row = rows.get(type);
  try {
    return row && question(row);
  } catch (error) {
    Logger.error(`It is not known what orders pay as ${TaskRewardType[type]}.`, error);
    return undefined;
  }
}

const DEFAULT_STARS_PER_POINT = 9;

/** Stars of an order for one point. */
export const starsPerPoint = (name: PackName): number => packNumber(name) || DEFAULT_STARS_PER_POINT;

/** Tells the entrance of an event, which lets the points fly in. */
export function flyToEntrance({ count, payment }: EventShare, resourceType: ResourceType, passCardId = ''): void {
  payment.showLater((animationPoint) =>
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
