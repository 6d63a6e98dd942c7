import type { Account } from '../accounts/Account';
import type { AccountIndex } from '../accounts/AccountIndex';
import type { AccountStore } from '../accounts/AccountStore';
import { ExpiringMap } from '../ExpiringMap';
import type { GameTables } from '../GameTables';
import type { Entrant } from '../rank/Rankings';
import type { World } from '../World';
import { eventOf, type Leaver, levelOf, type MatchRun, runOf, type Seat } from './MatchRun';
import { matchedEvents } from './matchedEvents';
import { type Racer, racersOf } from './racers';
import { sharesOf } from './sharedGoal';

/** Somebody in a match, as the list shows him. */
export type Contender = Entrant & {
  readonly since: number;
  readonly extra?: string;
  /** From 0, the same for the whole match, whoever leaves it: teams are made of it. */
  readonly chair: number;
  /** Of an invented neighbour, and where all share one goal: when he comes to each point. */
  readonly points?: readonly number[];
};

/**
 * Who plays together. Players who look for the same match at the same time meet; invented neighbours, who hang on the
 * clock alone, take the places that are left.
 */
export class Rooms {
  private readonly racers: ExpiringMap<readonly Racer[]>;
  /** The players by the matches and rooms that they are in. */
  private readonly members: AccountIndex;

  constructor(
    accounts: AccountStore,
    private readonly world: World,
    private readonly tables: GameTables,
  ) {
    this.racers = new ExpiringMap(3600, () => world.clock.now());
    this.members = accounts.indexBy(({ matches }) =>
      matches.flatMap(({ activityId, seats }) =>
        seats.flatMap((seat) => [matchOf(activityId, levelOf(seat)), seat.room]),
      ),
    );
  }

  isOpen({ opens }: Seat): boolean {
    return opens <= this.world.clock.now();
  }

  /** A seat among those who wait, or in a new room. */
  seatFor({ uid }: Account, run: MatchRun, match: number, stage = match): Seat {
    const { seats, opensAfter, shared, guided } = eventOf(run);
    // Somebody must be there to reach a shared goal when play ends.
    const most = shared ? seats - 1 : seats;
    const waiting = this.players(
      matchOf(run.activityId, stage),
      run,
      (seat) => levelOf(seat) === stage && !this.isOpen(seat),
    );
    const free = waiting.find(({ seat }) => waiting.filter((each) => each.seat.room === seat.room).length < most);
    const now = this.world.clock.now();
    const opens = free?.seat.opens ?? now + (match === guided ? 0 : opensAfter);
    const room = free?.seat.room ?? `${run.activityId}:${stage}:${uid}:${now}`;
    const taken = waiting.flatMap(({ seat }) => (seat.room === room ? [seat.chair] : []));
    const chair = Array.from({ length: seats }, (_, i) => i).find((each) => !taken.includes(each)) ?? 0;
    return { match, ...(stage !== match && { stage }), room, chair, opens, score: 0, since: opens };
  }

  /** What a goal that all share still takes; of what is told after the end of play, too. */
  openPoints(account: Account, run: MatchRun, seat: Seat): number {
    const standings = this.standings(account, run, seat, Math.min(this.world.clock.now(), run.end));
    return eventOf(run).goal(this.tables, seat.match) - standings.reduce((sum, { value }) => sum + value, 0);
  }

  /** The best first; of equal ones who was there first. Always as many as the match has seats. */
  standings(account: Account, run: MatchRun, seat: Seat, until = this.endOf(run)): readonly Contender[] {
    const { goal, shared } = eventOf(run);
    const neighbours = this.neighbours(run, seat);
    const all: Omit<Contender, 'chair'>[] = [...neighbours];
    this.partsIn(account, run, seat).forEach(({ isGone, ...part }, i) => {
      const { chair = i } = part;
      all[chair] = { ...contender(part), ...(isGone && { rival: neighbours[chair]?.rival }) };
    });
    return (shared ? sharesOf(all, goal(this.tables, seat.match), until) : all)
      .map((each, chair): Contender => ({ ...each, chair }))
      .sort((a, b) => b.value - a.value || a.since - b.since || (a.userId < b.userId ? -1 : 1));
  }

