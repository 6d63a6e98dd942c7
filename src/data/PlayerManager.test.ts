/*
 * Runs PlayerManager against a server whose answers the tests give by hand, and checks which save
 * survives uploads, reconnects, restarts and a full storage. Each test starts from a server save
 * with version 10 and no coins, set up by the shared beforeEach. Coins serve as the measure of
 * progress: every source adds its own amount, so the final sum shows which saves were merged,
 * replaced or dropped. Uploads stay open until a test answers them, and queued operations run one
 * at a time on request. Calling start() again stands for reloading the page, because the key-value
 * storage keeps its content.
 */
import { clone, create, fromBinary, toBinary } from '@bufbuild/protobuf';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { RunLoop } from '#framework/async/RunLoop';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { eventTracked } from '#framework/hooks/trackEvent';
import { PrefUtils } from '#framework/host/PrefUtils';
import { connectPorts, ports, resetPorts } from '#framework/host/ports';
import { TickManager } from '#framework/time/TickManager';
import { ManualClock, MemoryStore } from '#hosts/headless/HeadlessHost';
import type { UploadRecord } from '#net/ports';
import { storedAccount } from '#net/StoredAccount';
import { EnErrorCode } from '#schema/apiMsg';
import * as pb from '#schema/pb';
import { GetType } from './enums/GetType';
import { partsOf, SAVE_PARTS } from './models/saveParts';
import { PlayerManager } from './PlayerManager';
import { saveReplaced, saveUploaded } from './saveMoments';
import type { SaveServer, UploadOutcome } from './sync/SaveServer';
import { fillSaveTables } from './testing/testTables';

const { Coin, Diamond } = ResourceType;

/** Keeps each upload open until the test answers it. */
class FakeServer implements SaveServer {
  /**
   * Decoded copies of the uploads in the order of sending; later changes in the game cannot alter
   * them.
   */
  readonly sent: pb.NcUserSaveData[] = [];
  /**
   * What the next fetch returns; undefined means that the server has no save to give.
   */
  save: pb.NsUserData | undefined;
  /** All parts that were uploaded until now, also with refused uploads. */
  private readonly stored = create(pb.UserDataSchema);
  /**
   * One resolver for each open upload, oldest first.
   */
  private readonly answers: ((outcome: UploadOutcome) => void)[] = [];

  /**
   * The flag that came with the latest upload; a later upload overwrites it.
   */
  urgent: boolean | undefined;

  /**
   * Everything up to the first await runs inside the caller's own call. That is why tests can look
   * at `sent` directly after forceSync(), without waiting.
   */
  async uploadSave(prepare: Parameters<SaveServer['uploadSave']>[0], urgent?: boolean): Promise<UploadOutcome> {
    this.urgent = urgent;
    const rawData = create(pb.NcUserSaveDataSchema);
    // PlayerManager fills the empty message here. The record it returns must go back to it with
    // the outcome, so that it knows which upload has ended.
    const record: UploadRecord = prepare({ rawData, msgRawData: undefined });
    // Encoding and decoding detaches the message from the live models and leaves just what would
    // survive the wire.
    this.sent.push(fromBinary(pb.NcUserSaveDataSchema, toBinary(pb.NcUserSaveDataSchema, rawData)));
    // An upload may carry only some parts. Laying it over the earlier ones keeps the parts it
    // leaves out. This must follow the push, because `last` reads the newest entry.
    Object.assign(this.stored, partsByName(this.last.data));
    const outcome = await new Promise<UploadOutcome>((resolve) => this.answers.push(resolve));
    // The manager learns the outcome before the caller of uploadSave does.
    PlayerManager.onUserDataUploadComplete(record as never, outcome.succeeded);
    return outcome;
  }

  /**
   * Ends the oldest open upload and lets the reactions to it run. Without an open upload it just
   * waits, so tests may call it when they expect nothing to be sent. An outcome without a code
   * plays a lost response; a code plays a refusal.
   */
  async answer(outcome: UploadOutcome = { succeeded: true }): Promise<void> {
    this.answers.shift()?.(outcome);
    await waitForTimers();
  }

  /**
   * Throws instead of returning undefined, so a test that expected an upload fails with a clear
   * message.
   */
  get last(): pb.NcUserSaveData {
    const last = this.sent.at(-1);
    if (!last) throw new Error('The game has uploaded nothing.');
    return last;
  }

  /** Returns the last upload. With `gift`, the server has added so many coins since. */
  lastUpload(gift = 0): pb.NsUserData {
    // Works on a clone, so a gift does not leak into later calls. The version rises by one for any
    // positive gift, whatever its size: after an upload with version 12 and 20 coins, a gift of 79
    // gives version 13 and 99 coins. Two different gifts to the same upload therefore share a
    // version.
    const data = clone(pb.UserDataSchema, this.stored);
    const coins = data.resourceData?.resMap.find(({ type }) => type === Coin);
    if (coins && gift) coins.value = (coins.value ?? 0) + gift;
    return create(pb.NsUserDataSchema, { version: this.last.version + Math.sign(gift), data });
  }

  fetchSave = async (): Promise<pb.NsUserData | undefined> => this.save;
  fetchConfig = async (): Promise<undefined> => undefined;
  setAccount(): void {}
}

/**
 * Maps field names to the parts that the save contains. Absent parts get no key at all, so
 * Object.assign does not overwrite an earlier part with undefined.
 */
const partsByName = (save = create(pb.UserDataSchema)) =>
  Object.fromEntries(
    SAVE_PARTS.flatMap(({ no, field }) => (partsOf(save).has(no) ? [[field, partsOf(save).get(no)]] : [])),
  );

