/*
 * Runs one game server for all tests in a temporary folder and drives it in two ways: players send
 * requests as the game does, and `server.controls` plays the part of the payment services, the
 * clock and the event calendar. The results are read directly from the stored accounts: the states
 * of the orders, the credit and the mails about refunds. The tests share the server, so each of
 * them creates its own players. The clock is not set back between tests.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, afterEach, beforeAll, expect, test } from 'vitest';
import { createReward } from '#common/rewards/bundles';
import { SaveNotes } from '#data/parts/SaveNotes';
import { EnErrorCode } from '#schema/apiMsg';
import { type Loose, make } from '#schema/codec';
import {
  EnActivityType,
  EnPayPointType,
  EnPayType,
  EnRewardType,
  NcHuaWeiIapVerifySchema,
  NcIapBuySchema,
  NcIosIapVerifySchema,
  NsIapBuySchema,
  NsIapNeedPaySchema,
  type UserData,
} from '#schema/pb';
import { Albums } from '../cards/Albums';
import { GameServer } from '../GameServer';
import { GameTables } from '../GameTables';
import { PLAY_RECEIPT } from '../requests/receipts';
import { readPart } from '../save/readPart';
import { SaveChange } from '../save/SaveChange';
import { eventRun } from '../testing/eventRun';
import { partOf, TestPlayer, uploadOf } from '../testing/TestPlayer';

/* Tests that each payment gives the player goods or is refunded, and that players get no goods without a payment. */

const folder = mkdtempSync(join(tmpdir(), 'game-server-'));
const server = new GameServer({ dataFolder: folder, playMoney: true });

beforeAll(() => server.start());
// One test raises the price of a pack. Later tests expect a refund of ￥6 for the same pack, so the
// tables are reset.
afterEach(() => server.controls.setTables({}));
afterAll(async () => {
  // The server must stop before its data folder is deleted.
  await server.stop();
  rmSync(folder, { recursive: true });
});

const { POINT_GIFT, POINT_HOT_SELL, PIGGY_BANK, MARKET_CARD, ACTIVITY_GIFT, WISH_GIFT } = EnPayPointType;
/**
 * A second copy of the tables, for looking up expected goods. The changes made with `setTables` go
 * to the server.
 */
const tables = new GameTables();

/** Creates `count` unpaid purchase orders. Returns their ids. */
async function order(player: TestPlayer, pid: string, count: number, pointType = POINT_HOT_SELL): Promise<string[]> {
  const ids: string[] = [];
  // Waits for each reply before the next request, so the ids are in the order of creation, with
  // the oldest first.
  for (let i = 0; i < count; i++)
    ids.push(partOf(await player.sendRequest(make(NcIapBuySchema, { pointType, pid })), NsIapBuySchema).orderId);
  return ids;
}
/**
 * States of the player's orders, from the oldest to the newest.
 */
const statesOf = ({ uid }: TestPlayer) => server.accounts.find(uid)?.orders.map(({ state }) => state);
/** Amounts in the player's mails about refunds, such as "￥6". */
const refundsOf = ({ uid }: TestPlayer) =>
  server.accounts.find(uid)?.social.mails.map(({ content }) => /￥[\d.]+/.exec(content)?.[0]);

test.each([
  ['a fund', '170012'],
  ['the trial card', '170001'],
  ['the card that removes video ads', '170005'],
  ['a track of a pass', '170007'],
])('delivers %s once and refunds the second payment if it was paid twice', async (_what, pid) => {
  const player = await new TestPlayer(server.address).join();
  // Both orders exist before the first payment. A player who owned the goods already might not get
  // a second order at all.
  for (const id of await order(player, pid, 2)) server.controls.pay(player.uid, id);
  const { orders, payTag } = server.accounts.find(player.uid) ?? expect.fail('no account');
  expect(statesOf(player)).toEqual(['paid', 'returned']);
  // The refunded payment must not count towards the total that the player has spent.
  expect(payTag.rechargeAmount).toBe(orders[0]?.amount);
  // Amounts are stored in fen, while the mail names yuan: 600 fen become "￥6".
  expect(refundsOf(player)).toEqual([`￥${payTag.rechargeAmount / 100}`]);
});

