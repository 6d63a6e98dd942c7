import { PrefUtils } from '#framework/host/PrefUtils';

interface Purchase {
  readonly userId: string;
  readonly product: string;
  readonly orderId: string;
}

const KEY = 'apple_purchases';
const MAX_COUNT = 30;

// A parent may agree to a purchase after another player has logged in on this device. The receipt must then wait for the
// first player.
PrefUtils.deviceKeys.add(KEY);

/**
 * Purchases that are not yet verified or cancelled, oldest first. They are stored on the device, because a parent may
 * agree to a purchase days later, and the receipt then names the product, but not the order.
 */
export class UnansweredPurchases {
  add(purchase: Purchase): void {
    this.list = [...this.list, purchase].slice(-MAX_COUNT);
  }

  remove(orderId: string): void {
    this.list = this.list.filter((purchase) => purchase.orderId !== orderId);
  }

  /**
   * Returns the id of the order to which a receipt for `product` belongs: the latest order of this player for the
   * product, or of another player if this player has none.
   */
  orderFor(product: string, userId: string): string | undefined {
    const candidates = this.list.filter((purchase) => purchase.product === product);
    const found = candidates.findLast((purchase) => purchase.userId === userId) ?? candidates.at(-1);
    return found?.orderId;
  }

  private get list(): readonly Purchase[] {
    return PrefUtils.getObject<{ list: readonly Purchase[] }>(KEY).list ?? [];
  }

  private set list(list: readonly Purchase[]) {
    PrefUtils.setObject(KEY, { list });
  }
}
