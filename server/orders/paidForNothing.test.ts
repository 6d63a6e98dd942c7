import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import {
  EnPayPointType,
  EnPayType,
  NcHuaWeiIapVerifySchema,
  NcIapBuySchema,
  NcIapFinishBuySchema,
  NcIapSearchBillOrderSchema,
  NcIosIapVerifySchema,
  NsIapBuySchema,
} from '#schema/pb';
import { GameServer } from '../GameServer';
import { PLAY_RECEIPT } from '../requests/receipts';
import { partOf, TestPlayer, uploadOf } from '../testing/TestPlayer';

/* Tests that each payment gives the player goods or is refunded, and that players get no goods without a payment. */

const folder = mkdtempSync(join(tmpdir(), 'game-server-'));
const server = new GameServer({ dataFolder: folder, playMoney: true });

beforeAll(() => server.start());
afterAll(async () => {
  await server.stop();
  rmSync(folder, { recursive: true });
});

const { POINT_GIFT, POINT_HOT_SELL } = EnPayPointType;

/** Creates `count` unpaid purchase orders. Returns their ids. */
async function order(player: TestPlayer, pid: string, count: number, pointType = POINT_HOT_SELL): Promise<string[]> {
  const ids: string[] = [];
  for (let i = 0; i < count; i++)
    ids.push(partOf(await player.sendRequest(make(NcIapBuySchema, { pointType, pid })), NsIapBuySchema).orderId);
  return ids;
}
const statesOf = ({ uid }: TestPlayer) => server.accounts.find(uid)?.orders.map(({ state }) => state);
/** Amounts in the player's mails about refunds, such as "¥6". */
const refundsOf = ({ uid }: TestPlayer) =>
  server.accounts.find(uid)?.social.mails.map(({ content }) => /¥[\d.]+/.exec(content)?.[0]);

test.each([
  ['a fund', '170012'],
  ['the trial card', '170001'],
  ['the card that removes video ads', '170005'],
  ['a track of a pass', '170007'],
])('delivers %s once and refunds the second payment if it was paid twice', async (_what, pid) => {
  const player = await new TestPlayer(server.address).join();
  for (const id of await order(player, pid, 2)) server.controls.pay(player.uid, id);
  const { orders, payTag } = server.accounts.find(player.uid) ?? expect.fail('no account');
  expect(statesOf(player)).toEqual(['paid', 'returned']);
  expect(payTag.rechargeAmount).toBe(orders[0]?.amount);
  expect(refundsOf(player)).toEqual([`¥${payTag.rechargeAmount / 100}`]);
});

test('refuses the save of a tablet that does not contain a fund from the phone', async () => {
  const player = await new TestPlayer(server.address).join();
  const [orderId = ''] = await order(player, '170012', 1);
  server.controls.pay(player.uid, orderId);
  const upload = (device: string, version: number, grantVersion = 0) =>
    uploadOf(version, { playerData: { grantVersion } }, { device });
  await player.sendRequest(make(NcIapSearchBillOrderSchema, { saveData: upload('tablet', 1) }));
  const { version } = await player.save();
  expect(await player.requestErrorCode(upload('phone', version + 1, version))).toBe(0);
  const finish = make(NcIapFinishBuySchema, { orderId, saveData: upload('phone', version + 2, version) });
  expect(await player.requestErrorCode(finish)).toBe(0);
  expect(await player.requestErrorCode(upload('tablet', version + 50, version))).toBe(
    EnErrorCode.CODE_INVALID_SYNC_STATE,
  );
  expect(await player.requestErrorCode(upload('tablet', version + 50, (await player.save()).version))).toBe(0);
});

test('accepts late payments, unless the player has made a hundred newer orders', async () => {
  const player = await new TestPlayer(server.address).join();
  const ids = await order(player, '180018', 100, POINT_GIFT);
  const wish = make(NcIapBuySchema, { pointType: POINT_GIFT, pid: '180018' });
  const pay = (index: number) => server.controls.pay(player.uid, ids[index] ?? '');
  expect(await player.requestErrorCode(wish)).toBe(EnErrorCode.CODE_NET_BUSY);
  server.controls.forwardClock(2 * 86_400);
  expect(await player.requestErrorCode(wish)).toBe(0);
  expect(() => pay(0)).toThrow('unknown order');
  pay(1);
  expect(statesOf(player)?.filter((state) => state === 'paid')).toHaveLength(1);
});

test('does not take credit for an order that was paid in another way', async () => {
  const player = await new TestPlayer(server.address).join();
  const wish = make(NcIapBuySchema, { pointType: POINT_GIFT, pid: '180018', payType: EnPayType.PAY_TYPE_WX_MIDAS });
  await player.sendRequest(wish);
  const [{ orderId = '' } = {}] = server.accounts.find(player.uid)?.orders ?? [];
  server.controls.pay(player.uid, orderId);
  server.controls.topUp(player.uid, 5000);
  await player.sendRequest(make(NcIapSearchBillOrderSchema, {}));
  expect(server.accounts.find(player.uid)?.credit.fen).toBe(5000);
});

