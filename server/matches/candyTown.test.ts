/*
 * Tests the candy town event through a test server with a controlled clock: the search for a
 * match, big gifts, prizes, restored accounts and mail. Small helpers build saves and requests,
 * and the tests check the error codes and contents of the replies. All tests share one server and
 * its clock, so each creates its own players. The last test moves the clock past the end of the
 * event and removes the event, so tests that need a running event must come before it.
 */
import { expect, test } from 'vitest';
import { EnErrorCode as Code } from '#schema/apiMsg';
import { make } from '#schema/codec';
import {
  EnActivityMatchType,
  EnMid,
  NcGetActivityRankSchema,
  NcJoinCandyAdventureSchema,
  NcOccupyCandyAdventureRoomSchema,
  NcReceiveCandyAdventureRewardSchema,
  NcSearchCandyAdventureDataSchema,
  NcSearchCandyAdventureSchema,
  NsEmailListSchema,
  NsGetActivityRankSchema,
  NsOccupyCandyAdventureRoomSchema,
  NsReceiveCandyAdventureRewardSchema,
  NsSearchCandyAdventureDataSchema,
  NsSearchCandyAdventureSchema,
} from '#schema/pb';
import { GameTables } from '../GameTables';
import { BEGIN, DAY, eventRun } from '../testing/eventRun';
import { sortPlayers } from '../testing/sortPlayers';
import { startTimedServer } from '../testing/startTimedServer';
import { partOf, type TestPlayer } from '../testing/TestPlayer';

const TOWN = '4201';
const activityId = TOWN;
const event = eventRun(TOWN, 42, 3);
const game = startTimedServer(BEGIN + 3600, ({ controls }) => controls.setEvents([event]));

/**
 * A save in which the player has reached building `currentBuild` and holds `candyNum` candies. The
 * tests raise `rewardCnt` by one after a claimed prize, together with `currentBuild` 0, to begin
 * the next town.
 */
const drove = (currentBuild: number, candyNum: number, rewardCnt = 0) =>
  game.save({ activityData: { candyMatchData: { activityId, currentBuild, candyNum, rewardCnt } } });
const join = (player: TestPlayer) => player.requestErrorCode(make(NcJoinCandyAdventureSchema, { activityId }));
const search = async (player: TestPlayer) =>
  partOf(await player.sendRequest(make(NcSearchCandyAdventureSchema, { activityId })), NsSearchCandyAdventureSchema);
/**
 * Sorted by building number, so that index 0 is building 1.
 */
const town = async (player: TestPlayer) =>
  partOf(
    await player.sendRequest(make(NcSearchCandyAdventureDataSchema, { activityId })),
    NsSearchCandyAdventureDataSchema,
  ).roomList.toSorted((a, b) => a.roomId - b.roomId);
const players = async (player: TestPlayer) =>
  sortPlayers(
    partOf(await player.sendRequest(make(NcGetActivityRankSchema, { activityId })), NsGetActivityRankSchema).rankList,
  );
/**
 * By default, the save places the player at the requested building with 100 candies, so that
 * neither position nor price stands in the way.
 */
const exchange = (roomId: number, saveData = drove(roomId, 100)) =>
  make(NcOccupyCandyAdventureRoomSchema, { activityId, roomId, saveData });
/**
 * The requested rank is 1 whatever the real place is, because the server decides the place.
 * Without `saveData`, the claim rests on what the server already has.
 */
const claim = (saveData?: ReturnType<typeof drove>) =>
  make(NcReceiveCandyAdventureRewardSchema, { activityId, rank: 1, ...(saveData && { saveData }) });
/**
 * Joins and then waits until the match is open. Players who enter one after the other land in
 * different matches, because the first match is already open when the second player joins.
 */
const enter = async (player: TestPlayer) => {
  expect(await join(player)).toBe(0);
  game.now += 10;
};
const { ACTIVITY_MATCH_TYPE_NONE: NONE, ACTIVITY_MATCH_TYPE_MATCH: MATCH } = EnActivityMatchType;
const SUCCESS = EnActivityMatchType.ACTIVITY_MATCH_TYPE_SUCCESS;

