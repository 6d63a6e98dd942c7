export type ColumnKind = 'text' | 'number' | 'flag' | 'texts' | 'numbers';

export interface Column {
  readonly name: string;
  readonly kind: ColumnKind;
}

export interface Table {
  readonly name: string;
  /** All columns except `id`. */
  readonly columns: readonly Column[];
}

const kinds: readonly string[] = ['text', 'number', 'flag', 'texts', 'numbers'];

function isKind(kind: string | undefined): kind is ColumnKind {
  return kind !== undefined && kinds.includes(kind);
}

/** Reads the text of schema/tables.tsv, which lists all tables and their columns. */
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

/** Returns the name of one row, such as "MergeItem" for the table "mergeItems". Classes and messages use this name. */
export function rowName(table: string): string {
  return table.charAt(0).toUpperCase() + table.slice(1, -1);
}

/** Returns the name of a column in the generated message, such as "activityType" for "activity_type". */
export function wireName(column: string): string {
  return column.replace(/_([a-z0-9])/g, (_, letter: string) => letter.toUpperCase());
}
