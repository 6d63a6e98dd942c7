import type { Host, KeyValueStore, WallClock } from '#engine/Host';
import type { FileOperation } from './assets/FileOperation';

export type LogLevel = 'debug' | 'info' | 'warn' | 'error';

/** The response to a posted form. */
export interface HttpReply {
  readonly status: number;
  readonly bytes: Uint8Array;
}

/** Posts forms. `reply` rejects if there is no response. Call `abort` to stop waiting. */
export interface HttpTransport {
  post(url: string, form: string): { readonly reply: Promise<HttpReply>; abort(): void };
}

/** The kind of host on which the game runs. */
export interface RuntimeInfo {
  /** Name of a `SysPlatform`. */
  readonly platform: string;
  readonly isNative: boolean;
  readonly isMiniGame: boolean;
}

/** Files that were downloaded for the game. `bundle` is "<name>_<version>" of the file's bundle. */
export interface DownloadCache {
  files(): readonly { readonly path: string; readonly bundle: string | undefined }[];
  remove(path: string): void;
  makeFolder?(bundle: string): void;
  clear?(): void;
  /** Deletes about a third of the files. */
  clearLeastUsed?(): void;
  /** Called when there was no free space for a download. */
  onFull?: (() => void) | undefined;
}

/** Functions and data that the framework needs from the host. */
export interface Ports {
  store: KeyValueStore;
  clock: WallClock;
  log: (level: LogLevel, ...words: unknown[]) => void;
  /** Loads a text from a URL. Rejects if there is none. */
  text: (url: string) => Promise<string>;
  /** Start of the URLs or paths of the files that belong to the build, such as "assets/". */
  packageRoot: string;
  runtime: RuntimeInfo;
  http: HttpTransport | undefined;
  /** File access of the host. If it is undefined, `PageFileOperation` is used. */
  files: FileOperation | undefined;
  /** The stored files of downloaded bundles. undefined in a browser, which manages its cache itself. */
  downloads: DownloadCache | undefined;
  /** URL of the test server's functions for testers. undefined for players. */
  testServer: string | undefined;
}

/** Global functions that browsers and Node have in common. */
const scriptGlobals = globalThis as unknown as {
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
    const timer = scriptGlobals.setTimeout(run, milliseconds);
    return () => scriptGlobals.clearTimeout(timer);
  },
};

/** Ports for code without a host: texts are kept in memory, and there is no connection to a server. */
const createDefaultPorts = (): Ports => ({
  store: memoryStore(),
  clock: systemClock,
  log: (level, ...words) => scriptGlobals.console[level](...words),
  text: (url) => Promise.reject(new Error(`"${url}" cannot be loaded, because no host is connected.`)),
  packageRoot: 'assets/',
  runtime: { platform: 'UNKNOWN', isNative: false, isMiniGame: false },
  http: undefined,
  files: undefined,
  downloads: undefined,
  testServer: undefined,
});

export const ports: Ports = createDefaultPorts();

/** Replaces the given ports and keeps the others. */
export function connectPorts(given: Partial<Ports>): void {
  Object.assign(ports, given);
}

/** Uses the ports of the engine's host, and those in `more`. */
export function connectHost(host: Host, more: Partial<Ports> = {}): void {
  const { store, clock, assets } = host;
  const files = assets && { text: (url: string) => assets.text(url), packageRoot: assets.root };
  connectPorts({ store, clock, log: (level, ...words) => host.log(level, ...words), ...files, ...more });
}

/** Restores the default ports for the next test. */
export function resetPorts(): void {
  connectPorts(createDefaultPorts());
}
