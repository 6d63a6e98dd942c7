/*
 * Plays random rounds in which three players trade goods while connections, pages, saves and the
 * server fail, all driven by one seeded generator. Each round performs some deals, then restores
 * the connections and saves everyone, and compares the sum of all goods with the sum before the
 * first round. Deals may outlast the step that started them, so they are collected and awaited
 * before counting. At the end the sum must also hold after opening the pages again and on new
 * devices.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { RandomGenerator } from '#framework/utils/RandomGenerator';
import { EnErrorCode } from '#schema/apiMsg';
import { EnMid } from '#schema/pb';
import { openEvents } from '#tools/openEvents';
import { GameServer } from '../../GameServer';
import { answerStrictly } from '../../testing/answerStrictly';
import { LOSS_DETECTION_MS } from '../GamePage';
import { candies } from './candies';
import { cards } from './cards';
import { commissions } from './commissions';
import { Friend, SPEED, TOY } from './Friend';
import { pieces } from './pieces';
import { signs } from './signs';
import type { TradedGoods } from './TradedGoods';

/*
 * Three players use goods that the server grants or moves. Sometimes the connection is cut after the server has handled
 * a request, but before its response arrives.
 * Nothing may be lost or doubled. `npm run test:connection` runs a longer version.
 */

const ROUND_COUNT = Math.ceil(Number(process.env.STORM_TROUBLES ?? 30) / 5);
/**
 * Repeats the same sequence of random numbers. Timers and requests still run in real time, so two
 * runs with one seed can interleave differently.
 */
const SEED = Number(process.env.STORM_SEED ?? 1);
const SAVE_TIMEOUT_MS = 30_000;
/** Milliseconds until a request times out and its follow-up requests have ended, too. */
const REQUEST_TIMEOUT_MS = 3500;
const TRADED_GOODS: Readonly<Record<string, TradedGoods>> = { pieces, cards, signs, errands: commissions, candies };
const PURSE = [ResourceType.Star, ResourceType.Power, ResourceType.Diamond, ResourceType.Coin] as const;

const pause = (milliseconds: number): Promise<void> => new Promise((resolve) => setTimeout(resolve, milliseconds));

/**
 * Owns the players, the random choices and the trouble between them; run() does the whole test,
 * and end() must follow even if it fails.
 */
class Friends {
  private readonly random = new RandomGenerator(SEED);
  private readonly all: readonly Friend[];
  /**
   * What has happened in the current round, for the message of a failed comparison.
   */
  private readonly steps: string[] = [];
  /**
   * Deals whose promise has not settled yet; each removes itself when it ends.
   */
  private readonly dealing = new Set<Promise<unknown>>();
  /** If set, the connection of `friend` is cut instead of sending the next response to a request of type `mid`. */
  private cut: { readonly mid: EnMid; readonly friend: Friend } | undefined;

  constructor(private readonly server: GameServer) {
    this.all = ['Ann', 'Ben', 'Cleo'].map((name) => new Friend(name, server));
    const { faults, controls } = server;
    // The original method is bound before the spy replaces it; otherwise the mock would call
    // itself.
    const answer = faults.sendResponse.bind(faults);
    vi.spyOn(faults, 'sendResponse').mockImplementation((mid, send) => {
      // A player without an open page has no connection that could be cut.
      if (mid !== this.cut?.mid || this.cut.friend.isAway) return answer(mid, send);
      const { friend } = this.cut;
      // Cleared before the connection is cut, so one planned cut drops one response. The response
      // is not sent at all, although the server has already done the work.
      this.cut = undefined;
      friend.isOffline = this.below(2) === 0;
      controls.cutConnection(friend.page.uid, this.below(2) === 0);
    });
  }

