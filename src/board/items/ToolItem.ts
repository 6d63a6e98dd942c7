import { registerClass } from '#framework/classes/registry';
import { BaseItem } from './BaseItem';
import type { ToolItemType } from './ItemDefine';

/** An item that turns other items into new ones when they are dropped on it. It is not used up. */
@registerClass('ToolItem')
export class ToolItem extends BaseItem {
  constructor(readonly toolType: ToolItemType) {
    super();
  }
}
