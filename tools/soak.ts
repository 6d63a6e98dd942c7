import { spawnSync } from 'node:child_process';
import { parseArgs } from 'node:util';

/**
 * `npm run soak -- --hours 2 --seed 7`: a bot plays the real board without a screen on a fast clock. It fails when
 * anything keeps growing, an error is logged, a warning repeats or an item is lost. With `--tireless` energy comes back
 * at once.
 */
const { values } = parseArgs({
  options: {
    hours: { type: 'string', default: '2' },
    seed: { type: 'string', default: '1' },
    tireless: { type: 'boolean' },
  },
});

const { status } = spawnSync('npx', ['vitest', 'run', '--project', 'node', 'tools/soak/soak.test.ts'], {
  stdio: 'inherit',
  env: { ...process.env, SOAK_HOURS: values.hours, SOAK_SEED: values.seed, SOAK_TIRELESS: values.tireless ? '1' : '' },
});
process.exitCode = status ?? 1;