test('accepts late payments, unless the player has made a hundred newer orders', async () => {
  const player = await new TestPlayer(server.address).join();
  // A hundred open orders are the limit. While they are recent, the next one is refused instead of
  // pushing out an order that may still be paid.
  const ids = await order(player, '180018', 100, POINT_GIFT);
  const wish = make(NcIapBuySchema, { pointType: POINT_GIFT, pid: '180018' });
  const pay = (index: number) => server.controls.pay(player.uid, ids[index] ?? '');
  expect(await player.requestErrorCode(wish)).toBe(EnErrorCode.CODE_NET_BUSY);
  server.controls.forwardClock(2 * 86_400);
  expect(await player.requestErrorCode(wish)).toBe(0);
  // The new order has taken the place of the oldest one. The second oldest is still there and can
  // be paid two days late.
  expect(() => pay(0)).toThrow('unknown order');
  pay(1);
  expect(statesOf(player)?.filter((state) => state === 'paid')).toHaveLength(1);
});

test('turns each payment on WeChat into credit once, and sells for it as long as it suffices', async () => {
  const player = await new TestPlayer(server.address).join();
  // Hides the function of the same name above, because here the reply can be one of two messages:
  // the order, or the amount of credit that is missing.
  const order = (pid: string) =>
    player.sendRequest(make(NcIapBuySchema, { pointType: POINT_GIFT, pid, payType: EnPayType.PAY_TYPE_WX_MIDAS }));
  const { needBuy } = partOf(await order('180018'), NsIapNeedPaySchema);
  // Each of the two payments is reported 13 times but must count once. The credit is then exactly
  // enough for two packs.
  for (const payment of ['a', 'b'])
    for (let report = 0; report < 13; report++) server.controls.topUp(player.uid, needBuy, payment);
  for (let count = 0; count < 2; count++) partOf(await order('180018'), NsIapBuySchema);
  partOf(await order('180018'), NsIapNeedPaySchema);
  // Purchases that were answered with a request for more credit have left no order behind.
  expect([statesOf(player), server.accounts.find(player.uid)?.credit.fen]).toEqual([['paid', 'paid'], 0]);
});

const WISH = '1246022';
/**
 * The first star of the bundle is the free one. The save contains it, while the purchase is for
 * the second one.
 */
const [freeStar, paidStar = {}] = tables.bundle(WISH) ?? [];
const openWish = { activityData: { skyData: { wishPropId: WISH, rewards: [freeStar ?? {}] } } };
const { ACTIVITY_TYPE_GAME_STONE: MINE, ACTIVITY_TYPE_MATCH_CARD: CARDS } = EnActivityType;
/**
 * A save with the pass of one event run. The notes tell the server which type of event this run
 * had, as the pass record here holds nothing but the id.
 */
const trackOf = (activityId: string) => {
  const notes = Object.assign(new SaveNotes(), { passTypes: { [activityId]: CARDS } });
  return {
    passCardData: { passCardDatas: [{ activityId }] },
    resourceData: { orderData: { sendId: [...notes.write()] } },
  };
};

const SEASON = 's0001';
/**
 * Any card of the season will do, so this takes the first one of the first matching group. If
 * there is none, `withCard` fails the test.
 */
const group = tables.rows('seasonCardGroups').find(({ matchId }) => matchId === SEASON);
const cardId = tables.rows('seasoncards').find(({ groupId }) => groupId === group?.id)?.id ?? '';
/** A save with this card. */
function withCard(): Loose<UserData> {
  // Starts with an empty save, so the changed parts contain the card and nothing else.
  const change = new SaveChange(new Map());
  const albums = new Albums(change, tables);
  albums.add(albums.card(cardId) ?? expect.fail());
  return { cardData: readPart(change.changedParts(), 'cardData') };
}

