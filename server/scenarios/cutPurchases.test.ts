/*
 * Buys the same pack while requests of the purchase are cut, refused or left without a response,
 * and compares three records: the orders on the server, the reward windows and the diamonds. The
 * tests prepare the page, arm the fault and then call `buy`, with a replaced dialog where the
 * player has to answer. Delivery can finish after `buy` has returned, so the results are polled
 * with `eventually`.
 */
import { expect, test } from 'vitest';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { EnErrorCode } from '#schema/apiMsg';
import { EnMid, EnPayPointType } from '#schema/pb';
import { eventually } from '../testing/eventually';
import { cutAt } from './cutAt';
import { freshServer } from './freshServer';
import type { GamePage } from './GamePage';
import { preparePurchases } from './preparePurchases';
import { yes } from './runtimes/answers';
import { miniGame } from './runtimes/machines';

/* Cuts the connection at each step of a purchase. The player must pay once and get the goods once. */

const game = freshServer(undefined, { trustChannels: true });
const PACK = { point: EnPayPointType.POINT_GIFT, id: '180018', price: 6, name: '' };
const DIAMONDS = 80;
/**
 * Credit for the last test, 100 times the `price` in `PACK`.
 */
const PRICE = 600;

const REQUESTS = [EnMid.MID_NC_IAP_BUY, EnMid.MID_NC_IAP_SEARCH_BILL_ORDER, EnMid.MID_NC_IAP_FINISH_BUY];

/**
 * Reactions of a player when the game asks to try the purchase again. Each function returns true for "yes" and false
 * for "no".
 */
const REACTIONS = {
  'tries again': async () => true,
  'taps again until the goods are visible': async () => false,
  'waits for the list of orders and tries again': async ({ game: { SDKManager } }: GamePage) => {
    // The list is refreshed before the answer, so the new attempt starts with the current orders.
    await SDKManager.Pay.orders.refresh();
    return true;
  },
} as const;

/**
 * Gives 3 reactions × 3 requests × 2 values of `isHeard` = 18 cases. `EnMid[mid]` turns the number
 * into its name for the test title, and the test turns it back for `cutAt`.
 */
const cases = Object.keys(REACTIONS).flatMap((player) =>
  REQUESTS.flatMap((mid) =>
    [true, false].map((isHeard) => ({ player: player as keyof typeof REACTIONS, isHeard, mid: EnMid[mid] })),
  ),
);

test.each(cases)(
  'delivers once if the player $player and the connection is lost at $mid (handled by the server: $isHeard)',
  async ({ player, mid, isHeard }) => {
    const page = await game.openPage();
    const { rewardWindows } = await preparePurchases(page);
    const { buy } = await import('#common/pay/buy');
    // Answers the dialog in place of the player. The reaction is asynchronous, so the game
    // continues only when `again` or `no` is called.
    page.controllers.set('CommonViewController', {
      showTip: (text: string, again: () => void, no: () => void) =>
        // The game asks this only if the server has not listed the last order.
        text === 'pay_again' ? again() : void REACTIONS[player](page).then((isAgain) => (isAgain ? again() : no())),
    });
    const before = page.amount(ResourceType.Diamond);
    // Looks the account up on each call, so every attempt of `eventually` sees the current orders.
    const account = () => game.server.accounts.find(page.uid) ?? expect.fail('no account');

    // Delays responses as on a phone, so that a tap can happen before the response arrives.
    game.server.controls.delayResponses(80);
    // Armed after `preparePurchases`, so that the requests of the preparation can't use up the
    // cut. It strikes only once, and later attempts reach the server.
    cutAt(game.server, page, EnMid[mid as keyof typeof EnMid], isHeard);
    // An attempt that returns false is repeated while no reward window has appeared. The player
    // who taps again also repeats after a paid attempt, which must not lead to a second payment.
    do {
      const isPaid = await buy(PACK);
      // Most players do not tap the price again after they have paid.
      if (isPaid && player !== 'taps again until the goods are visible') break;
    } while (!rewardWindows.length);
    await eventually(() => {
      // Orders that are still open are ignored, since an interrupted attempt may leave one behind.
      // Exactly one other order may exist, and it must be finished.
      const paid = account().orders.filter(({ state }) => state !== 'open');
      expect([paid.map(({ state }) => state), rewardWindows]).toEqual([['finished'], [[DIAMONDS]]]);
    });
    // Also catches diamonds that were added twice with only one reward window.
    expect(page.amount(ResourceType.Diamond)).toBe(before + DIAMONDS);
  },
);

