/*
 * Checks the event's rules against a simulated run and a mocked match request. Each test changes
 * the save or the next server answer, and then compares sticks, score and rank. Many expectations
 * are array literals, which are evaluated from left to right, so a merge or a hit has to stand
 * before the values that it changes.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { requestMatch } from '#activity/match/requestMatch';
import { type OpenEvent, openEvent } from '#activity/testing/openEvent';
import { ItemHelper } from '#board/items/ItemHelper';
import { PlayerManager } from '#data/PlayerManager';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import { NsHalloweenSearchPinataSchema, RankEntrySchema } from '#schema/pb';
import { HalloweenController, rewardsOf } from './HalloweenController';
import { HalloweenStatus } from './HalloweenData';

vi.mock('#activity/match/requestMatch');

let event: OpenEvent<HalloweenController>;
let pots: HalloweenController;
const data = () => pots.halloweenData ?? expect.fail();
const setSticks = (count: number) => event.save.resData.setResourceByType(ResourceType.Hammer, count);

/** Returns the ID of an item that counts for the next stick when a merge creates it. */
const validItemId = () => ItemHelper.allItemConfigs().find(({ butterflynum }) => butterflynum > 0)?.id ?? expect.fail();

beforeEach(() => {
  event = openEvent(HalloweenController);
  pots = event.rules;
});

describe('sticks', () => {
  const merge = (nextItemId = validItemId()) => pots.createActivityItem({ nextItemId });

  it('are given for the first valid merge, and then after about 20 merges each', () => {
    vi.spyOn(Math, 'random').mockReturnValue(0.5);
    expect([merge('10001'), pots.getResourceCount()]).toEqual([false, 6]);
    const paid = Array.from({ length: 21 }, () => merge());
    // Merge 0 pays at once and sets the countdown to 20; merges 1 to 20 use it up, so number 20
    // pays again. That makes 6 + 2 = 8 sticks and a new countdown of 20.
    expect(paid.flatMap((isPaid, i) => (isPaid ? i : []))).toEqual([0, 20]);
    expect([pots.getResourceCount(), data().nextMergeCount]).toEqual([8, 20]);
    vi.restoreAllMocks();
  });

  it('are not given if the player has 50, or below the required level', () => {
    setSticks(50);
    // At the limit a merge pays nothing but still starts a new countdown, so the stick that was
    // due is lost.
    expect([merge(), pots.getResourceCount(), data().nextMergeCount > 15]).toEqual([false, 50, true]);
    setSticks(0);
    // Makes a stick due again, so that only the level can be the reason for the refusal.
    data().nextMergeCount = 0;
    event.save.playerData.level = 9;
    expect([merge(), pots.getResourceCount()]).toEqual([false, 0]);
  });

  it('are reset in each event run, and only the first run starts with some and with the tutorial pot', () => {
    expect([pots.getResourceCount(), pots.isGuide, data().status]).toEqual([6, true, HalloweenStatus.NONE]);
    // Of these values, only nextMergeCount survives into the next run.
    Object.assign(data(), { joinCnt: 4, score: 3, startViewOpen: true, nextMergeCount: 7 });
    event.begin(2);
    expect([pots.getResourceCount(), pots.isGuide]).toEqual([0, false]);
    expect(data()).toMatchObject({
      ...{ activityId: '2', joinCnt: 1, score: 0, startViewOpen: false, nextMergeCount: 7 },
      status: HalloweenStatus.WAIT_FOR_MATCHING,
    });
  });
});

