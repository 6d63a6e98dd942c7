import { create, fromBinary, toBinary } from '@bufbuild/protobuf';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/EventManager';
import { PrefUtils } from '#framework/PrefUtils';
import { connectPorts, resetPorts } from '#framework/ports';
import { ResourceType } from '#framework/ResourceDefine';
import { RunLoop } from '#framework/RunLoop';
import { TickManager } from '#framework/TickManager';
import { eventTracked } from '#framework/trackEvent';
import { HandClock, MemoryStore } from '#hosts/headless/HeadlessHost';
import type { UploadRecord } from '#net/ports';
import { EnErrorCode } from '#schema/apiMsg';
import * as pb from '#schema/pb';
import { deviceName } from './deviceName';
import { GetType } from './GetType';
import { PlayerManager } from './PlayerManager';
import type { SaveServer, UploadOutcome } from './SaveServer';
import { saveReplaced } from './saveMoments';
import { partsOf } from './saveParts';
import { fillSaveTables } from './testTables';

const { Coin, Diamond } = ResourceType;

/** Holds uploads back until the test answers them, as the request queue does with its one request. */
class FakeServer implements SaveServer {
  readonly sent: pb.NcUserSaveData[] = [];
  save: pb.NsUserData | undefined;
  private readonly answers: ((outcome: UploadOutcome) => void)[] = [];

  urgent: boolean | undefined;

  async uploadSave(prepare: Parameters<SaveServer['uploadSave']>[0], urgent?: boolean): Promise<UploadOutcome> {
    this.urgent = urgent;
    const rawData = create(pb.NcUserSaveDataSchema);
    const record: UploadRecord = prepare({ rawData, msgRawData: undefined });
    this.sent.push(fromBinary(pb.NcUserSaveDataSchema, toBinary(pb.NcUserSaveDataSchema, rawData)));
    const outcome = await new Promise<UploadOutcome>((resolve) => this.answers.push(resolve));
    PlayerManager.onUserDataUploadComplete(record as never, outcome.succeeded);
    return outcome;
  }

  async answer(outcome: UploadOutcome = { succeeded: true }): Promise<void> {
    this.answers.shift()?.(outcome);
    await waitForTimers();
  }

  get last(): pb.NcUserSaveData {
    const last = this.sent.at(-1);
    if (!last) throw new Error('Nothing was uploaded.');
    return last;
  }

  fetchSave = async (): Promise<pb.NsUserData | undefined> => this.save;
  fetchConfig = async (): Promise<undefined> => undefined;
  setAccount(): void {}
}

const waitForTimers = (): Promise<void> => new Promise((resolve) => setTimeout(resolve));

let server: FakeServer;
let manager: PlayerManager;

function start(): PlayerManager {
  const entry = new Entry();
  entry.addManager(EventManager);
  manager = entry.addManager(PlayerManager);
  return manager;
}

/** The run loop's next turn. */
async function runNextOperation(): Promise<void> {
  RunLoop.serialQueue.dequeue()?.start();
  await waitForTimers();
}

const serverSave = (version: number, coins: number): pb.NsUserData =>
  create(pb.NsUserDataSchema, {
    version,
    data: {
      playerData: { userId: 'u', userToken: 't', level: 1, version, noviceGuideOver: true },
      resourceData: { resMap: [{ type: Coin, value: coins }] },
    },
  });

const coins = (): number => manager.userResData.getResourceByType(Coin);

beforeEach(async () => {
  resetPorts();
  connectPorts({ log: () => {} });
  PrefUtils.clearAll();
  RunLoop.serialQueue.clear();
  fillSaveTables();
  TickManager.syncTimestamp(1_700_000_000);
  server = new FakeServer();
  PlayerManager.server = server;
  PlayerManager.userDataState = { player: { userInfo: { uid: 'u', token: 't' } } };
  PlayerManager.latestUserData = serverSave(10, 0);
  start();
});

