import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { expect, test, vi } from 'vitest';
import { RandomGenerator } from '#framework/RandomGenerator';
import { ResourceType } from '#framework/ResourceDefine';
import { MemoryStore } from '#hosts/headless/HeadlessHost';
import { EnErrorCode } from '#schema/apiMsg';
import { EnMid } from '#schema/pb';
import { readConfig } from '#tools/schema/packConfig';
import { GameServer } from '../GameServer';
import { eventually } from '../testing/eventually';
import { BoardMoves } from './BoardMoves';
import { claimRank } from './claimRank';
import { EventMoves } from './EventMoves';
import { GamePage } from './GamePage';
import { buy, openTill } from './openTill';
import { type Belongings, SaveTally } from './SaveTally';
import { stormLog } from './stormLog';
import { typeCode } from './typeCode';

/** `npm run test:connection` brings more of them, and the seed of a storm that went wrong. */
const TROUBLES = Number(process.env.STORM_TROUBLES ?? 30);
const SEED = Number(process.env.STORM_SEED ?? RandomGenerator.generateSeed());
const SPEED = 20;
/** Milliseconds after which the game begins to come back from a cut. */
const RETRY = 1000 / SPEED;
/** Milliseconds after which every change lies on the device. */
const COPIED = 5000;
const TABLES = readConfig([fileURLToPath(new URL('../../content/tables', import.meta.url))]);
const REWARD = { propsId: '1204001' };
const DIAMONDS = String(ResourceType.Diamond);
const REWARD_DIAMONDS = 30;
const PACK = { id: '180018', diamonds: 80 };
/** Refusals that tell of a reward that was paid before. */
const HAD = ['CODE_GOT_REWARD', 'CODE_CD_KEY_USE_REPEAT'];
const PURCHASE = [
  EnMid.MID_NC_IAP_BUY,
  EnMid.MID_NC_PLAY_PAY,
  EnMid.MID_NC_IAP_SEARCH_BILL_ORDER,
  EnMid.MID_NC_IAP_FINISH_BUY,
];

const pause = (milliseconds: number): Promise<void> => new Promise((resolve) => setTimeout(resolve, milliseconds));

/** A player who goes on playing whatever happens to the connection, the server and the page. */
class Storm {
  private readonly random = new RandomGenerator(SEED);
  private readonly tally = new SaveTally(this.random);
  private readonly board = new BoardMoves(this.random);
  private readonly events = new EventMoves();
  private readonly store = new MemoryStore();
  private page: GamePage | undefined;
  readonly happened: string[] = [];
  /** Diamonds that came with saves of the server: packs, and claims whose answers had got lost. */
  private served = 0;
  /** Coins of a kind that support alone gives, and nobody spends. */
  private given = 0;
  /** How to ask for the rewards that the server owes, each worth the same. */
  private readonly due = new Map<string, (page: GamePage) => Promise<void>>();

  constructor(private readonly server: GameServer) {}

  private readonly troubles: Record<string, (page: GamePage) => unknown> = {
    cut: ({ uid }) => this.server.controls.cut(uid),
    'cut unseen': ({ uid }) => this.server.controls.cut(uid, true),
    'server restart': () => this.server.restart(),
    'seat lost': ({ uid }) => void setTimeout(() => this.server.controls.forgetRoom(uid), this.below(50)),
    reload: () => this.reload(),
    // What was done some seconds ago is all that a dying page leaves behind.
    'sudden end': async (page) => {
      await pause(COPIED / SPEED);
      page.crash();
      this.page = undefined;
    },
    ...this.dealing('claim', [EnMid.MID_NC_RECEIVE_ACTIVITY_RANK_REWARD], (page) => this.win(page)),
    ...this.dealing('code', [EnMid.MID_NC_CD_KEY_REWARD], () => this.typeCode()),
    ...this.dealing('purchase', PURCHASE, (page) => this.buy(page)),
    ...this.dealing('whip', [EnMid.MID_NC_EXCHANGE_BORN_PIECE], (page) => this.events.burstWhip(page)),
    'a gift of support': ({ uid }) => this.give(uid),
    'gifts in a tunnel': ({ uid }) => {
      this.server.controls.cut(uid, this.below(2) === 0);
      for (let gift = this.below(3); gift >= 0; gift--) this.give(uid);
    },
    'slow answers': () => this.server.controls.delayAnswers(this.below(60)),
    'lost answer': () => this.server.controls.loseNextAnswer(EnMid.MID_NC_USER_SAVE_DATA),
    'refused save': () => this.server.controls.refuseNext(EnErrorCode.CODE_FAIL, EnMid.MID_NC_USER_SAVE_DATA),
    'a save called invalid': () =>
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
    // Until something has arrived there, whatever the server says of a newcomer counts.
    await this.upload(page);
    for (let trouble = 0; trouble < TROUBLES; trouble++) {
      await this.play();
      await this.trouble();
      this.checkLive();
      if (this.below(2)) await this.playUntilConnected();
      this.checkLive();
    }
    this.server.faults.clear();
    while (this.due.size > 0) {
      await this.playUntilConnected();
      await this.claimAll();
    }
    await this.fetchOrders();
    await this.fetchGifts();
    await this.calm();
  }