/**
 * A timer fires after the promise callbacks that are already queued, so chains of awaits can
 * finish first. It uses the real setTimeout and works with a ManualClock connected, too.
 */
const waitForTimers = (): Promise<void> => new Promise((resolve) => setTimeout(resolve));

let server: FakeServer;
let manager: PlayerManager;

/** Ends the running game, and starts it again. */
function start(): PlayerManager {
  // The old manager is shut down first. The storage and the static fields of PlayerManager are
  // left as they are, so the new manager finds what the old one has written.
  PlayerManager.instance?.onDestroy();
  const entry = new Entry();
  entry.addManager(EventManager);
  manager = entry.addManager(PlayerManager);
  return manager;
}

/**
 * Starts at most one queued operation. With an empty queue it does nothing but wait, which lets
 * tests prove that no second upload was planned.
 */
async function runNextOperation(): Promise<void> {
  RunLoop.serialQueue.dequeue()?.start();
  await waitForTimers();
}

/** A save that another device has uploaded. */
const serverSave = (version: number, coins: number): pb.NsUserData =>
  create(pb.NsUserDataSchema, {
    version,
    data: {
      playerData: { userId: 'u', userToken: 't', level: 1, version, noviceGuideOver: true, lastLoginTs: 1 + version },
      resourceData: { resMap: [{ type: Coin, value: coins }] },
    },
  });

/**
 * Reads through the variable `manager`, so after start() it shows the coins of the new game.
 */
const coins = (): number => manager.userResData.getResourceByType(Coin);

// Ports, preferences, the queue and the static fields of PlayerManager outlive a test, so all are
// set again here. start() has to come last: the manager takes its account, its server save and the
// time from what was prepared before.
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
  it('restores everything if the server refuses', async () => {
    manager.userResData.addResource(Coin, 5);
    // The models are emptied before the server has decided, so the coins are gone while the
    // request is still open.
    const deleted = manager.deleteData();
    expect(coins()).toBe(0);
    await server.answer({ succeeded: false });
    expect([await deleted, coins()]).toEqual([false, 5]);
    // The deleting upload has no coins in it. Finding five here shows that the restored save was
    // uploaded again after the refusal.
    const [{ data } = server.last] = server.sent.slice(-1);
    expect(data?.resourceData?.resMap.find(({ type }) => type === Coin)?.value).toBe(5);
  });

  it('does not save again if another device has logged in meanwhile', async () => {
    // The one upload is the deletion itself. Restoring after the refusal must not send another,
    // since the session now belongs to the other device.
    const deleted = manager.deleteData();
    PlayerManager.stopSaving();
    await server.answer({ succeeded: false });
    expect([await deleted, manager.isSavingStopped, server.sent.length]).toEqual([false, true, 1]);
  });

  it('restores the local save if the server refuses after another device has logged in', async () => {
    manager.userResData.addResource(Coin, 5);
    const deleted = manager.deleteData();
    // Saves locally while the models are empty, so the refusal has to repair the stored copy as
    // well as the models.
    PlayerManager.synchronizeUserData();
    PlayerManager.stopSaving();
    await server.answer({ succeeded: false });
    expect(await deleted).toBe(false);
    // The server save used at the start still has no coins, so the five can come only from the
    // local one.
    start();
    expect(coins()).toBe(5);
  });

  it('empties every part on the server and saves nothing afterwards', async () => {
    const { data, version } = serverSave(10, 0);
    // The board gets a grid first; otherwise an empty list in the upload would prove nothing.
    const boardData = create(pb.UserBoardDataSchema, { grids: [{ x: 1, y: 2 }] });
    PlayerManager.latestUserData = create(pb.NsUserDataSchema, { version: version + 90, data: { ...data, boardData } });
    start();
    manager.userResData.addResource(Coin, 5);
    const deleted = manager.deleteData();
    await server.answer();
    expect(await deleted).toBe(true);
    const { validData, data: sent } = server.last;
    // The player's id stays in the emptied save, while the resources are gone.
    expect([sent?.playerData?.userId, sent?.resourceData?.resMap.length]).toEqual(['u', 0]);
    // The grids must be an empty list, not undefined: the part is sent empty instead of being left
    // out, as a part that is left out keeps its old content on the server.
    expect([validData.includes(3), sent?.boardData?.grids]).toEqual([true, []]);
    // After a confirmed deletion neither a change, a forced save nor going to the background may
    // bring the account back.
    manager.userResData.addResource(Coin, 5);
    PlayerManager.forceSync();
    manager.onAppEnterBackground();
    expect(server.sent).toHaveLength(1);
  });
});

