import type { Account } from '../accounts/Account';
import type { EventRun } from '../rank/RankRun';
import { type MatchedEvent, matchedEvents } from './matchedEvents';

/** A player's matches in one event run. */
export interface MatchRun extends EventRun {
  /** Unix time in seconds at which the event disappears. Prizes that were not claimed by then are sent by mail. */
  readonly hides: number;
  /** One seat for each match that the player has joined. Only the last one gets points. */
  readonly seats: readonly Seat[];
}

/**
 * A player's seat in one match: score and result. Times are Unix times in seconds. The record is stored, so its fields
 * cannot be renamed.
 */
export interface Seat {
  /** Number of the match in the event run. In races, this is the level. In the pot event, 0 is the tutorial. */
  readonly match: number;
  /** Level that selects the rules of the match in the event's tables. Missing if it equals `match`. */
  readonly stage?: number;
  /** Id of the match room. Players with the same id are in the same match. */
  readonly room: string;
  /** Index of the seat in the room. */
  readonly chair?: number | undefined;
  /** Time at which the match starts. Points count from then on. */
  readonly opens: number;
  readonly score: number;
  /**
   * Time at which the score counts as reached. In matches with a shared goal: earliest time at which the player can
   * have begun to earn items for the next points.
   */
  readonly since: number;
  /**
   * Earliest time at which the player can have begun to collect the next points. The server uses it to find impossible
   * scores.
   */
  readonly until?: number | undefined;
  /** Additional text for the other players, such as the player's field on the map. */
  readonly extra?: string | undefined;
  /** Final place, from 1. Missing until the match is over for the player, and in all matches with a shared goal. */
  readonly place?: number;
  /** Time at which the match ended for all its players. Simulated players get no points after it. */
  readonly over?: number;
  /** Time of each point. Only in matches with a shared goal. */
  readonly points?: readonly number[] | undefined;
  /**
   * Number of items that the player could still exchange for points when the points were last counted. Only in matches
   * with a shared goal.
   */
  readonly purse?: number;
  /** Deleted players whose points still count. Only in team matches and matches with a shared goal. */
  readonly left?: readonly Leaver[];
}

/** Result of a player whose account was deleted. The others still need the points. */
export type Leaver = Pick<Seat, 'chair' | 'score' | 'since' | 'extra' | 'points'> & { readonly uid: string };

/** A seat in a match that is over for the player. */
export type FinishedSeat = Seat & { readonly place: number };

export const stageOfSeat = ({ match, stage = match }: Pick<Seat, 'match' | 'stage'>): number => stage;

export const runOf = ({ matches }: Account, activityId: string): MatchRun | undefined =>
  matches.find((run) => run.activityId === activityId);

export function eventOf({ type, activityId }: EventRun): MatchedEvent {
  const event = matchedEvents.get(type);
  if (!event) throw new Error(`${activityId} is an event of type ${type}, which has no matches`);
  return event;
}

/**
 * Key under which the server stores that the prize of a match was granted. With `rewardName`, the key of another reward
 * of the match.
 */
export const claimOf = ({ activityId }: MatchRun, { match }: Seat, rewardName = ''): string =>
  `match:${activityId}:${match}${rewardName && `:${rewardName}`}`;
