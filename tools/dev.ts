import { resolve } from 'node:path';
import { fileURLToPath } from 'node:url';
import { createServer, type ProxyOptions, type ViteDevServer } from 'vite';
import { GameServer } from '#server/GameServer';
import { ControlEndpoint } from '#server/http/ControlEndpoint';
import { consoleLog, silentLog } from '#server/ServerLog';

const ROOT = fileURLToPath(new URL('../', import.meta.url));
const DATA = resolve(ROOT, '.server-data');

export interface PlayOptions {
  /** 0 takes any free port. */
  readonly port?: number;
  /** Accounts and saves live here. */
  readonly data?: string;
  readonly quiet?: boolean;
  /** Builds changed content while the page is open, and shows it. */
  readonly live?: boolean;
}

export interface Play {
  readonly address: string;
  readonly server: GameServer;
  /** The page with the server's switches, for this machine alone. */
  readonly switches: string;
  readonly page: ViteDevServer;
  stop(): Promise<void>;
}

/** What the page asks of the game server goes through the page's own address, so that one address is enough. */
export function toGameServer(port: number): Record<string, ProxyOptions> {
  const target = `http://localhost:${port}`;
  return {
    '/api': { target },
    '/matchmake': { target },
    // The rooms' sockets: "/<process>/<room>?sessionId=...".
    '^/[\\w-]+/[\\w-]+\\?.*sessionId=': { target, ws: true },
  };
}

/** Starts the local game server and the page that plays on it. */
export async function play({ port = 5173, data = DATA, quiet = false, live = false }: PlayOptions = {}): Promise<Play> {
  const server = new GameServer({ dataFolder: data, log: quiet ? silentLog : consoleLog });
  await server.start();
  const controls = new ControlEndpoint(server);
  const switches = `http://127.0.0.1:${await controls.start()}`;
  const plugins = live ? [(await import('./content/liveContent')).liveContent()] : [];
  const page = await createServer({
    root: ROOT,
    // For `game.clock.forward`, which takes the server's time along.
    define: { 'import.meta.env.SERVER_SWITCHES': JSON.stringify(switches) },
    plugins,
    logLevel: quiet ? 'error' : 'warn',
    server: {
      port,
      host: true,
      proxy: toGameServer(Number(server.address.split(':').at(-1))),
      // A play by script must not start anew because someone saved a file.
      ...(quiet && { hmr: false, watch: null }),
    },
  });
  await page.listen();
  const address = page.resolvedUrls?.local[0] ?? `http://localhost:${port}/`;
  return {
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
  const { address, page, switches } = await play({ live: true });
  console.log(`\nPlay at ${address} (the server's switches: ${switches})`);
  for (const each of page.resolvedUrls?.network ?? []) console.log(`On a phone in the same network: ${each}`);
}
