import { expect, test } from 'vitest';
import type { Purchase } from '#common/pay/buy';
import { createReward } from '#common/rewards/bundles';
import type { Callbacks, MidasPayment } from '#hosts/mini/MiniGame';
import { EnRewardType, EnPayPointType as Point, type RewardItem } from '#schema/pb';
import type { Order } from '../../accounts/Account';
import { GameTables } from '../../GameTables';
import { miniGame } from './machines';
import { type Delivery, openPaymentPage } from './paymentPage';
import { FRAME_SECONDS, MINUTE, SimulatedPayer } from './SimulatedPayer';

/*
 * Simulates players who buy packs on WeChat on Android, with the game's real code for payments. The game server knows
 * only how much credit a player has, and the money arrives late.
 * Set the environment variables PAYER_SEED and PAYER_VISITS for other players and longer tests.
 */

const SEED = Number(process.env.PAYER_SEED ?? 7);
const VISITS = Number(process.env.PAYER_VISITS ?? 0);

type Goods = Omit<Purchase, 'name'>;

const WISH = '1246022';
const [freeStar, ...paidStars] = new GameTables().bundle(WISH)?.slice(0, 2) ?? [];
const DEARER_PACK = '180018';
/** What the player buys. Most of it can stop being for sale, or change, between the payment and the delivery. */
const GOODS = {
  pack: { point: Point.POINT_GIFT, id: '180012', price: 6 },
  'VIP card': { point: Point.POINT_HOT_SELL, id: '170002', price: 12 },
  'pack that becomes dearer': { point: Point.POINT_GIFT, id: DEARER_PACK, price: 6 },
  stars: { point: Point.WISH_GIFT, id: '180096', price: 3, rewards: paidStars },
  'piggy bank': { point: Point.PIGGY_BANK, id: '1230001', price: 6 },
  tools: { point: Point.ACTIVITY_GIFT, id: '180112', price: 6 },
  fund: { point: Point.POINT_HOT_SELL, id: '170012', price: 30 },
} as const satisfies Readonly<Record<string, Goods>>;
type Name = keyof typeof GOODS;
const NAMES = Object.keys(GOODS) as Name[];

/** Numbers of diamonds in the piggy bank. */
const [MIN_SAVINGS, MAX_SAVINGS] = [80, 160];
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

class Payer extends SimulatedPayer {
  private window: PaymentWindow | undefined;
  /** Number of orders at the start of the visit. */
  private ordersBefore = 0;
  private savings = MIN_SAVINGS;
  /** Goods in this visit that the game has sold without a payment window. */
  private soldForCredit: string[] = [];
  /** Paid goods in this visit, and those of them whose payment WeChat has confirmed. */
  private paid: string[] = [];
  private confirmed: string[] = [];
  private payAgainCount = 0;
  private paymentCount = 0;
  visitCount = 0;

  constructor(
    seed: number,
    private readonly failures: Failures,
  ) {
    super(seed);
  }

