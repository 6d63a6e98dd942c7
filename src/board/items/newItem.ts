import type { BaseItem } from './BaseItem';
import type { ItemInitialState } from './ItemDefine';
import { ItemFactory } from './ItemFactory';
import { handleItemInitialState } from './stores';

/** A new item with what it starts with, by its row or as told; nothing when no table knows it. */
export function newItem(id: string | undefined, state?: ItemInitialState): BaseItem | undefined {
  const item = ItemFactory.canCreate(id) ? ItemFactory.createItem(id) : undefined;
  handleItemInitialState(item, state ?? item?.itemConfig?.mergeState ?? 0);
  return item;
}
