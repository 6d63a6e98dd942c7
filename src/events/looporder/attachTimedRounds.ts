import { newDay } from '#activity/day/newDay';
import { isPlayerBusy, isProductionFree } from '#board/boardMoments';
import { timedEvent } from '#tasks/bar/timedOrders';
import { orderHandedIn } from '#tasks/orderMoments';
import type { TimedEventController } from './TimedEventController';

/**
 * Connects an event with timed rounds to the board, the orders and the daily reset. `name` is its name in the lists of
 * the hooks.
 */
export function attachTimedRounds(name: string, rules: () => TimedEventController | undefined): void {
  timedEvent.attach(name, (board) => {
    const event = rules();
    return event?.roundSettings.board === board ? event : undefined;
  });
  isPlayerBusy.attach(name, () => rules()?.cantPopup());
  isProductionFree.attach(name, (itemId) => rules()?.checkFreeProduce(itemId));
  orderHandedIn.attach(name, (order) => rules()?.onOrderHandedIn(order));
  newDay.attach(name, () => rules()?.run.resetDailyCounters());
}
