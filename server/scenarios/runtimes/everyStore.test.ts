/*
 * Plays the same purchases in each store and checks that every payment brings its goods exactly
 * once. A shop opens the game with the doubles of one store, `order` starts a purchase and waits
 * for the payment window, and the case decides when the money is reported and what the store
 * answers. The variables `page` and `show` are shared by all helpers: `start` replaces the page,
 * and `order` sets `show` before it buys. The cases of a store run one after the other with the
 * same player, so their order matters.
 */
import { expect, test } from 'vitest';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { type PaymentWindow, STORE_NAMES, type StoreBehaviour, type StoreName } from '#hosts/native/testing/stores';
import { PayFailCode } from '#platform/pay/PayOrderInfo';
import { EnPayPointType } from '#schema/pb';
import { eventually } from '../../testing/eventually';
import { freshServer } from '../freshServer';
import type { GamePage } from '../GamePage';
import { buy, orderOnly, preparePurchases } from '../preparePurchases';
import { openNativeShop } from './nativeShop';
import { MINI_PHONES, type Phone, WITH_RECEIPT, WITHOUT_ANSWER } from './payingPhones';

const world = freshServer(undefined, { trustChannels: true });
const PACK = '180018';
const DIAMONDS = 80;
const PACK_WITH_SAME_PRICE = '180012';
/**
 * Milliseconds until a slow player has paid, and until a late report arrives. The game's clock is ten times faster, so
 * 22 and 9 seconds pass in the game.
 */
const [SLOW_PLAYER, LATE_REPORT] = [2200, 900];
/** Milliseconds until a case counts as failed. */
const LONGEST_WAIT = 10_000;
const HOURS = 3600;

/**
 * The callbacks of the phones read both variables when they are called. After a restart they
 * therefore reach the new page, not the one that was open when the phone was created.
 */
let page: GamePage;
let show: (window: PaymentWindow) => void;

/** Opens the game in one store. All calls use the same phone. */
type Shop = () => Promise<GamePage>;

/**
 * Works in two steps: the outer call creates one phone, and the function that it returns starts
 * the game on it, as often as needed. What the phone remembers thus survives a restart of the
 * game.
 */
const miniShop = (phone: Phone) => (): Shop => {
  const startGame = phone({
    payOrder: (orderId) => world.server.controls.pay(page.uid, orderId),
    topUp: (fen, paymentId) => world.server.controls.topUp(page.uid, fen, paymentId),
    createOrder: (pid, pointType) => orderOnly(page, pid, pointType),
    show: (window) => show(window),
    onReturn: () => void page.game.SDKManager.Pay.orders.check(),
  });
  return async () => {
    const { machine, windows = {} } = startGame();
    const opened = await world.openPage(undefined, machine);
    await preparePurchases(opened);
    for (const [name, controller] of Object.entries(windows)) opened.controllers.set(name, controller);
    return opened;
  };
};

const nativeShop = (name: StoreName) => (): Shop => {
  const behaviour: StoreBehaviour = { onPayWindow: (window) => show(window) };
  return async () => (await openNativeShop(world, name, behaviour)).page;
};

const SHOPS: readonly (readonly [string, () => Shop])[] = [
  ...Object.entries(MINI_PHONES).map(([name, phone]) => [name, miniShop(phone)] as const),
  ...STORE_NAMES.map((name) => [`${name} app`, nativeShop(name)] as const),
];

const waitFor = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds));

/** Starts a purchase. Resolves when the store shows its payment window. */
function order(pack = PACK): Promise<PaymentWindow> {
  // `show` must be set before `buy` is called, or the window would go to the previous listener.
  const window = new Promise<PaymentWindow>((resolve) => {
    show = resolve;
  });
  const ended = buy(page, pack).then((code) => {
    // With this code the purchase goes on outside of `buy`, so the window can still come. With
    // another code, the race fails at once instead of waiting for a window in vain.
    if (code === PayFailCode.Elsewhere) return window;
    throw new Error(`The purchase ended with code ${PayFailCode[code]} before the store asked for money.`);
  });
  return Promise.race([window, ended]);
}

/**
 * The payment is reported first, so the server can know of it when the game gets the store's
 * answer.
 */
function payNow({ pay, answer }: PaymentWindow): void {
  pay();
  answer(true);
}

/** Opens the game and checks for unfinished purchases, as the game does at its start. */
async function start(open: Shop): Promise<void> {
  // Assigned before the check for orders, because the phone's callbacks use `page`.
  page = await open();
  (await import('#social/launch/AppRouter')).AppRouter.warmUp();
  page.game.SDKManager.Pay.warmUp();
  await page.game.SDKManager.Pay.orders.check();
}

type Case = (store: { readonly name: string; readonly open: Shop }) => Promise<void>;