/**
 * The same pack with the same contents, but at another price.
 */
const dearPack = { id: '180018', price: 30, props: tables.row('gifts', '180018')?.props };

// Columns: the name, the kind and id of the goods, the rewards that the game asks for, the save
// before the offer, the save after it, and a change on the server after the offer. In each row,
// something happens between offer and payment that could spoil the purchase.
test.each<[string, EnPayPointType, string, object[], Loose<UserData>, Loose<UserData>, () => void]>([
  ['a wish that has ended', WISH_GIFT, '180096', [paidStar], openWish, { activityData: {} }, () => {}],
  [
    'a piggy bank that is empty again',
    PIGGY_BANK,
    '1230001',
    [createReward(EnRewardType.REWARD_TYPE_DIAMOND, '', 90)],
    { activityData: { bankData: { value: 90 } } },
    { activityData: { bankData: { value: 0 } } },
    () => {},
  ],
  ['tools of an event that is over', ACTIVITY_GIFT, '180112', [], {}, {}, () => server.controls.setEvents([])],
  ['the gold card of the last season', POINT_HOT_SELL, '170015', [], trackOf('5'), trackOf('6'), () => {}],
  [
    'a card that was in a box meanwhile',
    MARKET_CARD,
    '180025',
    [createReward(EnRewardType.REWARD_TYPE_CARD, cardId, 1)],
    {},
    withCard(),
    () => {},
  ],
  [
    'a pack that costs more now',
    POINT_GIFT,
    '180018',
    [],
    {},
    {},
    () => server.controls.setTables({ gifts: [dearPack] }),
  ],
])(
  'sells %s on WeChat if the player has paid before',
  async (_what, pointType, pid, rewards, before, after, change) => {
    const now = server.world.clock.now();
    const runs = [MINE, CARDS].map((type) => ({ ...eventRun(String(type), type, 1), activityParam: SEASON }));
    // Replaces the dates of the event runs so that they surround the current time, since earlier
    // tests have moved the clock.
    server.controls.setEvents(runs.map((run) => ({ ...run, startTime: now - 1, endTime: now + 100 })));
    const player = await new TestPlayer(server.address).join();
    await player.sendRequest(uploadOf(1, before));
    const buy = async (afterPay: boolean) =>
      player.sendRequest(
        make(NcIapBuySchema, { pointType, pid, rewards, afterPay, payType: EnPayType.PAY_TYPE_WX_MIDAS }),
      );
    // The player has no credit, so the server names the missing amount and remembers the offer.
    const { needBuy } = partOf(await buy(false), NsIapNeedPaySchema);
    // Read now, because the purchase empties the list of offers.
    const offers = server.accounts.find(player.uid)?.offers;
    await player.sendRequest(uploadOf(2, after));
    change();
    // The claim of the game that the player has paid is not enough. Until the money arrives, the
    // server asks for it again.
    partOf(await buy(true), NsIapNeedPaySchema);
    server.controls.topUp(player.uid, needBuy);
    const { orderId } = partOf(await buy(true), NsIapBuySchema);
    // The order has the contents and the price of the offer, not those that would apply now. The
    // credit is used up exactly.
    expect(server.accounts.find(player.uid)).toMatchObject({
      credit: { fen: 0 },
      offers: [],
      orders: [{ ...offers?.[0], orderId, state: 'paid' }],
    });
  },
);

