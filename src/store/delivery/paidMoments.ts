import { Moment } from '#framework/Moment';
import { Question } from '#framework/Question';
import type { EnPayPointType, PayOrder, RewardItem } from '#schema/pb';

/* Hooks for features that sell something. */

/** Called once for each paid order when it is delivered. Features update purchase limits and reports here. */
export const orderDelivered = new Moment<[order: PayOrder]>([
  'LittleShopViewController',
  'LimitGiftViewController',
  'GiftPackController',
]);

/** True if the pack belongs to a live event that counts its purchases itself. */
export const isCountedByEvent = new Question<[id: string], boolean>(false);

/**
 * Called when the reward window of an order has closed, or at once if no window opens. Not called for orders with a
 * delivery handler.
 */
export const goodsSeen = new Moment<[order: PayOrder]>(['LittleShopViewController', 'GiftPackController']);

/** Replaces the usual delivery. Without `keep`, the rewards are granted as usual. Without `show`, no window opens. */
export interface DeliveryHandler {
  /** Called instead of granting the goods, for example to store them until the player claims them. */
  keep?(rewards: readonly RewardItem[]): void;
  /** Shows the goods instead of the reward window. */
  show?(order: PayOrder): void;
}

const deliveryHandlers = new Map<number, DeliveryHandler>();

/**
 * Sets the handler for all orders of a pay point: `registerDeliveryHandler(EnPayPointType.PIGGY_BANK, { keep: (rewards)
 * => ... })`
 */
export function registerDeliveryHandler(point: EnPayPointType, handler: DeliveryHandler): void {
  deliveryHandlers.set(point, handler);
}

export const deliveryHandlerOf = (point: number): DeliveryHandler | undefined => deliveryHandlers.get(point);
