import { randomFrom } from '#content/rivals';
import { EnActivityType, type RewardItem, UserActivityDataSchema } from '#schema/pb';
import type { GameTables, Row } from '../GameTables';
import { pick } from '../pick';
import { readPart } from '../save/readPart';
import { Part } from '../save/SaveChange';
import type { Seat } from './MatchRun';
import type { MatchedEvent } from './matchedEvents';
import type { Contender } from './Rooms';

/** Whoever comes to the last building has his place. */
export const BUILDINGS = 7;
/** How many of the big gifts an invented neighbour exchanges. */
const GREED = 0.22;

export const candyTown: MatchedEvent = {
  seats: 4,
  opensAfter: 8,
  goal: () => BUILDINGS,
  // Whoever plays little comes through one town: in the first one he meets people like him.
  pace: (_tables, match) => (match === 0 ? { visit: 1.5 } : { visit: 3.2, visits: [0.5, 6] }),
  scoreIn(parts, activityId) {
    const record = readPart(parts, Part.Events, UserActivityDataSchema).candyMatchData;
    if (record?.activityId !== activityId) return undefined;
    return { match: record.rewardCnt ?? 0, score: record.currentBuild ?? 0 };
  },
  prizesOf(tables, _match, place) {
    const row = tables
      .rows('activityRankRewards')
      .find(
        ({ activityType, highestRank }) => activityType === EnActivityType.ACTIVITY_TYPE_CANDY && highestRank === place,
      );
    return tables.bundle(row?.propsId ?? '') ?? [];
  },
  giftsOf: (tables, seat) =>
    new Map(
      buildingsOf(tables, seat).map(({ roomId, bigReward }): [string, readonly RewardItem[]] => [
        thingOf(roomId),
        tables.bundle(bigReward) ?? [],
      ]),
    ),
};

/** As `claimOf` calls the big gift of a building. */
export const thingOf = (roomId: number): string => `building ${roomId}`;

/** The same for everybody in the room: of each building one of the rows for this match, or for the last that has rows. */
export function buildingsOf(tables: GameTables, { match, room }: Seat): readonly Row<'candyAdventureCosts'>[] {
  const all = tables.rows('candyAdventureCosts');
  const times = Math.min(match + 1, Math.max(...all.map(({ matchTimes }) => matchTimes)));
  const rows = all.filter(({ matchTimes }) => matchTimes === times);
  const random = randomFrom(`${room}:buildings`);
  return Array.from({ length: BUILDINGS }, (_, i) => i + 1).flatMap((building) => {
    const choice = rows.filter(({ roomId }) => roomId === building);
    return pick(choice, ({ weight }) => weight, random()) ?? choice.slice(0, 1);
  });
}

/** The invented neighbour who was the first to exchange the gift of a building, as he passed it. */
export function greedyNeighbour(standings: readonly Contender[], { room }: Seat, roomId: number): string | undefined {
  const takers = standings.flatMap(({ userId, value, points }) => {
    const isGreedy = randomFrom(`${room}:${userId}:${roomId}`)() < GREED;
    return points && isGreedy && value >= roomId ? { userId, at: points[roomId - 1] ?? 0 } : [];
  });
  return takers.sort((a, b) => a.at - b.at)[0]?.userId;
}
