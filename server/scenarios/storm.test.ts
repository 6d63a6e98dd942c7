import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { expect, test, vi } from 'vitest';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { RandomGenerator } from '#framework/utils/RandomGenerator';
import { MemoryStore } from '#hosts/headless/HeadlessHost';
import { EnErrorCode } from '#schema/apiMsg';
import { EnMid } from '#schema/pb';
import { readConfig } from '#tools/schema/packConfig';
import { GameServer } from '../GameServer';
import { answerStrictly } from '../testing/answerStrictly';
import { eventually } from '../testing/eventually';
import { BoardMoves } from './BoardMoves';
import { claimRank } from './claimRank';
import { EventMoves } from './EventMoves';
import { GamePage, LOSS_DETECTION_MS } from './GamePage';
import { gameLog } from './gameLog';
import { buy, preparePurchases } from './preparePurchases';
import { type Belongings, SaveTally } from './SaveTally';
import { typeCode } from './typeCode';

/** Number of random failures, and the seed for them. `npm run test:connection` can set both. */
const FAILURE_COUNT = Number(process.env.STORM_TROUBLES ?? 30);
const SEED = Number(process.env.STORM_SEED ?? 1);
const SPEED = 20;
/** Milliseconds until the game tries to connect again. */
const RETRY_MS = 1000 / SPEED;
/** Milliseconds of the game's clock until all changes are in the local save. */
const LOCAL_SAVE_MS = 5000;
const TABLES = readConfig([fileURLToPath(new URL('../../content/tables', import.meta.url))]);
const REWARD = { propsId: '1204001' };
const DIAMONDS = String(ResourceType.Diamond);
const REWARD_DIAMONDS = 30;
const PACK = { id: '180018', diamonds: 80 };
const ALREADY_GRANTED = ['CODE_GOT_REWARD', 'CODE_CD_KEY_USE_REPEAT'];
const PURCHASE = [EnMid.MID_NC_IAP_BUY, EnMid.MID_NC_IAP_SEARCH_BILL_ORDER, EnMid.MID_NC_IAP_FINISH_BUY];

const pause = (milliseconds: number): Promise<void> => new Promise((resolve) => setTimeout(resolve, milliseconds));

/** A player who continues while the connection, the server and the page fail at random. */
class RandomFailures {
  private readonly random = new RandomGenerator(SEED);
  private readonly tally = new SaveTally(this.random);
  private readonly board = new BoardMoves(this.random);
  private readonly events = new EventMoves();
  private readonly store = new MemoryStore();
  private page: GamePage | undefined;
  readonly steps: string[] = [];
  /** Number of diamonds that saves from the server have added, minus those that they have removed. */
  private diamondsFromServer = 0;
  /** Number of gifts from support. Each adds 1 Money, which nothing else in this test changes. */
  private supportGifts = 0;
  /**
   * Functions that claim the rewards that the player has not received yet, by name. All rewards have the same number of
   * diamonds.
   */
  private readonly unclaimed = new Map<string, (page: GamePage) => Promise<void>>();

  constructor(private readonly server: GameServer) {}

  private readonly failures: Record<string, (page: GamePage) => unknown> = {
    cut: ({ uid }) => this.server.controls.cutConnection(uid),
    'undetected cut': ({ uid }) => this.server.controls.cutConnection(uid, true),
    'server restart': () => this.server.restart(),
    'session lost': ({ uid }) => void setTimeout(() => this.server.controls.endSession(uid), this.below(50)),
    reload: () => this.reload(),
    // A crashed page loses what was played in the last seconds, so wait until everything is in the local save.
    'page crash': async (page) => {
      await page.wait(LOCAL_SAVE_MS);
      page.crash();
      this.page = undefined;
    },
    ...this.withFailures('claim', [EnMid.MID_NC_RECEIVE_ACTIVITY_RANK_REWARD], (page) => this.win(page)),
    ...this.withFailures('code', [EnMid.MID_NC_CD_KEY_REWARD], () => this.typeCode()),
    ...this.withFailures('purchase', PURCHASE, (page) => this.buy(page)),
    ...this.withFailures('firecrackers', [EnMid.MID_NC_EXCHANGE_BORN_PIECE], (page) =>
      this.events.exchangeFirecrackers(page),
    ),
    'gift from support': ({ uid }) => this.give(uid),
    'gifts while offline': ({ uid }) => {
      this.server.controls.cutConnection(uid, this.below(2) === 0);
      for (let gift = this.below(3); gift >= 0; gift--) this.give(uid);
    },
    'slow answers': () => this.server.controls.delayResponses(this.below(60)),
    'slow storage': () => this.server.controls.delayStorage(this.below(60)),
    'lost answer': () => this.server.controls.loseNextResponse(EnMid.MID_NC_USER_SAVE_DATA),
    'refused save': () => this.server.controls.refuseNext(EnErrorCode.CODE_FAIL, EnMid.MID_NC_USER_SAVE_DATA),
    'invalid save': () =>
      this.server.controls.refuseNext(EnErrorCode.CODE_INVALID_SYNC_STATE, EnMid.MID_NC_USER_SAVE_DATA),
    'hidden for a while': async (page) => {
      page.hide();
      await pause(this.below(80));
      page.show();
    },
  };