test('starts a new purchase of the same goods even if the last order is not finished', async () => {
  const page = await game.openPage();
  const { rewardWindows } = await preparePurchases(page);
  const { buy } = await import('#common/pay/buy');
  const token = page.game.Socket.session?.reconnectToken;
  // With `false` the request never reaches the server, so the order stays unfinished there
  // although the goods are shown.
  cutAt(game.server, page, EnMid.MID_NC_IAP_FINISH_BUY, false);
  await buy(PACK);
  await eventually(() => expect(rewardWindows).toHaveLength(1));
  // A changed token shows that the page has a new session. Without this wait, the second purchase
  // could start while the connection is still lost.
  await eventually(() => expect(page.game.Socket.session?.reconnectToken).not.toBe(token));
  await buy(PACK);
  await eventually(() => {
    const { orders } = game.server.accounts.find(page.uid) ?? expect.fail('no account');
    expect([orders.map(({ state }) => state), rewardWindows]).toEqual([
      ['finished', 'finished'],
      [[DIAMONDS], [DIAMONDS]],
    ]);
  });
});

test.each([1, 2, 5])(
  'delivers goods without a touch after the server has refused %i times to finish the order',
  async (times) => {
    const page = await game.openPage();
    const { rewardWindows } = await preparePurchases(page);
    const { buy } = await import('#common/pay/buy');
    const { controls } = game.server;
    controls.delayResponses(80);
    // Each call adds one refusal, so with `times` = 5 five requests to finish an order are
    // refused.
    for (let time = 0; time < times; time++) {
      controls.refuseNext(EnErrorCode.CODE_SYSTEM_ERROR, EnMid.MID_NC_IAP_FINISH_BUY);
    }
    await buy(PACK);
    await eventually(() => expect(rewardWindows).toHaveLength(1));
    // Starts while refusals of the first order may still be outstanding. The second reward window
    // must then appear without another call of `buy`.
    await buy(PACK);
    // The player continues, and another save is uploaded at the same time.
    page.save.userResData.addResource(ResourceType.Coin, 5);
    page.game.PlayerManager.sync();
    await eventually(() => expect(rewardWindows).toHaveLength(2));
    // Two purchases must leave two orders, so the retries may not create a third one.
    expect(game.server.accounts.find(page.uid)?.orders).toHaveLength(2);
  },
);

test('delivers goods that were paid with credit, even if the response was lost and the player does not try again', async () => {
  const page = await game.openPage(undefined, miniGame('wechat', { calls: { login: yes({ code: 'a player' }) } }));
  const { rewardWindows } = await preparePurchases(page);
  const { buy } = await import('#common/pay/buy');
  page.controllers.set('CommonViewController', {
    showTip: (_text: string, _again: () => void, no: () => void) => no(),
  });
  // The credit has to be there before `buy`, because the server handles this request and only its
  // response is lost.
  game.server.controls.topUp(page.uid, PRICE);
  cutAt(game.server, page, EnMid.MID_NC_IAP_BUY, true);
  // The player declines to try again, so `buy` reports false although the server has handled the
  // purchase. The goods must still arrive later, in a single reward window.
  expect(await buy(PACK)).toBe(false);
  await eventually(() => expect(rewardWindows).toEqual([[DIAMONDS]]));
});
