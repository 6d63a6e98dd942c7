/*
 * Plays purchases and logins of the game inside doubles of native apps, against a server that runs
 * in the test. A test opens a page, buys packs, and then acts as the store: it changes a shared
 * behaviour object or answers the payment windows that the object has collected. The outcome is
 * read from the orders in the server's accounts, which are polled because delivery goes on after a
 * purchase has returned. The Apple tests check above all that a late receipt finishes the right
 * order of the right player.
 */
import { expect, test, vi } from 'vitest';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { MemoryStore } from '#hosts/headless/HeadlessHost';
import {
  type PaymentWindow,
  STORE_NAMES,
  type StoreBehaviour,
  type StoreName,
  storeDouble,
} from '#hosts/native/testing/stores';
import { PayFailCode } from '#platform/pay/PayOrderInfo';
import { EnErrorCode } from '#schema/apiMsg';
import { EnMid } from '#schema/pb';
import { eventually } from '#server/testing/eventually';
import type { Handler } from '../../requests/Request';
import { answerOnce, changeHandler } from '../changeHandler';
import { freshServer } from '../freshServer';
import type { GamePage } from '../GamePage';
import { buy } from '../preparePurchases';
import { appOf, openNativeShop } from './nativeShop';

const world = freshServer(undefined, { trustChannels: true });

test.each(STORE_NAMES)('%s: logs a player in and restores the save after a restart', async (name) => {
  const { app, dn } = storeDouble(name);
  const page = await world.openPage(undefined, appOf({ app, dn }));
  // Going to the background and back must not disturb the login or the later save.
  page.hide();
  page.show();
  page.save.userResData.addResource(ResourceType.Coin, 25);
  page.game.PlayerManager.forceSync();
  // Noted before the restart, because the page that opens afterwards must show exactly these
  // values.
  const found = [page.uid, page.amount(ResourceType.Coin)];
  const reload = vi.fn();
  const { device } = await import('#platform/page');
  // A spy stands in for the reload, so `restartGame` has no real effect here. The test plays the
  // restart itself, by closing this page and opening another one with a new double of the same
  // store.
  device.page = { os: '', address: '', query: {}, copy: async () => {}, open: () => {}, reload };
  page.game.PlatformManager.instance.platform?.restartGame();
  expect(reload).toHaveBeenCalledOnce();
  page.close();
  const after = await world.openPage(undefined, appOf(storeDouble(name)));
  expect([after.uid, after.amount(ResourceType.Coin)]).toEqual(found);
});

test('an iPhone with another token asks WeChat who plays, also after the game was installed again', async () => {
  // The player is the same at each start. Only the store of the phone differs, so an empty one
  // stands for a new installation.
  const open = (store: MemoryStore) => world.openPage(store, appOf(storeDouble('apple', { player: 'Mei' }), true));
  const { accounts, controls } = world.server;
  const first = await open(new MemoryStore());
  first.close();
  // The session of the first installation is still open.
  const store = new MemoryStore();
  const second = await open(store);
  second.save.userResData.addResource(ResourceType.Coin, 25);
  second.game.PlayerManager.forceSync();
  await eventually(() => expect(second.save.isBusy).toBe(false));
  // The level changes after the forced sync has ended, and the page closes without the test
  // forcing another one.
  second.save.userData.playerData.level = 2;
  second.close();
  await controls.endSession(first.uid);
  // The server now expects another token than the one that the phone got at its last login. The
  // third start must still end in the first account, and without a tip to the player.
  await accounts.keep({ ...(accounts.find(first.uid) ?? expect.fail('no account')), token: 'new' });
  const third = await open(store);
  expect([third.uid, third.tips]).toEqual([first.uid, []]);
});

const { None, Cancel, AntiAddiction, Elsewhere } = PayFailCode;

/** Opens the game in the app of a store. Also returns a function that checks the states of the player's orders. */
async function openShop(name: StoreName, behaviour: StoreBehaviour) {
  // The double keeps using the `behaviour` object it was given, so a test can change its fields
  // between two purchases.
  const { app, page } = await openNativeShop(world, name, behaviour);
  const orders = () => world.server.accounts.find(page.uid)?.orders.map(({ state }) => state);
  // Compares the whole list in the order of buying, so a surplus or a missing order fails too. The
  // orders are looked up again at each attempt.
  return { app, page, expectOrders: (states: string[]) => eventually(() => expect(orders()).toEqual(states)) };
}

