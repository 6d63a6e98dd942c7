import { readJson } from './loadTables';

/**
 * Conditions of automatic letters. A letter of mails.json is sent when all conditions in `when` hold:
 * - `level`: the player has at least this level. The first letter needs level 2, because the red dot of the mail would
 * distract from the tutorial
 * - `day`: this day of play has begun. The first one is 1
 * - `rooms`: exactly this number of rooms is finished
 * - `event`: an event has begun less than a week ago. A type such as 26 means each of its runs, an id such as 2601 only
 * this run of events.json
 * - `daysAway`: the last visit was at least so many days ago
 * - `daysSincePause`: a maintenance has ended less than so many days ago
 * - `years`: it is the day on which the player came, at least so many years later
 */
export const CONDITIONS = ['level', 'day', 'rooms', 'event', 'daysAway', 'daysSincePause', 'years'] as const;
export type Condition = (typeof CONDITIONS)[number];

/** A letter of mails.json. */
export interface Letter {
  readonly id: string;
  readonly when?: Readonly<Partial<Record<Condition, number>>>;
  /** What makes the server send the letter, if it has no `when`. Only the code of the server can do this. */
  readonly sentFor?: string;
  readonly title: string;
  readonly content: string;
  /** Id of a bundle in the table "propss". Empty if the letter has no rewards. */
  readonly rewards?: string;
  /** Days until the letter expires. */
  readonly days?: number;
}

export const letters: readonly Letter[] = readJson('mails.json');
