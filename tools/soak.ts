import { spawnSync } from 'node:child_process';
import { parseArgs } from 'node:util';

/**
 * `npm run soak -- --hours 2 --seed 7`: a bot plays the real board without a screen on a fast clock. It fails when
 * anything keeps growing, an error is logged, a warning repeats or an item is lost.
 */
const { values } = parseArgs({
  options: { hours: { type: 'string', default: '2' }, seed: { type: 'string', default: '1' } },
});

const { status } = spawnSync('npx', ['vitest', 'run', '--project', 'node', 'tools/soak/soak.test.ts'], {
  stdio: 'inherit',
  env: { ...process.env, SOAK_HOURS: values.hours, SOAK_SEED: values.seed },
});
process.exitCode = status ?? 1;
