import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import { RandomGenerator } from '#framework/RandomGenerator';
import { ResourceType } from '#framework/ResourceDefine';
import { EnErrorCode } from '#schema/apiMsg';
import { EnMid } from '#schema/pb';
import { openEvents } from '#tools/openEvents';
import { GameServer } from '../../GameServer';
import { candies } from './candies';
import { cards } from './cards';
import { errands } from './errands';
import { Friend, TOY } from './Friend';
import { pieces } from './pieces';
import { signs } from './signs';
import type { Wares } from './Wares';

/*
 * Three friends deal in all that the server grants. It says yes, and the line is cut before anybody hears of it: whatever
 * they do then, there is never more or less than before. `npm run test:connection` brings more of it.
 */

const ROUNDS = Math.ceil(Number(process.env.STORM_TROUBLES ?? 30) / 5);
const SEED = Number(process.env.STORM_SEED ?? RandomGenerator.generateSeed());
const PATIENCE = 30_000;
/** Until a request is given up, and what is asked then. */
const LONG = 3500;
const WARES: Readonly<Record<string, Wares>> = { pieces, cards, signs, errands, candies };
const PURSE = [ResourceType.Star, ResourceType.Power, ResourceType.Diamond, ResourceType.Coin] as const;

const pause = (milliseconds: number): Promise<void> => new Promise((resolve) => setTimeout(resolve, milliseconds));

class Friends {
  private readonly random = new RandomGenerator(SEED);
  private readonly all: readonly Friend[];
  private readonly happened: string[] = [];
  private readonly dealing = new Set<Promise<unknown>>();
  /** Whose line goes with the next answer to this request. */
  private cut: { readonly mid: EnMid; readonly friend: Friend } | undefined;

  constructor(private readonly server: GameServer) {
    this.all = ['Ann', 'Ben', 'Cleo'].map((name) => new Friend(name, server));
    const { faults, controls } = server;
    const answer = faults.sendAnswer.bind(faults);
    vi.spyOn(faults, 'sendAnswer').mockImplementation((mid, send) => {
      // Who has just left his page has no line there.
      if (mid !== this.cut?.mid || this.cut.friend.isAway) return answer(mid, send);
      const { friend } = this.cut;
      this.cut = undefined;
      friend.isInTunnel = this.below(2) === 0;
      controls.cut(friend.page.uid, this.below(2) === 0);
    });
  }

  private readonly troubles: Readonly<Record<string, (friend: Friend) => unknown>> = {
    'loses the line': ({ page }) => this.server.controls.cut(page.uid, this.below(2) === 0),
    'loads the page again': (friend) => friend.open(),
    'is put away for a while': async ({ page }) => {
      page.hide();
      await pause(this.below(80));
      page.show();
    },
    'has a save refused': () =>
      this.server.controls.refuseNext(EnErrorCode.CODE_INVALID_SYNC_STATE, EnMid.MID_NC_USER_SAVE_DATA),
    'gets no answer to a save': () => this.server.controls.loseNextAnswer(EnMid.MID_NC_USER_SAVE_DATA),
    'outlives the server': () => this.server.restart(),
  };

  async run(): Promise<void> {
    for (const friend of this.all) {
      await friend.open();
      for (const wares of Object.values(WARES)) wares.begin(friend);
      friend.save.resData.addResource(ResourceType.Diamond, 100);
    }
    await this.settle();
    const before = this.total;
    for (let round = 0; round < ROUNDS; round++) {
      this.happened.length = 0;
      for (let deeds = this.below(4); deeds >= 0; deeds--) await this.deal();
      await this.settle();
      expect(this.total, this.story).toEqual(before);
    }
    for (const friend of this.all) await friend.open();
    expect(this.total, `after another start ${this.story}`).toEqual(before);
    for (const friend of this.all) await friend.openAnew();
    expect(this.total, `from the server alone ${this.story}`).toEqual(before);
  }

