import type { Account } from '../accounts/Account';
import type { AccountIndex } from '../accounts/AccountIndex';
import type { AccountStore } from '../accounts/AccountStore';
import type { GameTables } from '../GameTables';
import { Recent } from '../Recent';
import type { Entrant } from '../rank/Rankings';
import type { World } from '../World';
import { eventOf, levelOf, type MatchRun, runOf, type Seat } from './MatchRun';
import { type Racer, racersOf } from './racers';
import { sharesOf } from './sharedGoal';

/** Somebody in a match, as the list shows him. */
export type Contender = Entrant & {
  readonly since: number;
  readonly extra?: string;
  /** From 0, the same for the whole match: teams are made of it. */
  readonly chair: number;
  /** Of an invented neighbour, and where all share one goal: when he comes to each point. */
  readonly points?: readonly number[];
};

/**
 * Who plays together. Players who look for the same match at the same time meet; invented neighbours, who hang on the
 * clock alone, take the places that are left.
 */
export class Rooms {
  private readonly racers: Recent<readonly Racer[]>;
  /** The players by the matches and rooms that they are in. */
  private readonly members: AccountIndex;

  constructor(
    accounts: AccountStore,
    private readonly world: World,
    private readonly tables: GameTables,
  ) {
    this.racers = new Recent(3600, () => world.clock.now());
    this.members = accounts.indexBy(({ ban, matches }) =>
      ban
        ? []
        : matches.flatMap(({ activityId, seats }) =>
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
    return { match, ...(stage !== match && { stage }), room, opens, score: 0, since: opens };
  }

  /** The best first; of equal ones who was there first. Always as many as the match has seats. */
  standings(account: Account, run: MatchRun, seat: Seat): readonly Contender[] {
    const { goal, seats, shared } = eventOf(run);
    const now = this.world.clock.now();
    const players = this.players(seat.room, run, ({ room }) => room === seat.room)
      .map(({ player, seat: known }) =>
        player.uid === account.uid ? contender(account, seat) : contender(player, known),
      )
      // Whoever comes back after a restart of the server finds all where they sat.
      .sort((a, b) => (a.userId < b.userId ? -1 : 1));
    const all = [...players, ...this.neighbours(run, seat, players.length)].slice(0, seats);
    const until = now < run.end ? now : Number.POSITIVE_INFINITY;
    return (shared ? sharesOf(all, goal(this.tables, seat.match), until) : all)
      .map((each, chair): Contender => ({ ...each, chair }))
      .sort((a, b) => b.value - a.value || a.since - b.since || (a.userId < b.userId ? -1 : 1));
  }

  private neighbours(run: MatchRun, seat: Seat, firstChair: number) {
    const { room, opens, over = run.end } = seat;
    const { extraOf, goal, pace, seats } = eventOf(run);
    const level = levelOf(seat);
    const now = Math.min(this.world.clock.now(), over);
    const field = { seed: room, count: seats - 1, begin: opens, goal: goal(this.tables, level) };
    const racers = this.racers.get(room) ?? racersOf({ ...field, firstChair, pace: pace(this.tables, level) });
    this.racers.set(room, racers);
    return racers.map(({ rival, points }) => {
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

function contender(player: Account, { score: value, since, extra, points }: Seat) {
  return { userId: player.uid, value, since, ...(points && { points }), ...(extra !== undefined && { extra }) };
}

const matchOf = (activityId: string, match: number): string => `${activityId}:match ${match}`;
