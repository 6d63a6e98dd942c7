import { registerClass } from '#framework/classes/registry';
import type { ResourceType } from '#framework/constants/ResourceDefine';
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
