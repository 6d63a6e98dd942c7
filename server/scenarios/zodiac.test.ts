/*
 * Checks that firecrackers, signs, energy and credit change once per action, even if the page has
 * to ask again. Tests get a page and its event controller from open(), steer the server's draws
 * through the shared variable luck, make a response or connection fail after the server has acted,
 * and then compare the page's state with the expected amounts. The purchase tests also move the
 * clock or inspect the orders and credit in the server's account.
 */
import { expect, test, vi } from 'vitest';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { EnMid, EnPayPointType } from '#schema/pb';
import { eventually } from '#server/testing/eventually';
import { openEvents } from '#tools/openEvents';
import { cutAfterGrant } from './cutAfterGrant';
import { freshServer } from './freshServer';
import type { GameRuntime } from './GamePage';
import { preparePurchases } from './preparePurchases';
import { yes } from './runtimes/answers';
import { miniGame } from './runtimes/machines';

/* Signs of the zodiac are drawn, exchanged and bought on pages that lose responses and crash. */

const WEEK = 7 * 86_400;
const [RAT, MONKEY, PIG] = ['2110001', '2110009', '2110012'] as const;

/**
 * Shared by the tests and kept between them, so a test that draws a sign must set it first. Here 0
 * draws RAT and 0.99 draws PIG.
 */
let luck = 0;
const game = freshServer((server) => server.controls.setEvents([...(openEvents('48') ?? [])]), {
  // A function that reads luck at each call, so that a later assignment affects the next draw.
  random: () => luck,
  trustChannels: true,
});

async function open(machine?: GameRuntime) {
  const page = await game.openPage(undefined, machine);
  await preparePurchases(page);
  const { ActivityManager } = await import('#activity/ActivityManager');
  const { YearsEveController } = await import('#events/yearseve/YearsEveController');
  const { instance } = page.game.Entry;
  if (!instance) return expect.fail('the game has not started');
  // The event ids are turned into strings for the page. The list is set before the manager is
  // added and the event starts.
  ActivityManager.data = game.server.world.events.map((event) => ({ ...event, activityId: String(event.activityId) }));
  instance.addManager(ActivityManager);
  page.save.userData.playerData.level = 20;
  const prayer = instance.addController(YearsEveController);
  page.controllers.set('YearsEveController', prayer);
  prayer.gameStart();
  return { page, prayer };
}

type Prayer = Awaited<ReturnType<typeof open>>['prayer'];
/**
 * Signs with a count of 0 are left out, so a player who has used up all signs compares equal to an
 * empty list.
 */
const held = ({ activityData: data }: Prayer) => ({
  banger: data?.banger,
  hung: data?.finishCount,
  signs: data?.zodiacs.flatMap(({ id, count }) => (count ? [`${id}x${count}`] : [])),
});

test('draws one sign for sixteen firecrackers if the page crashed or the response was lost', async () => {
  const { page, prayer: crashing } = await open();
  const stored = () => game.server.accounts.find(page.uid)?.save.version ?? 0;
  /** Starts an exchange without a response, and resolves when the server has granted it. */
  const exchange = async (prayer: Prayer) => {
    game.server.controls.loseNextResponse(EnMid.MID_NC_EXCHANGE_BORN_PIECE);
    const before = stored();
    const response = prayer.requestExchangeZodiac();
    // Waits for at least two version steps, for example from 5 to 7. A single step can be just the
    // upload of the page's own save, not the grant.
    await eventually(() => expect(stored()).toBeGreaterThan(before + 1));
    // The promise is wrapped in an object because an async function that returned it directly
    // would wait for the response. The caller needs to act before that.
    return { response };
  };
  crashing.giveBangers(20);
  luck = 0.99;
  await exchange(crashing);
  page.crash();
  const { prayer } = await open();
  // 20 firecrackers minus 16 for the draw leave 4, although the crashed page did not receive the
  // sign.
  expect(held(prayer)).toMatchObject({ banger: 4, signs: [`${PIG}x1`] });
  expect(prayer.getCanJoinPrayView()).toBe(true);

  prayer.giveBangers(16);
  luck = 0;
  const { response } = await exchange(prayer);
  // The player earns another firecracker before the game knows of the exchange.
  prayer.giveBangers(1);
  expect(await response).toBe(RAT);
  // 4 + 16 - 16 + 1 = 5. The firecracker earned while waiting survives, and the repeated request
  // neither draws nor charges again.
  expect(held(prayer)).toEqual({ banger: 5, hung: 0, signs: [`${PIG}x1`, `${RAT}x1`] });
});

