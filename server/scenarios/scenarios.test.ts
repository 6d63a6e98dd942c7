import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { GetType } from '#data/GetType';
import { GameSynchronizeKey } from '#framework/GameConst';
import { ResourceType } from '#framework/ResourceDefine';
import { MemoryStore } from '#hosts/headless/HeadlessHost';
import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import { EnMid, NcReceiveActivityRankRewardSchema, NsReceiveActivityRankRewardSchema } from '#schema/pb';
import { GameServer } from '../GameServer';
import { splitSave } from '../save/saveParts';
import { GamePage } from './GamePage';

const { Coin, Diamond, Power } = ResourceType;
const SAVE = GameSynchronizeKey.UserDataKey;
/** Waits of the game pass so much faster than in a player's hands. */
const SPEED = 10;

let folder: string;
let server: GameServer;
let pages: GamePage[];
let store: MemoryStore;

beforeEach(async () => {
  folder = mkdtempSync(join(tmpdir(), 'game-server-'));
  server = new GameServer({ dataFolder: folder });
  store = new MemoryStore();
  pages = [];
  await server.start();
});

afterEach(async () => {
  for (const page of pages) page.crash();
  await server.stop();
  rmSync(folder, { recursive: true });
});

/** Opens the game in the player's browser. */
async function open(): Promise<GamePage> {
  const page = await GamePage.open({ address: server.address, store, speed: SPEED });
  pages.push(page);
  return page;
}

/** Long enough for things to happen that must not; milliseconds on the player's clock. */
const wait = (milliseconds: number): Promise<void> =>
  new Promise((resolve) => setTimeout(resolve, milliseconds / SPEED));

const eventually = (check: () => void): Promise<void> => vi.waitFor(check, { timeout: 10_000, interval: 10 });

/** The player wins some things and an order is done. */
function play(page: GamePage): void {
  const { userData } = page.save;
  userData.resData.addResource(Coin, 25, GetType.Task);
  userData.unclaimedData.addItem('10001', GetType.Task);
  userData.sceneData.buildObject(`object-${userData.sceneData.allBuiltObjectIds.length}`);
  page.game.PlayerManager.sync();
}

/** Everything that the player has, as it would be stored; the part of the player himself changes with every save. */
function belongings(page: GamePage): object {
  const { playerData: _, operationData: __, ...parts } = page.save.userData.userDataModel;
  return structuredClone(parts);
}

const stored = (page: GamePage) => server.accounts.find(page.uid)?.save;

const isUploaded = (page: GamePage): Promise<void> =>
  eventually(() => expect(stored(page)?.version).toBe(page.save.userData.version));

test('a new player gets an account, and the server the save', async () => {
  const page = await open();
  play(page);
  await isUploaded(page);
  expect(page.uid).not.toBe('');
  expect(stored(page)?.sign).toBe(page.game.PlayerManager.userDataSnapshotMd5);
});

test.each([
  ['a reload', async () => {}],
  ['a restart of the server', () => server.restart()],
  [
    'a restart and a lost seat record',
    async () => {
      await server.restart();
      store.remove('com.socket.colysues.reconnect.info');
    },
  ],
])('%s brings the same player back to the same things', async (_what, happens) => {
  const before = await open();
  play(before);
  await isUploaded(before);
  const things = belongings(before);
  before.close();
  await happens();
  const after = await open();
  expect(after.uid).toBe(before.uid);
  expect(belongings(after)).toEqual(things);
});

test('a cut that only the player notices is over with the first try, and nothing has changed', async () => {
  const page = await open();
  play(page);
  await isUploaded(page);
  play(page);
  const things = belongings(page);
  server.controls.cut(page.uid, true);
  await eventually(() => expect(page.isConnected).toBe(false));
  await eventually(() => expect(page.isConnected).toBe(true));
  await isUploaded(page);
  expect(belongings(page)).toEqual(things);
  expect(page.tips).toEqual([]);
});

