import { mkdirSync, mkdtempSync, readdirSync, symlinkSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join, resolve } from 'node:path';
import { fileURLToPath } from 'node:url';
import { parseArgs } from 'node:util';
import {
  build,
  type CommonServerOptions,
  createLogger,
  createServer,
  type InlineConfig,
  type Logger,
  type Plugin,
  type ProxyOptions,
  preview,
} from 'vite';
import { dataFolder } from '#server/dataFolder';
import { GameServer } from '#server/GameServer';
import { ControlEndpoint } from '#server/http/ControlEndpoint';
import { consoleLog, silentLog } from '#server/ServerLog';
import type { SaveParts } from '#server/save/saveParts';
import type { LiveEvent } from '#server/World';
import { contentOnDemand, finishContent, isContentComplete } from './contentOnDemand';
import { eventsBesideLeague } from './openEvents';
import { EVENT_OPTIONS, withEventOptions } from './players/eventOptions';
import { createPlayerSave, PLAYER_OPTIONS } from './players/playerOptions';

const ROOT = fileURLToPath(new URL('../', import.meta.url));
const CONTENT = join(ROOT, 'dist/content');

export interface GameOptions {
  /** 0 takes any free port. */
  readonly port?: number;
  /** Accounts and saves live here. */
  readonly data?: string;
  readonly quiet?: boolean;
  /** Other machines of the network, phones first of all, can open the page, too. */
  readonly network?: boolean | undefined;
  readonly page?: keyof typeof PAGES;
  /** New players go on from this save. */
  readonly played?: SaveParts | undefined;
  /** New players begin with the opening story. */
  readonly story?: boolean | undefined;
  /** Whoever comes by way of a mini game is believed. */
  readonly trustChannels?: boolean | undefined;
  /** In place of those of the calendar. */
  readonly events?: readonly LiveEvent[] | undefined;
  /** Milliseconds: when server and page believe that it begins, whatever the machine's clock shows. */
  readonly start?: number | undefined;
}

/** Vite's two servers, as far as a play needs them. */
interface PageServer {
  readonly resolvedUrls: { readonly local: string[]; readonly network: string[] } | null;
  close(): Promise<void>;
}

export interface RunningGame {
  /** Where accounts, saves and, once built, the page lie. */
  readonly data: string;
  readonly address: string;
  readonly server: GameServer;
  /** The page with the server's switches, for this machine alone. */
  readonly switches: string;
  readonly page: PageServer;
  stop(): Promise<void>;
}

/** What the page asks of the game server goes through the page's own address, so that one address is enough. */
function toGameServer(port: number): Record<string, ProxyOptions> {
  const target = `http://localhost:${port}`;
  return {
    '/api': { target },
    '/matchmake': { target },
    // The rooms' sockets: "/<process>/<room>?sessionId=...".
    '^/[\\w-]+/[\\w-]+\\?.*sessionId=': { target, ws: true },
  };
}

/** Whoever closes the page cuts its connection, which is no news for the terminal. */
function pageLog(isQuiet: boolean): Logger {
  const log = createLogger(isQuiet ? 'silent' : 'warn');
  const { error } = log;
  log.error = (message, options) => {
    const code = options?.error && 'code' in options.error ? options.error.code : undefined;
    if (code !== 'ECONNRESET' && code !== 'EPIPE') error(message, options);
  };
  return log;
}

/** Whoever opens the page has a device whose clock is so many milliseconds ahead. */
const moveDeviceClock = (clockOffset: number): Plugin => ({
  name: 'device-ahead',
  transformIndexHtml: () => [
    {
      tag: 'script',
      children: `{ const { now } = Date; Date.now = () => now() + ${clockOffset}; }`,
      injectTo: 'head-prepend',
    },
  ],
});

type Open = (viteOptions: InlineConfig, serverOptions: CommonServerOptions, data: string) => Promise<PageServer>;

