import { ResourceType } from '#framework/constants/ResourceDefine';
import { EnErrorCode } from '#schema/apiMsg';
import { EnActivityType, type RewardItem, type ValentineData } from '#schema/pb';
import type { Account } from '../accounts/Account';
import type { AccountIndex } from '../accounts/AccountIndex';
import type { AccountStore } from '../accounts/AccountStore';
import { isGranted } from '../accounts/isGranted';
import type { GameTables } from '../GameTables';
import { Refusal } from '../Refusal';
import { type Granted, grantRewards, withGrant } from '../save/grant';
import { SaveChange } from '../save/SaveChange';
import { findLetter } from '../social/letters';
import { mailOf, withMail } from '../social/Mail';
import type { LiveEvent, World } from '../World';
import { Prize, type RaffleRun, raffleOf, type Ticket } from './RaffleRun';
import { isPaidFor, readTicketSources, type TicketEvent, ticketsIn, ticketsOf } from './ticketsOf';
import { TICKETS_PER_WINNER } from './ticketsPerWinner';

/** Number of tickets that all simulated players together have at the end. */
const SIMULATED_TICKETS = 2400;
/** Row of "packArrays" with the bundle that a winner gets for each ticket. */
export const THIRD_PRIZE_ROW = '9990037';
/** Number of raffles that are stored for a player. */
const KEPT_RAFFLES = 3;

/** The raffle of a live event. Gives players numbered tickets, and draws their prizes after the end of the raffle. */
export class Raffles {
  private readonly members: AccountIndex;
  /** Last ticket number by the id of the raffle. */
  private readonly last = new Map<string, number>();

  constructor(
    accounts: AccountStore,
    private readonly world: World,
    private readonly tables: GameTables,
    private readonly random: () => number,
  ) {
    this.members = accounts.indexBy(({ raffles }) => raffles.map(({ activityId }) => activityId));
  }

  /** Grants the tickets of the given pass levels and room rewards. Each of them gives its tickets only once. */
  withTickets(account: Account, eventId: string, requestedLevels: readonly ValentineData[]): Account {
    const { raffle, event } = this.findOpenRaffle(eventId, requestedLevels);
    const run = this.addPackTickets(account, raffle);
    const had = new Set(run.tickets.map(({ source }) => source));
    const ticketSources = readTicketSources(account.save.parts, event, this.tables);
    const requestedTickets = new Map(
      requestedLevels.flatMap(({ levelType, level }) =>
        level.map((each) => [`${levelType}:${each}`, { levelType, each }]),
      ),
    );
    const due = [...requestedTickets]
      .filter(([source]) => !had.has(source))
      .flatMap(([source, { levelType, each }]) =>
        Array<string>(ticketsOf(levelType, each, ticketSources)).fill(source),
      );
    if (due.length === 0) {
      const hadTickets = [...requestedTickets.keys()].some((source) => had.has(source));
      throw new Refusal(
        hadTickets ? EnErrorCode.CODE_GOT_REWARD : EnErrorCode.CODE_INVALID_REWARD,
        `the player can claim no tickets in raffle ${raffle.activityId}`,
      );
    }
    const tickets = [...run.tickets, ...this.createTickets(raffle, due)];
    const change = new SaveChange(account.save.parts);
    const { resMap } = change.resources;
    const held = resMap.find(({ type }) => type === ResourceType.LoverRewardTicket)?.value ?? 0;
    // Replaces the number of tickets in the save, because tickets of earlier raffles are worthless.
    change.addResource(ResourceType.LoverRewardTicket, tickets.length - held);
    return withGrant(withRun(account, { ...run, tickets }), change.changedParts());
  }

  /**
   * Returns the account with its current tickets. After the end of the raffle, also draws the player's prize if it is
   * not drawn yet.
   */
  withDraw(account: Account, activityId: string): Account {
    const raffle = this.findRaffle(activityId);
    const run = this.addPackTickets(account, raffle);
    if (run.prize !== Prize.NotDrawn || this.now < raffle.endTime) return withRun(account, run);
    return withRun(account, this.drawPrize(run));
  }

