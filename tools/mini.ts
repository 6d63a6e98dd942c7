import { parseArgs } from 'node:util';
import { buildMini, RUNTIMES, type RuntimeName } from './mini/build';

/*
 * `npm run mini -- wechat --server https://game.example --settings ../wechat.json --publisher ../own.ts` creates
 * dist/mini/wechat/game.js.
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
const { server, settings, publisher: module } = values;
const { file, code } = await buildMini(name as RuntimeName, { server, settings, module });
console.log(`${file}: ${Math.round(code.length / 1024)} KB`);