test('finds three opponents and seven buildings, which stay the same during the match', async () => {
  const player = await game.createPlayer();
  expect(await search(player)).toMatchObject({ state: NONE });
  expect(await player.requestErrorCode(make(NcSearchCandyAdventureDataSchema, { activityId }))).toBe(
    Code.CODE_ACTIVITY_NOT_JOIN,
  );
  // The requests run one after the other: the second join is refused because the search is still
  // going on.
  expect([await join(player), await join(player), (await search(player)).state]).toEqual([
    0,
    Code.CODE_ACTIVITY_MATCH,
    MATCH,
  ]);
  expect(await player.requestErrorCode(claim(drove(0, 40)))).toBe(Code.CODE_ACTIVITY_MATCH);
  game.now += 10;
  expect((await search(player)).state).toBe(SUCCESS);
  const [buildings, others] = [await town(player), await players(player)];
  expect(buildings.map(({ roomId }) => roomId)).toEqual([1, 2, 3, 4, 5, 6, 7]);
  expect(others).toHaveLength(4);
  await game.server.restart();
  game.server.controls.setEvents([event]);
  // The list from before the restart is the measure, so the buildings must come out the same for
  // the same match.
  expect(await town(await game.logInAgain(player))).toEqual(buildings);
});

test('sells a big gift to the first player who reaches it', async () => {
  const [one, two] = [await game.createPlayer(), await game.createPlayer()];
  // Both join before the clock moves, so that they meet in the same match. With `enter`, the
  // second player would come 10 seconds too late.
  expect([await join(one), await join(two)]).toEqual([0, 0]);
  game.now += 10;
  const price = (await town(one))[0]?.occupyCost ?? 0;
  // The save is still at building 1, so building 2 is out of reach even with enough candies.
  expect(await one.requestErrorCode(exchange(2, drove(1, 100)))).toBe(Code.CODE_INVALID_PARAM);
  expect(await one.requestErrorCode(exchange(1, drove(1, price - 1)))).toBe(Code.CODE_RESOURCE_NOT_ENOUGH);
  const { change } = partOf(await one.sendRequest(exchange(1)), NsOccupyCandyAdventureRoomSchema);
  expect(change?.changes).toMatchObject([{ amount: 100 - price, changeAmount: -price }]);
  expect((await town(two))[0]?.occupyUser).toBe(one.uid);
  expect(await two.requestErrorCode(exchange(1))).toBe(Code.CODE_CANDY_ADVENTURE_IS_OCCUPY);
});

test("grants the prize and the player's gifts once at the seventh building, then starts the next match", async () => {
  const player = await game.createPlayer();
  await enter(player);
  // Invented opponents may already hold some gifts, so the test takes the first building without
  // an owner.
  const free = (await town(player)).find(({ occupyUser }) => !occupyUser) ?? expect.fail();
  expect(await player.requestErrorCode(exchange(free.roomId))).toBe(0);
  expect(await player.requestErrorCode(claim(drove(6, 5)))).toBe(Code.CODE_INVALID_REWARD);
  const reply = partOf(await player.sendRequest(claim(drove(7, 5))), NsReceiveCandyAdventureRewardSchema);
  const place = (await players(player)).findIndex(({ userId }) => userId === player.uid) + 1;
  // The prize bundle depends on the place: third place gives `1242043`. The gift bought above is
  // due as well.
  const due = [`124204${place}`, free.bigReward].flatMap((id) => new GameTables().bundle(id) ?? []);
  // Compares only the sums, so the order and grouping of the changes do not matter.
  expect(reply.change?.changes.reduce((sum, { changeAmount }) => sum + changeAmount, 0)).toBe(
    due.reduce((sum, { amount }) => sum + amount, 0),
  );
  expect(await player.requestErrorCode(claim(drove(7, 5)))).toBe(Code.CODE_GOT_REWARD);
  expect(await search(player)).toMatchObject({ state: NONE });
  await player.requestErrorCode(drove(0, 5, 1));
  await enter(player);
  // The points of the first town must not carry over into the second.
  expect((await players(player)).find(({ userId }) => userId === player.uid)?.value).toBe(0);
});