  /** Nothing that was played is gone for a moment. Diamonds are left out: some may be on their way. */
  private checkLive(): void {
    if (!this.page || this.page.game.Socket.isOver) return;
    const without = ({ amounts, ...others }: Belongings) => ({ ...others, amounts: { ...amounts, [DIAMONDS]: 0 } });
    const after = `after ${this.happened.slice(-9).join(', ')}`;
    expect(without(SaveTally.read(this.page.save.userData)), after).toEqual(without(this.tally.expected()));
    this.checkEvents(after);
  }

  /** After a reload as much as before it, and the server knows it all. */
  private async calm(): Promise<void> {
    await this.check('at the end');
    await this.upload(await this.reload());
    // The server must know it all by itself.
    this.page?.close();
    this.page = undefined;
    this.store.remove('OrmelMerge-Beta-v8');
    await this.check('from the server alone');
  }

  private async upload({ game, save, uid }: GamePage): Promise<void> {
    game.PlayerManager.forceSync();
    await eventually(() => expect(this.server.accounts.find(uid)?.save.version).toBe(save.userData.version));
  }

  private checkEvents(after: string): void {
    const [is, should] = this.events.books;
    expect(is, after).toEqual(should);
  }

  private async check(when: string): Promise<void> {
    const { save } = await this.reload();
    const after = `${when}, after ${this.happened.join(', ')}`;
    expect(SaveTally.read(save.userData), after).toEqual(this.tally.expected());
    expect(BoardMoves.read(save.userData), after).toEqual(this.board.expected());
    expect(save.userResData.getResourceByType(ResourceType.Money), after).toBe(this.given);
    this.checkEvents(after);
  }

  private async play(): Promise<void> {
    for (let moves = this.below(6); moves >= 0; moves--) {
      const page = await this.playable();
      // The seat can get lost in the very moment of the await.
      if (page.game.Socket.isOver) continue;
      if (this.below(8) === 0)
        await this.tally.follow(
          page.save.userData,
          () => this.events.move(),
          () => this.served,
        );
      else if (this.below(2)) {
        this.board.move(page);
        this.events.note();
      } else this.tally.move(page.save.userData);
      if (this.below(10) === 0) page.game.PlayerManager.forceSync();
      else if (this.below(2)) page.game.PlayerManager.sync();
      if (this.below(3) === 0) await pause(this.below(30));
    }
  }

  /** Other troubles come before the last one is over; after this one the game finds its way back. */
  private async playUntilConnected(): Promise<void> {
    do await this.play();
    while (!this.page?.isConnected);
    await pause(20);
  }

  /** What the server pays for, with all that can come between. */
  private dealing(name: string, requests: readonly EnMid[], deal: (page: GamePage) => unknown): Storm['troubles'] {
    return {
      [name]: deal,
      [`${name} without an answer`]: (page) => {
        this.server.controls.loseNextAnswer(requests[this.below(requests.length)]);
        return deal(page);
      },
      [`${name} in a tunnel`]: (page) => {
        setTimeout(() => this.server.controls.cut(page.uid, true), this.below(20));
        return deal(page);
      },
      // The game is on its way back, or has just come back.
      [`${name} after a cut`]: async (page) => {
        this.server.controls.cut(page.uid, this.below(2) === 0);
        await pause(this.below(4 * RETRY));
        return deal(page);
      },
    };
  }

