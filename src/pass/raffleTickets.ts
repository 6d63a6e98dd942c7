import { ticketGrant } from '#common/rewards/ticketGrant';
import { EnRewardType, type RewardItem, EnValentineLevelType as Ticket } from '#schema/pb';
import { PassReward, type Track } from './PassReward';

const TICKET_TYPES: Readonly<Record<Track, Ticket>> = {
  [PassReward.Normal]: Ticket.VALENTINE_LEVEL_NORMAL_PASS,
  [PassReward.Middle]: Ticket.VALENTINE_LEVEL_MIDDLE_PASS,
  [PassReward.High]: Ticket.VALENTINE_LEVEL_HEIGHT_PASS,
};

interface Claim {
  readonly track: Track;
  readonly level: { readonly id: string };
  readonly rewards: readonly RewardItem[];
}

const isTicket = ({ type }: RewardItem): boolean => type === EnRewardType.REWARD_TYPE_LOVER_REWARD_TICKET;

/** True if the rewards contain raffle tickets and the raffle of the past event run is still open. */
export const hasTicketsOfOpenRaffle = (claims: readonly Claim[], leftRunId: string): boolean =>
  claims.some(({ rewards }) => rewards.some(isTicket)) && ticketGrant.ask(leftRunId) !== undefined;

/**
 * Requests the raffle tickets among the rewards from the server. Rejects if the request fails, so that the rewards stay
 * unclaimed.
 */
export async function requestRaffleTickets(claims: readonly Claim[], leftRunId?: string): Promise<void> {
  const grant = ticketGrant.ask(leftRunId);
  if (!grant) return;
  const levels = new Map<Ticket, string[]>();
  for (const { track, level, rewards } of claims) {
    if (!rewards.some(isTicket)) continue;
    levels.set(TICKET_TYPES[track], [...(levels.get(TICKET_TYPES[track]) ?? []), level.id]);
  }
  if (levels.size) await grant([...levels].map(([levelType, level]) => ({ levelType, level })));
}
