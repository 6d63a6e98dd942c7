/*
 * Plays the tasks and wishes of the balloon race against a test server whose clock the tests move
 * by hand. Progress reaches the server through uploaded saves: `saved` sets the race, score and
 * meteor pieces, and other saves describe a wish. The tests then commit tasks or buy packs and
 * compare error codes, where 0 means success.
 */
import { expect, test } from 'vitest';
import { SkyTaskType } from '#config/skyTaskAt';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { EnErrorCode as Code } from '#schema/apiMsg';
import { make } from '#schema/codec';
import {
  EnActivityType,
  EnPayPointType,
  EnRewardType,
  NcCommitTaskSkySchema,
  NcGetReceivedTasksSkySchema,
  NcIapBuySchema,
  NcJoinFiveGroupRankSchema,
  NsCommitTaskSkySchema,
  NsGetReceivedTasksSkySchema,
  type RewardItem,
} from '#schema/pb';
import { GameTables } from '../GameTables';
import { BEGIN, eventRun } from '../testing/eventRun';
import { startTimedServer } from '../testing/startTimedServer';
import { partOf, type TestPlayer } from '../testing/TestPlayer';

const RACE = '4601';
const event = eventRun(RACE, 46, 2);
const game = startTimedServer(BEGIN + 3600, ({ controls }) => controls.setEvents([event]));

/**
 * `pieces` is written even if it is left out, so such a save reports 0 meteor pieces.
 */
const saved = (biStage: number, currentScore: number, pieces = 0) =>
  game.save({
    resourceData: { resMap: [{ type: ResourceType.MeteorPiece, value: pieces }] },
    activityData: { skyData: { activityId: RACE, biStage, currentScore } },
  });
const task = (taskType: SkyTaskType, taskId: number) =>
  make(NcCommitTaskSkySchema, { activityId: RACE, taskId, taskType });
const notes = async (player: TestPlayer) =>
  partOf(await player.sendRequest(make(NcGetReceivedTasksSkySchema, { activityId: RACE })), NsGetReceivedTasksSkySchema)
    .taskCount;

test('grants the tasks of finished races once', async () => {
  const player = await game.createPlayer();
  await player.requestErrorCode(make(NcJoinFiveGroupRankSchema, { activityId: RACE, level: 1 }));
  game.now += 20;
  // The race has no place yet, so no finished race counts towards the task.
  expect(await player.requestErrorCode(task(SkyTaskType.COUNT, 1))).toBe(Code.CODE_INVALID_REWARD);
  // This score finishes race 1, which makes the same task claimable.
  await player.requestErrorCode(saved(1, 55));
  const { change } = partOf(await player.sendRequest(task(SkyTaskType.COUNT, 1)), NsCommitTaskSkySchema);
  expect(change?.changes).toMatchObject([{ itemId: String(ResourceType.MeteorPiece), changeAmount: 10 }]);
  // The race still counts as finished, so the code shows that the earlier claim is checked before
  // the progress.
  expect(await player.requestErrorCode(task(SkyTaskType.COUNT, 1))).toBe(Code.CODE_GOT_REWARD);
  expect(await player.requestErrorCode(task(SkyTaskType.COUNT, 2))).toBe(Code.CODE_INVALID_REWARD);
  expect(await player.requestErrorCode(task(SkyTaskType.RANK, 99))).toBe(Code.CODE_INVALID_PARAM);
  // Wishes are missing because nothing was counted or claimed. The five ones mean first place: it
  // counts for the targets 1 to 5.
  expect(await notes(player)).toMatchObject([{ countList: [1], taskIds: [1] }, { countList: [1, 1, 1, 1, 1] }]);
});

test('takes the meteor pieces of a wish, and refuses a second open wish', async () => {
  const player = await game.createPlayer();
  await player.requestErrorCode(make(NcJoinFiveGroupRankSchema, { activityId: RACE, level: 1 }));
  // The wish costs 30 pieces, so 29 is the largest number that must be refused.
  await player.requestErrorCode(saved(1, 0, 29));
  expect(await player.requestErrorCode(task(SkyTaskType.WISH, 1))).toBe(Code.CODE_INVALID_REWARD);
  await player.requestErrorCode(saved(1, 0, 70));
  const { change } = partOf(await player.sendRequest(task(SkyTaskType.WISH, 1)), NsCommitTaskSkySchema);
  // `amount` is the new balance, 70 - 30 = 40, and `changeAmount` the difference.
  expect(change?.changes).toMatchObject([{ amount: 40, changeAmount: -30 }]);
  // The wish counts as open because the save names it. Paying alone does not block a second one.
  await player.requestErrorCode(game.save({ activityData: { skyData: { activityId: RACE, wishPropId: '1246022' } } }));
  expect(await player.requestErrorCode(task(SkyTaskType.WISH, 2))).toBe(Code.CODE_INVALID_PARAM);
});

