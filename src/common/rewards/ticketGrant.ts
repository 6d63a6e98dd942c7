import { Question } from '#framework/Question';
import type { EnValentineLevelType } from '#schema/pb';

/** The levels that hold tickets, of one track of a pass or of a room. */
export interface TicketLevels {
  readonly levelType: EnValentineLevelType;
  readonly level: readonly string[];
}

/**
 * Tickets of a raffle are its server's to grant, before what holds them counts as claimed. While there are any, its event
 * answers with what asks for them; that rejects when they were not granted. `leftRun`: what was bought in this run, which is
 * over, may still take part.
 */
export const ticketGrant = new Question<
  [leftRun?: string],
  ((levels: readonly TicketLevels[]) => Promise<void>) | undefined
>(undefined);
