export type ColumnKind = 'text' | 'number' | 'flag' | 'texts' | 'numbers';

export interface Column {
  readonly name: string;
  readonly kind: ColumnKind;
}

export interface Table {
  readonly name: string;
  /** The columns after `id`. */
  readonly columns: readonly Column[];
}

const kinds: readonly string[] = ['text', 'number', 'flag', 'texts', 'numbers'];

function isKind(kind: string | undefined): kind is ColumnKind {
  return kind !== undefined && kinds.includes(kind);
}

/** Reads the list of tables and columns that schema/tables.tsv holds. */
export function readTables(text: string): Table[] {
  const lines = text.split('\n').filter((line) => line !== '' && !line.startsWith('#'));
  return lines.map((line) => {
    const [name = '', columns = ''] = line.split('\t');
    return {
      name,
      columns: columns
        .split(' ')
        .filter(Boolean)
        .map((column) => readColumn(name, column)),
    };
  });
}

function readColumn(table: string, text: string): Column {
  const [name, kind] = text.split(':');
  if (!name || !isKind(kind))
    throw new Error(`tables.tsv, ${table}: expected name:kind with a kind of ${kinds.join(', ')}, got "${text}"`);
  return { name, kind };
}

/** mergeItems -> MergeItem, propss -> Props: the stem of a table's row class and row message. */
export function rowName(table: string): string {
  return table.charAt(0).toUpperCase() + table.slice(1, -1);
}

/** The name of a column in the generated message: underscores become capitals. */
export function wireName(column: string): string {
  return column.replace(/_([a-z0-9])/g, (_, letter: string) => letter.toUpperCase());
}