test.each(STORE_NAMES)(
  '%s: delivers paid goods once, and returns to the game after a cancelled payment',
  async (name) => {
    const behaviour: StoreBehaviour = {};
    const { app, page, expectOrders } = await openShop(name, behaviour);
    // The amount is compared as a difference, because the player may own diamonds from the start.
    const before = page.amount(ResourceType.Diamond);
    // These stores show a web page for the payment, so the game cannot know if the player has paid.
    const onPage = name === 'taptap' || name === 'hykb';

    behaviour.pay = 'cancelled';
    expect(await buy(page, '180018')).toBe(onPage ? Elsewhere : Cancel);
    // The store gives no answer at all, so even stores without a web page must end in `Elsewhere`.
    behaviour.pay = 'silent';
    expect(await buy(page, '180018')).toBe(Elsewhere);
    behaviour.pay = 'paid';
    expect(await buy(page, '180018')).toBe(onPage ? Elsewhere : None);
    // The cancelled and the silent purchase leave open orders behind. Only the third one was paid,
    // so the gain of 80 diamonds is one delivery, and a second one would make it 160.
    await expectOrders(['open', 'open', 'finished']);
    expect(page.amount(ResourceType.Diamond) - before).toBe(80);
    if (name !== 'apple') return;
    // One call for three purchases: the store is told to consume only the paid one.
    expect(app.calls('ApplePay.cosumeTransactionWithPid:')).toEqual([['666006']]);
    behaviour.maySpend = false;
    expect(await buy(page, '180018')).toBe(AntiAddiction);
  },
);

test.each([true, false])(
  'nb: assigns a late answer to its own pack if the player is already buying another one (answer: %s)',
  async (isPaid) => {
    // The windows are only collected. Until the test answers one, its purchase stays undecided.
    const windows: PaymentWindow[] = [];
    const behaviour = { onPayWindow: (window: PaymentWindow) => void windows.push(window) };
    const { page, expectOrders } = await openShop('nb', behaviour);
    expect(await buy(page, '180018')).toBe(Elsewhere);
    // Not awaited, because this purchase settles only after the test has answered its window
    // further down.
    const next = buy(page, '180012');
    // The second window must be open before the first one is answered. Otherwise the answer would
    // not arrive during another purchase.
    await eventually(() => expect(windows).toHaveLength(2));
    // Answers without calling `pay`, so the server hears of no payment. That is why the first
    // order is still open at the end, even in the run with the answer `true`.
    windows[0]?.answer(isPaid);
    const { payments } = await import('#platform/pay/payments');
    await eventually(() => expect(payments.isOnItsWay('180018')).toBe(isPaid));
    // The late answer must not touch the second pack: it is not on its way yet, but it may still
    // be paid.
    expect([payments.isOnItsWay('180012'), payments.mayBePaid('180012')]).toEqual([false, true]);
    windows[1]?.pay();
    windows[1]?.answer(true);
    expect(await next).toBe(None);
    await expectOrders(['open', 'finished']);
  },
);

test.each([
  ['accepts', (handler: Handler) => handler],
  ['refuses', answerOnce],
])(
  'delivers a purchase from Apple if the response to its receipt was lost, and the server %s it again',
  async (_how, change) => {
    // The first row keeps the handler as it is. The second one wraps it in `answerOnce`, so that
    // the repeated receipt meets a refusal.
    changeHandler(EnMid.MID_NC_IOS_IAP_VERIFY, change);
    const { app, page, expectOrders } = await openShop('apple', {});
    // Must come before the purchase, since it applies to the next response of this kind.
    world.server.controls.loseNextResponse(EnMid.MID_NC_IOS_IAP_VERIFY);
    expect(await buy(page, '180018')).toBe(None);
    await expectOrders(['finished']);
    // The receipt goes to the server twice, but the purchase may be consumed only once.
    expect(app.calls('ApplePay.cosumeTransactionWithPid:')).toHaveLength(1);
  },
);

