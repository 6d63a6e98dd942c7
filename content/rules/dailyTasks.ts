import { number } from '../loadTables';
import type { Inspection } from './Inspection';

/** Values of `taskType`: a task that can be repeated, the final task, and normal tasks. */
const [FIXED, LAST, NORMAL] = ['1', '2', '3'];
/** Number of tasks of each kind with the same `taskLevel`. */
const TASKS_OF_KIND = 3;
const KINDS = 4;

/** Checks the daily tasks, and the names that their pass can have. */
export function checkDailyTasks({ rows, report, checkText }: Inspection): void {
  const normal = rows('mainBpTasks').filter(({ taskType }) => taskType === NORMAL);
  normal.forEach((row, i) => {
    const where = `daily task ${row.id}`;
    const place = i % TASKS_OF_KIND;
    const kind = (Math.floor(i / TASKS_OF_KIND) % KINDS) + 1;
    if (number(row.taskDetail) !== kind || row.taskLevel !== normal[i - place]?.taskLevel)
      report(where, 'each player level needs three tasks for energy, stars, orders and diamonds, in this order');
    if (place && number(row.taskGoal) <= number(normal[i - 1]?.taskGoal))
      report(where, 'goals must rise within each group of three tasks');
  });
  for (const type of [FIXED, LAST])
    if (!rows('mainBpTasks').some(({ taskType, taskLevel }) => taskType === type && taskLevel === '0'))
      report('mainBpTasks', `without a task of type ${type} at level 0, players get no tasks`);
  for (const { id, bpName } of rows('mainBpNames')) checkText(`daily pass ${id}`, bpName, 8);
}
