import { type PackName, packs } from '#config/packNumber';
import { type Item, number, type Row, type TableName, type Tables, type Texts } from '../loadTables';

/** Items lie in a table for each board; their ids are unique in all of them. */
export const ITEM_TABLES = [
  'mergeItems',
  'summerItems',
  'chefMergeItems',
  'midAtumMergeItems',
  'littleBoardItems',
] as const;

/** What every rule looks into, and where it says what is broken. */
export interface Inspection {
  readonly tables: Tables;
  readonly texts: Texts;
  /** Of all boards. */
  readonly items: ReadonlyMap<string, Item>;
  /** Keys of texts that something shows. */
  readonly shown: Set<string>;
  bad(where: string, what: string): void;
  rows<Table extends TableName>(table: Table): readonly Row<Table>[];
  row<Table extends TableName>(table: Table, id: string | undefined): Row<Table> | undefined;
  has(table: TableName, id: string | undefined): boolean;
  /** What a row of "packs" says; without the row the game takes its usual number. */
  pack(name: PackName): number;
  /** Notes that a text is shown, where so many characters fit. */
  text(where: string, key: string, longest: number): void;
  /** An item that has to exist. */
  item(where: string, id: string | undefined): Item | undefined;
  /** A bundle or an item. */
  reward(where: string, id: string): void;
}

export function inspect(tables: Tables, texts: Texts, problems: Set<string>): Inspection {
  const bad = (where: string, what: string) => void problems.add(`${where}: ${what}`);
  const rows = <Table extends TableName>(table: Table): readonly Row<Table>[] => {
    if (!tables[table]) bad(table, 'the table is missing');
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
      if (items.has(each.id)) bad(`${table} ${each.id}`, 'another item table has this id');
      items.set(each.id, each);
    }

  const shown = new Set<string>();
  return {
    tables,
    texts,
    items,
    shown,
    bad,
    rows,
    row,
    has,
    pack(name) {
      const [id, usual] = packs[name];
      const found = row('packs', id);
      return found ? number(found.unlockprice) : usual;
    },
    text(where, key, longest) {
      shown.add(key);
      const length = [...(texts[key] ?? '')].length;
      if (!length) bad(where, `no text for "${key}"`);
      else if (length > longest) bad(where, `text "${key}" has ${length} characters, ${longest} fit`);
    },
    item(where, id) {
      const found = items.get(id ?? '');
      if (!found) bad(where, `no item ${id}`);
      return found;
    },
    reward(where, id) {
      if (has('propss', id) && items.has(id)) bad(where, `${id} is a bundle and an item`);
      if (!has('propss', id) && !items.has(id)) bad(where, `reward ${id} does not exist`);
    },
  };
}
