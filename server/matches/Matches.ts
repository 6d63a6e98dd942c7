import { EnErrorCode } from '#schema/apiMsg';
import type { Account } from '../accounts/Account';
import type { AccountStore } from '../accounts/AccountStore';
import type { GameTables } from '../GameTables';
import { Refusal } from '../Refusal';
import { type AcceptedScore, acceptScore } from '../save/acceptScore';
import { isGranted } from '../save/applyUpload';
import { validScore } from '../save/checkUpload';
import { type Granted, grantRewards } from '../save/grant';
import { findLetter } from '../social/letters';
import { mailOf, withMail } from '../social/Mail';
import type { World } from '../World';
import { claimOf, type End, eventOf, levelOf, type MatchRun, runOf, type Seat } from './MatchRun';
import { matchedEvents, type SavedMatch } from './matchedEvents';
import { type Contender, Rooms } from './Rooms';
import { LAST } from './sharedGoal';

/** Letters of what others see beside a score. */
const MOST_EXTRA = 40;
/** Results are asked for later; nobody asks after so many seconds. */
const REMEMBERED = 60 * 86_400;
/**
 * Seconds before the last save whose points may come with this one: a bad line holds saves back, and for some taps one can be
 * quicker than for long.
 */
const GRACE = 15;
/** Seconds in which the quickest fingers earn the price of a point: who was long without a line has earned many. */
const DILIGENT = 15;

interface Payment extends Granted {
  /** Nothing when play has ended before the goal was reached. */
  readonly place: number | undefined;
}

/**
 * The matches of live events: a few people race for a goal, and the places bring prizes. Nothing of it runs by itself:
 * scores are noted when a save arrives, and whoever reaches the goal has his place from that moment on.
 */
export class Matches {
  readonly rooms: Rooms;

  constructor(
    accounts: AccountStore,
    private readonly world: World,
    private readonly tables: GameTables,
  ) {
    this.rooms = new Rooms(accounts, world, tables);
  }

  /** Whether an event of the calendar has matches. */
  isIt(activityId: string): boolean {
    return this.world.events.some((each) => each.activityId === activityId && matchedEvents.has(each.type));
  }

  /** The player's matches in an event that he can play now. */
  runningOf(account: Account, activityId: string): MatchRun {
    const run = runOf(account, activityId) ?? this.newRun(activityId);
    if (run.begin <= this.now && this.now < run.end) return run;
    throw new Refusal(EnErrorCode.CODE_ACTIVITY_END, `${activityId} does not run now`);
  }

  /** The account with a seat in that match; who has one keeps it, so a lost answer does no harm. */
  joined(account: Account, run: MatchRun, match: number, stage = match): Account {
    if (run.seats.some((seat) => seat.match === match)) return account;
    if (eventOf(run).goal(this.tables, stage) <= 0)
      throw new Refusal(EnErrorCode.CODE_INVALID_PARAM, `${run.activityId} has no match ${match}`);
    const others = account.matches.filter(
      ({ activityId, end }) => activityId !== run.activityId && end + REMEMBERED > this.now,
    );
    const seats = [...run.seats, this.rooms.seatFor(account, run, match, stage)];
    return { ...account, matches: [...others, { ...run, seats }] };
  }

  /** Reads the scores out of a save that has just arrived; after the end it tells what was done before. */
  noted(account: Account): Account {
    const matches = account.matches.map((run) => this.heard(account, run));
    const isNews = matches.some((run, i) => run !== account.matches[i]);
    return this.withForgottenPrizes(isNews ? { ...account, matches } : account);
  }

  /** Pays what a match has brought, once; the place is the one that was noted here. */
  paid(before: Account, activityId: string, match: number): Payment {
    const account = this.noted(before);
    const run = runOf(account, activityId);
    const seat = run?.seats.find((each) => each.match === match);
    if (!run || !seat) throw new Refusal(EnErrorCode.CODE_INVALID_REWARD, `${account.uid} has not played ${match}`);
    const { claim, prizes, place } = this.dueFor(account, run, seat);
    if (isGranted(account, claim)) throw new Refusal(EnErrorCode.CODE_GOT_REWARD, `${claim} was paid`);
    if (prizes.length === 0) throw new Refusal(EnErrorCode.CODE_INVALID_REWARD, `nothing is due for ${claim}`);
    return { ...grantRewards(account, prizes, claim), place };
  }

