import type { PaymentWindow } from '#hosts/native/testing/stores';
import type { Order } from '#server/accounts/Account';
import { between, type EveningState, hide, leaveFor, pick } from './eveningTroubles';
import type { Phone } from './Phone';
import type { OpenButton } from './readScreen';
import type { RuntimeName } from './runtimes';

/** WeChat's code for an unknown error, after which the player may have paid. */
const UNKNOWN_ERROR = 6;
/** Average share of the steps in which the player taps a visible price. */
const TAP_SHARE = 0.4;
/** Pages of the game. A price there only opens a window, such as the one of the piggy bank. */
const PAGES = /^\/main\/rootUIContainer\//;
/** Share of the steps in which the player opens the store. */
const VISIT_SHARE = 0.02;
/** Share of the steps in which the player acts in an open payment window. */
const ANSWER_SHARE = 0.4;
/** Longest time until the money reaches the game server, in seconds. */
const MAX_DELAY = 150;

/** These stores give the game a receipt as soon as the player has paid, and only the game sends it to the server. */
const WITH_RECEIPT: readonly RuntimeName[] = ['huawei', 'apple'];

/** How a payment ends. */
interface PaymentCourse {
  readonly name: string;
  /** When the money reaches the game server. Missing if the player does not pay. */
  readonly money?: 'now' | 'late';
  /** What the store tells the game, one after another. */
  readonly answers: readonly (readonly [isPaid: boolean, errCode?: number])[];
  /** True if the phone closes the game during the payment. */
  readonly closesGame?: boolean;
}

const COURSES: readonly PaymentCourse[] = [
  { name: 'paid', money: 'now', answers: [[true]] },
  { name: 'paid, and the money is late', money: 'late', answers: [[true]] },
  { name: 'paid, and reported twice', money: 'now', answers: [[true], [true]] },
  { name: 'paid, but reported as failed', money: 'now', answers: [[false, UNKNOWN_ERROR]] },
  { name: 'paid without an answer', money: 'now', answers: [] },
  { name: 'cancelled', answers: [[false]] },
  { name: 'paid, and closed by the phone', money: 'now', answers: [], closesGame: true },
  { name: 'closed by the phone, and the money is late', money: 'late', answers: [], closesGame: true },
  { name: 'closed by the phone without a payment', answers: [], closesGame: true },
];

/** What the player buys in an evening. Payments can end in all ways of `COURSES`. */
export class EveningPurchases {
  /** Ids of the purchases that the game has delivered. */
  readonly delivered: string[] = [];
  /** Number of payments whose money has reached the game server. */
  private paidCount = 0;
  /** Number of payments whose money is on its way. */
  private lateCount = 0;
  /** True if the phone has closed the game during a payment. */
  isGameClosed = false;
  private windows: PaymentWindow[] = [];

  constructor(private readonly random: () => number) {}

  /** True if a payment window is open, if money is on its way to the game server, or if paid goods have not arrived. */
  isWaiting(phone: Phone): boolean {
    return this.windows.length > 0 || this.lateCount > 0 || readOrders(phone).some(({ state }) => state === 'paid');
  }

  /** Call this before each start of the game, because paid goods can arrive during the start. */
  async listen(): Promise<void> {
    const { orderDelivered } = await import('#store/delivery/paidMoments');
    orderDelivered.attach('EveningPurchases', ({ orderId }) => void this.delivered.push(orderId));
  }

  /** Call this when the game is open. */
  connect({ phone, game }: EveningState): void {
    this.windows = [];
    this.isGameClosed = false;
    phone.uid = game.uid;
    phone.behaviour.onPayWindow = (window) => void this.windows.push(window);
  }

  /**
   * Lets the player tap a price, open the store or pay. Returns what has happened, or undefined if the player does
   * something else. With `isQuiet`, nothing goes wrong, and the player only buys if nothing has arrived before.
   */
  async act(state: EveningState, buttons: readonly OpenButton[], isQuiet: boolean): Promise<string | undefined> {
    const { random } = this;
    const [window] = this.windows;
    if (window) return random() < ANSWER_SHARE ? this.pay(state, window, isQuiet) : undefined;
    if (isQuiet && this.delivered.length) return undefined;
    const prices = buttons.filter(({ price, path }) => price && !PAGES.test(path));
    if (prices.length && random() < TAP_SHARE) return this.tapPrice(state, pick(random, prices));
    const store = buttons.find(({ name }) => name === 'diamond_layer');
    if (!store || random() > (isQuiet ? 5 : 1) * VISIT_SHARE) return undefined;
    await state.game.tap(store);
    await state.game.wait(1);
    return 'opens the store';
  }

  private async tapPrice({ game }: EveningState, button: OpenButton): Promise<string> {
    const taps = this.random() < 0.2 ? 2 : 1;
    for (let tap = 0; tap < taps; tap++) await game.tap(button);
    await game.wait(1);
    return `taps ${button.price} of ${button.path}${taps > 1 ? ' twice' : ''}`;
  }

  private async pay(state: EveningState, window: PaymentWindow, isQuiet: boolean): Promise<string> {
    const { random } = this;
    const { phone, game } = state;
    this.windows.shift();
    const { name, money, answers, closesGame } = pick(random, isQuiet ? COURSES.slice(0, 1) : COURSES);
    const seconds = between(random, 1, 50);
    // Some stores show their window above the game, others hide the game.
    if (closesGame) {
      hide(state);
      await game.wait(0.1);
    } else if (random() < 0.5) await leaveFor(state, seconds);
    else await game.wait(seconds);
    const arrive = () => {
      window.pay();
      this.paidCount++;
    };
    if (money === 'now' || (money && WITH_RECEIPT.includes(phone.name))) arrive();
    else if (money) {
      this.lateCount++;
      phone.environment.clock.after(between(random, 3, MAX_DELAY) * 1000, () => {
        this.lateCount--;
        arrive();
      });
    }
    for (const answer of answers) window.answer(...answer);
    this.isGameClosed = closesGame === true;
    if (!closesGame) await game.wait(1);
    return name;
  }

  /** Returns what is wrong at the end of the evening: all that was paid must have arrived once. */
  findFaults(phone: Phone): string[] {
    const { name, uid, environment } = phone;
    const orders = readOrders(phone);
    const faults = orders.flatMap(({ orderId, pid, state }) => {
      const times = this.delivered.filter((id) => id === orderId).length;
      if (state === 'paid') return [`The paid purchase of "${pid}" is not finished. It was delivered ${times} times.`];
      const isRight = times === (state === 'returned' ? 0 : 1);
      return isRight ? [] : [`The purchase of "${pid}" was delivered ${times} times, and is ${state}.`];
    });
    const { fen = 0 } = environment.server.accounts.find(uid)?.credit ?? {};
    if (fen) faults.push(`${fen} fen were paid, and no goods have arrived for them.`);
    // Web pages only have play money, which the game server pays itself.
    if (name !== 'web' && orders.length !== this.paidCount)
      faults.push(`The player has paid ${this.paidCount} times, and the server knows ${orders.length} payments.`);
    return faults;
  }
}

/** Returns the paid purchases that the game server knows. */
const readOrders = ({ uid, environment }: Phone): readonly Order[] =>
  environment.server.accounts.find(uid)?.orders.filter(({ state }) => state !== 'open') ?? [];
