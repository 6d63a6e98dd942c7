// `npm run content` builds the content if something has changed.
import { createRequire } from 'node:module';
import { availableParallelism } from 'node:os';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { isUnchanged, signSources } from './content/unchanged.mjs';
import { run } from './setup.mjs';

const ROOT = fileURLToPath(new URL('..', import.meta.url));
/** These options need a build even if nothing has changed. */
const BUILD_OPTIONS = ['--watch', '--sizes'];

const options = process.argv.slice(2);
const node = (...args) =>
  run(process.execPath, ['--import', 'tsx', ...args], {
    cwd: ROOT,
    // Pictures are drawn on all cores. Node must know the number of threads when it starts.
    env: { UV_THREADPOOL_SIZE: String(Math.max(4, availableParallelism())), ...process.env },
    shell: false,
  });

/** Checks the tables and texts. Returns 1 if they have errors, otherwise 0. */
function check() {
  const pictures = dirname(createRequire(import.meta.url).resolve('@lobehub/fluent-emoji-3d/package.json'));
  if (node('content/check.ts', '--pictures', join(pictures, 'assets')) === 0) return 0;
  console.error('The tables or texts have the errors above.');
  return 1;
}

function build() {
  if (options.some((each) => BUILD_OPTIONS.includes(each)) || !isUnchanged(signSources(ROOT), ROOT)) {
    return node('tools/content/build.ts', ...options);
  }
  console.log('Content: nothing has changed.');
  return 0;
}

process.exitCode = (options.includes('--check') && check()) || build();
