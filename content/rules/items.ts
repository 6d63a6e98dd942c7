import { existsSync } from 'node:fs';
import { join } from 'node:path';
import { ItemType } from '#board/items/ItemDefine';
import { type Item, is, list, number } from '../loadTables';
import type { Inspection } from './Inspection';

const { TapProduce, AutoProduce, DisappearProduce, BoxProduce, LegacyDisappearProduce } = ItemType;
const { MainCardBox, MatchCardBox, LegacyDisappearAutoProduce, LevelUpProduce, Resource, Prop, CustomBox } = ItemType;
const FULL_AT_FIRST = [TapProduce, AutoProduce, DisappearProduce, MainCardBox, MatchCardBox];
const MAKERS = [...FULL_AT_FIRST, BoxProduce, LegacyDisappearProduce, LegacyDisappearAutoProduce];
const GIFTS = [DisappearProduce, Resource, BoxProduce, Prop, CustomBox, MainCardBox, MatchCardBox];
/** Points of events, which are worthless after the event. Players can throw them away. */
const EVENT_POINTS = [15, 17, 19, 22];
/** Item level from which the game asks before the item is sold. */
const DEAR = 4;
const CHOICES = 9;

/** `pictures` is the folder with the pictures of items. */
export function checkItems(inspection: Inspection, pictures: string): void {
  for (const row of inspection.items.values()) {
    checkLook(row, inspection, pictures);
    checkProduction(row, inspection);
    checkSale(row, inspection);
    checkUse(row, inspection);
    checkHelpers(row, inspection);
  }
}

function checkLook({ id, name, describe, iconRes }: Item, { bad, text }: Inspection, pictures: string): void {
  const where = `item ${id}`;
  text(where, name, 6);
  text(where, describe, 20);
  const parts = iconRes.split('_');
  const picture = parts[2];
  if (parts.length !== 3 || parts.includes('') || !picture) {
    bad(where, 'iconRes needs three parts');
    return;
  }
  // Other pictures are drawn by art/items.ts, so they have no file.
  if (!pictures || !/^[\da-f]{4}/.test(picture)) return;
  if (!existsSync(join(pictures, `${picture.replace(/-x3$/, '')}.webp`))) bad(where, `no picture ${picture}`);
}

function checkProduction(row: Item, { bad, item }: Inspection): void {
  const where = `item ${row.id}`;
  for (const entry of list(row.createData)) {
    const [id, weight, state = ''] = entry.split('_');
    item(where, id);
    if (!(number(weight) > 0) || !/^[0-4]$/.test(state)) bad(where, `createData "${entry}"`);
  }
  const store = number(row.outPut) * number(row.storeNum);
  if (is(row.isCreator, ...MAKERS) && !(row.createData && store > 0 && number(row.cdTime) > 0))
    bad(where, 'makes things, but lacks createData, outPut, storeNum or cdTime');
  if (is(row.isCreator, ...FULL_AT_FIRST) && !is(row.mergeState, 1, 2)) bad(where, 'would start empty');
  if (is(row.isCreator, BoxProduce, ItemType.Merge) && row.mergeState !== '0') bad(where, 'mergeState must be 0');
}

function checkSale(row: Item, { bad }: Inspection): void {
  const where = `item ${row.id}`;
  const isSold = number(row.sellPrice) >= 0;
  if (is(row.isCreator, TapProduce, AutoProduce) && isSold)
    bad(where, 'a lasting producer must not be sold: sellPrice -1');
  if (is(row.isCreator, ...GIFTS) && !is(row.useRestype, ...EVENT_POINTS) && isSold)
    bad(where, 'a gift must not be thrown away by mistake: sellPrice -1');
  if (is(row.isCreator, ItemType.Merge) && number(row.lv) >= DEAR && !(number(row.saleRemind) > 0))
    bad(where, 'is worth a question before it is sold: saleRemind 1');
}

function checkUse(row: Item, { bad, item, items }: Inspection): void {
  const where = `item ${row.id}`;
  const leaves = [LegacyDisappearProduce, LegacyDisappearAutoProduce, LevelUpProduce];
  if (is(row.isCreator, ...leaves) && !items.has(row.vanishMatrix)) bad(where, 'vanishMatrix names no item');
  if (is(row.isCreator, Resource) && !(number(row.useResnum) > 0)) bad(where, 'pays nothing');
  if (is(row.isCreator, ItemType.Activity)) bad(where, 'type 5 makes no item');
  if (row.bubbleItems && item(where, row.bubbleItems) && !(number(items.get(row.bubbleItems)?.bubblePrice) > 0))
    bad(where, 'its bubble would be free');
}

/** Some types of items need a row in another table. */
function checkHelpers({ id, isCreator, useRestype }: Item, { bad, rows, row }: Inspection): void {
  const where = `item ${id}`;
  if (is(isCreator, CustomBox) && rows('selectedChests').filter(({ chestId }) => chestId === id).length < CHOICES)
    bad(where, `the chest needs ${CHOICES} selectedChests rows`);
  if (is(isCreator, ItemType.Collect) && !rows('progressItems').some(({ emptyItem }) => emptyItem === id))
    bad(where, 'no progressItems row');
  if (is(isCreator, ItemType.Consume) && !list(row('packArrays', '9990042')?.unlockprice).includes(id))
    bad(where, 'no minutes in packArrays 9990042');
  if (is(isCreator, MainCardBox, MatchCardBox) && !rows('cardBoxs').some(({ itemId }) => itemId === id))
    bad(where, 'no cardBoxs row');
  if (is(isCreator, ItemType.Tool) && !rows('toolItemRules').some(({ toolType }) => toolType === useRestype))
    bad(where, 'no toolItemRules row');
}