describe('saving', () => {
  it('saves once for several calls in one frame, and not at all if nothing has changed', async () => {
    manager.userResData.addResource(Coin, 5);
    PlayerManager.sync();
    PlayerManager.sync();
    // The second call would start another upload if each sync() had queued its own.
    await runNextOperation();
    await runNextOperation();
    expect(server.sent).toHaveLength(1);
    // The list of valid parts must match the parts that are really in the message, one number for
    // each.
    expect([...server.last.validData].length).toBe(partsOf(server.last.data ?? create(pb.UserDataSchema)).size);
    await server.answer();
    PlayerManager.sync();
    await runNextOperation();
    await server.answer();
    PlayerManager.sync();
    await runNextOperation();
    expect(server.sent).toHaveLength(1);
  });

  it('uploads only parts that have changed since the last accepted upload, with a higher version', async () => {
    PlayerManager.forceSync();
    await server.answer();
    PlayerManager.forceSync();
    await server.answer();
    manager.userResData.addResource(Coin, 5);
    PlayerManager.forceSync();
    // Coins have changed since the accepted uploads, and just these two parts go along.
    expect(server.last.validData).toEqual([1, 4]);
    // Each upload names its predecessor, so the server can tell whether it has the save that this
    // one builds on.
    expect(server.last.preVersion).toBe(server.sent.at(-2)?.version);
    expect(server.last.version).toBeGreaterThan(server.last.preVersion ?? 0);
  });

  it('uploads a part again if the server has changed it, even if the part is the same here', async () => {
    // Hides the outer coins(): this one sets the amount instead of reading it.
    const coins = (change: number) => manager.userResData.setResourceByType(Coin, change);
    coins(5);
    PlayerManager.forceSync();
    // The server has added three coins for a claim, and the player spends them at once.
    manager.applyServerAmounts(manager.userData.version + 1, () => coins(8));
    // The amount goes 5, 8, 5. It equals the uploaded one again, but the server holds 8, so a
    // comparison with the last upload alone would miss the difference.
    coins(5);
    await server.answer();
    PlayerManager.sync();
    await runNextOperation();
    expect(server.sent).toHaveLength(2);
    expect(server.last.validData).toContain(4);
  });

  it('uploads all parts and each gain again after a refusal, but no gain twice', async () => {
    PlayerManager.forceSync();
    await server.answer();
    // Diamonds with a source are also recorded as a gain in operationData, apart from the amount
    // itself.
    manager.userResData.addResource(Diamond, 7, GetType.Mail);
    PlayerManager.forceSync();
    const refused = server.last;
    await server.answer({ succeeded: false, code: EnErrorCode.CODE_FAIL });
    PlayerManager.forceSync();
    // After a refusal it is unknown what the server holds, so the next upload carries more than
    // the changed parts.
    expect(server.last.validData.length).toBeGreaterThan(refused.validData.length);
    // The refused gain is sent again byte for byte. Once that upload is accepted, the record must
    // be empty, or the gain would be counted twice.
    expect(server.last.data?.operationData?.data).toEqual(refused.data?.operationData?.data);
    await server.answer();
    PlayerManager.forceSync();
    expect(server.last.data?.operationData?.data ?? new Uint8Array()).toHaveLength(0);
  });

  it('uses a new version if the response to the last upload was lost', async () => {
    PlayerManager.forceSync();
    const { version } = server.last;
    // No code means that no response came. The server may have stored this version, so the number
    // must not be used for other content.
    await server.answer({ succeeded: false });
    const message = create(pb.NcReceiveActivityRankRewardSchema);
    PlayerManager.signRequestWithUploadUserData(message, { rawData: message, msgRawData: undefined });
    expect(message.saveData?.version).toBe(version + 1);
  });

  it('fetches the server save before the next request if one got no response', async () => {
    PlayerManager.forceSync();
    await server.answer({ succeeded: false });
    // The upload did arrive, and the server has added seven coins to it.
    server.save = server.lastUpload(7);
    const before = coins();
    const fetched = vi.spyOn(server, 'fetchSave');
    // The first call fetches the save and settles the question; the second finds nothing open and
    // must not fetch again.
    for (let request = 0; request < 2; request++) await PlayerManager.settleLastUpload();
    expect([coins() - before, fetched.mock.calls.length]).toEqual([7, 1]);
  });

  it('uploads changes made during an upload directly after it', async () => {
    PlayerManager.forceSync();
    manager.userResData.addResource(Coin, 5);
    PlayerManager.forceSync();
    // The second save waits for the open upload. It is sent after the answer, through the queue.
    expect(server.sent).toHaveLength(1);
    await server.answer();
    await runNextOperation();
    expect(server.last.data?.resourceData?.resMap.find(({ type }) => type === Coin)?.value).toBe(5);
  });

  it('writes the local save in the background even while a request is running', () => {
    const first = PlayerManager.requests.begin();
    const second = PlayerManager.requests.begin();
    // One of two requests has ended. The other still blocks uploads, which a plain flag would have
    // forgotten.
    first();
    manager.userResData.addResource(Coin, 5);
    PlayerManager.forceSync();
    manager.onAppEnterBackground();
    // Nothing was sent, so the five coins after the restart come from the local save that was
    // written in the background.
    expect(server.sent).toHaveLength(0);
    start();
    expect(coins()).toBe(5);
    // The counter is static. Releasing the last holder also keeps it from blocking uploads in the
    // tests that follow.
    second();
    expect(PlayerManager.requesting).toBe(false);
  });

  it('writes changes to the local save within seconds, without an upload', async () => {
    const clock = new ManualClock();
    // The clock must be connected before the restart, so that the new manager sets its timers on
    // it.
    connectPorts({ clock });
    start();
    PlayerManager.forceSync();
    await server.answer();
    const uploaded = server.lastUpload();
    for (let move = 0; move < 3; move++) {
      manager.userResData.addResource(Coin, 5);
      // Five seconds are longer than the write interval of four in LocalSaveWriter, so each change
      // gets its own chance to be written.
      clock.forward(5000);
    }
    expect(server.sent).toHaveLength(1);
    // The server still has the save from before the three changes.
    PlayerManager.latestUserData = uploaded;
    start();
    // Three changes of five coins make 15. The local version must also be above the uploaded one,
    // because otherwise the next start would prefer the server save.
    expect([coins(), manager.userData.version > uploaded.version]).toEqual([15, true]);
  });

  it('keeps its version if an unchanged save cannot be uploaded', async () => {
    // This mock does not call `prepare`, so no upload gets as far as taking a version.
    vi.spyOn(server, 'uploadSave').mockResolvedValue({ succeeded: false });
    const { version } = manager.userData;
    for (const won of [0, 5]) {
      if (won) manager.userResData.addResource(Coin, won);
      for (let time = 0; time < 3; time++) {
        manager.onAppEnterBackground();
        await PlayerManager.upload();
      }
      // Six attempts with unchanged content leave the version alone, three for each round. Only
      // the five coins raise it, and by one in total, not once for each attempt.
      expect(manager.userData.version - version).toBe(won ? 1 : 0);
    }
  });

  it('stops when another page has taken over the session', () => {
    manager.userResData.addResource(Coin, 5);
    PlayerManager.stopSaving();
    manager.onAppEnterBackground();
    const message = create(pb.NcReceiveActivityRankRewardSchema);
    // A signed request would carry the save with it, so it has to fail instead of overwriting the
    // progress of the other page.
    expect(() =>
      PlayerManager.signRequestWithUploadUserData(message, { rawData: message, msgRawData: undefined }),
    ).toThrow('stopped saving');
    expect(PlayerManager.synchronizeUserData()).toBe(false);
    start();
    // The five coins are given up on purpose: they were neither stored nor uploaded.
    expect([coins(), server.sent.length]).toEqual([0, 0]);
  });

  it("keeps another browser tab's save if this tab has stopped saving while it checked the session", async () => {
    const key = manager.userData.synchronizeKey;
    // This page must have written once before, because LocalSaveOwner regards a foreign mark as a
    // takeover only after that.
    PlayerManager.forceSync();
    ports.store.set(`${key}-page`, 'other tab');
    ports.store.set(key, 'save of the other tab');
    let reply = (): void => {};
    // Holds the session check open, so that saving can be stopped between its start and its reply.
    server.fetchSave = () => new Promise((resolve) => (reply = () => resolve(undefined)));
    manager.userResData.addResource(Coin, 5);
    PlayerManager.synchronizeUserData();
    PlayerManager.stopSaving();
    // The reply would allow this page to reclaim the local save. Since saving has stopped
    // meanwhile, the text of the other tab must stay.
    reply();
    await waitForTimers();
    expect(ports.store.get(key)).toBe('save of the other tab');
  });

  it('uploads the save if the storage is full', () => {
    // A storage that throws on each write; the upload must go out nevertheless.
    const full = () => {
      throw new Error('full');
    };
    connectPorts({ store: { get: () => undefined, set: full, remove: () => {}, clear: () => {} } });
    PlayerManager.forceSync();
    expect(server.sent).toHaveLength(1);
  });

  it('uploads each change within seconds while the storage is full, in the background, too', async () => {
    const clock = new ManualClock();
    let isFull = true;
    // Here writing does not throw. The store just reports afterwards that nothing was kept, which
    // is the other way in which a storage can be full.
    const store = Object.assign(new MemoryStore(), { hasStored: () => !isFull });
    connectPorts({ clock, store });
    start();
    // Makes one change, lets five seconds pass and returns how many uploads that has caused.
    const sentLater = async () => {
      const before = server.sent.length;
      manager.userResData.addResource(Coin, 5);
      clock.forward(5000);
      await runNextOperation();
      await server.answer();
      return server.sent.length - before;
    };
    // With LocalSaveWriter, the look that finds the storage full just notes it; uploads begin with
    // the next look. Hence none here.
    expect(await sentLater()).toBe(0);
    manager.onAppEnterBackground();
    await server.answer();
    // The array is evaluated from left to right, so `urgent` is read before sentLater() can cause
    // another upload.
    expect([server.urgent, await sentLater()]).toEqual([true, 1]);
    isFull = false;
    manager.onAppEnterBackground();
    await server.answer();
    // Once the copy is kept again, the upload in the background is no longer urgent, and changes
    // are left to the local save.
    expect([server.urgent, await sentLater()]).toEqual([false, 0]);
  });

  it('writes and uploads nothing while the player does nothing on the day after the last visit', async () => {
    const clock = new ManualClock();
    let isFull = false;
    const store = Object.assign(new MemoryStore(), { hasStored: () => !isFull });
    connectPorts({ clock, store });
    const save = serverSave(10, 0);
    // Exactly one day earlier, so the start falls on a new day.
    if (save.data?.playerData) save.data.playerData.lastLoginTs = TickManager.timestamp - 86_400;
    PlayerManager.latestUserData = save;
    start();
    // Watching begins after the start, so writes of the start itself are not counted.
    const write = vi.spyOn(store, 'set');
    // Passes five idle seconds and returns the running totals of writes and uploads. The recovery
    // of power is counted on purpose: computing it must not pass for a change by the player.
    const wait = async () => {
      TickManager.syncTimestamp(TickManager.timestamp + 5);
      manager.userResData.getPowerRecoverData(ResourceType.Power).countPower();
      clock.forward(5000);
      await runNextOperation();
      await server.answer();
      return [write.mock.calls.length, server.sent.length];
    };
    // The first round may still write what the new day has changed; the second must be silent.
    await wait();
    write.mockClear();
    expect(await wait()).toEqual([0, 0]);
    isFull = true;
    manager.userResData.addResource(Coin, 5);
    await wait();
    // The change made while the storage is full is uploaded once. A further idle round must leave
    // both totals where they are.
    const [writes, uploads] = await wait();
    expect(uploads).toBe(1);
    expect(await wait()).toEqual([writes, uploads]);
  });

  it('asks for a restart after eight refused versions in a row', async () => {
    const reports: string[] = [];
    eventTracked.attach('test', (name) => reports.push(name));
    for (let upload = 1; upload <= 8; upload++) {
      // Runs before each upload, so it proves that the first seven refusals were not reported.
      expect(reports).toEqual([]);
      PlayerManager.forceSync();
      await server.answer({ succeeded: false, code: EnErrorCode.CODE_INVALID_USER_DATA_VERSION });
    }
    // The hook is shared, so the listener must not stay for other tests.
    eventTracked.detach('test');
    expect(reports).toEqual(['save_version_low']);
  });
});

