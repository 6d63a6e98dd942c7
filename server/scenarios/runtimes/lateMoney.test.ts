import { expect, test } from 'vitest';
import { MemoryStore } from '#hosts/headless/HeadlessHost';
import type { PaymentWindow } from '#hosts/native/testing/stores';
import { PayFailCode } from '#platform/pay/PayOrderInfo';
import { EnMid, EnPayPointType as Point } from '#schema/pb';
import { eventually } from '../../testing/eventually';
import { cutAt } from '../cutAt';
import { freshServer, tables } from '../freshServer';
import type { GamePage } from '../GamePage';
import { buy, orderOnly, preparePurchases } from '../preparePurchases';
import { yes } from './answers';
import { miniGame } from './machines';
import { miniStores } from './miniStores';

/*
 * WeChat on Android sells credit for the price of an order. The money can reach the game server long after the payment,
 * and does not name the order.
 */

const world = freshServer(undefined, { trustChannels: true });
const PACK = '180018';
const SAME_PRICE = '180012';
const CHEAPER = '180002';
const DEARER = '180010';
const FUND = '170012';
const FUND_PRICE = 3000;

let page: GamePage;
let show: (window: PaymentWindow) => void;

const { calls } = miniStores({
  payOrder: () => expect.fail('WeChat does not pay single orders.'),
  topUp: (fen) => world.server.controls.topUp(page.uid, fen),
  show: (window) => show(window),
});

/** Opens the game. The same player is logged in on each phone. */
async function open(phone?: MemoryStore): Promise<void> {
  page = await world.openPage(phone, miniGame('wechat', { calls: { ...calls, login: yes({ code: 'a player' }) } }));
  await preparePurchases(page);
}

async function restart(): Promise<void> {
  page.crash();
  await open();
}

const pause = () => new Promise((resolve) => setTimeout(resolve, 50));

/** Taps a price. Resolves when WeChat asks for the money. */
async function tap(pack: string) {
  const shown = new Promise<PaymentWindow>((resolve) => {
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
    async cancel() {
      answer(false);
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

const lookAt = async (pack: string) => (await tap(pack)).cancel();

/** What the player does, the goods that they must get, and the credit in fen that must be left. */
type Case = readonly [what: string, play: () => Promise<void>, goods: readonly string[], credit: number];

const OTHERS = [SAME_PRICE, CHEAPER, DEARER, PACK];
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
    'hears from WeChat that the payment has failed',
    async () => {
      const { arrive, cancel } = await tap(PACK);
      await cancel();
      arrive();
    },
    [PACK],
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
    'gets the price of a fund back that was paid twice, after looking at a pack',
    async () => {
      const funds = [
        await orderOnly(page, FUND, Point.POINT_HOT_SELL),
        await orderOnly(page, FUND, Point.POINT_HOT_SELL),
      ];
      await lookAt(PACK);
      for (const order of funds) world.server.controls.pay(page.uid, order);
    },
    [FUND],
    FUND_PRICE,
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