test('sends the receipt of an Apple purchase again if the server refused it, and reports its price once', async () => {
  const behaviour: StoreBehaviour = {};
  const { app, page, expectOrders } = await openShop('apple', behaviour);
  // Only the next receipt is refused. The one that `warmUp` sends later gets through.
  world.server.controls.refuseNext(EnErrorCode.CODE_SYSTEM_ERROR, EnMid.MID_NC_IOS_IAP_VERIFY);
  // The store has taken the payment, so the purchase counts as successful although its order is
  // still open.
  expect(await buy(page, '180018')).toBe(None);
  await expectOrders(['open']);
  // Nothing may be reported while the receipt is refused. Together with the check at the end, this
  // shows that the price is reported on delivery and not once for each attempt.
  expect(app.calls('TapTapHelper.submitPayAmount:')).toEqual([]);
  const { payments } = await import('#platform/pay/payments');
  // Waits until the game has given up on the first attempt before it is asked to look for receipts
  // again.
  await eventually(() => expect(payments.mayBePaid('180018')).toBe(false));
  page.game.SDKManager.Pay.warmUp();
  await expectOrders(['finished']);
  expect(app.calls('TapTapHelper.submitPayAmount:')).toEqual([[600]]);
});

const [PACK, SECOND_PACK, THIRD_PACK] = ['180018', '180012', '180005'];
/** Minutes in which a player adds a payment method, and minutes until a parent approves a purchase. */
const [ADDING, APPROVAL] = [5, 60];

/** An iPhone with several players. All packs have the same price, so a receipt does not show which one was paid. */
function openPhone() {
  // Belongs to the phone and not to a page, so a window can still be paid after its page was
  // closed or another player has logged in.
  const windows: PaymentWindow[] = [];
  const behaviour: StoreBehaviour = { onPayWindow: (window) => void windows.push(window) };
  // Names the pack with the state, as in `180018 finished`, because these tests depend on which
  // order was finished.
  const ordersOf = (page: GamePage) =>
    world.server.accounts.find(page.uid)?.orders.map(({ pid, state }) => `${pid} ${state}`);
  return {
    behaviour,
    /** Opens the game and checks for unfinished purchases, as the game does at its start. */
    async logIn(player: string): Promise<GamePage> {
      // Must be set before the app opens, which reads the player from here. A defined player also
      // makes `openNativeShop` offer the login with WeChat.
      behaviour.player = player;
      const { page } = await openNativeShop(world, 'apple', behaviour);
      page.game.SDKManager.Pay.warmUp();
      return page;
    },
    async logOut(page: GamePage): Promise<void> {
      await (await import('#shell/settings/account')).logOut();
      page.crash();
    },
    /** Starts a purchase. Resolves when the App Store shows its payment window. */
    async order(page: GamePage, pack: string) {
      // Read before the purchase starts, so it is the index of the window that the purchase will
      // open. With two earlier windows, the new one is `windows[2]`.
      const { length } = windows;
      const result = buy(page, pack);
      await eventually(() => expect(windows).toHaveLength(length + 1));
      const window = windows[length] ?? expect.fail();
      // Waits for the result as well, so that the purchase is over in the game before the test
      // goes on. The window can still be answered again later.
      const fail = async () => {
        window.answer(false);
        expect(await result).toBe(Cancel);
      };
      // Sends no answer and waits until the game stops waiting by itself.
      const timeOut = async () => expect(await result).toBe(Elsewhere);
      return { ...window, fail, timeOut };
    },
    async passMinutes(minutes: number): Promise<void> {
      // The clock counts in seconds, so 5 minutes are 300. The running game has its own time,
      // which must follow, or it would date the next purchases and receipts too early.
      world.server.controls.forwardClock(60 * minutes);
      const { TickManager } = await import('#framework/time/TickManager');
      TickManager.syncTimestamp(world.server.world.clock.now());
    },
    expectOrders: (page: GamePage, orders: string[]) => eventually(() => expect(ordersOf(page)).toEqual(orders)),
  };
}

