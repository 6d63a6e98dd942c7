import type { Account } from '../accounts/Account';
import type { Round } from '../rank/RankRun';
import { type MatchedEvent, matchedEvents } from './matchedEvents';

/** A player's matches in one run of an event. */
export interface MatchRun extends Round {
  /** Prizes can be fetched in the game until then; later they come by mail. */
  readonly hides: number;
  /** The last one may still be running; the others stay, with the places that they have brought. */
  readonly seats: readonly Seat[];
}

/** A player's part in one match. Times in seconds. */
export interface Seat {
  /** Counted in the run: the level of a race, 0 for a round that only guides. */
  readonly match: number;
  /** The row of the event's tables by which it is played, where that is not the one of `match`. */
  readonly stage?: number;
  /** Whoever names the same room plays in it. */
  readonly room: string;
  /** From 0, while he is in the room nobody else's. */
  readonly chair?: number | undefined;
  /** From then on everybody is there, and points count. */
  readonly opens: number;
  readonly score: number;
  /** When the score was reached. */
  readonly since: number;
  /** Up to then all time is used up by the score. */
  readonly until?: number | undefined;
  /** What others see of him beside the score. */
  readonly extra?: string | undefined;
  /** From 1, once the goal is reached: nobody loses it any more. */
  readonly place?: number;
  /** When others have ended the match as well: from then on they stand still. */
  readonly over?: number;
  /** When each point came, where all share one goal. */
  readonly points?: readonly number[] | undefined;
  /** What was left to pay them with. */
  readonly purse?: number;
  /** Who was there, and whose account is gone. */
  readonly left?: readonly Leaver[];
}

/** What somebody has done in a match: others go on counting on it. */
export type Leaver = Pick<Seat, 'chair' | 'score' | 'since' | 'extra' | 'points'> & { readonly uid: string };

/** A seat whose match is over for the player. */
export type End = Seat & { readonly place: number };

export const levelOf = ({ match, stage = match }: Pick<Seat, 'match' | 'stage'>): number => stage;

export const runOf = ({ matches }: Account, activityId: string): MatchRun | undefined =>
  matches.find((run) => run.activityId === activityId);

export function eventOf({ type, activityId }: Round): MatchedEvent {
  const event = matchedEvents.get(type);
  if (!event) throw new Error(`${activityId} is an event of type ${type}, which has no matches`);
  return event;
}

/** What can be had only once: the prize of a match, or a thing in it that one player alone can hold. */
export const claimOf = ({ activityId }: MatchRun, { match }: Seat, thing = ''): string =>
  `match:${activityId}:${match}${thing && `:${thing}`}`;
