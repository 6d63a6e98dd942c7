import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach } from 'vitest';
import { MemoryStore } from '#hosts/headless/HeadlessHost';
import { readConfig } from '#tools/schema/packConfig';
import { GameServer, type GameServerOptions } from '../GameServer';
import { answerStrictly } from '../testing/answerStrictly';
import { GamePage, type GameRuntime, LOSS_DETECTION_MS } from './GamePage';

export const tables = readConfig(['content/tables']);

/** The game's clock runs faster than real time by this factor. */
const SPEED = 10;

export interface FreshServer {
  readonly server: GameServer;
  /**
   * Opens a page. By default, all pages share the storage of one browser. Pass another store for another player.
   * `machine` replaces the browser by a mini game or an app.
   */
  openPage(browser?: MemoryStore, machine?: GameRuntime): Promise<GamePage>;
}

/** Starts a server for each test, with play money and an empty browser storage. Closes all pages after the test. */
export function freshServer(
  prepare?: (server: GameServer) => void,
  options: Partial<GameServerOptions> = {},
): FreshServer {
  let current: { readonly folder: string; readonly server: GameServer; readonly store: MemoryStore; pages: GamePage[] };

  beforeEach(async () => {
    const folder = mkdtempSync(join(tmpdir(), 'game-server-'));
    const lossDetectionMs = LOSS_DETECTION_MS / SPEED;
    const server = new GameServer({
      dataFolder: folder,
      playMoney: true,
      lossDetectionMs,
      adaptHandler: answerStrictly,
      ...options,
    });
    current = { folder, server, store: new MemoryStore(), pages: [] };
    prepare?.(server);
    await server.start();
  });

  afterEach(async () => {
    for (const page of current.pages) page.crash();
    await current.server.stop();
    rmSync(current.folder, { recursive: true });
  });

  return {
    get server() {
      return current.server;
    },
    async openPage(store = current.store, machine) {
      const page = await GamePage.open({ address: current.server.address, store, speed: SPEED, tables, machine });
      current.pages.push(page);
      return page;
    },
  };
}
