import { ItemType } from '#board/items/ItemDefine';
import { itemConfigForId } from '#board/items/itemRows';
import type { BaseTask } from '#tasks/orders/BaseTask';

export interface UnfilledOrder {
  readonly order: BaseTask;
  readonly missing: readonly string[];
  /** Cost of the missing items, in items of the lowest level. */
  readonly missingCost: number;
}

export interface OrderPlan {
  readonly ready: BaseTask | undefined;
  /** Number of each item that no order needs. */
  readonly spare: ReadonlyMap<string, number>;
  readonly unfilled: readonly UnfilledOrder[];
}

/** Returns how many items of the lowest level are merged into this item. 0 for producers and other special items. */
export function costOf(id: string | undefined): number {
  const row = id ? itemConfigForId(id) : undefined;
  return row?.isCreator === ItemType.Merge ? 2 ** (row.lv - 1) : 0;
}

const sum = (ids: readonly string[]): number => ids.reduce((all, id) => all + costOf(id), 0);
const wants = (order: BaseTask): string[] => order.taskItems.map(({ goodId }) => goodId);

/** Distributes the items among the orders, starting with the cheapest order. */
export function planOrders(orders: readonly BaseTask[], ownedItems: readonly string[]): OrderPlan {
  const spare = new Map<string, number>();
  for (const id of ownedItems) spare.set(id, (spare.get(id) ?? 0) + 1);
  const unfilled: UnfilledOrder[] = [];
  let ready: BaseTask | undefined;
  for (const order of [...orders].sort((a, b) => sum(wants(a)) - sum(wants(b)))) {
    const missing = wants(order).filter((id) => {
      const left = spare.get(id) ?? 0;
      if (left > 0) spare.set(id, left - 1);
      return left <= 0;
    });
    if (missing.length) unfilled.push({ order, missing, missingCost: sum(missing) });
    else ready ??= order;
  }
  return { ready, spare, unfilled };
}
