// Calculates which levels a player can reach. `npm start` uses this before any package is installed.
import { readFileSync } from 'node:fs';

function column(table, name) {
  const text = readFileSync(new URL(`../../content/tables/${table}.tsv`, import.meta.url), 'utf8');
  // Without trimEnd, a line break at the end would add an empty row.
  const [head, ...rows] = text.trimEnd().split(/\r?\n/);
  const index = head.split('\t').indexOf(name);
  return rows.map((row) => Number(row.split('\t')[index]));
}

/**
 * Spends the experience of all scenes on one level after the other. If the total is 100 and the
 * levels need 40, 50 and 30, then 60, 10 and -20 remain, so the highest level is 3.
 */
export function checkLevel(level) {
  let experience = column('scenes', 'xpreward').reduce((sum, each) => sum + each, 0);
  let highest = 1;
  for (const needed of column('levels', 'needxp')) {
    experience -= needed;
    if (experience < 0) break;
    highest++;
  }
  if (level <= highest) return;
  const why = level > highest ? ` Experience comes from furniture, and the last room ends at level ${highest}.` : '';
  throw new Error(`--level must be between 1 and ${highest}.${why}`);
}
