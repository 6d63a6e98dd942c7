import type { Account } from '../accounts/Account';
import { isGranted } from '../save/applyUpload';

export interface Ticket {
  readonly number: number;
  /** What has brought it: a level of the pass, a piece of the room, an order. */
  readonly source: string;
  /** The grant that it came with: when that is taken back, the ticket goes, too. */
  readonly claim: string;
}

export enum Prize {
  NotDrawn = -1,
  None = 0,
  /** The only one that lies in the game: goods for each ticket. */
  Third = 3,
}

/** A player's part in one raffle. */
export interface RaffleRun {
  readonly activityId: string;
  readonly tickets: readonly Ticket[];
  readonly prize: Prize;
}

/** Without the tickets whose grant never arrived. */
export function raffleOf(account: Account, activityId: string): RaffleRun {
  const run = account.raffles.find((each) => each.activityId === activityId);
  if (!run) return { activityId, tickets: [], prize: Prize.NotDrawn };
  return { ...run, tickets: run.tickets.filter(({ claim }) => isGranted(account, claim)) };
}
