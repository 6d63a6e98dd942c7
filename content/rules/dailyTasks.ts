import { number } from '../loadTables';
import type { Inspection } from './Inspection';

/** Values of `taskType`: a task that can be repeated, the final task, and normal tasks. */
const [FIXED, LAST, NORMAL] = ['1', '2', '3'];
/** Number of tasks of one kind, from easy to hard. */
const GROUP = 3;
const KINDS = 4;

/** Normal tasks are ordered by player level, and there by kind: three tasks for each of four kinds. */
export function checkDailyTasks({ rows, bad, text }: Inspection): void {
  const normal = rows('mainBpTasks').filter(({ taskType }) => taskType === NORMAL);
  normal.forEach((row, i) => {
    const where = `daily task ${row.id}`;
    const place = i % GROUP;
    const kind = (Math.floor(i / GROUP) % KINDS) + 1;
    if (number(row.taskDetail) !== kind || row.taskLevel !== normal[i - place]?.taskLevel)
      bad(where, 'three tasks each of energy, stars, orders and diamonds, in this order, make a band');
    if (place && number(row.taskGoal) <= number(normal[i - 1]?.taskGoal)) bad(where, 'goals rise by three');
  });
  for (const type of [FIXED, LAST])
    if (!rows('mainBpTasks').some(({ taskType, taskLevel }) => taskType === type && taskLevel === '0'))
      bad('mainBpTasks', `without a task of type ${type} at level 0 there are no tasks at all`);
  for (const { id, bpName } of rows('mainBpNames')) text(`daily pass ${id}`, bpName, 8);
}
