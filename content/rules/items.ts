import { existsSync } from 'node:fs';
import { join } from 'node:path';
import { ItemType } from '#board/items/ItemDefine';
import { type Item, is, list, number } from '../loadTables';
import { type Inspection, ITEM_TABLES } from './Inspection';

const { TapProduce, AutoProduce, DisappearProduce, BoxProduce, LegacyDisappearProduce } = ItemType;
const { MainCardBox, MatchCardBox, LegacyDisappearAutoProduce, LevelUpProduce, Resource, Prop, CustomBox } = ItemType;
const FILLED_PRODUCERS = [TapProduce, AutoProduce, DisappearProduce, MainCardBox, MatchCardBox];
const PRODUCERS = [...FILLED_PRODUCERS, BoxProduce, LegacyDisappearProduce, LegacyDisappearAutoProduce];
const REWARD_ITEMS = [DisappearProduce, Resource, BoxProduce, Prop, CustomBox, MainCardBox, MatchCardBox];
/** Values of `useRestype` for points of events. Players can throw away items with these points. */
const EVENT_POINTS = [15, 17, 19, 22];
/** From this item level on, the game must ask before the player sells an ordinary item. */
const VALUABLE_LEVEL = 4;
const MIN_CHOICES = 9;

/** `pictures` is the folder with the pictures of items. */
export function checkItems(inspection: Inspection, pictures: string): void {
  for (const row of inspection.items.values()) {
    checkLook(row, inspection, pictures);
    checkProduction(row, inspection);
    checkSale(row, inspection);
    checkUse(row, inspection);
    checkHelpers(row, inspection);
  }
  for (const table of ITEM_TABLES) checkPictures(inspection.rows(table), inspection);
}

/** Reports items of different lines on the same board that players cannot tell apart. */
function checkPictures(board: readonly Item[], { report }: Inspection): void {
  const first = new Map<string, Item>();
  for (const row of board) {
    const picture = row.iconRes.split('_')[2] ?? '';
    const other = first.get(picture) ?? row;
    first.set(picture, other);
    if (other.ownchain !== row.ownchain) report(`item ${row.id}`, `has the same picture as item ${other.id}`);
  }
}

function checkLook({ id, name, describe, iconRes }: Item, { report, checkText }: Inspection, pictures: string): void {
  const where = `item ${id}`;
  checkText(where, name, 6);
  checkText(where, describe, 20);
  const parts = iconRes.split('_');
  const picture = parts[2];
  if (parts.length !== 3 || parts.includes('') || !picture) {
    report(where, 'iconRes needs three parts');
    return;
  }
  // Only pictures that are named after an emoji have a file. art/items.ts draws the others.
  if (!pictures || !/^[\da-f]{4}/.test(picture)) return;
  if (!existsSync(join(pictures, `${picture.replace(/-x3$/, '')}.webp`))) report(where, `no picture ${picture}`);
}

function checkProduction(row: Item, { report, item }: Inspection): void {
  const where = `item ${row.id}`;
  for (const entry of list(row.createData)) {
    const [id, weight, state = ''] = entry.split('_');
    item(where, id);
    if (!(number(weight) > 0) || !/^[0-4]$/.test(state)) report(where, `createData "${entry}"`);
  }
  const store = number(row.outPut) * number(row.storeNum);
  if (is(row.isCreator, ...PRODUCERS) && !(row.createData && store > 0 && number(row.cdTime) > 0))
    report(where, 'drops items, so it needs createData, outPut, storeNum and cdTime');
  if (is(row.isCreator, ...FILLED_PRODUCERS) && !is(row.mergeState, 1, 2))
    report(where, 'would have no items at the start: mergeState must be 1 or 2');
  if (is(row.isCreator, BoxProduce, ItemType.Merge) && row.mergeState !== '0') report(where, 'mergeState must be 0');
}

function checkSale(row: Item, { report }: Inspection): void {
  const where = `item ${row.id}`;
  const isSold = number(row.sellPrice) >= 0;
  if (is(row.isCreator, TapProduce, AutoProduce) && isSold)
    report(where, 'a permanent producer must not be sold: sellPrice must be -1');
  if (is(row.isCreator, ...REWARD_ITEMS) && !is(row.useRestype, ...EVENT_POINTS) && isSold)
    report(where, 'an item with a reward must not be thrown away by mistake: sellPrice must be -1');
  if (is(row.isCreator, ItemType.Merge) && number(row.lv) >= VALUABLE_LEVEL && !(number(row.saleRemind) > 0))
    report(where, 'the game must ask before it is sold: saleRemind must be 1');
}

function checkUse(row: Item, { report, item, items }: Inspection): void {
  const where = `item ${row.id}`;
  const leaves = [LegacyDisappearProduce, LegacyDisappearAutoProduce, LevelUpProduce];
  if (is(row.isCreator, ...leaves) && !items.has(row.vanishMatrix)) report(where, 'vanishMatrix is no item');
  if (is(row.isCreator, Resource) && !(number(row.useResnum) > 0))
    report(where, 'gives nothing: useResnum must be above 0');
  if (is(row.isCreator, ItemType.Activity)) report(where, 'type 5 is not for items');
  const bubbleItem = row.bubbleItems ? item(where, row.bubbleItems) : undefined;
  if (bubbleItem && !(number(bubbleItem.bubblePrice) > 0)) report(where, 'its bubble needs a bubblePrice above 0');
  if (bubbleItem && bubbleItem.ownchain !== row.ownchain)
    report(where, `its bubble offers ${row.bubbleItems}, an item of another line`);
}

/** Checks the rows that some types of items need in other tables. */
function checkHelpers({ id, isCreator, useRestype }: Item, { report, rows, row }: Inspection): void {
  const where = `item ${id}`;
  if (is(isCreator, CustomBox) && rows('selectedChests').filter(({ chestId }) => chestId === id).length < MIN_CHOICES)
    report(where, `the chest needs ${MIN_CHOICES} selectedChests rows`);
  if (is(isCreator, ItemType.Collect) && !rows('progressItems').some(({ emptyItem }) => emptyItem === id))
    report(where, 'no progressItems row');
  if (is(isCreator, ItemType.Consume) && !list(row('packArrays', '9990042')?.unlockprice).includes(id))
    report(where, 'no minutes in packArrays 9990042');
  if (is(isCreator, MainCardBox, MatchCardBox) && !rows('cardBoxs').some(({ itemId }) => itemId === id))
    report(where, 'no cardBoxs row');
  if (is(isCreator, ItemType.Tool) && !rows('toolItemRules').some(({ toolType }) => toolType === useRestype))
    report(where, 'no toolItemRules row');
}
