/*
 * Lets a universal prop stand in for the second item of a merge, and reports the merge result as
 * its supply. The merge itself is left to the normal item rules.
 */
import { registerClass } from '#framework/classes/registry';
import type { BaseItem } from '../../items/BaseItem';
import type { PropItem } from '../../items/PropItem';
import { PropUseResult } from '../PropUseResult';
import { ProcessorsDispatcher } from '../processors/ProcessorsDispatcher';
import { BasePropProcessor } from './BasePropProcessor';

/** A universal prop can replace one of the two equal items of a merge. */
@registerClass('UniversalProcessor')
export class UniversalProcessor extends BasePropProcessor {
  canInteractWith(prop: PropItem, target: BaseItem): boolean {
    return target.isValid && !target.isTopOfTheLine && !target.isInvisible && this.canReshape(prop, target);
  }

  use(prop: PropItem, target: BaseItem): PropUseResult {
    // The prop is passed as the dragged item, because the dispatcher picks the rules by the
    // target.
    const result = ProcessorsDispatcher.mergeItemWith(target, prop, {
      autoMergeStep: 0,
      isAutoMerge: false,
      predicate: () => this.canInteractWith(prop, target),
    });
    return result?.isSuccess ? PropUseResult.success.setSupply(result) : PropUseResult.failure;
  }
}
