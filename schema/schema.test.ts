/*
 * Checks that message ids lead to the right schemas and responses, and that the codec keeps,
 * converts and refuses values as the schema demands. The id tests go through the lookup functions
 * of messages.ts, the others send small messages through make, encode, decode and verify. No
 * server is needed, and the tests share no state.
 */
import { expect, test } from 'vitest';
import { decode, encode, make, verify } from './codec';
import { messageClassFrom, replyIdOf } from './messages';
import * as pb from './pb';

test('finds the message and the response of an id', () => {
  // Each row has an id, its message and the name of its response id. MID_NC_VISITOR_LOGIN is in
  // the enum but has no message, while 99999 is not even in the enum.
  const cases: [pb.EnMid, string | undefined, string | undefined][] = [
    [pb.EnMid.MID_NC_IAP_BUY, 'NcIapBuy', 'MID_NS_IAP_BUY'],
    [pb.EnMid.MID_NC_M_Q_A_SDK_AUTH_LOGIN, 'NcMQASdkAuthLogin', undefined],
    [pb.EnMid.MID_NC_N_B_SDK_AUTH_LOGIN, 'NcNBSdkAuthLogin', undefined],
    [pb.EnMid.MID_NC_VISITOR_LOGIN, undefined, undefined],
    [99999 as pb.EnMid, undefined, undefined],
  ];
  for (const [id, message, reply] of cases) {
    expect(messageClassFrom(id)?.typeName).toBe(message);
    const replyId = replyIdOf(id);
    expect(replyId && pb.EnMid[replyId]).toBe(reply);
  }
});

test('has a response for each request that contains a save, because the game treats a missing one as a refusal', () => {
  const ids = Object.values(pb.EnMid).filter((id) => typeof id === 'number');
  const granted = ids.filter((id) => messageClassFrom(id)?.field.saveData);
  // Without a response id the lookup uses MID_UNKNOWN, which has no message, so the request counts
  // as unanswered.
  const unanswered = granted.filter((id) => !messageClassFrom(replyIdOf(id) ?? pb.EnMid.MID_UNKNOWN));
  // With an empty list, the next check would pass without testing anything.
  expect(granted.length).toBeGreaterThan(10);
  expect(unanswered.map((id) => pb.EnMid[id])).toEqual([]);
});

test('stores 0, but no missing value', () => {
  const resources = make(pb.UserResourceDataSchema, { resMap: [{ type: 1, value: 0 }], buyPowerCount: 0 });
  const read = decode(pb.UserResourceDataSchema, encode(pb.UserResourceDataSchema, resources));
  expect(read.resMap[0]?.value).toBe(0);
  expect(read.buyPowerCount).toBe(0);
  expect(read.onlineDay).toBeUndefined();
});

test('keeps unknown fields', () => {
  const known = encode(pb.UserSignInDataSchema, make(pb.UserSignInDataSchema, { activityId: 'a' }));
  const kept = encode(pb.HotSaleDataSchema, decode(pb.HotSaleDataSchema, known));
  expect(kept).toEqual(known);
});

test('converts values to the types of the schema, and names the field if it cannot', () => {
  const item = make(pb.RewardItemSchema, { itemId: 10001, amount: '3' });
  expect(item).toMatchObject({ itemId: '10001', amount: 3 });
  expect(verify(pb.RewardItemSchema, item)).toBeUndefined();
  // A plain assignment bypasses the conversion in `make`, so `verify` must find the fraction.
  item.amount = 0.5;
  expect(verify(pb.RewardItemSchema, item)).toContain('amount');
  expect(() => make(pb.RewardItemSchema, { amount: 'many' })).toThrow('RewardItem.amount');
  const part = make(pb.UserPlayerDataSchema, { level: 3 });
  // A part that is already a message is used as it is, not copied.
  expect(make(pb.UserDataSchema, { playerData: part }).playerData).toBe(part);
});
