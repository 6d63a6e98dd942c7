import { registerClass } from '#framework/registry';
import { BaseItem } from './BaseItem';
import type { PropItemType } from './ItemDefine';

/** An item that changes another item when it is dropped on it, and is used up by that. An example is the booster. */
@registerClass('PropItem')
export class PropItem extends BaseItem {
  constructor(readonly propType: PropItemType) {
    super();
  }
}