  private async deal(): Promise<void> {
    const friend = this.oneOf(this.all);
    const other = this.oneOf(this.all.filter((each) => each !== friend));
    const name = this.oneOf(Object.keys(WARES));
    const wares = WARES[name] ?? expect.fail(name);
    await this.playable(friend);
    if (this.below(2)) {
      this.cut = { mid: this.oneOf(wares.grants), friend };
      this.happened.push(`${friend.name}'s line is cut with the answer to ${EnMid[this.cut.mid]}`);
    }
    this.happened.push(`${friend.name} deals in ${name}`);
    const deal = wares.deal(friend, other, this.below).finally(() => this.dealing.delete(deal));
    this.dealing.add(deal);
    for (let moves = this.below(4); moves > 0; moves--) {
      friend.play(this.below);
      if (this.below(2)) friend.page.game.PlayerManager.sync();
      await pause(this.below(10));
    }
    await Promise.race([deal, pause(this.below(400))]);
    if (this.below(3)) return;
    const trouble = this.oneOf(Object.keys(this.troubles));
    this.happened.push(`${friend.name} ${trouble}`);
    await this.troubles[trouble]?.(await this.playable(friend));
  }

  /** Everybody has heard of everything, and so has the server. */
  private async settle(): Promise<void> {
    this.cut = undefined;
    this.server.faults.clear();
    if (this.all.some(({ isInTunnel }) => isInTunnel) && this.below(3) === 0) {
      this.happened.push('the tunnel is long');
      await pause(LONG);
    }
    for (const friend of this.all) friend.isInTunnel = false;
    for (const friend of this.all) await this.save(friend);
    // A page that has been left gets no answer any more.
    await Promise.race([Promise.all(this.dealing), pause(LONG)]);
    this.dealing.clear();
    for (const friend of this.all) await this.save(friend);
  }

  private async save(friend: Friend): Promise<void> {
    const end = Date.now() + PATIENCE;
    for (let known = Number.POSITIVE_INFINITY; ; await pause(10)) {
      const { page } = await this.playable(friend);
      const { PlayerManager } = page.game;
      const { grant, version } = friend.account.save;
      if (version >= known && !grant) return;
      if (page.isConnected && !page.save.isBusy && !PlayerManager.requesting) {
        PlayerManager.forceSync();
        known = page.save.userData.version;
      }
      if (Date.now() > end) expect.fail(`${friend.name} cannot save ${this.story}`);
    }
  }

  /** He presses the button of every sign; some of them start the game anew. */
  private async playable(friend: Friend): Promise<Friend> {
    if (friend.page.game.Socket.isOver) await friend.open();
    else if (friend.page.asks) friend.page.pressButton();
    return friend;
  }

  /** What all of them hold together, without what was paid for play and for their wares. */
  private get total(): Readonly<Record<string, number>> {
    const total: Record<string, number> = {};
    const add = (name: string, amount: number) => {
      total[name] = (total[name] ?? 0) + amount;
    };
    for (const friend of this.all) {
      for (const [name, amount] of friend.gains) add(name, -amount);
      add('Diamond', friend.waiting(TOY));
      for (const type of PURSE) add(ResourceType[type], friend.amount(type));
      for (const wares of Object.values(WARES)) {
        for (const [name, amount] of Object.entries(wares.worth(friend))) add(name, amount);
        const paid = wares.paid?.(friend) ?? {};
        for (const type of PURSE) add(ResourceType[type], -(paid[type] ?? 0));
      }
    }
    return total;
  }

  private get story(): string {
    return `after ${this.happened.join(', ')}`;
  }

  private oneOf<Each>(all: readonly Each[]): Each {
    return all[this.below(all.length)] ?? expect.fail('nothing to choose from');
  }

  private readonly below = (limit: number): number => Math.floor(this.random.random() * limit);

  end(): void {
    for (const friend of this.all) friend.crash();
  }
}

test(`three friends lose and double nothing of what they deal in (seed ${SEED})`, {
  timeout: 60_000 + ROUNDS * 20_000,
}, async () => {
  const folder = mkdtempSync(join(tmpdir(), 'friends-'));
  const server = new GameServer({ dataFolder: folder, playMoney: true });
  server.controls.setEvents(openEvents('21,28,48,42'));
  await server.start();
  const friends = new Friends(server);
  try {
    await friends.run();
  } finally {
    friends.end();
    await server.stop();
    rmSync(folder, { recursive: true });
  }
});
