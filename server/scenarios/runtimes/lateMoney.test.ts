import { isMessage } from '@bufbuild/protobuf';
import { expect, test, vi } from 'vitest';
import { createReward } from '#common/rewards/bundles';
import { MemoryStore } from '#hosts/headless/HeadlessHost';
import type { PaymentWindow } from '#hosts/native/testing/stores';
import { PayFailCode } from '#platform/pay/PayOrderInfo';
import { EnErrorCode } from '#schema/apiMsg';
import {
  EnMid,
  EnRewardType as Kind,
  type NcIapBuy,
  NsIapNeedPaySchema,
  EnPayPointType as Point,
  type RewardItem,
} from '#schema/pb';
import { handlers } from '../../requests/handlers';
import { eventually } from '../../testing/eventually';
import { freshServer } from '../freshServer';
import type { GamePage } from '../GamePage';
import { buy, preparePurchases } from '../preparePurchases';
import { simulateOffline } from '../simulateOffline';
import { yes } from './answers';
import { miniGame } from './machines';
import { miniStores } from './miniStores';

/* On WeChat on Android, the money can reach the game server long after the payment. */

const world = freshServer(undefined, { trustChannels: true, random: () => 0 });
const PACK = '180018';
const SAME_PRICE = '180012';
const PRICE = 600;
const UNKNOWN_ERROR = 6;

let page: GamePage;
let show: (window: PaymentWindow) => void;

const { calls } = miniStores({
  payOrder: () => expect.fail('WeChat does not pay single orders.'),
  topUp: (fen, orderId) => world.server.controls.topUp(page.uid, fen, orderId),
  show: (window) => show(window),
});

/** Opens the game. The same player is logged in on each phone. */
async function open(phone?: MemoryStore): Promise<void> {
  page = await world.openPage(phone, miniGame('wechat', { calls: { ...calls, login: yes({ code: 'a player' }) } }));
  await preparePurchases(page);
  page.game.SDKManager.Pay.warmUp();
}

const account = () => world.server.accounts.find(page.uid) ?? expect.fail('no account');
const delivered = () => account().orders.flatMap(({ pid, state }) => (state === 'finished' ? [pid] : []));

/** Taps a price. Resolves when WeChat asks for the money. */
async function tap(pack: string, point?: Point, yuan = PRICE / 100, rewards?: readonly RewardItem[]) {
  const shown = new Promise<PaymentWindow>((resolve) => {
    show = resolve;
  });
  const result = buy(page, pack, point, yuan, rewards);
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
    /** WeChat reports a failure to the game. */
    async fail() {
      answer(false, UNKNOWN_ERROR);
      expect(await result).toBe(PayFailCode.Cancel);
    },
    async cancel() {
      answer(false);
      expect(await result).toBe(PayFailCode.Cancel);
    },
  };
}

async function payLate(pack: string) {
  const payment = await tap(pack);
  await payment.pay();
  return payment;
}

/** Lets the game repeat its requests for the goods as often as it does in some minutes. */
async function repeatRequests(count: number): Promise<void> {
  const { retryNow } = await import('#framework/assets/retryUntilLoaded');
  for (let time = 0; time < count; time++) {
    retryNow();
    await new Promise((resolve) => setTimeout(resolve, 30));
  }
}

/**
 * Replaces the sale on WeChat by one that does not know for which order a player has paid. The money becomes credit,
 * and pays an order when the game asks for the goods.
 */
function sellForCreditOnly(): void {
  const get = handlers.get.bind(handlers);
  vi.spyOn(handlers, 'get').mockImplementation((mid) => {
    const handler = get(mid);
    if (mid !== EnMid.MID_NC_IAP_BUY || !handler) return handler;
    return (request) => {
      Object.assign(request.body as NcIapBuy, { afterPay: false });
      const result = handler(request);
      for (const part of result.parts) if (isMessage(part, NsIapNeedPaySchema)) part.orderId = '';
      return result;
    };
  });
}

/** What the player does, the goods that they must get, and the credit in fen that must be left. */
type Case = readonly [what: string, play: () => Promise<void>, goods: readonly string[], credit: number];

