import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { seededRandom } from '#board/testing/RulesPlay';
import type { SaveParts } from '#server/save/saveParts';
import type { Sample } from '../soak/growthChecks';
import { BelongingsCheck } from './BelongingsCheck';
import { EveningPurchases } from './EveningPurchases';
import type { TapCounts } from './ExploringBot';
import {
  type EveningState,
  openLinkDuringStart,
  pick,
  REPEATED_TROUBLES,
  TROUBLES,
  type Trouble,
} from './eveningTroubles';
import { GameEnvironment } from './GameEnvironment';
import type { HeadlessGame } from './HeadlessGame';
import { MiniGamePhone } from './MiniGamePhone';
import { Phone } from './Phone';
import { PhoneNetwork } from './PhoneNetwork';
import { MINI_GAMES, type RuntimeName } from './runtimes';

/** Average time between two troubles. Each evening has its own. */
const [LEAST_PAUSE, LONGEST_PAUSE] = [8, 35];
/** Time without troubles at the end of the evening, in which the game must recover. */
const QUIET_SECONDS = 40;
/**
 * The evening can last this much longer, until paid goods have arrived, and the player has merged, handed in and bought
 * something. The game asks for late goods for five minutes.
 */
const MAX_EXTRA_SECONDS = 400;
/** Time after a payment in which the goods must arrive. */
const SETTLE_SECONDS = 15;
/** A start may fail during a trouble. Then the player opens the game again. */
const MAX_STARTS = 8;
const SECONDS_BETWEEN_STARTS = 15;
const REPETITIONS = 8;
/** Share of the payment windows of the game itself in which the player agrees. */
const PAYMENT_SHARE = 0.7;
/** Errors that the game may always log, for example because it continues a session. */
const CONNECTION_ERROR = /\[Socket|\bcode"?: ?2000\d|Sync user data to cloud failed/;
const FILE_ERROR = /cannot be reached|did not load|is not a bundle index/;
const MISSING_BUNDLE = /"([^" ]+)\/index\.json"/;
const [CALENDAR_START, CALENDAR_DAYS, DAY_MS] = [Date.UTC(2026, 0, 5, 10), 56, 86_400_000];

/**
 * An evening of a player on a phone: a bot plays while random troubles happen. Afterwards, `faults` contains what was
 * lost or granted twice, and what did not work. The same seed causes the same troubles.
 */
export class Evening {
  readonly faults: string[] = [];
  /** What has happened, with the time in seconds. */
  readonly log: string[] = [];
  private readonly random: () => number;
  private readonly pause: number;
  private readonly folder = mkdtempSync(join(tmpdir(), 'evening-'));
  private readonly environment: GameEnvironment;
  private readonly phone: Phone;
  private readonly mini: MiniGamePhone | undefined;
  private readonly belongings: BelongingsCheck;
  private readonly purchases: EveningPurchases;
  private readonly openedGifts: string[] = [];
  /** Bundles that could not be loaded during a trouble. */
  private readonly failedBundles = new Set<string>();
  /** Names of the error codes with which the server has refused a request during a trouble. */
  private readonly refusals = new Set<string>();
  private readonly tapCounts: TapCounts = new Map();
  private readonly played = { merge: 0, order: 0 };
  /** Seconds of play so far. */
  private seconds = 0;

  constructor(runtime: RuntimeName, seed: number, played: SaveParts) {
    this.random = seededRandom(seed * 7919);
    this.pause = LEAST_PAUSE + (LONGEST_PAUSE - LEAST_PAUSE) * this.random();
    const start = CALENDAR_START + Math.floor(this.random() * CALENDAR_DAYS) * DAY_MS;
    const newUid = () => 100_000_000 + Math.floor(this.random() * 900_000_000);
    this.environment = new GameEnvironment(this.folder, {
      played,
      playMoney: true,
      start,
      random: this.random,
      newUid,
    });
    this.belongings = new BelongingsCheck(this.environment, played);
    this.purchases = new EveningPurchases(this.random);
    this.phone = new Phone(runtime, this.environment);
    if (!(MINI_GAMES as readonly string[]).includes(runtime)) return;
    this.mini = new MiniGamePhone(runtime, this.environment);
    this.mini.agrees = () => this.random() < 0.7;
    this.phone.moreCalls = this.mini.calls;
  }

