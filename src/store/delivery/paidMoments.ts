import { Moment } from '#framework/Moment';
import { Question } from '#framework/Question';
import type { EnPayPointType, PayOrder, RewardItem } from '#schema/pb';

/* How features take part when something paid arrives. */

/** A paid order has arrived, once and for all: whoever limits, counts or reports what it sells notes it now. */
export const orderDelivered = new Moment<[order: PayOrder]>([
  'LittleShopViewController',
  'LimitGiftViewController',
  'GiftPackController',
]);

/** This pack stands beside a live event, which counts for itself how often it was bought. */
export const countedByEvent = new Question<[id: string], boolean>(false);

/** The player has seen the goods of an order and closed their box. */
export const goodsSeen = new Moment<[order: PayOrder]>(['LittleShopViewController', 'GiftPackController']);

/** For goods that are not simply taken and shown in the box of rewards. */
export interface OwnWay {
  /** Keeps the goods in the feature's own record, until the player fetches them there. */
  keep?(rewards: readonly RewardItem[]): void;
  /** Shows them, in place of the box. */
  show?(order: PayOrder): void;
}

const ownWays = new Map<number, OwnWay>();

/** `deliverInOwnWay(EnPayPointType.PIGGY_BANK, { keep: (rewards) => ... })` */
export function deliverInOwnWay(point: EnPayPointType, way: OwnWay): void {
  ownWays.set(point, way);
}

export const ownWayOf = (point: number): OwnWay | undefined => ownWays.get(point);