test('takes firecrackers and signs once if the connection is lost before the response', async () => {
  const { page, prayer } = await open();
  prayer.giveBangers(20);
  luck = 0.99;
  await cutAfterGrant(game.server, page, EnMid.MID_NC_EXCHANGE_BORN_PIECE, () => prayer.requestExchangeZodiac());
  await eventually(() => expect(held(prayer)).toEqual({ banger: 4, hung: 0, signs: [`${PIG}x1`] }));
  const energy = page.amount(ResourceType.Power);
  const pray = () => prayer.exchangeRewardByGroup('', [PIG]);
  await cutAfterGrant(game.server, page, EnMid.MID_NC_RECEIVE_BORN_REWARD, pray);
  // If the page still has the sign, it does not know of the grant yet and asks again. Either way,
  // the sign must bring 15 energy, not 30.
  if (prayer.getZodiacCountById(PIG)) await pray();
  expect([held(prayer).signs, page.amount(ResourceType.Power) - energy]).toEqual([[], 15]);
});

test('exchanges signs once if the response was lost', async () => {
  const { page, prayer } = await open();
  for (const id of [RAT, MONKEY]) prayer.addZodiacById(id);
  const energy = page.amount(ResourceType.Power);
  game.server.controls.loseNextResponse(EnMid.MID_NC_RECEIVE_BORN_REWARD);
  const pray = () => prayer.exchangeRewardByGroup('2120002', []);
  expect(await pray()).toBe('granted');
  expect([held(prayer).signs, prayer.getIsUnlockByGroupId('2120002')]).toEqual([[], true]);
  // The signs are gone and the group is unlocked, so a second attempt is refused and the gain
  // stays at 50.
  expect(await pray()).toBe('refused');
  expect(page.amount(ResourceType.Power) - energy).toBe(50);
});

// In the second case the sign is replaced by its reward of 15 energy, so 480 becomes 495 and the
// sign count stays 0.
test.each([
  ['as a sign while the event is visible', 0, 1, 480],
  ['as its reward a week later', WEEK, 0, 495],
])('delivers a bought sign %s', async (_what, later, count, gained) => {
  const { page, prayer } = await open();
  const energy = page.amount(ResourceType.Power);
  const { createPackPurchase: packSale } = await import('#store/packs/createPackPurchase');
  const { createPayOrder: orderOf } = await import('#common/pay/buy');
  const { GiftModel } = await import('#config/generated/models');
  const row = GiftModel.getModelById('180099') ?? expect.fail('no pack');
  const sale = packSale(row, { point: EnPayPointType.ACTIVITY_GIFT, signs: [PIG] });
  if (later) {
    game.server.controls.forwardClock(later);
    const { TickManager } = await import('#framework/time/TickManager');
    // Moves the page to the server's time before the purchase. Otherwise the page would still be a
    // week behind.
    TickManager.syncTimestamp(game.server.world.clock.now());
  }
  await new Promise((paid) => page.game.SDKManager.Pay.pay(orderOf(sale), paid));
  await page.game.SDKManager.Pay.orders.check();
  await eventually(() => expect(page.amount(ResourceType.Power) - energy).toBe(gained));
  expect(prayer.getZodiacCountById(PIG)).toBe(count);
});

test('takes credit for a pack with a random sign once if the response was lost and the player taps again', async () => {
  const { page } = await open(miniGame('wechat', { calls: { login: yes({ code: 'a player' }) } }));
  const { createPackPurchase: packSale } = await import('#store/packs/createPackPurchase');
  const { buy } = await import('#common/pay/buy');
  const { GiftModel } = await import('#config/generated/models');
  const row = GiftModel.getModelById('180099') ?? expect.fail('no pack');
  const tap = (chance: number) => {
    // Fixes only the next random number, so each tap prepares a pack with its own random sign.
    vi.spyOn(Math, 'random').mockReturnValueOnce(chance);
    return buy(packSale(row, { point: EnPayPointType.ACTIVITY_GIFT }));
  };
  // Answers the tip with "no" at once, so the first tap ends as false instead of waiting for the
  // player.
  page.controllers.set('CommonViewController', {
    showTip: (_text: string, _again: () => void, no: () => void) => no(),
  });
  game.server.controls.topUp(page.uid, 3 * row.price * 100);
  game.server.controls.loseNextResponse(EnMid.MID_NC_IAP_BUY);
  expect([await tap(0), await tap(0.5)]).toEqual([false, true]);
  const account = () => game.server.accounts.find(page.uid);
  // Two taps lead to one order: the second tap completes the purchase whose response was lost.
  await eventually(() => expect(account()?.orders.map(({ state }) => state)).toEqual(['finished']));
  // Credit is counted in hundredths of the price unit. With a price of 6, 1800 was added and one
  // charge of 600 leaves 1200.
  expect(account()?.credit.fen).toBe(2 * row.price * 100);
  await tap(0.9);
  await eventually(() => expect(account()?.orders).toHaveLength(2));
  const signs = account()?.orders.map(({ rewards }) => rewards[0]?.itemId);
  // The third tap is a new purchase, so its order must hold a different sign from the first.
  expect(new Set(signs).size).toBe(2);
});
