import type { ResourceType } from '#framework/ResourceDefine';
import { registerClass } from '#framework/registry';
import { BaseItem } from './BaseItem';

/** An item that gives a resource when it is tapped, such as energy or diamonds. */
@registerClass('ResourceItem')
export class ResourceItem extends BaseItem {
  get resType(): ResourceType | undefined {
    return this.itemConfig?.useRestype;
  }

  get resRewardCount(): number {
    return this.itemConfig?.useResnum ?? 0;
  }
}
