import { create } from '@bufbuild/protobuf';
import { afterEach, expect, test } from 'vitest';
import { readLocalSave } from '#data/local/localSave';
import { PlayerManager } from '#data/PlayerManager';
import { saveReplaced } from '#data/saveMoments';
import type { SaveServer, UploadOutcome } from '#data/sync/SaveServer';
import { fillSaveTables } from '#data/testing/testTables';
import { RunLoop } from '#framework/async/RunLoop';
import { GameSynchronizeKey } from '#framework/constants/GameConst';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { PrefUtils } from '#framework/host/PrefUtils';
import { connectPorts, resetPorts } from '#framework/host/ports';
import { TickManager } from '#framework/time/TickManager';
import { RandomGenerator } from '#framework/utils/RandomGenerator';
import { ManualClock, MemoryStore } from '#hosts/headless/HeadlessHost';
import type { UploadRecord } from '#net/ports';
import { EnErrorCode } from '#schema/apiMsg';
import { decode, encode, make } from '#schema/codec';
import * as pb from '#schema/pb';
import { type Account, noRecords } from '../accounts/Account';
import { isGranted } from '../accounts/isGranted';
import { Refusal } from '../Refusal';
import { gameLog } from '../scenarios/gameLog';
import { applyUpload } from './applyUpload';
import { grant } from './grant';
import { readPart } from './readPart';
import { SaveChange } from './SaveChange';
import { type SaveParts, splitSave } from './saveParts';
import { servedSave } from './servedSave';

/*
 * Simulates many players on one or two devices, with the real save code of the game and the server. The connection
 * fails at random. The server works on several requests at once: it answers some requests for the save before it has
 * stored a claim that is running.
 * `npm run test:connection` runs a longer version, with new players each time. An error names the seed of the player:
 * `STORM_SEED=7 STORM_TROUBLES=1 npm run unit -- server/save` repeats the player with seed 7.
 */

const PLAYER_COUNT = 3 * Number(process.env.STORM_TROUBLES ?? 30);
const FIRST_SEED = Number(process.env.STORM_SEED ?? 1);
const VISITS = 7;
/**
 * In this test, the player gets 1 Money for each spent diamond. So diamonds and Money together must equal the granted
 * diamonds.
 */
const { Coin, Diamond, Money } = ResourceType;
const GIFT = 10;
const SAVE_KEY = GameSynchronizeKey.UserDataKey;

const player = { userId: 'u', userToken: 't', level: 1 };
const first = make(pb.UserDataSchema, { playerData: player, resourceData: { resMap: [{ type: Diamond, value: 0 }] } });
const finishPromises = (): Promise<void> => new Promise((resolve) => setImmediate(resolve));

class Device extends MemoryStore {
  /** Coins that the next page on this device must have at least. */
  left = 0;
  /** True if the storage refuses all saves. */
  isFull = false;

  override set(key: string, value: string): void {
    if (this.isFull && value.length > 100) throw new Error('The storage is full.');
    super.set(key, value);
  }

  /** Coins in the local save. */
  get coins(): number {
    const { userData } = JSON.parse(this.get(SAVE_KEY) ?? '{}') as { userData?: unknown };
    return amountIn(readLocalSave(userData).resourceData, Coin);
  }

  /** Damages a copy of the server save. */
  damageCopy(slot: number): void {
    const key = `${SAVE_KEY}-server-${slot}`;
    this.values.set(key, this.get(key)?.slice(0, -9) ?? '');
  }
}

class SimulatedPlayer implements SaveServer {
  /** The first error, with the steps that led to it. */
  firstError = '';
  private readonly steps: string[] = [];
  private readonly random: RandomGenerator;
  private account: Account = {
    ...{ ...noRecords, uid: 'u', token: 't', channelKey: '', created: 0, lastSeen: 0, claimed: [] },
    save: { version: 0, sign: '', parts: splitSave(first) },
  };
  /** While the server is storing an upload or claim, the account without it. The server still sends this save. */
  private oldAccount: Account | undefined;
  /** True if the last fetched save was such an old one. */
  private hasFetchedOldSave = false;
  private device = new Device();
  private page: PlayerManager | undefined;
  private clock = new ManualClock();
  private now = 1_700_000_000;
  private claims = 0;
  private pushes = 0;
  private isAsking = false;
  private isOffline = false;
  /** True after the last visit. Then the server refuses no uploads and gives no gifts at random. */
  private isEnding = false;

  constructor(
    seed: number,
    private readonly gifts: boolean,
    private readonly devices: readonly Device[],
    /** True if the storages are sometimes full and sometimes lose data. Then gifts can be lost, but never count twice. */
    private readonly hasBadStorage: boolean,
  ) {
    this.random = new RandomGenerator(seed);
  }

