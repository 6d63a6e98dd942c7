import { fileURLToPath } from 'node:url';
import { build } from 'vite';
import { describeBuild } from './describeBuild';
import { buildContent } from './setup.mjs';

/*
 * `npm run build` builds the page into dist/game, and the content before it if something has changed. At the end it
 * says whether this is a test build or a release.
 *
 * Environment variables:
 * - `SETTINGS=../web.json`: app ids, keys and addresses. src/platform/channelSettings.ts lists them
 * - `PUBLISHER=../own.ts`: module with your own libraries. src/hosts/PublisherModule.ts describes it
 */
buildContent();
await build({ root: fileURLToPath(new URL('../', import.meta.url)) });
console.log(`\n${describeBuild()}`);
