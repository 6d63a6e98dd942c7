import { expect, test } from 'vitest';
import { RandomGenerator } from '#framework/utils/RandomGenerator';
import { ManualClock, MemoryStore } from '#hosts/headless/HeadlessHost';
import type { Callbacks, MidasPayment } from '#hosts/mini/MiniGame';
import { CreditServer } from './CreditServer';
import { type CreditPage, type Delivery, openCreditPage } from './creditPage';

/*
 * Simulates players who buy packs on WeChat on Android, with the game's real code for payments. The game server knows
 * only how much credit a player has, and the money arrives late.
 * Set the environment variables PAYER_SEED and PAYER_VISITS for other players and longer tests.
 */

const SEED = Number(process.env.PAYER_SEED ?? 7);
const VISITS = Number(process.env.PAYER_VISITS ?? 0);

/** Prices in yuan, by pack. Two packs have the same price. */
const PACKS: Readonly<Record<string, number>> = { cup: 3, plate: 6, spoon: 6, basket: 30 };
const FRAME_SECONDS = 0.1;
const MINUTE = 60;
/** Seconds after which a purchase without a payment window must have ended. */
const PURCHASE_TIMEOUT = 10 * MINUTE;
/** Codes of WeChat for a payment that the player has cancelled, and for an unknown error. */
const [CANCELLED, UNKNOWN] = [-2, 6];

type PaymentWindow = MidasPayment & Callbacks<object>;

/** How often something goes wrong, from 0 to 1. */
interface Failures {
  /** The player closes the game after a purchase. */
  readonly closing: number;
  /** A request or its response is lost. */
  readonly lostMessage: number;
  /** The money needs minutes instead of seconds. */
  readonly lateMoney: number;
  /**
   * The game does not learn whether the player has paid: it is closed during the payment, or WeChat reports an unknown
   * error.
   */
  readonly unknownResult: number;
}

class Payer {
  /** What has happened in the current visit. */
  steps: string[] = [];
  private readonly random: RandomGenerator;
  /** Separate numbers for the connection, so that the player's decisions don't depend on the number of requests. */
  private readonly connection: RandomGenerator;
  private readonly clock = new ManualClock();
  private readonly phone = new MemoryStore();
  private readonly server = new CreditServer(PACKS);
  private page: CreditPage | undefined;
  private window: PaymentWindow | undefined;
  /** Paid packs in this visit, and those of them whose payment WeChat has confirmed. */
  private paid: string[] = [];
  private confirmed: string[] = [];
  private payAgainCount = 0;
  visitCount = 0;

  constructor(
    seed: number,
    private readonly failures: Failures,
  ) {
    this.random = new RandomGenerator(seed);
    this.connection = new RandomGenerator(seed);
  }

  /** Buys a few packs. Then waits until all goods should have arrived, and returns what is wrong. */
  async visit(): Promise<string[]> {
    this.visitCount++;
    this.steps = [];
    this.paid = [];
    this.confirmed = [];
    this.payAgainCount = 0;
    this.server.orders.length = 0;
    this.server.refusesWithoutCredit = this.chance(0.5);
    this.server.listingDelay = this.chance(0.5) ? 0 : this.below(10);
    if (!this.page) await this.open();
    for (let taps = 2 + this.below(5); taps > 0; taps--) {
      await this.pass(this.below(this.chance(0.5) ? 5 : MINUTE));
      if (this.chance(0.3)) this.page?.uploadProgress();
      await this.tap(this.oneOf(Object.keys(PACKS)));
      if (this.chance(this.failures.closing)) await this.restart();
    }
    for (const minutes of [1, 5, 6]) {
      await this.pass(minutes * MINUTE);
      if (!this.faults.length) return [];
    }
    if (!this.failures.closing) return this.faults;
    // The game asks for confirmed payments again at each start. One request may be lost.
    await this.restart();
    for (let boards = 0; boards < 3; boards++) {
      await this.pass(MINUTE);
      this.page?.openBoard();
    }
    await this.pass(MINUTE);
    return this.faults;
  }

  private get faults(): string[] {
    const { orders, credit } = this.server;
    const received = orders.filter(({ isFinished }) => isFinished).map(({ pid }) => pid);
    const faults = [
      ...without(this.paid, received).map((pack) => `paid ${pack} and did not get it`),
      ...without(received, this.paid).map((pack) => `got ${pack} without a payment`),
    ];
    if (credit) faults.push(`has ${credit} yuan left`);
    if (this.payAgainCount) faults.push('was asked to pay again');
    return faults;
  }

  private async tap(pack: string): Promise<void> {
    let hasEnded = false;
    this.note(`taps ${pack}`);
    void this.page?.buy(pack, PACKS[pack] ?? 0).then(() => {
      hasEnded = true;
    });
    for (let time = 0; !hasEnded && !this.window; time += FRAME_SECONDS) {
      if (time > PURCHASE_TIMEOUT) throw new Error(`The purchase does not end, after ${this.steps.join(', ')}`);
      await this.pass(FRAME_SECONDS);
    }
    const { window } = this;
    if (window) await this.pay(pack, window);
    if (this.window === window) this.window = undefined;
  }

