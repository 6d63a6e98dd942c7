// `npm run content` builds the content if something has changed.
// - `--check`: first checks the rules of tables and texts
// - `--watch`: builds again after each change
// - `--sizes`: lists the size of each bundle
// - `--begin`: if nothing was built yet, builds only what the first visit needs
// - `--tell`: shows the progress if not everything was built yet
// - `--stage=NAME`: builds only a stage of tools/content/buildStages.ts
import { createRequire } from 'node:module';
import { availableParallelism } from 'node:os';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { isUnchanged, remember, signSources } from './content/unchanged.mjs';
import { helpOf, wantsHelp } from './help.mjs';
import { generateCode, run, setup } from './setup.mjs';

const ROOT = fileURLToPath(new URL('..', import.meta.url));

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

/** Returns the exit code. */
function build() {
  const isChecked = options.includes('--check');
  const sources = signSources(ROOT);
  const isOutdated = !isUnchanged(sources, ROOT);
  // The checks and the build use the code of the messages and tables.
  if (isChecked || isOutdated) generateCode();
  if (isChecked && check() !== 0) return 1;
  if (options.includes('--watch')) return node('tools/content/watch.ts');
  // The sizes are only known during a build.
  if (isOutdated || options.includes('--sizes')) return node('tools/content/build.ts', ...options);
  console.log('Content: nothing has changed.');
  // Renews the time of the record, with which the next command compares the files.
  remember(sources, ROOT);
  return 0;
}

try {
  if (wantsHelp(options)) console.log(helpOf(fileURLToPath(import.meta.url)));
  else {
    setup();
    process.exitCode = build();
  }
} catch (error) {
  console.error(error.message);
  process.exitCode = 1;
}
