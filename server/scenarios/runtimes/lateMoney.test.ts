/*
 * Plays purchase scenarios in which the game's answer from WeChat and the credit on the game
 * server arrive separately, in either order, or not at all. `tap` starts a purchase and returns
 * functions that trigger each of these events, so a scenario decides their order itself. The
 * current `page` and the `show` callback are shared by the helpers: `open` replaces the page,
 * `tap` replaces the callback, so a scenario needs an open page before it taps. `replaceSale`
 * changes the server's answers to requests for goods. Most scenarios sit in `CASES` and run under
 * two server behaviours; the tests after the table need special server answers.
 */
import { isMessage } from '@bufbuild/protobuf';
import { expect, test, vi } from 'vitest';
import { createReward } from '#common/rewards/bundles';
import { ResourceType } from '#framework/constants/ResourceDefine';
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
import { Refusal } from '../../Refusal';
import { handlers } from '../../requests/handlers';
import type { Handler, HandlerResult, Request } from '../../requests/Request';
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
const DEAR_PACK = '180003';
/**
 * In fen, the unit of the server's credit. Purchases take yuan, so 600 becomes 600 / 100 = 6
 * there.
 */
const PRICE = 600;
const YUAN: Readonly<Record<string, number>> = { [PACK]: PRICE / 100, [DEAR_PACK]: 12 };
const UNKNOWN_ERROR = 6;
const MINUTE = 60;
const DAY = 86_400;

/**
 * `open` replaces this page, and the helpers read it when they are called. After a restart,
 * `account` and `topUp` therefore use the uid of the newest page.
 */
let page: GamePage;
/**
 * Belongs to the latest `tap`. The stores call it through a wrapper, because it is assigned long
 * after `miniStores` has received its arguments.
 */
let show: (window: PaymentWindow) => void;

const { calls } = miniStores({
  payOrder: () => expect.fail('WeChat does not pay single orders.'),
  topUp: (fen, orderId) => world.server.controls.topUp(page.uid, fen, orderId),
  show: (window) => show(window),
});

/** Opens the game. The same player is logged in on each phone. */
async function open(phone?: MemoryStore): Promise<void> {
  // `login` comes after the spread, so it replaces a login function in `calls`. It gives the same
  // code at each start, which leads a new phone to the same account.
  page = await world.openPage(phone, miniGame('wechat', { calls: { ...calls, login: yes({ code: 'a player' }) } }));
  await preparePurchases(page);
  page.game.SDKManager.Pay.warmUp();
}

const account = () => world.server.accounts.find(page.uid) ?? expect.fail('no account');
/**
 * Contains one entry for each finished order, so a pack that was delivered twice appears twice.
 * Orders in other states are left out.
 */
const delivered = () => account().orders.flatMap(({ pid, state }) => (state === 'finished' ? [pid] : []));

/** Taps a price. Resolves when WeChat asks for the money. */
async function tap(pack: string, point?: Point, yuan = PRICE / 100, rewards?: readonly RewardItem[]) {
  // The callback must be in place before `buy` starts, or the payment window would go to the
  // callback of an earlier tap.
  const shown = new Promise<PaymentWindow>((resolve) => {
    show = resolve;
  });
  // Not awaited here, because the purchase ends only after WeChat's answer, which the caller gives
  // later through the returned functions.
  const result = buy(page, pack, point, yuan, rewards);
  // If the purchase ends without a payment window, the test fails at once with the name of the
  // code instead of hanging until its timeout. When the window comes first, the race is settled,
  // and the failure that the second promise produces later has no effect.
  const { pay, answer } = await Promise.race([
    shown,
    result.then((code) => expect.fail(`The purchase ended with ${PayFailCode[code]} before WeChat asked for money.`)),
  ]);
  return {
    /** The money reaches the game server. */
    arrive: pay,
    /** The player pays. WeChat tells only the game. */
    async pay() {
      // The answer must come before the `await`, since the purchase waits for it. No credit is
      // added here; that takes a separate call of `arrive`.
      answer(true);
      expect(await result).toBe(PayFailCode.None);
    },
    /** WeChat reports a failure to the game. */
    async fail() {
      answer(false, UNKNOWN_ERROR);
      expect(await result).toBe(PayFailCode.Cancel);
    },
    // Differs from `fail` in that WeChat gives no error code. The purchase ends with the same
    // result in both cases, but after a failure the money may still come.
    async cancel() {
      answer(false);
      expect(await result).toBe(PayFailCode.Cancel);
    },
  };
}

