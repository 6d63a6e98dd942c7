/*
 * Plays random lives of one player against a server in memory, to find orders of play, lost
 * answers and closed pages after which gifts or progress no longer add up. `Life` is both sides:
 * it opens and closes the `PlayerManager` page and, as its `SaveServer`, takes the uploads. An
 * upload goes through `exchange` to `receive`, which stores the new account, and the result goes
 * back to the page if that is still open. Broken rules are noted in `fault` and checked after the
 * life. `PlayerManager` and the ports are global, so lives must run one after another.
 */
import { create } from '@bufbuild/protobuf';
import { afterEach, expect, test } from 'vitest';
import { PlayerManager } from '#data/PlayerManager';
import type { SaveServer, UploadOutcome } from '#data/SaveServer';
import { saveReplaced } from '#data/saveMoments';
import { fillSaveTables } from '#data/testTables';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/EventManager';
import { PrefUtils } from '#framework/PrefUtils';
import { connectPorts, resetPorts } from '#framework/ports';
import { RandomGenerator } from '#framework/RandomGenerator';
import { ResourceType } from '#framework/ResourceDefine';
import { RunLoop } from '#framework/RunLoop';
import { HandClock, MemoryStore } from '#hosts/headless/HeadlessHost';
import { EnErrorCode } from '#schema/apiMsg';
import { decode, encode, make } from '#schema/codec';
import * as pb from '#schema/pb';
import { type Account, noRecords } from '../accounts/Account';
import { Refusal } from '../Refusal';
import { applyUpload, isPaid, withGrant } from './applyUpload';
import { readPart } from './readPart';
import { Part, SaveChange } from './SaveChange';
import { type SaveParts, splitSave } from './saveParts';
import { servedSave } from './servedSave';

/*
 * Hundreds of short lives on two devices, with the real save on both sides and nothing between them but a line that goes
 * when it likes. LIFE=7 LIVES=1 brings one of them back.
 */

const LIVES = Number(process.env.LIVES ?? 100);
const FIRST = Number(process.env.LIFE ?? RandomGenerator.generateSeed() % 1_000_000);
const VISITS = 7;
/** Money is what diamonds were spent on: both together stay as many as were given. */
const { Coin, Diamond, Money } = ResourceType;
const GIFT = 10;

const player = { userId: 'u', userToken: 't', level: 1 };
const first = make(pb.UserDataSchema, { playerData: player, resourceData: { resMap: [{ type: Diamond, value: 0 }] } });
const turns = (): Promise<void> => new Promise((resolve) => setImmediate(resolve));

class Device {
  readonly store = new MemoryStore();
  /** What the player left here. */
  left = { version: 0, coins: 0 };
}

class Life implements SaveServer {
  /** What went wrong first, and how it came to that. */
  fault = '';
  private readonly story: string[] = [];
  private readonly random: RandomGenerator;
  /**
   * Only `receive` replaces the account. It passes 0 as the time, and `created` and `lastSeen` are
   * 0 too, so an upload may be at most 1000 versions above the stored save.
   */
  private account: Account = {
    ...{ ...noRecords, uid: 'u', token: 't', channelKey: '', created: 0, lastSeen: 0, claimed: [] },
    save: { version: 0, sign: '', parts: splitSave(first) },
  };
  private device = new Device();
  private page: PlayerManager | undefined;
  private clock = new HandClock();
  /**
   * Number of the next new claim. `step` may also draw this number without raising it, so claims
   * from 0 up to and including `claims` can be paid.
   */
  private claims = 0;
  private isAsking = false;
  private isInTunnel = false;
  /** The server refuses a save now and then, until the end. */
  private isMoody = true;

  constructor(
    seed: number,
    private readonly gifts: boolean,
    private readonly devices: readonly Device[],
  ) {
    // Each decision of a life draws from this generator, so a seed repeats the life only while the
    // number and order of the draws stay the same.
    this.random = new RandomGenerator(seed);
  }

  /** Visits to the devices; many end in a tunnel, where more steps are taken than anywhere else. */
  async run(): Promise<void> {
    for (let visit = 0; visit < VISITS; visit++) {
      this.open(this.oneOf(this.devices));
      for (let steps = this.oneOf([0, 0, 1, 1, 2, 4]); steps > 0 && this.page; steps--) await this.step();
      this.isInTunnel = this.below(3) > 0;
      for (let steps = this.below(12); steps > 0 && this.isInTunnel && this.page; steps--) {
        this.play();
        await this.sendSave();
      }
      this.leave(this.below(3) > 0);
      this.isInTunnel = false;
    }
    this.isMoody = false;
    // Each device has two turns, so the first one also meets what the second has uploaded in
    // between.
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
    // With gifts, 0 and 1 play, 2 to 4 upload, 5 to 7 claim, and 8 and 9 fetch the server's save.
    // Without gifts, 5 to 7 fetch it too.
    const kind = this.below(10);
    if (kind < 2) this.play();
    else if (kind < 5) await this.sendSave();
    else if (kind < 8 && this.gifts) await this.claim(this.below(2) ? this.claims++ : this.below(this.claims + 1));
    else await PlayerManager.queryLatestUserData().catch(() => {});
    await turns();
  }

