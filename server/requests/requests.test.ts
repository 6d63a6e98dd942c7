import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { EnErrorCode } from '#schema/apiMsg';
import { type Loose, make } from '#schema/codec';
import {
  EnPayPointType,
  EnRewardType,
  NcCompleteTaskSchema,
  NcHuaWeiIapVerifySchema,
  NcIapBuySchema,
  NcIapFinishBuySchema,
  NcIapSearchBillOrderSchema,
  NsIapBuySchema,
  NsIapSearchBillOrderSchema,
  NsUserDataSchema,
  type UserData,
} from '#schema/pb';
import { GameServer } from '../GameServer';
import { partOf, TestPlayer, uploadOf } from '../testing/TestPlayer';
import { PLAY_RECEIPT } from './receipts';

const folder = mkdtempSync(join(tmpdir(), 'game-server-'));
const server = new GameServer({ dataFolder: folder, playMoney: true, random: () => 0 });

beforeAll(() => server.start());
afterAll(async () => {
  await server.stop();
  rmSync(folder, { recursive: true });
});

const amountOf = (data: UserData | undefined, type: number) =>
  data?.resourceData?.resMap.find((each) => each.type === type)?.value;

/** A save with an accepted commission. One item of its order is on the board, the other one in the warehouse. */
const commission = (): Loose<UserData> => ({
  boardData: {
    grids: [
      { x: 3, y: 2, item: { id: '10006' } },
      { x: 4, y: 2, item: { id: '10006', state: 2 } },
    ],
  },
  resourceData: { resMap: [{ type: 0, value: 1 }] },
  propertyData: { warehouseGrids: [{ id: '1080001' }, { id: '1080002', item: { id: '10015' } }] },
  taskData: { typeTaskDatas: [{ type: 16, doingTasks: ['22700010'] }] },
  entrustData: { entrustDatas: [{ id: '2270001', isAccepted: true }] },
});

const handIn = { taskId: '22700010', taskType: 16, boardType: 1, boardIds: ['17,10006'], warehouseIds: ['1,10015'] };

test('grants the rewards of an order of a commission once, and removes its items', async () => {
  const player = await new TestPlayer(server.address).join();
  const saveData = uploadOf(1, commission());
  const reply = await player.sendRequest(make(NcCompleteTaskSchema, { ...handIn, saveData }));
  const { version, data } = partOf(reply, NsUserDataSchema);
  expect(version).toBe(2);
  expect([amountOf(data, 0), amountOf(data, 2)]).toEqual([14, 3]);
  expect(data?.taskData?.typeTaskDatas[0]).toMatchObject({ doingTasks: ['22700010'], completedTasks: [] });
  expect(data?.propertyData?.warehouseGrids.map((slot) => slot.item?.id)).toEqual([undefined, undefined]);
  expect(data?.boardData?.grids.map((cell) => cell.item?.id)).toEqual([undefined, '10006']);
  const again = make(NcCompleteTaskSchema, { ...handIn, saveData: uploadOf(3, {}) });
  expect(await player.requestErrorCode(again)).toBe(EnErrorCode.CODE_GOT_REWARD);
  expect(amountOf((await player.save()).data, 0)).toBe(14);
});

test.each<[string, object, Loose<UserData>]>([
  ['a frozen item', { boardIds: ['18,10006'] }, {}],
  ['an item that is in another cell', { boardIds: ['16,10006'] }, {}],
  ['too few items', { warehouseIds: [] }, {}],
  ['an item named twice', { boardIds: ['17,10006', '17,10006'], warehouseIds: [] }, {}],
  ['an order that is not on the bar', {}, { taskData: {} }],
  ['a commission that was not accepted', {}, { entrustData: {} }],
  ['an unknown order', { taskId: '1' }, {}],
])('refuses to complete an order with %s', async (_name, request, save) => {
  const player = await new TestPlayer(server.address).join();
  const saveData = uploadOf(1, { ...commission(), ...save });
  const code = await player.requestErrorCode(make(NcCompleteTaskSchema, { ...handIn, ...request, saveData }));
  expect(code).toBe(EnErrorCode.CODE_INVALID_PARAM);
  expect((await player.save()).version).toBe(0);
});

