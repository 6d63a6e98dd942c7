// `npm test` runs the tests. The last line of the output is "N passed, N failed", for other programs.
// `npm test -- types lint` runs only these steps. The names of all steps are in tools/test.mjs.
import { constants } from 'node:os';
import { fileURLToPath } from 'node:url';
import { helpOf, wantsHelp } from './help.mjs';
import { runStep } from './runStep.mjs';
import { setup, setupTests } from './setup.mjs';

const npm = (...args) => ['npm', ['run', '--silent', ...args]];

/** Steps that run first, because others need the generated code and the content. */
const PREPARATIONS = [
  ['schema', npm('generate')],
  ['content', npm('content', '--', '--check')],
];
/**
 * The lanes run at the same time. The steps of a lane run one after another. The unit tests have a low priority, so
 * that they don't slow down the browser tests, which play in real time.
 */
const LANES = [
  [
    ['types', npm('types')],
    ['lint', npm('lint')],
    ['spenders', ['npx', ['tsx', 'content/spenders.ts', '--players', '2']], constants.priority.PRIORITY_LOW],
    ['scenes', npm('browser')],
  ],
  [['rules', npm('unit', '--', '--maxWorkers=5'), constants.priority.PRIORITY_LOW]],
  [
    ['build', npm('build')],
    ['newcomer', npm('test:newcomer')],
    ['start', ['npx', ['tsx', 'e2e/testStart.ts']]],
    // The engine of Safari is only available on Linux, and on Apple's devices.
    ...(process.platform === 'linux' ? [['safari', ['npx', ['tsx', 'e2e/testSafari.ts']]]] : []),
  ],
  [
    ['visit', ['npx', ['tsx', 'e2e/testVisit.ts']]],
    ['mini game', ['npx', ['tsx', 'e2e/testMini.ts']]],
    ['kills', ['npx', ['tsx', 'e2e/testKills.ts', '--kills', '1']]],
  ],
];

/**
 * Number of lines of a failed step that are printed again at the end, because some readers only see the end of a long
 * log.
 */
const REPEATED_LINES = 80;
/** A step is stopped if it prints nothing for this time. The slowest file of tests takes a few minutes. */
const MAX_SILENCE_MS = 15 * 60_000;

const wanted = process.argv.slice(2);
if (wantsHelp(wanted)) {
  console.log(helpOf(fileURLToPath(import.meta.url)));
  process.exit();
}
const results = [];

/** Runs a step. Its output is printed when the step has ended, so the outputs of two lanes don't mix. */
async function run([name, [command, args], priority]) {
  if (wanted.length && !wanted.includes(name)) return true;
  const start = Date.now();
  const { passed, text } = await runStep(command, args, { priority, maxSilenceMs: MAX_SILENCE_MS });
  const seconds = Math.round((Date.now() - start) / 1000);
  console.log(`\n== ${name}: ${passed ? 'ok' : 'FAILED'} after ${seconds}s\n${text}`);
  results.push({ name, passed, seconds, text });
  return passed;
}

async function runInOrder(steps) {
  for (const step of steps) await run(step);
}

/** Throws an error if the command line names a step that does not exist. Otherwise no test would run, and none fail. */
function checkNames() {
  const names = [...PREPARATIONS, ...LANES.flat()].map(([name]) => name);
  const unknown = wanted.find((name) => !names.includes(name));
  if (unknown) throw new Error(`There is no step "${unknown}". Possible steps: ${names.join(', ')}.`);
}

const start = Date.now();
try {
  checkNames();
  setupTests();
  setup();
  let isReady = true;
  for (const step of PREPARATIONS) isReady &&= await run(step);
  if (isReady) await Promise.all(LANES.map(runInOrder));
} catch (error) {
  console.error(error.message);
  results.push({ name: 'setup', passed: false, seconds: 0, text: error.message });
}
const failed = results.filter((each) => !each.passed);
for (const { name, text } of failed) {
  console.log(`\n== ${name} FAILED:\n${text.split('\n').slice(-REPEATED_LINES).join('\n')}`);
}
console.log(
  `\n${results.map(({ name, passed, seconds }) => `${passed ? 'ok' : 'FAILED'} ${name} ${seconds}s`).join(' · ')}`,
);
console.log(`All steps together: ${Math.round((Date.now() - start) / 1000)}s`);
console.log(`${results.length - failed.length} passed, ${failed.length} failed`);
process.exitCode = failed.length ? 1 : 0;