describe('deleting the account', () => {
  it('keeps everything when the server does not take it', async () => {
    manager.userResData.addResource(Coin, 5);
    const deleted = manager.deleteData();
    expect(coins()).toBe(0);
    await server.answer({ succeeded: false });
    expect([await deleted, coins()]).toEqual([false, 5]);
    const [{ data } = server.last] = server.sent.slice(-1);
    expect(data?.resourceData?.resMap.find(({ type }) => type === Coin)?.value).toBe(5);
  });

  it('ends no silence when another device has taken over meanwhile', async () => {
    const deleted = manager.deleteData();
    PlayerManager.stopSaving();
    await server.answer({ succeeded: false });
    expect([await deleted, manager.isSavingStopped, server.sent.length]).toEqual([false, true, 1]);
  });

  it('that was not done leaves everything on this device, too, though another one has taken over meanwhile', async () => {
    manager.userResData.addResource(Coin, 5);
    const deleted = manager.deleteData();
    PlayerManager.writeLocalSave();
    PlayerManager.stopSaving();
    await server.answer({ succeeded: false });
    expect(await deleted).toBe(false);
    start();
    expect(coins()).toBe(5);
  });

  it('empties every part at the server, and saves nothing behind it', async () => {
    manager.userResData.addResource(Coin, 5);
    const deleted = manager.deleteData();
    await server.answer();
    expect(await deleted).toBe(true);
    const { validData, data } = server.last;
    expect([validData.length, data?.playerData?.userId, data?.resourceData?.resMap.length]).toEqual([40, 'u', 0]);
    manager.userResData.addResource(Coin, 5);
    PlayerManager.forceSync();
    manager.onAppEnterBackground();
    expect(server.sent).toHaveLength(1);
  });
});

