import { resTypeToRewardType } from '#common/rewards/rewardKinds';
import { PropType } from '#framework/constants/GameEnum';
import { decorations } from '../art/decorations';
import { is, number, type Row, type TableName } from '../loadTables';
import type { Inspection } from './Inspection';

type Bundle = Row<'propss'>;

export interface Entry {
  readonly type: string;
  readonly id: string;
  readonly count: string;
}

/** All five entries of a bundle of rewards, including empty ones. */
export const entriesOf = (row: Bundle): readonly Entry[] => [
  { type: row.itemtype1, id: row.item1, count: row.itemnum1 },
  { type: row.itemtype2, id: row.item2, count: row.itemnum2 },
  { type: row.itemtype3, id: row.item3, count: row.itemnum3 },
  { type: row.itemtype4, id: row.item4, count: row.itemnum4 },
  { type: row.itemtype5, id: row.item5, count: row.itemnum5 },
];

/** The entries of a bundle that are in use. */
export const goodsOf = (row: Bundle | undefined): readonly Entry[] =>
  row ? entriesOf(row).filter(({ type }) => type) : [];

/** The tables and atlases that contain the ids of bundle entries, by type. */
const TABLES: Readonly<Record<string, TableName>> = {
  [PropType.HOT_SELL]: 'hotsells',
  [PropType.RANDOM_PROP]: 'randomitems',
  [PropType.MAIN_CARD]: 'maincards',
  [PropType.MATCH_CARD]: 'seasoncards',
  [PropType.RANDOM_MATCH_CARD]: 'wishCards',
  [PropType.ZODIAC]: 'zodiacs',
};
const ATLASES: Readonly<Record<string, string>> = {
  [PropType.AVATAR_FRAME]: 'remote/decorate/avatar_frame/avatar_frame',
  [PropType.CARD]: 'remote/decorate/user_card/user_card',
};

/** True if the entry can be granted. Items are not checked. */
function exists({ type, id }: Entry, { has }: Inspection): boolean {
  if (is(type, PropType.RESOURCE)) return resTypeToRewardType(Number(id)) !== undefined;
  const [table, atlas] = [TABLES[type], ATLASES[type]];
  if (atlas) return id in (decorations[atlas] ?? {});
  return table ? has(table, id) : is(type, PropType.ITEM, PropType.FREE_ZODIAC);
}

/** Item tables of event boards. */
const SIDE_BOARDS = ['summerItems', 'chefMergeItems', 'midAtumMergeItems', 'littleBoardItems'] as const;
const FOR_EVER = '-1';

/** Checks the contents of bundles. Only the bundles of firecrackers can contain items of event boards. */
export function checkBundles(inspection: Inspection): void {
  const { rows, report, has, item } = inspection;
  const thrownBundles = new Set(rows('crackers').flatMap(({ lockitems, unlockitems }) => [lockitems, unlockitems]));
  for (const row of rows('propss')) {
    const where = `bundle ${row.id}`;
    const entries = entriesOf(row);
    const isFull = ({ type, id, count }: Entry) =>
      Boolean(type && id) &&
      (number(count) > 0 || (count === FOR_EVER && is(type, PropType.AVATAR_FRAME, PropType.CARD)));
    entries.forEach((entry, i) => {
      const { type, id, count } = entry;
      if (!isFull(entry)) {
        if (type || id || count) report(where, `entry ${i + 1} needs a type, an id and a number`);
        return;
      }
      if (!entries.slice(0, i).every(isFull))
        report(where, `entry ${i + 1} comes after an empty one, so it is never granted`);
      if (!exists(entry, inspection))
        report(`propss ${row.id} item${i + 1}`, `${id} does not exist, so players would not get it (type ${type})`);
      if (!is(type, PropType.ITEM)) return;
      const board = !thrownBundles.has(row.id) && SIDE_BOARDS.find((table) => has(table, id));
      if (board) report(where, `contains ${id} of ${board}; only items of the main board can always be used`);
      else item(where, id);
    });
    if (!row.itemtype1) report(where, 'is empty');
  }
}
