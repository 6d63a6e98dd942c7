import type { Account } from '../accounts/Account';
import type { AccountIndex } from '../accounts/AccountIndex';
import type { AccountStore } from '../accounts/AccountStore';
import { ExpiringMap } from '../ExpiringMap';
import type { GameTables } from '../GameTables';
import type { Entrant } from '../rank/Rankings';
import type { World } from '../World';
import { eventOf, type Leaver, type MatchRun, runOf, type Seat, stageOfSeat } from './MatchRun';
import { matchedEvents } from './matchedEvents';
import { type SimulatedRacer, simulateRacers } from './racers';
import { countShares } from './sharedGoal';

/** A real or simulated player in the ranking of a match. */
export type Contender = Entrant & {
  readonly since: number;
  readonly extra?: string;
  /** Index of the seat. In team matches, it decides the team. */
  readonly seatIndex: number;
  /** Time of each point. Real players have these times only in matches with a shared goal. */
  readonly points?: readonly number[];
};

/**
 * Finds the players for a match. Players who search at the same time can get into the same match. Simulated players
 * take the other seats.
 */
export class MatchRooms {
  private readonly racerCache: ExpiringMap<readonly SimulatedRacer[]>;
  /** Finds the players in a match room, or all players of an event run with a match on the same level. */
  private readonly members: AccountIndex;

  constructor(
    accounts: AccountStore,
    private readonly world: World,
    private readonly tables: GameTables,
  ) {
    this.racerCache = new ExpiringMap(3600, () => world.clock.now());
    this.members = accounts.indexBy(({ matches }) =>
      matches.flatMap(({ activityId, seats }) =>
        seats.flatMap((seat) => [matchKey(activityId, stageOfSeat(seat)), seat.room]),
      ),
    );
  }

  isOpen({ opens }: Seat): boolean {
    return opens <= this.world.clock.now();
  }

  /** Returns a seat in a room that is still waiting for players, or in a new room. */
  seatFor({ uid }: Account, run: MatchRun, match: number, stage = match): Seat {
    const { seatCount, searchSeconds, hasSharedGoal, tutorialMatch } = eventOf(run);
    // With a shared goal, one seat always has a simulated player, who can complete the goal after the event.
    const most = hasSharedGoal ? seatCount - 1 : seatCount;
    const waiting = this.players(
      matchKey(run.activityId, stage),
      run,
      (seat) => stageOfSeat(seat) === stage && !this.isOpen(seat),
    );
    const partner = waiting.find(({ seat }) => waiting.filter((each) => each.seat.room === seat.room).length < most);
    const now = this.world.clock.now();
    const opens = partner?.seat.opens ?? now + (match === tutorialMatch ? 0 : searchSeconds);
    const room = partner?.seat.room ?? `${run.activityId}:${stage}:${uid}:${now}`;
    const taken = waiting.flatMap(({ seat }) => (seat.room === room ? [seat.chair] : []));
    const seatIndex = Array.from({ length: seatCount }, (_, i) => i).find((each) => !taken.includes(each)) ?? 0;
    return { match, ...(stage !== match && { stage }), room, chair: seatIndex, opens, score: 0, since: opens };
  }

  /** Number of points that are still missing for the shared goal. Points after the end of the event do not count. */
  countMissingPoints(account: Account, run: MatchRun, seat: Seat): number {
    const standings = this.standings(account, run, seat, Math.min(this.world.clock.now(), run.end));
    return eventOf(run).goal(this.tables, seat.match) - standings.reduce((sum, { value }) => sum + value, 0);
  }

  /**
   * Entries of the match from the best to the last. With equal scores, the player who reached the score first is
   * better. The list has an entry for each seat.
   */
  standings(account: Account, run: MatchRun, seat: Seat, until = this.endOf(run)): readonly Contender[] {
    const { goal, hasSharedGoal } = eventOf(run);
    const simulated = this.simulatedPlayers(run, seat);
    const all: Omit<Contender, 'seatIndex'>[] = [...simulated];
    this.resultsIn(account, run, seat).forEach(({ isRemoved, ...result }, i) => {
      const { chair: seatIndex = i } = result;
      all[seatIndex] = { ...contender(result), ...(isRemoved && { rival: simulated[seatIndex]?.rival }) };
    });
    return (hasSharedGoal ? countShares(all, goal(this.tables, seat.match), until) : all)
      .map((each, seatIndex): Contender => ({ ...each, seatIndex }))
      .sort((a, b) => b.value - a.value || a.since - b.since || (a.userId < b.userId ? -1 : 1));
  }

