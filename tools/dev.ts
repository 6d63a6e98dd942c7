import { mkdirSync, mkdtempSync, readdirSync, readFileSync, symlinkSync } from 'node:fs';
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
import { BundleBuildInfo } from '#framework/assets/BundleBuildInfo';
import { dataFolder } from '#server/dataFolder';
import { GameServer } from '#server/GameServer';
import { ControlEndpoint } from '#server/http/ControlEndpoint';
import { consoleLog, silentLog } from '#server/ServerLog';
import type { SaveParts } from '#server/save/saveParts';
import type { LiveEvent } from '#server/World';
import { checkServer } from './checkServer.mjs';
import { type BuildSettings, RECORD } from './content/catalogue';
import { contentOnDemand, finishContent, isContentComplete } from './contentOnDemand';
import { eventsBesideLeague } from './openEvents';
import { EVENT_OPTIONS, withEventOptions } from './players/eventOptions';
import { createPlayerSave, PLAYER_OPTIONS } from './players/playerOptions';
import { rebuildOnLoad } from './rebuildOnLoad';

/*
 * `npm run dev` runs the game, and updates the page when code or content changes. It has the same options as `npm
 * start`, such as `--level 8 --guides done`: `npm start -- --help` lists them.
 */

const ROOT = fileURLToPath(new URL('../', import.meta.url));
const CONTENT = join(ROOT, 'dist/content');

interface PageOptions {
  /** Port of the page, 0 for any free port. */
  readonly port?: number;
  /** Folder for accounts and saves, and for the page if it is built. */
  readonly data?: string;
  readonly quiet?: boolean;
  /** True if other devices in the network can open the page, for example phones. */
  readonly network?: boolean | undefined;
  readonly page?: keyof typeof PAGES;
}

export interface GameOptions extends PageOptions {
  /** Save with which new players start. */
  readonly played?: SaveParts | undefined;
  /** True if new players start with the opening story. */
  readonly story?: boolean | undefined;
  /**
   * True if the server accepts logins through channels without checking them. By default, only with a publisher's module,
   * which may simulate a channel.
   */
  readonly trustChannels?: boolean | undefined;
  /** Events that replace those of the event calendar. */
  readonly events?: readonly LiveEvent[] | undefined;
  /** Unix time in milliseconds at which the clocks of the server and the page start. The current time by default. */
  readonly start?: number | undefined;
}

/** Members that Vite's development server and its preview server have in common. */
interface PageServer {
  readonly resolvedUrls: { readonly local: string[]; readonly network: string[] } | null;
  close(): Promise<void>;
}

export interface RunningPage {
  readonly address: string;
  /** Folder with the page if it was built, and with the accounts and saves of the local game server. */
  readonly data: string;
  readonly page: PageServer;
  /** The local game server. undefined if the page uses another one. */
  readonly server?: GameServer;
  /** URL of the page that controls the local game server. Only this machine can open it. */
  readonly switches?: string;
  stop(): Promise<void>;
}

/** A page that uses the local game server. */
export interface RunningGame extends RunningPage {
  readonly server: GameServer;
  readonly switches: string;
}

/** Returns proxy options that forward the page's requests to the game server. So the page needs only one address. */
function toGameServer(port: number): Record<string, ProxyOptions> {
  const target = `http://localhost:${port}`;
  return {
    '/api': { target },
    '/matchmake': { target },
    // Sockets of the server rooms: "/<process>/<room>?sessionId=...".
    '^/[\\w-]+/[\\w-]+\\?.*sessionId=': { target, ws: true },
  };
}

/** Returns a logger that ignores errors of closed connections, because they occur whenever a player closes the page. */
function pageLog(isQuiet: boolean): Logger {
  const log = createLogger(isQuiet ? 'silent' : 'warn');
  const { error } = log;
  log.error = (message, options) => {
    const code = options?.error && 'code' in options.error ? options.error.code : undefined;
    if (code !== 'ECONNRESET' && code !== 'EPIPE') error(message, options);
  };
  return log;
}

/** Vite plugin: sets the clock of the page ahead by `clockOffset` milliseconds. */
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