  private give(uid: string): void {
    this.server.controls.giveGoods(uid, { [ResourceType.Money]: 1 });
    this.given++;
  }

  /** Something is due, and the player takes it at once. */
  private async win({ uid }: GamePage): Promise<void> {
    const sRecordId = `r${this.happened.length}`;
    this.server.controls.settleRanking(uid, { activityType: 40, rankType: 2, rank: 1, score: 9, ...REWARD, sRecordId });
    this.due.set(sRecordId, () => claimRank(sRecordId));
    await this.claimAll();
  }

  private async typeCode(): Promise<void> {
    const code = `C${this.happened.length}`;
    this.server.controls.writeCode(code, { rewards: REWARD.propsId });
    this.due.set(code, () => typeCode(code));
    await this.claimAll();
  }

  /** What fails stays due: the player sees it again and takes it later. */
  private async claimAll(): Promise<void> {
    for (const [name, claim] of this.due) {
      const outcome = await claim(await this.playable()).then(() => 'paid', String);
      if (outcome !== 'paid' && !HAD.some((code) => outcome.includes(code))) continue;
      this.due.delete(name);
      this.tally.receive(REWARD_DIAMONDS);
    }
  }

  /** The player goes on playing while the payment takes its way. */
  private buy(page: GamePage): Promise<unknown> {
    return Promise.race([buy(page, PACK.id), pause(this.below(60))]);
  }

  /** Whatever was paid arrives in the end. */
  private async fetchOrders(): Promise<void> {
    // A payment of the page before may still be under way.
    const { uid } = await this.reload();
    await pause(100);
    const orders = () => this.server.accounts.find(uid)?.orders ?? [];
    while (orders().some(({ state }) => state === 'paid')) {
      await this.playUntilConnected();
      await (await this.playable()).game.SDKManager.Pay.queryOrder();
    }
    const bought = orders().filter(({ state }) => state === 'finished').length;
    this.tally.receive(bought * PACK.diamonds);
  }

  /** They come with the answers to saves. */
  private async fetchGifts(): Promise<void> {
    const { uid } = await this.reload();
    const isWaiting = () => this.server.accounts.find(uid)?.goods.length !== 0;
    while (isWaiting()) {
      await this.playUntilConnected();
      (await this.playable()).game.PlayerManager.forceSync();
    }
  }

  private async trouble(): Promise<void> {
    const names = Object.keys(this.troubles);
    const name = names[this.below(names.length)] ?? '';
    this.happened.push(name);
    if (process.env.STORM_LOG) console.log(`--- ${this.happened.length} ${name}`);
    await this.troubles[name]?.(await this.playable());
  }

  /** The player presses the button of every tip; some of them start the game anew. */
  private async playable(): Promise<GamePage> {
    const page = this.page ?? (await this.reload());
    if (page.game.Socket.isOver) return this.reload();
    if (page.asks) page.pressButton();
    return page;
  }

  private async reload(): Promise<GamePage> {
    this.page?.close();
    this.page = undefined;
    this.page = await GamePage.open({
      address: this.server.address,
      store: this.store,
      speed: SPEED,
      onLog: stormLog(),
      patient: true,
      tables: TABLES,
    });
    await openTill(this.page);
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
      this.served += page.amount(ResourceType.Diamond) - before;
    });
  }

  /** The seat is lost, and the bots may be in the middle of something. */
  private noteEnd({ game: { PlayerManager } }: GamePage): void {
    const { stopSaving } = PlayerManager;
    vi.spyOn(PlayerManager, 'stopSaving').mockImplementation(() => {
      stopSaving();
      this.tally.endFollowing?.();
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

test(`a storm of ${TROUBLES} troubles loses and doubles nothing (seed ${SEED})`, {
  timeout: 60_000 + TROUBLES * 5000,
}, async () => {
  const folder = mkdtempSync(join(tmpdir(), 'storm-'));
  const server = new GameServer({ dataFolder: folder, playMoney: true });
  await server.start();
  const storm = new Storm(server);
  console.log(`storm of ${TROUBLES} troubles, seed ${SEED}`);
  try {
    await storm.run();
  } finally {
    storm.end();
    await server.stop();
    rmSync(folder, { recursive: true });
  }
});
