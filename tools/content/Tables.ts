import { readFile } from 'node:fs/promises';
import { join } from 'node:path';

export type Row = { readonly [column: string]: string };

/** The rows of a table, and the path of its file for error messages. */
export interface Table {
  readonly file: string;
  readonly rows: readonly Row[];
}

export async function readTable(folder: string, name: string): Promise<Table> {
  const file = join(folder, `${name}.tsv`);
  const [head = [], ...lines] = (await readFile(file, 'utf8'))
    .trimEnd()
    .split('\n')
    .map((line) => line.split('\t'));
  if (head[0] !== 'id') throw new Error(`${file}: the first column must be "id", not "${head[0]}".`);
  const seen = new Set<string>();
  const rows = lines.map((cells, index) => {
    const id = cells[0] ?? '';
    const place = `${file}, line ${index + 2}, id "${id}"`;
    if (!id) throw new Error(`${place}: the id is empty.`);
    if (seen.has(id)) throw new Error(`${place}: another row has the same id.`);
    if (cells.length !== head.length) throw new Error(`${place}: ${cells.length} cells for ${head.length} columns.`);
    seen.add(id);
    return Object.fromEntries(head.map((column, i) => [column, cells[i] ?? '']));
  });
  return { file, rows };
}
