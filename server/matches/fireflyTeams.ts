import type { RewardItem } from '#schema/pb';
import type { GameTables, Row } from '../GameTables';
import { readPart } from '../save/readPart';
import type { Contender } from './MatchRooms';
import type { MatchedEvent } from './matchedEvents';

export const TEAM_SIZE = 3;

const isMate = (a: Contender, b: Contender): boolean => a.seatIndex % 2 === b.seatIndex % 2;
const totalOf = (team: readonly Contender[]): number => team.reduce((sum, { value }) => sum + value, 0);

export function teamsOf(standings: readonly Contender[], uid: string) {
  const me = standings.find(({ userId }) => userId === uid);
  const isOurs = (each: Contender) => me !== undefined && isMate(me, each);
  return { own: standings.filter(isOurs), other: standings.filter((each) => !isOurs(each)) };
}

/** True if the player's team has won. Places 1 to 3 belong to the winners. */
export const isWon = (place: number): boolean => place <= TEAM_SIZE;

export interface TeamReward {
  readonly groupReward: string;
  readonly rankReward: string;
}

/**
 * Returns the ids of two reward bundles: for the result of the team, and for the player's place in a team that has won.
 */
export function teamReward(tables: GameTables, level: number, place: number, score: number): TeamReward {
  const { winReward = '', winKingReward = [], loseReward = '', loseRewardCondition = 0 } = rowOf(tables, level) ?? {};
  if (isWon(place)) return { groupReward: winReward, rankReward: winKingReward[place - 1] ?? '' };
  return { groupReward: score >= loseRewardCondition ? loseReward : '', rankReward: '' };
}

/** Level of the next match. It depends on the player's last score. */
export function nextStage(tables: GameTables, level: number, score: number): number {
  const change = tables
    .rows('fireflyForestLevelChanges')
    .find(({ scoreStart, scoreEnd }) => score >= scoreStart && score <= scoreEnd);
  const stages = tables.rows('fireflyForestLevels').map((row) => row.level);
  return Math.max(Math.min(...stages), Math.min(level + (change?.scoreChange ?? 0), Math.max(...stages)));
}

/** Two teams catch fireflies. The first team whose sum reaches the goal wins. */
export const fireflyTeams: MatchedEvent = {
  seatCount: 2 * TEAM_SIZE,
  searchSeconds: 5,
  goal: (tables, level) => rowOf(tables, level)?.totalScore ?? 0,
  pace: (tables, level) => ({
    pointsPerVisit: 20,
    // The two teams can have different speeds. Seats with an even index are in the team of the player who opened the
    // room.
    regularPoints(seatIndex) {
      const { addTime = 0, addThatTime = 0, addRange = [], addThatRange = [] } = rowOf(tables, level) ?? {};
      const [every, [least = 0, most = least]] = seatIndex % 2 ? [addThatTime, addThatRange] : [addTime, addRange];
      return { every, gain: [least, most] };
    },
  }),
  // Quick taps at a producer can give more than one firefly in a second.
  maxPointsPerSecond: 2,
  scoreIn(parts, activityId) {
    const { fireflyData: record } = readPart(parts, 'activityData');
    if (record?.activityId !== activityId) return undefined;
    return { score: record.matchValue ?? 0 };
  },
  placeOf(standings, uid, goal) {
    const { own, other } = teamsOf(standings, uid);
    const place = own.findIndex(({ userId }) => userId === uid) + 1;
    if (totalOf(own) >= goal) return place;
    return totalOf(other) >= goal ? TEAM_SIZE + place : undefined;
  },
  rewardsOf(tables, level, place, { score }): readonly RewardItem[] {
    const { groupReward, rankReward } = teamReward(tables, level, place, score);
    return [groupReward, rankReward].flatMap((id) => tables.bundle(id) ?? []);
  },
};

const rowOf = (tables: GameTables, level: number): Row<'fireflyForestLevels'> | undefined =>
  tables.rows('fireflyForestLevels').find((row) => row.level === level);