test('delivers an order once, at the price of the server', async () => {
  const player = await new TestPlayer(server.address).join();
  const pid = '180018';
  const rewards = [{ type: 2, amount: 1_000_000 }];
  const buy = make(NcIapBuySchema, { pointType: EnPayPointType.POINT_GIFT, pid, rewards });
  const { orderId, amount } = partOf(await player.sendRequest(buy), NsIapBuySchema);
  expect(amount).toBe(600);
  const search = () => player.sendRequest(make(NcIapSearchBillOrderSchema));
  const finish = () => player.requestErrorCode(make(NcIapFinishBuySchema, { orderId }));
  expect(partOf(await search(), NsIapSearchBillOrderSchema).orders).toEqual([]);
  server.controls.pay(player.uid, orderId);
  const listed = await search();
  expect(partOf(listed, NsIapSearchBillOrderSchema).orders).toMatchObject([{ orderId, pid }]);
  const diamonds = amountOf(partOf(listed, NsUserDataSchema).data, 2);
  expect(diamonds).toBeGreaterThan(0);
  // The order stays in the list until it is finished, but its goods are not added again.
  expect((await search())?.bodies).toHaveLength(1);
  expect(await finish(), 'before the game has added the order to its save').toBe(
    EnErrorCode.CODE_IAP_ORDER_STATE_NOT_MATCH,
  );
  const resourceData = { resMap: [{ type: 2, value: diamonds }], orderData: { storeOrder: [orderId] } };
  await player.sendRequest(uploadOf(2, { resourceData }));
  expect([await finish(), await finish()]).toEqual([0, 0]);
  expect(partOf(await search(), NsIapSearchBillOrderSchema).orders).toEqual([]);
  expect(amountOf((await player.save()).data, 2)).toBe(diamonds);
  expect(await player.requestErrorCode(make(NcIapBuySchema, { pid: 'nothing' }))).toBe(
    EnErrorCode.CODE_IAP_INVALID_INFO,
  );
});

const SAVED = 200;
/** An upload with a filled piggy bank. */
const savings = () => uploadOf(1, { activityData: { bankData: { value: SAVED } } });
const gems = (amount: number) => ({ type: EnRewardType.REWARD_TYPE_DIAMOND, amount });
const card = (itemId: string) => ({ type: EnRewardType.REWARD_TYPE_CARD, itemId, amount: 1 });
const { POINT_SHOP, POINT_HOT_SELL, POINT_GIFT, LITTLE_SHOPE, PIGGY_BANK } = EnPayPointType;
const { MARKET_CARD, WEEK_LOOP_GIFT, ACTIVITY_GIFT, WISH_GIFT } = EnPayPointType;

test.each<[string, EnPayPointType, string, object[], number, string]>([
  ['diamonds', POINT_SHOP, '1090061', [], 600, 'DIAMOND 60'],
  ['a card of the store', POINT_HOT_SELL, '170003', [], 3000, 'HOTSALE_CARD 170003 1'],
  ['a fund', POINT_HOT_SELL, '170012', [], 3000, 'GROWTH_FUND 170012 1'],
  ['a track of a pass', POINT_HOT_SELL, '170007', [], 1200, 'NATIONAL_PASS 170007 1'],
  ['a pack, whatever contents the game reports', POINT_GIFT, '180018', [gems(1_000_000)], 600, 'DIAMOND 80'],
  ['goods of the stall', LITTLE_SHOPE, '1860007', [], 600, 'DIAMOND 100, POWER 60'],
  ['a piggy bank with the saved diamonds', PIGGY_BANK, '1230001', [gems(90)], 600, 'DIAMOND 90'],
  ['the pack of the week', WEEK_LOOP_GIFT, '2040001', [], 600, 'DIAMOND 94, POWER 30'],
  ['the pack of an event', ACTIVITY_GIFT, '2070001', [], 600, 'DIAMOND 94, POWER 30'],
])('sells %s with the price and contents of the tables', async (_what, pointType, pid, rewards, price, contents) => {
  const player = await new TestPlayer(server.address).join();
  await player.sendRequest(savings());
  const wish = make(NcIapBuySchema, { pointType, pid, rewards });
  const { amount } = partOf(await player.sendRequest(wish), NsIapBuySchema);
  const [order] = server.accounts.find(player.uid)?.orders ?? [];
  const text = order?.rewards.map((reward) => {
    const kind = EnRewardType[reward.type]?.replace('REWARD_TYPE_', '');
    return [kind, reward.itemId, reward.amount].filter(Boolean).join(' ');
  });
  expect([amount, text?.join(', ')]).toEqual([price, contents]);
});

