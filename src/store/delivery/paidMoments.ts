import { Moment } from '#framework/hooks/Moment';
import { Question } from '#framework/hooks/Question';
import type { EnPayPointType, PayOrder, RewardItem } from '#schema/pb';

/* Hooks for features that sell something. */

/**
 * Called once for each paid purchase, when it is delivered. For example, features update their purchase limits here.
 */
export const orderDelivered = new Moment<[order: PayOrder]>([
  'LittleShopViewController',
  'LimitGiftViewController',
  'GiftPackController',
]);

/** True if the pack belongs to a live event that counts its purchases itself. */
export const isCountedByEvent = new Question<[id: string], boolean>(false);

/**
 * Called when the reward window of a purchase has closed, or at once if no window opens. Not called for purchases with
 * a delivery handler.
 */
export const goodsSeen = new Moment<[order: PayOrder]>(['LittleShopViewController', 'GiftPackController']);

/**
 * Replaces the usual delivery of a purchase. Without `keep`, the rewards are granted as usual. Without `show`, no
 * window opens.
 */
export interface DeliveryHandler {
  /** Called instead of granting the goods, for example to store them until the player claims them. */
  keep?(rewards: readonly RewardItem[]): void;
  /** Shows the goods instead of the reward window. */
  show?(order: PayOrder): void;
}

const deliveryHandlers = new Map<number, DeliveryHandler>();

/**
 * Sets the handler for all purchases of one kind, such as piggy banks:
 * `registerDeliveryHandler(EnPayPointType.PIGGY_BANK, { keep: (rewards) => ... })`
 */
export function registerDeliveryHandler(point: EnPayPointType, handler: DeliveryHandler): void {
  deliveryHandlers.set(point, handler);
}

export const deliveryHandlerOf = (point: number): DeliveryHandler | undefined => deliveryHandlers.get(point);