const CASES: readonly Case[] = [
  [
    'opens another pack with the same price before the money arrives',
    async () => {
      const { arrive } = await payLate(PACK);
      await tap(SAME_PRICE);
      arrive();
    },
    [PACK],
    0,
  ],
  [
    'opens another pack with the same price when the money has just arrived',
    async () => {
      const { arrive } = await payLate(PACK);
      await page.wait(10_000);
      arrive();
      await tap(SAME_PRICE);
    },
    [PACK],
    0,
  ],
  [
    'pays for two packs with the same price, and the money for the second one arrives first',
    async () => {
      const first = await payLate(PACK);
      const second = await payLate(SAME_PRICE);
      second.arrive();
      first.arrive();
    },
    [SAME_PRICE, PACK],
    0,
  ],
  [
    'has some credit, but less than the price',
    async () => {
      world.server.controls.topUp(page.uid, PRICE - 1);
      (await payLate(PACK)).arrive();
    },
    [PACK],
    PRICE - 1,
  ],
  [
    'has enough credit for a second pack when the answer about the paid one is lost',
    async () => {
      const { arrive, pay } = await tap(PACK);
      arrive();
      world.server.controls.topUp(page.uid, PRICE);
      world.server.controls.loseNextResponse(EnMid.MID_NC_IAP_BUY);
      await pay();
      // The game's clock is ten times faster, so the request times out, and the game has time to send it again.
      await new Promise((resolve) => setTimeout(resolve, 4000));
    },
    [PACK],
    PRICE,
  ],
  [
    'closes the game when the answer about the paid pack is lost, and then pays for another pack with the same price',
    async () => {
      const { arrive, pay } = await tap(PACK);
      arrive();
      world.server.controls.loseNextResponse(EnMid.MID_NC_IAP_BUY);
      await pay();
      await eventually(() => expect(delivered()).toEqual([PACK]));
      page.close();
      await open();
      const second = await tap(SAME_PRICE);
      second.arrive();
      await repeatRequests(1);
      await second.pay();
    },
    [PACK, SAME_PRICE],
    0,
  ],
  [
    'hears from WeChat that the payment has failed',
    async () => {
      const { arrive, fail } = await tap(PACK);
      await fail();
      arrive();
    },
    [PACK],
    0,
  ],
  [
    'taps a pack again after a failed payment whose money has arrived nevertheless',
    async () => {
      const { arrive, fail } = await tap(PACK);
      await fail();
      await page.wait(10_000);
      arrive();
      expect(await buy(page, PACK)).toBe(PayFailCode.None);
    },
    [PACK],
    0,
  ],
  [
    'opens the game again after it has crashed during the payment',
    async () => {
      const { arrive } = await tap(PACK);
      page.crash();
      arrive();
      await open();
    },
    [PACK],
    0,
  ],
  [
    'closes the game during the payment, and opens it on another phone',
    async () => {
      const { arrive } = await tap(PACK);
      await page.game.PlayerManager.upload();
      page.close();
      arrive();
      await open(new MemoryStore());
    },
    [PACK],
    0,
  ],
  [
    'cannot pay, and then pays for another pack with the same price',
    async () => {
      await (await tap(PACK)).fail();
      (await payLate(SAME_PRICE)).arrive();
    },
    [SAME_PRICE],
    0,
  ],
  [
    'pays for two packs with the same price, and WeChat confirms the first payment last',
    async () => {
      const first = await tap(PACK);
      const second = await payLate(SAME_PRICE);
      second.arrive();
      await first.pay();
      first.arrive();
    },
    [PACK, SAME_PRICE],
    0,
  ],
  [
    'buys a pack with money that WeChat confirms only later, and then pays for another pack with the same price',
    async () => {
      const first = await tap(PACK);
      first.arrive();
      expect(await buy(page, PACK)).toBe(PayFailCode.None);
      await eventually(() => expect(delivered()).toEqual([PACK]));
      await first.pay();
      const second = await payLate(SAME_PRICE);
      // Waits until the game has asked for the goods, and the server has answered that the money is missing.
      await new Promise((resolve) => setTimeout(resolve, 30));
      second.arrive();
      await repeatRequests(1);
    },
    [PACK, SAME_PRICE],
    0,
  ],
  [
    'closes the game during a second payment, before the money of the first one has arrived',
    async () => {
      const { arrive } = await payLate(PACK);
      await tap(SAME_PRICE);
      page.close();
      arrive();
      world.server.controls.refuseNext(EnErrorCode.CODE_NET_BUSY, EnMid.MID_NC_IAP_BUY);
      await open();
    },
    [PACK],
    0,
  ],
  [
    'gets the money to the server after some minutes',
    async () => {
      const { arrive } = await payLate(PACK);
      await repeatRequests(20);
      arrive();
    },
    [PACK],
    0,
  ],
  [
    'is offline for some minutes after the payment',
    async () => {
      const { arrive, pay } = await tap(PACK);
      let isOffline = true;
      simulateOffline(page, () => isOffline);
      world.server.controls.cutConnection(page.uid);
      await pay();
      arrive();
      await repeatRequests(40);
      isOffline = false;
      await eventually(() => {
        if (page.hasPrompt) page.pressButton();
        expect(page.isConnected).toBe(true);
      });
    },
    [PACK],
    0,
  ],
  [
    'cancels a payment, and then gets credit from WeChat',
    async () => {
      await (await tap(PACK)).cancel();
      world.server.controls.topUp(page.uid, PRICE);
      // The game's clock is ten times faster, so a request for the goods would have been repeated by then.
      await new Promise((resolve) => setTimeout(resolve, 1000));
    },
    [],
    PRICE,
  ],
];

