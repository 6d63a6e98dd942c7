import { PrefUtils } from '#framework/host/PrefUtils';
import { TickManager } from '#framework/time/TickManager';

interface Purchase {
  readonly userId: string;
  readonly product: string;
  readonly orderId: string;
  /** Unix time in seconds at which the App Store has reported a failure. */
  readonly failedAt?: number | undefined;
  /** True if the App Store did not answer in time, for example because a parent must approve the purchase. */
  readonly hasTimedOut?: boolean;
  /** Last receipt for this order. The App Store sends it again at each start, until the server has accepted it. */
  readonly receipt?: string;
}

const KEY = 'apple_purchases';
const MAX_COUNT = 30;
/**
 * Seconds in which a failed purchase can still be paid. If the player must add a payment method, the App Store reports a
 * failure first, and completes the purchase some minutes later. A later receipt belongs to an older purchase, to which a
 * parent has agreed.
 */
const PAYABLE_AFTER_FAILURE_SECONDS = 600;

// A parent may agree to a purchase after another player has logged in on this device. The receipt must then wait for the
// first player.
PrefUtils.deviceKeys.add(KEY);

/**
 * Purchases that can still be paid, oldest first. They are stored on the device, because a parent may agree to a
 * purchase days later, and the receipt then names the product, but not the order.
 */
export class UnansweredPurchases {
  /** Orders that were made since the start of the game. */
  private readonly newIds = new Set<string>();

  /**
   * If the player buys something after a restart, older purchases without an answer count as timed out: a parent may
   * still have to approve them.
   */
  add(purchase: Purchase): void {
    this.newIds.add(purchase.orderId);
    const isOlder = ({ userId, orderId }: Purchase) => userId === purchase.userId && !this.newIds.has(orderId);
    const older = this.list.map((each) => (isOlder(each) ? { ...each, hasTimedOut: true } : each));
    this.list = [...older, purchase].slice(-MAX_COUNT);
  }

  remove(orderId: string): void {
    this.list = this.list.filter((purchase) => purchase.orderId !== orderId);
  }

  update(orderId: string, changes: Pick<Purchase, 'failedAt' | 'hasTimedOut' | 'receipt'>): void {
    this.list = this.list.map((purchase) => (purchase.orderId === orderId ? { ...purchase, ...changes } : purchase));
  }

  /**
   * Returns the id of the order to which a receipt for `product` belongs: the order that already has this receipt, or
   * else the latest order of this player for the product, or of another player if this player has none. If this order
   * has failed, an order that has timed out comes first.
   */
  orderFor(product: string, receipt: string, userId: string): string | undefined {
    const purchases = this.list.filter((purchase) => purchase.product === product);
    const known = purchases.find((purchase) => purchase.receipt === receipt);
    if (known) return known.orderId;
    const open = purchases.filter((purchase) => !purchase.receipt);
    const latestOf = (list: readonly Purchase[]) => list.findLast((each) => each.userId === userId) ?? list.at(-1);
    const latest = latestOf(open);
    const timedOut = latestOf(open.filter(({ hasTimedOut, failedAt }) => hasTimedOut && !failedAt));
    return (latest?.failedAt && timedOut ? timedOut : latest)?.orderId;
  }

  private get list(): readonly Purchase[] {
    const { list = [] } = PrefUtils.getObject<{ list: readonly Purchase[] }>(KEY);
    return list.filter(({ failedAt }) => !failedAt || TickManager.timestamp - failedAt < PAYABLE_AFTER_FAILURE_SECONDS);
  }

  private set list(list: readonly Purchase[]) {
    PrefUtils.setObject(KEY, { list });
  }
}