describe('saving', () => {
  it('takes one step for all who ask in one frame, and none when nothing changed', async () => {
    manager.userResData.addResource(Coin, 5);
    PlayerManager.sync();
    PlayerManager.sync();
    await runNextOperation();
    await runNextOperation();
    expect(server.sent).toHaveLength(1);
    expect([...server.last.validData].length).toBe(partsOf(server.last.data ?? create(pb.UserDataSchema)).size);
    await server.answer();
    PlayerManager.sync();
    await runNextOperation();
    await server.answer();
    PlayerManager.sync();
    await runNextOperation();
    expect(server.sent).toHaveLength(1);
  });

  it('sends only what changed since the last accepted upload, under a rising version', async () => {
    PlayerManager.forceSync();
    await server.answer();
    PlayerManager.forceSync();
    await server.answer();
    manager.userResData.addResource(Coin, 5);
    PlayerManager.forceSync();
    expect(server.last.validData).toEqual([1, 4]);
    expect(server.last.preVersion).toBe(server.sent.at(-2)?.version);
    expect(server.last.version).toBeGreaterThan(server.last.preVersion ?? 0);
  });

  it('sends again what the server has changed, though it is as it was sent', async () => {
    const coins = (change: number) => manager.userResData.setResourceByType(Coin, change);
    coins(5);
    PlayerManager.forceSync();
    // The answer to a claim: the server has added three, and the player spends them at once.
    manager.applyServerAmounts(manager.userData.version + 1, () => coins(8));
    coins(5);
    await server.answer();
    PlayerManager.sync();
    await runNextOperation();
    expect(server.sent).toHaveLength(2);
    expect(server.last.validData).toContain(4);
  });

  it('sends everything and every gain again after a refusal, each gain once', async () => {
    PlayerManager.forceSync();
    await server.answer();
    manager.userResData.addResource(Diamond, 7, GetType.Mail);
    PlayerManager.forceSync();
    const refused = server.last;
    await server.answer({ succeeded: false, code: EnErrorCode.CODE_FAIL });
    PlayerManager.forceSync();
    expect(server.last.validData.length).toBeGreaterThan(refused.validData.length);
    expect(server.last.data?.operationData?.data).toEqual(refused.data?.operationData?.data);
    await server.answer();
    PlayerManager.forceSync();
    expect(server.last.data?.operationData?.data ?? new Uint8Array()).toHaveLength(0);
  });

  it('sends no version twice, though the answer to the first got lost', async () => {
    PlayerManager.forceSync();
    const { version } = server.last;
    await server.answer({ succeeded: false });
    const message = create(pb.NcIapSearchBillOrderSchema);
    PlayerManager.signRequestWithUploadUserData(message, { rawData: message, msgRawData: undefined });
    expect(message.saveData?.version).toBe(version + 1);
  });

  it('still knows what both sides agreed on when a request without a save step gets no answer', async () => {
    PlayerManager.forceSync();
    await server.answer();
    const { version } = server.last;
    const message = create(pb.NcIapSearchBillOrderSchema);
    const asked = PlayerManager.signRequestWithUploadUserData(message, { rawData: message, msgRawData: undefined });
    PlayerManager.onUserDataUploadComplete(asked, false);
    PlayerManager.forceSync();
    expect(server.last.data?.playerData?.grantVersion).toBe(version);
  });

  it('sends what changed during an upload right after it', async () => {
    PlayerManager.forceSync();
    manager.userResData.addResource(Coin, 5);
    PlayerManager.forceSync();
    expect(server.sent).toHaveLength(1);
    await server.answer();
    await runNextOperation();
    expect(server.last.data?.resourceData?.resMap.find(({ type }) => type === Coin)?.value).toBe(5);
  });

  it('keeps a copy in the background even while the server decides about a request', () => {
    const first = PlayerManager.requests.begin();
    const second = PlayerManager.requests.begin();
    first();
    manager.userResData.addResource(Coin, 5);
    PlayerManager.forceSync();
    manager.onAppEnterBackground();
    expect(server.sent).toHaveLength(0);
    PlayerManager.latestUserData = serverSave(10, 0);
    start();
    expect(coins()).toBe(5);
    second();
    expect(PlayerManager.requesting).toBe(false);
  });

  it('keeps changes soon on this device, without an upload, for a page that dies', async () => {
    const clock = new HandClock();
    connectPorts({ clock });
    start();
    PlayerManager.forceSync();
    await server.answer();
    const { version } = server.last;
    for (let move = 0; move < 3; move++) {
      manager.userResData.addResource(Coin, 5);
      clock.forward(5000);
    }
    expect(server.sent).toHaveLength(1);
    // The server still has the save of before.
    PlayerManager.latestUserData = serverSave(version, 0);
    start();
    const { playerData } = manager.userData;
    expect([coins(), playerData.version, playerData.grantVersion]).toEqual([15, version + 1, version]);
  });

  it('gets no new version for what never leaves, unless something has changed', async () => {
    vi.spyOn(server, 'uploadSave').mockResolvedValue({ succeeded: false });
    const { version } = manager.userData;
    for (const won of [0, 5]) {
      if (won) manager.userResData.addResource(Coin, won);
      for (let time = 0; time < 3; time++) {
        manager.onAppEnterBackground();
        await PlayerManager.upload();
      }
      expect(manager.userData.version - version).toBe(won ? 1 : 0);
    }
  });

  it('falls silent when another tab has taken the seat', () => {
    manager.userResData.addResource(Coin, 5);
    PlayerManager.stopSaving();
    manager.onAppEnterBackground();
    const message = create(pb.NcIapSearchBillOrderSchema);
    expect(() =>
      PlayerManager.signRequestWithUploadUserData(message, { rawData: message, msgRawData: undefined }),
    ).toThrow('silent');
    expect(PlayerManager.synchronizeUserData()).toBe(false);
    start();
    expect([coins(), server.sent.length]).toEqual([0, 0]);
  });

  it('goes up although the storage is full', () => {
    const full = () => {
      throw new Error('full');
    };
    connectPorts({ store: { get: () => undefined, set: full, remove: () => {}, clear: () => {} } });
    PlayerManager.forceSync();
    expect(server.sent).toHaveLength(1);
  });

  it('sends every change soon while this device keeps no copy, also from the background', async () => {
    const clock = new HandClock();
    let isFull = true;
    const store = Object.assign(new MemoryStore(), { keeps: () => !isFull });
    connectPorts({ clock, store });
    start();
    const sentLater = async () => {
      const before = server.sent.length;
      manager.userResData.addResource(Coin, 5);
      clock.forward(5000);
      await runNextOperation();
      await server.answer();
      return server.sent.length - before;
    };
    expect(await sentLater()).toBe(0);
    manager.onAppEnterBackground();
    await server.answer();
    expect([server.urgent, await sentLater()]).toEqual([true, 1]);
    isFull = false;
    manager.onAppEnterBackground();
    await server.answer();
    expect([server.urgent, await sentLater()]).toEqual([false, 0]);
  });

  it('gives up only after eight refused versions in a row', async () => {
    const reports: string[] = [];
    eventTracked.attach('test', (name) => reports.push(name));
    for (let upload = 1; upload <= 8; upload++) {
      expect(reports).toEqual([]);
      PlayerManager.forceSync();
      await server.answer({ succeeded: false, code: EnErrorCode.CODE_INVALID_USER_DATA_VERSION });
    }
    eventTracked.detach('test');
    expect(reports).toEqual(['save_version_low']);
  });
});