const CASES_WITH_ORDER_ID: readonly Case[] = [
  [
    'restarts the game on another phone and opens another pack before the money arrives',
    async () => {
      const { arrive } = await tap(PACK);
      page.crash();
      await open(new MemoryStore());
      await tap(SAME_PRICE);
      arrive();
    },
    [PACK],
    0,
  ],
];

test.each([
  ...[...CASES, ...CASES_WITH_ORDER_ID].map((each) => ['names the order to WeChat', ...each, () => {}] as const),
  ...CASES.map((each) => ['turns all money into credit', ...each, sellForCreditOnly] as const),
])(
  'if the server %s, delivers what was paid to a player who %s',
  async (_server, _what, play, goods, credit, prepare) => {
    prepare();
    await open();
    await play();
    await page.game.SDKManager.Pay.queryOrder();
    await eventually(() => expect(delivered()).toHaveLength(goods.length));
    // Another delivery would be an error.
    await page.game.SDKManager.Pay.queryOrder();
    await new Promise((resolve) => setTimeout(resolve, 50));
    expect([delivered().sort(), account().credit.fen]).toEqual([[...goods].sort(), credit]);
  },
);

test('sends the chosen contents of a pack again when it asks for the paid goods', async () => {
  sellForCreditOnly();
  await open();
  const sign = createReward(Kind.REWARD_TYPE_ZODIAC, '2110012', 1);
  const { arrive, pay } = await tap('180099', Point.ACTIVITY_GIFT, 18, [sign]);
  arrive();
  await pay();
  await eventually(() => {
    const order = account().orders.find(({ state }) => state !== 'open');
    expect(order?.rewards).toContainEqual(sign);
  });
});

test('does not block a pack if the server returns an order for it that it has listed before', async () => {
  await open();
  const { Pay } = page.game.SDKManager;
  const { unlistedPurchases } = await import('#platform/pay/unlistedPurchases');
  // The order stays undelivered, so the server returns it again instead of a new one.
  Pay.queryOrderCall = undefined;
  world.server.controls.topUp(page.uid, PRICE);
  for (let time = 1; time <= 2; time++) {
    expect(await buy(page, PACK)).toBe(PayFailCode.None);
    await eventually(() => expect(Pay.paidOrders.size).toBe(1));
  }
  expect(unlistedPurchases.has(Point.POINT_GIFT, PACK)).toBe(false);
});