/**
 * Returns a build record for the game server at `address`, with the paths of the addresses in content/build.json. Without
 * it, the game sends its requests to the server that it comes from. `changes` replaces values of the record.
 */
export function recordFor(address: string, changes: Partial<BundleBuildInfo> = {}): string {
  const settings = JSON.parse(readFileSync(join(ROOT, 'content/build.json'), 'utf8')) as BuildSettings;
  const atServer = (url: string) => new URL(new URL(url, address).pathname, address).href;
  const record = Object.assign(new BundleBuildInfo(readFileSync(join(CONTENT, 'assets', RECORD), 'utf8')), {
    baseUrl: atServer(settings.baseUrl),
    socketUrl: atServer(settings.socketUrl).replace('http', 'ws'),
    ...changes,
  });
  return `${record}`;
}

/** Vite plugin: the page uses another build record. */
const useRecord = (record: string): Plugin => ({
  name: 'own-build-record',
  transformIndexHtml() {
    const children = `pageStart.files.texts['${RECORD}'] = ${JSON.stringify(record)};`;
    return [{ tag: 'script', children, injectTo: 'body' }];
  },
});

/** Builds the page as players get it, but with the object `game` in the console. Returns the options of the build. */
async function buildPage(viteOptions: InlineConfig, data: string, emptyOutDir = true) {
  const output = { outDir: resolve(data, 'page'), emptyOutDir };
  await build({
    ...viteOptions,
    mode: 'test',
    logLevel: 'error',
    customLogger: createLogger('error'),
    build: output,
  });
  return output;
}

