/*
 * Decides what a drop from one cell onto another means, and carries out the swap, merge or prop
 * use that follows. `predictDragResult` picks the action without performing it, and the caller
 * then calls the matching method. These methods check their own conditions again and return a
 * failure result if they don't hold. Both kinds of merge end in `completeMerge`, which fills the
 * result for the view and replaces the two items by the new one.
 */
import { unsentPlay } from '#data/sync/unsentPlay';
import { Entry } from '#framework/Entry';
import { AudioPath } from '#framework/generated/AudioPath';
import { Logger } from '#framework/host/Logger';
import type { GameBoardGrid } from '../../grid/GameBoardGrid';
import type { BaseItem } from '../../items/BaseItem';
import { DragResult, PropItemType } from '../../items/ItemDefine';
import { ItemFactory } from '../../items/ItemFactory';
import { newItem } from '../../items/newItem';
import { ProduceItem } from '../../items/ProduceItem';
import { PropItem } from '../../items/PropItem';
import { ToolItem } from '../../items/ToolItem';
import { MergeResult } from '../MergeResult';
import { PropUseResult } from '../PropUseResult';
import type { MergeOptions } from '../processors/BaseProcessor';
import { ProcessorsDispatcher } from '../processors/ProcessorsDispatcher';
import { PropProcessorDispatcher } from '../props/PropProcessorDispatcher';
import { BoardItemHandler } from './BoardItemHandler';

type Grid = GameBoardGrid | undefined;

/**
 * A prop type that is missing here makes the drop a `Reset`.
 */
const PROP_RESULTS: Readonly<Partial<Record<PropItemType, DragResult>>> = {
  [PropItemType.Universal]: DragResult.Universal,
  [PropItemType.Scissor]: DragResult.Slice,
  [PropItemType.Booster]: DragResult.Boost,
};
/**
 * Levels above this share the last sound.
 */
const MERGE_SOUND_COUNT = 8;

/**
 * The controller may be absent. Callers use `?.`, so that no tool rule applies then.
 */
const tools = () => Entry.getController('ToolItemController');

/** The rules for items that are dropped on a cell. */
export class DragItemHandler extends BoardItemHandler {
  /**
   * The order of the checks matters, because the first match wins: props, then tools, then merges.
   * A swap is what remains if none of them applies.
   */
  predictDragResult(from: Grid, to: Grid): DragResult {
    if (!from || !to || from.equalTo(to) || to.isAnimating || to.isMachine) return DragResult.Reset;
    const { item: dragged } = from;
    const { item: target } = to;
    if (PropProcessorDispatcher.tryPropItemInteractionResult(dragged, target)) {
      // The prop must be the dragged item. If an ordinary item is dropped on a prop, the result is
      // `Reset`, even though the two can interact.
      return (dragged instanceof PropItem && PROP_RESULTS[dragged.propType]) || DragResult.Reset;
    }
    if (target instanceof ToolItem && tools()?.accordToolRule(dragged?.itemId ?? '', target.toolType)) {
      return DragResult.Process;
    }
    if (ProcessorsDispatcher.itemCanMergeWith(target, dragged)) {
      // Two items that match but have no next item go back instead of being swapped.
      return canBecomeNext(target) ? DragResult.Merge : DragResult.Reset;
    }
    // An empty target also gives `Switch`, which simply moves the item there. A frozen item can't
    // be pushed out of its cell.
    return !to.isEmpty && target?.isFrozen ? DragResult.Reset : DragResult.Switch;
  }

  switchBoardGridItem(a: GameBoardGrid, b: GameBoardGrid): void {
    // Both items are read before either cell is written, so neither is lost.
    [a.item, b.item] = [b.item, a.item];
  }

  mergeBoardGridWith(from: GameBoardGrid, to: Grid, options: MergeOptions): MergeResult {
    if (!to || from.equalTo(to)) return MergeResult.failure;
    const { item: target } = to;
    // The next item is checked before the processor runs, so `completeMerge` is not reached with
    // an id that can't be created.
    const result = canBecomeNext(target)
      ? ProcessorsDispatcher.mergeItemWith(target, from.item, options)
      : MergeResult.failure;
    if (result?.isSuccess) return this.completeMerge(result, target, from, to);
    // The log text holds the coordinates and item id of both cells, which are still unchanged
    // after a failed merge.
    const describe = ({ vector, item }: GameBoardGrid) => JSON.stringify({ ...vector, id: item?.itemId });
    Logger.warn(`${describe(from)} merge with ${describe(to)} failed.`);
    return MergeResult.failure;
  }

