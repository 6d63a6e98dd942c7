/*
 * Tests the card features against a real server: opening boxes, claiming rewards, settling a
 * season, wishing and buying. The tests share one server, and before each of them the prepared
 * random numbers are cleared and one running event for the current season is set. Most requests
 * carry an upload, so a test can set up the album it needs in the very request that it checks.
 * Results are read from the group's text: the digits before the bar are the states and the numbers
 * after it the counts, both in card order.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest';
import { EnErrorCode } from '#schema/apiMsg';
import { type Loose, make } from '#schema/codec';
import {
  EnActivityType,
  EnPayPointType,
  EnRewardType,
  NcCardMatchSattleSchema,
  NcCardWishSchema,
  NcIapBuySchema,
  NcIapSearchBillOrderSchema,
  NcOpenCardBoxSchema,
  NcReceiveCardGroupGatherRewardSchema,
  NcReceiveCardUnlockRewardSchema,
  NsCardWishSchema,
  NsIapBuySchema,
  NsOpenCardBoxSchema,
  NsUserDataSchema,
  type UserCardData,
  type UserData,
} from '#schema/pb';
import { GameServer } from '../GameServer';
import { partOf, TestPlayer, uploadOf } from '../testing/TestPlayer';

const folder = mkdtempSync(join(tmpdir(), 'game-server-'));
let rolls: number[] = [];
/**
 * Random draws take the next prepared number, and 0 once the list is empty, so results do not vary
 * between runs.
 */
const server = new GameServer({ dataFolder: folder, playMoney: true, random: () => rolls.shift() ?? 0 });

beforeAll(() => server.start());
afterAll(async () => {
  await server.stop();
  rmSync(folder, { recursive: true });
});

const [RUN, SEASON, PAST] = ['2801', 's0002', 's0001'];
const [MAIN_BOX, SEASON_BOX] = ['1350001', '1350004'];
/** Id of a group with the cards 1322101 to 1322109. The first five have one star. */
const GROUP = '1310201';
const [CARD, OTHER] = ['1322101', '1322102'];
const [POWER, DIAMOND] = [1, 2];

beforeEach(() => {
  rolls = [];
  const now = server.world.clock.now();
  // The event began 100 seconds ago and ends in a day, so the season is running during the test.
  const [startTime, endTime] = [now - 100, now + 86_400];
  const windows = { startTime, endTime, startShowTime: startTime, endShowTime: endTime };
  const names = { activityName: '', activityDesc: '', activityParam: SEASON };
  server.world.events = [{ activityId: RUN, type: EnActivityType.ACTIVITY_TYPE_MATCH_CARD, ...windows, ...names }];
});

/**
 * The cell at x 3, y 2 is `itemIndex` 17 in the requests and holds the season box; x 4, y 2 is 18
 * and holds the main box.
 */
const boxes = [
  { x: 3, y: 2, item: { id: '10248' } },
  { x: 4, y: 2, item: { id: '10245' } },
];
/**
 * `more` replaces whole parts: a test that passes `boardData` loses both boxes.
 */
const player18 = (more: Loose<UserData> = {}): Loose<UserData> => ({
  playerData: { level: 18 },
  boardData: { grids: boxes },
  ...more,
});
/**
 * `more` is spread last, so `matchDatas` in it replaces the album built from the other arguments.
 */
const album = (data: string, more: Loose<UserCardData> = {}, matchId = SEASON, groupId = GROUP): Loose<UserData> =>
  player18({ cardData: { matchDatas: [{ matchId, hadJoin: true, cardGroupDatas: [{ groupId, data }] }], ...more } });

const join18 = () => new TestPlayer(server.address).join();
const open = (saveData: object, more: object = {}) =>
  make(NcOpenCardBoxSchema, { boxId: SEASON_BOX, boardType: 1, itemIndex: 17, saveData, ...more });
/**
 * Reads only the first group of the album, so the card to check must belong to that group.
 */
const textOf = (data: UserData | undefined, matchId = SEASON) =>
  data?.cardData?.matchDatas.find((each) => each.matchId === matchId)?.cardGroupDatas[0]?.data;
const amountOf = (data: UserData | undefined, type: number) =>
  data?.resourceData?.resMap.find((each) => each.type === type)?.value ?? 0;

test('opens a box: gives a card and points for the pass, and removes the box', async () => {
  const player = await join18();
  const reply = await player.sendRequest(open(uploadOf(1, player18())));
  expect(partOf(reply, NsOpenCardBoxSchema).cardId).toBe(CARD);
  const { data } = partOf(reply, NsUserDataSchema);
  expect(textOf(data)).toBe('100000000|1,0,0,0,0,0,0,0,0');
  expect(data?.passCardData?.passCardDatas).toMatchObject([{ activityId: RUN, exp: 10 }]);
  // The cell stays in the list and only loses its item.
  expect((await player.save()).data?.boardData?.grids.map(({ item }) => item?.id)).toEqual([undefined, '10245']);
  expect(await player.requestErrorCode(open(uploadOf(3, {})))).toBe(EnErrorCode.CODE_INVALID_PARAM);
});