test('uses credit for the goods for which it was bought, not for goods that were opened later', async () => {
  const player = await new TestPlayer(server.address).join();
  const wish = (pid: string, afterPay = false) =>
    make(NcIapBuySchema, { pointType: POINT_GIFT, pid, payType: EnPayType.PAY_TYPE_WX_MIDAS, afterPay });
  await player.sendRequest(wish('180010'));
  await player.sendRequest(wish('180018'));
  server.controls.topUp(player.uid, 1200);
  expect(await player.requestErrorCode(wish('180010', true))).toBe(0);
  expect([statesOf(player), server.accounts.find(player.uid)?.credit.fen]).toEqual([['paid', 'open'], 0]);
});

test('keeps credit that was bought for no known order, and tells the player by mail', async () => {
  const player = await new TestPlayer(server.address).join();
  server.controls.topUp(player.uid, 600);
  await player.sendRequest(make(NcIapSearchBillOrderSchema, {}));
  const account = server.accounts.find(player.uid);
  expect([account?.credit.fen, account?.social.mails.at(-1)?.content]).toEqual([600, expect.stringContaining('¥6')]);
});

test('pays one order with a receipt that names none, once and for one player', async () => {
  const [owner, thief] = [await new TestPlayer(server.address).join(), await new TestPlayer(server.address).join()];
  for (const player of [owner, thief]) await order(player, '180018', 2, POINT_GIFT);
  const tell = (player: TestPlayer, word: string) =>
    player.requestErrorCode(
      make(NcIosIapVerifySchema, { productId: '666006', receiptData: `${PLAY_RECEIPT} ${word}` }),
    );
  const { CODE_SUCCESS, CODE_IAP_INVALID_INFO } = EnErrorCode;
  expect([await tell(owner, 'a'), await tell(owner, 'a'), await tell(thief, 'a')]).toEqual([
    CODE_SUCCESS,
    CODE_SUCCESS,
    CODE_IAP_INVALID_INFO,
  ]);
  expect([statesOf(owner), statesOf(thief)]).toEqual([
    ['open', 'paid'],
    ['open', 'open'],
  ]);
  for (const word of ['b', 'c']) await tell(owner, word);
  expect([statesOf(owner), refundsOf(owner)]).toEqual([['paid', 'paid'], ['¥6']]);
});

test('refunds a late receipt, once, if its order was removed', async () => {
  const [owner, thief] = [await new TestPlayer(server.address).join(), await new TestPlayer(server.address).join()];
  const [forgotten = ''] = await order(owner, '180018', 100, POINT_GIFT);
  server.controls.forwardClock(2 * 86_400);
  await order(owner, '180018', 1, POINT_GIFT);
  const told = (productId: string, orderId = forgotten) =>
    make(NcHuaWeiIapVerifySchema, {
      inAppDataSignature: PLAY_RECEIPT,
      inAppPurchaseData: JSON.stringify({ productId, developerPayload: orderId }),
    });
  expect(await thief.requestErrorCode(told('180018'))).toBe(EnErrorCode.CODE_IAP_ORDER_NOT_FOUND);
  for (let time = 0; time < 2; time++) expect(await owner.requestErrorCode(told('180018'))).toBe(0);
  expect([refundsOf(owner), new Set(statesOf(owner))]).toEqual([['¥6'], new Set(['open'])]);

  // A payment for a cheap product that names the order of an expensive one is refunded.
  const [dear] = await order(owner, '170016', 1);
  expect(await owner.requestErrorCode(told('180018', dear))).toBe(0);
  expect([refundsOf(owner), statesOf(owner)?.at(-1)]).toEqual([['¥6', '¥6'], 'open']);
});

test('pays the order that the game names for an App Store receipt, if this player has made it', async () => {
  const [owner, other] = [await new TestPlayer(server.address).join(), await new TestPlayer(server.address).join()];
  const [first = ''] = await order(owner, '180018', 2, POINT_GIFT);
  await order(other, '180018', 1, POINT_GIFT);
  const receipt = make(NcIosIapVerifySchema, { productId: '666006', receiptData: `${PLAY_RECEIPT} 1`, orderId: first });
  expect(await other.requestErrorCode(receipt)).toBe(EnErrorCode.CODE_IAP_ORDER_NOT_FOUND);
  expect(await owner.requestErrorCode(receipt)).toBe(0);
  expect([statesOf(owner), statesOf(other)]).toEqual([['paid', 'open'], ['open']]);
});
