import { number } from '../../loadTables';
import type { Inspection } from '../Inspection';

/** Checks that the levels of the funds rise from 0 and can be reached in the game. */
export function checkFunds({ rows, report }: Inspection): void {
  let experience = rows('scenes').reduce((sum, { xpreward }) => sum + number(xpreward), 0);
  let highest = 1;
  for (const { needxp } of rows('levels')) {
    experience -= number(needxp);
    if (experience >= 0) highest++;
  }
  const funds = {
    growFunds: rows('growFunds').map(({ id, growLevel }) => ({ id, level: number(growLevel) })),
    lifelongFunds: rows('lifelongFunds').map(({ id, lifelongLevel }) => ({ id, level: number(lifelongLevel) })),
  };
  for (const [name, steps] of Object.entries(funds))
    steps.forEach(({ id, level }, i) => {
      const before = steps[i - 1];
      if (before ? !(level > before.level) : level) report(`${name} ${id}`, 'levels must rise from 0');
      if (level > highest)
        report(`${name} ${id}`, `level ${level} cannot be reached: the rooms lead to level ${highest}`);
    });
}
