import { existsSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import type { KeyValueStore, WallClock } from '#engine/Host';
import { HandClock, MemoryStore } from '#hosts/headless/HeadlessHost';
import { GameServer, type GameServerOptions } from '#server/GameServer';

const CONTENT = fileURLToPath(new URL('../../dist/content', import.meta.url));

// The server's library would measure the machine, and draw a number each second: no evening would be like another.
Reflect.set(globalThis, Symbol.for('@pm2/io'), { metric: () => {} });

/** What outlives a page: the time, the browser's storage, the game server and the game's files. */
export class GameEnvironment {
  readonly clock: HandClock;
  /** Of the device that is in use. */
  store = new MemoryStore();
  readonly server: GameServer;
  private readonly fileCache = new Map<string, Uint8Array>();

  constructor(
    readonly dataFolder: string,
    {
      start,
      ...options
    }: Pick<GameServerOptions, 'played' | 'playMoney' | 'watchedStory'> & { readonly start?: number } = {},
  ) {
    if (!existsSync(CONTENT)) throw new Error('There is no content yet: run "npm run content" first.');
    this.clock = new HandClock(start);
    this.server = new GameServer({ ...options, dataFolder, now: () => this.clock.now() });
  }

  /** Bundles that came with the game lie beside the page, the others at their address. */
  readonly read = (url: string): Uint8Array => {
    const path = url.replace(/\?.*/, '');
    const known = this.fileCache.get(path);
    if (known) return known;
    const file = readFileSync(join(CONTENT, /^\/?resources\//.test(path) ? path : join('assets', path)));
    this.fileCache.set(path, file);
    return file;
  };
}

/** The clock and the storage as one page has them: when it is closed, nothing of it happens any more. */
export class PageLifetime {
  isOver = false;
  private readonly cancels = new Set<() => void>();

  constructor(private readonly environment: GameEnvironment) {}

  readonly clock: WallClock = {
    now: () => this.environment.clock.now(),
    after: (milliseconds, run) => {
      const cancel = this.environment.clock.after(milliseconds, () => {
        this.cancels.delete(cancel);
        run();
      });
      this.cancels.add(cancel);
      return cancel;
    },
  };

  end(): void {
    this.isOver = true;
    for (const cancel of this.cancels) cancel();
  }

  get store(): KeyValueStore {
    const { store } = this.environment;
    return {
      get: (key) => store.get(key),
      set: (key, value) => this.isOver || store.set(key, value),
      remove: (key) => this.isOver || store.remove(key),
      clear: () => this.isOver || store.clear(),
    };
  }
}
