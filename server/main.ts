/*
 * Builds one game server from the command line options and runs it until SIGINT or SIGTERM.
 * Outside production, it also starts a control page for that server, which is stopped together
 * with it.
 */
import { parseArgs } from 'node:util';
import { dataFolder } from './dataFolder';
import { GameServer } from './GameServer';
import { ControlEndpoint } from './http/ControlEndpoint';
import { consoleLog } from './ServerLog';

/**
 * Starts the game server. Usage:
 * `npx tsx server/main.ts [--port 2567] [--data FOLDER] [--control 2568] [--host 0.0.0.0] [--play-money]
 * [--trust-channels]`
 */
const { values } = parseArgs({
  options: {
    port: { type: 'string', default: '2567' },
    host: { type: 'string', default: 'localhost' },
    data: { type: 'string' },
    control: { type: 'string', default: '2568' },
    'play-money': { type: 'boolean', default: false },
    'trust-channels': { type: 'boolean', default: false },
  },
});

/**
 * The default folder is determined only if `--data` is missing.
 */
const folder = values.data ?? dataFolder();
const server = new GameServer({
  port: Number(values.port),
  host: values.host,
  dataFolder: folder,
  log: consoleLog,
  playMoney: values['play-money'],
  trustChannels: values['trust-channels'],
  watchedStory: false,
});
await server.start();
console.log(`Game server: http://${server.address}, data in ${folder}`);
if (values['play-money']) console.log('Orders are paid with play money, so purchases are free.');
if (values['trust-channels'])
  console.log('Channel logins are accepted without proof, so anybody can log in as any player.');

/**
 * An unset NODE_ENV counts as development, so production must be set explicitly to run without the
 * control page.
 */
const development = process.env.NODE_ENV !== 'production';
const controls = development ? new ControlEndpoint(server) : undefined;
if (controls) console.log(`Control page: ${await controls.start(Number(values.control))}`);

/**
 * `process.exit` must come last, because it would cut off a server that is still stopping.
 */
async function close(): Promise<void> {
  controls?.stop();
  await server.stop();
  process.exit();
}
// With `once`, a second signal of the same kind ends the process at once if stopping hangs.
process.once('SIGINT', close);
process.once('SIGTERM', close);
