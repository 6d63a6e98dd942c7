import { type PackName, packs } from '#config/packNumber';
import { type Item, number, type Row, type TableName, type Tables, type Texts } from '../loadTables';

export const ITEM_TABLES = [
  'mergeItems',
  'summerItems',
  'chefMergeItems',
  'midAtumMergeItems',
  'littleBoardItems',
] as const;

/** The tables and texts, and functions that look up rows and report problems. */
export interface Inspection {
  readonly tables: Tables;
  readonly texts: Texts;
  /** Items of all boards, by id. */
  readonly items: ReadonlyMap<string, Item>;
  /** Keys of texts that the rules have marked as used. */
  readonly shown: Set<string>;
  report(where: string, what: string): void;
  rows<Table extends TableName>(table: Table): readonly Row<Table>[];
  row<Table extends TableName>(table: Table, id: string | undefined): Row<Table> | undefined;
  has(table: TableName, id: string | undefined): boolean;
  /** Returns a setting (a number) from the table "packs", or its default if the row is missing. */
  pack(name: PackName): number;
  /** Marks a text as used. Reports a problem if the text is missing or longer than `longest` characters. */
  checkText(where: string, key: string, longest: number): void;
  /** Returns an item. Reports a problem if it does not exist. */
  item(where: string, id: string | undefined): Item | undefined;
  /** Reports a problem if `id` is neither a bundle of rewards (table "propss") nor an item, or if it is both. */
  reward(where: string, id: string): void;
}

export function inspect(tables: Tables, texts: Texts, problems: Set<string>): Inspection {
  const report = (where: string, what: string) => void problems.add(`${where}: ${what}`);
  const rows = <Table extends TableName>(table: Table): readonly Row<Table>[] => {
    if (!tables[table]) report(table, 'the table is missing');
    return tables[table] ?? [];
  };

  const byId = new Map<string, ReadonlyMap<string, unknown>>();
  const row = <Table extends TableName>(table: Table, id: string | undefined): Row<Table> | undefined => {
    const known = byId.get(table) ?? new Map((tables[table] ?? []).map((each) => [each.id, each]));
    byId.set(table, known);
    return known.get(id ?? '') as Row<Table> | undefined;
  };
  const has = (table: TableName, id: string | undefined) => row(table, id) !== undefined;

  const items = new Map<string, Item>();
  for (const table of ITEM_TABLES)
    for (const each of rows(table)) {
      if (items.has(each.id)) report(`${table} ${each.id}`, 'another item table has this id');
      items.set(each.id, each);
    }

  const shown = new Set<string>();
  return {
    tables,
    texts,
    items,
    shown,
    report,
    rows,
    row,
    has,
    pack(name) {
      const [id, usual] = packs[name];
      const found = row('packs', id);
      return found ? number(found.unlockprice) : usual;
    },
    checkText(where, key, longest) {
      shown.add(key);
      const length = [...(texts[key] ?? '')].length;
      if (!length) report(where, `no text for "${key}"`);
      else if (length > longest) report(where, `text "${key}" has ${length} characters, at most ${longest} fit`);
    },
    item(where, id) {
      const found = items.get(id ?? '');
      if (!found) report(where, `no item ${id}`);
      return found;
    },
    reward(where, id) {
      if (has('propss', id) && items.has(id)) report(where, `${id} is a bundle and an item`);
      if (!has('propss', id) && !items.has(id)) report(where, `reward ${id} is no bundle and no item`);
    },
  };
}