  /** Adds the tickets of delivered packs to the raffle. So they count even if the player never opens the raffle. */
  withPackTickets(account: Account): Account {
    const isOpen = (raffle: LiveEvent) =>
      isRaffle(raffle) && raffle.startTime <= this.now && this.isShown(raffle.activityId);
    return this.world.events
      .filter(isOpen)
      .reduce((kept, raffle) => withRun(kept, this.addPackTickets(kept, raffle)), account);
  }

  /**
   * Sends prizes by mail that were not claimed in time. Draws the prize first if the player has not opened the raffle
   * since its end.
   */
  withMailedRewards(account: Account): Account {
    const letter = findLetter('raffle');
    const over = account.raffles.filter(({ activityId }) => !this.isShown(activityId));
    return over.reduce((kept, { activityId }) => {
      const claim = claimOf(activityId);
      const run = raffleOf(kept, activityId);
      if (!letter || !run.tickets.length || run.prize === Prize.None || isGranted(kept, claim)) return kept;
      const settled = run.prize === Prize.NotDrawn ? this.drawPrize(run) : run;
      const account = withRun(kept, settled);
      const prize = this.rewardFor(settled);
      if (!prize) return account;
      const mail = { ...mailOf(letter, this.now, this.tables), rewards: [prize] };
      return { ...withMail(account, mail), claimed: [...account.claimed, claim] };
    }, account);
  }

  /**
   * Returns the highest ticket number of a real player, or the number of simulated tickets if that is larger. The next
   * ticket gets the next number.
   */
  totalTickets(activityId: string): number {
    const raffle = this.findRaffle(activityId);
    return Math.max(this.lastOf(activityId), this.simulatedTickets(raffle));
  }

  /** Grants the player's prize. Throws if there is none, or if it was granted before. */
  claimPrize(account: Account, activityId: string): Granted {
    const prize = this.rewardFor(raffleOf(account, this.findRaffle(activityId).activityId));
    const claim = claimOf(activityId);
    if (isGranted(account, claim)) throw new Refusal(EnErrorCode.CODE_GOT_REWARD, `${claim} was claimed before`);
    if (!prize) throw new Refusal(EnErrorCode.CODE_INVALID_REWARD, `the player has no prize for ${claim}`);
    return grantRewards(account, [prize], claim);
  }

  private drawPrize(run: RaffleRun): RaffleRun {
    const isDrawn = run.tickets.map(() => this.random() * TICKETS_PER_WINNER < 1).includes(true);
    return { ...run, prize: isDrawn ? Prize.Third : Prize.None };
  }

  /** The reward of a winner, multiplied by the number of tickets. undefined if the player has not won. */
  private rewardFor({ prize, tickets }: RaffleRun): RewardItem | undefined {
    const [bundle = ''] = this.tables.row('packArrays', THIRD_PRIZE_ROW)?.unlockprice ?? [];
    const [reward] = this.tables.bundle(String(bundle)) ?? [];
    return prize === Prize.Third && reward ? { ...reward, amount: reward.amount * tickets.length } : undefined;
  }

  private isShown(activityId: string): boolean {
    return this.world.events.some((each) => each.activityId === activityId && this.now < (each.endShowTime ?? 0));
  }

  private get now(): number {
    return this.world.clock.now();
  }

  private findRaffle(activityId: string): LiveEvent {
    const raffle = this.world.events.find((each) => each.activityId === activityId && isRaffle(each));
    if (!raffle) throw new Refusal(EnErrorCode.CODE_ACTIVITY_NOT_FOUND, `unknown raffle "${activityId}"`);
    return raffle;
  }