it.each([
  ['a closed account at once', EnErrorCode.CODE_ACCOUNT_IS_BAN, 1, 'UI_account_disabled'],
  ['any other reason after some refusals in a row', EnErrorCode.CODE_FAIL, 8, 'UI_save_refused'],
])('the player hears why his progress is not kept by the server: %s', async (_what, code, after, text) => {
  const told: string[] = [];
  const prompt = { showTip: (tip: string) => told.push(tip) };
  const spy = vi.spyOn(Entry, 'getController').mockReturnValue(prompt as never);
  for (let upload = 1; upload <= 10; upload++) {
    expect(told).toEqual(upload > after ? [text] : []);
    PlayerManager.forceSync();
    await server.answer({ succeeded: false, code });
  }
  spy.mockRestore();
  expect(told).toEqual([text]);
});

describe('a save of the server after a reconnect', () => {
  beforeEach(async () => {
    manager.userResData.addResource(Coin, 20);
    PlayerManager.forceSync();
    await server.answer();
    manager.userResData.addResource(Coin, 3);
  });

  it.each([
    { name: 'older than the live one: it changes nothing and is replaced', by: -1, coins: 23 },
    { name: 'the one we sent: it changes nothing', by: 0, coins: 23 },
    {
      name: 'one that the server has changed: the change counts, and so does what was played since',
      by: 1,
      coins: 102,
    },
    { name: 'one that somebody else has played on: it counts alone', by: 9, coins: 99 },
  ])('$name', async ({ by, coins: expected }) => {
    server.save = serverSave((manager.lastUpedUserDataVersion ?? 0) + by, 99);
    await PlayerManager.queryLatestUserData();
    await runNextOperation();
    expect(coins()).toBe(expected);
    if (by > 0) return;
    expect(server.last.data?.resourceData?.resMap.find(({ type }) => type === Coin)?.value).toBe(23);
  });

  it('is left to a fresh start when another device has played on', async () => {
    const restart = vi.fn();
    saveReplaced.attach('test', restart);
    server.save = { ...serverSave((manager.lastUpedUserDataVersion ?? 0) + 9, 99), device: 'tablet' };
    await PlayerManager.queryLatestUserData();
    saveReplaced.detach('test');
    expect([coins(), restart.mock.calls.length, PlayerManager.synchronizeUserData()]).toEqual([23, 1, false]);
  });

  it('is no news when this page has begun with it, though another device has sent it', async () => {
    const restart = vi.fn();
    saveReplaced.attach('test', restart);
    server.save = { ...serverSave(400, 99), device: 'tablet' };
    PlayerManager.latestUserData = server.save;
    start();
    await PlayerManager.queryLatestUserData();
    saveReplaced.detach('test');
    expect([coins(), restart.mock.calls]).toEqual([99, []]);
  });

  it('changes nothing when it is the one we sent before a refused upload: what was played since goes up again', async () => {
    const { version, nowSign } = server.last;
    PlayerManager.forceSync();
    await server.answer({ succeeded: false, code: EnErrorCode.CODE_INVALID_SYNC_STATE });
    server.save = { ...serverSave(version, 20), sign: nowSign };
    await PlayerManager.requestLatestUserData(true);
    expect(coins()).toBe(23);
  });

  it.each([
    ['an earlier page of this device', { ...serverSave(3, 20), sign: 'of yesterday', device: deviceName() }],
    ['a save that nobody has played yet', serverSave(0, 0)],
  ])('does not bring back %s', async (_what, save) => {
    server.save = save;
    await PlayerManager.requestLatestUserData(true);
    expect(coins()).toBe(23);
  });

  it('is asked for again when something has gone up while it was on its way', async () => {
    const saves = [serverSave(1, 99), serverSave(1, 50)];
    server.fetchSave = async () => {
      const save = saves.shift();
      if (saves.length > 0) {
        manager.userResData.addResource(Coin, 1);
        PlayerManager.forceSync();
      }
      return save;
    };
    await PlayerManager.requestLatestUserData();
    expect([coins(), saves.length]).toEqual([50, 0]);
  });

  it('always counts when the server calls ours invalid', async () => {
    server.save = serverSave(1, 99);
    await PlayerManager.requestLatestUserData();
    expect(coins()).toBe(99);
  });

  it('is tried three times', async () => {
    let tries = 0;
    server.fetchSave = () => Promise.reject(new Error(String(++tries)));
    await expect(PlayerManager.queryLatestUserData()).rejects.toThrow('query latest user data failed.');
    expect(tries).toBe(3);
  });
});

