/*
 * Checks how rewards are merged for display, granted to the save, overwritten by server amounts,
 * read from bundles and drawn at random. Before each test, a new stage with a `PlayerManager`
 * supplies the save that the helpers read. `unsentPlay` and `resourceSpent` are imported objects
 * that this setup does not replace, so the tests that use them reset or detach them on their own.
 */
import { beforeEach, expect, onTestFinished, test } from 'vitest';
import { PropsModel } from '#config/generated/models';
import { GetType } from '#data/enums/GetType';
import { PlayerManager } from '#data/PlayerManager';
import { resourceSpent } from '#data/saveMoments';
import { unsentPlay } from '#data/sync/unsentPlay';
import { EventName, PropType } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { EventManager } from '#framework/hooks/EventManager';
import { Stage } from '#hosts/headless/Stage';
import { make } from '#schema/codec';
import {
  ChangeItemSchema,
  EnRewardType as Kind,
  NcReceiveActivityRankRewardSchema,
  RewardChangeSchema,
  type RewardItem,
  RewardItemSchema,
} from '#schema/pb';
import { getRandomNumRewardNum } from './bundles';
import { FunctionsUtils } from './FunctionsUtils';

let stage: Stage;

const reward = (type: Kind, amount: number, itemId = ''): RewardItem =>
  make(RewardItemSchema, { type, itemId, amount });
/**
 * Keeps three fields as a tuple, so that comparisons ignore whatever else a protobuf message
 * carries.
 */
const plain = (rewards: readonly RewardItem[]) => rewards.map(({ type, itemId, amount }) => [type, itemId, amount]);
const held = (type: ResourceType) => PlayerManager.instance?.userData.resData.getResourceByType(type);

beforeEach(() => {
  stage = new Stage();
  stage.entry.addManager(PlayerManager);
});

test('shows equal rewards as one, without invisible rewards and amounts of 0, and changes no record', () => {
  const list = [
    reward(Kind.REWARD_TYPE_COIN, 5),
    reward(Kind.REWARD_TYPE_COIN, 7),
    reward(Kind.REWARD_TYPE_MERGE_ITEM, 1, '10001'),
    reward(Kind.REWARD_TYPE_FORTUNATE_CAT, 1),
    reward(Kind.REWARD_TYPE_MERGE_ITEM, -1, '10001'),
  ];
  // The coins give 5 + 7 = 12. The two merge items cancel out, 1 - 1 = 0, and groups without a
  // positive amount are dropped.
  expect(plain(FunctionsUtils.getDisplayRewards(list))).toEqual([[Kind.REWARD_TYPE_COIN, '', 12]]);
  // Merging adds to the first record of a group. This would be 12 if `getDisplayRewards` did not
  // merge copies.
  expect(list[0]?.amount).toBe(5);
});

test('adds granted rewards to the save, and only updates the display for purchased ones', () => {
  const before = held(ResourceType.Diamond) ?? 0;
  // REWARD_TYPE_BLESS has neither a resource nor an entry in `GRANT_BY_KIND`. It must not disturb
  // the reward beside it.
  FunctionsUtils.takePbRewards([reward(Kind.REWARD_TYPE_DIAMOND, 20), reward(Kind.REWARD_TYPE_BLESS, 9)], GetType.Mail);
  expect(held(ResourceType.Diamond)).toBe(before + 20);
  const redrawn: unknown[] = [];
  // The listener is added after the grant, so that only the event of the purchase is counted.
  stage.entry.getManager(EventManager)?.addListener(EventName.UP_RES, (payload) => redrawn.push(payload));
  FunctionsUtils.refreshAfterPay(reward(Kind.REWARD_TYPE_DIAMOND, 50), { getType: GetType.MoneyBuy });
  // The balance stays at 20 above the start, not 70, because purchased diamonds are expected to be
  // in the save already.
  expect([held(ResourceType.Diamond), redrawn.length]).toEqual([before + 20, 1]);
});

test('marks the save as unsent after a granted reward, but not after a purchased one', () => {
  const frame = reward(Kind.REWARD_TYPE_AVATAR_BOX, 1, '1');
  unsentPlay.markSent();
  // The purchase has to come first. The grant below sets the mark, and the check for false would
  // then fail.
  FunctionsUtils.refreshAfterPay(frame, { getType: GetType.MoneyBuy });
  expect(unsentPlay.exists).toBe(false);
  FunctionsUtils.takePbRewards([frame], GetType.PassCard);
  expect(unsentPlay.exists).toBe(true);
});

