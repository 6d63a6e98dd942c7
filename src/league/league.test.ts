/*
 * Checks the calculations of the league and the loading of its lists, without opening a page. The
 * calculations run on the tables from `content/tables` and on lists made by `listOf`, whose places
 * and stars are known in advance. For the loading tests, `POST` is replaced: each request waits in
 * `asked` until the test answers it, so a test decides the order in which responses arrive.
 */
import { beforeAll, beforeEach, describe, expect, it, vi } from 'vitest';
import { ClientConfigManager } from '#config/ClientConfigManager';
import { shortenName } from '#framework/texts/shortenName';
import { loadTexts } from '#hosts/headless/contentFiles';
import { NetworkManager } from '#net/NetworkManager';
import { make } from '#schema/codec';
import { EnRankType as List, type NcGetActivityRank, NsGetActivityRankSchema } from '#schema/pb';
import { readConfig } from '#tools/schema/packConfig';
import { nextGoal } from './GradeRoad';
import { chestOf, countPlaces, shortStars, Zone, zoneOf } from './grades';
import { pageAfter } from './pageAfter';
import { type RankList, RankLists } from './RankLists';
import { Regions } from './Regions';
import { tiersOf } from './tiers';

/**
 * Read once for the whole file, then set again before each test.
 */
const tables = readConfig(['content/tables']);

beforeAll(loadTexts);
beforeEach(() => {
  ClientConfigManager.override(tables);
});

/**
 * Makes a list of the places 1 to `count` without gaps. Place n has 9001 - n stars, so place 4 has
 * 8997. `more` replaces single fields, such as the player's own place.
 */
const listOf = (count: number, more: Partial<RankList> = {}): RankList => {
  const rankList = Array.from({ length: count }, (_, i) => ({ rankId: i + 1, userId: `u${i + 1}`, value: 9000 - i }));
  const page = make(NsGetActivityRankSchema, { rankList });
  return { rankList: page.rankList, selfRank: 0, selfValue: 0, lastValue: 0, isComplete: false, ...more };
};

describe('places of a group', () => {
  // In grades 1 and 10, chest 5 begins at place 7, in the grades between them at place 10. Place 0
  // is in no row of the table, so it has no zone, while `chestOf` returns a place up to 3
  // unchanged.
  it.each([
    // Columns: grade, place, zone, chest
    [1, 6, Zone.Up, 4],
    [1, 7, Zone.Keep, 5],
    [5, 3, Zone.Up, 3],
    [5, 9, Zone.Keep, 4],
    [5, 10, Zone.Down, 5],
    [10, 6, Zone.Keep, 4],
    [10, 7, Zone.Down, 5],
    [10, 2, Zone.Keep, 2],
    [5, 0, undefined, 0],
  ])('in grade %i, place %i belongs to zone %s', (grade, place, zone, chest) => {
    expect([zoneOf(grade, place), chestOf(grade, place)]).toEqual([zone, chest]);
  });

  it('show how many stars the player needs for a better zone', () => {
    // The player must pass the last place of the better zone, so the goal is the difference plus
    // one. In grade 5, place 4 has 8997 stars and place 3 has 8998, which gives 2. Place 12 has
    // 8989 and place 9 has 8992, which gives 4.
    const group = listOf(12).rankList;
    expect(nextGoal(5, 4, group)).toBe('再得 2 颗星，就能晋级');
    expect(nextGoal(5, 12, group)).toBe('再得 4 颗星，就能保级');
    expect(nextGoal(10, 9, group)).toBe('再得 4 颗星，就能保级');
    expect(nextGoal(10, 1, group)).toBe('已经在最高一级，继续保持');
    expect(countPlaces(10, Zone.Up)).toBe(0);
  });
});

describe('the next page of a list', () => {
  // For place 150, the page starts after place 146 and has 150 + 3 - 146 = 7 places, 147 to 153.
  // For place 102, it would start after 98, but 100 places are already loaded, so it starts there
  // and has 5. With 107 places, the part around the player is already loaded.
  it.each([
    [List.RANK_TYPE_WEEK, 12, 5, [12, 20]],
    [List.RANK_TYPE_REGION, 90, 5, [90, 20]],
    [List.RANK_TYPE_REGION, 100, 150, undefined],
    [List.RANK_TYPE_TOTAL, 100, 0, undefined],
    [List.RANK_TYPE_TOTAL, 100, 100, undefined],
    [List.RANK_TYPE_TOTAL, 100, 102, [100, 5]],
    [List.RANK_TYPE_TOTAL, 100, 150, [146, 7]],
    [List.RANK_TYPE_TOTAL, 107, 150, undefined],
  ])('of type %i, with %i loaded places and the player in place %i', (type, held, selfRank, wish) => {
    const page = pageAfter(type, listOf(held, { selfRank }));
    expect(page && [page.pageRankId, page.pageCount]).toEqual(wish);
  });
});

