import { type RewardItem, UserActivityDataSchema } from '#schema/pb';
import type { GameTables, Row } from '../GameTables';
import { readPart } from '../save/readPart';
import { Part } from '../save/SaveChange';
import type { MatchedEvent } from './matchedEvents';
import type { Contender } from './Rooms';

/** Players in a team. */
export const TEAM = 3;

const isMate = (a: Contender, b: Contender): boolean => a.chair % 2 === b.chair % 2;
const totalOf = (team: readonly Contender[]): number => team.reduce((sum, { value }) => sum + value, 0);

export function teamsOf(standings: readonly Contender[], uid: string) {
  const me = standings.find(({ userId }) => userId === uid);
  const isOurs = (each: Contender) => me !== undefined && isMate(me, each);
  return { own: standings.filter(isOurs), other: standings.filter((each) => !isOurs(each)) };
}

/** A place in the team that has won; those of the other team come behind them. */
export const isWon = (place: number): boolean => place <= TEAM;

export interface TeamPrize {
  readonly groupReward: string;
  readonly rankReward: string;
}

/** The bundles for everybody of a team, and for the place in it. */
export function teamPrize(tables: GameTables, level: number, place: number, score: number): TeamPrize {
  const { winReward = '', winKingReward = [], loseReward = '', loseRewardCondition = 0 } = rowOf(tables, level) ?? {};
  if (isWon(place)) return { groupReward: winReward, rankReward: winKingReward[place - 1] ?? '' };
  return { groupReward: score >= loseRewardCondition ? loseReward : '', rankReward: '' };
}

/** The next match is played on a stage that suits what the player has done in the last one. */
export function nextStage(tables: GameTables, level: number, score: number): number {
  const change = tables
    .rows('fireflyForestLevelChanges')
    .find(({ scoreStart, scoreEnd }) => score >= scoreStart && score <= scoreEnd);
  const stages = tables.rows('fireflyForestLevels').map((row) => row.level);
  return Math.max(Math.min(...stages), Math.min(level + (change?.scoreChange ?? 0), Math.max(...stages)));
}

/** Two teams gather fireflies; the first whose total reaches the goal has won. */
export const fireflyTeams: MatchedEvent = {
  seats: 2 * TEAM,
  opensAfter: 5,
  goal: (tables, level) => rowOf(tables, level)?.totalScore ?? 0,
  pace: (tables, level) => ({
    visit: 20,
    // Whoever has opened the room sits on the first chair.
    drips(chair) {
      const { addTime = 0, addThatTime = 0, addRange = [], addThatRange = [] } = rowOf(tables, level) ?? {};
      const [every, [least = 0, most = least]] = chair % 2 ? [addThatTime, addThatRange] : [addTime, addRange];
      return { every, gain: [least, most] };
    },
  }),
  // While a producer shines each tap may free one, until the board is full.
  quickest: 2,
  scoreIn(parts, activityId) {
    const { fireflyData: record } = readPart(parts, Part.Events, UserActivityDataSchema);
    if (record?.activityId !== activityId) return undefined;
    return { match: record.rewardCnt ?? 0, score: record.matchValue ?? 0 };
  },
  placeOf(standings, uid, goal) {
    const { own, other } = teamsOf(standings, uid);
    const place = own.findIndex(({ userId }) => userId === uid) + 1;
    if (totalOf(own) >= goal) return place;
    return totalOf(other) >= goal ? TEAM + place : undefined;
  },
  prizesOf(tables, level, place, { score }): readonly RewardItem[] {
    const { groupReward, rankReward } = teamPrize(tables, level, place, score);
    return [groupReward, rankReward].flatMap((id) => tables.bundle(id) ?? []);
  },
};

const rowOf = (tables: GameTables, level: number): Row<'fireflyForestLevels'> | undefined =>
  tables.rows('fireflyForestLevels').find((row) => row.level === level);