const PAGES = {
  /** Built, as players get it but for the handle on its console. */
  async built(viteOptions, serverOptions, data) {
    const output = { outDir: resolve(data, 'page'), emptyOutDir: true };
    await build({
      ...viteOptions,
      mode: 'test',
      logLevel: 'error',
      customLogger: createLogger('error'),
      build: output,
    });
    return preview({ ...viteOptions, build: output, preview: serverOptions });
  },
  /** Only the content, for mini games, which bring their own script. */
  async content(viteOptions, serverOptions, data) {
    const outDir = resolve(data, 'page');
    mkdirSync(outDir, { recursive: true });
    for (const name of readdirSync(CONTENT)) symlinkSync(join(CONTENT, name), join(outDir, name));
    return preview({ ...viteOptions, build: { outDir }, preview: serverOptions });
  },
  /** As it stands in the files, so that scripts can import each of them. It does not start anew when one is saved. */
  async source(viteOptions, serverOptions) {
    const page = await createServer({ ...viteOptions, server: { ...serverOptions, hmr: false, watch: null } });
    return page.listen();
  },
  /** Shows what changes in code and content while it is open. */
  async live(viteOptions, serverOptions) {
    const { liveContent } = await import('./content/liveContent');
    const page = await createServer({ ...viteOptions, plugins: [liveContent()], server: serverOptions });
    return page.listen();
  },
} satisfies Record<string, Open>;

/** Starts the local game server and the page that plays on it. */
export async function startGame(options: GameOptions = {}): Promise<RunningGame> {
  const { port = 5173, data = dataFolder(), quiet = false, network = false, played, story = false } = options;
  const log = quiet ? silentLog : consoleLog;
  const clockOffset = options.start === undefined ? 0 : options.start - Date.now();
  const server = new GameServer({
    dataFolder: data,
    log,
    now: () => Date.now() + clockOffset,
    playMoney: true,
    watchedStory: !story,
    trustChannels: options.trustChannels ?? false,
    ...(played && { played }),
  });
  await server.start();
  if (options.events) server.controls.setEvents(options.events);
  const controls = new ControlEndpoint(server);
  const switches = await controls.start();
  const viteOptions = {
    root: ROOT,
    // For `game.clock.forward`, which takes the server's time along.
    define: { 'import.meta.env.SERVER_SWITCHES': JSON.stringify(switches) },
    customLogger: pageLog(quiet),
    plugins: [contentOnDemand(), clockOffset ? moveDeviceClock(clockOffset) : undefined],
  };
  const serverOptions = { port, host: network, proxy: toGameServer(Number(server.address.split(':').at(-1))) };
  const page = await PAGES[options.page ?? 'source'](viteOptions, serverOptions, data);
  const address = page.resolvedUrls?.local[0] ?? `http://localhost:${port}/`;
  return {
    data,
    address,
    server,
    switches,
    page,
    async stop() {
      await page.close();
      controls.stop();
      await server.stop();
    },
  };
}

if (process.argv[1] && resolve(process.argv[1]) === fileURLToPath(import.meta.url)) {
  const { values } = parseArgs({
    options: {
      ...PLAYER_OPTIONS,
      ...EVENT_OPTIONS,
      event: { type: 'string' },
      live: { type: 'boolean' },
      phone: { type: 'boolean' },
    },
  });
  const played = await createPlayerSave(values);
  const { address, page, switches } = await startGame({
    events: eventsBesideLeague(values.event),
    page: values.live ? 'live' : 'built',
    network: values.phone,
    story: true,
    // At an address of its own, where no browser remembers anybody: whoever plays at the usual one stays who he is.
    ...(played && { played, port: 0, data: mkdtempSync(join(tmpdir(), 'kiosk-')) }),
  });
  console.log(`\nPlay at ${withEventOptions(address, values)} (the server's switches: ${switches})`);
  console.log('Whatever is for sale is paid with play money.');
  for (const each of page.resolvedUrls?.network ?? []) console.log(`On a phone in the same network: ${each}`);
  if (!values.live && !isContentComplete()) {
    console.log(
      '\nMeanwhile the pictures and sounds of later screens are made; whoever gets there first waits a little.',
    );
    await finishContent();
    console.log('All pictures and sounds are there.');
  }
}