describe('a start', () => {
  it.each([
    { name: 'goes on with the newer copy of this device', version: 5, uid: 'u', coins: 8 },
    { name: 'takes the newer save of the server', version: 500, uid: 'u', coins: 1 },
    { name: 'never takes over the save of another player', version: 0, uid: 'v', coins: 1 },
  ])('$name', ({ version, uid, coins: expected }) => {
    manager.userResData.addResource(Coin, 8);
    PlayerManager.forceSync();
    PlayerManager.userDataState = { player: { userInfo: { uid, token: 't' } } };
    PlayerManager.latestUserData = serverSave(version, 1);
    start();
    expect(coins()).toBe(expected);
  });

  it('knows what this device has sent, though the page of before never heard that it arrived', () => {
    PlayerManager.forceSync();
    const { version } = server.last;
    PlayerManager.latestUserData = { ...serverSave(version, 0), playedVersion: version, device: deviceName() };
    start();
    PlayerManager.forceSync();
    expect(server.last.data?.playerData?.grantVersion).toBe(version);
  });

  it('does not bring back the copy that a full device could not replace by the save of another one', () => {
    const store = new MemoryStore();
    connectPorts({ store });
    const begin = (version: number, device: string) => {
      PrefUtils.prefCache.clear();
      const { data, ...save } = serverSave(version, 6);
      Object.assign(data?.playerData ?? {}, { grantVersion: 20 });
      PlayerManager.latestUserData = { ...save, data, device, playedVersion: version };
      start();
    };
    const here = deviceName();
    start();
    for (let step = 0; step < 50; step++) PlayerManager.forceSync();
    store.set = () => expect.fail('full');
    begin(20, 'tablet');
    begin(30, here);
    expect(coins()).toBe(6);
  });

  it('takes the server save when the copy of this device is broken', () => {
    PrefUtils.setString('OrmelMerge-Beta-v8', '{{');
    PlayerManager.latestUserData = serverSave(0, 6);
    start();
    expect(coins()).toBe(6);
  });
});
