/*
 * Tests `buy` against a replaced payment service, above all that a player does not pay twice for
 * the same goods. `setPay` supplies the function that answers a payment and a queue of order lists
 * that stand for the server's responses. The players' answers come from a mocked `showTip`, whose
 * second and third arguments are the callbacks for yes and no. Most tests then compare the result
 * of `buy` with the number of payments or questions.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { PlayerManager } from '#data/PlayerManager';
import { UserDataModel } from '#data/UserDataModel';
import { UserType } from '#framework/constants/GameEnum';
import { PrefUtils } from '#framework/host/PrefUtils';
import { TickManager } from '#framework/time/TickManager';
import { Stage } from '#hosts/headless/Stage';
import { storedAccount } from '#net/StoredAccount';
import { PaidOrders } from '#platform/pay/PaidOrders';
import { PayFailCode } from '#platform/pay/PayOrderInfo';
import { payments } from '#platform/pay/payments';
import { SDKManager } from '#platform/SDKManager';
import { make } from '#schema/codec';
import { EnPayPointType, type PayOrder, PayOrderSchema } from '#schema/pb';
import { CommonViewController } from '#shell/prompt/CommonViewController';
import { buy, createPayOrder } from './buy';

const SALE = { point: EnPayPointType.POINT_GIFT, id: '180030', price: 12, name: 'Cards' };
const order = (pid: string): PayOrder =>
  make(PayOrderSchema, { orderId: `order of ${pid}`, pointType: SALE.point, pid });
/**
 * A payment that reports success at once.
 */
const answerNone = () => vi.fn((_order: unknown, told: (code: PayFailCode) => void) => told(PayFailCode.None));

/** Replaces the payment service and the server's lists of paid orders. Without a list, the request fails. */
function setPay(
  pay: (order: never, told: (code: PayFailCode) => void) => void,
  lists: (PayOrder[] | undefined)[] = [],
  usesCredit = false,
) {
  // `PaidOrders` itself is real, and only its `request` and `refresh` are replaced. So the search
  // for a paid order runs as in the game, on the lists given here.
  const orders = new PaidOrders({ agent: { usesCredit } } as never);
  const request = async () => {
    const list = lists.shift();
    // An `undefined` entry fails like a lost connection, and so does a request after the queue has
    // run out.
    if (!list) throw new Error('no list');
    for (const each of list) payments.list(each);
  };
  Object.assign(SDKManager, { Pay: { pay, orders: Object.assign(orders, { request, refresh: vi.fn() }) } });
}

let stage: Stage;
beforeEach(() => {
  stage = new Stage();
  stage.entry.addManager(PlayerManager);
});

// `lists` holds the server's responses in their order, and `payments` is how often the payment may
// be started. In the last row two requests fail and the player retries each time. The third lists
// the order, so `buy` returns true after a single payment.
test.each([
  { player: 'does not retry', tries: false, lists: [[order(SALE.id)]], isPaid: false, payments: 1 },
  {
    player: 'retries, but the first payment was successful',
    tries: true,
    lists: [[order(SALE.id)]],
    isPaid: true,
    payments: 1,
  },
  { player: 'retries, and the first payment had failed', tries: true, lists: [[]], isPaid: true, payments: 2 },
  {
    player: 'retries, and the server lists only another pack',
    tries: true,
    lists: [[order('180031')]],
    isPaid: true,
    payments: 2,
  },
  {
    player: 'retries, and pays nothing until the server has responded',
    tries: true,
    lists: [undefined, undefined, [order(SALE.id)]],
    isPaid: true,
    payments: 1,
  },
])('after a payment without a response: the player $player', async ({ tries, lists, isPaid, payments }) => {
  const prompt = stage.controller(CommonViewController);
  vi.spyOn(prompt, 'showTip').mockImplementation((_text, again, close) => (tries ? again : close)?.());
  // The first payment ends with a network error, which leaves its result unknown. A second one
  // would succeed.
  const answers = [PayFailCode.NetworkError, PayFailCode.None];
  const pay = vi.fn((_order: unknown, told: (code: PayFailCode) => void) => told(answers.shift() ?? PayFailCode.None));
  // `request` takes entries out of the queue, so it gets a copy and the row of the table stays
  // unchanged.
  setPay(pay, [...lists]);
  const purchase = buy(SALE);
  // Leaves time for the pause of one second that `wasPaid` makes after each failed request.
  await stage.seconds(3);
  expect(await purchase).toBe(isPaid);
  expect(pay).toHaveBeenCalledTimes(payments);
});

test('ignores a second purchase of the same pack until the first has ended', async () => {
  // Keeps the callback of the payment, so that the purchase stays open until the test ends it.
  let end: (code: PayFailCode) => void = () => {};
  const pay = vi.fn((_order: unknown, told: (code: PayFailCode) => void) => {
    end = told;
  });
  setPay(pay);
  const first = buy(SALE);
  expect(await buy(SALE)).toBe(false);
  end(PayFailCode.None);
  expect(await first).toBe(true);
  // The first purchase has ended, so the same pack can be bought again and `pay` is called a
  // second time.
  void buy(SALE);
  expect(pay).toHaveBeenCalledTimes(2);
  end(PayFailCode.None);
});

