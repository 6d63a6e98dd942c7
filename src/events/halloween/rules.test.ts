import { beforeEach, describe, expect, it, vi } from 'vitest';
import { requestMatch } from '#activity/match/requestMatch';
import { type OpenEvent, openEvent } from '#activity/testing/openEvent';
import { ItemHelper } from '#board/items/ItemHelper';
import { PlayerManager } from '#data/PlayerManager';
import { ResourceType } from '#framework/ResourceDefine';
import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import { NsHalloweenSearchPinataSchema, RankEntrySchema } from '#schema/pb';
import { HalloweenController, prizeOf } from './HalloweenController';
import { HalloweenStatus } from './HalloweenData';

vi.mock('#activity/match/requestMatch');

let event: OpenEvent<HalloweenController>;
let pots: HalloweenController;
const data = () => pots.halloweenData ?? expect.fail();
const setSticks = (count: number) => event.save.resData.setResourceByType(ResourceType.Hammer, count);

/** A thing of the main board that counts, and one that does not. */
const good = () => ItemHelper.allItemConfigs().find(({ butterflynum }) => butterflynum > 0)?.id ?? expect.fail();

beforeEach(() => {
  event = openEvent(HalloweenController);
  pots = event.rules;
});

describe('sticks', () => {
  const merge = (nextItemId = good()) => pots.createActivityItem({ nextItemId });

  it('come with the first good merge, and then after every twenty or so', () => {
    vi.spyOn(Math, 'random').mockReturnValue(0.5);
    expect([merge('10001'), pots.getResourceCount()]).toEqual([false, 6]);
    const paid = Array.from({ length: 21 }, () => merge());
    expect(paid.flatMap((isPaid, i) => (isPaid ? i : []))).toEqual([0, 20]);
    expect([pots.getResourceCount(), data().nextMergeCount]).toEqual([8, 20]);
    vi.restoreAllMocks();
  });

  it('come no more when there are fifty, and to nobody below the level', () => {
    setSticks(50);
    expect([merge(), pots.getResourceCount(), data().nextMergeCount > 15]).toEqual([false, 50, true]);
    setSticks(0);
    data().nextMergeCount = 0;
    event.save.playerData.level = 9;
    expect([merge(), pots.getResourceCount()]).toEqual([false, 0]);
  });

  it('begin anew with each run; only the very first one gives some, and a pot that guides', () => {
    expect([pots.getResourceCount(), pots.isGuide, data().status]).toEqual([6, true, HalloweenStatus.NONE]);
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
  const news = (own: number, remainCount: number, joinCnt = 0) =>
    make(NsHalloweenSearchPinataSchema, {
      ...{ joinCnt, remainCount, maxCount: 12, joinReward: '1238001', lastHitReward: '1238004' },
      list: [
        { userId: 'a', value: 3 },
        { userId: 'me', value: own, extraParam: remainCount ? '' : '1' },
      ],
    });
  /** What the server says next. */
  let answer: ReturnType<typeof news>;

  beforeEach(async () => {
    event.save.playerData.userId = 'me';
    vi.spyOn(PlayerManager, 'upload').mockResolvedValue(true);
    data().status = HalloweenStatus.FIGHTING;
    vi.mocked(requestMatch).mockImplementation(async () => ({ code: EnErrorCode.CODE_SUCCESS, content: answer }));
    answer = news(0, 6);
    await pots.match.look();
  });

  it('takes a stick for a hit, which counts before the server has heard of it', async () => {
    expect([pots.hitPumpkins(), pots.hitPumpkins(), pots.getResourceCount(), data().score]).toEqual([true, true, 4, 2]);
    answer = news(1, 5);
    await pots.match.look();
    expect([data().score, pots.ownUnheard, pots.list[0]?.value, pots.rank]).toEqual([2, 1, 2, 2]);
    const letGo = PlayerManager.requests.begin();
    expect([pots.hitPumpkins(), pots.getResourceCount()]).toEqual([false, 4]);
    letGo();
    setSticks(0);
    expect([pots.hitPumpkins(), data().score]).toEqual([false, 2]);
  });

  it('counts as the server says once it is broken', async () => {
    data().score = 9;
    answer = news(6, 0);
    await pots.match.look();
    expect([pots.hasReward, data().score, pots.rank]).toEqual([true, 6, 1]);
  });

  it('takes no more sticks in a tunnel than it can bear, and gives back those that others were faster than', async () => {
    setSticks(20);
    for (let tap = 0; tap < 60; tap++) {
      pots.hitPumpkins();
      await event.stage.seconds(0.5);
    }
    expect([pots.getResourceCount(), data().score, pots.hasReward]).toEqual([14, 6, false]);
    answer = news(2, 0);
    for (let look = 0; look < 2; look++) await pots.match.look();
    expect([pots.hasReward, pots.getResourceCount(), data().score]).toEqual([true, 18, 2]);
    expect([pots.hitPumpkins(), pots.getResourceCount()]).toEqual([false, 18]);
  });

  it('looks like one of five, by the round', () => {
    const looks = [0, 1, 5, 6, 10].map((joinCnt) => {
      Object.assign(data(), { joinCnt });
      return pots.getPumpkinIndex();
    });
    expect(looks).toEqual([1, 1, 5, 1, 5]);
  });
});

it('everybody gets something, the place pays who has hit, and one has made the last hit', () => {
  const settlement = {
    round: 1,
    players: [],
    joinReward: '1238001',
    lastHitReward: '1238005',
    maxCount: 24,
    remainCount: 0,
  };
  const player = (value: number, extraParam = '') => make(RankEntrySchema, { rankId: 1, value, extraParam });
  const counts = [player(0), player(5), player(5, '1')].map((each) => {
    const { usual, lastHit } = prizeOf(each, settlement);
    return [usual.length, lastHit.length];
  });
  expect(counts).toEqual([
    [1, 0],
    [4, 0],
    [4, 1],
  ]);
});