  /**
   * Plays on random devices. In many visits the connection is lost, and the player continues offline.
   * At the end, the first device and the server must have the same number of diamonds.
   */
  async run(): Promise<void> {
    for (let visit = 0; visit < VISITS; visit++) {
      this.open(this.oneOf(this.devices));
      for (let steps = this.oneOf([0, 0, 1, 1, 2, 4]); steps > 0 && this.page; steps--) await this.step();
      this.isOffline = this.below(3) > 0;
      for (let steps = this.below(12); steps > 0 && this.isOffline && this.page; steps--) {
        this.play();
        await this.sendSave();
      }
      this.leave(this.below(3) > 0);
      this.isOffline = false;
    }
    this.isEnding = true;
    for (const device of [...this.devices, ...this.devices]) {
      this.open(device);
      for (let tries = 0; tries < 9; tries++) {
        if (!this.page) this.open(device);
        this.play();
        await this.sendSave();
      }
      this.leave(true);
    }
    this.open(this.devices[0] ?? this.device);
    const [here, there] = [this.page?.userData.getSyncData().parts ?? new Map(), this.account.save.parts];
    this.expect(diamondsIn(here) === diamondsIn(there), 'The server has other diamonds than the page');
    this.leave(true);
  }

  private async step(): Promise<void> {
    const kind = this.below(this.gifts ? 13 : 10);
    if (kind < 2) this.play();
    else if (kind < 5) await this.sendSave();
    else if (kind < 8 && this.gifts) await this.claim(this.below(2) ? this.claims++ : this.below(this.claims + 1));
    else if (kind < 10) {
      await PlayerManager.queryLatestUserData().catch(() => {});
      PlayerManager.sync();
    } else await this.push();
    await finishPromises();
  }

  private play(): void {
    const purse = this.page?.userResData;
    purse?.addResource(Coin, 1);
    if (purse?.minusResource(Diamond, 1)) purse.addResource(Money, 1);
    if (this.below(3) === 0) PlayerManager.sync();
  }

  private async sendSave(): Promise<void> {
    PlayerManager.forceSync();
    for (let turn = 0; turn < 3 || this.isAsking; turn++) await finishPromises();
  }

  /** Claims a gift of diamonds. Every second gift also raises `puzzleStep`, which is in another part of the save. */
  private async claim(no: number): Promise<void> {
    const { page } = this;
    if (!page || this.isAsking || !(await this.isSettled()) || this.page !== page) return;
    if (!PlayerManager.synchronizeUserData()) return;
    const letGo = PlayerManager.requests.begin();
    const message = create(pb.NcReceiveActivityRankRewardSchema);
    const record = PlayerManager.signRequestWithUploadUserData(message, { rawData: message, msgRawData: undefined });
    const pieces = no % 2;
    const isClaimed = () => isGranted(this.account, String(no));
    const wasClaimed = isClaimed();
    let change: SaveChange | undefined;
    const give = (account: Account): Account => {
      if (isGranted(account, String(no))) return account;
      change = new SaveChange(account.save.parts);
      change.addResource(Diamond, GIFT);
      const scene = change.open('sceneData');
      scene.puzzleStep = (scene.puzzleStep ?? 0) + pieces;
      return grant(account, change, String(no)).account;
    };
    const outcome = await this.exchange(`claim ${no}`, record, message.saveData, give, ({ save }) => {
      const [given] = change?.items ?? [];
      if (!given) return;
      page.applyServerAmounts(save.version, (before, live) => {
        const since = amountIn(live.resourceData, Diamond) - amountIn(before?.resourceData, Diamond);
        page.userResData.setResourceByType(Diamond, given.amount + since);
        page.userData.sceneData.currentPuzzleStep += pieces;
      });
    });
    letGo();
    if (outcome.succeeded || outcome.code !== undefined || this.page !== page || wasClaimed) return;
    // Like the queue of the game, asks if the server has granted the claim without a response.
    await PlayerManager.settleLastUpload().then(
      (isInSave) => {
        const isRight = isInSave === isClaimed() || this.hasFetchedOldSave;
        this.expect(isRight, `Claim ${no} counts as ${isInSave ? '' : 'not '}granted`);
      },
      () => {},
    );
  }

