import { expect, test } from 'vitest';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { type PaymentWindow, STORES, type StoreBehaviour, storeDouble } from '#hosts/native/testing/stores';
import { PayFailCode } from '#platform/pay/PayOrderInfo';
import { EnErrorCode } from '#schema/apiMsg';
import { EnMid } from '#schema/pb';
import { eventually } from '#server/testing/eventually';
import { freshServer } from '../freshServer';
import type { GamePage } from '../GamePage';
import { buy } from '../preparePurchases';
import { appOf, openNativeShop } from './nativeShop';

const world = freshServer(undefined, { trustChannels: true });
const NAMES = Object.keys(STORES) as (keyof typeof STORES)[];

test.each(NAMES)('%s: logs a player in and restores the save after a restart', async (name) => {
  const { app, dn } = storeDouble(name);
  const page = await world.openPage(undefined, appOf({ app, dn }));
  page.hide();
  page.show();
  page.save.userResData.addResource(ResourceType.Coin, 25);
  page.game.PlayerManager.forceSync();
  const found = [page.uid, page.amount(ResourceType.Coin)];
  page.game.PlatformManager.instance.platform?.restartGame();
  expect(app.restarts).toBe(1);
  page.close();
  const after = await world.openPage(undefined, appOf(storeDouble(name)));
  expect([after.uid, after.amount(ResourceType.Coin)]).toEqual(found);
});

const { None, Cancel, AntiAddiction, Elsewhere } = PayFailCode;

/** Opens the game in the app of a store. Also returns a function that checks the states of the player's orders. */
async function openShop(name: keyof typeof STORES, behaviour: StoreBehaviour) {
  const { app, page } = await openNativeShop(world, name, behaviour);
  const orders = () => world.server.accounts.find(page.uid)?.orders.map(({ state }) => state);
  return { app, page, expectOrders: (states: string[]) => eventually(() => expect(orders()).toEqual(states)) };
}

test.each(NAMES)('%s: delivers paid goods once, and returns to the game after a cancelled payment', async (name) => {
  const behaviour: StoreBehaviour = {};
  const { app, page, expectOrders } = await openShop(name, behaviour);
  const before = page.amount(ResourceType.Diamond);
  // These stores show a web page for the payment, so the game cannot know if the player has paid.
  const onPage = name === 'taptap' || name === 'hykb';

  behaviour.pay = 'cancelled';
  expect(await buy(page, '180018')).toBe(onPage ? Elsewhere : Cancel);
  behaviour.pay = 'silent';
  expect(await buy(page, '180018')).toBe(Elsewhere);
  behaviour.pay = 'paid';
  expect(await buy(page, '180018')).toBe(onPage ? Elsewhere : None);
  await expectOrders(['open', 'open', 'finished']);
  expect(page.amount(ResourceType.Diamond) - before).toBe(80);
  if (name !== 'apple') return;
  expect(app.calls('ApplePay.cosumeTransactionWithPid:')).toEqual([['666006']]);
  behaviour.maySpend = false;
  expect(await buy(page, '180018')).toBe(AntiAddiction);
});

test('delivers a purchase from Apple if the response to its receipt was lost', async () => {
  const { app, page, expectOrders } = await openShop('apple', {});
  world.server.controls.loseNextResponse(EnMid.MID_NC_IOS_IAP_VERIFY);
  expect(await buy(page, '180018')).toBe(None);
  await expectOrders(['finished']);
  expect(app.calls('ApplePay.cosumeTransactionWithPid:')).toHaveLength(1);
});

test('sends the receipt of an Apple purchase again if the server refused it, and reports its price once', async () => {
  const behaviour: StoreBehaviour = {};
  const { app, page, expectOrders } = await openShop('apple', behaviour);
  world.server.controls.refuseNext(EnErrorCode.CODE_SYSTEM_ERROR, EnMid.MID_NC_IOS_IAP_VERIFY);
  expect(await buy(page, '180018')).toBe(None);
  await expectOrders(['open']);
  expect(app.calls('TapTapHelper.submitPayAmount:')).toEqual([]);
  page.game.SDKManager.Pay.warmUp();
  await expectOrders(['finished']);
  expect(app.calls('TapTapHelper.submitPayAmount:')).toEqual([[600]]);
});

test('delivers the right goods if a parent approves an Apple purchase later', async () => {
  const windows: PaymentWindow[] = [];
  const { page, expectOrders } = await openShop('apple', { onPayWindow: (window) => void windows.push(window) });
  const before = page.amount(ResourceType.Diamond);
  expect(await buy(page, '180018')).toBe(Elsewhere);
  const lookedAt = buy(page, '180012');
  await eventually(() => expect(windows).toHaveLength(2));
  windows[1]?.answer(false);
  expect(await lookedAt).toBe(Cancel);
  windows[0]?.answer(true);
  await expectOrders(['finished', 'open']);
  expect(page.amount(ResourceType.Diamond) - before).toBe(80);
});

test.each(['logOut', 'deleteAccount'] as const)(
  'keeps the receipt of an Apple purchase for its player if a parent approves it after %s',
  async (leave) => {
    const windows: PaymentWindow[] = [];
    const behaviour: StoreBehaviour = { onPayWindow: (window) => void windows.push(window) };
    /** Opens the game and checks for unfinished purchases, as the game does at its start. */
    const logIn = async (player: string) => {
      behaviour.player = player;
      const { page } = await openNativeShop(world, 'apple', behaviour);
      page.game.SDKManager.Pay.warmUp();
      return page;
    };
    const logOut = async (page: GamePage) => {
      await (await import('#shell/settings/account'))[leave]();
      page.crash();
    };
    const ordersOf = (uid: string) => world.server.accounts.find(uid)?.orders.map(({ pid, state }) => [pid, state]);

    const owner = await logIn('owner');
    expect(await buy(owner, '180018')).toBe(Elsewhere);
    await logOut(owner);

    const next = await logIn('next');
    expect(next.uid).not.toBe(owner.uid);
    const lookedAt = buy(next, '180012');
    await eventually(() => expect(windows).toHaveLength(2));
    windows[1]?.answer(false);
    expect(await lookedAt).toBe(Cancel);
    windows[0]?.pay();
    next.game.SDKManager.Pay.warmUp();
    await new Promise((resolve) => setTimeout(resolve, 200));
    await logOut(next);

    const returned = await logIn('owner');
    expect(returned.uid).toBe(owner.uid);
    await eventually(() => expect(ordersOf(owner.uid)).toEqual([['180018', 'finished']]));
    expect([ordersOf(next.uid), behaviour.unconfirmedPurchase]).toEqual([[['180012', 'open']], undefined]);
  },
);
