import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach } from 'vitest';
import { randomFrom } from '#content/rivals';
import { connectPorts, ports } from '#framework/host/ports';
import type { NcUserSaveData } from '#schema/pb';
import { GameServer } from '../GameServer';
import { TestPlayer, uploadOf } from './TestPlayer';

export interface TimedServer {
  readonly server: GameServer;
  /** Unix time in seconds. It only changes when the test sets it. */
  now: number;
  createPlayer(): Promise<TestPlayer>;
  /** Ends the player's session and logs in again. */
  logInAgain(player: TestPlayer): Promise<TestPlayer>;
  /** Creates an upload with a higher version than all before it. */
  save(data: Parameters<typeof uploadOf>[1]): NcUserSaveData;
}

/** Starts a server for each test, with a clock that the test sets by hand and random numbers with a fixed seed. */
export function startTimedServer(begin: number, prepare?: (server: GameServer) => void): TimedServer {
  let folder: string;
  let server: GameServer;
  let version: number;
  let uid: number;
  const game: TimedServer = {
    get server() {
      return server;
    },
    now: begin,
    createPlayer: () => new TestPlayer(server.address).join(),
    async logInAgain({ uid, token }) {
      await server.controls.endSession(uid);
      return Object.assign(new TestPlayer(server.address), { uid, token }).join();
    },
    save: (data) => uploadOf(++version, data),
  };

  beforeEach(async () => {
    folder = mkdtempSync(join(tmpdir(), 'game-server-'));
    game.now = begin;
    [version, uid] = [0, 100_000_000];
    server = new GameServer({
      dataFolder: folder,
      now: () => game.now * 1000,
      random: randomFrom('server'),
      newUid: () => ++uid,
    });
    connectPorts({ clock: { ...ports.clock, now: () => server.world.clock.now() * 1000 } });
    await server.start();
    prepare?.(server);
  });

  afterEach(async () => {
    await server.stop();
    rmSync(folder, { recursive: true });
  });
  return game;
}