  /**
   * Finds the raffle for the tickets of an event. Throws if the tickets cannot be claimed now.
   * Tickets of paid tracks can be claimed until the draw, others only while the event is visible.
   */
  private findOpenRaffle(
    eventId: string,
    requestedLevels: readonly ValentineData[],
  ): { readonly raffle: LiveEvent; readonly event: TicketEvent } {
    const { events } = this.world;
    const event = events.find(({ activityId }) => activityId === eventId);
    const raffle = events.find((each) => isRaffle(each) && each.activityParam === eventId);
    const isOpen = (from = 0, until = 0) => from <= this.now && this.now < until;
    if (raffle && isOpen(raffle.startTime, raffle.endTime)) {
      if (event && isOpen(event.startTime, event.endShowTime)) return { raffle, event };
      if (requestedLevels.every(({ levelType }) => isPaidFor(levelType)))
        return { raffle, event: { activityId: eventId, activityParam: '' } };
    }
    throw new Refusal(EnErrorCode.CODE_ACTIVITY_END, `no raffle accepts tickets of event ${eventId} now`);
  }

  /** Adds the tickets of packs that were delivered since the last call. */
  private addPackTickets(account: Account, raffle: LiveEvent): RaffleRun {
    const run = raffleOf(account, raffle.activityId);
    if (this.now >= raffle.endTime && run.prize !== Prize.NotDrawn) return run;
    const had = new Set(run.tickets.map(({ source }) => source));
    const bought = account.orders.flatMap(({ orderId, rewards, time = 0 }) => {
      const source = `order:${orderId}`;
      const isOfRun = raffle.startTime <= time && time < raffle.endTime && !had.has(source);
      const count = isOfRun && isGranted(account, source) ? ticketsIn(rewards) : 0;
      return count ? this.createTickets(raffle, Array<string>(count).fill(source)) : [];
    });
    return bought.length ? { ...run, tickets: [...run.tickets, ...bought] } : run;
  }

  private createTickets(raffle: LiveEvent, sources: readonly string[]): readonly Ticket[] {
    const first = this.totalTickets(raffle.activityId) + 1;
    this.last.set(raffle.activityId, first + sources.length - 1);
    return sources.map((source, i) => ({ number: first + i, source }));
  }

  private lastOf(activityId: string): number {
    const known = this.last.get(activityId);
    if (known !== undefined) return known;
    const numbers = this.members
      .of(activityId)
      .flatMap(({ raffles }) => raffles.filter((run) => run.activityId === activityId))
      .flatMap(({ tickets }) => tickets.map(({ number }) => number));
    const last = numbers.reduce((most, number) => Math.max(most, number), 0);
    this.last.set(activityId, last);
    return last;
  }

  /** Number of tickets of simulated players. It grows evenly until the event that gives the tickets disappears. */
  private simulatedTickets({ startTime, endTime, activityParam }: LiveEvent): number {
    const event = this.world.events.find(({ activityId }) => activityId === activityParam);
    const until = event?.endShowTime ?? Math.min(this.now, endTime);
    const elapsedShare = (Math.min(this.now, until) - startTime) / Math.max(1, until - startTime);
    return Math.floor(SIMULATED_TICKETS * Math.max(0, elapsedShare));
  }
}

const claimOf = (activityId: string): string => `raffle:${activityId}`;
const isRaffle = ({ type }: LiveEvent): boolean => type === EnActivityType.ACTIVITY_TYPE_RAFFLE;

function withRun(account: Account, run: RaffleRun): Account {
  const known = account.raffles.find(({ activityId }) => activityId === run.activityId);
  const { prize, tickets } = known ?? { prize: Prize.NotDrawn, tickets: [] };
  const isSame = tickets.length === run.tickets.length && tickets.every((ticket, i) => ticket === run.tickets[i]);
  if (isSame && run.prize === prize) return account;
  const others = account.raffles.filter((each) => each !== known);
  return { ...account, raffles: [...others, run].slice(-KEPT_RAFFLES) };
}