  private readonly failures: Readonly<Record<string, (friend: Friend) => unknown>> = {
    'loses the connection': ({ page }) => this.server.controls.cutConnection(page.uid, this.below(2) === 0),
    'reloads the page': (friend) => friend.open(),
    'hides the page for a while': async ({ page }) => {
      page.hide();
      await pause(this.below(80));
      page.show();
    },
    'has a save refused': () =>
      this.server.controls.refuseNext(EnErrorCode.CODE_INVALID_SYNC_STATE, EnMid.MID_NC_USER_SAVE_DATA),
    'gets no answer to an upload': () => this.server.controls.loseNextResponse(EnMid.MID_NC_USER_SAVE_DATA),
    'continues while the server restarts': () => this.server.restart(),
  };

  /**
   * The goods are handed out and saved before the first sum is taken, so they belong to the amount
   * that must stay the same.
   */
  async run(): Promise<void> {
    for (const friend of this.all) {
      await friend.open();
      for (const wares of Object.values(TRADED_GOODS)) wares.begin(friend);
      friend.save.resData.addResource(ResourceType.Diamond, 100);
    }
    await this.saveAll();
    const before = this.total;
    // The default of 30 troubles gives 30 / 5 = 6 rounds.
    for (let round = 0; round < ROUND_COUNT; round++) {
      this.steps.length = 0;
      // Counts down to 0 inclusive, so a draw of 0 to 3 makes one to four deals.
      for (let deeds = this.below(4); deeds >= 0; deeds--) await this.deal();
      await this.saveAll();
      expect(this.total, this.story).toEqual(before);
    }
    for (const friend of this.all) await friend.open();
    expect(this.total, `after a restart ${this.story}`).toEqual(before);
    for (const friend of this.all) await friend.openOnNewDevice();
    expect(this.total, `with the server save only ${this.story}`).toEqual(before);
  }

  /**
   * Starts one deal, lets the player go on playing meanwhile, and in one of three cases adds a
   * failure.
   */
  private async deal(): Promise<void> {
    const friend = this.oneOf(this.all);
    const other = this.oneOf(this.all.filter((each) => each !== friend));
    const name = this.oneOf(Object.keys(TRADED_GOODS));
    const wares = TRADED_GOODS[name] ?? expect.fail(name);
    await this.playable(friend);
    if (this.below(2)) {
      // The chosen request may not occur in this deal. The cut then stays planned until a later
      // deal replaces it or saveAll() drops it.
      this.cut = { mid: this.oneOf(wares.grants), friend };
      this.steps.push(`${friend.name}'s connection is cut instead of the answer to ${EnMid[this.cut.mid]}`);
    }
    this.steps.push(`${friend.name} uses ${name}`);
    // The callback runs after the assignment, so it can refer to the promise that it belongs to.
    const deal = wares.deal(friend, other, this.below).finally(() => this.dealing.delete(deal));
    this.dealing.add(deal);
    for (let moves = this.below(4); moves > 0; moves--) {
      friend.play(this.below);
      if (this.below(2)) friend.page.game.PlayerManager.sync();
      await pause(this.below(10));
    }
    // Waits at most 399 ms, so that trouble can also strike while the deal is still under way.
    await Promise.race([deal, pause(this.below(400))]);
    if (this.below(3)) return;
    const trouble = this.oneOf(Object.keys(this.failures));
    this.steps.push(`${friend.name} ${trouble}`);
    await this.failures[trouble]?.(await this.playable(friend));
  }

  /** Restores all connections and waits until the server has a confirmed save of each player. */
  private async saveAll(): Promise<void> {
    // Planned cuts and faults go first, or they could hit the very uploads that this method waits
    // for.
    this.cut = undefined;
    this.server.faults.clear();
    if (this.all.some(({ isOffline }) => isOffline) && this.below(3) === 0) {
      this.steps.push('the connection stays lost until all requests time out');
      await pause(REQUEST_TIMEOUT_MS);
    }
    for (const friend of this.all) friend.isOffline = false;
    // The first save gets every player connected and stored. Deals that end afterwards can change
    // the saves again, hence the second pass below.
    for (const friend of this.all) await this.save(friend);
    // Some requests of a closed page never end, so the waiting time is limited.
    await Promise.race([Promise.all(this.dealing), pause(REQUEST_TIMEOUT_MS)]);
    // Deals that are still open after the time limit are given up, so they do not delay the next
    // round.
    this.dealing.clear();
    for (const friend of this.all) await this.save(friend);
  }

