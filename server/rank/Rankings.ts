import { type Rival, rankingAt } from '#content/rivals';
import { dayNumber, startOfDay } from '#framework/GameDate';
import { prizesOf, RankType } from '#rank/prizes';
import { EnRankType as List } from '#schema/pb';
import type { Account, RankSettlement } from '../accounts/Account';
import type { AccountIndex } from '../accounts/AccountIndex';
import type { AccountStore } from '../accounts/AccountStore';
import { withoutOldClaims } from '../accounts/withoutOldClaims';
import { ExpiringMap } from '../ExpiringMap';
import type { GameTables } from '../GameTables';
import { League } from '../league/League';
import { Matches } from '../matches/Matches';
import { Raffles } from '../raffle/Raffles';
import { acceptScore } from '../save/acceptScore';
import { validScore } from '../save/checkUpload';
import { withForgottenPrizes } from '../social/forgottenPrizes';
import type { World } from '../World';
import { type Neighbours, neighboursOf } from './neighbours';
import { grownOn, type RankRun, type Round, runAt, scoreOn, withScore } from './RankRun';
import { type RankedEvent, rankedEvents } from './rankedEvents';
import { byPlace, SharedLists } from './SharedLists';

/** Groups from which a player can choose. */
export const GROUPS = 25;
const GROUP_SIZE = 30;
/** Nobody makes so many times what somebody makes who plays every day. */
const BUSIEST = 30;
/** What most have of the points of somebody who plays every day. */
const USUAL = 0.6;
/** Seconds in which the quickest fingers make the points of a whole day, with all the energy that money buys. */
const QUICKEST = 120;
/** Seconds of such a pace that may lie in any save: some orders are handed in together. */
const GRACE = 90;
/** Seconds for which points go on to count after the save that has told of them. */
const LATER = 300;
/** Seconds for which somebody who scrolls sees one and the same list. */
const PATIENCE = 600;
const DAY = 86_400;
/** Others may come back late, and are then measured against what this player had. */
const REMEMBERED = 60 * DAY;

/** Somebody in a list: a player, or an invented rival, whom a server with players enough leaves out. */
export interface Entrant {
  readonly userId: string;
  readonly value: number;
  readonly rival?: Rival;
}

/** Which list of a run; the day counts for `RANK_TYPE_DAY` alone. */
export interface ListName {
  readonly type: List;
  readonly day: number;
}

interface DueList extends ListName {
  readonly name: string;
  readonly prizes: RankType;
  readonly end: number;
}

/**
 * The rankings of live events. Nothing of it runs by itself: scores are noted when a save arrives, and lists that have
 * ended are settled for each player when he comes in.
 */
export class Rankings {
  readonly league: League;
  readonly matches: Matches;
  readonly raffles: Raffles;
  /** They are the same whenever they are invented; nobody looks at old ones. */
  private readonly neighbours: ExpiringMap<Neighbours>;
  private readonly shared: SharedLists;
  private readonly seen: ExpiringMap<readonly Entrant[]>;
  /** The players by the lists that they are in. */
  private readonly members: AccountIndex;

  constructor(
    accounts: AccountStore,
    private readonly world: World,
    private readonly tables: GameTables,
    random: () => number,
  ) {
    const now = () => world.clock.now();
    this.seen = new ExpiringMap(PATIENCE, now);
    this.neighbours = new ExpiringMap(DAY, now);
    this.shared = new SharedLists(now);
    this.members = accounts.indexBy(({ ban, ranks }) =>
      ban ? [] : ranks.flatMap((run) => LISTS.map((type) => listOf(type, run))),
    );
    this.league = new League(accounts, world, tables);
    this.matches = new Matches(accounts, world, tables);
    this.raffles = new Raffles(accounts, world, tables, random);
  }

  /** The run of a ranked event that the players see now. */
  round(activityId: string): Round | undefined {
    const event = this.world.events.find((each) => each.activityId === activityId && rankedEvents.has(each.type));
    if (!event) return undefined;
    const { type, activityParam: param, startTime: begin, endTime: end } = event;
    return { activityId, type, param, begin, end };
  }

  isRunning({ begin, end }: Round): boolean {
    const now = this.world.clock.now();
    return begin <= now && now < end;
  }