  /** Adds a gift, with or without a new version, and tells the page about it. */
  private async push(): Promise<void> {
    const { save } = this.account;
    const change = new SaveChange(save.parts);
    change.addResource(Diamond, GIFT);
    const parts = new Map([...save.parts, ...change.changedParts()]);
    // If the copies of the server save are lost, a higher version replaces the progress on this device.
    const version = save.version + (this.hasBadStorage ? 0 : this.below(2));
    this.account = { ...this.account, save: { ...save, version, sign: '', parts } };
    this.pushes++;
    this.steps.push('a pushed gift');
    await PlayerManager.queryLatestUserData(true).catch(() => this.steps.push('cannot fetch the gift'));
  }

  private open(device: Device): void {
    this.steps.push(`opens ${device === this.devices[0] ? 'the phone' : 'the tablet'}`);
    this.device = device;
    if (this.hasBadStorage) this.spoilStorage(device);
    this.clock = new ManualClock();
    this.now += 60;
    TickManager.syncTimestamp(this.now);
    connectPorts({
      store: device,
      clock: this.clock,
      log: (_level, ...words) => gameLog()(words),
    });
    PrefUtils.prefCache.clear();
    RunLoop.serialQueue.clear();
    PlayerManager.server = this;
    PlayerManager.userDataState = { player: { userInfo: { uid: 'u', token: 't' } } };
    PlayerManager.latestUserData = this.served;
    const entry = new Entry();
    entry.addManager(EventManager);
    this.page = entry.addManager(PlayerManager);
    saveReplaced.attach('Socket', () => this.leave(false));
    const purse = readPart(this.account.save.parts, 'resourceData');
    // Progress that was never uploaded can be replaced by that of another device, and the other way round if the storage
    // has lost the copies of the server save.
    const isOnlyDevice = this.devices.length === 1;
    const uploaded = isOnlyDevice || !this.hasBadStorage ? amountIn(purse, Coin) : 0;
    const coins = Math.max(uploaded, isOnlyDevice ? device.left : 0);
    this.expect(this.coins >= coins, `${this.coins} coins are left of ${coins}`);
  }

  private spoilStorage(device: Device): void {
    device.isFull = this.below(4) === 0;
    if (device.isFull) this.steps.push('its storage is full');
    if (this.below(4)) return;
    device.damageCopy(this.below(3));
    this.steps.push('a copy of the server save is damaged');
  }

  /** Closes the page. If `hasTime` is false, the page crashes without saving. */
  private leave(hasTime: boolean): void {
    const { page, device } = this;
    if (!page) return;
    this.steps.push(hasTime ? 'leaves' : 'loses the page');
    PlayerManager.server = undefined;
    if (hasTime) page.onAppEnterBackground();
    device.left = hasTime && !device.isFull ? this.coins : device.coins;
    page.onDestroy();
    PlayerManager.stopSaving();
    this.page = undefined;
  }

  private get coins(): number {
    return this.page?.userResData.getResourceByType(Coin) ?? 0;
  }

  // Server side of the simulation

  async uploadSave(prepare: Parameters<SaveServer['uploadSave']>[0]): Promise<UploadOutcome> {
    if (this.isAsking || !(await this.isSettled())) return { succeeded: false };
    const rawData = create(pb.NcUserSaveDataSchema);
    const record = prepare({ rawData, msgRawData: undefined });
    return this.exchange('a save', record, rawData);
  }

  /** Like the queue of the game, asks for the server save before the next upload if the last one has failed. */
  private isSettled(): Promise<boolean> {
    const { page } = this;
    return PlayerManager.settleLastUpload().then(
      () => this.page === page && !this.isAsking,
      () => false,
    );
  }

  async fetchSave(): Promise<pb.NsUserData> {
    if (this.isOffline) throw new Error('offline');
    const { served, page } = this;
    this.hasFetchedOldSave = this.oldAccount !== undefined;
    await this.playWhileWaiting();
    if (this.page !== page) throw new Error('The page was closed.');
    return served;
  }

  async fetchConfig(): Promise<undefined> {}

  setAccount(): void {}

  private get served(): pb.NsUserData {
    return decode(pb.NsUserDataSchema, encode(pb.NsUserDataSchema, servedSave(this.oldAccount ?? this.account)));
  }

