import { registerClass } from '#framework/classes/registry';
import type { BaseItem } from '../../items/BaseItem';
import type { PropItem } from '../../items/PropItem';
import { PropUseResult } from '../PropUseResult';
import { BasePropProcessor } from './BasePropProcessor';

/** Accepts items that scissors could cut, but the cut always fails in this game. */
@registerClass('ScissorProcessor')
export class ScissorProcessor extends BasePropProcessor {
  canInteractWith(prop: PropItem, target: BaseItem): boolean {
    return target.isValid && !target.isFrozen && target.itemConfig?.lv !== 1 && this.canReshape(prop, target);
  }

  use(): PropUseResult {
    return PropUseResult.failure;
  }
}
