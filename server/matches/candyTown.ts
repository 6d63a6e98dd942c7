import { randomFrom } from '#content/rivals';
import { EnActivityType, type RewardItem } from '#schema/pb';
import type { GameTables, Row } from '../GameTables';
import { pick } from '../pick';
import { readPart } from '../save/readPart';
import type { Contender } from './MatchRooms';
import type { Seat } from './MatchRun';
import type { MatchedEvent } from './matchedEvents';

/** Number of buildings in a town. A player who reaches the last one gets a place. */
export const BUILDINGS = 7;
/** Probability that a simulated player takes the big gift of a building. */
const GIFT_PROBABILITY = 0.22;

export const candyTown: MatchedEvent = {
  seatCount: 4,
  searchSeconds: 8,
  goal: () => BUILDINGS,
  // The first match has slower opponents, because players who play little complete only one town.
  pace: (_tables, match) => (match === 0 ? { pointsPerVisit: 1.5 } : { pointsPerVisit: 3.2, visitsPerDay: [0.5, 6] }),
  scoreIn(parts, activityId) {
    const record = readPart(parts, 'activityData').candyMatchData;
    if (record?.activityId !== activityId) return undefined;
    return { score: record.currentBuild ?? 0 };
  },
  rewardsOf(tables, _match, place) {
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
        giftNameOf(roomId),
        tables.bundle(bigReward) ?? [],
      ]),
    ),
};

/** Name of a building's big gift, for the parameter `thing` of `claimOf`. */
export const giftNameOf = (roomId: number): string => `building ${roomId}`;

/**
 * Returns the buildings of a match room, the same for all its players. For each building, one row of the table is
 * chosen at random. If the table ends before this match, the rows of its last match are used.
 */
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

/** Id of the simulated player who took the big gift of a building first. undefined if no simulated player took it. */
export function findGiftTaker(standings: readonly Contender[], { room }: Seat, roomId: number): string | undefined {
  const takers = standings.flatMap(({ userId, value, points }) => {
    const isGreedy = randomFrom(`${room}:${userId}:${roomId}`)() < GIFT_PROBABILITY;
    return points && isGreedy && value >= roomId ? { userId, at: points[roomId - 1] ?? 0 } : [];
  });
  return takers.sort((a, b) => a.at - b.at)[0]?.userId;
}
