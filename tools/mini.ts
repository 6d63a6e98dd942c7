import { dirname, resolve } from 'node:path';
import { parseArgs } from 'node:util';
import { describeBuild, readPublishedRecord } from './describeBuild';
import { buildMini, RUNTIMES, type RuntimeName } from './mini/build';
import { packageSize } from './mini/packageSize';
import { buildContent } from './setup.mjs';

/*
 * `npm run mini -- wechat --server https://game.example` creates dist/mini/wechat/game.js. Other names are qq, douyin,
 * huawei, vivo and oppo. At the end it says whether this is a test build or a release, and names the settings that
 * still have example values.
 * - `--server ADDRESS`: address of the page from which the mini game downloads its files
 * - `--settings FILE`: app ids, keys and addresses. src/platform/channelSettings.ts lists them
 * - `--publisher MODULE`: your own libraries. src/hosts/PublisherModule.ts describes the module
 * - `--folder FOLDER`: folder for the mini game instead of dist/mini/wechat. Your own files in it stay as they are
 */

const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: {
    server: { type: 'string' },
    settings: { type: 'string' },
    publisher: { type: 'string' },
    folder: { type: 'string' },
  },
});
const names = Object.keys(RUNTIMES);
const [name = ''] = positionals;
if (!names.includes(name) || !values.server) {
  const optional = '[--settings FILE] [--publisher MODULE] [--folder FOLDER]';
  console.error(`Usage: npm run mini -- <${names.join('|')}> --server ADDRESS ${optional}`);
  process.exit(2);
}
buildContent();
const { server, settings, publisher: module } = values;
const { file } = await buildMini(name as RuntimeName, {
  server,
  settings,
  module,
  record: readPublishedRecord(),
  ...(values.folder && { folder: resolve(values.folder) }),
});
const size = packageSize(dirname(file));
const { maxMB } = RUNTIMES[name as RuntimeName];
const limit = maxMB ? `${name} accepts at most ${maxMB * 1024} KB.` : `The limit of ${name} is not documented.`;
console.log(`${dirname(file)}: ${size} KB. ${limit}`);
if (maxMB && size > maxMB * 1024) {
  console.error('The package is TOO LARGE. Use smaller libraries of your own, or none.');
  process.exitCode = 1;
}
console.log(`The mini game downloads its content from ${server}, so publish the page of this build there first.`);
console.log(describeBuild());
