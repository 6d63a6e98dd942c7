import { spawnSync } from 'node:child_process';
import { parseArgs } from 'node:util';

/**
 * `npm run test:connection -- --seed 7 --troubles 300 --log`: a bot plays during lost connections, restarts of the
 * server, reloads and delays. At the end, the save must contain exactly what was played.
 * Other tests play on two devices in turn, lose the answers of requests between friends, simulate full and damaged
 * storages, and let files of the game fail once or twice. Without `--seed`, each run uses another one, and prints it.
 */
const { values } = parseArgs({
  options: {
    seed: { type: 'string', default: String(1 + Math.floor(Math.random() * 1_000_000)) },
    troubles: { type: 'string', default: '300' },
    log: { type: 'boolean' },
  },
});

const SCENARIOS = ['storm.test.ts', 'byTurns.test.ts', 'friends'].map((name) => `server/scenarios/${name}`);
const TESTS = [...SCENARIOS, 'server/save/simulation.test.ts', 'tools/fullGame/failedDownloads.test.ts'];

const { status } = spawnSync('npx', ['vitest', 'run', '--project', 'node', ...TESTS], {
  stdio: 'inherit',
  env: {
    ...process.env,
    STORM_TROUBLES: values.troubles,
    STORM_SEED: values.seed,
    ...(values.log && { STORM_LOG: '1' }),
  },
});
if (status !== 0) {
  const options = `--seed ${values.seed} --troubles ${values.troubles}`;
  console.error(`To repeat this test, run: npm run test:connection -- ${options}`);
}
process.exitCode = status ?? 1;
