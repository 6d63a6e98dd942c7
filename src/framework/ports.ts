import type { Host, KeyValueStore, WallClock } from '#engine/Host';

export type LogLevel = 'debug' | 'info' | 'warn' | 'error';

export interface HttpRequest {
  readonly url: string;
  readonly method?: 'GET' | 'POST';
  readonly headers?: Readonly<Record<string, string>>;
  readonly body?: string;
  /** Milliseconds; a late answer counts as none. */
  readonly timeout?: number;
  /** Past every cache on the way. */
  readonly fresh?: boolean;
}

export interface HttpReply {
  readonly status: number;
  readonly text: string;
}

/** Resolves with whatever the server answered, an error status too; rejects when there is no answer. */
export type Http = (request: HttpRequest) => Promise<HttpReply>;

/** What kind of machine the game runs on. */
export interface RuntimeInfo {
  /** The name of a `SysPlatform`. */
  readonly platform: string;
  readonly isNative: boolean;
  readonly isMiniGame: boolean;
}

/** All that the core of the framework wants from outside; it runs without a scene. */
export interface Ports {
  store: KeyValueStore;
  clock: WallClock;
  log: (level: LogLevel, ...words: unknown[]) => void;
  http: Http;
  runtime: RuntimeInfo;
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
  http: ({ url }) => Promise.reject(new Error(`No host is connected to fetch ${url} with.`)),
  runtime: { platform: 'UNKNOWN', isNative: false, isMiniGame: false },
});

export const ports: Ports = unconnected();

/** Takes over what is given and leaves the rest; boot and tests call it. */
export function connectPorts(given: Partial<Ports>): void {
  Object.assign(ports, given);
}

export function connectHost(host: Host, more: Partial<Ports> = {}): void {
  connectPorts({ store: host.store, clock: host.clock, log: (level, ...words) => host.log(level, ...words), ...more });
}

/** Back to the beginning, for the next test. */
export function resetPorts(): void {
  connectPorts(unconnected());
}
