import { registerClass } from '#framework/classes/registry';
import { BaseItem } from './BaseItem';
import type { PropItemType } from './ItemDefine';

/** A prop, such as the booster. It changes the item on which the player drops it, and is then used up. */
@registerClass('PropItem')
export class PropItem extends BaseItem {
  constructor(readonly propType: PropItemType) {
    super();
  }
}
