/*
 * Reads tables from .tsv files, checks them against the columns in schema/tables.tsv, and packs
 * them into one encrypted config. `readConfig` goes from folders to files, rows and cells, and
 * each level adds its place to the error message. Tools that only need the values call
 * `readConfig`, while `packConfig` also encodes and encrypts them.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { BytesCrypto } from '#config/BytesCrypto';
import { buildSettings } from '#platform/buildSettings';
import { encode, make } from '#schema/codec';
import { type ClientConfig, ClientConfigSchema } from '#schema/pb';
import { type Column, readTables, type Table, wireName } from './tables';

const columnList = join(dirname(fileURLToPath(import.meta.url)), '../../schema/tables.tsv');

/** Converts folders of tables to the config file of the game. */
export function packConfig(folders: readonly string[]): Uint8Array<ArrayBuffer> {
  return BytesCrypto.encrypt(encode(ClientConfigSchema, readConfig(folders)), buildSettings.configKey);
}

/** Reads folders of tables. Each table is a file `<table>.tsv`, and its first row contains the names of the columns. */
export function readConfig(folders: readonly string[]): ClientConfig {
  const tables = new Map(readTables(readFileSync(columnList, 'utf8')).map((table) => [table.name, table]));
  const config: Record<string, object[]> = {};
  for (const file of folders.flatMap(tableFiles)) {
    const name = file.slice(file.lastIndexOf('/') + 1, -'.tsv'.length);
    const table = tables.get(name);
    if (!table) throw new Error(`${file}: the game has no table "${name}"`);
    // If several folders have the same table, their rows are joined in the order of the folders.
    // Rows with equal ids are all kept.
    config[name] = [...(config[name] ?? []), ...readRows(file, table)];
  }
  return make(ClientConfigSchema, config);
}

function tableFiles(folder: string): string[] {
  const names = readdirSync(folder).filter((name) => name.endsWith('.tsv'));
  // Sorted for a stable order. `readConfig` cuts the table's name out after the last "/", so the
  // path is joined with that sign on every platform.
  return names.sort().map((name) => `${folder}/${name}`);
}

function readRows(file: string, table: Table): object[] {
  // `trimEnd` removes the last line break, which would otherwise count as a row without id. It can
  // also cut empty cells off the last row, which `readRow` accepts.
  const [head = '', ...lines] = readFileSync(file, 'utf8').replace(/\r/g, '').trimEnd().split('\n');
  const names = head.split('\t');
  const columns = names.map((name) => {
    // The id is not in the column list, because every table has it.
    const column = name === 'id' ? { name, kind: 'text' as const } : table.columns.find((each) => each.name === name);
    if (!column) throw new Error(`${file}: the game has no column "${name}" of this table`);
    return column;
  });
  if (names[0] !== 'id') throw new Error(`${file}: the first column must be "id"`);
  return lines.map((line, at) => readRow(`${file}, line ${at + 2}`, columns, line.split('\t')));
}

function readRow(place: string, columns: readonly Column[], cells: readonly string[]): object {
  const id = cells[0] ?? '';
  if (id === '') throw new Error(`${place}: the row has no id`);
  // Fewer cells are fine, because missing ones count as empty.
  if (cells.length > columns.length) {
    throw new Error(`${place}, row "${id}": ${cells.length} cells for ${columns.length} columns`);
  }
  const row: Record<string, string | number | boolean> = {};
  columns.forEach((column, at) => {
    const cell = cells[at] ?? '';
    // An empty cell is left out of the row, so the game uses the default of its column.
    if (cell === '') return;
    const value = readCell(column, cell);
    // Compares with `undefined`, because 0 and false are valid values.
    if (value === undefined)
      throw new Error(`${place}, row "${id}", column "${column.name}": "${cell}" is not a valid ${column.kind}`);
    row[wireName(column.name)] = value;
  });
  return row;
}

function readCell({ kind }: Column, cell: string): string | number | boolean | undefined {
  if (kind === 'number') return Number.isFinite(Number(cell)) ? Number(cell) : undefined;
  if (kind === 'flag') return { true: true, false: false }[cell];
  // The check for empty pieces is needed because `Number('')` is 0, which would let "50," pass.
  if (kind === 'numbers' && !cell.split(',').every((piece) => piece !== '' && Number.isFinite(Number(piece))))
    return undefined;
  // Lists stay one text here, and the game splits them when it loads the row.
  return cell;
}
