import { expect, test } from 'vitest';
import { MemoryStore } from '#hosts/headless/HeadlessHost';
import { PayFailCode } from '#platform/pay/PayOrderInfo';
import { EnErrorCode } from '#schema/apiMsg';
import { EnMid, EnPayPointType as Point } from '#schema/pb';
import { eventually } from '../../testing/eventually';
import { cutAt } from '../cutAt';
import { freshServer, tables } from '../freshServer';
import type { GamePage } from '../GamePage';
import { buy, orderOnly, preparePurchases } from '../preparePurchases';
import { yes } from './answers';
import { miniGame } from './machines';
import { MidasError, type MiniPaymentWindow, miniStores } from './miniStores';

/*
 * WeChat on Android sells credit for the price of an order. The money can reach the game server long after the payment,
 * and does not name the order.
 */

const world = freshServer(undefined, { trustChannels: true });
const PACK = '180018';
const SAME_PRICE = '180012';
const CHEAPER = '180002';
const CHEAPER_PRICE = 300;
const DEARER = '180010';
const FUND = '170012';

let page: GamePage;
let show: (window: MiniPaymentWindow) => void;

const { calls } = miniStores({
  payOrder: () => expect.fail('WeChat does not pay single orders.'),
  topUp: (fen) => world.server.controls.topUp(page.uid, fen),
  show: (window) => show(window),
});

/** Opens the game. The same player is logged in on each phone. */
async function open(phone?: MemoryStore): Promise<void> {
  page = await world.openPage(phone, miniGame('wechat', { calls: { ...calls, login: yes({ code: 'a player' }) } }));
  await preparePurchases(page);
  // The game calls this at its start.
  page.game.SDKManager.Pay.warmUp();
}

async function restart(): Promise<void> {
  page.crash();
  await open();
}

const pause = () => new Promise((resolve) => setTimeout(resolve, 50));

/** Taps a price. Resolves when WeChat asks for the money. */
async function tap(pack: string) {
  const shown = new Promise<MiniPaymentWindow>((resolve) => {
    show = resolve;
  });
  const result = buy(page, pack, Point.POINT_GIFT, tables.gifts.find(({ id }) => id === pack)?.price);
  const { pay, answer } = await Promise.race([
    shown,
    result.then((code) => expect.fail(`The purchase ended with ${PayFailCode[code]} before WeChat asked for money.`)),
  ]);
  return {
    /** The money reaches the game server. */
    arrive: pay,
    /** The player pays. WeChat tells only the game. */
    async pay() {
      answer(true);
      expect(await result).toBe(PayFailCode.None);
    },
    async cancel(code = MidasError.Cancelled) {
      answer(false, code);
      expect(await result).toBe(PayFailCode.Cancel);
      await pause();
    },
  };
}

async function payLate(pack: string) {
  const payment = await tap(pack);
  await payment.pay();
  return payment;
}

async function payAtOnce(pack: string): Promise<void> {
  const { arrive, pay } = await tap(pack);
  arrive();
  await pay();
}

const lookAt = async (pack: string) => (await tap(pack)).cancel();

/** Reasons for which the server refuses requests, and functions that start and end them. */
const REFUSALS: readonly (readonly [what: string, refuse: () => void, accept: () => void])[] = [
  [
    'refuses one request',
    () => world.server.controls.refuseNext(EnErrorCode.CODE_SYSTEM_ERROR, EnMid.MID_NC_IAP_BUY),
    () => {},
  ],
  [
    'is in maintenance',
    () => world.server.controls.setMaintenance(true),
    () => world.server.controls.setMaintenance(false),
  ],
];

/** What the player does, the goods that they must get, and the credit in fen that must be left. */
type Case = readonly [what: string, play: () => Promise<void>, goods: readonly string[], credit: number];