  async run(): Promise<void> {
    this.server.controls.setEvents(this.events.runs);
    const page = await this.reload();
    this.tally.begin(page.save.userData);
    page.save.userData.boardData?.boardData.initBoardData();
    this.board.begin(page);
    // The server must have a save of this device before the failures begin.
    await this.upload(page);
    for (let trouble = 0; trouble < FAILURE_COUNT; trouble++) {
      await this.play();
      await this.trouble();
      this.checkLive();
      if (this.below(2)) await this.playUntilConnected();
      this.checkLive();
    }
    this.server.faults.clear();
    while (this.unclaimed.size > 0) {
      await this.playUntilConnected();
      await this.claimAll();
    }
    await this.fetchOrders();
    await this.checkEverywhere();
  }

  /** Checks that the running game has lost nothing. Diamonds are left out, because some may still be on their way. */
  private checkLive(): void {
    if (!this.page || this.page.game.Socket.isOver) return;
    const without = ({ amounts, ...others }: Belongings) => ({ ...others, amounts: { ...amounts, [DIAMONDS]: 0 } });
    const after = `after ${this.steps.slice(-9).join(', ')}`;
    expect(without(SaveTally.read(this.page.save.userData)), after).toEqual(without(this.tally.expected()));
    this.checkEvents(after);
  }

  /** Checks the save after a reload, and then on a device that only has the server save. */
  private async checkEverywhere(): Promise<void> {
    await this.check('at the end');
    await this.upload(await this.reload());
    // Without the local save, the game must load everything from the server.
    this.page?.close();
    this.page = undefined;
    this.store.remove('OrmelMerge-Beta-v8');
    await this.check('with the server save only');
  }

  private async upload({ game, save, uid }: GamePage): Promise<void> {
    game.PlayerManager.forceSync();
    await eventually(() => expect(this.server.accounts.find(uid)?.save.version).toBe(save.userData.version));
  }

  private checkEvents(after: string): void {
    const [is, should] = this.events.progress;
    expect(is, after).toEqual(should);
  }

  private async check(when: string): Promise<void> {
    const { save } = await this.reload();
    const after = `${when}, after ${this.steps.join(', ')}`;
    expect(SaveTally.read(save.userData), after).toEqual(this.tally.expected());
    expect(BoardMoves.read(save.userData), after).toEqual(this.board.expected());
    expect(save.userResData.getResourceByType(ResourceType.Money), after).toBe(this.supportGifts);
    this.checkEvents(after);
  }

  private async play(): Promise<void> {
    for (let moves = this.below(6); moves >= 0; moves--) {
      const page = await this.playable();
      // The game may have lost its session during the `await`.
      if (page.game.Socket.isOver) continue;
      if (this.below(8) === 0)
        await this.tally.countOtherChanges(
          page.save.userData,
          () => this.events.move(),
          () => this.diamondsFromServer,
        );
      else if (this.below(2)) {
        this.board.move(page);
        this.events.updateExpected();
      } else this.tally.makeRandomChange(page.save.userData);
      if (this.below(10) === 0) page.game.PlayerManager.forceSync();
      else if (this.below(2)) page.game.PlayerManager.sync();
      if (this.below(3) === 0) await pause(this.below(30));
    }
  }

  private async playUntilConnected(): Promise<void> {
    do await this.play();
    while (!this.page?.isConnected);
    await pause(20);
  }

  /**
   * Creates variants of an action for which the server grants something: without failures, with a lost response, and
   * with connection losses at different times.
   */
  private withFailures(
    name: string,
    requests: readonly EnMid[],
    deal: (page: GamePage) => unknown,
  ): RandomFailures['failures'] {
    return {
      [name]: deal,
      [`${name} without an answer`]: (page) => {
        this.server.controls.loseNextResponse(requests[this.below(requests.length)]);
        return deal(page);
      },
      [`${name} while the connection is lost`]: (page) => {
        setTimeout(() => this.server.controls.cutConnection(page.uid, true), this.below(20));
        return deal(page);
      },
      // Waits for a random time, so that the action starts before, while or after the game connects again.
      [`${name} after a cut`]: async (page) => {
        this.server.controls.cutConnection(page.uid, this.below(2) === 0);
        await pause(this.below(4 * RETRY_MS));
        return deal(page);
      },
    };
  }

