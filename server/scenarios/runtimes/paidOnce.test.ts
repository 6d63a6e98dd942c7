/*
 * Buys the same goods repeatedly in a quick game of vivo and checks when the game allows the next
 * purchase. One double of the store serves all pages. It reads `page` and `reportPayment` at the
 * moment of a payment, so a test must set both before it buys. The game is always told that the
 * player has paid, while the test decides when the server hears of it.
 */
import { expect, test } from 'vitest';
import { createReward } from '#common/rewards/bundles';
import { MemoryStore } from '#hosts/headless/HeadlessHost';
import { EnActivityType, EnRewardType as Kind, EnPayPointType as Point } from '#schema/pb';
import { GameTables } from '../../GameTables';
import { eventRun } from '../../testing/eventRun';
import { eventually } from '../../testing/eventually';
import { freshServer } from '../freshServer';
import type { GamePage } from '../GamePage';
import { preparePurchases } from '../preparePurchases';
import { miniGame } from './machines';
import { miniStores } from './miniStores';

/* The player can buy goods again as soon as the server has listed the last order for them. */

const world = freshServer();
const tables = new GameTables();
const DIAMONDS = createReward(Kind.REWARD_TYPE_DIAMOND, '', 90);
const WISH = '1246022';
const SEASON = 's0001';

let page: GamePage;
let windowCount: number;
/** Tells the server of a payment. */
let reportPayment: (pay: () => void) => void;

const { calls } = miniStores({
  payOrder: (orderId) => world.server.controls.pay(page.uid, orderId),
  // Orders at vivo carry an order number, so a payment without one is an error here.
  topUp: () => expect.fail('vivo has no credit.'),
  show({ pay, answer }) {
    windowCount++;
    // The server is told before the game gets its answer, unless a test has replaced this function
    // to hold the payment back.
    reportPayment(pay);
    answer(true);
  },
});

/** Cards of the season. The player has none of them. */
const cards = tables
  .rows('seasoncards')
  .filter(({ groupId }) => tables.row('seasonCardGroups', groupId)?.matchId === SEASON)
  .map(({ id }) => createReward(Kind.REWARD_TYPE_CARD, id, 1));

test.each([
  { point: Point.POINT_SHOP, id: '1090061' },
  { point: Point.POINT_HOT_SELL, id: '170003' },
  { point: Point.POINT_GIFT, id: '180018' },
  { point: Point.LITTLE_SHOPE, id: '1860007' },
  { point: Point.PIGGY_BANK, id: '1230001', rewards: [DIAMONDS] },
  { point: Point.MARKET_CARD, id: '180025' },
  { point: Point.RANDOM_GIFT, id: '180018' },
  { point: Point.WEEK_LOOP_GIFT, id: '2040001' },
  { point: Point.ACTIVITY_GIFT, id: '2070001' },
  { point: Point.WISH_GIFT, id: '180096', rewards: tables.bundle(WISH)?.slice(1, 2) ?? [] },
])('sells goods $id of type $point three times in a row', async ({ point, id, rewards }) => {
  windowCount = 0;
  reportPayment = (pay) => pay();
  const now = world.server.world.clock.now();
  const run = eventRun('2801', EnActivityType.ACTIVITY_TYPE_MATCH_CARD, 1);
  // The event has begun a second ago and lasts a day, so it is running during the whole test.
  world.server.controls.setEvents([
    { ...run, activityParam: SEASON, startTime: now - 1, endTime: now + 86_400, endShowTime: now + 86_400 },
  ]);
  page = await world.openPage(undefined, miniGame('vivo', { calls }));
  await preparePurchases(page);
  const { buy } = await import('#common/pay/buy');
  await import('#store/bank/register');
  await import('#events/skyrace/SkyController');
  const { activityData } = page.save.userData;
  Object.assign(activityData.bankData, { value: 1000 });
  // The first reward of the wish bundle is entered as already chosen, and the row for `WISH_GIFT`
  // buys the second one.
  Object.assign(activityData.skyData ?? expect.fail(), { wishPropId: WISH, rewards: tables.bundle(WISH)?.slice(0, 1) });
  for (let count = 1; count <= 3; count++) {
    // Rows without own rewards get another card each time: `cards[1]`, then `cards[2]` and
    // `cards[3]`. So no purchase offers a card that an earlier one has delivered.
    const purchase = { point, id, price: 1, name: '', rewards: rewards ?? cards.slice(count, count + 1) };
    // The purchase returns something other than `true` until the server has listed the last order,
    // so it is tried again.
    await eventually(async () => expect(await buy(purchase)).toBe(true));
  }
  // Three windows for three sales: the attempts that were turned down in between must not open
  // one.
  expect(windowCount).toBe(3);
});

test('sells goods on two phones in turn, but not before the server has listed the last order for them', async () => {
  const [phone, otherPhone] = [new MemoryStore(), new MemoryStore()];
  const open = async (store: MemoryStore) => {
    page = await world.openPage(store, miniGame('vivo', { calls }));
    await preparePurchases(page);
  };
  const tap = async () => {
    const { buy } = await import('#common/pay/buy');
    return buy({ point: Point.POINT_GIFT, id: '180018', price: 6, name: '' });
  };
  // Holds the payment that the server has not heard of yet. The test calls it later.
  let pay = (): void => {};
  reportPayment = (payNow) => {
    pay = payNow;
  };
  await open(phone);
  expect(await tap()).toBe(true);
  // Uploads before the page closes, so that the other phone can load what the first one has saved.
  await page.game.PlayerManager.upload();
  page.close();

  // Copies the stored account, so both phones play as the same player. Nothing else is shared
  // between their stores.
  otherPhone.set('com.socket.account', phone.get('com.socket.account') ?? expect.fail('no account'));
  await open(otherPhone);
  // The order from the first phone is still unsettled, so this phone must refuse to sell the same
  // goods.
  expect(await tap()).toBe(false);
  pay();
  await page.game.SDKManager.Pay.orders.check();
  await eventually(() => expect(world.server.accounts.find(page.uid)?.orders[0]?.state).toBe('finished'));
  page.close();

  // The first phone was closed while its order was unpaid. It must learn that the order is
  // finished and sell again.
  await open(phone);
  expect(await tap()).toBe(true);
});