  private async save(friend: Friend): Promise<void> {
    const end = Date.now() + SAVE_TIMEOUT_MS;
    // Infinity keeps the first pass from returning before an upload was requested. If version 12
    // is then sent, an account with version 11 keeps the loop going, and 12 with a sign ends it.
    for (let known = Number.POSITIVE_INFINITY; ; await pause(10)) {
      const { page } = await this.playable(friend);
      const { PlayerManager } = page.game;
      const { sign, version } = friend.account.save;
      if (version >= known && sign) return;
      // Syncs when nothing else is running. While the server lacks the version, this repeats, and
      // `known` moves on to the newest one.
      if (page.isConnected && !page.save.isBusy && !PlayerManager.requesting) {
        PlayerManager.forceSync();
        known = page.save.userData.version;
      }
      if (Date.now() > end) expect.fail(`${friend.name} cannot save ${this.story}`);
    }
  }

  /** Presses the button of an open connection prompt, and opens the page again if the game must restart. */
  private async playable(friend: Friend): Promise<Friend> {
    // Runs before each use of a page, since a game that is over does not recover without being
    // opened again.
    if (friend.page.game.Socket.isOver) await friend.open();
    else if (friend.page.hasPrompt) friend.page.pressButton();
    return friend;
  }

  /** Sum of what all players own, without what they got by playing or as rewards. */
  private get total(): Readonly<Record<string, number>> {
    const total: Record<string, number> = {};
    const add = (name: string, amount: number) => {
      total[name] = (total[name] ?? 0) + amount;
    };
    for (const friend of this.all) {
      // What a player gained by playing is subtracted, because it changes from round to round
      // without any trade.
      for (const [name, amount] of friend.gains) add(name, -amount);
      add('Diamond', friend.receivedItems(TOY));
      for (const type of PURSE) add(ResourceType[type], friend.amount(type));
      for (const wares of Object.values(TRADED_GOODS)) {
        for (const [name, amount] of Object.entries(wares.countGoods(friend))) add(name, amount);
        const paid = wares.receivedResources?.(friend) ?? {};
        // Rewards are paid out of nowhere, so they are subtracted again: a sign exchanged for 15
        // energy adds 15 to Power here and takes 15 away.
        for (const type of PURSE) add(ResourceType[type], -(paid[type] ?? 0));
      }
    }
    return total;
  }

  private get story(): string {
    return `after ${this.steps.join(', ')}`;
  }

  /**
   * An empty list gives index 0 and thus undefined, which fails the test.
   */
  private oneOf<Each>(all: readonly Each[]): Each {
    return all[this.below(all.length)] ?? expect.fail('nothing to choose from');
  }

  /**
   * A whole number from 0 to limit - 1. It is an arrow function because deals and play() receive
   * it without its object.
   */
  private readonly below = (limit: number): number => Math.floor(this.random.random() * limit);

  end(): void {
    for (const friend of this.all) friend.crash();
  }
}

test(`loses and duplicates nothing that three players own together (seed ${SEED})`, {
  timeout: 60_000 + ROUND_COUNT * 20_000,
}, async () => {
  const folder = mkdtempSync(join(tmpdir(), 'friends-'));
  const server = new GameServer({
    dataFolder: folder,
    playMoney: true,
    lossDetectionMs: LOSS_DETECTION_MS / SPEED,
    adaptHandler: answerStrictly,
  });
  server.controls.setEvents(openEvents('21,28,48,42'));
  await server.start();
  const friends = new Friends(server);
  try {
    await friends.run();
  } finally {
    // The pages end before the server stops, and the folder is deleted last because the server
    // keeps its data there.
    friends.end();
    await server.stop();
    rmSync(folder, { recursive: true });
  }
});