test('a server that is away asks the player after three tries, and play goes on', async () => {
  const page = await open();
  await isUploaded(page);
  const room = server.seats.room(page.uid);
  if (!room) throw new Error('The player has no seat.');
  const closed = vi.spyOn(page.game, 'openRooms');
  page.game.services.openRooms = () => ({
    create: () => Promise.reject(new Error('offline')),
    reconnect: () => Promise.reject(new Error('offline')),
  });
  server.controls.cut(page.uid);
  await eventually(() => expect(page.tips).toEqual(['连接服务器失败，请重试']));
  play(page);
  const things = belongings(page);
  page.game.services.openRooms = page.game.openRooms;
  closed.mockRestore();
  page.pressButton();
  await isUploaded(page);
  expect(belongings(page)).toEqual(things);
  expect(page.tips).toHaveLength(1);
});

test('a second tab takes the seat; the first one asks for a restart and saves nothing more', async () => {
  const first = await open();
  play(first);
  await isUploaded(first);
  const second = await open();
  expect(second.uid).toBe(first.uid);
  await eventually(() => expect(first.tips).toEqual(['游戏数据更新，需重启游戏']));
  play(second);
  await isUploaded(second);
  const copy = store.get(SAVE);
  play(first);
  first.hide();
  await wait(5000);
  expect(store.get(SAVE)).toBe(copy);
  expect(first.isConnected).toBe(false);
  expect(second.isConnected).toBe(true);
  expect(second.tips).toEqual([]);
});

test.each([
  ['', () => {}],
  [' also when the connection died meanwhile', (page: GamePage) => server.controls.cut(page.uid)],
])('what a hidden page could not send leaves when it is back,%s', async (_when, happens) => {
  const page = await open();
  await isUploaded(page);
  play(page);
  page.hide();
  await wait(2000);
  const { version } = page.save.userData;
  expect(stored(page)?.version).toBeLessThan(version);
  happens(page);
  await wait(300_000);
  page.show();
  await isUploaded(page);
  expect(page.tips).toEqual([]);
});

test('after a refused upload the next one carries everything again, the log of gains too', async () => {
  const page = await open();
  await isUploaded(page);
  const uploads = vi.spyOn(server.accounts, 'log');
  server.controls.refuseNext(EnErrorCode.CODE_FAIL, EnMid.MID_NC_USER_SAVE_DATA);
  page.save.userData.resData.addResource(Diamond, 3, GetType.Mail);
  page.game.PlayerManager.forceSync();
  await wait(2000);
  expect(uploads).not.toHaveBeenCalled();
  page.game.PlayerManager.forceSync();
  await isUploaded(page);
  expect(uploads.mock.calls.flatMap(([, , gains]) => gains)).toMatchObject([{ id: '2', source: 8, change: 3 }]);
});

test.each([
  ['cannot be read', () => store.set(SAVE, '{"userData":{"playerData":')],
  ['is gone', () => store.remove(SAVE)],
])('a copy on the device that %s costs nothing', async (_what, happens) => {
  const before = await open();
  play(before);
  await isUploaded(before);
  const things = belongings(before);
  before.crash();
  happens();
  const after = await open();
  expect(after.uid).toBe(before.uid);
  expect(belongings(after)).toEqual(things);
});

test('a full storage keeps nobody from playing and saving', async () => {
  store.set = () => {
    throw new Error('QuotaExceededError');
  };
  const page = await open();
  play(page);
  await isUploaded(page);
});

test('no energy and no diamonds stay none, also in another browser', async () => {
  const page = await open();
  const { resData } = page.save.userData;
  resData.minusResource(Power, resData.getResourceByType(Power));
  resData.minusResource(Diamond, resData.getResourceByType(Diamond));
  page.game.PlayerManager.forceSync();
  await isUploaded(page);
  page.crash();
  const reloaded = await open();
  expect([reloaded.amount(Power), reloaded.amount(Diamond)]).toEqual([0, 0]);
  reloaded.crash();
  store.remove(SAVE);
  const elsewhere = await open();
  expect([elsewhere.amount(Power), elsewhere.amount(Diamond)]).toEqual([0, 0]);
});
