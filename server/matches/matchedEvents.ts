import {
  EnActivityType as Event,
  type RewardItem,
  UserActivityDataSchema,
  type UserSpaceTravelData,
  UserSpaceTravelDataSchema,
} from '#schema/pb';
import type { GameTables, Row } from '../GameTables';
import { readPart } from '../save/readPart';
import { Part } from '../save/SaveChange';
import type { SaveParts } from '../save/saveParts';
import { candyTown } from './candyTown';
import { diceTrip } from './diceTrip';
import { fireflyTeams } from './fireflyTeams';
import type { End, Seat } from './MatchRun';
import { pot } from './pot';
import type { Contender } from './Rooms';
import type { Pace } from './racers';

/** What the save says of a player's match. */
export interface SavedMatch {
  /** In which match the score was made: a save that still tells of an earlier one changes nothing. */
  readonly match: number;
  readonly score: number;
  /** For the others to see: the field on which he stands, say. */
  readonly extra?: string;
  /** What is left to pay points with, where each costs one of something: none counts that was not paid for. */
  readonly purse?: number;
}

/** What the matches must know of an event. `match` is the level of a race or of a team, or the match's number in the run. */
export interface MatchedEvent {
  /** The player among them. */
  readonly seats: number;
  /** Seconds until neighbours take the places that no player wants. */
  readonly opensAfter: number;
  /** The match that only guides: it opens at once, for nobody else. */
  readonly guided?: number;
  /** 0 where there is no such match. */
  readonly goal: (tables: GameTables, match: number) => number;
  readonly pace: (tables: GameTables, match: number) => Pace;
  /**
   * Points a second of the quickest fingers, where each has to be made. Dice and candies may have been gathered before, and
   * are then spent in a moment.
   */
  readonly quickest?: number;
  /** Nothing for a save that does not know the run. */
  readonly scoreIn: (parts: SaveParts, activityId: string) => SavedMatch | undefined;
  /** What others see of a neighbour beside the score, where players have such a thing. */
  readonly extraOf?: (tables: GameTables, match: number, score: number) => string;
  /**
   * The player's place once his match is over, nothing while it runs. Without it whoever reaches the goal is there;
   * teams look at their sum.
   */
  readonly placeOf?: (standings: readonly Contender[], uid: string, goal: number) => number | undefined;
  /**
   * All wear down one thing, and the goal is for their points together. The first ones count, whoever made them; `extra`
   * is LAST for the player with the very last one. What is left when play ends falls to the neighbours.
   */
  readonly shared?: true;
  /** `end` is the player's seat as the match has left it. */
  readonly prizesOf: (tables: GameTables, match: number, place: number, end: End) => readonly RewardItem[];
  /**
   * What each of the things is worth that only one player of the match can hold, by the names that `claimOf` knows. It
   * is paid with the prize, and after play also to who has not reached the goal.
   */
  readonly giftsOf?: (tables: GameTables, seat: Seat) => ReadonlyMap<string, readonly RewardItem[]>;
}

/** An event with matches adds a line; its requests stand in a file beside this one, as those of the races do. */
export const matchedEvents: ReadonlyMap<number, MatchedEvent> = new Map([
  [
    Event.ACTIVITY_TYPE_SPACE_TRAVEL,
    race((parts) => readPart(parts, Part.SpaceTravel, UserSpaceTravelDataSchema), { visit: 110 }),
  ],
  [
    Event.ACTIVITY_TYPE_SKY,
    race((parts) => readPart(parts, Part.Events, UserActivityDataSchema).skyData, { visit: 110 }),
  ],
  [Event.ACTIVITY_TYPE_HALLOWEEN, pot],
  [Event.ACTIVITY_TYPE_CANDY, candyTown],
  [Event.ACTIVITY_TYPE_FIREFLY, fireflyTeams],
  [Event.ACTIVITY_TYPE_CHRISTMAS, diceTrip],
]);

type RaceRecord = Pick<UserSpaceTravelData, 'activityId' | 'biStage' | 'currentScore'>;

/** Five players, stage after stage of the table "matchStages"; the last one repeats. */
function race(recordIn: (parts: SaveParts) => RaceRecord | undefined, pace: Pace): MatchedEvent {
  return {
    seats: 5,
    opensAfter: 8,
    goal: (tables, level) => stageOf(tables, level)?.target ?? 0,
    pace: () => pace,
    // With double energy each tap at a producer counts.
    quickest: 6,
    scoreIn(parts, activityId) {
      const record = recordIn(parts);
      if (record?.activityId !== activityId) return undefined;
      return { match: record.biStage ?? 1, score: record.currentScore ?? 0 };
    },
    prizesOf: (tables, level, place) => tables.bundle(stageOf(tables, level)?.rankGift[place - 1] ?? '') ?? [],
  };
}

function stageOf(tables: GameTables, level: number): Row<'matchStages'> | undefined {
  const stages = tables.rows('matchStages');
  return level >= 1 ? stages[Math.min(level, stages.length) - 1] : undefined;
}