  /** Reacts to WeChat's payment window. */
  private async pay(pack: string, { success, fail }: PaymentWindow): Promise<void> {
    const { unknownResult } = this.failures;
    const received = this.server.orders.map(({ pid }) => pid);
    const isWaiting = without(this.confirmed, received).includes(pack);
    if (isWaiting) this.payAgainCount++;
    await this.pass(1 + this.below(this.chance(0.1) ? 40 : 8));
    if (isWaiting || this.chance(0.15)) {
      this.note('cancels');
      fail?.({ errCode: CANCELLED });
      return;
    }
    if (this.chance(unknownResult)) {
      this.note('cannot pay');
      fail?.({ errCode: UNKNOWN });
      return;
    }
    const delay = this.moneyDelay();
    this.note(`pays, and the money needs ${delay.toFixed(1)} s`);
    this.paid.push(pack);
    this.clock.after(1000 * delay, () => {
      this.server.credit += PACKS[pack] ?? 0;
    });
    await this.pass(this.random.random());
    if (this.chance(unknownResult)) {
      await this.restart();
      return;
    }
    if (this.chance(unknownResult)) {
      this.note('hears of an error');
      fail?.({ errCode: UNKNOWN });
      return;
    }
    this.confirmed.push(pack);
    success?.({});
  }

  private moneyDelay(): number {
    if (this.chance(this.failures.lateMoney)) return 5 * MINUTE * this.random.random();
    return this.chance(0.3) ? 4 * this.random.random() : 0;
  }

  private async restart(): Promise<void> {
    this.note('closes the game');
    this.page?.close(this.chance(0.5));
    this.page = undefined;
    this.window = undefined;
    await this.pass(1 + this.below(this.chance(0.5) ? 5 : MINUTE));
    await this.open();
  }

  private async open(): Promise<void> {
    this.page = await openCreditPage({
      server: this.server,
      store: this.phone,
      clock: this.clock,
      showPayment: (window) => {
        if (this.window) throw new Error(`WeChat shows two payments, after ${this.steps.join(', ')}`);
        this.window = window;
      },
      sendMessage: () => this.sendMessage(),
      answerPrompt: () => this.chance(0.5),
    });
    await this.pass(1);
  }

  private sendMessage(): Delivery {
    const isLost = () => this.connection.random() < this.failures.lostMessage;
    const isSlow = isLost();
    const seconds = 0.1 + this.connection.random() * (isSlow ? 5 : 0.5);
    return { seconds, isRequestLost: isLost(), isResponseLost: isLost() };
  }

  private async pass(seconds: number): Promise<void> {
    const frame = seconds < MINUTE ? FRAME_SECONDS : 5 * FRAME_SECONDS;
    for (let time = 0; time < seconds; time += frame) {
      this.clock.forward(1000 * frame);
      this.page?.frame(frame);
      await new Promise((resolve) => setImmediate(resolve));
    }
  }

  private note(step: string): void {
    this.steps.push(step);
  }

  private chance(share: number): boolean {
    return this.random.random() < share;
  }

  private below(limit: number): number {
    return Math.floor(this.random.random() * limit);
  }

  private oneOf<T>(list: readonly T[]): T {
    return list[this.below(list.length)] as T;
  }
}

/** Returns `list` without the elements of `others`, each of which removes only one. */
function without(list: readonly string[], others: readonly string[]): string[] {
  const rest = [...others];
  return list.filter((each) => {
    const index = rest.indexOf(each);
    if (index >= 0) rest.splice(index, 1);
    return index < 0;
  });
}

/**
 * The last number is the share of visits in which something may be wrong. If the result of a payment is unknown, the game
 * has to guess for which goods the player has paid.
 */
test.each<readonly [string, visits: number, Failures, tolerance: number]>([
  ['the money is up to four seconds late', 25, { closing: 0, lostMessage: 0, lateMoney: 0, unknownResult: 0 }, 0],
  [
    'the money is minutes late, messages are lost, and the player closes the game',
    15,
    { closing: 0.2, lostMessage: 0.03, lateMoney: 0.3, unknownResult: 0 },
    0,
  ],
  [
    'the game often does not learn the result of a payment, either',
    15,
    { closing: 0.12, lostMessage: 0.03, lateMoney: 0.3, unknownResult: 0.08 },
    0.01,
  ],
])('sells each paid pack once if %s', async (_when, visits, failures, tolerance) => {
  let seed = SEED;
  let payer = new Payer(seed, failures);
  const faults: string[] = [];
  for (let visit = 0; visit < (VISITS || visits); visit++) {
    const found = await payer.visit();
    if (!found.length) continue;
    faults.push(`player ${seed}, visit ${payer.visitCount}: ${found.join(', ')}, after ${payer.steps.join(', ')}`);
    // The faults of this visit would change the next one.
    payer = new Payer(++seed, failures);
  }
  expect(faults.length, faults.join('\n')).toBeLessThanOrEqual(Math.ceil(tolerance * (VISITS || visits)));
});
