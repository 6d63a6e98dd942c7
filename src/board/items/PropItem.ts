import { registerClass } from '#framework/registry';
import { BaseItem } from './BaseItem';
import type { PropItemType } from './ItemDefine';

/** Works on the item that it is dropped on, once. */
@registerClass('PropItem')
export class PropItem extends BaseItem {
  constructor(readonly propType: PropItemType) {
    super();
  }
}
