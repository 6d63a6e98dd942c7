import { spawnSync } from 'node:child_process';
import { parseArgs } from 'node:util';

/**
 * `npm run soak -- --hours 2 --seed 7`: two bots play without a screen on a fast clock. One plays the board and counts
 * every item; with `--tireless` its energy comes back at once. The other plays the whole game by touches on the real
 * server, and comes back to it several times. Both fail when anything keeps growing, an error is logged, a warning
 * repeats or something is lost. `--season five` (visits a day) or `--season casual` plays the garden pass instead, for
 * thirteen days: a quarter of an hour that tells how long its track should be.
 *
 * `npm run soak -- --days 30 --seed 7` is a month of somebody's life: three short visits a day with the calendar's own
 * events, by touches on the real server. He follows red dots, takes what is offered and looks into what is new; with
 * `--pays` he buys now and then. What he holds must be what he had, gained and spent. About half an hour; `--level 1`
 * begins with a newcomer, `--trace FILE` writes down every tap and the errors that followed it.
 */
const { values } = parseArgs({
  options: {
    hours: { type: 'string', default: '2' },
    seed: { type: 'string', default: '1' },
    tireless: { type: 'boolean' },
    season: { type: 'string' },
    days: { type: 'string' },
    pays: { type: 'boolean' },
    level: { type: 'string' },
    trace: { type: 'string' },
  },
});

const hours = ['tools/soak/soak.test.ts', 'tools/evening/evening.test.ts'];
const days = values.days && ['tools/evening/month.test.ts'];
const tests = days || (values.season ? ['tools/soak/season.test.ts'] : hours);
const { status } = spawnSync('npx', ['vitest', 'run', '--project', 'node', ...tests], {
  stdio: 'inherit',
  env: {
    ...process.env,
    SOAK_SEASON: values.season ?? '',
    SOAK_HOURS: values.hours,
    SOAK_SEED: values.seed,
    SOAK_TIRELESS: values.tireless ? '1' : '',
    ...(values.days && { SOAK_DAYS: values.days }),
    SOAK_PAYS: values.pays ? '1' : '',
    SOAK_LEVEL: values.level ?? '',
    SOAK_TRACE: values.trace ?? '',
  },
});
process.exitCode = status ?? 1;