  private async exchange(
    what: string,
    record: UploadRecord,
    sent: pb.NcUserSaveData | undefined,
    act = (account: Account): Account => account,
    answered = (_account: Account): void => {},
  ): Promise<UploadOutcome> {
    const { page } = this;
    this.isAsking = true;
    const isHeard = !this.isOffline && this.below(9) > 0;
    const isAnswered = isHeard && this.below(3) > 0;
    this.steps.push(`${what}${isAnswered ? '' : isHeard ? ', whose response is lost' : ', which is lost'}`);
    await this.playWhileWaiting();
    const before = this.account;
    const code =
      isHeard && sent
        ? this.receive(decode(pb.NcUserSaveDataSchema, encode(pb.NcUserSaveDataSchema, sent)), act)
        : undefined;
    const { account } = this;
    this.oldAccount = before;
    await this.playWhileWaiting();
    this.oldAccount = undefined;
    await this.playWhileWaiting();
    this.isAsking = false;
    if (this.page !== page) return { succeeded: false };
    const succeeded = isAnswered && code === undefined;
    if (succeeded) {
      // Like the queue of the game, remembers which save the server has. Otherwise it would refuse the next upload.
      PlayerManager.userDataSnapshotMd5 = record.sign;
      answered(account);
    }
    PlayerManager.onUserDataUploadComplete(record as never, succeeded);
    if (!isAnswered || code === undefined) return { succeeded };
    // If this request fails, it is repeated after the next refusal.
    const fetched = PlayerManager.requestLatestUserData().then((isNew) => isNew && PlayerManager.sync());
    await fetched.catch(() => this.steps.push('cannot load the server save'));
    return { succeeded, code };
  }

  /** Handles an upload. Returns the error code if it is refused. */
  private receive(upload: pb.NcUserSaveData, act: (account: Account) => Account): number | undefined {
    try {
      if (!this.isEnding && this.below(8) === 0)
        throw new Refusal(EnErrorCode.CODE_INVALID_SYNC_STATE, 'refused at random');
      this.account = act(applyUpload(this.account, upload, 0).account);
    } catch (error) {
      if (!(error instanceof Refusal)) throw error;
      this.steps.push(`refused: ${error.message}`);
      return error.code;
    }
    const paid = Array.from({ length: this.claims + 1 }, (_, no) => no).filter((no) =>
      isGranted(this.account, String(no)),
    );
    const { parts } = this.account.save;
    const pieces = readPart(parts, 'sceneData').puzzleStep ?? 0;
    const gifts = paid.length + this.pushes;
    const duePieces = paid.filter((no) => no % 2).length;
    const isRight = (amount: number, due: number) => (this.hasBadStorage ? amount <= due : amount === due);
    this.expect(isRight(diamondsIn(parts), GIFT * gifts), `${diamondsIn(parts)} diamonds of ${gifts} gifts`);
    this.expect(isRight(pieces, duePieces), `${pieces} pieces of the gifts ${paid}`);
    return undefined;
  }

  /** Plays, lets time pass, gives a gift or closes the page, at random. */
  private async playWhileWaiting(): Promise<void> {
    for (let steps = this.below(3); steps > 0 && this.page; steps--) {
      const kind = this.below(16);
      if (kind < 6) this.play();
      else if (kind < 10) this.clock.forward(5000);
      else if (kind < 12 && this.gifts && !this.isEnding) void this.push();
      else if (kind > 13) this.leave(kind === 14);
      await finishPromises();
    }
  }

  /** Stores the first error instead of throwing it. The test checks it at the end. */
  private expect(isTrue: boolean, fault: string): void {
    if (!isTrue) this.firstError ||= `${fault} after: ${this.steps.join('; ')}`;
  }

  private oneOf<Each>(all: readonly Each[]): Each {
    return all[this.below(all.length)] ?? expect.fail('nothing to choose from');
  }

  private below(limit: number): number {
    return Math.floor(this.random.random() * limit);
  }
}

const amountIn = (purse: pb.UserResourceData | undefined, resource: ResourceType): number =>
  purse?.resMap.find(({ type }) => type === resource)?.value ?? 0;

function diamondsIn(parts: SaveParts): number {
  const purse = readPart(parts, 'resourceData');
  return amountIn(purse, Diamond) + amountIn(purse, Money);
}

afterEach(() => {
  saveReplaced.detach('Socket');
  resetPorts();
});

test.each([
  ['grants each gift once and completely on two devices', true, 2, false],
  ['keeps uploaded progress on two devices', false, 2, false],
  ['loses no progress on one device', true, 1, false],
  ['loses no progress on one device with a bad storage', true, 1, true],
  ['grants no gift twice on two devices with bad storages', true, 2, true],
])(
  `%s (${PLAYER_COUNT} simulated players from seed ${FIRST_SEED})`,
  { timeout: 900_000 },
  async (_what, hasGifts, devices, hasBadStorage) => {
    fillSaveTables();
    for (let seed = FIRST_SEED; seed < FIRST_SEED + PLAYER_COUNT; seed++) {
      const life = new SimulatedPlayer(
        seed,
        hasGifts,
        Array.from({ length: devices }, () => new Device()),
        hasBadStorage,
      );
      await life.run();
      expect(life.firstError, `player with seed ${seed}`).toBe('');
    }
  },
);
