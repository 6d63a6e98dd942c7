import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { runnerImport } from 'vite';
import viteConfig from '../../vite.config';

/* One player in a process of his own, so that several play side by side: `playToLevelProcess.ts SEED LEVEL DAYS` prints what he did. */

const [seed = 1, level = 1, days = 1] = process.argv.slice(2).map(Number);
const file = join(fileURLToPath(new URL('./', import.meta.url)), 'playToLevel.ts');

// The game itself needs what only Vite can read.
runnerImport<typeof import('./playToLevel')>(file, viteConfig).then(
  async ({ module }) => {
    console.log(`\n${JSON.stringify(await module.playToLevel(seed, level, days))}`);
    process.exit(0);
  },
  (error: unknown) => {
    console.error(error);
    process.exit(1);
  },
);