/**
 * Leaves the state that most scenarios start from: the game considers the pack paid, but the
 * server has no money for it until the caller uses `arrive`.
 */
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
    // Gives the requests of this round 30 ms to be answered before the next round starts. Sixty
    // rounds thus take about 1.8 seconds.
    await new Promise((resolve) => setTimeout(resolve, 30));
  }
}

/**
 * Taken before `replaceSale` puts a spy on `handlers.get`. If the spy called `handlers.get` for
 * other messages, it would call itself without end.
 */
const getHandler = handlers.get.bind(handlers);

/** Changes how the server handles requests for goods. `sell` is the current function. */
function replaceSale(handle: (request: Request<NcIapBuy>, sell: Handler) => HandlerResult): void {
  // Goes through `handlers.get`, so it finds an earlier replacement if there is one. A scenario
  // that calls `replaceSale` while `refuseWithoutMoney` is active wraps that behaviour and does
  // not remove it.
  const sell = handlers.get(EnMid.MID_NC_IAP_BUY) ?? expect.fail('no handler');
  const replacement: Handler = (request) => handle(request as Request<NcIapBuy>, sell);
  vi.spyOn(handlers, 'get').mockImplementation((mid) => (mid === EnMid.MID_NC_IAP_BUY ? replacement : getHandler(mid)));
}

/** If the money is missing after a payment, the server refuses the request instead of asking for money. */
function refuseWithoutMoney(): void {
  replaceSale((request, sell) => {
    // The normal sale runs first, so goods that the credit covers are still sold. Requests without
    // `afterPay` keep their normal answer too; otherwise the payment window could not open.
    const result = sell(request);
    if (request.body.afterPay && result.parts.some((part) => isMessage(part, NsIapNeedPaySchema)))
      throw new Refusal(EnErrorCode.CODE_FAIL, 'no money yet');
    return result;
  });
}

/** What the player does, the goods that they must get, and the credit in fen that must be left. */
type Case = readonly [what: string, play: () => Promise<void>, goods: readonly string[], credit: number];

/**
 * The scenarios need not wait for the last delivery, because the test below does that. The order
 * of the goods does not matter, but their number does: a pack that was paid twice must be listed
 * twice.
 */