it.each([
  ['at once if the account is closed', EnErrorCode.CODE_ACCOUNT_IS_BAN, 1, 'UI_account_disabled'],
  ['after eight refusals in a row for other reasons', EnErrorCode.CODE_FAIL, 8, 'UI_save_refused'],
])('tells the player that the server does not accept the save: %s', async (_what, code, after, text) => {
  const told: string[] = [];
  const showTip = (tip: string) => told.push(tip);
  // Catches the message whether it is shown as a tip or as a view; both ways end in `told`.
  const prompt = { showTip, showView: ({ tip }: { readonly tip: string }) => showTip(tip) };
  const spy = vi.spyOn(Entry, 'getController').mockReturnValue(prompt as never);
  for (let upload = 1; upload <= 10; upload++) {
    // For a closed account the text is expected from the second round on, for other refusals from
    // the ninth. Comparing with one entry also proves that it is not repeated.
    expect(told).toEqual(upload > after ? [text] : []);
    PlayerManager.forceSync();
    await server.answer({ succeeded: false, code });
  }
  spy.mockRestore();
  expect(told).toEqual([text]);
});

it('keeps the account if a login during the game belongs to another one', () => {
  // The check must come before anything is changed: afterwards the id and the token are still the
  // old ones.
  expect(() => PlayerManager.updateUserInfo({ uid: 'v', token: 't' })).toThrow('another account');
  PlayerManager.updateUserInfo({ uid: 'u', nickName: 'Mei' });
  const { userId, userToken, nickName } = manager.userData.playerData;
  expect([userId, userToken, nickName]).toEqual(['u', 't', 'Mei']);
});