  /** What is left of a shared goal when play ends falls to the neighbours. */
  private endOf({ end }: MatchRun): number {
    const now = this.world.clock.now();
    return now < end ? now : Number.POSITIVE_INFINITY;
  }

  /** Those who play on when an account goes for good: they remember what it has done for all. */
  matesWithout(leaver: Account): readonly Account[] {
    const mates = new Map<string, Account>();
    for (const run of leaver.matches) {
      for (const seat of run.seats) {
        if (!isTogether(run) || !this.isOpen(seat)) continue;
        for (const mate of this.members.of(seat.room)) {
          if (mate.uid !== leaver.uid) mates.set(mate.uid, withLeaver(mates.get(mate.uid) ?? mate, seat, leaver.uid));
        }
      }
    }
    return [...mates.values()];
  }

  /**
   * What players have done in a match. Who is banned or gone has no place in it any more: an invented neighbour sits there,
   * and where points count for others, too, he goes on from these.
   */
  private partsIn(account: Account, run: MatchRun, seat: Seat): readonly Part[] {
    const present = this.players(seat.room, run, ({ room }) => room === seat.room)
      .map(({ player: { uid, ban }, seat: known }): Part => {
        const isAsking = uid === account.uid;
        return { ...(isAsking ? seat : known), uid, isGone: !isAsking && ban !== undefined };
      })
      // Whoever comes back after a restart of the server finds all where they sat.
      .sort((a, b) => (a.uid < b.uid ? -1 : 1));
    const left = (seat.left ?? []).filter(({ uid }) => !present.some((each) => each.uid === uid));
    const parts = [...present, ...left.map((each): Part => ({ ...each, isGone: true }))];
    return isTogether(run) ? parts : parts.filter(({ isGone }) => !isGone);
  }

  /** One for each chair, taken or not: whoever leaves changes nothing for the others. */
  private neighbours(run: MatchRun, seat: Seat) {
    const { room, opens, over = run.end } = seat;
    const { extraOf, goal, pace, seats, shared } = eventOf(run);
    const level = levelOf(seat);
    const now = Math.min(this.world.clock.now(), over);
    const field = { seed: room, count: seats, begin: opens, goal: goal(this.tables, level) };
    // Whoever opens a room sits on the first chair: the neighbour for it is seldom needed, and invented last.
    const racers = this.racers.get(room) ?? racersOf({ ...field, firstChair: 1, pace: pace(this.tables, level) });
    this.racers.set(room, racers);
    return [...racers.slice(-1), ...racers.slice(0, -1)].map(({ rival, points: times }) => {
      // Within a second they come before what players tell in it.
      const points = shared ? times.map(Math.ceil) : times;
      const value = points.findLastIndex((time) => time <= now) + 1;
      const extra = extraOf && { extra: extraOf(this.tables, level, value) };
      return { userId: rival.userId, rival, value, since: points[value - 1] ?? opens, points, ...extra };
    });
  }

  private players(key: string, { activityId }: MatchRun, isWanted: (seat: Seat) => boolean) {
    return this.members.of(key).flatMap((player) => {
      const seat = runOf(player, activityId)?.seats.find(isWanted);
      return seat ? [{ player, seat }] : [];
    });
  }
}

/** What somebody has done in a match. */
type Part = Leaver & { readonly isGone: boolean };

function contender({ uid: userId, score: value, since, extra, points }: Leaver) {
  return { userId, value, since, ...(points && { points }), ...(extra !== undefined && { extra }) };
}

/** Points count for others as well: for a team, or against a thing that all wear down. */
function isTogether(run: MatchRun): boolean {
  const event = matchedEvents.get(run.type);
  return event?.shared !== undefined || event?.placeOf !== undefined;
}

function withLeaver(mate: Account, { room, chair, score, since, extra, points }: Seat, uid: string): Account {
  const leaver: Leaver = { uid, chair, score, since, extra, points };
  const withHim = (seat: Seat): Seat => (seat.room === room ? { ...seat, left: [...(seat.left ?? []), leaver] } : seat);
  return { ...mate, matches: mate.matches.map((run) => ({ ...run, seats: run.seats.map(withHim) })) };
}

const matchOf = (activityId: string, match: number): string => `${activityId}:match ${match}`;
