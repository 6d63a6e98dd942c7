import { spawn } from 'node:child_process';
import { cpus } from 'node:os';
import { parseArgs } from 'node:util';
import { RUNTIMES } from './fullGame/runtimes';

/**
 * `npm run test:starts`: opens the game on all 14 runtimes, while one call of the runtime or one request fails, the
 * connection is lost, or the server is closed. A bot taps the buttons that a player sees. It must come into the game,
 * with the right account and all coins, and it must never wait long without a button. It takes about half an hour on 8
 * cores.
 * - `--count 300`: instead opens the game this many times with two random faults at once. This takes about 5 seconds for
 *   each start
 * - `--seed 7`: seed of the first of these starts. The next ones have the seeds 8, 9 and so on. The same seed causes the
 *   same faults, so use it to repeat a failed start
 * - `--runtime vivo,web`: only these runtimes. With `--count`, only one
 * - `--visit later`: only this visit. tools/fullGame/StartTrial.ts lists all visits
 * - `--fault "login: late"`: only faults whose names contain this text. The output of a failed test names the fault
 * - `--workers 4`: how many runtimes are tested at the same time
 */
const { values } = parseArgs({
  options: {
    count: { type: 'string' },
    seed: { type: 'string', default: '1' },
    runtime: { type: 'string' },
    visit: { type: 'string' },
    fault: { type: 'string' },
    workers: { type: 'string', default: String(Math.ceil(cpus().length / 2)) },
  },
});

const waiting = values.runtime?.split(',') ?? [...RUNTIMES];
const unknown = waiting.find((name) => !(RUNTIMES as readonly string[]).includes(name));
if (unknown) throw new Error(`There is no runtime "${unknown}". Possible runtimes: ${RUNTIMES.join(', ')}.`);
const workers = Number(values.workers);
const failed: string[] = [];

/** Runs a file of tests with these environment variables. `name` is printed if a test fails. */
function runTests(name: string, file: string, variables: Readonly<Record<string, string>>): Promise<void> {
  const options = ['vitest', 'run', '--project', 'node', `tools/fullGame/${file}`];
  return new Promise((done) => {
    spawn('npx', options, { stdio: 'inherit', env: { ...process.env, ...variables } }).on('exit', (code) => {
      if (code) failed.push(name);
      done();
    });
  });
}

async function testRuntimes(): Promise<void> {
  const { visit = '', fault = '' } = values;
  for (let runtime = waiting.shift(); runtime; runtime = waiting.shift())
    await runTests(runtime, 'everyStart.test.ts', {
      START_RUNTIME: runtime,
      START_VISIT: visit,
      START_FAULT: fault,
    });
}

/** Tests a part of the random starts. Each worker has its own part. */
async function testRandomStarts(worker: number): Promise<void> {
  const [first, last] = [worker, worker + 1].map((part) => Math.floor((Number(values.count) * part) / workers));
  const count = (last ?? 0) - (first ?? 0);
  const seed = Number(values.seed) + (first ?? 0);
  if (!count) return;
  await runTests(`seeds ${seed} to ${seed + count - 1}`, 'randomStarts.test.ts', {
    STARTS_COUNT: String(count),
    STARTS_SEED: String(seed),
    STARTS_RUNTIME: values.runtime ?? '',
  });
}

await Promise.all(
  Array.from({ length: workers }, (_, worker) => (values.count ? testRandomStarts(worker) : testRuntimes())),
);
console.log(failed.length ? `Failed: ${failed.join(', ')}` : 'All starts have succeeded.');
process.exitCode = failed.length ? 1 : 0;
