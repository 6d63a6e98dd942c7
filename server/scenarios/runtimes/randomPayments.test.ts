import { expect, test } from 'vitest';
import { RandomGenerator } from '#framework/utils/RandomGenerator';
import { ManualClock, MemoryStore } from '#hosts/headless/HeadlessHost';
import type { Callbacks, MidasPayment } from '#hosts/mini/MiniGame';
import { EnPayPointType } from '#schema/pb';
import { CreditServer } from './CreditServer';
import { type CreditPage, type Delivery, openCreditPage } from './creditPage';

/*
 * Simulates players who buy packs on WeChat on Android, with the game's real code for payments. The game server knows
 * only how much credit a player has. The money arrives late.
 * Set the environment variables `PAYER=7 PAYERS=1` to repeat the player with seed 7.
 */

const PLAYER_COUNT = Number(process.env.PAYERS ?? 30);
const FIRST_SEED = Number(process.env.PAYER ?? 1);

/** Prices in yuan, by pack. */
const PACKS: Readonly<Record<string, number>> = { a: 3, b: 6, c: 6, d: 30 };
const FRAME = 0.1;
const MINUTE = 60;
/** WeChat's code for a payment that the player has cancelled, and for an unknown error. */
const [CANCELLED, UNKNOWN] = [-2, 6];

interface Payment {
  readonly pack: string;
  readonly time: number;
  isConfirmed: boolean;
}

type Window = MidasPayment & Callbacks<object>;

const opening = { ms: 0, n: 0 };

class Payer {
  readonly steps: string[] = [];
  /** Number of times that the game has asked for money for a pack that was paid, but has not arrived. */
  askedAgain = 0;
  private readonly random: RandomGenerator;
  private readonly clock = new ManualClock();
  private readonly store = new MemoryStore();
  private readonly server = new CreditServer(PACKS);
  private readonly paid: Payment[] = [];
  private page: CreditPage | undefined;
  private window: Window | undefined;
  private start = 0;

  constructor(
    seed: number,
    /** True if everything fails at random: requests, WeChat's answers, and the game itself. */
    private readonly isStormy: boolean,
  ) {
    this.random = new RandomGenerator(seed + 1);
    for (let i = 0; i < 5; i++) this.random.random();
    this.server.refusesWithoutCredit = isStormy && this.chance(0.5);
    this.start = this.clock.now();
  }

  async run(): Promise<void> {
    await this.open();
    for (let taps = 2 + this.below(5); taps > 0; taps--) {
      await this.pass(this.chance(0.5) ? this.below(5) : this.below(60));
      if (this.chance(0.4)) this.play();
      await this.tap(this.oneOf(Object.keys(PACKS)));
      if (this.isStormy && this.chance(0.15)) await this.restart();
    }
    // Late money, and then the game's requests at its start.
    for (const minutes of [0.5, 5, 6, 2, 2]) {
      await this.pass(minutes * MINUTE);
      if (!this.faults.length) return;
      if (minutes !== 5) await this.restart();
    }
  }

  /** Packs that the player has paid and not received, and packs that they have received without a payment. */
  get faults(): string[] {
    const names = (list: readonly string[]) => [...list].sort();
    const paid = names(this.paid.map(({ pack }) => pack));
    const got = names(this.server.orders.filter(({ isFinished }) => isFinished).map(({ pid }) => pid));
    const minus = (list: string[], other: string[]) => {
      const rest = [...other];
      return list.filter((each) => {
        const index = rest.indexOf(each);
        if (index >= 0) rest.splice(index, 1);
        return index < 0;
      });
    };
    return [
      ...minus(paid, got).map((pack) => `never got ${pack}`),
      ...minus(got, paid).map((pack) => `got ${pack} without a payment`),
      ...(this.server.orders.some(({ isFinished }) => !isFinished) ? ['an order is not finished'] : []),
    ];
  }

  private play(): void {
    this.page?.save.userResData.addResource(3, 1);
    this.page?.PlayerManager.forceSync();
  }

  private async tap(pack: string): Promise<void> {
    const { page } = this;
    if (!page) return;
    let hasEnded = false;
    this.log(`taps ${pack}`);
    const purchase = { point: EnPayPointType.POINT_GIFT, id: pack, price: PACKS[pack] ?? 0, name: pack };
    void page.buy(purchase).then((isPaid) => {
      hasEnded = true;
      if (!this.window && this.page === page) this.log(`purchase of ${pack} ended: ${isPaid}`);
    });
    for (let time = 0; time < 600 && !hasEnded && !this.window; time += FRAME) await this.frame();
    if (!hasEnded && !this.window) throw new Error(`The purchase of ${pack} does not end.`);
    if (!this.window) return;
    await this.handleWindow(pack, this.window);
    this.window = undefined;
  }

