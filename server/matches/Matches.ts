import { EnErrorCode } from '#schema/apiMsg';
import type { Account } from '../accounts/Account';
import type { AccountStore } from '../accounts/AccountStore';
import { isGranted } from '../accounts/isGranted';
import type { GameTables } from '../GameTables';
import { Refusal } from '../Refusal';
import { type AcceptedScore, acceptScore } from '../save/acceptScore';
import { validScore } from '../save/checkUpload';
import { type Granted, grantRewards } from '../save/grant';
import { findLetter } from '../social/letters';
import { mailOf, withMail } from '../social/Mail';
import type { World } from '../World';
import { type Contender, MatchRooms } from './MatchRooms';
import { claimOf, eventOf, type FinishedSeat, type MatchRun, runOf, type Seat, stageOfSeat } from './MatchRun';
import { matchedEvents, type SavedMatch } from './matchedEvents';
import { LAST_HIT } from './sharedGoal';

const MAX_EXTRA_LENGTH = 40;
/** Seconds after the end of an event run until the player's matches in it can be removed. */
const KEPT_SECONDS = 60 * 86_400;
/**
 * Extra seconds when the server checks if the player had enough time for the new points. Needed because uploads can be
 * late, and some actions give many points at once.
 */
const GRACE_SECONDS = 15;
/**
 * Seconds that the fastest player needs to earn the item for one point. The server uses this to check points whose
 * items were earned and spent since the last upload.
 */
const SECONDS_PER_POINT = 15;

/**
 * The matches of live events: a few players or teams collect points up to a goal and get prizes.
 * The server reads the scores from the uploaded saves.
 */
export class Matches {
  readonly rooms: MatchRooms;

  constructor(
    accounts: AccountStore,
    private readonly world: World,
    private readonly tables: GameTables,
  ) {
    this.rooms = new MatchRooms(accounts, world, tables);
  }

  /** True if this event run is announced and its event has matches. */
  hasMatches(activityId: string): boolean {
    return this.world.events.some((each) => each.activityId === activityId && matchedEvents.has(each.type));
  }

  /** The player's matches in an event. Throws if the event cannot be played now. */
  openRunOf(account: Account, activityId: string): MatchRun {
    const run = runOf(account, activityId) ?? this.newRun(activityId);
    if (run.begin <= this.now && this.now < run.end) return run;
    throw new Refusal(EnErrorCode.CODE_ACTIVITY_END, `event ${activityId} is not running`);
  }

  /**
   * Adds the player to a match. Changes nothing if the player has joined it before, because the first response may have
   * been lost.
   */
  withSeat(account: Account, run: MatchRun, match: number, stage = match): Account {
    if (run.seats.some((seat) => seat.match === match)) return account;
    if (eventOf(run).goal(this.tables, stage) <= 0)
      throw new Refusal(EnErrorCode.CODE_INVALID_PARAM, `${run.activityId} has no match ${match}`);
    const others = account.matches.filter(
      ({ activityId, end }) => activityId !== run.activityId && end + KEPT_SECONDS > this.now,
    );
    const seats = [...run.seats, this.rooms.seatFor(account, run, match, stage)];
    return { ...account, matches: [...others, { ...run, seats }] };
  }

  /**
   * Updates the scores from the player's save, and sends prizes by mail that were not claimed in time. Also updates
   * scores after the end of the event, because the save may be uploaded late.
   */
  withNewScores(account: Account): Account {
    const matches = account.matches.map((run) => this.withSavedScore(account, run));
    const isNews = matches.some((run, i) => run !== account.matches[i]);
    return this.withMailedRewards(isNews ? { ...account, matches } : account);
  }

  /** Grants the prize of a match. The server decides the place, not the request. */
  claimReward(before: Account, activityId: string, match: number): Granted {
    const account = this.withNewScores(before);
    const run = runOf(account, activityId);
    const seat = run?.seats.find((each) => each.match === match);
    if (!run || !seat)
      throw new Refusal(EnErrorCode.CODE_INVALID_REWARD, `player ${account.uid} has not joined match ${match}`);
    const { claim, rewards } = this.findReward(account, run, seat);
    if (isGranted(account, claim)) throw new Refusal(EnErrorCode.CODE_GOT_REWARD, `${claim} was claimed before`);
    if (rewards.length === 0)
      throw new Refusal(EnErrorCode.CODE_INVALID_REWARD, `the player has no prize for ${claim}`);
    return grantRewards(account, rewards, claim);
  }

