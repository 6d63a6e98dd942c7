import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { ResourceType } from '#framework/constants/ResourceDefine';
import type { RoomLink } from '#net/ports';
import { EnNoticeType } from '#schema/pb';
import { SaveChange } from '#server/save/SaveChange';
import { offline } from '#server/scenarios/offline';
import { createPlayerSave } from '../players/playerOptions';
import { GameEnvironment } from './GameEnvironment';

const { Coin } = ResourceType;
const ANNOUNCEMENT = {
  id: 'n1',
  title: 'News',
  content: 'New rooms',
  rewards: '',
  style: 0,
  state: 0,
  noticeType: EnNoticeType.NOTICE_LOADING_GAME,
  bgImg: '',
};

/**
 * Cuts the connection once, at the moment with the number `at`. There is a moment after each message, and one directly
 * before each message from the server, which is then lost.
 */
class ConnectionCut {
  hasHappened = false;
  private moments = 0;

  constructor(
    private readonly at: number,
    private readonly cut: () => void,
  ) {}

  readonly watch = (room: RoomLink): RoomLink => {
    const [listen, send] = [room.onMessage.bind(room), room.sendBytes.bind(room)];
    room.onMessage = (receive) =>
      listen((type, data) => {
        if (this.happensNow()) return;
        receive(type, data);
        this.happensNow();
      });
    room.sendBytes = (type, data) => {
      send(type, data);
      this.happensNow();
    };
    return room;
  };

  private happensNow(): boolean {
    this.moments++;
    if (this.moments !== this.at) return false;
    this.hasHappened = true;
    this.cut();
    return true;
  }
}

/** Loads all modules again, as a new browser page would. */
async function loadPage(environment: GameEnvironment) {
  vi.resetModules();
  const { HeadlessGame } = await import('./HeadlessGame');
  const { CLICK } = await import('#engine/components/Button');
  const { engine } = await import('#engine/Engine');
  const { GetType } = await import('#data/enums/GetType');
  const { PlayerManager } = await import('#data/PlayerManager');
  const { serverLink } = await import('#data/sync/serverLink');
  const { registerClass } = await import('#framework/classes/registry');
  const { services } = await import('#net/ports');
  const { Socket } = await import('#net/Socket');
  const game = new HeadlessGame(environment);
  return { CLICK, engine, game, GetType, PlayerManager, registerClass, serverLink, services, Socket };
}

/**
 * Opens the game, and cuts the connection at one moment. If the player is already logged in then, the worst case
 * follows: an announcement and the real-name check stay open until the game has connected again and requests the server
 * save, which arrives only after the game has continued.
 */
async function openWithCut(environment: GameEnvironment, moment: number) {
  const page = await loadPage(environment);
  const { CLICK, engine, game, PlayerManager, registerClass, serverLink, Socket } = page;
  const { accounts, controls } = environment.server;
  const cut = new ConnectionCut(moment, () => {
    game.hasConnectionFailures = true;
    for (const { uid } of accounts.all()) controls.cutConnection(uid);
  });
  game.wrapRoom = cut.watch;

  let isConnectedAgain = false;
  const { fetchSave } = serverLink;
  vi.spyOn(serverLink, 'fetchSave').mockImplementation(async () => {
    isConnectedAgain = cut.hasHappened;
    game.hasConnectionFailures = false;
    const save = await fetchSave();
    if (!Socket.isLoggingIn) await vi.waitUntil(() => PlayerManager.instance, { timeout: 20_000, interval: 1 });
    return save;
  });

  let acceptName = () => {};
  class SlowNameCheck {
    onInit(): void {}
    onEnterGame(): void {}
    setUserId(_uid: string, answer: (isAccepted: boolean) => void): void {
      acceptName = () => answer(true);
    }
  }
  registerClass('AntiAddictionBridge')(SlowNameCheck);

  await game.open(() => {
    if (cut.hasHappened && !isConnectedAgain) return undefined;
    engine.root.find('login_notice_view')?.find('close_btn')?.emit(CLICK);
    acceptName();
    return undefined;
  });
  return { ...page, hasCut: cut.hasHappened };
}

/** Returns the coins in the game and in the server save. */
function readCoins({ server }: GameEnvironment, { uid, save }: Awaited<ReturnType<typeof loadPage>>['game']) {
  const account = server.accounts.find(uid) ?? expect.fail('The account is missing.');
  const { resMap } = new SaveChange(account.save.parts).resources;
  return {
    game: save.resData.getResourceByType(Coin),
    server: resMap.find(({ type }) => type === Coin)?.value ?? 0,
  };
}

test('keeps what was played offline if the connection is lost once at any moment of the next start', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'lost-connection-'));
  const played = await createPlayerSave({ level: '14', guides: 'done' });
  const environment = new GameEnvironment(folder, { played });
  const { controls } = environment.server;
  await environment.server.start();
  controls.setNotices([ANNOUNCEMENT]);
  const losses: object[] = [];
  let coins = 0;
  try {
    // The first start creates the account. The last one has ended before the moment of its cut.
    for (let moment = 0, hasCut = true; hasCut || moment === 1; moment++) {
      const page = await openWithCut(environment, moment);
      const { game, GetType, PlayerManager, services } = page;
      hasCut = page.hasCut;
      expect(await game.reconnects(), `moment ${moment}`).toBe(true);
      await game.upload();
      const found = readCoins(environment, game);
      if (found.game !== coins || found.server !== coins) losses.push({ moment, coins, found });

      services.createRoomClient = offline;
      controls.cutConnection(game.uid);
      game.save.resData.addResource(Coin, 1, GetType.Task);
      PlayerManager.forceSync();
      coins = found.game + 1;
      game.endAbruptly();
    }
  } finally {
    await environment.server.stop();
    rmSync(folder, { recursive: true });
  }
  expect(losses).toEqual([]);
});