test.each<[string, EnPayPointType, string, object[]]>([
  ['goods that cost diamonds', POINT_SHOP, '1090071', []],
  ['free goods', LITTLE_SHOPE, '1860001', []],
  ['a piggy bank with more diamonds than it can contain', PIGGY_BANK, '1230001', [gems(161)]],
  ['a piggy bank with more diamonds than were saved', PIGGY_BANK, '1230003', [gems(SAVED + 100)]],
  ['a piggy bank with a negative amount', PIGGY_BANK, '1230001', [gems(-500)]],
  ['a piggy bank with two rewards', PIGGY_BANK, '1230001', [gems(90), gems(90)]],
  ['two cards for the price of one', MARKET_CARD, '180025', [card('1'), card('2')]],
  ['a wish without its event', WISH_GIFT, '180018', [gems(900)]],
  ['goods of another point type', POINT_GIFT, '1090061', []],
  ['an unknown point type', 77 as EnPayPointType, '180018', []],
])('refuses an order for %s', async (_what, pointType, pid, rewards) => {
  const player = await new TestPlayer(server.address).join();
  await player.sendRequest(savings());
  const code = await player.requestErrorCode(make(NcIapBuySchema, { pointType, pid, rewards }));
  expect([code, server.accounts.find(player.uid)?.orders]).toEqual([EnErrorCode.CODE_IAP_INVALID_INFO, []]);
});

test.each([
  ['a track of a pass', ['170007', '170024'], '170008'],
  ['a fund', ['170012'], '170016'],
])('sells %s only once, even before the first one is delivered', async (_what, sold, other) => {
  const player = await new TestPlayer(server.address).join();
  const wish = (pid = '') => make(NcIapBuySchema, { pointType: POINT_HOT_SELL, pid });
  const { orderId } = partOf(await player.sendRequest(wish(sold[0])), NsIapBuySchema);
  server.controls.pay(player.uid, orderId);
  for (const pid of sold) expect(await player.requestErrorCode(wish(pid))).toBe(EnErrorCode.CODE_IAP_INVALID_INFO);
  expect(await player.requestErrorCode(wish(other))).toBe(0);
});

test("refuses to finish another player's order, and takes play money only for own orders and if it is turned on", async () => {
  const [owner, thief] = [await new TestPlayer(server.address).join(), await new TestPlayer(server.address).join()];
  const wish = make(NcIapBuySchema, { pointType: POINT_GIFT, pid: '180018' });
  const { orderId } = partOf(await owner.sendRequest(wish), NsIapBuySchema);
  expect(await thief.requestErrorCode(make(NcIapFinishBuySchema, { orderId }))).toBe(
    EnErrorCode.CODE_IAP_ORDER_NOT_FOUND,
  );
  const pay = async (player: TestPlayer) => {
    await player.sendRequest(make(NcIapSearchBillOrderSchema, { afterPay: true, orderId }));
    return server.accounts.find(owner.uid)?.orders[0]?.state;
  };
  const playMoney = vi.spyOn(server.world, 'playMoney', 'get').mockReturnValue(false);
  expect(await pay(owner)).toBe('open');
  playMoney.mockRestore();
  expect([await pay(thief), await pay(owner)]).toEqual(['open', 'paid']);
});

test('accepts a signed receipt, and only for an order of the same player', async () => {
  const [owner, thief] = [await new TestPlayer(server.address).join(), await new TestPlayer(server.address).join()];
  const wish = make(NcIapBuySchema, { pointType: POINT_GIFT, pid: '180018' });
  const { orderId } = partOf(await owner.sendRequest(wish), NsIapBuySchema);
  const purchase = JSON.stringify({ developerPayload: orderId, productId: '180018' });
  const receipt = (inAppDataSignature: string, inAppPurchaseData = purchase) =>
    make(NcHuaWeiIapVerifySchema, { inAppDataSignature, inAppPurchaseData });
  expect([
    await owner.requestErrorCode(receipt('forged')),
    await owner.requestErrorCode(receipt(PLAY_RECEIPT, 'no purchase')),
    await thief.requestErrorCode(receipt(PLAY_RECEIPT)),
  ]).toEqual([
    EnErrorCode.CODE_IAP_INVALID_INFO,
    EnErrorCode.CODE_IAP_INVALID_INFO,
    EnErrorCode.CODE_IAP_ORDER_NOT_FOUND,
  ]);
  expect(server.accounts.find(owner.uid)?.orders).toMatchObject([{ state: 'open' }]);
  expect(await owner.requestErrorCode(receipt(PLAY_RECEIPT))).toBe(EnErrorCode.CODE_SUCCESS);
  expect(server.accounts.find(owner.uid)?.orders).toMatchObject([{ state: 'paid' }]);
});
