import type { Account } from '../accounts/Account';

export interface Ticket {
  readonly number: number;
  /** Source of the ticket: a level of the pass, a reward of the event's room or a purchase. */
  readonly source: string;
}

export enum Prize {
  NotDrawn = -1,
  None = 0,
  /** The only prize that this server draws. The winner gets a reward for each of their tickets. */
  Third = 3,
}

/** A player's tickets and prize in one raffle. */
export interface RaffleRun {
  readonly activityId: string;
  readonly tickets: readonly Ticket[];
  readonly prize: Prize;
}

/** Returns the player's tickets and prize in a raffle. */
export const raffleOf = ({ raffles }: Account, activityId: string): RaffleRun =>
  raffles.find((each) => each.activityId === activityId) ?? { activityId, tickets: [], prize: Prize.NotDrawn };