  private give(uid: string): void {
    this.server.controls.giveGoods(uid, { [ResourceType.Money]: 1 });
    this.supportGifts++;
  }

  /** Gives the player a reward and claims it at once. */
  private async win({ uid }: GamePage): Promise<void> {
    const sRecordId = `r${this.steps.length}`;
    this.server.controls.settleRanking(uid, { activityType: 40, rankType: 2, rank: 1, score: 9, ...REWARD, sRecordId });
    this.unclaimed.set(sRecordId, () => claimRank(sRecordId));
    await this.claimAll();
  }

  private async typeCode(): Promise<void> {
    const code = `C${this.steps.length}`;
    this.server.controls.writeCode(code, { rewards: REWARD.propsId });
    this.unclaimed.set(code, () => typeCode(code));
    await this.claimAll();
  }

  /** Claims all rewards. Failed claims stay in `unclaimed` and are tried again later. */
  private async claimAll(): Promise<void> {
    for (const [name, claim] of this.unclaimed) {
      const outcome = await claim(await this.playable()).then(() => 'paid', String);
      if (outcome !== 'paid' && !ALREADY_GRANTED.some((code) => outcome.includes(code))) continue;
      this.unclaimed.delete(name);
      this.tally.receive(REWARD_DIAMONDS);
    }
  }

  /** Starts a purchase. The player does not always wait for its end. */
  private buy(page: GamePage): Promise<unknown> {
    return Promise.race([buy(page, PACK.id), pause(this.below(60))]);
  }

  /** Waits until the goods of all paid orders have arrived. */
  private async fetchOrders(): Promise<void> {
    // A payment from the last page may still be running.
    const { uid } = await this.reload();
    await pause(100);
    const orders = () => this.server.accounts.find(uid)?.orders ?? [];
    while (orders().some(({ state }) => state === 'paid')) {
      await this.playUntilConnected();
      await (await this.playable()).game.SDKManager.Pay.orders.check();
    }
    const bought = orders().filter(({ state }) => state === 'finished').length;
    this.tally.receive(bought * PACK.diamonds);
  }

  private async trouble(): Promise<void> {
    const names = Object.keys(this.failures);
    const name = names[this.below(names.length)] ?? '';
    this.steps.push(name);
    if (process.env.STORM_LOG) console.log(`--- ${this.steps.length} ${name}`);
    await this.failures[name]?.(await this.playable());
  }

  /** Presses the button of an open connection prompt, and opens the page again if the game must restart. */
  private async playable(): Promise<GamePage> {
    const page = this.page ?? (await this.reload());
    if (page.game.Socket.isOver) return this.reload();
    if (page.hasPrompt) page.pressButton();
    return page;
  }

  private async reload(): Promise<GamePage> {
    this.page?.close();
    this.page = undefined;
    this.page = await GamePage.open({
      address: this.server.address,
      store: this.store,
      speed: SPEED,
      onLog: gameLog(),
      pressesButtons: true,
      tables: TABLES,
    });
    await preparePurchases(this.page);
    this.noteServed(this.page);
    this.noteEnd(this.page);
    await this.events.open(this.page);
    return this.page;
  }

  private noteServed(page: GamePage): void {
    const { PlayerManager } = page.game;
    const { updateUserDataDirectly } = PlayerManager;
    vi.spyOn(PlayerManager, 'updateUserDataDirectly').mockImplementation((data, announce) => {
      const before = page.amount(ResourceType.Diamond);
      updateUserDataDirectly(data, announce);
      this.diamondsFromServer += page.amount(ResourceType.Diamond) - before;
    });
  }

  /**
   * Ends the counting when the page stops saving. The bots may be in the middle of a step, whose result is not saved.
   */
  private noteEnd({ game: { PlayerManager } }: GamePage): void {
    const { stopSaving } = PlayerManager;
    vi.spyOn(PlayerManager, 'stopSaving').mockImplementation(() => {
      stopSaving();
      this.tally.endCounting?.();
      this.events.end();
    });
  }

  private below(limit: number): number {
    return Math.floor(this.random.random() * limit);
  }

  end(): void {
    this.page?.crash();
  }
}

test(`loses and duplicates nothing in ${FAILURE_COUNT} random failures (seed ${SEED})`, {
  timeout: 60_000 + FAILURE_COUNT * 5000,
}, async () => {
  const folder = mkdtempSync(join(tmpdir(), 'storm-'));
  const server = new GameServer({
    dataFolder: folder,
    playMoney: true,
    lossDetectionMs: LOSS_DETECTION_MS / SPEED,
    adaptHandler: answerStrictly,
  });
  await server.start();
  const storm = new RandomFailures(server);
  console.log(`${FAILURE_COUNT} random failures, seed ${SEED}`);
  try {
    await storm.run();
  } finally {
    storm.end();
    await server.stop();
    rmSync(folder, { recursive: true });
  }
});
