import { Question } from '#framework/hooks/Question';
import type { EnValentineLevelType } from '#schema/pb';

/** Rewards with raffle tickets: levels of one track of a pass, or indexes in a room's list of rewards. */
export interface TicketLevels {
  readonly levelType: EnValentineLevelType;
  readonly level: readonly string[];
}

/**
 * Returns a function that requests raffle tickets from the server, or undefined if no tickets can be granted now.
 * Call the returned function before you mark the levels as claimed. It rejects if the request fails.
 * `endedRun`: id of the event run to which the levels belong, if that run is over.
 */
export const ticketGrant = new Question<
  [endedRun?: string],
  ((levels: readonly TicketLevels[]) => Promise<void>) | undefined
>(undefined);