test('draws cards of the main album only from groups that the player has reached', async () => {
  const player = await join18();
  const seen = new Set<string>();
  for (let i = 0; i < 40; i++) {
    // Spreads the draws evenly. The first number runs from 0 to 39/40, and as 7 and 40 have no
    // common factor, the second also takes each of these 40 values once.
    rolls = [i / 40, ((i * 7) % 40) / 40, 0];
    // Each upload puts the box back on the board. The scene id is the room from which `Albums`
    // works out the open groups.
    const upload = uploadOf(2 * i + 1, player18({ sceneData: { id: '1060002' } }));
    const reply = await player.sendRequest(open(upload, { boxId: MAIN_BOX, itemIndex: 18 }));
    const { mainDatas } = partOf(reply, NsUserDataSchema).data?.cardData ?? expect.fail();
    // `write` creates entries for the other groups of the album too, so only an entry with text
    // shows that a card was drawn.
    for (const { groupId = '', data } of mainDatas.flatMap(({ cardGroupDatas }) => cardGroupDatas))
      if (data) seen.add(groupId);
  }
  expect([...seen].sort()).toEqual(['1310001', '1310002']);
});

// Each case changes one detail of a request that would otherwise open the box.
test.each<[string, object, Loose<UserData>]>([
  ['if the player has a too low level', {}, { playerData: { level: 17 } }],
  ['that is in another cell', { itemIndex: 16 }, {}],
  ['of another season', { boxId: '1350002' }, {}],
  ['of another type', { boxId: MAIN_BOX }, {}],
  ['that is frozen', {}, { boardData: { grids: [{ x: 3, y: 2, item: { id: '10248', state: 2 } }] } }],
])('refuses to open a box %s', async (_name, more, save) => {
  const player = await join18();
  const code = await player.requestErrorCode(open(uploadOf(1, player18(save)), more));
  expect(code).toBe(EnErrorCode.CODE_INVALID_PARAM);
});

test('grants energy for a new card and the reward of a complete group once', async () => {
  const player = await join18();
  const energy = (saveData: object) => make(NcReceiveCardUnlockRewardSchema, { cardId: CARD, saveData });
  const group = (saveData: object) => make(NcReceiveCardGroupGatherRewardSchema, { groupId: GROUP, saveData });
  const paid = partOf(
    await player.sendRequest(energy(uploadOf(1, album('111111111|1,1,1,1,1,1,1,1,1')))),
    NsUserDataSchema,
  );
  // Claiming turns the state of the first card from 1 to 2 and leaves the counts alone.
  expect([amountOf(paid.data, POWER), textOf(paid.data)]).toEqual([2, '211111111|1,1,1,1,1,1,1,1,1']);
  // A refused request does not use up its upload number, so 3 is sent again below. After a success
  // the number grows by two.
  expect(await player.requestErrorCode(energy(uploadOf(3, {})))).toBe(EnErrorCode.CODE_GOT_REWARD);
  const full = partOf(await player.sendRequest(group(uploadOf(3, {}))), NsUserDataSchema);
  // The group gives 40 on top of the 2 for the card.
  expect([amountOf(full.data, POWER), textOf(full.data)]).toEqual([42, '211111111|1,1,1,1,1,1,1,1,1']);
  expect(await player.requestErrorCode(group(uploadOf(5, {})))).toBe(EnErrorCode.CODE_GOT_REWARD);
  // The first card is locked here. Although the reward has been granted before, the answer is now
  // an invalid parameter, so completeness is checked before earlier grants.
  const lacking = album('011111111|0,1,1,1,1,1,1,1,1');
  expect(await player.requestErrorCode(group(uploadOf(5, lacking)))).toBe(EnErrorCode.CODE_INVALID_PARAM);
});

