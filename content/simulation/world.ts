import { ItemType } from '#board/items/ItemDefine';
import { type PackName, packs } from '#config/packNumber';
import { type Run, runs } from '../calendar';
import { headOf, is, list, number, type Row, readTables, readTexts } from '../loadTables';

/** Tables that all simulated players share. */
export const tables = readTables();
export const texts = readTexts();

export type Item = Row<'mergeItems'>;

const byId = <Each extends { readonly id: string }>(rows: readonly Each[]): ReadonlyMap<string, Each> =>
  new Map(rows.map((row) => [row.id, row]));

const items = byId(tables.mergeItems);
export function itemOf(id: string): Item {
  const item = items.get(id);
  if (!item) throw new Error(`"mergeItems" has no row ${id}.`);
  return item;
}
export const lineOf = (id: string): string => itemOf(id).ownchain;
export const levelOf = (id: string): number => number(itemOf(id).lv);

const numbers = byId(tables.packs);
export function pack(name: PackName): number {
  const [id, usual] = packs[name];
  return Number(numbers.get(id)?.unlockprice ?? usual);
}

/** Returns how many items of level 1 are needed to make an ordinary item. Returns 0 for other items. */
export const sizeOf = (id: string): number => {
  const item = items.get(id);
  return item && is(item.isCreator, ItemType.Merge) ? 2 ** (number(item.lv) - 1) : 0;
};

export interface Drop {
  readonly id: string;
  readonly weight: number;
}
const drops = new Map(
  tables.mergeItems.map(({ id, createData }) => [
    id,
    list(createData).map((entry): Drop => ({ id: headOf(entry), weight: Number(entry.split('_')[1]) })),
  ]),
);
export const dropsOf = (id: string): readonly Drop[] => drops.get(id) ?? [];

export const gives = (producer: string, line: string): boolean =>
  dropsOf(producer).some(({ id }) => lineOf(id) === line);

/** Returns the first event run of a live event. `event` is its type, such as 45. */
export function runOf(event: number): Run {
  const run = runs.find(({ type }) => type === event);
  if (!run) throw new Error(`events.json has no run of event ${event}.`);
  return run;
}
export const daysOf = ([from, to]: Run['play']): number => to - from;

export const mean = (values: readonly number[]): number =>
  values.length ? values.reduce((sum, value) => sum + value, 0) / values.length : Number.NaN;
