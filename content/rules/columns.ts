import { readFileSync } from 'node:fs';
import { readTables } from '#tools/schema/tables';
import type { Inspection } from './Inspection';

/**
 * Columns in which a single cell may be empty, be negative, or have a long number that is no id, although the other
 * cells don't.
 */
const FREE_COLUMNS: readonly string[] = [
  'cardBoxs.seasonId',
  'challengeFinalTasks.taskTheme',
  'entrusts.endTalk',
  'entrusts.gift',
  'entrusts.startTalk',
  'entrusts.unlockId',
  'fireflyForestLevels.loseReward',
  'fireflyForestLevels.winKingReward',
  'jigsaws.shareSentence',
  'levelChallengePasss.resetChain',
  'levels.reward',
  'mainCardGroups.boxId',
  'mainCardGroups.unlockId',
  'maincards.boxId',
  'packArrays.unlockprice',
  'packs.unlockprice',
  'payTags.conditionValue',
  'propss.item3',
  'propss.item4',
  'propss.item5',
  'seasoncards.boxId',
  'vipareas.starttalk',
  'weekCycleGifts.animationPic',
  'weekCycleGifts.giftImg',
];

const schema = readTables(readFileSync(new URL('../../schema/tables.tsv', import.meta.url), 'utf8'));

/** Returns the numbers of a cell that are long enough to be ids. Cells with other text have none. */
const longNumbersOf = (cell: string): readonly string[] =>
  /^[\d,_]+$/.test(cell) ? cell.split(/[,_]/).filter((number) => number.length >= 5) : [];

/** Reports cells that differ from the others of their column, because most of them are typing errors. */
export function checkColumns({ tables, report }: Inspection): void {
  const all: Readonly<Record<string, readonly Readonly<Record<string, string>>[]>> = tables;
  const ids = new Set(Object.values(all).flatMap((rows) => rows.map(({ id }) => id)));
  for (const { name, columns } of schema)
    for (const { name: column, kind } of columns) {
      const cells = (all[name] ?? []).map(({ id, [column]: cell = '' }) => ({
        where: `${name} ${id} ${column}`,
        cell,
      }));
      const free = `${name}.${column}`;
      const reportUnusual = (where: string, what: string) => {
        if (!FREE_COLUMNS.includes(free))
          report(where, `${what}. If it is right, add "${free}" to FREE_COLUMNS in content/rules/columns.ts`);
      };

      const empty = cells.filter(({ cell }) => !cell);
      if (kind === 'number' && empty.length < cells.length && empty.length <= Math.max(1, cells.length / 5))
        for (const { where } of empty) report(where, 'is empty. Write 0 if this is meant');
      else if (empty.length === 1 && cells.length > 1)
        for (const { where } of empty) reportUnusual(where, 'is empty, but all other rows have a value');

      const negative = cells.filter(({ cell }) => kind === 'number' && Number(cell) < 0);
      const [one] = negative;
      if (one && negative.length === 1 && one.cell !== '-1')
        reportUnusual(one.where, `is ${one.cell}, but no other row has a negative number`);

      const numbers = cells.flatMap(({ where, cell }) => longNumbersOf(cell).map((number) => ({ where, number })));
      const unknown = numbers.filter(({ number }) => !ids.has(number));
      if (unknown.length <= numbers.length / 2)
        for (const { where, number } of unknown)
          reportUnusual(where, `has ${number}, which is no id of any table, unlike most numbers of this column`);
    }
}
