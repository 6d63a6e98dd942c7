/*
 * Routes merge checks, merges and births of items to a rules object picked by the item's class
 * name. The public methods turn away absent or unusable items first, then share one lookup that
 * creates each rules object on first use and keeps it in a static map. One rules object thus
 * serves many items, so it must not hold the state of a single item.
 */
import { classByName, nameOf } from '#framework/classes/registry';
import type { BaseItem } from '../../items/BaseItem';
import { BornResult } from '../BornResult';
import type { MergeResult } from '../MergeResult';
import type { BaseProcessor, MergeOptions } from './BaseProcessor';

const DEFAULT_PROCESSOR = 'MergeItemProcessor';

/** Finds the rules of an item by its class name, such as `BoxProduceItemProcessor` for `BoxProduceItem`. */
export class ProcessorsDispatcher {
  private static readonly processors = new Map<string, BaseProcessor>();

  static itemCanMergeWith(target: BaseItem | undefined, dragged: BaseItem | undefined): boolean {
    if (!target?.isValid || !dragged?.isValid) return false;
    return ProcessorsDispatcher.processorForItem(target).canMergeWith(target, dragged);
  }

  /** Returns the result of merging `dragged` with `target`, by the rules of `target`. */
  static mergeItemWith(
    target: BaseItem | undefined,
    dragged: BaseItem | undefined,
    options: MergeOptions,
  ): MergeResult | undefined {
    if (!target || !dragged) return undefined;
    return ProcessorsDispatcher.processorForItem(target).mergeWith(target, dragged, options);
  }

  static itemBorn(item: BaseItem | undefined): BornResult {
    if (!item) return BornResult.failure();
    if (item.isFrozen) return BornResult.failure().setDescription('Not in normal state.');
    return ProcessorsDispatcher.processorForItem(item).born(item);
  }

  private static processorForItem(item: BaseItem): BaseProcessor {
    return ProcessorsDispatcher.getProcessorWithName(`${nameOf(item)}Processor`);
  }

  /**
   * An unknown name falls back to the default rules, which are stored only under their own name,
   * so the class lookup for the unknown name runs again on each call.
   */
  private static getProcessorWithName(name: string): BaseProcessor {
    const known = ProcessorsDispatcher.processors.get(name);
    if (known) return known;
    const Processor = classByName(name) as (new () => BaseProcessor) | undefined;
    // This check must come before the fallback, because a missing default class would otherwise
    // make the method call itself without end.
    if (!Processor && name === DEFAULT_PROCESSOR)
      throw new Error(`The class "${DEFAULT_PROCESSOR}" with the default rules for items is missing.`);
    if (!Processor) return ProcessorsDispatcher.getProcessorWithName(DEFAULT_PROCESSOR);
    const processor = new Processor();
    ProcessorsDispatcher.processors.set(name, processor);
    return processor;
  }
}
