import { EnActivityType as Event, type RewardItem, type UserSpaceTravelData } from '#schema/pb';
import type { GameTables, Row } from '../GameTables';
import { readPart } from '../save/readPart';
import type { SaveParts } from '../save/saveParts';
import { candyTown } from './candyTown';
import { diceTrip } from './diceTrip';
import { fireflyTeams } from './fireflyTeams';
import type { Contender } from './MatchRooms';
import type { FinishedSeat, Seat } from './MatchRun';
import { pot } from './pot';
import type { Pace } from './racers';

/** A player's match as the save reports it. */
export interface SavedMatch {
  /**
   * Match in which the score was reached. Scores of earlier matches are ignored. Missing if the save does not number the
   * matches like the server.
   */
  readonly match?: number;
  readonly score: number;
  /** Additional text for the other players, such as the player's field on the map. */
  readonly extra?: string;
  /** Number of items that the player can still exchange for points. Only for events with a shared goal. */
  readonly unspentItems?: number;
}

/**
 * Rules of an event with matches. The parameter `match` is the level of the match. In events without levels, it is the
 * number of the match in the event run.
 */
export interface MatchedEvent {
  /** Number of players in a match, simulated ones included. */
  readonly seatCount: number;
  /** Seconds of the search for players. Then simulated players take the free seats. */
  readonly searchSeconds: number;
  /** Number of the match that is the tutorial. This match starts at once and has only simulated opponents. */
  readonly tutorialMatch?: number;
  /** Points that are needed to end the match. 0 if there is no such match. */
  readonly goal: (tables: GameTables, match: number) => number;
  readonly pace: (tables: GameTables, match: number) => Pace;
  /**
   * Largest number of points in a second. Missing if players can save up items for points and use all of them at once,
   * like dice and candies.
   */
  readonly maxPointsPerSecond?: number;
  /** Reads the player's score from the save. undefined if the save belongs to another event run. */
  readonly scoreIn: (parts: SaveParts, activityId: string) => SavedMatch | undefined;
  /** Returns the `extra` text of a simulated player, such as the player's field on the map. */
  readonly extraOf?: (tables: GameTables, match: number, score: number) => string;
  /**
   * Returns the player's place if the match is over, else undefined. Needed for teams. By default, a player's match is
   * over when the player reaches the goal.
   */
  readonly placeOf?: (standings: readonly Contender[], uid: string, goal: number) => number | undefined;
  /**
   * True if all players work on one goal together, such as breaking a pot.
   * When the goal is reached, further points do not count. The player with the last point gets `LAST_HIT` as `extra`.
   * If the event ends before the goal is reached, simulated players complete it.
   */
  readonly hasSharedGoal?: true;
  /** Returns the prize for a place. `end` is the player's seat at the end of the match. */
  readonly rewardsOf: (tables: GameTables, match: number, place: number, end: FinishedSeat) => readonly RewardItem[];
  /**
   * Rewards that only one player of the match can get, such as the big gift of a building. The keys are values for
   * `thing` in `claimOf`.
   * A player gets them together with the prize.
   */
  readonly giftsOf?: (tables: GameTables, seat: Seat) => ReadonlyMap<string, readonly RewardItem[]>;
}

/**
 * Events with matches by their type. To add one: add a line here, write its requests in a file like races.ts, and add
 * them to requests.ts.
 */
export const matchedEvents: ReadonlyMap<number, MatchedEvent> = new Map([
  [Event.ACTIVITY_TYPE_SPACE_TRAVEL, race((parts) => readPart(parts, 'spaceTravelData'), { pointsPerVisit: 110 })],
  [Event.ACTIVITY_TYPE_SKY, race((parts) => readPart(parts, 'activityData').skyData, { pointsPerVisit: 110 })],
  [Event.ACTIVITY_TYPE_HALLOWEEN, pot],
  [Event.ACTIVITY_TYPE_CANDY, candyTown],
  [Event.ACTIVITY_TYPE_FIREFLY, fireflyTeams],
  [Event.ACTIVITY_TYPE_CHRISTMAS, diceTrip],
]);

type RaceRecord = Pick<UserSpaceTravelData, 'activityId' | 'biStage' | 'currentScore'>;

/**
 * Rules of a race of five players. The table "matchStages" has a row for each level. Further levels use the last row.
 */
function race(recordIn: (parts: SaveParts) => RaceRecord | undefined, pace: Pace): MatchedEvent {
  return {
    seatCount: 5,
    searchSeconds: 8,
    goal: (tables, level) => stageOf(tables, level)?.target ?? 0,
    pace: () => pace,
    // Points come from merges, and with double energy also from taps at a producer. So a player can get several points
    // in a second.
    maxPointsPerSecond: 6,
    scoreIn(parts, activityId) {
      const record = recordIn(parts);
      if (record?.activityId !== activityId) return undefined;
      return { match: record.biStage ?? 1, score: record.currentScore ?? 0 };
    },
    rewardsOf: (tables, level, place) => tables.bundle(stageOf(tables, level)?.rankGift[place - 1] ?? '') ?? [],
  };
}

function stageOf(tables: GameTables, level: number): Row<'matchStages'> | undefined {
  const stages = tables.rows('matchStages');
  return level >= 1 ? stages[Math.min(level, stages.length) - 1] : undefined;
}