test('requests the paid orders only once before a payment if the player has not tried to pay for these goods', async () => {
  const pay = answerNone();
  // The queue has one empty list. A second request would fail, and the pause after it would hold
  // back the payment for longer than the half second below.
  setPay(pay, [[]], true);
  // A running refresh makes `charge` look for a paid order even though nothing suggests that these
  // goods were paid.
  vi.spyOn(SDKManager.Pay.orders, 'isRefreshing', 'get').mockReturnValue(true);
  void buy({ ...SALE, id: '180031' });
  await stage.seconds(0.5);
  expect(pay).toHaveBeenCalledTimes(1);
});

test('sells goods to another account while the server does not know yet that the first account has paid them', async () => {
  setPay(answerNone());
  const player = PlayerManager.instance ?? expect.fail();
  const { userData } = player;
  payments.start(createPayOrder(SALE), 'o');
  // The payment is confirmed but the server has not listed the order. The goods count as on their
  // way, and `buy` refuses them.
  payments.confirm('o');
  expect(await buy(SALE)).toBe(false);
  PrefUtils.clearAll();
  // A new save stands for the other account, which must not be held up by the payment of the
  // first.
  player.userData = new UserDataModel();
  expect(await buy(SALE)).toBe(true);
  // Back in the first account, the payment is still remembered, although the stored preferences
  // were cleared in between.
  player.userData = userData;
  expect(await buy(SALE)).toBe(false);
});

test.each([true, false])(
  'asks before a purchase that the browser cannot keep: the player agrees: %s',
  async (isSure) => {
    const player = PlayerManager.instance ?? expect.fail();
    player.userData.playerData.userType = UserType.Guest;
    storedAccount.write({ uid: 'u', token: 't', userType: UserType.Guest });
    // While the account is stored, a guest's purchase is not lost with the page. Clearing the
    // preferences below changes this, so `buy` has to ask.
    expect(player.isLostWithPage).toBe(false);
    PrefUtils.clearAll();
    const asked = vi.spyOn(stage.controller(CommonViewController), 'showTip');
    asked.mockImplementation((_text, yes, no) => (isSure ? yes : no)?.());
    const pay = answerNone();
    setPay(pay);
    expect([await buy(SALE), pay.mock.calls.length]).toEqual([isSure, isSure ? 1 : 0]);
    expect(asked).toHaveBeenCalledTimes(1);
  },
);

// The last column holds the result of `buy`, the number of questions and the number of payments.
// In the second row the list is empty, so the player is asked once, declines, and nothing is paid:
// false, 1, 0.
test.each([
  ['has paid, and the server lists the order', [[order(SALE.id)]], true, false, [true, 0, 0]],
  ['may have paid, and waits', [[]], false, false, [false, 1, 0]],
  ['may have paid, and wants to pay again', [[]], true, false, [true, 1, 1]],
  ['has not paid', [], true, true, [true, 0, 1]],
])('asks before a second payment page only if needed: the player %s', async (_who, lists, agrees, isOver, expected) => {
  // With a stored account, the only question to count is the one about paying again.
  storedAccount.write({ uid: 'u', token: 't', userType: UserType.Guest });
  const asked = vi.spyOn(stage.controller(CommonViewController), 'showTip');
  asked.mockImplementation((_text, yes, no) => (agrees ? yes : no)?.());
  const pay = answerNone();
  setPay(pay, lists);
  payments.start(createPayOrder(SALE), 'o');
  // After `doubt`, the earlier payment no longer counts as possibly paid. `buy` then goes to the
  // payment without a request or a question.
  if (isOver) payments.doubt('o');
  expect([await buy(SALE), asked.mock.calls.length, pay.mock.calls.length]).toEqual(expected);
});

// An order settles the chats opened up to its time. One from 1000 leaves the chat of 1060 open,
// one from 1060 leaves none, and one without a time settles both.
test.each([
  ['the first chat', 1000, true],
  ['the second chat', 1060, false],
  ['an unknown chat', undefined, false],
])('after an order from %s, remembers only later payments', (_chat, time, isOpen) => {
  for (const openedAt of [1000, 1060]) {
    // `createPayOrder` takes its time from this clock, so the two chats get the times 1000 and
    // 1060.
    TickManager.syncTimestamp(openedAt);
    payments.startInChat(createPayOrder(SALE));
  }
  payments.list(make(PayOrderSchema, { orderId: 'o', pointType: SALE.point, pid: SALE.id, time }));
  expect(payments.mayBePaid(SALE.id)).toBe(isOpen);
});