  private play(): void {
    const purse = this.page?.userResData;
    purse?.addResource(Coin, 1);
    if (purse?.minusResource(Diamond, 1)) purse.addResource(Money, 1);
    if (this.below(3) === 0) PlayerManager.sync();
  }

  private async sendSave(): Promise<void> {
    PlayerManager.forceSync();
    // `forceSync` is not awaited. Three turns give its upload time to begin, then `isAsking` tells
    // when it has ended.
    for (let turn = 0; turn < 3 || this.isAsking; turn++) await turns();
  }

  /** Half of the gifts have something in them that cannot be laid over a running game. */
  private async claim(no: number): Promise<void> {
    const { page } = this;
    if (!page || this.isAsking || !PlayerManager.synchronizeUserData()) return;
    const letGo = PlayerManager.requests.begin();
    const message = create(pb.NcCdKeyRewardSchema);
    const record = PlayerManager.signRequestWithUploadUserData(message, { rawData: message, msgRawData: undefined });
    const pieces = no % 2;
    let change: SaveChange | undefined;
    // Runs in `receive`, on the account that already contains this upload. For a claim that was
    // paid before, `change` stays undefined and the page adds nothing.
    const give = (account: Account): Account => {
      if (isPaid(account, String(no))) return account;
      change = new SaveChange(account.save.parts);
      change.addResource(Diamond, GIFT);
      const scene = change.open(Part.Scene, pb.UserSceneDataSchema);
      scene.puzzleStep = (scene.puzzleStep ?? 0) + pieces;
      return withGrant(account, change.changed(), String(no));
    };
    await this.exchange(`claim ${no}`, record, message.saveData, give, ({ save }) => {
      const [given] = change?.items ?? [];
      if (!given) return;
      page.applyServerAmounts(save.version, (before, live) => {
        // Play goes on during the request, so what the page has changed since then is kept. If
        // `before` has 5 diamonds, the server makes them 15 and 2 were spent meanwhile, `since` is
        // -2 and the page gets 13.
        const since = amountIn(live.resourceData, Diamond) - amountIn(before?.resourceData, Diamond);
        page.userResData.setResourceByType(Diamond, given.amount + since);
        page.userData.sceneData.currentPuzzleStep += pieces;
      });
    });
    letGo();
  }

  private open(device: Device): void {
    this.story.push(`opens ${device === this.devices[0] ? 'the phone' : 'the tablet'}`);
    this.device = device;
    this.clock = new HandClock();
    connectPorts({ store: device.store, clock: this.clock, log: () => {} });
    // The cache and the queue are global and outlive the page. Values or tasks of the other device
    // must not reach this one.
    PrefUtils.prefCache.clear();
    RunLoop.serialQueue.clear();
    PlayerManager.server = this;
    PlayerManager.userDataState = { player: { userInfo: { uid: 'u', token: 't' } } };
    PlayerManager.latestUserData = this.served;
    const entry = new Entry();
    entry.addManager(EventManager);
    this.page = entry.addManager(PlayerManager);
    saveReplaced.attach('Socket', () => this.leave(false));
    const { version, coins } = device.left;
    // With two devices, progress may give way to that of the other one if there are gifts or if
    // the server's version has caught up. If 30 coins were left at version 12 and there are no
    // gifts, a server at version 10 must leave 30, while one at version 12 need not.
    const mayGiveWay = this.devices.length > 1 && (this.gifts || version <= this.account.save.version);
    this.expect(mayGiveWay || this.coins >= coins, `${this.coins} coins are left of ${coins}`);
  }

  /** Without time the page dies as it is, and so does what was played in the last seconds. */
  private leave(hasTime: boolean): void {
    const { page, device } = this;
    if (!page) return;
    this.story.push(hasTime ? 'leaves' : 'loses the page');
    // Goes first, so that nothing the page does while closing reaches this server.
    PlayerManager.server = undefined;
    // After a loss, `left` keeps its older values, so `open` asks only for the coins of the last
    // orderly end.
    if (hasTime) {
      page.onAppEnterBackground();
      device.left = { version: page.userData.version, coins: this.coins };
    }
    page.onDestroy();
    PlayerManager.stopSaving();
    this.page = undefined;
  }

  private get coins(): number {
    return this.page?.userResData.getResourceByType(Coin) ?? 0;
  }

  // The server, at the other end of the line

  async uploadSave(prepare: Parameters<SaveServer['uploadSave']>[0]): Promise<UploadOutcome> {
    if (this.isAsking) return { succeeded: false };
    const rawData = create(pb.NcUserSaveDataSchema);
    const record = prepare({ rawData, msgRawData: undefined });
    return this.exchange('a save', record, rawData);
  }

