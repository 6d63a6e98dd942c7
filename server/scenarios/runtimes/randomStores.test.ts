import { expect, test } from 'vitest';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { MemoryStore } from '#hosts/headless/HeadlessHost';
import type { PaymentWindow } from '#hosts/native/testing/stores';
import { make } from '#schema/codec';
import { EnMid, EnPayType, NcIapBuySchema, EnPayPointType as Point } from '#schema/pb';
import type { Order } from '../../accounts/Account';
import { PAYING_PHONES, type RunningPhone, WITH_RECEIPT, WITHOUT_ANSWER, WITHOUT_LATE_ANSWER } from './payingPhones';
import { type Delivery, openPaymentPage } from './paymentPage';
import { FRAME_SECONDS, MINUTE, SimulatedPayer } from './SimulatedPayer';

/*
 * Simulates players who buy packs in all stores, with the game's real code for payments. The phone can end the game while
 * the player pays, and the money can reach the game server minutes later.
 * Set the environment variables BUYER_SEED and BUYER_COUNT for other players and longer tests.
 */

const SEED = Number(process.env.BUYER_SEED ?? 1);
const COUNT = Number(process.env.BUYER_COUNT ?? 4);

/** What the players buy. Each price exists once, because an App Store receipt names only the price. */
const GOODS = {
  pack: { point: Point.POINT_GIFT, id: '180018', price: 6 },
  'VIP card': { point: Point.POINT_HOT_SELL, id: '170002', price: 12 },
} as const;
type Name = keyof typeof GOODS;
const NAMES = Object.keys(GOODS) as Name[];

/** Longest time from an offer of the server until WeChat asks for the money. */
const OFFER_SECONDS = 5;
/** Seconds in which the game must remember a payment. */
const MEMORY_SECONDS = 590;
/** Shortest time until a late answer of the store. The game has uncovered its buttons by then. */
const MIN_LATE_SECONDS = 21;
/** Seconds after which a purchase without a payment window must have ended. */
const PURCHASE_TIMEOUT = 2 * MINUTE;

/** A payment window that the player has seen. */
interface Payment {
  readonly name: Name;
  readonly time: number;
  /** undefined if the order is created when the money arrives. */
  readonly orderId: string | undefined;
  isPaid: boolean;
  /** What the store has told the game. */
  answer?: 'paid' | 'not paid';
  /** True if the player wants to pay again, although this payment may be on its way. */
  isDoubted: boolean;
  /** False if the player has changed the phone since, so that the game may not know this payment. */
  isKnown: boolean;
}

const isFinished = ({ state }: Order): boolean => state === 'finished';

class Buyer extends SimulatedPayer {
  readonly faults: string[] = [];
  private readonly startGame: () => RunningPhone;
  private readonly payments: Payment[] = [];
  private window: PaymentWindow | undefined;
  private tapped: Name = 'pack';
  /** True if the goods of a payment can only arrive after a touch or a restart. */
  private needsTouch = false;
  /** True if the game has asked the player something since the last tap on a price. */
  private wasAsked = false;
  private readonly lostMessages: number;
  /** Storages of two phones. The player holds the first one. */
  private readonly phones = [this.storage, new MemoryStore()];

  constructor(
    seed: number,
    private readonly store: string,
  ) {
    super(seed);
    this.lostMessages = this.chance(0.5) ? 0 : 0.03;
    this.server.deliversAll = this.chance(0.5);
    const buyPhone = PAYING_PHONES[store] ?? expect.fail();
    this.startGame = buyPhone({
      payOrder: (orderId) => this.server.pay(orderId),
      topUp: (fen, paymentId) => this.server.topUp(fen, paymentId),
      createOrder: (pid, pointType) => {
        const message = make(NcIapBuySchema, {
          pointType,
          pid,
          payType: EnPayType.PAY_TYPE_QQ_MINI_IAP,
        });
        this.server.answer(EnMid.MID_NC_IAP_BUY, message, this.now);
        return this.server.orders.at(-1)?.orderId ?? '';
      },
      show: (window) => this.onWindow(window),
      onReturn: () => this.page?.openBoard(),
    });
  }

