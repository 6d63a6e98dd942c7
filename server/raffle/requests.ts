/*
 * Answers the three requests of the raffle: taking tickets, showing them with the result, and
 * claiming the prize. The handlers leave the rules to `raffles`, which returns a changed account,
 * and they hand that account back together with the parts of the reply. Loading the module also
 * registers how ticket rewards are added to a save.
 */
import { ResourceType } from '#framework/constants/ResourceDefine';
import { shuffle } from '#framework/utils/lists';
import { make } from '#schema/codec';
import {
  EnRewardType,
  type NcLevelTicketValentine,
  NcLevelTicketValentineSchema,
  type NcReceiveRewardValentine,
  NcReceiveRewardValentineSchema,
  type NcShowTicketValentine,
  NcShowTicketValentineSchema,
  NsLevelTicketValentineSchema,
  NsReceiveRewardValentineSchema,
  NsShowTicketValentineSchema,
} from '#schema/pb';
import { type HandlerResult, handle, type Request } from '../requests/Request';
import { rewardAdders } from '../save/rewardAdders';
import { servedSave } from '../save/servedSave';
import { raffleOf } from './RaffleRun';

/**
 * The handlers can be named here because function declarations are hoisted. As `const` functions
 * they would fail when the module loads.
 */
export const raffle = [
  handle(NcLevelTicketValentineSchema, takeTickets),
  handle(NcShowTicketValentineSchema, showTickets),
  handle(NcReceiveRewardValentineSchema, claimPrize),
];

/** Adds tickets from packs to the save. `Raffles` gives them their numbers. */
rewardAdders.set(EnRewardType.REWARD_TYPE_LOVER_REWARD_TICKET, (change, { amount }) =>
  change.addResource(ResourceType.LoverRewardTicket, amount),
);

function takeTickets({ account, body, rankings: { raffles } }: Request<NcLevelTicketValentine>): HandlerResult {
  const granted = raffles.withTickets(account, String(body.activityId), body.list);
  return { parts: [make(NsLevelTicketValentineSchema), servedSave(granted)], account: granted };
}

function showTickets({ account, body, rankings: { raffles }, random }: Request<NcShowTicketValentine>): HandlerResult {
  // This can draw the prize, so the tickets and the prize are read from `shown` and not from
  // `account`.
  const shown = raffles.withDraw(account, body.activityId);
  const { tickets, prize } = raffleOf(shown, body.activityId);
  const ticketList = shuffle(tickets, random).map(({ number }) => number);
  const totalTicket = raffles.totalTickets(body.activityId);
  const parts = [make(NsShowTicketValentineSchema, { ticketList, totalTicket, rewardLevel: prize })];
  // Compares by identity: `withDraw` must return the same object if nothing has changed, so that
  // merely looking at the tickets returns no account.
  return shown === account ? { parts } : { parts, account: shown };
}

function claimPrize({ account, body, rankings: { raffles } }: Request<NcReceiveRewardValentine>): HandlerResult {
  const { account: granted, change } = raffles.claimPrize(account, body.activityId);
  return { parts: [make(NsReceiveRewardValentineSchema, { change })], account: granted };
}
