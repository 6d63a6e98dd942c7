import { parseArgs } from 'node:util';
import { describeBuild } from './describeBuild';
import { buildMini, RUNTIMES, type RuntimeName } from './mini/build';
import { buildContent } from './setup.mjs';

/*
 * `npm run mini -- wechat --server https://game.example` creates dist/mini/wechat/game.js. Other names are qq, douyin,
 * huawei, vivo and oppo. At the end it says whether this is a test build or a release.
 * - `--server ADDRESS`: address of the page from which the mini game downloads its files
 * - `--settings FILE`: app ids, keys and addresses. src/platform/channelSettings.ts lists them
 * - `--publisher MODULE`: your own libraries. src/hosts/PublisherModule.ts describes the module
 */

const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: { server: { type: 'string' }, settings: { type: 'string' }, publisher: { type: 'string' } },
});
const names = Object.keys(RUNTIMES);
const [name = ''] = positionals;
if (!names.includes(name) || !values.server) {
  console.error(`Usage: npm run mini -- <${names.join('|')}> --server ADDRESS [--settings FILE] [--publisher MODULE]`);
  process.exit(2);
}
buildContent();
const { server, settings, publisher: module } = values;
const { file, code } = await buildMini(name as RuntimeName, { server, settings, module });
console.log(`${file}: ${Math.round(code.length / 1024)} KB`);
console.log(
  `${describeBuild()} The mini game reads this address from the page at ${server}, so publish that page, too.`,
);