test('sells only an opened wish, complete and without its free reward', async () => {
  const player = await game.createPlayer();
  const all = new GameTables().bundle('1246022') ?? [];
  // The first reward of the bundle is the free one. The purchase may contain only the others.
  const [free, others] = [all.slice(0, 1), all.slice(1)];
  const keep = (rewards: readonly RewardItem[]) =>
    make(NcIapBuySchema, { pointType: EnPayPointType.WISH_GIFT, pid: '180096', rewards });
  const wished = (rewards: readonly RewardItem[]) =>
    game.save({ activityData: { skyData: { activityId: RACE, wishPropId: '1246022', rewards } } });
  await player.requestErrorCode(wished([]));
  // The save lists no free reward yet, so the wish is not opened and cannot be bought.
  expect(await player.requestErrorCode(keep(others))).toBe(Code.CODE_IAP_INVALID_INFO);
  await player.requestErrorCode(wished(free));
  expect(await player.requestErrorCode(keep(all))).toBe(Code.CODE_IAP_INVALID_INFO);
  // No card season is active, so the wish is sold only without its card.
  expect(await player.requestErrorCode(keep(others))).toBe(Code.CODE_IAP_INVALID_INFO);
  expect(await player.requestErrorCode(keep(others.slice(0, 1)))).toBe(0);
});

test('sells the card of a wish only from the current season and with the right number of stars', async () => {
  const [season, rows] = ['s0001', new GameTables()];
  // Copies the race event, so the card season is active during the same period.
  const cards = { ...event, activityId: '2701', type: EnActivityType.ACTIVITY_TYPE_MATCH_CARD, activityParam: season };
  game.server.controls.setEvents([event, cards]);
  const player = await game.createPlayer();
  const [free, diamonds, wanted] = rows.bundle('1246022') ?? [];
  // Cards refer to a group and not to a season, so the groups of the season are collected first.
  const groups = new Set(rows.rows('seasonCardGroups').flatMap((each) => (each.matchId === season ? each.id : [])));
  const cardOf = (stars: number) =>
    rows.rows('seasoncards').find(({ level, groupId }) => level === stars && groups.has(groupId))?.id ?? expect.fail();
  const keep = (stars: number) => {
    const rewards = [diamonds, { type: EnRewardType.REWARD_TYPE_CARD, itemId: cardOf(stars), amount: 1 }];
    return make(NcIapBuySchema, {
      pointType: EnPayPointType.WISH_GIFT,
      pid: '180096',
      rewards: rewards as RewardItem[],
    });
  };
  await player.requestErrorCode(
    game.save({ activityData: { skyData: { activityId: RACE, wishPropId: '1246022', rewards: free ? [free] : [] } } }),
  );
  // In the bundle, the item ID of the card entry is a number of stars, not the ID of a card.
  const stars = Number(wanted?.itemId);
  // The requests run in this order, so the refused purchase comes first and the wish is still
  // unsold for the second.
  expect([await player.requestErrorCode(keep(stars + 1)), await player.requestErrorCode(keep(stars))]).toEqual([
    Code.CODE_IAP_INVALID_INFO,
    0,
  ]);
});

test('sells meteor pieces until the event disappears', async () => {
  const player = await game.createPlayer();
  const pack = () =>
    player.requestErrorCode(make(NcIapBuySchema, { pointType: EnPayPointType.POINT_GIFT, pid: '180097' }));
  // The event is over but still shown, and the pack can be bought until `endShowTime`.
  game.now = event.endTime + 60;
  expect(await pack()).toBe(0);
  game.now = event.endShowTime + 60;
  expect(await pack()).toBe(Code.CODE_IAP_INVALID_INFO);
});
