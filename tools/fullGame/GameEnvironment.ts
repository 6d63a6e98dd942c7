import { existsSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import type { KeyValueStore, WallClock } from '#engine/Host';
import { ManualClock, MemoryStore } from '#hosts/headless/HeadlessHost';
import { GameServer, type GameServerOptions } from '#server/GameServer';
import { answerStrictly } from '#server/testing/answerStrictly';

const CONTENT = fileURLToPath(new URL('../../dist/content', import.meta.url));

/** Short, because game time passes much faster than real time. */
const LOSS_DETECTION_MS = 600;

/**
 * Everything that is kept when a page is closed: the time, the browser's storage, the game server, and the files of the
 * game.
 */
export class GameEnvironment {
  readonly clock: ManualClock;
  /** Storage of the device on which the game is open. */
  store = new MemoryStore();
  readonly server: GameServer;
  private readonly fileCache = new Map<string, Uint8Array>();

  constructor(
    readonly dataFolder: string,
    {
      start,
      ...options
    }: Pick<GameServerOptions, 'played' | 'playMoney' | 'watchedStory' | 'lossDetectionMs' | 'random' | 'newUid'> & {
      readonly start?: number;
    } = {},
  ) {
    if (!existsSync(CONTENT)) throw new Error('There is no content yet: run "npm run content" first.');
    this.clock = new ManualClock(start);
    this.server = new GameServer({
      lossDetectionMs: LOSS_DETECTION_MS,
      adaptHandler: answerStrictly,
      ...options,
      trustChannels: true,
      dataFolder,
      now: () => this.clock.now(),
    });
  }

  /** Reads a file of the game by its URL. In dist/content, URLs without "resources/" belong to the folder "assets". */
  readonly read = (url: string): Uint8Array => {
    const path = url.replace(/\?.*/, '');
    const known = this.fileCache.get(path);
    if (known) return known;
    const file = readFileSync(join(CONTENT, /^\/?resources\//.test(path) ? path : join('assets', path)));
    this.fileCache.set(path, file);
    return file;
  };
}

/** Clock and storage of one page. `end` cancels the page's timers. Later changes are not stored. */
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