test('pays one order with a receipt that names none, once and for one player', async () => {
  const [owner, thief] = [await new TestPlayer(server.address).join(), await new TestPlayer(server.address).join()];
  for (const player of [owner, thief]) await order(player, '180018', 2, POINT_GIFT);
  // The word makes the receipts differ: the same word is the same payment again, another word is a
  // new one.
  const tell = (player: TestPlayer, word: string) =>
    player.requestErrorCode(
      make(NcIosIapVerifySchema, { productId: '666006', receiptData: `${PLAY_RECEIPT} ${word}` }),
    );
  const { CODE_SUCCESS, CODE_IAP_INVALID_INFO } = EnErrorCode;
  // Repeating a receipt succeeds for its owner, so the game can finish a purchase whose reply was
  // lost, but it pays nothing more. For another player it is invalid.
  expect([await tell(owner, 'a'), await tell(owner, 'a'), await tell(thief, 'a')]).toEqual([
    CODE_SUCCESS,
    CODE_SUCCESS,
    CODE_IAP_INVALID_INFO,
  ]);
  // Without a name, the receipt pays the newest of the matching orders.
  expect([statesOf(owner), statesOf(thief)]).toEqual([
    ['open', 'paid'],
    ['open', 'open'],
  ]);
  // The second receipt pays the order that is left. The third finds none and is refunded.
  for (const word of ['b', 'c']) await tell(owner, word);
  expect([statesOf(owner), refundsOf(owner)]).toEqual([['paid', 'paid'], ['￥6']]);
});

test('refunds a late receipt, once, if its order was removed', async () => {
  const [owner, thief] = [await new TestPlayer(server.address).join(), await new TestPlayer(server.address).join()];
  const [forgotten = ''] = await order(owner, '180018', 100, POINT_GIFT);
  server.controls.forwardClock(2 * 86_400);
  // This order pushes out the oldest one, whose id the receipt below still names.
  await order(owner, '180018', 1, POINT_GIFT);
  const told = (productId: string, orderId = forgotten) =>
    make(NcHuaWeiIapVerifySchema, {
      inAppDataSignature: PLAY_RECEIPT,
      inAppPurchaseData: JSON.stringify({ productId, developerPayload: orderId }),
    });
  // The id of an order begins with the uid of its player, so the server can tell whose it was even
  // after removing it.
  expect(await thief.requestErrorCode(told('180018'))).toBe(EnErrorCode.CODE_IAP_ORDER_NOT_FOUND);
  for (let time = 0; time < 2; time++) expect(await owner.requestErrorCode(told('180018'))).toBe(0);
  // The late money must not pay one of the newer orders, which are all still open.
  expect([refundsOf(owner), new Set(statesOf(owner))]).toEqual([['￥6'], new Set(['open'])]);

  // A payment for a cheap product that names the order of an expensive one is refunded.
  const [dear] = await order(owner, '170016', 1);
  expect(await owner.requestErrorCode(told('180018', dear))).toBe(0);
  // The refund is the price of the product in the receipt, and the expensive order stays unpaid.
  expect([refundsOf(owner), statesOf(owner)?.at(-1)]).toEqual([['￥6', '￥6'], 'open']);
});

test('pays the order that the game names for an App Store receipt, if this player has made it', async () => {
  const [owner, other] = [await new TestPlayer(server.address).join(), await new TestPlayer(server.address).join()];
  // Names the older of two equal orders. Without the name the newer one would be paid, so the
  // result shows that the name counts.
  const [first = ''] = await order(owner, '180018', 2, POINT_GIFT);
  await order(other, '180018', 1, POINT_GIFT);
  const receipt = make(NcIosIapVerifySchema, { productId: '666006', receiptData: `${PLAY_RECEIPT} 1`, orderId: first });
  // This player has an open order for the same product, but it must not be paid instead. The
  // refusal does not use up the receipt either, as the owner succeeds with it next.
  expect(await other.requestErrorCode(receipt)).toBe(EnErrorCode.CODE_IAP_ORDER_NOT_FOUND);
  expect(await owner.requestErrorCode(receipt)).toBe(0);
  expect([statesOf(owner), statesOf(other)]).toEqual([['paid', 'open'], ['open']]);
});
