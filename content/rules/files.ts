import { cellsOf } from '../loadTables';
import type { Inspection } from './Inspection';

/** Checks the format of the table files, before their rows are read. */
export function checkFiles(files: ReadonlyMap<string, string>, { bad }: Pick<Inspection, 'bad'>): void {
  for (const [name, file] of files) {
    const [head = [], ...rows] = cellsOf(file);
    if (/["\r]/.test(file)) bad(name, 'holds a quote or a carriage return');
    if (new Set(head).size !== head.length) bad(name, 'a column name stands twice');
    for (const cells of rows) {
      const where = `${name} ${cells[0]}`;
      if (cells.length !== head.length) bad(where, `${cells.length} cells for ${head.length} columns`);
      if (cells.some((cell) => cell !== cell.trim() || /, | ,/.test(cell)))
        bad(where, 'a cell has blanks at its edge or beside a comma');
    }
  }
}

const DECIMAL = /^[1-9]\d*$/;

export function checkIds({ tables, bad }: Inspection): void {
  for (const [name, rows] of Object.entries(tables)) {
    if (!rows.length) bad(name, 'has no rows');
    const seen = new Set<string>();
    for (const { id } of rows) {
      if (!DECIMAL.test(id)) bad(`${name} ${id}`, 'the id is no decimal number');
      if (seen.has(id)) bad(`${name} ${id}`, 'the id stands twice');
      seen.add(id);
    }
  }
}
