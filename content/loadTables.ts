import { readdirSync, readFileSync } from 'node:fs';
import type { ClientConfig } from '#schema/generated/config_pb';

type Columns<Record> = Exclude<keyof Record, `$${string}`>;
export type TableName = Columns<ClientConfig>;
/** A row of a table file. All cells are text. */
export type Row<Table extends TableName> = { readonly [column in Columns<ClientConfig[Table][number]>]: string };
export type Tables = { readonly [table in TableName]: readonly Row<table>[] };
export type Texts = Readonly<Record<string, string>>;
/** A row of an item table. It has only the columns that the item tables of all boards have. */
export type Item = Row<'littleBoardItems'>;

const FOLDER = new URL('tables/', import.meta.url);

/** Returns the text of all table files, by table name. */
export function tableFiles(): ReadonlyMap<string, string> {
  const files = readdirSync(FOLDER).filter((file) => file.endsWith('.tsv'));
  return new Map(
    files.sort().map((file) => [file.slice(0, -'.tsv'.length), readFileSync(new URL(file, FOLDER), 'utf8')]),
  );
}

/** Splits a table file into rows and cells. The first row has the column names. */
export const cellsOf = (file: string): string[][] =>
  file
    .replace(/\n$/, '')
    .split('\n')
    .map((line) => line.split('\t'));

export function readTables(files = tableFiles()): Tables {
  const tables = [...files].map(([name, file]) => {
    const [head = [], ...rows] = cellsOf(file);
    return [name, rows.map((cells) => Object.fromEntries(head.map((column, i) => [column, cells[i] ?? ''])))];
  });
  return Object.fromEntries(tables);
}

/** Returns a message if the text starts with the invisible character that Excel and Notepad can write. */
export const findMark = (text: string): string | undefined =>
  text.startsWith('\ufeff') ? 'starts with a byte order mark. Save the file as UTF-8 without BOM' : undefined;

/** Reads a JSON file of this folder. `file` is its path, such as "texts/zh.json". */
export function readJson<Content>(file: string): Content {
  const text = readFileSync(new URL(file, import.meta.url), 'utf8');
  try {
    return JSON.parse(text);
  } catch (error) {
    throw new Error(`content/${file}: ${findMark(text) ?? error}`, { cause: error });
  }
}

export const readTexts = (): Texts => readJson('texts/zh.json');

/** Returns the parts of a cell such as "1,2,3". */
export const list = (cell: string | undefined): readonly string[] => (cell ? cell.split(',') : []);

/** Returns the number in a cell. 0 if the cell has none. */
export const number = (cell: string | undefined): number => Number(cell) || 0;

/** True if the cell holds one of the numbers. */
export const is = (cell: string | undefined, ...numbers: readonly number[]): boolean =>
  numbers.some((each) => cell === String(each));

/** Returns the first part of an entry such as "10001_50_0". */
export const headOf = (entry: string): string => entry.split('_')[0] ?? '';