it('divides the results of last week into tiers, also if there are few players', () => {
  const brief = (type: List, list: RankList) =>
    tiersOf(type, list).map((tier) => [tier.levelListRange, tier.levelStarNum, tier.levelUserInfos.length]);
  // Place 51 is the first below the first tier and has 8950 stars. Place 1001 is not loaded, so
  // the last tier takes `lastValue`.
  expect(brief(List.RANK_TYPE_TOTAL, listOf(105, { lastValue: 77 }))).toEqual([
    ['4-50', 8950, 3],
    ['51-100', 8900, 4],
    ['101-1000', 77, 5],
  ]);
  // The second tier has only two of its four avatars, so its range ends at place 12 and it shows
  // the stars of that place.
  expect(brief(List.RANK_TYPE_REGION, listOf(12))).toEqual([
    ['4-10', 8990, 3],
    ['11-12', 8989, 2],
  ]);
  expect(brief(List.RANK_TYPE_REGION, listOf(2))).toEqual([]);
});

it('shortens names and numbers without splitting an emoji', () => {
  expect([shortenName('一二三四五六七', 7), shortenName('一二三四五六七八', 7)]).toEqual([
    '一二三四五六七',
    '一二三四五六七...',
  ]);
  // The emoji takes two UTF-16 units, the seventh and the eighth. A cut after seven units would
  // leave half of it, so it is dropped whole.
  expect(shortenName('一二三四五六🌸八', 7)).toBe('一二三四五六...');
  expect([99_999, 100_000, 123_456].map(shortStars)).toEqual(['99999', '10W', '12W']);
});

it('reads provinces with and without cities', () => {
  const { provinces } = new Regions();
  expect([provinces.get(11)?.cities.length, provinces.get(13)?.cities.length]).toEqual([0, 7]);
});

describe('loading lists', () => {
  // The requests in the order in which they were sent. Tests answer them by index.
  const asked: { readonly page: NcGetActivityRank; answer(rankIds: readonly number[]): void }[] = [];
  const week = { rankType: List.RANK_TYPE_WEEK, rankDay: 0, activityParam: '' };
  const peak = { ...week, rankType: List.RANK_TYPE_TOTAL };
  let lists: RankLists;
  const idsOf = (name = week) => lists.get(name)?.rankList.map(({ rankId }) => rankId);

  beforeEach(() => {
    asked.length = 0;
    lists = new RankLists(() => '4001');
    vi.spyOn(NetworkManager.session, 'POST').mockImplementation((_, page) => {
      const sendAsync = () =>
        new Promise((resolve) => {
          // Resolves the promise of this one request. Until then, the list is still loading.
          const answer = (rankIds: readonly number[]) => {
            const content = make(NsGetActivityRankSchema, { rankList: rankIds.map((rankId) => ({ rankId })) });
            resolve({ response: { takeResponsePart: () => ({ isSuccess: true, content }) } });
          };
          asked.push({ page: page as NcGetActivityRank, answer });
        });
      return { sendAsync } as never;
    });
  });

  it('sends one request for several calls, and adds each response to its own list', async () => {
    const first = [lists.load(week, 0, 20), lists.load(week, 0, 20), lists.load(peak, 0, 20)];
    // The second call for the same page of the weekly list joins the first request. This is
    // checked before any response arrives.
    expect(asked).toHaveLength(2);
    // The later request is answered first, so a mix-up of the two lists would show in the ids.
    asked[1]?.answer([1, 2, 3]);
    asked[0]?.answer([1, 2]);
    await Promise.all(first);
    expect([idsOf(), idsOf(peak)]).toEqual([
      [1, 2],
      [1, 2, 3],
    ]);
    // The second page repeats place 2.
    const next = lists.load(week, 2, 20);
    asked[2]?.answer([2, 3]);
    await next;
    expect(idsOf()).toEqual([1, 2, 3]);
    const last = lists.load(week, 3, 20);
    // An empty page marks the end of this list only.
    asked[3]?.answer([]);
    await last;
    expect([idsOf(), lists.get(week)?.isComplete, lists.get(peak)?.isComplete]).toEqual([[1, 2, 3], true, false]);
  });

  it('ignores a response if the lists were cleared during the request', async () => {
    const late = lists.load(week, 0, 20);
    lists.clear();
    // Clearing also forgets the running request. Otherwise this call would join it, and there
    // would be no `asked[1]`.
    const fresh = lists.load(week, 0, 20);
    asked[0]?.answer([7, 8]);
    await late;
    expect(idsOf()).toBeUndefined();
    asked[1]?.answer([1]);
    await fresh;
    expect(idsOf()).toEqual([1]);
  });
});