test('changes nothing when the same amounts of the server are applied a second time', () => {
  const change = make(RewardChangeSchema, {
    version: 57,
    changes: [
      make(ChangeItemSchema, {
        itemType: PropType.RESOURCE,
        itemId: String(ResourceType.Diamond),
        amount: 120,
        changeAmount: 20,
      }),
    ],
  });
  // `amount` is the new balance and `changeAmount` only describes the step. If the step were
  // added, the second pass would end 20 higher. The version also stays at 58, one above that of
  // the response.
  const states = [1, 2].map(() => {
    FunctionsUtils.replaceServerRewardData(change, GetType.None);
    return [held(ResourceType.Diamond), PlayerManager.instance?.userData.version];
  });
  expect(states).toEqual([
    [120, 58],
    [120, 58],
  ]);
});

test.each([
  { title: 'gains', amounts: [110, 130], gains: [10, 20] },
  { title: 'losses', amounts: [90, 60], gains: [-10, -30] },
  { title: 'a gain and a loss', amounts: [150, 80], gains: [50, -70] },
  { title: 'gains that both contain the final amount', amounts: [130, 130], gains: [10, 20] },
])('uses the last amount if the server lists one resource twice: $title', ({ amounts, gains }) => {
  const apply = (version: number, list: readonly number[]) => {
    const [itemType, itemId] = [PropType.RESOURCE, String(ResourceType.Diamond)];
    const changes = list.map((amount, i) => ({ itemType, itemId, amount, changeAmount: gains[i] ?? 0 }));
    FunctionsUtils.replaceServerRewardData(make(RewardChangeSchema, { version, changes }), GetType.None);
  };
  // Sets the balance to 100 before the request, so that each row's gains start from a known
  // amount.
  apply(57, [100]);
  const rawData = make(NcReceiveActivityRankRewardSchema);
  // Signing a request with the save provides the uploaded state, against which later spending is
  // measured.
  PlayerManager.signRequestWithUploadUserData(rawData, { rawData, msgRawData: undefined });
  // The player spends diamonds during the second request.
  PlayerManager.instance?.userResData.minusResource(ResourceType.Diamond, 5);
  apply(99, amounts);
  // In the first row, the player has 95 after uploading 100, so both entries are corrected by -5:
  // 110 becomes 105, then 130 becomes 125. The difference must not be taken from the balance that
  // the first entry has just written, or it would be 105 - 100 = 5 and the result 135.
  expect(held(ResourceType.Diamond)).toBe((amounts.at(-1) ?? 0) - 5);
});

test('reports a resource as spent when the server has reduced it', () => {
  const spent: unknown[] = [];
  resourceSpent.attach('test', (...what) => spent.push(what));
  // Detaches the listener even if the expectation below fails.
  onTestFinished(() => resourceSpent.detach('test'));
  const itemId = String(ResourceType.MeteorPiece);
  const wish = { itemType: PropType.RESOURCE, itemId, amount: 10, changeAmount: -30 };
  FunctionsUtils.replaceData(make(ChangeItemSchema, wish), GetType.SkyWish);
  // The change of -30 is reported as a positive amount. The new balance of 10 plays no part in it.
  expect(spent).toEqual([[ResourceType.MeteorPiece, 30]]);
});

test('reads a bundle up to its first empty slot', () => {
  const row = Object.assign(new PropsModel(), {
    id: 'test',
    itemtype1: PropType.RESOURCE,
    item1: String(ResourceType.Power),
    itemnum1: 30,
    itemtype3: PropType.ITEM,
    item3: '10001',
    itemnum3: 1,
  });
  row.addModelsById(row.id, row);
  // Slot 2 is not filled, so the item in slot 3 is not read.
  expect(plain(FunctionsUtils.convertConfigPropsToPbDatas('test'))).toEqual([[Kind.REWARD_TYPE_POWER, '', 30]]);
  expect(FunctionsUtils.convertConfigPropsToPbDatas('none')).toEqual([]);
});

// The last row has a weight of 0, and its result of 7 can come only from `randrange`.
test.each([
  [['5_5_1'], 0.9, 5],
  [['1_3_1', '10_12_3'], 0.5, 11],
  [['5_5_0'], 0.5, 7],
])('draws a random amount by weight: %j', (randweight, random, amount) => {
  const row = { randweight, randrange: [7] } as unknown as Parameters<typeof getRandomNumRewardNum>[0];
  // A fixed random function makes the draw repeatable.
  expect(getRandomNumRewardNum(row, () => random)).toBe(amount);
});