  /** The player's part in a run; who has none yet sees the groups that he would be in. */
  runOf({ uid, ranks, payTag }: Account, round: Round): RankRun {
    const known = ranks.find(({ activityId }) => activityId === round.activityId);
    if (known) return known;
    const yuan = payTag.rechargeAmount / 100;
    const payers = this.tables.rows('activityRankGroups').findLast((row) => yuan >= row.startRechargeAmount);
    const group = (Number(uid) % GROUPS) + 1;
    return { ...round, dayGroup: payers?.rankGroup ?? 1, group, hasChosen: false, scores: [], settled: [] };
  }

  withRun(account: Account, run: RankRun): Account {
    const now = this.world.clock.now();
    const others = account.ranks.filter(
      ({ activityId, end }) => activityId !== run.activityId && end + REMEMBERED > now,
    );
    return { ...account, ranks: [...others, run] };
  }

  /** Reads the scores out of a save that has just arrived. */
  noted(account: Account): Account {
    const today = dayNumber(this.world.clock.now());
    return [...rankedEvents].reduce(
      (noted, [type, { scoreIn, goal }]) => {
        const event = this.world.events.find((each) => each.type === type);
        const round = event && this.round(event.activityId);
        if (!round || !this.isRunning(round)) return noted;
        const run = runAt(this.runOf(noted, round), this.world.clock.now());
        const told = validScore(scoreIn(noted.save.parts, round));
        if (told === scoreOn(run, today) && !run.next) return noted;
        return this.withRun(noted, this.told(noted, run, told, goal(this.tables)));
      },
      this.matches.noted(this.league.noted(account)),
    );
  }

  /** The run after a save that tells of so many points; `goal` is what somebody ends with who plays every day. */
  private told(account: Account, run: RankRun, told: number, goal: number): RankRun {
    const { begin, end, until } = run;
    const now = this.world.clock.now();
    const today = dayNumber(now);
    const played = (now - begin) / (end - begin);
    const most = Math.min(told, Math.floor(goal * (1 + played * BUSIEST)));
    const pace = (goal * DAY) / (end - begin) / QUICKEST;
    const counted = acceptScore(most, { score: scoreOn(run, today), until }, account, {
      now,
      maxPerSecond: pace,
      graceSeconds: GRACE,
    });
    // Somebody may have saved up what earns points, and spend it all in one evening.
    const score = Math.max(counted.score, Math.min(most, Math.floor(goal * played * USUAL)));
    const later = Math.min(most, score + Math.floor(pace * LATER));
    const time = Math.min(now + (later - score) / pace, startOfDay(today + 1), end);
    const next = later > score ? { score: later, time } : undefined;
    return withScore({ ...run, until: counted.until, next }, today, score);
  }

  /** The best first, and nobody without points. */
  list(uid: string, run: RankRun, { type, day }: ListName): readonly Entrant[] {
    const value = valueIn(runAt(run, this.world.clock.now()), type, day);
    const own = value > 0 ? { userId: uid, value } : undefined;
    return this.shared.get(`${listOf(type, run)}:${day}`, () => this.newList(run, { type, day }), uid, own);
  }

  private newList(run: RankRun, { type, day }: ListName): readonly Entrant[] {
    const now = Math.min(this.world.clock.now(), run.end);
    const isDay = type === List.RANK_TYPE_DAY;
    const since = isDay ? Math.max(startOfDay(day), run.begin) : run.begin;
    const players = this.members.of(listOf(type, run)).flatMap((player): Entrant[] => {
      const other = player.ranks.find(({ activityId }) => activityId === run.activityId);
      if (!other) return [];
      const value = valueIn(runAt(other, now), type, day);
      return value > 0 ? [{ userId: player.uid, value }] : [];
    });
    const people = this.rivals(run, type, players.length);
    const rivals = rankingAt(people, isDay ? Math.min(now, startOfDay(day + 1)) : now, since);
    const invented = rivals.map(({ person: rival, value }): Entrant => ({ userId: rival.userId, value, rival }));
    return [...players, ...invented].sort(byPlace);
  }