/** Lets the game ask the App Store for receipts, as at its start, and waits until the server has answered. */
async function checkReceipts(page: GamePage): Promise<void> {
  page.game.SDKManager.Pay.warmUp();
  // A fixed wait in real time, because some callers expect that no order changes, and then there
  // is no state to wait for.
  await new Promise((resolve) => setTimeout(resolve, 200));
}

type Phone = ReturnType<typeof openPhone>;

test.each<readonly [string, (phone: Phone, page: GamePage) => Promise<void>, orders: string[]]>([
  [
    'a parent approves it after the player has cancelled another one',
    async ({ order, passMinutes }, page) => {
      // Stays undecided while the next purchase is cancelled, so there are two open orders when
      // the approval arrives.
      const approved = await order(page, PACK);
      await (await order(page, SECOND_PACK)).fail();
      await passMinutes(APPROVAL);
      approved.answer(true);
    },
    [`${PACK} finished`, `${SECOND_PACK} open`],
  ],
  [
    'a parent approves it and another one, a minute after the player has cancelled a third one',
    async ({ order, passMinutes }, page) => {
      const first = await order(page, PACK);
      await first.timeOut();
      const second = await order(page, SECOND_PACK);
      await second.timeOut();
      await (await order(page, THIRD_PACK)).fail();
      await passMinutes(1);
      // Answers in the order of buying. Both orders must be finished, although the cancelled one
      // is the latest.
      for (const { answer } of [first, second]) answer(true);
    },
    [`${PACK} finished`, `${SECOND_PACK} finished`, `${THIRD_PACK} open`],
  ],
  [
    'it has failed until the player has added a payment method',
    async ({ order, passMinutes }, page) => {
      await order(page, PACK);
      const window = await order(page, SECOND_PACK);
      // The same window first reports a failure and then, five minutes later, a success. The older
      // order of `PACK` is never answered and must not get the goods.
      await window.fail();
      await passMinutes(ADDING);
      window.answer(true);
    },
    [`${PACK} open`, `${SECOND_PACK} finished`],
  ],
  [
    'the server has refused its receipt, and the game starts again much later',
    async ({ order, passMinutes, logIn }, page) => {
      await order(page, PACK);
      const window = await order(page, SECOND_PACK);
      await window.fail();
      await passMinutes(ADDING);
      // Set before the payment, so it hits the receipt that `checkReceipts` sends first.
      world.server.controls.refuseNext(EnErrorCode.CODE_SYSTEM_ERROR, EnMid.MID_NC_IOS_IAP_VERIFY);
      window.pay();
      await checkReceipts(page);
      page.close();
      // No page is open, so only the server's clock needs to move. The receipt is sent again 65
      // minutes after the order, 5 before the payment and 60 after it, and must still find the
      // same order.
      world.server.controls.forwardClock(60 * APPROVAL);
      await logIn('owner');
    },
    [`${PACK} open`, `${SECOND_PACK} finished`],
  ],
  [
    'the server has refused its receipt, and the player has cancelled another one since',
    async ({ order }, page) => {
      world.server.controls.refuseNext(EnErrorCode.CODE_SYSTEM_ERROR, EnMid.MID_NC_IOS_IAP_VERIFY);
      (await order(page, PACK)).pay();
      await checkReceipts(page);
      await (await order(page, SECOND_PACK)).fail();
      // Sends the refused receipt again. It belongs to `PACK`, although an order of `SECOND_PACK`
      // has been added since.
      await checkReceipts(page);
    },
    [`${PACK} finished`, `${SECOND_PACK} open`],
  ],
  [
    'the player buys it directly after another one has failed',
    async ({ order }, page) => {
      await order(page, PACK);
      await (await order(page, SECOND_PACK)).fail();
      (await order(page, THIRD_PACK)).answer(true);
    },
    [`${PACK} open`, `${SECOND_PACK} open`, `${THIRD_PACK} finished`],
  ],
  [
    'the player has cancelled the same purchase before',
    async ({ order }, page) => {
      await (await order(page, PACK)).fail();
      // The second order of the same pack is the one that gets finished, so a match by product
      // alone would not do.
      (await order(page, PACK)).answer(true);
    },
    [`${PACK} open`, `${PACK} finished`],
  ],
])('delivers the right goods of an Apple purchase if %s', async (_when, play, orders) => {
  const phone = openPhone();
  const page = await phone.logIn('owner');
  await play(phone, page);
  await phone.expectOrders(page, orders);
});