  /** Buys a few packs. Then waits until all goods should have arrived, and returns what is wrong. */
  async visit(): Promise<string[]> {
    this.visitCount++;
    this.steps = [];
    this.paid = [];
    this.confirmed = [];
    this.payAgainCount = 0;
    this.soldForCredit = [];
    this.ordersBefore = this.server.orders.length;
    this.server.refusesWithoutCredit = this.chance(0.5);
    this.server.deliversAll = this.chance(0.5);
    this.server.listingDelay = this.chance(0.5) ? 0 : this.below(10);
    if (!this.page) await this.open();
    for (let taps = 2 + this.below(5); taps > 0; taps--) {
      await this.pass(this.below(this.chance(0.5) ? 5 : MINUTE));
      if (this.chance(0.3)) this.page?.uploadProgress();
      await this.tap(this.oneOf(NAMES));
      if (this.chance(0.5)) this.changeOffers();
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
    const orders = this.server.orders.slice(this.ordersBefore);
    const received = orders.filter(({ state }) => state !== 'paid').map(nameOf);
    // The server sells the fund only once. The money of a second payment stays as credit, and pays for other goods.
    const missing = without(this.paid, received).filter((name) => name !== 'fund' || !this.hasFund);
    const unpaid = without(without(received, this.paid), this.soldForCredit);
    const faults = [
      ...missing.map((name) => `paid ${name} and did not get it`),
      ...unpaid.map((name) => `got ${name} without a payment`),
    ];
    if (this.payAgainCount) faults.push('was asked to pay again');
    return faults;
  }

  private get hasFund(): boolean {
    return this.server.orders.some(({ pid }) => pid === GOODS.fund.id);
  }

  private async tap(name: Name): Promise<void> {
    const goods = this.offer(name);
    const title = titleOf(goods.id, goods.rewards);
    let isBought: boolean | undefined;
    this.note(`taps ${title}`);
    void this.page?.buy(goods).then((result) => {
      isBought = result;
    });
    for (let time = 0; isBought === undefined && !this.window; time += FRAME_SECONDS) {
      if (time > PURCHASE_TIMEOUT) throw new Error(`The purchase does not end, after ${this.steps.join(', ')}`);
      await this.pass(FRAME_SECONDS);
    }
    const { window } = this;
    if (window) await this.pay(title, window);
    else if (isBought) this.soldForCredit.push(title);
    if (this.window === window) this.window = undefined;
  }

  /** Offers goods to the player. They are for sale now. */
  private offer(name: Name): Goods {
    if (name === 'stars' && freeStar) this.page?.setWish(WISH, [freeStar]);
    if (name === 'tools') this.server.isEventOpen = true;
    if (name !== 'piggy bank') return GOODS[name];
    this.savings = Math.max(this.savings, MIN_SAVINGS);
    this.page?.setSavings(this.savings);
    return { ...GOODS[name], rewards: [createReward(EnRewardType.REWARD_TYPE_DIAMOND, '', this.savings)] };
  }

  /** Changes what is for sale. Goods that the player has paid must still arrive. */
  private changeOffers(): void {
    if (this.chance(0.5)) this.page?.setWish('', []);
    if (this.chance(0.5)) this.server.isEventOpen = false;
    this.server.setPrice(DEARER_PACK, this.oneOf([6, 12]));
    this.savings = this.chance(0.5) ? 0 : Math.min(MAX_SAVINGS, this.savings + 10);
    this.page?.setSavings(this.savings);
    this.page?.uploadProgress();
  }

  /** Reacts to WeChat's payment window. */
  private async pay(title: string, { buyQuantity = 0, success, fail }: PaymentWindow): Promise<void> {
    const { unknownResult } = this.failures;
    const received = this.server.orders.slice(this.ordersBefore).map(nameOf);
    const isWaiting = without(this.confirmed, received).includes(title);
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
    this.paid.push(title);
    const paymentId = `payment ${++this.paymentCount}`;
    this.clock.after(1000 * delay, () => this.server.topUp(buyQuantity, paymentId));
    if (this.chance(0.5)) this.changeOffers();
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
    this.confirmed.push(title);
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
    if (this.chance(0.1)) {
      const busySeconds = this.below(1.5 * MINUTE);
      this.note(`comes back after a quarter of an hour, while the server is busy for ${busySeconds} s`);
      await this.pass(15 * MINUTE);
      this.server.busyUntil = Math.floor(this.clock.now() / 1000) + busySeconds;
    }
    await this.open();
  }

  private async open(): Promise<void> {
    const requestMidasPayment = (window: PaymentWindow) => {
      if (this.window) throw new Error(`WeChat shows two payments, after ${this.steps.join(', ')}`);
      this.window = window;
    };
    this.page = await openPaymentPage({
      server: this.server,
      store: this.storage,
      clock: this.clock,
      machine: miniGame('wechat', { calls: { requestMidasPayment } }),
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
}

/** Name of goods in reports. It contains the number of diamonds in a piggy bank. */
function titleOf(id: string, rewards: readonly RewardItem[] = []): string {
  const name = NAMES.find((each) => GOODS[each].id === id) ?? id;
  return name === 'piggy bank' ? `${name} with ${rewards[0]?.amount} diamonds` : name;
}

const nameOf = ({ pid, rewards }: Order): string => titleOf(pid, rewards);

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