/** Vite plugin: the page requests the files of the folder "resources" from `address`, as after a build for an app. */
const loadResourcesFrom = (address: string): Plugin => ({
  name: 'own-resource-address',
  transformIndexHtml: { order: 'post', handler: (html) => html.replace(/([`"'])resources\//g, `$1${address}/`) },
});

/** Returns the build record for apps that use the servers of the game. */
export const appRecord = ({ address, server }: RunningGame): string =>
  recordFor(`http://${server.address}`, { resBaseUrl: new URL('resources', address).href });

/** Builds the page for an app, which loads everything else from the servers of `game`. Returns the folder of the page. */
export async function buildAppPage(game: RunningGame, data: string): Promise<string> {
  const resources = new URL('resources', game.address).href;
  const { outDir } = await buildPage(
    {
      root: ROOT,
      define: { 'import.meta.env.SERVER_SWITCHES': JSON.stringify(game.switches) },
      plugins: [useRecord(appRecord(game)), loadResourcesFrom(resources)],
    },
    data,
  );
  return outDir;
}

type Open = (viteOptions: InlineConfig, serverOptions: CommonServerOptions, data: string) => Promise<PageServer>;

const PAGES = {
  /** Builds the page and serves it. */
  async built(viteOptions, serverOptions, data) {
    const output = await buildPage(viteOptions, data);
    return preview({ ...viteOptions, build: output, preview: serverOptions });
  },
  /** Like `built`, but builds the page again if the code or content has changed when a browser loads it. */
  async rebuilt(viteOptions, serverOptions, data) {
    const output = await buildPage(viteOptions, data);
    // Pages that are still open need the old files.
    const rebuild = rebuildOnLoad(() => buildPage(viteOptions, data, false));
    const plugins = [...(viteOptions.plugins ?? []), rebuild];
    return preview({ ...viteOptions, plugins, build: output, preview: serverOptions });
  },
  /** Serves the page in the folder "page" of `data`, which another call has built. */
  async prebuilt(viteOptions, serverOptions, data) {
    return preview({ ...viteOptions, build: { outDir: resolve(data, 'page') }, preview: serverOptions });
  },
  /** Serves only the content, for mini games that have their own script. */
  async content(viteOptions, serverOptions, data) {
    const outDir = resolve(data, 'page');
    mkdirSync(outDir, { recursive: true });
    for (const name of readdirSync(CONTENT)) symlinkSync(join(CONTENT, name), join(outDir, name));
    return preview({ ...viteOptions, build: { outDir }, preview: serverOptions });
  },
  /** Serves the source files, so scripts can import each of them. The page does not reload when a file changes. */
  async source(viteOptions, serverOptions) {
    const page = await createServer({ ...viteOptions, server: { ...serverOptions, hmr: false, watch: null } });
    return page.listen();
  },
  /** Serves the source files, and updates the page when code or content changes. */
  async live(viteOptions, serverOptions) {
    const { liveContent } = await import('./content/liveContent');
    const plugins = [...(viteOptions.plugins ?? []), liveContent()];
    const page = await createServer({ ...viteOptions, plugins, server: serverOptions });
    return page.listen();
  },
} satisfies Record<string, Open>;

/** Port of pages that use the local game server. */
const PORT = 5173;
/** Another port than `PORT`, so that the browser stores the accounts of the two servers separately. */
const OWN_SERVER_PORT = 5190;

async function openPage(
  { port = PORT, quiet = false, network = false, page: kind = 'source' }: PageOptions,
  data: string,
  viteOptions: InlineConfig,
  proxy: Record<string, ProxyOptions> = {},
): Promise<RunningPage> {
  const page = await PAGES[kind](
    { ...viteOptions, root: ROOT, customLogger: pageLog(quiet) },
    { port, host: network, proxy },
    data,
  );
  const address = page.resolvedUrls?.local[0] ?? `http://localhost:${port}/`;
  return { page, address, data, stop: () => page.close() };
}

/** Starts only the page, for a game server that already runs at `server`, such as "http://localhost:3000". */
export function startPage(server: string, options: PageOptions = {}): Promise<RunningPage> {
  const data = options.data ?? mkdtempSync(join(tmpdir(), 'kiosk-'));
  const plugins = [contentOnDemand(), useRecord(recordFor(server))];
  return openPage({ port: OWN_SERVER_PORT, ...options }, data, { plugins });
}

/** Starts the local game server, and the page that uses it. */
export async function startGame(options: GameOptions = {}): Promise<RunningGame> {
  const { data = dataFolder(), quiet = false, played, story = false } = options;
  const log = quiet ? silentLog : consoleLog;
  const clockOffset = options.start === undefined ? 0 : options.start - Date.now();
  const server = new GameServer({
    dataFolder: data,
    log,
    now: () => Date.now() + clockOffset,
    playMoney: true,
    watchedStory: !story,
    trustChannels: options.trustChannels ?? process.env.PUBLISHER !== undefined,
    ...(played && { played }),
  });
  await server.start();
  // The data folder may contain the events of an earlier start.
  server.controls.setEvents(options.events);
  const controls = new ControlEndpoint(server);
  const switches = await controls.start();
  const viteOptions = {
    // `game.clock.forward` uses this URL to move the server's clock, too.
    define: { 'import.meta.env.SERVER_SWITCHES': JSON.stringify(switches) },
    plugins: [contentOnDemand(), clockOffset ? moveDeviceClock(clockOffset) : undefined],
  };
  const proxy = toGameServer(Number(server.address.split(':').at(-1)));
  const { address, page } = await openPage(options, data, viteOptions, proxy);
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
      server: { type: 'string' },
    },
  });
  await checkServer(values);
  const pageOptions = { page: values.live ? 'live' : 'rebuilt', network: values.phone } as const;
  const played = await createPlayerSave(values);
  const game = values.server
    ? await startPage(values.server, pageOptions)
    : await startGame({
        ...pageOptions,
        events: eventsBesideLeague(values.event),
        story: true,
        // A game with a prepared save uses a free port and a new data folder. So the browser starts a new player with
        // this save, and the player at the usual address stays unchanged.
        ...(played && { played, port: 0, data: mkdtempSync(join(tmpdir(), 'kiosk-')) }),
      });
  const server = game.switches ? `controls of the server: ${game.switches}` : `game server: ${values.server}`;
  console.log(`\nPlay at ${withEventOptions(game.address, values)} (${server})`);
  console.log('All purchases use play money.');
  for (const each of game.page.resolvedUrls?.network ?? []) console.log(`On a phone in the same network: ${each}`);
  if (!values.live && !isContentComplete()) {
    console.log(
      '\nYou can start to play. The pictures and sounds of later windows are still being built, so some windows may open slowly.',
    );
    await finishContent();
    console.log('All pictures and sounds are ready.');
  }
}