test('delivers the Apple purchase that a parent approves after a restart, not one that was cancelled since', async () => {
  const { logIn, order, passMinutes, expectOrders } = openPhone();
  const firstPage = await logIn('owner');
  const approved = await order(firstPage, PACK);
  firstPage.close();
  const page = await logIn('owner');
  await (await order(page, SECOND_PACK)).fail();
  await passMinutes(1);
  // Only pays and does not answer, because the page that waited for the answer is closed. The new
  // page has to find the receipt itself.
  approved.pay();
  await checkReceipts(page);
  await expectOrders(page, [`${PACK} finished`, `${SECOND_PACK} open`]);
});

test('keeps the receipt of an Apple purchase for its player if a parent approves it after a logout', async () => {
  const { behaviour, logIn, logOut, order, passMinutes, expectOrders } = openPhone();
  const owner = await logIn('owner');
  const approved = await order(owner, PACK);
  await logOut(owner);

  const next = await logIn('next');
  // Without two separate accounts, the checks below would say nothing about whose receipt it is.
  expect(next.uid).not.toBe(owner.uid);
  await (await order(next, SECOND_PACK)).fail();
  await passMinutes(APPROVAL);
  approved.pay();
  await checkReceipts(next);
  // Another cancelled order gives the receipt a fresh chance to be assigned to the wrong player.
  await (await order(next, THIRD_PACK)).fail();
  await checkReceipts(next);
  await logOut(next);

  const returned = await logIn('owner');
  expect(returned.uid).toBe(owner.uid);
  // The page of `owner` has ended, but only its `uid` is used to look up the orders on the server.
  await expectOrders(owner, [`${PACK} finished`]);
  await expectOrders(next, [`${SECOND_PACK} open`, `${THIRD_PACK} open`]);
  // Once the owner's goods are delivered, the store must have no purchase left that waits for a
  // confirmation.
  expect(behaviour.unconfirmedPurchases).toEqual([]);
});

test('keeps the receipt of an Apple purchase for its player if another player has just cancelled one', async () => {
  const { logIn, logOut, order, expectOrders } = openPhone();
  const owner = await logIn('owner');
  const approved = await order(owner, PACK);
  // Unlike in the test above, no time passes between the purchase, the logout and the payment, so
  // the age of an order cannot tell the players apart.
  await approved.timeOut();
  await logOut(owner);

  const next = await logIn('next');
  await (await order(next, SECOND_PACK)).fail();
  approved.pay();
  await checkReceipts(next);
  await logOut(next);

  await logIn('owner');
  await expectOrders(owner, [`${PACK} finished`]);
  await expectOrders(next, [`${SECOND_PACK} open`]);
});

test('delivers an Apple purchase to the player who had to add a payment method, not to an earlier player', async () => {
  const { logIn, logOut, order, passMinutes, expectOrders } = openPhone();
  const owner = await logIn('owner');
  // Left without an answer, so the earlier player has an open order that could wrongly attract the
  // receipt.
  await order(owner, PACK);
  await logOut(owner);

  const next = await logIn('next');
  const window = await order(next, SECOND_PACK);
  await window.fail();
  await passMinutes(ADDING);
  window.answer(true);
  await expectOrders(next, [`${SECOND_PACK} finished`]);
  await expectOrders(owner, [`${PACK} open`]);
});

test('deletes the list of Apple purchases together with the account', async () => {
  const { logIn, order } = openPhone();
  const page = await logIn('owner');
  await order(page, PACK);
  const { PrefUtils } = await import('#framework/host/PrefUtils');
  // Shows that the list names the player before the deletion. Otherwise the last check would pass
  // even if nothing had ever been stored.
  expect(PrefUtils.getString('apple_purchases')).toContain(page.uid);
  await (await import('#shell/settings/account')).deleteAccount();
  expect(PrefUtils.getString('apple_purchases')).toBe('');
});