// The last column is the expected answer to the first claim after the account is restored.
test.each([
  ['second', 'first prize', 0],
  ['third', 'first prize', 0],
  ['second', 'second town', Code.CODE_GOT_REWARD],
])(
  'lets a player who has finished the %s town continue if the account is restored from before the %s',
  async (town, copied, code) => {
    // In this test, `town` is the word from the table, not the helper that lists the buildings.
    const player = await game.createPlayer();
    const { accounts } = game.server;
    const copies = [];
    // Matches count from 0, so the second town is match 1 and the third is match 2.
    const match = town === 'third' ? 2 : 1;
    for (let finished = 0; finished < match; finished++) {
      await enter(player);
      // Copies alternate: even indexes are from before a claim, odd ones from after it, when the
      // next town is not joined yet.
      copies.push(accounts.find(player.uid) ?? expect.fail());
      expect(await player.requestErrorCode(claim(drove(7, 5, finished)))).toBe(0);
      await player.requestErrorCode(drove(0, 5, finished + 1));
      copies.push(accounts.find(player.uid) ?? expect.fail());
    }
    await enter(player);
    // The account goes back in time, but the next save still tells of the later town. In the copy
    // from before the first prize, that prize is still unclaimed, so one claim succeeds. In the
    // other copy it is already claimed.
    await accounts.keep(copies[copied === 'first prize' ? 0 : 1] ?? expect.fail());
    expect(await player.requestErrorCode(claim(drove(7, 5, match)))).toBe(code);
    expect(await player.requestErrorCode(claim(drove(7, 5, match)))).toBe(Code.CODE_GOT_REWARD);
    // Whatever the claims returned, the player must be able to join a match again.
    expect(await join(player)).toBe(0);
  },
);

test('sends a forgotten prize and the bought gifts by mail, but none for an unfinished match', async () => {
  let gift = '';
  const [finished, unfinished] = [await game.createPlayer(), await game.createPlayer()];
  for (const player of [finished, unfinished]) {
    await enter(player);
    const free = (await town(player)).find(({ occupyUser }) => !occupyUser) ?? expect.fail();
    expect(await player.requestErrorCode(exchange(free.roomId))).toBe(0);
    if (player === finished) gift = free.bigReward;
    // Only the first player reaches the seventh building. The other stops at the building of the
    // bought gift, so that match has no final place.
    await player.requestErrorCode(drove(player === finished ? 7 : free.roomId, 5));
  }
  game.now = event.endTime + 60;
  expect(await finished.requestErrorCode(exchange(1))).toBe(Code.CODE_ACTIVITY_END);
  expect(await unfinished.requestErrorCode(claim())).toBe(Code.CODE_INVALID_REWARD);
  // Mail is due only once the event has disappeared, not when it ends. The event is also taken off
  // the server, so the mail has to work from what the account has stored.
  game.now = event.endShowTime + 5 * DAY;
  game.server.controls.setEvents([]);
  const mails = async (player: TestPlayer) => {
    const { emails } = partOf(
      await (await game.logInAgain(player)).sendRequest(EnMid.MID_NC_EMAIL_LIST),
      NsEmailListSchema,
    );
    // Other mails would disturb the comparison, so only those with this word in the title count.
    return emails
      .filter(({ title }) => title.includes('比赛'))
      .map(({ rewards }) => rewards.map(({ amount }) => amount));
  };
  const amountsIn = (id: string) => game.server.tables.bundle(id)?.map(({ amount }) => amount) ?? [];
  // The place is not fixed, so any of the four prizes is accepted, each followed by the amounts of
  // the gift.
  const prizes = ['1242041', '1242042', '1242043', '1242044'].map((id) => [...amountsIn(id), ...amountsIn(gift)]);
  // Without a mail, `prize` is undefined and the next check fails.
  const [[prize] = [], none] = [await mails(finished), await mails(unfinished)];
  expect(prizes).toContainEqual(prize);
  expect(none).toEqual([]);
});
