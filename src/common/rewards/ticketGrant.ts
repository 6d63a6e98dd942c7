import { Question } from '#framework/Question';
import type { EnValentineLevelType } from '#schema/pb';

/** Levels whose rewards contain raffle tickets. They belong to one track of a pass, or to a room. */
export interface TicketLevels {
  readonly levelType: EnValentineLevelType;
  readonly level: readonly string[];
}

/**
 * Returns a function that requests raffle tickets from the server, or undefined if there is no raffle now.
 * Call it before the levels count as claimed. It rejects if the request has failed.
 * `endedRun`: id of an event run that is over. Its passes may still give tickets.
 */
export const ticketGrant = new Question<
  [endedRun?: string],
  ((levels: readonly TicketLevels[]) => Promise<void>) | undefined
>(undefined);
