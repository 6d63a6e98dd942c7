import { spawn } from 'node:child_process';
import { cpus } from 'node:os';
import { parseArgs } from 'node:util';
import { RUNTIMES } from './fullGame/runtimes';

/**
 * `npm run test:starts`: opens the game on all 14 runtimes, while one call of the runtime or one request fails, the
 * connection is lost, or the server is closed. A bot taps the buttons that a player sees. It must come into the game,
 * with the right account and all coins, and it must never wait long without a button. It takes about half an hour on 8
 * cores.
 * - `--runtime vivo,web`: only these runtimes
 * - `--visit later`: only this visit. tools/fullGame/StartTrial.ts lists all visits
 * - `--fault "login: late"`: only faults whose names contain this text. The output of a failed test names the fault
 * - `--workers 4`: how many runtimes are tested at the same time
 */
const { values } = parseArgs({
  options: {
    runtime: { type: 'string' },
    visit: { type: 'string' },
    fault: { type: 'string' },
    workers: { type: 'string', default: String(Math.ceil(cpus().length / 2)) },
  },
});

const waiting = values.runtime?.split(',') ?? [...RUNTIMES];
const unknown = waiting.find((name) => !(RUNTIMES as readonly string[]).includes(name));
if (unknown) throw new Error(`There is no runtime "${unknown}". Possible runtimes: ${RUNTIMES.join(', ')}.`);
const failed: string[] = [];

function testRuntime(runtime: string): Promise<void> {
  const options = ['vitest', 'run', '--project', 'node', 'tools/fullGame/everyStart.test.ts'];
  const env = {
    ...process.env,
    START_RUNTIME: runtime,
    START_VISIT: values.visit ?? '',
    START_FAULT: values.fault ?? '',
  };
  return new Promise((done) => {
    spawn('npx', options, { stdio: 'inherit', env }).on('exit', (code) => {
      if (code) failed.push(runtime);
      done();
    });
  });
}

async function testInOrder(): Promise<void> {
  for (let runtime = waiting.shift(); runtime; runtime = waiting.shift()) await testRuntime(runtime);
}

await Promise.all(Array.from({ length: Number(values.workers) }, testInOrder));
console.log(failed.length ? `Failed: ${failed.join(', ')}` : 'All starts have succeeded.');
process.exitCode = failed.length ? 1 : 0;
