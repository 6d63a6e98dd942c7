import type { Account } from '../accounts/Account';
import { isGranted } from '../save/applyUpload';

export interface Ticket {
  readonly number: number;
  /** Source of the ticket: a level of the pass, a reward of the event's room or a purchase. */
  readonly source: string;
  /** Key of the grant that added the ticket. If the grant is undone, the ticket is removed, too. */
  readonly claim: string;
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

/** Returns the player's tickets and prize in a raffle, without tickets whose grant was undone. */
export function raffleOf(account: Account, activityId: string): RaffleRun {
  const run = account.raffles.find((each) => each.activityId === activityId);
  if (!run) return { activityId, tickets: [], prize: Prize.NotDrawn };
  return { ...run, tickets: run.tickets.filter(({ claim }) => isGranted(account, claim)) };
}