  /**
   * Sends prizes and bought gifts by mail that were not claimed while the event was visible. Gifts of unfinished matches
   * are missing, because the game grants them itself.
   */
  private withMailedRewards(account: Account): Account {
    const seats = account.matches
      .filter(({ hides }) => hides <= this.now)
      .flatMap((run) => run.seats.map((seat) => ({ run, seat })))
      .filter(({ run, seat }) => !isGranted(account, claimOf(run, seat)));
    return seats.reduce((kept, { run, seat }) => {
      const { claim, rewards, place } = this.findReward(kept, run, seat);
      const letter = findLetter('match');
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
      throw new Refusal(EnErrorCode.CODE_ACTIVITY_NOT_FOUND, `there is no event "${activityId}" with matches`);
    const { type, startTime: begin, endTime: end, endShowTime: hides } = event;
    return { activityId, type, begin, end, hides, seats: [] };
  }

  /**
   * Finds the rewards that the player can claim at the end of the match: the prize for the place, and the gifts that the
   * player has bought in the match.
   */
  private findReward(account: Account, run: MatchRun, seat: Seat) {
    const claim = claimOf(run, seat);
    const end = this.findResult(account, run, seat);
    if (!end) return { claim, rewards: [] };
    const event = matchedEvents.get(run.type);
    const prize = event?.rewardsOf(this.tables, stageOfSeat(seat), end.place, end) ?? [];
    const bought = [...(event?.giftsOf?.(this.tables, seat) ?? [])].flatMap(([rewardName, gift]) =>
      isGranted(account, claimOf(run, seat, rewardName)) ? gift : [],
    );
    return { claim, rewards: [...prize, ...bought], place: end.place };
  }

  /** Returns the player's seat with its final place. undefined if it has no final place yet. */
  private findResult(account: Account, run: MatchRun, seat: Seat): FinishedSeat | undefined {
    const { place } = seat;
    if (!matchedEvents.get(run.type)?.hasSharedGoal) return place === undefined ? undefined : { ...seat, place };
    const standings = this.rooms.isOpen(seat) ? this.rooms.standings(account, run, seat) : [];
    const index = standings.findIndex(({ userId }) => userId === account.uid);
    const own = standings[index];
    if (!own || !standings.some(({ extra }) => extra === LAST_HIT)) return undefined;
    return { ...seat, place: index + 1, score: own.value, extra: own.extra ?? '' };
  }

  private withSavedScore(account: Account, run: MatchRun): MatchRun {
    const seat = run.seats.at(-1);
    const event = matchedEvents.get(run.type);
    if (!event || !seat) return run;
    const updatedSeat = event.hasSharedGoal ? this.withPoints(account, run, seat) : this.withScore(account, run, seat);
    return updatedSeat === seat ? run : { ...run, seats: [...run.seats.slice(0, -1), updatedSeat] };
  }

  /** Updates the seat with the score of the save, and with the place if the match is over. */
  private withScore(account: Account, run: MatchRun, seat: Seat): Seat {
    const { goal, placeOf, maxPointsPerSecond, scoreIn } = eventOf(run);
    // In team matches, points still count after the end of the match, as long as the prize is not claimed. The player
    // may have collected them before the game knew of the end.
    const isSettled = seat.over === undefined ? seat.place !== undefined : isGranted(account, claimOf(run, seat));
    if (isSettled || !this.rooms.isOpen(seat)) return seat;
    const saved = scoreIn(account.save.parts, run.activityId);
    const limits = maxPointsPerSecond && {
      now: this.now,
      begin: seat.opens,
      maxPerSecond: maxPointsPerSecond,
      graceSeconds: GRACE_SECONDS,
    };
    const count = (reportedScore: number): AcceptedScore =>
      limits ? acceptScore(reportedScore, seat, account, limits) : { score: reportedScore };
    const scoredSeat = withAcceptedScore(
      seat,
      goal(this.tables, stageOfSeat(seat)),
      Math.min(this.now, run.end),
      saved,
      count,
    );
    if (scoredSeat === seat && (!placeOf || seat.over !== undefined)) return seat;
    return this.findEnd(account, run, scoredSeat, seat.since) ?? scoredSeat;
  }

  /**
   * Adds the final place if the match is over. If other players can end the match, also finds the time at which it
   * ended, so that all players get the same result.
   */
  private findEnd(account: Account, run: MatchRun, seat: Seat, since: number): Seat | undefined {
    const { goal, placeOf = placeAtGoal } = eventOf(run);
    const placeIn = (state: Seat) =>
      placeOf(this.rooms.standings(account, run, state), account.uid, goal(this.tables, stageOfSeat(seat)));
    const place = placeIn(seat);
    if (place === undefined) return undefined;
    if (placeOf === placeAtGoal || seat.over !== undefined) return { ...seat, place };
    let [running, over] = [since, Math.min(this.now, run.end)];
    while (over - running > 1) {
      const middle = Math.floor((running + over) / 2);
      if (placeIn({ ...seat, over: middle }) === undefined) running = middle;
      else over = middle;
    }
    return { ...seat, over, place: placeIn({ ...seat, over }) ?? place };
  }

  /**
   * Counts the player's points for a shared goal. Each point costs an item. So the server accepts a point only if the
   * save contains one item less, or if the player had enough time to earn another item.
   */
  private withPoints(account: Account, run: MatchRun, seat: Seat): Seat {
    const { goal, scoreIn } = eventOf(run);
    const saved = scoreIn(account.save.parts, run.activityId);
    if (saved?.match !== seat.match) return seat;
    const { unspentItems: unspentNow = 0, score } = saved;
    const { points = [], purse: unspentBefore = unspentNow, since } = seat;
    const now = Math.min(this.now, run.end);
    const spent = Math.max(0, unspentBefore - unspentNow);
    const gathered = Math.floor(Math.max(0, now - since) / SECONDS_PER_POINT);
    const most = Math.min(goal(this.tables, seat.match), validScore(score));
    const newPoints = this.rooms.isOpen(seat) ? most - points.length : 0;
    const earned = Math.max(0, Math.min(newPoints, spent + gathered));
    const missingPoints = earned && this.rooms.countMissingPoints(account, run, seat);
    const more = Math.min(earned, missingPoints);
    // Adds a fraction of a second to the time. Earlier uploads get a smaller fraction, so that points of the same
    // second keep their order.
    const time = now + 1 - missingPoints / (goal(this.tables, seat.match) + 1);
    if (!more && unspentNow === seat.purse) return seat;
    const all = [...points, ...Array<number>(more).fill(time)];
    // Points for items from earlier uploads need no time. Time that the other points do not need counts for later
    // uploads.
    const used = SECONDS_PER_POINT * Math.max(0, more - spent);
    return { ...seat, points: all, score: all.length, since: since + used, purse: unspentNow };
  }
}

function withAcceptedScore(
  seat: Seat,
  goal: number,
  now: number,
  saved: SavedMatch | undefined,
  count: (reportedScore: number) => AcceptedScore,
): Seat {
  const { match = seat.match } = saved ?? {};
  if (!saved || match < seat.match) return seat;
  // The save already contains a later match, so this match is over.
  const isOver = match > seat.match;
  const { score, until } = count(isOver ? goal : Math.min(goal, validScore(saved.score)));
  const extra = isOver ? seat.extra : saved.extra?.slice(0, MAX_EXTRA_LENGTH);
  if (score === seat.score && extra === seat.extra) return seat;
  const since = score === seat.score ? seat.since : now;
  return { ...seat, score, since, ...(until && { until }), ...(extra !== undefined && { extra }) };
}

/** Place of a player who has reached the goal. undefined before. */
function placeAtGoal(standings: readonly Contender[], uid: string, goal: number): number | undefined {
  const index = standings.findIndex(({ userId }) => userId === uid);
  return (standings[index]?.value ?? 0) >= goal ? index + 1 : undefined;
}
