import { spawnSync } from 'node:child_process';
import { parseArgs } from 'node:util';

/**
 * `npm run test:connection -- --seed 7 --troubles 300 --log`: a player goes on playing through cuts, restarts, reloads and delays;
 * in the end the save must equal what was played. Beside it somebody plays on two devices by turns, and three friends deal
 * in all that the server grants, while the line is cut behind its every yes. And whole visits go by in which files of the
 * game fail once or twice: in the end no picture is missing. The seed of a storm that went wrong brings it back.
 */
const { values } = parseArgs({
  options: { seed: { type: 'string' }, troubles: { type: 'string', default: '300' }, log: { type: 'boolean' } },
});

const SCENARIOS = ['storm.test.ts', 'byTurns.test.ts', 'friends'].map((name) => `server/scenarios/${name}`);
const TESTS = [...SCENARIOS, 'tools/fullGame/failedDownloads.test.ts'];

const { status } = spawnSync('npx', ['vitest', 'run', '--project', 'node', ...TESTS], {
  stdio: 'inherit',
  env: {
    ...process.env,
    STORM_TROUBLES: values.troubles,
    ...(values.seed && { STORM_SEED: values.seed }),
    ...(values.log && { STORM_LOG: '1' }),
  },
});
process.exitCode = status ?? 1;
