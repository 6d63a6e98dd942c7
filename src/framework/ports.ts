import type { Host, KeyValueStore, WallClock } from '#engine/Host';
import type { FileOperation } from './assets/FileOperation';

export type LogLevel = 'debug' | 'info' | 'warn' | 'error';

/** The answer to a form post, its body as it came. */
export interface HttpReply {
  readonly status: number;
  readonly bytes: Uint8Array;
}

/** Posts forms. `reply` rejects when nothing came back; who posts watches the time and aborts. */
export interface HttpTransport {
  post(url: string, form: string): { readonly reply: Promise<HttpReply>; abort(): void };
}

/** What kind of machine the game runs on. */
export interface RuntimeInfo {
  /** The name of a `SysPlatform`. */
  readonly platform: string;
  readonly isNative: boolean;
  readonly isMiniGame: boolean;
}

/** Files that the machine has downloaded for the game, each with the "<name>_<version>" of its bundle. */
export interface DownloadCache {
  files(): readonly { readonly path: string; readonly bundle: string | undefined }[];
  remove(path: string): void;
  makeFolder?(bundle: string): void;
  clear?(): void;
  /** About a third of all. */
  clearLeastUsed?(): void;
  /** There was no room for a download. */
  onFull?: (() => void) | undefined;
}

/** All that the core of the framework wants from outside; it runs without a scene. */
export interface Ports {
  store: KeyValueStore;
  clock: WallClock;
  log: (level: LogLevel, ...words: unknown[]) => void;
  /** The text at an address; rejects when there is none. */
  text: (url: string) => Promise<string>;
  /** Where the files lie that came with the game, with a "/" at its end. */
  packageRoot: string;
  runtime: RuntimeInfo;
  http: HttpTransport | undefined;
  /** The files of a native app or a mini-game; a page has none. */
  files: FileOperation | undefined;
  /** Where downloaded bundles are kept; a browser keeps them itself. */
  downloads: DownloadCache | undefined;
  /** Where testers reach the switches of their own server. */
  testServer: string | undefined;
}

/** What every script machine has, a browser and Node alike. */
const machine = globalThis as unknown as {
  readonly console: Record<LogLevel, (...words: unknown[]) => void>;
  setTimeout(run: () => void, milliseconds: number): unknown;
  clearTimeout(timer: unknown): void;
};

function memoryStore(): KeyValueStore {
  const texts = new Map<string, string>();
  return {
    get: (key) => texts.get(key),
    set: (key, value) => void texts.set(key, value),
    remove: (key) => void texts.delete(key),
    clear: () => texts.clear(),
  };
}

const systemClock: WallClock = {
  now: () => Date.now(),
  after(milliseconds, run) {
    const timer = machine.setTimeout(run, milliseconds);
    return () => machine.clearTimeout(timer);
  },
};

/** Until a host is connected, texts live in memory only and there is no way to a server. */
const unconnected = (): Ports => ({
  store: memoryStore(),
  clock: systemClock,
  log: (level, ...words) => machine.console[level](...words),
  text: (url) => Promise.reject(new Error(`No host is connected to fetch "${url}" with.`)),
  packageRoot: 'assets/',
  runtime: { platform: 'UNKNOWN', isNative: false, isMiniGame: false },
  http: undefined,
  files: undefined,
  downloads: undefined,
  testServer: undefined,
});

export const ports: Ports = unconnected();

/** Takes over what is given and leaves the rest; boot and tests call it. */
export function connectPorts(given: Partial<Ports>): void {
  Object.assign(ports, given);
}

/** The ports that the engine's host has as well; the rest comes beside it. */
export function connectHost(host: Host, more: Partial<Ports> = {}): void {
  const { store, clock, assets } = host;
  const files = assets && { text: (url: string) => assets.text(url), packageRoot: assets.root };
  connectPorts({ store, clock, log: (level, ...words) => host.log(level, ...words), ...files, ...more });
}

/** Back to the beginning, for the next test. */
export function resetPorts(): void {
  connectPorts(unconnected());
}
