/*
 * Connects a dragged prop with the rules object for its type. `tryPropItemInteractionResult`
 * checks both items before it asks the rules, whereas the other two public methods go straight to
 * them. All share a static map of rules objects, created on first use.
 */
import { classByName } from '#framework/classes/registry';
import { Logger } from '#framework/host/Logger';
import type { BaseItem } from '../../items/BaseItem';
import { PropItemType } from '../../items/ItemDefine';
import { PropItem } from '../../items/PropItem';
import { PropUseResult } from '../PropUseResult';
import type { BasePropProcessor } from './BasePropProcessor';

/** Finds the rules of a prop by its type, such as `BoosterProcessor` for `Booster`. */
export class PropProcessorDispatcher {
  private static readonly processors = new Map<PropItemType, BasePropProcessor>();

  /** True if `dragged` is a prop that accepts `target`. No prop accepts another prop. */
  static tryPropItemInteractionResult(dragged: BaseItem | undefined, target: BaseItem | undefined): boolean {
    if (!(dragged instanceof PropItem) || !dragged.isValid || !target?.isValid || target instanceof PropItem) {
      return false;
    }
    return PropProcessorDispatcher.canPropItemInteractWith(dragged, target);
  }

  static canPropItemInteractWith(prop: PropItem, target: BaseItem): boolean {
    return PropProcessorDispatcher.getProcessorWithType(prop.propType)?.canInteractWith(prop, target) ?? false;
  }

  static usePropItemWith(prop: PropItem, target: BaseItem): PropUseResult {
    // `use` runs without a call to `canInteractWith` here, so a caller that needs the check must
    // make it first.
    return PropProcessorDispatcher.getProcessorWithType(prop.propType)?.use(prop, target) ?? PropUseResult.failure;
  }

  private static getProcessorWithType(type: PropItemType): BasePropProcessor | undefined {
    const known = PropProcessorDispatcher.processors.get(type);
    if (known) return known;
    // Indexing the enum with its numeric value gives the member's name, from which the class name
    // is built.
    const Processor = classByName(`${PropItemType[type]}Processor`) as (new () => BasePropProcessor) | undefined;
    if (!Processor) {
      // Props have no default rules. The miss is not stored, so each further lookup of this type
      // searches and logs again.
      Logger.error(`Cant find processor for type ${PropItemType[type] ?? type}`);
      return undefined;
    }
    const processor = new Processor();
    PropProcessorDispatcher.processors.set(type, processor);
    return processor;
  }
}