const CASES: readonly Case[] = [
  [
    'opens another pack with the same price before the money arrives',
    async () => {
      const { arrive } = await payLate(PACK);
      // While the goods of the first payment are due, neither the other pack nor the same one may
      // start a new payment.
      expect([await buy(page, SAME_PRICE), await buy(page, PACK)]).toEqual([
        PayFailCode.GoodsPending,
        PayFailCode.GoodsPending,
      ]);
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
      // Nothing is awaited between this and the tap. The 600 fen are on the server and would cover
      // the tapped pack as well, but they must go to the pack that was paid.
      arrive();
      expect(await buy(page, SAME_PRICE)).toBe(PayFailCode.GoodsPending);
    },
    [PACK],
    0,
  ],
  [
    'opens another pack when the money has just arrived, and the game is uploading the save',
    async () => {
      const { arrive } = await payLate(PACK);
      await page.wait(10_000);
      arrive();
      // Slow responses keep the upload that `forceSync` starts unfinished while the player taps.
      world.server.controls.delayResponses(50);
      page.save.userResData.addResource(ResourceType.Coin, 1);
      page.game.PlayerManager.forceSync();
      expect(await buy(page, SAME_PRICE)).toBe(PayFailCode.GoodsPending);
    },
    [PACK],
    0,
  ],
  [
    'pays for two packs with the same price, and hears from WeChat that the first payment has failed',
    async () => {
      const first = await tap(PACK);
      await first.fail();
      const second = await payLate(SAME_PRICE);
      second.arrive();
      // The game was told that this payment had failed, but its money comes too. Both packs are
      // therefore due, although the payments arrive in reverse order.
      first.arrive();
    },
    [SAME_PRICE, PACK],
    0,
  ],
  [
    'pays for the same pack again after WeChat has reported a failure, and both payments were successful',
    async () => {
      const first = await tap(PACK);
      await first.fail();
      const second = await payLate(PACK);
      first.arrive();
      // Waits for exactly one delivery before the second payment arrives, so the server has to
      // sell the same pack twice for two separate amounts of 600 fen.
      await eventually(() => expect(delivered()).toEqual([PACK]));
      second.arrive();
      await repeatRequests(1);
    },
    [PACK, PACK],
    0,
  ],
  [
    'has some credit, but less than the price',
    async () => {
      // The account has 599 fen, which does not cover the pack. The payment makes it 1199, and the
      // sale leaves 599.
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
      // Must be set before `pay`, because the game asks for the goods after the payment. The
      // credit is 1200 fen: if the repeated request bought the pack again, nothing would be left
      // instead of 600.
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
      // The server has delivered the first pack, but the game did not hear of it before it closed.
      // If the new session claimed that pack again, it could use up the 600 fen of this payment.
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
      // The credit already covers the price, so the purchase succeeds without another answer from
      // WeChat. The late money must lead to one pack, not two.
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
      // The other phone starts with a store of its own, so what it knows about the payment has to
      // come from the server. That is why the upload comes before the game closes.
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
      // No money follows this failure. The 600 fen of the next payment must not be spent on this
      // pack, although it costs the same.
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
      // Two payments are open at once, and each keeps its own answer function. This confirms the
      // first one while only the money of the second has arrived.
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
      // Uses the money of the payment that is still open in WeChat. The later confirmation of that
      // payment must not claim a second copy, or the next 600 fen would go to the wrong pack.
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
    'closes the game during a payment, and then pays for another pack with the same price',
    async () => {
      const first = await tap(PACK);
      page.close();
      // Set before the game opens, so it hits the first request for goods after the restart. The
      // first pack must stay due even though that request fails.
      world.server.controls.refuseNext(EnErrorCode.CODE_NET_BUSY, EnMid.MID_NC_IAP_BUY);
      await open();
      const second = await payLate(SAME_PRICE);
      second.arrive();
      first.arrive();
      await repeatRequests(1);
    },
    [PACK, SAME_PRICE],
    0,
  ],
  [
    'gets no answer from WeChat, and opens another pack while the server is busy for a moment',
    async () => {
      const { arrive } = await tap(PACK);
      arrive();
      world.server.controls.refuseNext(EnErrorCode.CODE_NET_BUSY, EnMid.MID_NC_IAP_BUY);
      // One refusal is not enough to let the other pack through: the paid pack still counts as
      // pending.
      expect(await buy(page, SAME_PRICE)).toBe(PayFailCode.GoodsPending);
    },
    [PACK],
    0,
  ],
  ...[
    ['a dear', 'a cheap', DEAR_PACK, PACK],
    ['a cheap', 'a dear', PACK, DEAR_PACK],
  ].flatMap(([first, second, paid = '', unpaid = '']) =>
    [2, 15].map(
      (minutes): Case => [
        `loses the game during the payment for ${first} pack, then during one for ${second} pack without paying, and returns after ${minutes} minutes`,
        async () => {
          // The remaining credit shows which pack was sold. If the dear pack was paid, 1200 fen
          // arrive, which would also cover the cheap one; selling that by mistake would leave 600
          // fen instead of 0.
          const { arrive } = await tap(paid, undefined, YUAN[paid]);
          page.crash();
          await open();
          await tap(unpaid, undefined, YUAN[unpaid]);
          page.crash();
          world.server.controls.forwardClock(minutes * MINUTE);
          await open();
          arrive();
          await repeatRequests(3);
        },
        [paid],
        0,
      ],
    ),
  ),
  [
    'loses the game during a payment without paying, plays again three days later, and then gets credit from WeChat',
    async () => {
      await tap(PACK);
      page.crash();
      world.server.controls.forwardClock(3 * DAY);
      await open();
      // This credit belongs to no order. After three days, the game must no longer claim the
      // unpaid pack, so the 600 fen stay.
      world.server.controls.topUp(page.uid, PRICE);
      page.close();
      await open();
    },
    [],
    PRICE,
  ],
  [
    'comes back a quarter of an hour after a payment, and taps another pack while the server is busy',
    async () => {
      const { arrive } = await payLate(PACK);
      page.close();
      arrive();
      world.server.controls.forwardClock(15 * MINUTE);
      for (let time = 0; time < 2; time++)
        world.server.controls.refuseNext(EnErrorCode.CODE_NET_BUSY, EnMid.MID_NC_IAP_BUY);
      await open();
      // With two refusals in a row, the tap ends with a network error. The paid pack must remain
      // due and be delivered afterwards.
      expect(await buy(page, SAME_PRICE)).toBe(PayFailCode.NetworkError);
    },
    [PACK],
    0,
  ],
  [
    'loses the game before WeChat confirms the payment, and comes back later, while the server is busy for 40 seconds',
    async () => {
      const { arrive } = await tap(PACK);
      page.crash();
      arrive();
      world.server.controls.forwardClock(15 * MINUTE);
      // The refusals last for several rounds of the loop below, so the game has to keep asking
      // after many failures in a row.
      for (let time = 0; time < 14; time++)
        world.server.controls.refuseNext(EnErrorCode.CODE_NET_BUSY, EnMid.MID_NC_IAP_BUY);
      await open();
      for (let time = 0; time < 10; time++) {
        await repeatRequests(1);
        await page.wait(2000);
      }
    },
    [PACK],
    0,
  ],
  [
    'loses the game during a payment without paying, then needs a minute to pay for another pack with the same price, and hears of a failure',
    async () => {
      await tap(PACK);
      page.crash();
      world.server.controls.forwardClock(2 * MINUTE);
      await open();
      // The unpaid pack from before the crash costs the same, so the money that arrives later
      // could pay for either. It must go to this one.
      const { arrive, fail } = await tap(SAME_PRICE);
      world.server.controls.forwardClock(MINUTE + 1);
      // The game gets the new time with this response.
      await page.game.SDKManager.Pay.orders.check();
      // The money arrives directly after the server has refused the goods for the first time.
      replaceSale((request, sell) => {
        if (request.body.pid === SAME_PRICE) setTimeout(arrive);
        return sell(request);
      });
      await fail();
      await repeatRequests(3);
    },
    [SAME_PRICE],
    0,
  ],
  [
    'gets the money to the server after half an hour, and opens the game again',
    async () => {
      const { arrive } = await payLate(PACK);
      // The server has no money in any of these rounds. The game must still know about the payment
      // when it opens again.
      await repeatRequests(60);
      arrive();
      page.close();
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
      // The callback reads the variable at each call, so setting it to false later ends the
      // offline phase.
      simulateOffline(page, () => isOffline);
      world.server.controls.cutConnection(page.uid);
      await pay();
      arrive();
      await repeatRequests(40);
      isOffline = false;
      await eventually(() => {
        // The game may ask the player before it connects again. The check is repeated, so a prompt
        // that appears later is answered too.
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

// Runs each scenario twice, with its own `prepare` as the last argument. The first two arguments
// fill the placeholders in the title.
test.each([
  ...CASES.map((each) => ['asks for money until it arrives', ...each, () => {}] as const),
  ...CASES.map((each) => ['refuses the goods until the money arrives', ...each, refuseWithoutMoney] as const),
])(
  'if the server %s, delivers what was paid to a player who %s',
  async (_server, _what, play, goods, credit, prepare) => {
    // Comes before `open`, because a game that has just opened may already ask for goods.
    prepare();
    await open();
    await play();
    await page.game.SDKManager.Pay.orders.check();
    // Compares only the number, and passes at once if nothing is due. The exact packs are compared
    // after another check and a pause, so that a surplus delivery has time to show up.
    await eventually(() => expect(delivered()).toHaveLength(goods.length));
    // Another delivery would be an error.
    await page.game.SDKManager.Pay.orders.check();
    await new Promise((resolve) => setTimeout(resolve, 50));
    expect([delivered().sort(), account().credit.fen]).toEqual([[...goods].sort(), credit]);
  },
);

test('delivers an earlier payment if the server never sells the goods of a later one', async () => {
  replaceSale((request, sell) => {
    // The first request for this pack has no `afterPay`, so the server still asks for money and
    // the payment can take place.
    if (request.body.afterPay && request.body.pid === SAME_PRICE) throw new Refusal(EnErrorCode.CODE_FAIL, 'never');
    return sell(request);
  });
  const reopen = async () => {
    page.close();
    world.server.controls.forwardClock(15 * MINUTE);
    await open();
  };
  await open();
  const { arrive } = await payLate(PACK);
  await reopen();
  await payLate(SAME_PRICE);
  await reopen();
  // These 600 fen belong to the first pack. The claim for the later pack keeps failing and must
  // not hold up the earlier one.
  arrive();
  await repeatRequests(5);
  await eventually(() => expect(delivered()).toEqual([PACK]));
});

test('delivers both payments for a pack if the first order is listed after a quarter of an hour', async () => {
  await open();
  const first = await tap(PACK);
  await first.fail();
  const second = await payLate(PACK);
  world.server.controls.loseNextResponse(EnMid.MID_NC_IAP_SEARCH_BILL_ORDER);
  second.arrive();
  const { payments } = await import('#platform/pay/payments');
  // The crash must come after the game has noted a top-up, but without the lost list of orders.
  // The next session starts from that state.
  await eventually(() => expect(payments.topUps).toHaveLength(1));
  page.crash();
  world.server.controls.forwardClock(15 * MINUTE);
  await open();
  await eventually(() => expect(delivered()).toEqual([PACK]));
  first.arrive();
  await repeatRequests(5);
  await eventually(() => expect(delivered()).toEqual([PACK, PACK]));
});

test('sends the chosen contents of a pack again when it asks for the paid goods', async () => {
  await open();
  const sign = createReward(Kind.REWARD_TYPE_ZODIAC, '2110012', 1);
  const { arrive, pay } = await tap('180099', Point.ACTIVITY_GIFT, 18, [sign]);
  arrive();
  await pay();
  await eventually(() => {
    // Skips orders that are still open. Until one has moved on, `order` is undefined, the
    // expectation fails, and `eventually` tries again.
    const order = account().orders.find(({ state }) => state !== 'open');
    expect(order?.rewards).toContainEqual(sign);
  });
});

test('does not block a pack if the server returns an order for it that it has listed before', async () => {
  await open();
  const { buy: buyPack } = await import('#common/pay/buy');
  let first: HandlerResult | undefined;
  replaceSale((request, sell) => {
    // From the second purchase on, the server repeats its first answer without selling anything.
    // The purchase must still succeed, while the account keeps a single delivery.
    if (first) return { parts: first.parts };
    first = sell(request);
    return first;
  });
  // Covers the price in advance, so the first purchase needs no payment window. Later ones do not
  // reach the real sale and need no credit.
  world.server.controls.topUp(page.uid, PRICE);
  for (let time = 1; time <= 3; time++) {
    expect(await buyPack({ point: Point.POINT_GIFT, id: PACK, price: PRICE / 100, name: '' })).toBe(true);
    await eventually(() => expect(delivered()).toEqual([PACK]));
  }
});
