import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach } from 'vitest';
import { randomFrom } from '#content/rivals';
import { connectPorts, ports } from '#framework/ports';
import type { NcUserSaveData } from '#schema/pb';
import { GameServer } from '../GameServer';
import { TestPlayer, uploadOf } from './TestPlayer';

export interface ServerInTime {
  readonly server: GameServer;
  /** Seconds; it stands still until the test moves it. */
  now: number;
  newcomer(): Promise<TestPlayer>;
  /** The player closes the game and comes again. */
  back(player: TestPlayer): Promise<TestPlayer>;
  /** A later save than all before it. */
  save(data: Parameters<typeof uploadOf>[1]): NcUserSaveData;
}

/** Gives each test of a file a server whose clock it moves by hand, for what takes days. Nothing in it hangs on chance. */
export function serverInTime(begin: number, prepare?: (server: GameServer) => void): ServerInTime {
  let folder: string;
  let server: GameServer;
  let version: number;
  let uid: number;
  const game: ServerInTime = {
    get server() {
      return server;
    },
    now: begin,
    newcomer: () => new TestPlayer(server.address).join(),
    async back({ uid, token }) {
      await server.controls.forgetRoom(uid);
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
