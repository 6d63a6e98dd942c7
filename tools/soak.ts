import { spawnSync } from 'node:child_process';
import { parseArgs } from 'node:util';

/**
 * `npm run soak -- --hours 2 --seed 7`: two bots play without a screen on a fast clock. One plays the board and counts
 * every item; with `--tireless` its energy comes back at once. The other plays the whole game by touches on the real
 * server, and comes back to it several times. Both fail when anything keeps growing, an error is logged, a warning
 * repeats or something is lost. `--season five` (visits a day) or `--season casual` plays the garden pass instead, for
 * thirteen days: a quarter of an hour that tells how long its track should be.
 */
const { values } = parseArgs({
  options: {
    hours: { type: 'string', default: '2' },
    seed: { type: 'string', default: '1' },
    tireless: { type: 'boolean' },
    season: { type: 'string' },
  },
});

const tests = values.season
  ? ['tools/soak/season.test.ts']
  : ['tools/soak/soak.test.ts', 'tools/evening/evening.test.ts'];
const { status } = spawnSync('npx', ['vitest', 'run', '--project', 'node', ...tests], {
  stdio: 'inherit',
  env: {
    ...process.env,
    SOAK_SEASON: values.season ?? '',
    SOAK_HOURS: values.hours,
    SOAK_SEED: values.seed,
    SOAK_TIRELESS: values.tireless ? '1' : '',
  },
});
process.exitCode = status ?? 1;