  /** Buys a few packs. Then waits until all of them should have arrived. */
  async play(): Promise<void> {
    await this.open();
    const before = this.diamonds;
    this.page?.uploadProgress();
    for (let taps = 2 + this.below(4); taps > 0; taps--) {
      await this.pass(this.below(this.chance(0.5) ? 5 : MINUTE));
      await this.tap(this.chance(0.6) ? this.tapped : this.oneOf(NAMES));
    }
    await this.pass(6 * MINUTE);
    if (this.needsTouch) {
      await this.restart();
      await this.pass(MINUTE);
      this.page?.openBoard();
      await this.pass(MINUTE);
    }
    for (const name of NAMES) {
      const paid = this.payments.filter((payment) => payment.name === name && payment.isPaid).length;
      const finished = this.server.orders.filter(
        ({ pid, state }) => pid === GOODS[name].id && state === 'finished',
      ).length;
      if (paid !== finished) this.faults.push(`paid the ${name} ${paid} times, and got it ${finished} times`);
    }
    const bought = this.server.orders.filter(({ state }) => state !== 'open').flatMap(({ rewards }) => rewards);
    const expected = bought.reduce((sum, { type, amount }) => sum + (type === ResourceType.Diamond ? amount : 0), 0);
    const gained = this.diamonds - before;
    if (gained !== expected) this.faults.push(`got ${gained} diamonds instead of ${expected}`);
  }

  private get now(): number {
    return Math.floor(this.clock.now() / 1000);
  }

  private get diamonds(): number {
    return this.page?.amount(ResourceType.Diamond) ?? 0;
  }

  private async tap(name: Name): Promise<void> {
    this.tapped = name;
    this.note(`taps the ${name}`);
    const goods = GOODS[name];
    const isWaiting =
      NAMES.some((each) => this.awaitedPayments(each).length > 0) ||
      // After a false answer of the store, the goods can arrive during the next purchase.
      this.payments.some((payment) => payment.isPaid && !this.hasOrder(payment, isFinished));
    this.wasAsked = false;
    let hasEnded = false;
    void this.page?.buy(goods).then(() => {
      hasEnded = true;
    });
    if (this.chance(0.2)) void this.page?.buy(goods);
    for (let time = 0; !hasEnded && !this.window; time += FRAME_SECONDS) {
      if (time > PURCHASE_TIMEOUT) throw new Error(`The purchase does not end, after ${this.steps.join(', ')}`);
      await this.pass(FRAME_SECONDS);
    }
    if (!this.window && !this.wasAsked && !isWaiting) this.faults.push(`does not sell the ${name}`);
    const payment = this.payments.at(-1);
    const { page } = this;
    if (this.window && payment) await this.pay(this.window, payment);
    this.window = undefined;
    // A spinner covers the prices until then.
    while (!hasEnded && this.page === page) await this.pass(FRAME_SECONDS);
    // Nobody taps again in the same moment in which the store answers.
    await this.pass(0.5);
  }

  /** Called when the player can pay. */
  private onWindow(window: PaymentWindow): void {
    const name = this.tapped;
    if (this.window) this.faults.push('two payment windows are open');
    const open = this.openPayments(name, MEMORY_SECONDS, ({ orderId }) => this.server.listedIds.has(orderId)).filter(
      ({ isKnown }) => isKnown,
    );
    if (open.some(({ answer }) => answer === 'paid'))
      this.faults.push(`the ${name} is sold again before it has arrived`);
    else if (open.some(({ isDoubted }) => !isDoubted)) this.faults.push(`the ${name} is sold again without a question`);
    const order = this.store === 'wechat' ? undefined : this.server.orders.at(-1);
    this.payments.push({
      name,
      time: this.now,
      orderId: window.orderId ?? order?.orderId,
      isPaid: false,
      isDoubted: false,
      isKnown: true,
    });
    this.window = window;
  }

  /** Payments of the last `seconds` for these goods, except those that were cancelled, and those whose order `isKnown`. */
  private openPayments(name: Name, seconds: number, isKnown: (order: Order) => boolean): readonly Payment[] {
    return this.payments.filter(
      (payment) =>
        payment.name === name &&
        this.now - payment.time < seconds &&
        payment.answer !== 'not paid' &&
        !this.hasOrder(payment, isKnown),
    );
  }

  private hasOrder({ name, orderId, time }: Payment, isWanted: (order: Order) => boolean): boolean {
    const isForPayment = (order: Order) =>
      orderId ? order.orderId === orderId : order.pid === GOODS[name].id && order.time > time - OFFER_SECONDS;
    return this.server.orders.some((order) => isForPayment(order) && isWanted(order));
  }

  /** Payments whose goods the player may still get. */
  private awaitedPayments(name: Name): readonly Payment[] {
    return this.openPayments(name, MEMORY_SECONDS + MINUTE, isFinished);
  }