/** Different cases of a purchase, each with the number of packs that the player must get. */
const CASES: readonly (readonly [string, packs: number, Case])[] = [
  ['paid at once', 1, async () => payNow(await order())],
  [
    'reported late',
    1,
    async ({ name }) => {
      const { pay, answer } = await order();
      await waitFor(SLOW_PLAYER);
      // Normally the store answers first and the report follows 900 milliseconds later. For stores
      // in `WITH_RECEIPT` the payment comes first.
      const steps = [() => answer(true), pay];
      if (WITH_RECEIPT.includes(name)) steps.reverse();
      steps[0]?.();
      await waitFor(LATE_REPORT);
      steps[1]?.();
    },
  ],
  [
    'reported twice',
    1,
    async () => {
      const window = await order();
      payNow(window);
      // Repeats both the report and the answer for one order. The expected number of packs stays
      // 1.
      payNow(window);
    },
  ],
  ['cancelled', 0, async () => (await order()).answer(false)],
  [
    'game closed during the payment',
    1,
    async ({ open }) => {
      const { pay } = await order();
      // The page is closed before the payment, so the goods can only arrive through the check at
      // the next start.
      page.close();
      pay();
      await start(open);
    },
  ],
  [
    'paid after 25 hours',
    1,
    async ({ open }) => {
      const { pay } = await order();
      page.close();
      world.server.controls.forwardClock(25 * HOURS);
      await start(open);
      // Opens and cancels an order for other goods at the same price. The later payment still
      // belongs to the first order and must bring `PACK`, even where the amount alone can't tell
      // the two apart.
      (await order(PACK_WITH_SAME_PRICE)).answer(false);
      await waitFor(100);
      // The App Store can still complete the second purchase in the first minutes.
      world.server.controls.forwardClock(HOURS);
      // The first order is 26 hours old by now: 25 before the restart and one after the cancelled
      // purchase.
      pay();
      page.close();
      await start(open);
    },
  ],
];

test.each(SHOPS)('%s: delivers the goods of each payment once', async (name, shop) => {
  const open = shop();
  await start(open);
  const brought: Record<string, number> = {};
  const expected: Record<string, number> = {};
  for (const [what, packs, play] of CASES) {
    const before = page.amount(ResourceType.Diamond);
    // Counts from the amount before the case, because the player keeps earlier goods. A rise from
    // 160 to 240 diamonds is one pack.
    const packsNow = () => (page.amount(ResourceType.Diamond) - before) / DIAMONDS;
    expected[what] = packs;
    await play({ name, open });
    // Ends as soon as the goods are there. If no packs are expected, the loop doesn't run, and
    // only the short wait below looks for a wrong delivery.
    for (let time = 0; time < LONGEST_WAIT && packsNow() < packs; time += 100) await waitFor(100);
    // Waits for a second delivery, which would be an error.
    await waitFor(100);
    brought[what] = packsNow();
  }
  // Compared after all cases, so a failure shows the result of each case by its name.
  expect(brought).toEqual(expected);
  const { credit, orders } = world.server.accounts.find(page.uid) ?? expect.fail('no account');
  // Money that is left over would mean that a payment has not been turned into goods.
  expect(credit.fen).toBe(0);
  // The pack with the same price also contains diamonds.
  expect(orders.filter(({ pid, state }) => pid !== PACK && state !== 'open')).toEqual([]);
});

// Leaves out the stores with a receipt or without an answer, because this test needs a store that
// reports success while the server has not yet heard of the payment.
test.each(SHOPS.filter(([name]) => ![...WITH_RECEIPT, ...WITHOUT_ANSWER].includes(name)))(
  '%s: takes no money for the same goods until the server knows of the last payment',
  async (_name, shop) => {
    const open = shop();
    await start(open);
    const windows: PaymentWindow[] = [];
    // Collects the windows instead of resolving a promise, so that an unwanted second window is
    // noticed.
    show = (window) => void windows.push(window);
    // Does not wait for the purchase to end, because it may stay open. Returns the number of
    // windows since the start of the test, not only those of this tap.
    const tap = async () => {
      const { buy: buyPack } = await import('#common/pay/buy');
      void buyPack({ point: EnPayPointType.POINT_GIFT, id: PACK, price: 6, name: '' });
      await waitFor(LATE_REPORT);
      return windows.length;
    };
    await tap();
    await eventually(() => expect(windows).toHaveLength(1));
    await waitFor(SLOW_PLAYER);
    // The game now believes that the player has paid, but `pay` has not been called, so the server
    // knows nothing.
    windows[0]?.answer(true);
    await waitFor(LATE_REPORT);
    expect(await tap()).toBe(1);
    page.close();
    await start(open);
    // The block must also survive a restart, when the page's memory is gone.
    expect(await tap()).toBe(1);
    windows[0]?.pay();
    // Taps again with each attempt, since the game may need a moment to learn of the payment. The
    // second window shows that the goods can be bought again.
    await eventually(async () => expect(await tap()).toBe(2));
  },
);