it('stores the token of a login during the game for the next start', () => {
  PlayerManager.updateUserInfo({ uid: 'u', token: 'new' });
  // A login without a token must leave the stored one in place.
  PlayerManager.updateUserInfo({ uid: 'u' });
  expect(storedAccount.read()).toMatchObject({ uid: 'u', token: 'new' });
});

describe('the server save after a reconnect', () => {
  // After this the server has 20 coins from an accepted upload, and the game has 23, three of them
  // unsent. The expected amounts in this block build on these numbers.
  beforeEach(async () => {
    manager.userResData.addResource(Coin, 20);
    PlayerManager.forceSync();
    await server.answer();
    manager.userResData.addResource(Coin, 3);
  });

  // The saves are made by functions because server.lastUpload() needs the upload from beforeEach,
  // which does not exist yet when the table is read. In the merged case the server has 20 + 79 =
  // 99 coins, and the three unsent ones make 102.
  it.each([
    { name: 'is replaced if the server has lost newer ones', served: () => serverSave(1, 99), coins: 23 },
    { name: 'changes nothing if it is the last upload', served: () => server.lastUpload(), coins: 23 },
    { name: 'is merged with what was played since if it has changed', served: () => server.lastUpload(79), coins: 102 },
  ])('$name', async ({ served, coins: expected }) => {
    server.save = served();
    await PlayerManager.queryLatestUserData();
    PlayerManager.sync();
    await runNextOperation();
    expect(coins()).toBe(expected);
    // The result must reach the server as well, or its next save would undo the merge.
    expect(server.last.data?.resourceData?.resMap.find(({ type }) => type === Coin)?.value).toBe(expected);
  });

  it('is fetched once if the server announces several changes at the same time', async () => {
    server.save = server.lastUpload(79);
    const fetched = vi.spyOn(server, 'fetchSave');
    await Promise.all([1, 2, 3].map(() => PlayerManager.queryLatestUserData(true)));
    // Three separate merges could add the 79 coins three times; one shared fetch adds them once.
    expect([coins(), fetched.mock.calls.length]).toEqual([102, 1]);
  });

  it('contains a gift that came after a claim without a new version', async () => {
    // The server has given 30 for the claim and then 7 more, under the same version. The version
    // alone thus does not show that this save is newer than the claim.
    const save = { ...server.lastUpload(30 + 7), version: server.last.version + 1 };
    manager.applyServerAmounts(save.version, () => manager.userResData.setResourceByType(Coin, 23 + 30));
    server.save = save;
    await PlayerManager.queryLatestUserData(true);
    expect(coins()).toBe(23 + 30 + 7);
  });

  it('does not change the reward of a claim if it does not contain the claim yet', async () => {
    // This save was made before the claim and has 20 coins, while the signed request carries 23.
    server.save = server.lastUpload();
    const message = create(pb.NcReceiveActivityRankRewardSchema);
    PlayerManager.signRequestWithUploadUserData(message, { rawData: message, msgRawData: undefined });
    await PlayerManager.queryLatestUserData(true);
    const coinsIn = (save?: pb.UserData) => save?.resourceData?.resMap.find(({ type }) => type === Coin)?.value ?? 0;
    // The callback receives the save that was sent and the current one, and adds what changed
    // between them. As the fetched save was an old one, both have the same coins and the result
    // stays 53.
    manager.applyServerAmounts((message.saveData?.version ?? 0) + 1, (sent, live) =>
      manager.userResData.setResourceByType(Coin, 23 + 30 + coinsIn(live) - coinsIn(sent)),
    );
    expect(coins()).toBe(23 + 30);
  });

  it.each([
    ['not granted if the server has only added gifts to an older save', false],
    ['granted if the game has already fetched the reward', true],
  ])('shows that a claim without a response was %s', async (_what, isGranted) => {
    // Must be made before the next upload, since lastUpload() builds on the newest one. Both gifts
    // have the same version, and both saves lack the request that follows.
    const gifts = [7, 9].map((coins) => server.lastUpload(coins));
    PlayerManager.forceSync();
    // Made after the upload, so this save contains it together with the 30 coins of the reward.
    const reward = server.lastUpload(30);
    const [first, second] = isGranted ? [reward, reward] : gifts;
    server.save = first;
    await PlayerManager.queryLatestUserData(true);
    await server.answer({ succeeded: false });
    server.save = second;
    // Two gifts to the older save must not pass for a reward just because the server save has
    // changed again.
    expect(await PlayerManager.settleLastUpload()).toBe(isGranted);
  });

  it('does not count as an upload, because it does not contain what was played since', async () => {
    const uploaded: unknown[] = [];
    saveUploaded.attach('test', (version) => uploaded.push(version));
    const version = server.last.version + 9;
    server.save = { ...server.lastUpload(30), version };
    await PlayerManager.queryLatestUserData();
    // The version is taken over as the one the server has, but no upload is announced: the three
    // unsent coins are not in that save.
    expect([uploaded, manager.lastUpedUserDataVersion]).toEqual([[], version]);
    for (const succeeded of [false, true]) {
      PlayerManager.forceSync();
      await server.answer({ succeeded });
    }
    saveUploaded.detach('test');
    // A failed upload is announced without a version, a successful one with its own.
    expect(uploaded).toEqual([undefined, server.last.version]);
  });

  it('is not changed by an older response that arrives later', async () => {
    const older = server.lastUpload(30);
    const newer = server.lastUpload(79);
    // One version above `newer`, which already is one above the upload, so it is clearly later
    // than `older`.
    server.save = { ...newer, version: newer.version + 1 };
    await PlayerManager.queryLatestUserData();
    PlayerManager.updateLatestUserData(older, false);
    // 23 + 79 = 102. The older save has 49 coins fewer than the newer one, and that difference
    // must not be taken off.
    expect(coins()).toBe(102);
  });

  it('requires a restart if another device has played', async () => {
    const restart = vi.fn();
    saveReplaced.attach('test', restart);
    // A save with a higher version that does not build on the upload of this page. It cannot be
    // merged, so the game keeps its 23 coins, asks once for a restart and stops saving.
    server.save = serverSave((manager.lastUpedUserDataVersion ?? 0) + 9, 99);
    await PlayerManager.queryLatestUserData();
    saveReplaced.detach('test');
    expect([coins(), restart.mock.calls.length, PlayerManager.synchronizeUserData()]).toEqual([23, 1, false]);
  });

  it('changes nothing if this page has started with it', async () => {
    const restart = vi.fn();
    saveReplaced.attach('test', restart);
    server.save = serverSave(400, 99);
    // The page starts with the very save that it fetches later, so the high version is no sign of
    // another device.
    PlayerManager.latestUserData = server.save;
    start();
    await PlayerManager.queryLatestUserData();
    saveReplaced.detach('test');
    expect([coins(), restart.mock.calls]).toEqual([99, []]);
  });

  it('changes nothing if it is the upload before a refused one', async () => {
    server.save = server.lastUpload();
    PlayerManager.forceSync();
    // The server has turned down the upload with 23 coins and still has the one with 20. That is
    // an older state of this game, not a loss to take over.
    await server.answer({ succeeded: false, code: EnErrorCode.CODE_INVALID_SYNC_STATE });
    await PlayerManager.requestLatestUserData(true);
    expect(coins()).toBe(23);
  });

  it('does not replace the local save if the page crashes after several fetches', async () => {
    PlayerManager.synchronizeUserData();
    server.save = server.lastUpload();
    // Repeated fetches must not make the server save look newer than the local one, which has the
    // three unsent coins.
    for (let fetch = 0; fetch < 3; fetch++) await PlayerManager.queryLatestUserData();
    start();
    expect(coins()).toBe(23);
  });

  it('does not replace progress if it changes several times, and then the page crashes', async () => {
    for (const gift of [1, 2, 3]) {
      // Each gift counts from the same upload, so the server has 21, 22 and then 23 coins. The
      // total gain is 3, not 1 + 2 + 3.
      server.save = { ...server.lastUpload(gift), version: server.last.version + gift };
      await PlayerManager.queryLatestUserData(true);
    }
    PlayerManager.latestUserData = server.save;
    start();
    expect(coins()).toBe(23 + 3);
  });

  it('removes nothing if the server has lost its last changes', async () => {
    const backup = server.lastUpload();
    server.save = server.lastUpload(79);
    await PlayerManager.queryLatestUserData();
    // Going back from 99 to 20 coins would look like a loss of 79. A save with a lower version
    // must not be merged as a change.
    server.save = backup;
    await PlayerManager.queryLatestUserData();
    expect(coins()).toBe(102);
  });

  it('is not used if it is empty', async () => {
    server.save = serverSave(0, 0);
    await PlayerManager.requestLatestUserData(true);
    expect(coins()).toBe(23);
  });

  it('is fetched again if an upload was sent meanwhile', async () => {
    let fetches = 0;
    server.fetchSave = async () => {
      // The first reply has a gift of 50 and is prepared before the new upload; later ones show
      // the server after it.
      const save = server.lastUpload(fetches++ ? 0 : 50);
      if (fetches > 1) return save;
      manager.userResData.addResource(Coin, 1);
      PlayerManager.forceSync();
      return save;
    };
    await PlayerManager.requestLatestUserData();
    // The first reply is out of date when it arrives and is dropped, so the result is 23 + 1 and
    // not 74.
    expect([coins(), fetches]).toEqual([24, 2]);
  });

  it('does not overwrite progress if the game has created its manager during the request', async () => {
    manager.onAppEnterBackground();
    new Entry();
    const save = server.lastUpload();
    server.fetchSave = async () => {
      // Starts the manager while the request is under way. The reply then meets a running game and
      // must not be treated like a save to start from.
      if (!PlayerManager.instance) start();
      return save;
    };
    await PlayerManager.queryLatestUserData();
    expect(coins()).toBe(23);
  });

  it('is requested three times', async () => {
    let tries = 0;
    server.fetchSave = () => Promise.reject(new Error(String(++tries)));
    // The caller sees the general error after the third try, not the one from the server.
    await expect(PlayerManager.queryLatestUserData()).rejects.toThrow('query latest user data failed.');
    expect(tries).toBe(3);
  });
});

