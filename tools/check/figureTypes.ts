import { spawnSync } from 'node:child_process';
import { root } from './imports';

/**
 * Checks the names that the figures in content/anim use. An option with a wrong name would give a wrong picture, but no
 * error at runtime. Other type errors are ignored.
 */
const NAME_ERRORS = /error TS(?:2304|2305|2353|2551|2552|2561|2724):/;

const { status, stdout, error } = spawnSync('npx', ['tsc', '-p', 'tsconfig.figures.json', '--pretty', 'false'], {
  cwd: root,
  encoding: 'utf8',
  maxBuffer: 64 * 1024 * 1024,
  shell: process.platform === 'win32',
});
if (error || status === null) throw new Error('The compiler could not be started.', { cause: error });

const problems = stdout.split('\n').filter((line) => NAME_ERRORS.test(line));
for (const problem of problems) console.error(problem);
console.log(`figure types: ${problems.length} problems`);
process.exitCode = problems.length ? 1 : 0;
