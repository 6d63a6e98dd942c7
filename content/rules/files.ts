import { cellsOf, findMark } from '../loadTables';
import type { Inspection } from './Inspection';

/** Punctuation and digits of Chinese keyboards, such as "，". Lists and numbers need the ordinary characters. */
const FULL_WIDTH = /[、。\uff01-\uff5e]/;
const CHINESE = /\p{Script=Han}/u;

/** Checks the format of the table files. */
export function checkFiles(files: ReadonlyMap<string, string>, { report }: Pick<Inspection, 'report'>): void {
  for (const [name, file] of files) {
    // Carriage returns are reported once for the file, not as spaces in each row.
    const [head = [], ...rows] = cellsOf(file.replaceAll('\r', ''));
    const mark = findMark(file);
    if (mark) report(name, mark);
    if (/["\r]/.test(file)) report(name, 'contains a quotation mark or a carriage return');
    if (new Set(head).size !== head.length) report(name, 'two columns have the same name');
    for (const cells of rows) {
      const where = `${name} ${cells[0]}`;
      if (cells.length !== head.length) report(where, `${cells.length} cells for ${head.length} columns`);
      if (cells.some((cell) => cell !== cell.trim() || /, | ,/.test(cell)))
        report(where, 'a cell has spaces at its ends or beside a comma');
      cells.forEach((cell, i) => {
        const [sign] = CHINESE.test(cell) ? [] : (FULL_WIDTH.exec(cell) ?? []);
        if (sign) report(`${where} ${head[i]}`, `contains the full-width character "${sign}"`);
      });
    }
  }
}

const DECIMAL = /^[1-9]\d*$/;

export function checkIds({ tables, report }: Inspection): void {
  for (const [name, rows] of Object.entries(tables)) {
    if (!rows.length) report(name, 'has no rows');
    const seen = new Set<string>();
    for (const { id } of rows) {
      if (!DECIMAL.test(id)) report(`${name} ${id}`, 'the id must be a decimal number');
      if (seen.has(id)) report(`${name} ${id}`, 'two rows have this id');
      seen.add(id);
    }
  }
}
