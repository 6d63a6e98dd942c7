import type { ResourceType } from '#framework/ResourceDefine';
import { registerClass } from '#framework/registry';
import { BaseItem } from './BaseItem';

/** A tap turns it into energy, diamonds and the like. */
@registerClass('ResourceItem')
export class ResourceItem extends BaseItem {
  get resType(): ResourceType | undefined {
    return this.itemConfig?.useRestype;
  }

  get resRewardCount(): number {
    return this.itemConfig?.useResnum ?? 0;
  }
}