  /** Prizes that were not fetched while the event showed lie in the mail. */
  private withForgottenPrizes(account: Account): Account {
    const seats = account.matches
      .filter(({ hides }) => hides <= this.now)
      .flatMap((run) => run.seats.map((seat) => ({ run, seat })))
      .filter(({ run, seat }) => !isGranted(account, claimOf(run, seat)));
    return seats.reduce((kept, { run, seat }) => {
      const { claim, prizes: rewards, place } = this.dueFor(kept, run, seat);
      const letter = findLetter(place ? 'match' : 'matchGifts');
      if (!letter || rewards.length === 0 || isGranted(kept, claim)) return kept;
      const content = letter.content.replace('{rank}', String(place));
      const mail = { ...mailOf({ ...letter, content }, this.now, this.tables), rewards };
      return { ...withMail(kept, mail), claimed: [...kept.claimed, claim] };
    }, account);
  }

  private get now(): number {
    return this.world.clock.now();
  }

  private newRun(activityId: string): MatchRun {
    const event = this.world.events.find((each) => each.activityId === activityId && matchedEvents.has(each.type));
    if (!event)
      throw new Refusal(EnErrorCode.CODE_ACTIVITY_NOT_FOUND, `no event "${activityId}" with matches is listed`);
    const { type, startTime: begin, endTime: end, endShowTime: hides } = event;
    return { activityId, type, begin, end, hides, seats: [] };
  }

  /**
   * The prize of the place, with the gifts that the player alone holds. After play these come also without a place, by a
   * claim of their own: that he had arrived may become known later.
   */
  private dueFor(account: Account, run: MatchRun, seat: Seat) {
    const end = this.finishOf(account, run, seat);
    const event = matchedEvents.get(run.type);
    const gifts = claimOf(run, seat, 'gifts');
    const isOver = (end || run.end <= this.now) && !isGranted(account, gifts);
    const held = [...((isOver && event?.giftsOf?.(this.tables, seat)) || [])].flatMap(([thing, gift]) =>
      isGranted(account, claimOf(run, seat, thing)) ? gift : [],
    );
    if (!end) return { claim: gifts, prizes: held };
    const prizes = event?.prizesOf(this.tables, levelOf(seat), end.place, end) ?? [];
    return { claim: claimOf(run, seat), prizes: [...prizes, ...held], place: end.place };
  }

  /** The player's seat as the match has left it; nothing before the goal is reached. */
  private finishOf(account: Account, run: MatchRun, seat: Seat): End | undefined {
    const { place } = seat;
    if (!matchedEvents.get(run.type)?.shared) return place === undefined ? undefined : { ...seat, place };
    const standings = this.rooms.isOpen(seat) ? this.rooms.standings(account, run, seat) : [];
    const index = standings.findIndex(({ userId }) => userId === account.uid);
    const own = standings[index];
    if (!own || !standings.some(({ extra }) => extra === LAST)) return undefined;
    return { ...seat, place: index + 1, score: own.value, extra: own.extra ?? '' };
  }

  private heard(account: Account, run: MatchRun): MatchRun {
    const seat = run.seats.at(-1);
    const event = matchedEvents.get(run.type);
    if (!event || !seat) return run;
    const news = event.shared ? this.withPoints(account, run, seat) : this.withScore(account, run, seat);
    return news === seat ? run : { ...run, seats: [...run.seats.slice(0, -1), news] };
  }

