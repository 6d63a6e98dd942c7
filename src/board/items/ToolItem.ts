import { registerClass } from '#framework/registry';
import { BaseItem } from './BaseItem';
import type { ToolItemType } from './ItemDefine';

/** Works on items dropped on it, again and again. */
@registerClass('ToolItem')
export class ToolItem extends BaseItem {
  constructor(readonly toolType: ToolItemType) {
    super();
  }
}