  /**
   * Points for a shared goal count up to this time. After the event, it is Infinity, so that simulated players complete
   * the goal.
   */
  private endOf({ end }: MatchRun): number {
    const now = this.world.clock.now();
    return now < end ? now : Number.POSITIVE_INFINITY;
  }

  /**
   * Called before an account is deleted. Returns the accounts of other players who still need its points for a team or
   * a shared goal. These points are copied into the returned accounts.
   */
  matesAfterDeletion(leaver: Account): readonly Account[] {
    const mates = new Map<string, Account>();
    for (const run of leaver.matches) {
      for (const seat of run.seats) {
        if (!hasTeamPoints(run) || !this.isOpen(seat)) continue;
        for (const mate of this.members.of(seat.room)) {
          if (mate.uid !== leaver.uid) mates.set(mate.uid, withLeaver(mates.get(mate.uid) ?? mate, seat, leaver.uid));
        }
      }
    }
    return [...mates.values()];
  }

  /**
   * Returns the results of the real players in a match. Banned and deleted players are included only if their points
   * count for other players, too.
   */
  private resultsIn(account: Account, run: MatchRun, seat: Seat): readonly PlayerResult[] {
    const present = this.players(seat.room, run, ({ room }) => room === seat.room)
      .map(({ player: { uid, ban }, seat: known }): PlayerResult => {
        const isAsking = uid === account.uid;
        return { ...(isAsking ? seat : known), uid, isRemoved: !isAsking && ban !== undefined };
      })
      // Sorted, so that each player has the same index after a restart of the server.
      .sort((a, b) => (a.uid < b.uid ? -1 : 1));
    const left = (seat.left ?? []).filter(({ uid }) => !present.some((each) => each.uid === uid));
    const results = [...present, ...left.map((each): PlayerResult => ({ ...each, isRemoved: true }))];
    return hasTeamPoints(run) ? results : results.filter(({ isRemoved }) => !isRemoved);
  }

  /**
   * Returns a simulated player for each seat, also for the seats of real players. So the simulated players stay the
   * same when a real player leaves.
   */
  private simulatedPlayers(run: MatchRun, seat: Seat) {
    const { room, opens, over = run.end } = seat;
    const { extraOf, goal, pace, seatCount, hasSharedGoal } = eventOf(run);
    const level = stageOfSeat(seat);
    const now = Math.min(this.world.clock.now(), over);
    const field = { seed: room, count: seatCount, begin: opens, goal: goal(this.tables, level) };
    // `simulateRacers` starts with seat 1. The last simulated player is moved to seat 0, the seat of the player who
    // opened the room.
    const racers =
      this.racerCache.get(room) ?? simulateRacers({ ...field, firstSeatIndex: 1, pace: pace(this.tables, level) });
    this.racerCache.set(room, racers);
    return [...racers.slice(-1), ...racers.slice(0, -1)].map(({ rival, points: times }) => {
      const points = hasSharedGoal ? times.map(Math.ceil) : times;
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

/** A player's result in a match. `isRemoved` is true for banned and deleted players. */
type PlayerResult = Leaver & { readonly isRemoved: boolean };

function contender({ uid: userId, score: value, since, extra, points }: Leaver) {
  return { userId, value, since, ...(points && { points }), ...(extra !== undefined && { extra }) };
}

/** True if a player's points count for other players, too: for a team or a shared goal. */
function hasTeamPoints(run: MatchRun): boolean {
  const event = matchedEvents.get(run.type);
  return event?.hasSharedGoal !== undefined || event?.placeOf !== undefined;
}

function withLeaver(mate: Account, { room, chair, score, since, extra, points }: Seat, uid: string): Account {
  const leaver: Leaver = { uid, chair, score, since, extra, points };
  const withHim = (seat: Seat): Seat => (seat.room === room ? { ...seat, left: [...(seat.left ?? []), leaver] } : seat);
  return { ...mate, matches: mate.matches.map((run) => ({ ...run, seats: run.seats.map(withHim) })) };
}

const matchKey = (activityId: string, match: number): string => `${activityId}:match ${match}`;