describe('the start of the game', () => {
  // The local save has 8 coins, the server save 1. In the last case the server version is the
  // lowest of all, but the local save belongs to another id and does not count.
  it.each([
    { name: 'uses the local save if it is newer', version: 5, uid: 'u', coins: 8 },
    { name: 'uses the server save if it is newer', version: 500, uid: 'u', coins: 1 },
    { name: 'does not use the local save of another player', version: 0, uid: 'v', coins: 1 },
  ])('$name', ({ version, uid, coins: expected }) => {
    manager.userResData.addResource(Coin, 8);
    PlayerManager.forceSync();
    PlayerManager.userDataState = { player: { userInfo: { uid, token: 't' } } };
    PlayerManager.latestUserData = serverSave(version, 1);
    start();
    expect(coins()).toBe(expected);
  });

  it('keeps what was played since an upload whose response was lost, and adds what the server has given', () => {
    PlayerManager.forceSync();
    // The upload did arrive and gained seven coins. With the five played since, the start must
    // give 12.
    PlayerManager.latestUserData = server.lastUpload(7);
    manager.userResData.addResource(Coin, 5);
    PlayerManager.synchronizeUserData();
    start();
    expect(coins()).toBe(12);
  });

  it.each([0, 7])('begins a new day on event boards if the server has added %i coins since yesterday', async (gift) => {
    PlayerManager.forceSync();
    await server.answer();
    PlayerManager.latestUserData = server.lastUpload(gift);
    TickManager.syncTimestamp(TickManager.timestamp + 86_400);
    start();
    // The last login must still lie on the previous day after the start, with a merged gift and
    // without one. Otherwise nothing could tell that a new day has begun.
    expect([coins(), TickManager.isTimeToday(manager.userData.playerData.lastLoginTime)]).toEqual([gift, false]);
  });

  it.each([
    { name: 'are damaged', spoil: (store: MemoryStore, key: string) => store.set(key, '10:12:0:AAA') },
    { name: 'are missing', spoil: (store: MemoryStore, key: string) => store.remove(key) },
  ])('keeps unsent progress if the copies of the server save $name', async ({ spoil }) => {
    const store = new MemoryStore();
    connectPorts({ store });
    // PrefUtils caches texts. Without clearing the cache it would not read from the newly
    // connected store.
    PrefUtils.prefCache.clear();
    start();
    PlayerManager.forceSync();
    PlayerManager.latestUserData = server.lastUpload();
    await server.answer();
    manager.userResData.addResource(Coin, 5);
    PlayerManager.synchronizeUserData();
    PrefUtils.prefCache.clear();
    // Keys with this part hold the copies of the server save, which merging needs. The local save
    // itself stays intact, so its five unsent coins must survive without them.
    for (const key of store.values.keys()) if (key.includes('-server-')) spoil(store, key);
    start();
    expect(coins()).toBe(5);
  });

  it('keeps unsent progress if only the newest upload could not be copied', async () => {
    const store = new MemoryStore();
    connectPorts({ store });
    PrefUtils.prefCache.clear();
    start();
    const { set } = store;
    for (const isFull of [false, false, true]) {
      // Refuses the third copy as a full storage would. Texts of one character still pass, and
      // other keys are not affected.
      store.set = (key, text) =>
        isFull && key.includes('-server-') && text.length > 1 ? expect.fail('full') : set.call(store, key, text);
      PlayerManager.forceSync();
      await server.answer();
    }
    PlayerManager.latestUserData = server.lastUpload();
    manager.userResData.addResource(Coin, 5);
    PlayerManager.synchronizeUserData();
    PrefUtils.prefCache.clear();
    start();
    expect(coins()).toBe(5);
  });

  it('keeps an upload that did not arrive if another device has uploaded in the same second', () => {
    const save = serverSave(20, 9);
    // Both saves get the same login time, so the time cannot decide which of them is newer.
    if (save.data?.playerData) save.data.playerData.lastLoginTs = TickManager.timestamp;
    PrefUtils.clearAll();
    PlayerManager.latestUserData = save;
    start();
    manager.userResData.addResource(Coin, 5);
    PlayerManager.forceSync();
    start();
    // 9 + 5 = 14. The server save still is the one with 9, as the upload stays unanswered.
    expect(coins()).toBe(14);
  });

  it('does not return to an old local save that could not be overwritten', () => {
    const store = new MemoryStore();
    connectPorts({ store });
    start();
    for (let step = 0; step < 50; step++) PlayerManager.forceSync();
    store.set = () => expect.fail('full');
    // Two starts are needed: the first cannot replace the old local save, so the second meets it
    // again and must still choose the server's.
    for (const version of [200, 201]) {
      PrefUtils.prefCache.clear();
      PlayerManager.latestUserData = serverSave(version, 6);
      start();
    }
    expect(coins()).toBe(6);
  });

  it('reports no lost progress if the storage is full and the response to the last upload has not arrived', async () => {
    const store = new MemoryStore();
    connectPorts({ store });
    start();
    PlayerManager.forceSync();
    await server.answer();
    const { set } = store;
    store.set = (key, text) => (text.length > 1 ? expect.fail('full') : set.call(store, key, text));
    manager.userResData.addResource(Coin, 5);
    PlayerManager.forceSync();
    PlayerManager.latestUserData = server.lastUpload();
    PrefUtils.prefCache.clear();
    start();
    // The upload contains the five coins although its response is missing, so the player must not
    // be told that something was lost.
    expect([coins(), manager.hasLostProgress]).toEqual([5, false]);
  });

  it('uses the last upload if the storage was full and has an older save that was never uploaded', async () => {
    const store = new MemoryStore();
    connectPorts({ store });
    start();
    PlayerManager.forceSync();
    await server.answer();
    manager.userResData.addResource(Coin, 5);
    PlayerManager.synchronizeUserData();
    const { set } = store;
    store.set = (key, text) => (text.length > 1 ? expect.fail('full') : set.call(store, key, text));
    manager.userResData.addResource(Coin, 8);
    manager.onAppEnterBackground();
    // The device still has the save with 5 coins, never uploaded, but the background upload has
    // all 13. Unsent does not mean newer here.
    PlayerManager.latestUserData = server.lastUpload();
    PrefUtils.prefCache.clear();
    start();
    expect(coins()).toBe(13);
  });

  it('restores a save that was set aside because the server did not know the account', () => {
    manager.userResData.addResource(Coin, 5);
    PlayerManager.forceSync();
    // Version 3 is below the local one, as with an account that begins anew.
    PlayerManager.latestUserData = serverSave(3, 0);
    manager.userData.setAside();
    start();
    expect(coins()).toBe(5);
  });

  describe('if the player was logged in with another account', () => {
    // Sets the current save aside while the manager still belongs to the old account, then starts
    // with the given id. The default save is created for each call, so writing the id into it
    // affects no other test.
    const returnAs = (uid: string, save = serverSave(3, 0)) => {
      manager.userData.setAside();
      PlayerManager.userDataState = { player: { userInfo: { uid, token: 't' } } };
      Object.assign(save.data?.playerData ?? expect.fail('no player data'), { userId: uid });
      PlayerManager.latestUserData = save;
      start();
    };

    it('restores the save that was set aside', () => {
      manager.userResData.addResource(Coin, 5);
      PlayerManager.forceSync();
      returnAs('v');
      manager.userResData.addResource(Coin, 8);
      PlayerManager.forceSync();
      returnAs('u');
      // Each account gets its own amount back: 5 for the first, 8 for the second, and not the sum.
      expect(coins()).toBe(5);
      returnAs('v');
      expect(coins()).toBe(8);
    });

    it.each([0, 1])('adds gifts to unsent progress if the server has raised the version by %i', async (increase) => {
      manager.userResData.addResource(Coin, 5);
      PlayerManager.forceSync();
      await server.answer();
      const save = server.lastUpload(10);
      // Overrides the version that lastUpload() has set, to cover a gift that came without a new
      // version.
      Object.assign(save, { version: server.last.version + increase });
      manager.userResData.addResource(Coin, 2);
      PlayerManager.synchronizeUserData();
      returnAs('v');
      PlayerManager.forceSync();
      returnAs('u', save);
      // 5 uploaded, 10 given by the server and 2 unsent make 17, although another account has
      // played in between.
      expect([coins(), manager.hasLostProgress]).toEqual([17, false]);
    });

    it('keeps unsent progress if the storage has become too full for one copy of the server save', async () => {
      const store = new MemoryStore();
      connectPorts({ store });
      PrefUtils.prefCache.clear();
      start();
      for (const gain of [5, 1, 1]) {
        manager.userResData.addResource(Coin, gain);
        PlayerManager.forceSync();
        await server.answer();
      }
      const uploaded = server.lastUpload();
      manager.userResData.addResource(Coin, 2);
      PlayerManager.synchronizeUserData();
      const { set } = store;
      // Just one of the copies fails while the save is set aside; the rest must be enough to
      // recognise the upload.
      store.set = (key, text) => (key.endsWith('aside-u-server-0') ? expect.fail('full') : set.call(store, key, text));
      returnAs('v');
      PlayerManager.forceSync();
      PrefUtils.prefCache.clear();
      returnAs('u', uploaded);
      // 5 + 1 + 1 were uploaded and 2 were not, which makes 9.
      expect([coins(), manager.hasLostProgress]).toEqual([9, false]);
    });

    it('uses the server save if another device has continued meanwhile', async () => {
      manager.userResData.addResource(Coin, 5);
      PlayerManager.forceSync();
      await server.answer();
      returnAs('v');
      returnAs('u', serverSave(50, 9));
      // The five coins had been accepted by the server before the other device went on, so
      // replacing them is not a loss.
      expect([coins(), manager.hasLostProgress]).toEqual([9, false]);
    });
  });

  it('uses the server save if the local save is damaged', () => {
    // Not valid JSON, so reading fails and the model begins with its defaults. Even a server save
    // with version 0 must then be used.
    PrefUtils.setString('OrmelMerge-Beta-v8', '{{');
    PlayerManager.latestUserData = serverSave(0, 6);
    start();
    expect(coins()).toBe(6);
  });
});
