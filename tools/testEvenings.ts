import { spawnSync } from 'node:child_process';
import { parseArgs } from 'node:util';
import { RUNTIMES } from './fullGame/runtimes';

/**
 * `npm run test:evenings` plays random evenings on all mini games and apps, without a screen. A bot plays and buys while
 * the game is hidden, loses its network or its files, gets wrong answers, and so on. The test fails if something is lost,
 * delivered or granted twice, if the player can't merge, hand in or buy anything, or if something grows without end. Each
 * evening takes about 15 seconds.
 *
 * About one evening in a hundred on WeChat may end with "fen were paid, and no goods have arrived for them". If the phone
 * closes the game during several payments, nobody tells the game which of them was paid. It then has to guess, and the
 * money can pay for other goods that the player wants.
 *
 * - `--count 100`: number of evenings
 * - `--seed 7`: seed of the first evening. The next ones have the seeds 8, 9 and so on. The same seed causes the same
 *   troubles, so use it to repeat a failed evening
 * - `--runtime vivo`: plays only on this runtime
 * - `--seconds 300`: game time of each evening
 */
const { values } = parseArgs({
  options: {
    count: { type: 'string', default: '28' },
    seed: { type: 'string', default: '1' },
    runtime: { type: 'string' },
    seconds: { type: 'string', default: '300' },
  },
});
const { count, seed, runtime = '', seconds } = values;
if (runtime && !RUNTIMES.some((name) => name === runtime))
  throw new Error(`--runtime can be ${RUNTIMES.join(', ')}, not "${runtime}".`);

const { status } = spawnSync('npx', ['vitest', 'run', '--project', 'node', 'tools/fullGame/evenings.test.ts'], {
  stdio: 'inherit',
  env: {
    ...process.env,
    EVENINGS_COUNT: count,
    EVENINGS_SEED: seed,
    EVENINGS_RUNTIME: runtime,
    EVENINGS_SECONDS: seconds,
  },
});
process.exitCode = status ?? 1;