  async fetchSave(): Promise<pb.NsUserData> {
    if (this.isInTunnel) throw new Error('no line');
    // Taken before the wait, so the answer can be outdated when it arrives.
    const { served } = this;
    await this.meanwhile();
    return served;
  }

  async fetchConfig(): Promise<undefined> {}

  setAccount(): void {}

  private get served(): pb.NsUserData {
    return decode(pb.NsUserDataSchema, encode(pb.NsUserDataSchema, servedSave(this.account)));
  }

  private async exchange(
    what: string,
    record: unknown,
    sent: pb.NcUserSaveData | undefined,
    act = (account: Account): Account => account,
    answered = (_account: Account): void => {},
  ): Promise<UploadOutcome> {
    const { page } = this;
    this.isAsking = true;
    const isHeard = !this.isInTunnel;
    // A lost answer differs from a lost request: the server may have stored the upload, but the
    // page does not learn of it.
    const isAnswered = isHeard && this.below(3) > 0;
    this.story.push(`${what}${isAnswered ? '' : isHeard ? ', whose answer gets lost' : ' in a tunnel'}`);
    const code =
      isHeard && sent
        ? this.receive(decode(pb.NcUserSaveDataSchema, encode(pb.NcUserSaveDataSchema, sent)), act)
        : undefined;
    const { account } = this;
    await this.meanwhile();
    this.isAsking = false;
    // `record` belongs to a page that is gone, so no page is told the result. `isAsking` is reset
    // before this, or the next page could never upload.
    if (this.page !== page) return { succeeded: false };
    const succeeded = isAnswered && code === undefined;
    if (succeeded) answered(account);
    PlayerManager.onUserDataUploadComplete(record as never, succeeded);
    // `code` is undefined for an accepted upload and also for one that was not heard, so only an
    // answered refusal loads the server's save.
    if (!isAnswered || code === undefined) return { succeeded };
    // Without a line it is asked for with the next refusal.
    await PlayerManager.requestLatestUserData().catch(() => this.story.push('the save that counts does not come'));
    return { succeeded, code };
  }

  /** The code of a refusal. */
  private receive(upload: pb.NcUserSaveData, act: (account: Account) => Account): number | undefined {
    try {
      if (this.isMoody && this.below(8) === 0) throw new Refusal(EnErrorCode.CODE_INVALID_SYNC_STATE, 'a mood');
      // The account is replaced only after both the upload and `act` have succeeded, so a refusal
      // leaves it as it was.
      this.account = act(applyUpload(this.account, upload, 0).account);
    } catch (error) {
      if (!(error instanceof Refusal)) throw error;
      this.story.push(`refused: ${error.message}`);
      return error.code;
    }
    const paid = Array.from({ length: this.claims + 1 }, (_, no) => no).filter((no) =>
      isPaid(this.account, String(no)),
    );
    const { parts } = this.account.save;
    const pieces = readPart(parts, Part.Scene, pb.UserSceneDataSchema).puzzleStep ?? 0;
    // After the gifts 0, 1 and 3 there must be 30 diamonds, with the spent ones counted as Money,
    // and 2 pieces, from the odd gifts.
    this.expect(diamondsIn(parts) === GIFT * paid.length, `${diamondsIn(parts)} diamonds of ${paid.length} gifts`);
    this.expect(pieces === paid.filter((no) => no % 2).length, `${pieces} pieces of the gifts ${paid}`);
    return undefined;
  }

  /** Play goes on until an answer comes. */
  private async meanwhile(): Promise<void> {
    for (let steps = this.below(3); steps > 0 && this.page; steps--) {
      // Of the 16 values, 0 to 5 play, 6 to 9 let five seconds pass, 10 to 13 do nothing, 14
      // leaves in order and 15 loses the page.
      const kind = this.below(16);
      if (kind < 6) this.play();
      else if (kind < 10) this.clock.forward(5000);
      else if (kind > 13) this.leave(kind === 14);
      await turns();
    }
  }

  /** The page would take an error for a lost line. */
  private expect(isTrue: boolean, fault: string): void {
    if (!isTrue) this.fault ||= `${fault} after: ${this.story.join('; ')}`;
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
  const purse = readPart(parts, Part.Resources, pb.UserResourceDataSchema);
  return amountIn(purse, Diamond) + amountIn(purse, Money);
}

// The handler and the ports are global and would otherwise reach into the next test.
afterEach(() => {
  saveReplaced.detach('Socket');
  resetPorts();
});

test.each([
  ['what the server gives counts once, and whole', true, 2],
  ['where nothing is given, whoever has played most keeps it', false, 2],
  ['on one device nothing is lost that was played', true, 1],
])(`%s (${LIVES} lives from ${FIRST})`, { timeout: 900_000 }, async (_what, gifts, devices) => {
  fillSaveTables();
  for (let seed = FIRST; seed < FIRST + LIVES; seed++) {
    const life = new Life(
      seed,
      gifts,
      Array.from({ length: devices }, () => new Device()),
    );
    await life.run();
    expect(life.fault, `life ${seed}`).toBe('');
  }
});
