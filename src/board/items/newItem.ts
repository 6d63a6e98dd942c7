import type { BaseItem } from './BaseItem';
import type { ItemInitialState } from './ItemDefine';
import { ItemFactory } from './ItemFactory';
import { handleItemInitialState } from './producerStock';

/**
 * Creates an item with its initial stock. `state` replaces the initial state from the item's row. Returns undefined if
 * the item can't be created.
 */
export function newItem(id: string | undefined, state?: ItemInitialState): BaseItem | undefined {
  const item = ItemFactory.canCreate(id) ? ItemFactory.createItem(id) : undefined;
  handleItemInitialState(item, state ?? item?.itemConfig?.mergeState ?? 0);
  return item;
}