  /** The seat with the score that the save tells of, and with its place once the match is over. */
  private withScore(account: Account, run: MatchRun, seat: Seat): Seat {
    const { goal, placeOf, quickest, scoreIn } = eventOf(run);
    // Others may have ended it while the game, which had not heard of that, has earned the points that were missing.
    const isSettled = seat.over === undefined ? seat.place !== undefined : isGranted(account, claimOf(run, seat));
    if (isSettled || !this.rooms.isOpen(seat)) return seat;
    const saved = scoreIn(account.save.parts, run.activityId);
    const pace = quickest && { now: this.now, begin: seat.opens, maxPerSecond: quickest, graceSeconds: GRACE };
    const count = (told: number): AcceptedScore => (pace ? acceptScore(told, seat, account, pace) : { score: told });
    const heard = scored(seat, goal(this.tables, levelOf(seat)), Math.min(this.now, run.end), saved, count);
    if (heard === seat && (!placeOf || seat.over !== undefined)) return seat;
    return this.endOf(account, run, heard, seat.since) ?? heard;
  }

  /** The seat with its place, once the match is over; where others end it as well, it is over for all at one moment. */
  private endOf(account: Account, run: MatchRun, seat: Seat, since: number): Seat | undefined {
    const { goal, placeOf = arrival } = eventOf(run);
    const placeIn = (state: Seat) =>
      placeOf(this.rooms.standings(account, run, state), account.uid, goal(this.tables, levelOf(seat)));
    const place = placeIn(seat);
    if (place === undefined) return undefined;
    if (placeOf === arrival || seat.over !== undefined) return { ...seat, place };
    let [running, over] = [since, Math.min(this.now, run.end)];
    while (over - running > 1) {
      const middle = Math.floor((running + over) / 2);
      if (placeIn({ ...seat, over: middle }) === undefined) running = middle;
      else over = middle;
    }
    return { ...seat, over, place: placeIn({ ...seat, over }) ?? place };
  }

  /** Of points that the save tells of, those count that were paid for: in part with what came since the last save. */
  private withPoints(account: Account, run: MatchRun, seat: Seat): Seat {
    const { goal, scoreIn } = eventOf(run);
    const saved = scoreIn(account.save.parts, run.activityId);
    if (saved?.match !== seat.match) return seat;
    const { purse: left = 0, score } = saved;
    const { points = [], purse = left, since } = seat;
    const now = Math.min(this.now, run.end);
    const spent = Math.max(0, purse - left);
    const gathered = Math.floor(Math.max(0, now - since) / DILIGENT);
    const most = Math.min(goal(this.tables, seat.match), validScore(score));
    const news = this.rooms.isOpen(seat) ? most - points.length : 0;
    const earned = Math.max(0, Math.min(news, spent + gathered));
    const open = earned && this.rooms.openPoints(account, run, seat);
    const more = Math.min(earned, open);
    // Of points that come in one second those are the earlier ones that were told first.
    const time = now + 1 - open / (goal(this.tables, seat.match) + 1);
    if (!more && left === seat.purse) return seat;
    const all = [...points, ...Array<number>(more).fill(time)];
    // Time in which nothing was gathered and spent at once stays for what comes later.
    const used = DILIGENT * Math.max(0, more - spent);
    return { ...seat, points: all, score: all.length, since: since + used, purse: left };
  }
}

function scored(
  seat: Seat,
  goal: number,
  now: number,
  saved: SavedMatch | undefined,
  count: (told: number) => AcceptedScore,
): Seat {
  if (!saved || saved.match < seat.match) return seat;
  // Who plays a later match already has finished this one when nobody could hear of it.
  const isOver = saved.match > seat.match;
  const { score, until } = count(isOver ? goal : Math.min(goal, validScore(saved.score)));
  const extra = isOver ? seat.extra : saved.extra?.slice(0, MOST_EXTRA);
  if (score === seat.score && extra === seat.extra) return seat;
  const since = score === seat.score ? seat.since : now;
  return { ...seat, score, since, ...(until && { until }), ...(extra !== undefined && { extra }) };
}

/** Whoever reaches the goal stands behind all who are there. */
function arrival(standings: readonly Contender[], uid: string, goal: number): number | undefined {
  const index = standings.findIndex(({ userId }) => userId === uid);
  return (standings[index]?.value ?? 0) >= goal ? index + 1 : undefined;
}