  /** Returns true if the player agrees. */
  private answerPrompt(question: string): boolean {
    this.wasAsked = true;
    const isAgreed = this.chance(0.5);
    if (question !== 'pay_again') return isAgreed;
    const open = this.awaitedPayments(this.tapped);
    // If the goods of a later payment have arrived, the player has already been asked about the earlier ones.
    const arrived = this.payments.findLast(
      (payment) => payment.isKnown && payment.name === this.tapped && this.hasOrder(payment, isFinished),
    );
    if (!open.some(({ time }) => time > (arrived?.time ?? 0)))
      this.faults.push(`asks about the ${this.tapped} without a reason`);
    for (const payment of open) payment.isDoubted ||= isAgreed;
    this.note(isAgreed ? 'wants to pay again' : 'does not want to pay again');
    return isAgreed;
  }

  private async pay(window: PaymentWindow, payment: Payment): Promise<void> {
    const noteAnswer = (isPaid: boolean) => {
      if (!WITHOUT_ANSWER.includes(this.store)) payment.answer = isPaid ? 'paid' : 'not paid';
    };
    const tell = (isPaid: boolean) => {
      noteAnswer(isPaid);
      window.answer(isPaid);
    };
    await this.pass(1 + this.below(this.chance(0.2) ? 40 : 8));
    const { page } = this;
    const tellLate = (isPaid: boolean) => {
      this.note('hears from the store later');
      // If the game is closed until then, it never learns the answer.
      const answer = () => {
        if (this.page !== page) return;
        window.answer(isPaid);
        // The game may already be asking the player about this payment.
        this.clock.after(2000, () => noteAnswer(isPaid));
      };
      this.clock.after(1000 * (MIN_LATE_SECONDS + this.below(MINUTE)), answer);
    };
    const isLate = !WITHOUT_LATE_ANSWER.includes(this.store) && this.chance(0.15);
    if (this.chance(0.25)) {
      this.note('cancels');
      if (isLate) tellLate(false);
      else tell(false);
      return;
    }
    payment.isPaid = true;
    const hasReceipt = WITH_RECEIPT.includes(this.store);
    const delay = hasReceipt || this.chance(0.4) ? 0 : this.below(this.chance(0.5) ? 20 : 5 * MINUTE);
    this.note(`pays, and the money needs ${delay} s`);
    this.clock.after(1000 * delay, () => window.pay());
    await this.pass(this.random.random());
    const outcome = this.random.random();
    if (isLate) {
      this.needsTouch = true;
      tellLate(true);
    } else if (outcome < 0.35) {
      await this.restart();
    } else if (outcome < 0.45) {
      this.note('hears nothing from the store');
      this.needsTouch = true;
    } else if (outcome < 0.55 && this.store !== 'wechat') {
      this.note('hears of a failure');
      this.needsTouch ||= this.store !== 'huawei';
      tell(false);
    } else {
      tell(true);
    }
  }

  private async restart(): Promise<void> {
    this.note('closes the game');
    this.page?.close(this.chance(0.3));
    this.page = undefined;
    this.window = undefined;
    if (this.connection.random() < 0.2) {
      this.note('takes the other phone');
      this.phones.reverse();
      // The server save may lack the last payment.
      for (const payment of this.payments) payment.isKnown = false;
      this.needsTouch = true;
    }
    await this.pass(1 + this.below(this.chance(0.5) ? 5 : MINUTE));
    await this.open();
  }

  private async open(): Promise<void> {
    this.page = await openPaymentPage({
      ...this.startGame(),
      server: this.server,
      store: this.phones[0] ?? this.storage,
      clock: this.clock,
      sendMessage: () => this.sendMessage(),
      answerPrompt: (question) => this.answerPrompt(question),
    });
    await this.pass(1);
  }

  private sendMessage(): Delivery {
    const isLost = () => this.connection.random() < this.lostMessages;
    return { seconds: 0.1 + this.connection.random(), isRequestLost: isLost(), isResponseLost: isLost() };
  }
}

test.each(Object.keys(PAYING_PHONES))('%s: delivers each payment once, and asks before a second one', async (store) => {
  const faults: string[] = [];
  for (let seed = SEED; seed < SEED + COUNT; seed++) {
    const buyer = new Buyer(seed, store);
    await buyer.play();
    if (buyer.faults.length) faults.push(`player ${seed}: ${buyer.faults.join(', ')}, after ${buyer.steps.join(', ')}`);
  }
  expect(faults).toEqual([]);
});