  /** Uses a universal prop, which raises the other item by one level. The new item is in cell `b`. */
  universalMergeBoardGridWith(a: GameBoardGrid, b: Grid): MergeResult {
    if (!b || a.equalTo(b)) return MergeResult.failure;
    const pair = propAndOther(a.item, b.item);
    if (!pair || !canBecomeNext(pair.other)) return MergeResult.failure;
    const { supply, isSuccess } = PropProcessorDispatcher.usePropItemWith(pair.prop, pair.other);
    if (!isSuccess || !(supply instanceof MergeResult)) return MergeResult.failure;
    // Passes the other item as the target, so the sound follows its level and not that of the
    // prop. `targetItem` of the result is still whatever lies in `b`, which can be the prop.
    return this.completeMerge(supply, pair.other, a, b);
  }

  /** Uses a booster on a producer. If it would have no effect, the player keeps it. */
  boostProduceItem(a: GameBoardGrid, b: GameBoardGrid): PropUseResult {
    const pair = isAvailable(a) && isAvailable(b) ? propAndOther(a.item, b.item) : undefined;
    if (!pair || !(pair.other instanceof ProduceItem)) return PropUseResult.failure;
    // Asked before the use, so that a booster without effect is not spent.
    if (!PropProcessorDispatcher.canPropItemInteractWith(pair.prop, pair.other)) return PropUseResult.failure;
    const useResult = PropProcessorDispatcher.usePropItemWith(pair.prop, pair.other);
    if (!useResult.isSuccess) return useResult;
    unsentPlay.recordAction();
    pair.prop.stopPlaying();
    // The producer ends up in `b` whether it was dragged or was the target, and `a` becomes empty.
    b.item = pair.other;
    a.clearItem();
    return useResult;
  }

  sliceItemIntoPieces(a: GameBoardGrid, b: GameBoardGrid): PropUseResult {
    const pair = isAvailable(a) && isAvailable(b) ? propAndOther(a.item, b.item) : undefined;
    // Also covers a missing pair, because undefined is not equal to `Scissor`.
    if (pair?.prop.propType !== PropItemType.Scissor) return PropUseResult.failure;
    const useResult = PropProcessorDispatcher.usePropItemWith(pair.prop, pair.other);
    if (!useResult.isSuccess) return useResult;
    // Reached after a successful cut, so a refused one leaves both the prop and the item in place.
    for (const grid of [a, b]) grid.discardItem();
    return useResult;
  }

  /** Returns the ids of the items that the tool in `b` would make from the item in `a`. Changes nothing. */
  toolHandleItem(a: GameBoardGrid, b: GameBoardGrid): readonly string[] {
    if (!isAvailable(a) || !isAvailable(b) || !(b.item instanceof ToolItem)) return [];
    const products = tools()?.toolDealItemResult(a.item?.itemId ?? '', b.item.toolType) ?? [];
    // All or nothing: if one of three products can't be created, the list is empty, not two ids
    // long.
    return products.every((id) => ItemFactory.canCreate(id)) ? products : [];
  }

  private completeMerge(result: MergeResult, target: BaseItem | undefined, from: GameBoardGrid, to: GameBoardGrid) {
    const sounds: Readonly<Record<string, string>> = AudioPath;
    // An item of level 3 plays `SFX_COLLECTITEM3`, one of level 12 plays `SFX_COLLECTITEM8`, and
    // one without a level counts as 1. If there is no such sound, the result keeps the one it has.
    const sound = sounds[`SFX_COLLECTITEM${Math.min(target?.itemConfig?.lv ?? 1, MERGE_SOUND_COUNT)}`];
    if (sound) result.setAudio(sound);
    // Must come before the cells are emptied, because the view needs the two old items.
    result.setDragItem(from.item).setTargetItem(to.item).setDragGrid(from).setTargetGrid(to);
    // Created while both cells are still full. If it is a producer, finished dishes may be put into empty cells now.
    const next = newItem(result.nextItemId);
    // `to` is emptied as well, so the old target is discarded and not just overwritten.
    for (const grid of [from, to]) grid.discardItem();
    to.item = next;
    return result;
  }
}

/**
 * Frozen items can be neither boosted nor cut, nor put into a tool.
 */
const isAvailable = ({ isItemValid, item }: GameBoardGrid): boolean => isItemValid && !item?.isFrozen;

/** True if the next item of the line exists. Otherwise a merge would destroy both items. */
const canBecomeNext = (item: BaseItem | undefined): boolean => ItemFactory.canCreate(item?.itemConfig?.mergeTarget);

/**
 * Accepts the prop on either side. If both items are props, `a` is the prop and `b` the other
 * item. The result is undefined if an item is missing or neither is a prop.
 */
function propAndOther(a: BaseItem | undefined, b: BaseItem | undefined) {
  if (a instanceof PropItem && b) return { prop: a, other: b };
  return b instanceof PropItem && a ? { prop: b, other: a } : undefined;
}
