import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { runnerImport } from 'vite';
import viteConfig from '../../vite.config';

/*
 * Runs `playToLevel` in a process of its own, because several players should play at the same time.
 * `playToLevelProcess.ts SEED LEVEL DAYS` prints the result as JSON.
 */

const [seed = 1, level = 1, days = 1] = process.argv.slice(2).map(Number);
const file = join(fileURLToPath(new URL('./', import.meta.url)), 'playToLevel.ts');

// Loaded by Vite, because the game uses functions that only Vite has.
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
