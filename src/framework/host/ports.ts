import type { Host, KeyValueStore, WallClock } from '#engine/Host';
import type { FileOperation } from '../assets/FileOperation';

export type LogLevel = 'debug' | 'info' | 'warn' | 'error';

export type HttpHeaders = Readonly<Record<string, string>>;

export interface HttpReply {
  readonly status: number;
  readonly bytes: Uint8Array;
}

/** `reply` rejects if there is no response. Call `abort` to stop waiting. */
export interface HttpTransport {
  /** Posts `body`. It is a form, unless `headers` contain another "content-type". */
  post(url: string, body: string, headers?: HttpHeaders): { readonly reply: Promise<HttpReply>; abort(): void };
}

export interface RuntimeInfo {
  /** Name of the runtime in `SysPlatform`, such as "WECHAT_GAME". */
  readonly platform: string;
  readonly isNative: boolean;
  readonly isMiniGame: boolean;
}

/**
 * Downloaded files that are stored on the device. In `files()`, `bundle` is the name and the version of the bundle to
 * which a file belongs, as "<name>_<version>".
 */
export interface DownloadCache {
  files(): readonly { readonly path: string; readonly bundle: string | undefined }[];
  remove(path: string): void;
  makeFolder?(bundle: string): void;
  /** Updates `files()`. Needed after a login on Huawei, because other files are stored there than before it. */
  openFolder?(): void;
  clear?(): void;
  /** Deletes about a third of the files: those that were not used for the longest time. */
  clearLeastUsed?(): void;
  /** Called when there was no free space for a download. */
  onFull?: (() => void) | undefined;
}

/** Functions and data that the framework needs from the host. */
export interface Ports {
  store: KeyValueStore;
  clock: WallClock;
  log: (level: LogLevel, ...words: unknown[]) => void;
  /** Loads the text file at a URL. Rejects if the file cannot be loaded. */
  text: (url: string) => Promise<string>;
  /** Folder with the files of this build, as a path or URL, such as "assets/". */
  packageRoot: string;
  /**
   * Text files that came together with the code, by name. They replace the files in `packageRoot`, because a server may
   * have those of another version.
   */
  deliveredTexts: Readonly<Record<string, string>>;
  runtime: RuntimeInfo;
  http: HttpTransport | undefined;
  /** File access of the host. If it is undefined, `PageFileOperation` is used. */
  files: FileOperation | undefined;
  /** The stored files of downloaded bundles. undefined in a browser, which manages its cache itself. */
  downloads: DownloadCache | undefined;
  /** Base URL for functions that only testers use, such as deleting an account. undefined for players. */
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
  deliveredTexts: {},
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

/** Connects the framework with the host of the engine. The ports in `more` replace those of the host. */
export function connectHost(host: Host, more: Partial<Ports> = {}): void {
  const { store, clock, assets } = host;
  const files = assets && { text: (url: string) => assets.text(url), packageRoot: assets.root };
  connectPorts({ store, clock, log: (level, ...words) => host.log(level, ...words), ...files, ...more });
}

/** Restores the default ports for the next test. */
export function resetPorts(): void {
  connectPorts(createDefaultPorts());
}
