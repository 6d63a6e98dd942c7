import { packNumber } from '#config/packNumber';
import { BoardType } from '#framework/constants/BoardType';
import { Logger } from '#framework/host/Logger';
import { RandomGenerator } from '#framework/utils/RandomGenerator';
import { ItemType } from '../../items/ItemDefine';
import { isItemLineAllSameType } from '../../items/itemLines';
import { itemConfigForId } from '../../items/itemRows';
import { parseProduceConfigString } from '../../items/producerStock';
import { BoardController } from '../../registry/BoardController';
import type { MergeResult } from '../MergeResult';
import { givesStarItem, STAR_ITEM_ID } from '../starGift';
import { WeightRandom } from '../WeightRandom';
import type { MergeOptions } from './BaseProcessor';

const BLAST_TYPES: ReadonlySet<number> = new Set([ItemType.Merge, ItemType.Resource]);

/**
 * Decides at random whether a merge creates its new item twice. In a series of automatic merges, the chance grows with
 * each merge.
 */
export function tryBlastMerge(result: MergeResult, { isAutoMerge, autoMergeStep }: MergeOptions): void {
  const row = itemConfigForId(result.nextItemId ?? '');
  if (!row || !BLAST_TYPES.has(row.isCreator) || !isItemLineAllSameType(row.id)) return;
  const step = isAutoMerge ? autoMergeStep : 0;
  if (Math.random() <= (packNumber('blastChance') + step - 0.5 * row.lv) / 200) result.setBlastItemId(row.id);
}

/**
 * Adds a gift to a merge on the main board: an item that gives stars. Does this only if the new item has a high level,
 * and not for all item types.
 */
export function addStarGift(result: MergeResult): void {
  const row = itemConfigForId(result.nextItemId ?? '');
  if (BoardController.curBoardType !== BoardType.MAIN || !row || !givesStarItem(row)) return;
  Logger.debug(`Send gift star item: ${STAR_ITEM_ID}`);
  result.pushGiftStarItemId(STAR_ITEM_ID);
}

/** Adds the gifts of a merge on the mid-autumn board: all items with `mustPopUp`, and at most one random item. */
export function addMidAutumnGifts(result: MergeResult): void {
  const row = itemConfigForId(result.nextItemId ?? '');
  if (row?.isCreator !== ItemType.Merge) return;
  const draw = new WeightRandom(RandomGenerator.generateSeed());
  for (const entry of row.createData.flatMap((text) => parseProduceConfigString(text) ?? [])) {
    if (entry.mustPopUp) result.pushGiftStarItemId(entry.itemId);
    else draw.addItem(entry.itemId, entry.rate);
  }
  const drawn = draw.count > 0 ? draw.fixRateNext() : undefined;
  if (drawn) result.pushGiftStarItemId(String(drawn.id));
}
