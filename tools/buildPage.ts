import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { build } from 'vite';
import { copyPublished } from './content/catalogue';
import { describeBuild } from './describeBuild';
import { replaceFolder } from './replaceFolder';
import { buildContent } from './setup.mjs';

/*
 * `npm run build` builds the page into dist/game, and the content before it if something has changed. At the end it
 * names your own files in the build, says whether this is a test build or a release, and names the settings that still
 * have example values.
 *
 * Environment variables:
 * - `SETTINGS=../web.json`: app ids, keys and addresses. src/platform/channelSettings.ts lists them
 * - `PUBLISHER=../own.ts`: module with your own libraries. src/hosts/PublisherModule.ts describes it
 */

const ROOT = fileURLToPath(new URL('../', import.meta.url));

buildContent();
await replaceFolder(join(ROOT, 'dist/game'), async (folder) => {
  await copyPublished(join(ROOT, 'dist/content'), folder);
  await build({
    root: ROOT,
    publicDir: folder,
    build: { outDir: folder, emptyOutDir: false, copyPublicDir: false },
  });
});
const { SETTINGS = 'none', PUBLISHER = 'none' } = process.env;
console.log(`\nYour settings: ${SETTINGS}. Your module: ${PUBLISHER}.`);
console.log(describeBuild());