  /** Plays for this time. Then opens the game once more, without troubles. */
  async play(seconds: number): Promise<void> {
    const { random } = Math;
    Math.random = seededRandom(Math.floor(this.random() * 2 ** 31));
    await this.environment.server.start();
    try {
      while (this.seconds < seconds) await this.playPage(seconds);
      await this.playPage(this.seconds + QUIET_SECONDS, true);
      this.checkGifts();
      this.note(...this.purchases.findFaults(this.phone));
      this.note(
        ...this.missing.map((what) => `The player has played ${this.seconds.toFixed(0)} s without any ${what}.`),
      );
    } finally {
      Math.random = random;
      await this.environment.server.stop();
      rmSync(this.folder, { recursive: true });
    }
  }

  /** Opens the game, and plays until `end` or until the game is closed. */
  private async playPage(end: number, isLast = false): Promise<void> {
    const latestEnd = end + MAX_EXTRA_SECONDS;
    const { game, state } = await this.openPage();
    const { PlayingBot } = await import('./PlayingBot');
    const { ExploringBot } = await import('./ExploringBot');
    const { StuckDetector } = await import('./StuckDetector');
    const { openButtons } = await import('./readScreen');
    const bot = new PlayingBot(game);
    const explorer = new ExploringBot(game, openButtons, this.tapCounts, () => this.random() < PAYMENT_SHARE);
    const stuckDetector = new StuckDetector();
    const { purchases } = this;
    const start = this.seconds - game.playedSeconds;
    let nextTrouble = this.seconds + this.pause * this.random();
    let isClosed = false;
    while (this.seconds < end && !isClosed && !game.hasReloaded) {
      if (this.seconds > nextTrouble && this.seconds < end - QUIET_SECONDS) {
        nextTrouble = this.seconds + this.pause * (0.5 + this.random());
        const possibleTroubles = TROUBLES.filter(({ isPossible }) => isPossible?.(state) ?? true);
        isClosed = (await this.cause(pick(this.random, possibleTroubles), state)) === 'closed';
      } else {
        const purchase = await purchases.act(state, openButtons(), isLast);
        if (purchase) this.write(purchase);
        else if (!(await explorer.act())) await bot.act();
        isClosed = purchases.isGameClosed;
      }
      stuckDetector.watch(await game.readScreen());
      this.seconds = start + game.playedSeconds;
      // The goods of the last payments must also arrive, and the player must be able to do everything once.
      if (isLast && this.seconds < latestEnd && (this.missing.length || purchases.isWaiting(this.phone)))
        end = Math.max(end, this.seconds + SETTLE_SECONDS);
    }
    const errors = game.logged.error ?? [];
    for (const line of errors) {
      const [, folder] = MISSING_BUNDLE.exec(line) ?? [];
      if (folder) this.failedBundles.add(folder);
      const isExpected = CONNECTION_ERROR.test(line) || [...this.refusals].some((code) => line.includes(code));
      if (!isExpected && (isLast || !FILE_ERROR.test(line))) this.note(line);
    }
    this.note(...explorer.lockedWindows, ...stuckDetector.problems);
    this.environment.server.faults.clear();
    if (isLast) {
      this.note(...(await this.findLostBundles()), ...(await this.findGrowth(state)));
      if (await this.isMusicMissing()) this.note('There is no music after calls and pauses.');
    }
    if (this.mini?.sounds?.unreleasedCount) this.note('The game has not released sounds that were interrupted.');
    if (!isClosed && (await game.reconnects())) this.note(...(await this.belongings.settle(game)));
    else {
      this.write('closed');
      this.belongings.abandon(game);
    }
  }

  private async openPage(): Promise<{ readonly game: HeadlessGame; readonly state: EveningState }> {
    const { phone, mini, random, openedGifts } = this;
    for (let start = 1; start <= MAX_STARTS; start++) {
      const game = await phone.createGame();
      const network = new PhoneNetwork(game);
      await mini?.connect(game, network);
      await this.belongings.begin(game);
      await this.countPlay();
      await this.purchases.listen();
      const boughtBefore = this.purchases.delivered.length;
      const state = { phone, mini, game, network, random, openedGifts, isFileServerDown: false };
      const { fails } = game;
      game.fails = (url) => state.isFileServerDown || fails(url);
      await openLinkDuringStart(state);
      const { playStart } = await import('./playStart');
      const result = await playStart(game);
      this.write(`start: ${result}`);
      if (result === 'open') {
        this.purchases.connect(state);
        const hasBought = this.purchases.delivered.length > boughtBefore;
        this.note(...(await this.belongings.findChangedItems(game, hasBought)));
        return { game, state };
      }
      if (result.startsWith('stuck')) this.note(`The start was ${result}`);
      this.belongings.abandon(game);
      this.environment.clock.forward(SECONDS_BETWEEN_STARTS * 1000);
    }
    throw new Error(`The game did not open ${MAX_STARTS} times in a row.`);
  }