const OTHERS = [SAME_PRICE, CHEAPER, DEARER, PACK];
const SAME_PRICES = [SAME_PRICE, '180001', '180005'];
const CASES: readonly Case[] = [
  ...OTHERS.map(
    (other): Case => [
      `looks at pack ${other} meanwhile`,
      async () => {
        const { arrive } = await payLate(PACK);
        await lookAt(other);
        arrive();
      },
      [PACK],
      0,
    ],
  ),
  ...OTHERS.map(
    (other): Case => [
      `also pays for pack ${other}, whose money arrives first`,
      async () => {
        const first = await payLate(PACK);
        const second = await payLate(other);
        second.arrive();
        first.arrive();
      },
      [PACK, other],
      0,
    ],
  ),
  [
    'hears from WeChat that the payment was cancelled',
    async () => {
      const { arrive, cancel } = await tap(PACK);
      await cancel();
      arrive();
    },
    [PACK],
    0,
  ],
  [
    'hears from WeChat that the payment has failed, after an older pack was never paid',
    async () => {
      await tap(SAME_PRICE);
      await restart();
      const { arrive, cancel } = await tap(PACK);
      await cancel(MidasError.System);
      arrive();
    },
    [PACK],
    0,
  ],
  [
    'buys three packs after a payment whose money never arrives',
    async () => {
      await payLate(PACK);
      for (const pack of SAME_PRICES) await payAtOnce(pack);
    },
    SAME_PRICES,
    0,
  ],
  ...REFUSALS.map(
    ([what, refuse, accept]): Case => [
      `has paid while the server ${what}, and then opens another pack`,
      async () => {
        const { arrive, pay } = await tap(PACK);
        refuse();
        await pay();
        await pause();
        accept();
        await tap(SAME_PRICE);
        await restart();
        arrive();
      },
      [PACK],
      0,
    ],
  ),
  [
    'closes the game before it has reported the payment, and then opens another pack',
    async () => {
      const { arrive, pay } = await tap(PACK);
      cutAt(world.server, page, EnMid.MID_NC_IAP_BUY, false);
      await pay();
      await restart();
      await tap(SAME_PRICE);
      await restart();
      arrive();
    },
    [PACK],
    0,
  ],
  [
    'logs in on a second phone during the payment, and looks at another pack there',
    async () => {
      const { arrive, pay } = await tap(PACK);
      await open(new MemoryStore());
      await pay();
      await lookAt(SAME_PRICE);
      arrive();
    },
    [PACK],
    0,
  ],
  [
    'opens a cheaper pack on a second phone, during a payment that also needs the old credit',
    async () => {
      world.server.controls.topUp(page.uid, CHEAPER_PRICE);
      const { arrive } = await tap(PACK);
      await open(new MemoryStore());
      await lookAt(CHEAPER);
      arrive();
    },
    [PACK],
    0,
  ],
  [
    'loses the connection when they cancel a payment, and then uses the old credit for a cheaper pack',
    async () => {
      world.server.controls.topUp(page.uid, CHEAPER_PRICE);
      const { cancel } = await tap(PACK);
      cutAt(world.server, page, EnMid.MID_NC_IAP_SEARCH_BILL_ORDER, false);
      await cancel();
      const resultOf = () => world.server.accounts.find(page.uid)?.orders[0]?.topUp?.result;
      await eventually(() => expect(resultOf()).toBe('cancelled'));
      expect(await buy(page, CHEAPER, Point.POINT_GIFT, CHEAPER_PRICE / 100)).toBe(PayFailCode.None);
    },
    [CHEAPER],
    0,
  ],
  [
    'uses the old credit for a cheaper pack, a day after a payment whose money never arrives',
    async () => {
      world.server.controls.topUp(page.uid, CHEAPER_PRICE);
      await payLate(PACK);
      world.server.controls.forwardClock(25 * 3600);
      expect(await buy(page, CHEAPER, Point.POINT_GIFT, CHEAPER_PRICE / 100)).toBe(PayFailCode.None);
    },
    [CHEAPER],
    0,
  ],
  [
    'loses the connection during the payment, and the money arrives while they look at another pack',
    async () => {
      const { arrive, pay } = await tap(PACK);
      cutAt(world.server, page, EnMid.MID_NC_IAP_BUY, false);
      await pay();
      const { cancel } = await tap(SAME_PRICE);
      arrive();
      await cancel();
    },
    [PACK],
    0,
  ],
  [
    'restarts the game and looks at another pack',
    async () => {
      const { arrive } = await payLate(PACK);
      await restart();
      await lookAt(SAME_PRICE);
      arrive();
    },
    [PACK],
    0,
  ],
  [
    'loses the game during the payment and then looks at another pack',
    async () => {
      const { arrive } = await tap(PACK);
      await restart();
      await lookAt(SAME_PRICE);
      arrive();
    },
    [PACK],
    0,
  ],
  [
    'loses the game during the payment and looks at a cheaper pack after the money has arrived',
    async () => {
      const { arrive } = await tap(PACK);
      page.crash();
      arrive();
      await open();
      await lookAt(CHEAPER);
    },
    [PACK],
    0,
  ],
  [
    'looks at another pack on a second phone',
    async () => {
      const { arrive } = await payLate(PACK);
      page.crash();
      await open(new MemoryStore());
      await lookAt(SAME_PRICE);
      arrive();
    },
    [PACK],
    0,
  ],
  [
    'looks at a cheaper pack, and the paid one also needs the old credit',
    async () => {
      world.server.controls.topUp(page.uid, 900);
      const { arrive } = await payLate(DEARER);
      await lookAt(CHEAPER);
      arrive();
    },
    [DEARER],
    0,
  ],
  [
    'pays twice for a fund, after looking at a pack',
    async () => {
      const funds = [
        await orderOnly(page, FUND, Point.POINT_HOT_SELL),
        await orderOnly(page, FUND, Point.POINT_HOT_SELL),
      ];
      await lookAt(PACK);
      for (const order of funds) world.server.controls.pay(page.uid, order);
    },
    [FUND],
    0,
  ],
];

test.each(CASES)('delivers what was paid if the player %s', async (_what, play, goods, credit) => {
  await open();
  await play();
  const account = () => world.server.accounts.find(page.uid) ?? expect.fail('no account');
  const delivered = () => account().orders.flatMap(({ pid, state }) => (state === 'finished' ? [pid] : []));
  await eventually(async () => {
    await page.game.SDKManager.Pay.queryOrder();
    expect(delivered()).toHaveLength(goods.length);
  });
  // Another delivery would be an error.
  await page.game.SDKManager.Pay.queryOrder();
  await pause();
  expect([delivered(), account().credit.fen]).toEqual([goods, credit]);
});