  /** The list as the player saw it when he opened it: between two pages nobody comes twice or gets lost. */
  listFor({ uid }: Account, run: RankRun, list: ListName, isFirstPage: boolean): readonly Entrant[] {
    const key = `${uid}:${run.activityId}:${list.type}:${list.day}`;
    const seen = isFirstPage ? undefined : this.seen.get(key);
    if (seen) return seen;
    const fresh = this.list(uid, run, list);
    this.seen.set(key, fresh);
    return fresh;
  }

  /** The account as its player comes in: with all that his lists have brought him. */
  welcomed(account: Account): Account {
    const settled = this.matches.noted(this.league.settled(this.settled(account)));
    const now = this.world.clock.now();
    const paid = withForgottenPrizes(this.raffles.withForgottenPrizes(settled), now, this.tables);
    return withoutOldClaims(paid, now, (id) => this.world.events.some(({ activityId }) => activityId === id));
  }

  /** The account with the prizes of all lists that have ended until then. */
  settled(account: Account, until = this.world.clock.now()): Account {
    const won: RankSettlement[] = [];
    const ranks = account.ranks.map((run) => {
      const due = listsOf(run).filter(({ name, end }) => end <= until && !run.settled.includes(name));
      won.push(...due.flatMap((list) => this.prize(account, run, list) ?? []));
      return due.length > 0 ? { ...run, settled: [...run.settled, ...due.map(({ name }) => name)] } : run;
    });
    if (ranks.every((run, i) => run === account.ranks[i])) return account;
    return { ...account, ranks, settlements: [...account.settlements, ...won] };
  }

  private prize({ uid }: Account, run: RankRun, list: DueList): RankSettlement | undefined {
    const { activityId, type } = run;
    const entrants = this.list(uid, run, list);
    const place = entrants.findIndex(({ userId }) => userId === uid);
    const prize = prizesOf(this.tables.rows('activityRankRewards'), type, list.prizes)[place];
    const score = entrants[place]?.value;
    if (!prize || score === undefined) return undefined;
    const { propsId } = prize;
    return {
      activityType: type,
      rankType: list.type,
      rank: place + 1,
      sRecordId: `${activityId}:${list.name}`,
      propsId,
      score,
    };
  }

  private rivals(run: RankRun, type: List, players: number): readonly Rival[] {
    const { byDay, byGroup } = this.neighboursOf(run);
    if (type === List.RANK_TYPE_TOTAL) return [...byGroup, ...byDay].flat();
    const group = (type === List.RANK_TYPE_DAY ? byDay[run.dayGroup - 1] : byGroup[run.group - 1]) ?? [];
    // Players take their places.
    return group.slice(0, Math.max(0, group.length + 1 - players));
  }

  private neighboursOf(round: Round): Neighbours {
    const known = this.neighbours.get(round.activityId);
    if (known) return known;
    const event: RankedEvent | undefined = rankedEvents.get(round.type);
    const byDay = this.tables.rows('activityRankGroups').map(({ itemCount }) => itemCount);
    const byGroup = Array.from({ length: GROUPS }, () => GROUP_SIZE);
    const made = neighboursOf(round, event?.goal(this.tables) ?? 0, { byDay, byGroup });
    this.neighbours.set(round.activityId, made);
    return made;
  }
}

const valueIn = (run: RankRun, type: List, day: number): number =>
  type === List.RANK_TYPE_DAY ? grownOn(run, day) : scoreOn(run, Number.POSITIVE_INFINITY);

const LISTS = [List.RANK_TYPE_DAY, List.RANK_TYPE_GROUP, List.RANK_TYPE_TOTAL];

/** Players with the same text are in the same list. */
function listOf(type: List, { activityId, dayGroup, group }: RankRun): string {
  if (type === List.RANK_TYPE_DAY) return `${activityId}:day ${dayGroup}`;
  return type === List.RANK_TYPE_TOTAL ? activityId : `${activityId}:${group}`;
}

/** The lists of a run that have prizes: that of each day on which the player won points, and that of the group. */
function listsOf({ scores, end }: RankRun): readonly DueList[] {
  const days = scores.map(([day]) => ({
    name: `day${day}`,
    type: List.RANK_TYPE_DAY,
    day,
    prizes: RankType.DAY_RANK,
    end: Math.min(startOfDay(day + 1), end),
  }));
  return [...days, { name: 'group', type: List.RANK_TYPE_GROUP, day: 0, prizes: RankType.GROUP_RANK, end }];
}
