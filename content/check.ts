// Checks all tables and texts, and prints each broken rule. The exit code is 1 if a rule is broken.
//   npx tsx content/check.ts [--pictures <folder of the emoji pictures>]
import { parseArgs } from 'node:util';
import { PLAN_START, plan, runs } from './calendar';
import { number, readTables, readTexts, type Tables, type Texts, tableFiles } from './loadTables';
import { freeDays, typesWithoutRun } from './rules/calendar';
import { brokenRules } from './rules/check';
import { readCode } from './rules/code';
import { checkFiles } from './rules/files';
import { checkFirstBoard } from './rules/firstBoard';
import { inspect } from './rules/Inspection';
import { findMakers } from './rules/making';
import { sharedNumbers } from './rules/sharedNumbers';

const { values } = parseArgs({ options: { pictures: { type: 'string' } } });
const files = tableFiles();
const [tables, texts] = [readTables(files), readTexts()];
const problems = new Set<string>();
checkFiles(files, { report: (where, what) => problems.add(`${where}: ${what}`) });
// The other rules can fail with a misleading error if a file has a wrong format.
if (!problems.size)
  for (const problem of brokenRules({ tables, texts, code: readCode(), ...values })) problems.add(problem);

for (const note of sharedNumbers(tables)) console.log(note);
for (const type of typesWithoutRun())
  console.log(`Players never get event ${type}, because events.json has no run of it.`);
if (problems.size) {
  console.log(`${[...problems].join('\n')}\n${problems.size} broken rules`);
  process.exitCode = 1;
} else printNextIds(tables, texts);

/**
 * Prints the size of the tables, the next unused ids for bundles, and when the event calendar starts again. Also prints
 * at which player levels more board cells can be opened, and from which level each item line can be made.
 */
function printNextIds(tables: Tables, texts: Texts): void {
  const all = Object.values(tables);
  const rows = all.reduce((sum, each) => sum + each.length, 0);
  console.log(`All rules hold: ${all.length} tables, ${rows} rows, ${Object.keys(texts).length} texts.`);

  const last = new Map<string, number>();
  for (const { id } of tables.propss) last.set(id.slice(0, 4), Math.max(last.get(id.slice(0, 4)) ?? 0, number(id)));
  const free = [...last.values()].sort((a, b) => a - b).map((id) => id + 1);
  console.log(`Next free bundles: ${free.join(', ')}; event 45 begins its own with 1245001.`);

  const cycle = Math.floor((Date.now() / 1000 - PLAN_START) / 86_400 / plan.days);
  const starts = [cycle, cycle + 1].map((each) => {
    return new Date(Date.parse(plan.start) + each * plan.days * 86_400_000).toISOString().slice(0, 10);
  });
  console.log(`Day 0 of events.json: ${starts.join(', then ')}.`);
  for (const { id, params } of runs.filter((run) => run.params.length > 1))
    console.log(`param of ${id}: ${[cycle, cycle + 1].map((each) => params[each % params.length]).join(', then ')}.`);
  console.log(`Days with space for another "festival" or "game": ${freeDays().join(', ') || 'none'}.`);

  const inspection = inspect(tables, texts, new Set());
  const making = findMakers(inspection);
  const opened = [...checkFirstBoard(inspection, making)].map(([level, cells]) => `${level}: +${cells}`);
  console.log('Board cells that can be opened by level:', opened.join(', '));
  const made = [...making.since].map(([line, level]) => {
    return `${texts[inspection.row('mergelines', line)?.title ?? '']} ${level}`;
  });
  console.log('Goods can be made from level:', made.join(', '));
}
