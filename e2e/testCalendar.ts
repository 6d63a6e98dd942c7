import { spawn } from 'node:child_process';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { parseArgs } from 'node:util';
import { plan } from '#content/calendar';
import { runInParallel } from './interruptedPlays';

/*
 * `npm run test:calendar` plays a short visit on each day of the event calendar, and over some midnights.
 * `-- 28 6.25` plays only two visits: on day 28 at noon, and on day 6, six hours after noon. `--shots FOLDER` saves the
 * screenshots of each day in a subfolder.
 */

/**
 * Visits that start one minute before midnight: on a usual day, on a Sunday, and on the last day of the event calendar.
 */
const MIDNIGHTS = [2, 6, plan.days - 1].map((day) => day + 0.4993);
const VISIT = fileURLToPath(new URL('testVisit.ts', import.meta.url));

const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: { shots: { type: 'string', default: join(tmpdir(), 'calendar') } },
});
const days = positionals.length ? positionals.map(Number) : [...Array(plan.days).keys(), ...MIDNIGHTS];

/** Plays one day in a process of its own, because a process can have only one game server. */
function visit(day: number): Promise<void> {
  const shots = join(values.shots, `${day}`);
  const child = spawn('npx', ['tsx', VISIT, '--day', `${day}`, '--shots', shots], {
    shell: process.platform === 'win32',
  });
  const output: Buffer[] = [];
  for (const stream of [child.stdout, child.stderr]) stream.on('data', (chunk) => output.push(chunk));
  return new Promise((done, fail) => {
    child.on('error', fail);
    child.on('close', (code) => {
      console.log(`Day ${day}: ${code === 0 ? 'passed' : `failed. Screenshots: ${shots}\n${Buffer.concat(output)}`}`);
      if (code === 0) done();
      else fail(new Error(`The test of day ${day} failed.`));
    });
  });
}

try {
  await runInParallel(days, visit);
} catch (error) {
  console.error(error instanceof AggregateError ? [error.message, ...error.errors.map(String)].join('\n') : error);
  process.exitCode = 1;
}