  /** Counts the merges and orders on the next page. */
  private async countPlay(): Promise<void> {
    const { itemsMerged } = await import('#board/boardMoments');
    const { orderHandedIn } = await import('#tasks/orderMoments');
    const { played } = this;
    itemsMerged.attach('Evening', () => void played.merge++);
    orderHandedIn.attach('Evening', () => void played.order++);
  }

  /** What the player has not done yet. */
  private get missing(): string[] {
    const counts = { ...this.played, purchase: this.purchases.delivered.length };
    return Object.entries(counts).flatMap(([what, count]) => (count ? [] : [what]));
  }

  private async cause(trouble: Trouble, state: EveningState): Promise<string | undefined> {
    const details = await trouble.happen(state);
    if (trouble.name === 'refused request' && details) this.refusals.add(details);
    this.write([trouble.name, details].filter(Boolean).join(': '));
    return details;
  }

  /** Returns the bundles that still cannot be loaded. The first attempt may find a damaged file on the phone. */
  private async findLostBundles(): Promise<string[]> {
    const { engine } = await import('#engine/Engine');
    const load = (folder: string) => engine.assets.loadBundle(folder);
    const lost: string[] = [];
    for (const folder of this.failedBundles)
      await load(folder)
        .catch(() => load(folder))
        .catch((error: unknown) => lost.push(String(error)));
    return lost;
  }

  /** Repeats a trouble. Returns what has grown each time, such as the number of listeners. */
  private async findGrowth(state: EveningState): Promise<string[]> {
    const { countGameObjects, countNodesByPath } = await import('../soak/growthChecks');
    const { EventManager } = await import('#framework/hooks/EventManager');
    const { game } = state;
    const trouble = pick(this.random, REPEATED_TROUBLES);
    const repeat = async (): Promise<Sample> => {
      for (let time = 0; time < REPETITIONS; time++) {
        await trouble.happen(state);
        await game.wait(2);
      }
      await game.wait(10);
      const { timers = 0, tweens = 0, ticking = 0 } = countGameObjects(game.save);
      // Nodes are counted by their path, because a new order adds a few nodes of many kinds.
      const counts = { timers, tweens, ticking, listeners: EventManager.instance?.listenerCount ?? 0 };
      return { ...countNodesByPath(), ...counts };
    };
    const samples: Sample[] = [];
    for (let round = 0; round < 4; round++) samples.push(await repeat());
    return Object.keys(samples[0] ?? {}).flatMap((name) => {
      const counts = samples.map((sample) => sample[name] ?? 0);
      // New orders and windows that open by themselves also add something, but not in each round.
      const growth = Math.min(...counts.slice(1).map((count, round) => count - (counts[round] ?? 0)));
      return growth >= REPETITIONS ? [`After ${REPETITIONS} times "${trouble.name}": ${growth} more ${name}`] : [];
    });
  }

  private async isMusicMissing(): Promise<boolean> {
    const { Entry } = await import('#framework/Entry');
    const { AudioManager } = await import('#framework/sound/AudioManager');
    return Entry.getManager(AudioManager)?.isMusicOn === true && this.mini?.sounds?.hasMusic === false;
  }

  private checkGifts(): void {
    const { accounts } = this.environment.server;
    for (const recordId of this.openedGifts) {
      const giver = accounts.find(recordId.split('-')[0] ?? '');
      const isStored = this.environment.store.get('opened_links')?.includes(recordId);
      if (!giver?.cardGifts[0]?.takenBy && !isStored) this.note(`The gift ${recordId} was not taken.`);
    }
  }

  private note(...faults: readonly string[]): void {
    this.faults.push(...faults);
    for (const fault of faults) this.write(`FAULT ${fault}`);
  }

  private write(text: string): void {
    this.log.push(`${this.seconds.toFixed(0)} ${text}`);
  }
}
