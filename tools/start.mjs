// `npm start` plays the game on a new machine: it installs and builds what is missing, starts the server and the page,
// and prints the address. After a change of code or content, reload the page.
//
// Options:
// - `--phone`: phones in the same network can open the page, too
// - `--server http://localhost:3000`: plays on your own game server, which must already run. HTTP requests go to the path
// of `baseUrl` in content/build.json: /api by default. Only `--phone` can be added
// - `--event 45`: opens a live event by its number in content/events.json
//
// Options for a new player with progress:
// - `--level 8`: the level that a bot has reached for the player
// - `--guides done`: all tutorials are finished
// - `--stars 40`, `--diamonds 500`, `--energy 100`: amounts
// - `--items 10004,10111`: items on the board, by their ids in content/tables/mergeItems.tsv
// - `--cards 60`: number of opened card boxes
// - `--shells 40`, `--record balloonData.scorePool=900`: progress in events. tools/players/eventOptions.ts lists all
import { fileURLToPath } from 'node:url';
import { parseArgs } from 'node:util';
import { checkServer } from './checkServer.mjs';
import { helpOf, wantsHelp } from './help.mjs';
import { checkLevel } from './players/checkLevel.mjs';
import { buildContent, generateCode, run, setup } from './setup.mjs';

const options = process.argv.slice(2);

async function start() {
  // These options are checked first, because everything else takes minutes on a new machine.
  const { values } = parseArgs({
    args: options,
    strict: false,
    options: { level: { type: 'string' }, server: { type: 'string' } },
  });
  checkLevel(Number(values.level ?? 1));
  await checkServer(values);
  setup();
  console.log('Generating code…');
  generateCode();
  // A new player can start before all content is built, because tools/dev.ts builds the rest. With options such as
  // `--level 8`, the whole content is built first.
  const isNewcomer = Object.keys(values).every((name) => ['phone', 'server'].includes(name));
  buildContent(isNewcomer ? '--begin' : '--tell');
  console.log('Building the page…');
  return run('npx', ['tsx', 'tools/dev.ts', ...options]);
}

try {
  if (wantsHelp(options)) console.log(helpOf(fileURLToPath(import.meta.url)));
  else process.exitCode = await start();
} catch (error) {
  console.error(error.message);
  process.exitCode = 1;
}