describe('a pot', () => {
  // The other player has 3 hits. With nothing left to hit, the own entry carries the extraParam
  // that marks the last hit.
  const news = (own: number, remainCount: number, joinCnt = 0) =>
    make(NsHalloweenSearchPinataSchema, {
      ...{ joinCnt, remainCount, maxCount: 12, joinReward: '1238001', lastHitReward: '1238004' },
      list: [
        { userId: 'a', value: 3 },
        { userId: 'me', value: own, extraParam: remainCount ? '' : '1' },
      ],
    });
  /** Next response of the server. */
  let answer: ReturnType<typeof news>;

  beforeEach(async () => {
    event.save.playerData.userId = 'me';
    vi.spyOn(PlayerManager, 'upload').mockResolvedValue(true);
    data().status = HalloweenStatus.FIGHTING;
    // Reads the answer at the time of the call, so a test only has to assign a new one before
    // updatePlayers().
    vi.mocked(requestMatch).mockImplementation(async () => ({ code: EnErrorCode.CODE_SUCCESS, content: answer }));
    answer = news(0, 6);
    await pots.match.updatePlayers();
  });

  it('takes a stick for a hit, which counts before the server knows it', async () => {
    expect([pots.hitPumpkins(), pots.hitPumpkins(), pots.getResourceCount(), data().score]).toEqual([true, true, 4, 2]);
    answer = news(1, 5);
    await pots.match.updatePlayers();
    // The server knows 1 of the 2 hits, so 1 stays uncounted and is added to the own entry: 1 + 1
    // = 2. That is below the other player's 3, hence rank 2.
    expect([data().score, pots.uncountedHits, pots.list[0]?.value, pots.rank]).toEqual([2, 1, 2, 2]);
    const letGo = PlayerManager.requests.begin();
    // An open request blocks the hit, and no stick is taken for it.
    expect([pots.hitPumpkins(), pots.getResourceCount()]).toEqual([false, 4]);
    letGo();
    setSticks(0);
    expect([pots.hitPumpkins(), data().score]).toEqual([false, 2]);
  });

  it("uses the server's number of hits once it is broken", async () => {
    data().score = 9;
    answer = news(6, 0);
    await pots.match.updatePlayers();
    expect([pots.hasReward, data().score, pots.rank]).toEqual([true, 6, 1]);
  });

  it('accepts only as many hits as it needs while the connection is lost, and returns sticks of late hits', async () => {
    setSticks(20);
    for (let tap = 0; tap < 60; tap++) {
      pots.hitPumpkins();
      await event.stage.seconds(0.5);
    }
    // The pot needed 6 more hits, so 6 of the taps are accepted and 20 - 6 = 14 sticks remain. The
    // reward has to wait until the server reports the pot as broken.
    expect([pots.getResourceCount(), data().score, pots.hasReward]).toEqual([14, 6, false]);
    answer = news(2, 0);
    // Looks twice to show that sticks are returned only once: the server counted 2 of the 6 hits,
    // so 4 come back and 14 + 4 = 18.
    for (let look = 0; look < 2; look++) await pots.match.updatePlayers();
    expect([pots.hasReward, pots.getResourceCount(), data().score]).toEqual([true, 18, 2]);
    expect([pots.hitPumpkins(), pots.getResourceCount()]).toEqual([false, 18]);
  });

  it('has one of five pictures, depending on its number', () => {
    const looks = [0, 1, 5, 6, 10].map((joinCnt) => {
      Object.assign(data(), { joinCnt });
      return pots.getPumpkinIndex();
    });
    // The pictures are numbered from 1 and repeat after five, so pot 6 looks like pot 1. Number 0
    // is treated like 1.
    expect(looks).toEqual([1, 1, 5, 1, 5]);
  });
});

it('gives a reward to all players, more for a rank if they have hits, and more for the last hit', () => {
  const settlement = {
    round: 1,
    players: [],
    joinReward: '1238001',
    lastHitReward: '1238005',
    maxCount: 24,
    remainCount: 0,
  };
  // All have rank 1, so the difference comes from the hits and the last-hit mark alone: 1 reward
  // without hits, 3 more with them.
  const player = (value: number, extraParam = '') => make(RankEntrySchema, { rankId: 1, value, extraParam });
  const counts = [player(0), player(5), player(5, '1')].map((each) => {
    const { normal, lastHit } = rewardsOf(each, settlement);
    return [normal.length, lastHit.length];
  });
  expect(counts).toEqual([
    [1, 0],
    [4, 0],
    [4, 1],
  ]);
});