test('grants diamonds for the album of a season once in each run, and only after its end', async () => {
  let player = await join18();
  const settle = (matchId: string, saveData: object) =>
    make(NcCardMatchSattleSchema, { matchIds: [matchId, matchId], saveData });
  const past = album('200000000|4,0,0,0,0,0,0,0,0', {}, PAST, '1310101');
  expect(await player.requestErrorCode(settle(SEASON, uploadOf(1, album('1|4'))))).toBe(EnErrorCode.CODE_INVALID_PARAM);
  const { data } = partOf(await player.sendRequest(settle(PAST, uploadOf(1, past))), NsUserDataSchema);
  // The request names the album twice but is paid once: the second run below also adds 4, from 4
  // to 8.
  expect([amountOf(data, DIAMOND), data?.cardData?.matchDatas[0]?.isSettle]).toEqual([4, undefined]);
  expect(await player.requestErrorCode(settle(PAST, uploadOf(3, {})))).toBe(EnErrorCode.CODE_GOT_REWARD);

  const current = server.world.events;
  // The player logs in while the past season is running, which lets its old claim go, as in
  // `withoutOldClaims`. The events are restored before the next settlement, because a running
  // season cannot be settled.
  server.world.events = current.map((event) => ({ ...event, activityParam: PAST }));
  const { uid, token } = player;
  await server.controls.endSession(uid);
  player = await Object.assign(new TestPlayer(server.address), { uid, token }).join();
  server.world.events = current;
  const second = await player.sendRequest(settle(PAST, uploadOf(5, past)));
  expect(amountOf(partOf(second, NsUserDataSchema).data, DIAMOND)).toBe(8);
});

test('takes three spare cards for a wish, and raises the luck until a wish comes true', async () => {
  const player = await join18();
  const spare = [SEASON, GROUP, CARD];
  const wish = (saveData: object, target = OTHER) =>
    make(NcCardWishSchema, { card1: spare, card2: spare, card3: spare, targetCard: [SEASON, GROUP, target], saveData });
  const have = (count: number, luckNum: number) => album(`100000000|${count},0,0,0,0,0,0,0,0`, { luckNum });

  // The same roll of 0.99 misses with a luck of 10 and succeeds below with 100, so the luck
  // decides. The miss raises the luck to 17.
  rolls = [0.99, 0, 0];
  const missed = await player.sendRequest(wish(uploadOf(1, have(5, 10))));
  expect(partOf(missed, NsCardWishSchema).card).not.toEqual([SEASON, GROUP, OTHER]);
  expect(partOf(missed, NsUserDataSchema).data?.cardData?.luckNum).toBe(17);

  rolls = [0.99, 0, 0];
  const granted = await player.sendRequest(wish(uploadOf(3, have(4, 100))));
  expect(partOf(granted, NsCardWishSchema).card).toEqual([SEASON, GROUP, OTHER]);
  const { data } = partOf(granted, NsUserDataSchema);
  // Three of the four copies are spent, so one is left; the target gets its first copy, and the
  // luck falls back to 0.
  expect([data?.cardData?.luckNum, textOf(data)]).toEqual([0, '110000000|1,1,0,0,0,0,0,0,0']);

  // Three copies are too few, because the player must keep one of them.
  const tooFew = wish(uploadOf(5, have(3, 0)));
  expect(await player.requestErrorCode(tooFew)).toBe(EnErrorCode.CODE_INVALID_PARAM);
  const cardGroupDatas = [{ groupId: GROUP, data: '100000000|5,0,0,0,0,0,0,0,0' }];
  // Five copies would be enough, but the album is already settled.
  const paid = album('', { matchDatas: [{ matchId: SEASON, hadJoin: true, isSettle: true, cardGroupDatas }] });
  expect(await player.requestErrorCode(wish(uploadOf(5, paid)))).toBe(EnErrorCode.CODE_INVALID_PARAM);
  const owned = wish(uploadOf(5, have(5, 0)), CARD);
  expect(await player.requestErrorCode(owned)).toBe(EnErrorCode.CODE_INVALID_PARAM);
});

test('sells missing cards of the season on the market and delivers them with the order', async () => {
  const player = await join18();
  const order = (ids: readonly string[]) => {
    const rewards = ids.map((itemId) => ({ type: EnRewardType.REWARD_TYPE_CARD, itemId, amount: 1 }));
    return make(NcIapBuySchema, { pointType: EnPayPointType.MARKET_CARD, pid: '180025', rewards });
  };
  await player.sendRequest(uploadOf(1, album('100000000|1,0,0,0,0,0,0,0,0')));
  for (const id of [CARD, '1321101', '1300101']) {
    expect(await player.requestErrorCode(order([id])), id).toBe(EnErrorCode.CODE_IAP_INVALID_INFO);
  }
  const { orderId } = partOf(await player.sendRequest(order([OTHER])), NsIapBuySchema);
  // The payment must come before the search for orders, whose reply brings the card.
  server.controls.pay(player.uid, orderId);
  const { data } = partOf(await player.sendRequest(make(NcIapSearchBillOrderSchema, {})), NsUserDataSchema);
  expect(textOf(data)).toBe('110000000|1,1,0,0,0,0,0,0,0');
});