  private async handleWindow(pack: string, { success, fail, buyQuantity = 0 }: Window): Promise<void> {
    if (buyQuantity !== 100 * (PACKS[pack] ?? 0)) throw new Error(`WeChat asks for ${buyQuantity} fen for ${pack}`);
    const got = this.server.orders.filter(({ pid }) => pid === pack).length;
    const confirmed = this.paid.filter((each) => each.pack === pack && each.isConfirmed);
    if (confirmed.length > got) {
      this.askedAgain++;
      this.log(`is asked to pay ${pack} AGAIN`);
      await this.pass(2);
      fail?.({ errCode: CANCELLED });
      return;
    }
    await this.pass(this.isStormy && this.chance(0.1) ? 40 : 1 + this.below(8));
    if (this.chance(0.15)) {
      this.log('cancels');
      fail?.({ errCode: CANCELLED });
      return;
    }
    if (this.isStormy && this.chance(0.05)) {
      this.log('cannot pay');
      fail?.({ errCode: UNKNOWN });
      return;
    }
    const payment: Payment = { pack, time: this.clock.now(), isConfirmed: false };
    this.paid.push(payment);
    const delay = this.moneyDelay();
    this.log(`pays ${pack}, money in ${delay.toFixed(1)} s`);
    this.after(delay, () => {
      this.server.credit += PACKS[pack] ?? 0;
      this.log(`money for ${pack} arrives`);
    });
    if (this.isStormy && this.chance(0.1)) {
      await this.pass(this.below(2));
      await this.restart();
      return;
    }
    await this.pass(this.random.random());
    if (this.isStormy && this.chance(0.05)) {
      this.log('WeChat reports a failure');
      fail?.({ errCode: UNKNOWN });
      return;
    }
    payment.isConfirmed = true;
    success?.({});
  }

  private moneyDelay(): number {
    if (!this.isStormy) return this.chance(0.3) ? 4 * this.random.random() : 0;
    if (this.chance(0.3)) return 0;
    return this.chance(0.6) ? 4 * this.random.random() : 5 * MINUTE * this.random.random();
  }

  private async restart(): Promise<void> {
    this.page?.close(this.chance(0.5));
    this.page = undefined;
    this.window = undefined;
    this.log('restarts the game');
    await this.pass(1 + this.below(this.chance(0.5) ? 5 : 60));
    await this.open();
  }

  private async open(): Promise<void> {
    const t0 = performance.now();
    this.page = await openCreditPage({
      server: this.server,
      store: this.store,
      calls: {
        requestMidasPayment: (payment) => {
          if (this.window) throw new Error('A payment window is open already.');
          this.window = payment;
        },
      },
      after: (seconds, run) => this.after(seconds, run),
      now: () => this.clock.now(),
      deliver: () => this.deliver(),
      ask: () => this.chance(0.5),
    });
    opening.ms += performance.now() - t0;
    opening.n++;
    await this.pass(1);
  }

  private deliver(): Delivery {
    if (!this.isStormy) return { seconds: 0.1 + this.random.random() / 2 };
    const seconds = this.chance(0.1) ? 5 * this.random.random() : 0.1 + this.random.random() / 2;
    return { seconds, isRequestLost: this.chance(0.02), isResponseLost: this.chance(0.02) };
  }

  private async pass(seconds: number): Promise<void> {
    const isIdle = seconds > MINUTE;
    for (let time = 0; time < seconds; time += isIdle ? 0.5 : FRAME) await this.frame(isIdle ? 0.5 : FRAME);
  }

  private async frame(seconds = FRAME): Promise<void> {
    this.clock.forward(1000 * seconds);
    this.page?.frame(seconds);
    await new Promise((resolve) => setImmediate(resolve));
  }

  private after(seconds: number, run: () => void): () => void {
    return this.clock.after(1000 * seconds, run);
  }

  private log(step: string): void {
    const text = `${((this.clock.now() - this.start) / 1000).toFixed(1)} ${step}`;
    this.steps.push(text);
    if (process.env.PAY_LOG) console.log(text);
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

test.each([
  ['money that is up to four seconds late', false],
  ['failures of all kinds', true],
])('sells each paid pack once, with %s', async (_what, isStormy) => {
  let askedAgain = 0;
  let lost = 0;
  const failures: string[] = [];
  const begin = Date.now();
  for (let seed = FIRST_SEED; seed < FIRST_SEED + PLAYER_COUNT; seed++) {
    const payer = new Payer(seed, isStormy);
    await payer.run();
    askedAgain += payer.askedAgain;
    if (payer.faults.length) lost++;
    if (payer.faults.length || payer.askedAgain)
      failures.push(`player ${seed}: ${payer.faults.join(', ')}${payer.askedAgain ? ' (asked again)' : ''}`);
  }
  console.log(isStormy, 'lost', lost, 'of', PLAYER_COUNT, 'asked again', askedAgain, Date.now() - begin, 'ms', opening);
  expect(failures).toEqual([]);
});
