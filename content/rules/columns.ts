import { readFileSync } from 'node:fs';
import { readTables } from '#tools/schema/tables';
import type { Inspection } from './Inspection';

/**
 * Columns in which one cell can differ from all others: it can be empty, negative, much larger, or a number that is no
 * id. Add a column here if `checkColumns` reports a correct cell.
 */
const FREE_COLUMNS: readonly string[] = [
  'activityRankGroups.endRechargeAmount',
  'activityRankGroups.startRechargeAmount',
  'cardBoxs.seasonId',
  'challengeFinalTasks.taskTheme',
  'entrusts.endTalk',
  'entrusts.gift',
  'entrusts.startTalk',
  'entrusts.unlockId',
  'fireflyForestLevelChanges.scoreEnd',
  'fireflyForestLevels.loseReward',
  'fireflyForestLevels.winKingReward',
  'jigsaws.shareSentence',
  'levelChallengePasss.resetChain',
  'levels.reward',
  'mainCardGroups.boxId',
  'mainCardGroups.unlockId',
  'maincards.boxId',
  'newPlayerGifts.priceLevel',
  'packArrays.unlockprice',
  'packs.unlockprice',
  'payTags.conditionValue',
  'propss.item1',
  'propss.item2',
  'propss.item3',
  'propss.item4',
  'propss.item5',
  'propss.itemnum4',
  'propss.itemnum5',
  'seasoncards.boxId',
  'vipareas.starttalk',
  'weekCycleGifts.animationPic',
  'weekCycleGifts.giftImg',
];

/** A number that is more than this many times as large as all others of its column is reported. */
const MAX_RATIO = 10;

const schema = readTables(readFileSync(new URL('../../schema/tables.tsv', import.meta.url), 'utf8'));

/**
 * Returns the numbers of a cell that can be ids. Smaller ones can be a resource, or the weight in an entry such as
 * "10001_500". Cells with other text have none.
 */
const possibleIds = (cell: string): readonly string[] =>
  /^-?[\d,_]+$/.test(cell)
    ? cell
        .split(',')
        .flatMap((entry) => entry.split('_').filter(({ length }) => length >= (entry.includes('_') ? 5 : 3)))
    : [];

/**
 * Reports cells that differ from the others of their column, because most of them are typing errors: empty cells,
 * negative or very large numbers, and numbers that are no ids.
 */
export function checkColumns({ tables, report }: Inspection): void {
  const all: Readonly<Record<string, readonly Readonly<Record<string, string>>[]>> = tables;
  const ids = new Set(Object.values(all).flatMap((rows) => rows.map(({ id }) => id)));
  for (const { name, columns } of schema)
    for (const { name: column, kind } of columns) {
      const cells = (all[name] ?? []).map((row) => ({ id: row.id, cell: row[column] ?? '' }));
      const reportCell = (id: string | undefined, what: string) => report(`${name} ${id} ${column}`, what);
      const reportUnlessFree = (id: string | undefined, what: string) => {
        if (!FREE_COLUMNS.includes(`${name}.${column}`))
          reportCell(
            id,
            `${what}. If it is right, add "${name}.${column}" to FREE_COLUMNS in content/rules/columns.ts`,
          );
      };

      const empty = cells.filter(({ cell }) => !cell);
      const isFilled = empty.length < cells.length && empty.length <= Math.max(1, cells.length / 5);
      if (kind === 'number' && isFilled) for (const { id } of empty) reportCell(id, 'is empty. Write 0 if it is right');
      else if (isFilled && empty.length === 1)
        reportUnlessFree(empty[0]?.id, 'is empty, but all other rows have a value');

      const [negative, ...others] = cells.filter(({ cell }) => kind === 'number' && Number(cell) < 0);
      // In many columns, -1 means "without a limit".
      if (negative && !others.length && negative.cell !== '-1')
        reportUnlessFree(negative.id, `is ${negative.cell}, but no other row has a negative number`);

      const [largest, second] = cells
        .filter(({ cell }) => kind === 'number' && !possibleIds(cell).some((each) => ids.has(each)))
        .sort((a, b) => Number(b.cell) - Number(a.cell));
      if (largest && Number(second?.cell) > 0 && Number(largest.cell) > MAX_RATIO * Number(second?.cell))
        reportUnlessFree(largest.id, `is ${largest.cell}, but no other row has more than ${second?.cell}`);

      const numbers = cells.flatMap(({ id, cell }) => possibleIds(cell).map((number) => ({ id, number })));
      const unknown = numbers.filter(({ number }) => !ids.has(number));
      if (unknown.length <= numbers.length / 2)
        for (const { id, number } of unknown)
          reportUnlessFree(id, `${number} is no id of any table, but most numbers of this column are`);
    }
}

const namesIn = (text = ''): readonly string[] => [...text.matchAll(/`(\w+)`/g)].map(([, name = '']) => name);

export const readColumnsPage = (): string => readFileSync(new URL('../columns.md', import.meta.url), 'utf8');

/**
 * Checks that columns.md explains each column of the tables in its headings, and no others. The first cell of a line
 * names the columns that the line explains.
 */
export function checkColumnsPage(page: string, { report }: Pick<Inspection, 'report'>): void {
  for (const section of page.split(/^## /m).slice(1)) {
    const [heading, ...lines] = section.split('\n');
    const explained = lines.flatMap((line) => namesIn(line.split('|')[1]));
    for (const name of namesIn(heading)) {
      const columns = ['id', ...(schema.find((table) => table.name === name)?.columns ?? []).map((each) => each.name)];
      for (const column of columns)
        if (!explained.includes(column)) report(`${name} ${column}`, 'needs a line in content/columns.md');
      for (const column of explained)
        if (!columns.includes(column))
          report(`${name} ${column}`, 'does not exist, but content/columns.md explains it');
    }
  }
}
