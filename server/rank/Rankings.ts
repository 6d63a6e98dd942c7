import { type Rival, rankingAt } from '#content/rivals';
import { dayNumber, startOfDay } from '#framework/time/GameDate';
import { RankType, rewardRowsOf } from '#rank/rankRewards';
import { EnRankType as List } from '#schema/pb';
import type { Account, RankSettlement } from '../accounts/Account';
import type { AccountIndex } from '../accounts/AccountIndex';
import type { AccountStore } from '../accounts/AccountStore';
import { withoutOldClaims } from '../accounts/withoutOldClaims';
import { runningSeason } from '../cards/season';
import { ExpiringMap } from '../ExpiringMap';
import type { GameTables } from '../GameTables';
import { League } from '../league/League';
import { Matches } from '../matches/Matches';
import { Raffles } from '../raffle/Raffles';
import { acceptScore } from '../save/acceptScore';
import { validScore } from '../save/checkUpload';
import { withMailedRewards } from '../social/mailedRewards';
import type { World } from '../World';
import { createRivals, type RivalLists } from './createRivals';
import { type EventRun, pointsOn, type RankRun, runAt, scoreOn, withScore } from './RankRun';
import { type RankedEvent, rankedEvents } from './rankedEvents';
import { byPlace, SharedLists } from './SharedLists';

/** Number of groups from which players can choose. */
export const GROUP_COUNT = 25;
const GROUP_SIZE = 30;
/**
 * At the end of an event run, the server accepts scores up to about this multiple of a normal score. A normal score is
 * that of a player who plays every day.
 */
const MAX_SCORE_FACTOR = 30;
/** The server always accepts this share of the score of a player who has played every day so far. */
const ALWAYS_ACCEPTED_PART = 0.6;
/** Seconds in which the fastest player can collect the points of a whole day. */
const FASTEST_DAY_SECONDS = 120;
/**
 * Extra seconds when the server checks if the player had enough time for the new points. Needed because a player can
 * get many points at once.
 */
const GRACE_SECONDS = 90;
/** The server may accept some points of an upload later, but at most this number of seconds after it. */
const LATE_POINTS_SECONDS = 300;
/** Seconds for which a player who scrolls through a list sees the same version of it. */
const LIST_CACHE_SECONDS = 600;
const DAY = 86_400;
/**
 * Seconds after the end of an event run until the player's scores in it can be removed. The scores are needed to
 * evaluate the lists of players who return late.
 */
const KEPT_SECONDS = 60 * DAY;

/** An entry of a ranking: a real or a simulated player. Each simulated player has a `rival`. */
export interface Entrant {
  readonly userId: string;
  readonly value: number;
  readonly rival?: Rival;
}

/** A list of an event run. `day` is only used for the daily list. */
export interface ListName {
  readonly type: List;
  readonly day: number;
}

interface DueList extends ListName {
  readonly name: string;
  readonly rewardType: RankType;
  readonly end: number;
}

/**
 * The rankings of live events. They have no timers: the scores come from uploaded saves, and past lists are evaluated
 * when a player logs in or returns.
 */
export class Rankings {
  readonly league: League;
  readonly matches: Matches;
  readonly raffles: Raffles;
  /**
   * Simulated players by event run. They are computed from the run's id, so they can be created again after they were
   * removed from the cache.
   */
  private readonly rivalCache: ExpiringMap<RivalLists>;
  private readonly sharedLists: SharedLists;
  private readonly openLists: ExpiringMap<readonly Entrant[]>;
  /** Finds players by the lists that contain them. */
  private readonly members: AccountIndex;

  constructor(
    accounts: AccountStore,
    private readonly world: World,
    private readonly tables: GameTables,
    random: () => number,
  ) {
    const now = () => world.clock.now();
    this.openLists = new ExpiringMap(LIST_CACHE_SECONDS, now);
    this.rivalCache = new ExpiringMap(DAY, now);
    this.sharedLists = new SharedLists(now);
    this.members = accounts.indexBy(({ ban, ranks }) =>
      ban ? [] : ranks.flatMap((run) => LIST_TYPES.map((type) => listKey(type, run))),
    );
    this.league = new League(accounts, world, tables);
    this.matches = new Matches(accounts, world, tables);
    this.raffles = new Raffles(accounts, world, tables, random);
  }

  /** The event run with this id if it is announced and has a ranking. */
  eventRunOf(activityId: string): EventRun | undefined {
    const event = this.world.events.find((each) => each.activityId === activityId && rankedEvents.has(each.type));
    if (!event) return undefined;
    const { type, activityParam: param, startTime: begin, endTime: end } = event;
    return { activityId, type, param, begin, end };
  }

  isRunning({ begin, end }: EventRun): boolean {
    const now = this.world.clock.now();
    return begin <= now && now < end;
  }

  /** The player's scores in an event run. A player without scores gets the default groups. */
  runOf({ uid, ranks, payTag }: Account, eventRun: EventRun): RankRun {
    const known = ranks.find(({ activityId }) => activityId === eventRun.activityId);
    if (known) return known;
    const yuan = payTag.rechargeAmount / 100;
    const payers = this.tables.rows('activityRankGroups').findLast((row) => yuan >= row.startRechargeAmount);
    const group = (Number(uid) % GROUP_COUNT) + 1;
    return { ...eventRun, dayGroup: payers?.rankGroup ?? 1, group, hasChosen: false, scores: [], settled: [] };
  }

  withRun(account: Account, run: RankRun): Account {
    const now = this.world.clock.now();
    const others = account.ranks.filter(
      ({ activityId, end }) => activityId !== run.activityId && end + KEPT_SECONDS > now,
    );
    return { ...account, ranks: [...others, run] };
  }

  /** Updates the player's scores in rankings, matches and the league from the save. */
  withNewScores(account: Account): Account {
    const today = dayNumber(this.world.clock.now());
    return [...rankedEvents].reduce(
      (current, [type, { scoreIn, goal }]) => {
        const event = this.world.events.find((each) => each.type === type);
        const eventRun = event && this.eventRunOf(event.activityId);
        if (!eventRun || !this.isRunning(eventRun)) return current;
        const run = runAt(this.runOf(current, eventRun), this.world.clock.now());
        const reportedScore = validScore(scoreIn(current.save.parts, eventRun));
        if (reportedScore === scoreOn(run, today) && !run.next) return current;
        return this.withRun(current, this.withReportedScore(current, run, reportedScore, goal(this.tables)));
      },
      this.matches.withNewScores(this.league.withNewStars(account)),
    );
  }

  /**
   * Updates a score with the points that the save reports. `goal` is the final score of a player who plays every day.
   */
  private withReportedScore(account: Account, run: RankRun, reportedScore: number, goal: number): RankRun {
    const { begin, end, until } = run;
    const now = this.world.clock.now();
    const today = dayNumber(now);
    const elapsedShare = (now - begin) / (end - begin);
    const most = Math.min(reportedScore, Math.floor(goal * (1 + elapsedShare * MAX_SCORE_FACTOR)));
    const maxPerSecond = (goal * DAY) / (end - begin) / FASTEST_DAY_SECONDS;
    const counted = acceptScore(most, { score: scoreOn(run, today), until }, account, {
      now,
      maxPerSecond,
      graceSeconds: GRACE_SECONDS,
    });
    // Always accepts this share of a normal score, because players can save up items and use all of them at once.
    const score = Math.max(counted.score, Math.min(most, Math.floor(goal * elapsedShare * ALWAYS_ACCEPTED_PART)));
    const laterScore = Math.min(most, score + Math.floor(maxPerSecond * LATE_POINTS_SECONDS));
    const time = Math.min(now + (laterScore - score) / maxPerSecond, startOfDay(today + 1), end);
    const next = laterScore > score ? { score: laterScore, time } : undefined;
    return withScore({ ...run, until: counted.until, next }, today, score);
  }

  /** Players of a list, from the best to the last. */
  list(uid: string, run: RankRun, { type, day }: ListName): readonly Entrant[] {
    const value = valueIn(runAt(run, this.world.clock.now()), type, day);
    const own = value > 0 ? { userId: uid, value } : undefined;
    return this.sharedLists.get(`${listKey(type, run)}:${day}`, () => this.newList(run, { type, day }), uid, own);
  }

  private newList(run: RankRun, { type, day }: ListName): readonly Entrant[] {
    const now = Math.min(this.world.clock.now(), run.end);
    const isDay = type === List.RANK_TYPE_DAY;
    const since = isDay ? Math.max(startOfDay(day), run.begin) : run.begin;
    const players = this.members.of(listKey(type, run)).flatMap((player): Entrant[] => {
      const other = player.ranks.find(({ activityId }) => activityId === run.activityId);
      if (!other) return [];
      const value = valueIn(runAt(other, now), type, day);
      return value > 0 ? [{ userId: player.uid, value }] : [];
    });
    const people = this.simulatedPlayersOf(run, type, players.length);
    const rivals = rankingAt(people, isDay ? Math.min(now, startOfDay(day + 1)) : now, since);
    const invented = rivals.map(({ person: rival, value }): Entrant => ({ userId: rival.userId, value, rival }));
    return [...players, ...invented].sort(byPlace);
  }

  /**
   * Returns the list as it was when the player opened its first page, if it is still cached. So no player is missing or
   * repeated on the next pages.
   */
  listFor({ uid }: Account, run: RankRun, list: ListName, isFirstPage: boolean): readonly Entrant[] {
    const key = `${uid}:${run.activityId}:${list.type}:${list.day}`;
    const seen = isFirstPage ? undefined : this.openLists.get(key);
    if (seen) return seen;
    const fresh = this.list(uid, run, list);
    this.openLists.set(key, fresh);
    return fresh;
  }

  /**
   * Called when a player logs in or returns to the session. Evaluates past rankings and matches, sends unclaimed prizes
   * by mail, and removes old claims.
   */
  withLoginUpdates(account: Account): Account {
    const settled = this.matches.withNewScores(this.league.withPastWeekResults(this.withEndedLists(account)));
    const now = this.world.clock.now();
    const updated = withMailedRewards(this.raffles.withMailedRewards(settled), now, this.tables);
    const isListed = (id: string) => this.world.events.some(({ activityId }) => activityId === id);
    return withoutOldClaims(updated, isListed, runningSeason(this.world)?.activityParam);
  }

  /** Adds the prizes of all lists that ended before `until`. */
  withEndedLists(account: Account, until = this.world.clock.now()): Account {
    const won: RankSettlement[] = [];
    const ranks = account.ranks.map((run) => {
      const due = rewardedListsOf(run).filter(({ name, end }) => end <= until && !run.settled.includes(name));
      won.push(...due.flatMap((list) => this.settlementOf(account, run, list) ?? []));
      return due.length > 0 ? { ...run, settled: [...run.settled, ...due.map(({ name }) => name)] } : run;
    });
    if (ranks.every((run, i) => run === account.ranks[i])) return account;
    return { ...account, ranks, settlements: [...account.settlements, ...won] };
  }

  private settlementOf({ uid }: Account, run: RankRun, list: DueList): RankSettlement | undefined {
    const { activityId, type } = run;
    const entrants = this.list(uid, run, list);
    const place = entrants.findIndex(({ userId }) => userId === uid);
    const rewardRow = rewardRowsOf(this.tables.rows('activityRankRewards'), type, list.rewardType)[place];
    const score = entrants[place]?.value;
    if (!rewardRow || score === undefined) return undefined;
    const { propsId } = rewardRow;
    return {
      activityType: type,
      rankType: list.type,
      rank: place + 1,
      sRecordId: `${activityId}:${list.name}`,
      propsId,
      score,
    };
  }

  private simulatedPlayersOf(run: RankRun, type: List, players: number): readonly Rival[] {
    const { byDay, byGroup } = this.rivalListsOf(run);
    if (type === List.RANK_TYPE_TOTAL) return [...byGroup, ...byDay].flat();
    const group = (type === List.RANK_TYPE_DAY ? byDay[run.dayGroup - 1] : byGroup[run.group - 1]) ?? [];
    // Real players replace simulated ones.
    return group.slice(0, Math.max(0, group.length + 1 - players));
  }

  private rivalListsOf(eventRun: EventRun): RivalLists {
    const known = this.rivalCache.get(eventRun.activityId);
    if (known) return known;
    const event: RankedEvent | undefined = rankedEvents.get(eventRun.type);
    const byDay = this.tables.rows('activityRankGroups').map(({ itemCount }) => itemCount);
    const byGroup = Array.from({ length: GROUP_COUNT }, () => GROUP_SIZE);
    const made = createRivals(eventRun, event?.goal(this.tables) ?? 0, { byDay, byGroup });
    this.rivalCache.set(eventRun.activityId, made);
    return made;
  }
}

const valueIn = (run: RankRun, type: List, day: number): number =>
  type === List.RANK_TYPE_DAY ? pointsOn(run, day) : scoreOn(run, Number.POSITIVE_INFINITY);

const LIST_TYPES = [List.RANK_TYPE_DAY, List.RANK_TYPE_GROUP, List.RANK_TYPE_TOTAL];

/** Key of a list. Players with the same key are in the same list. */
function listKey(type: List, { activityId, dayGroup, group }: RankRun): string {
  if (type === List.RANK_TYPE_DAY) return `${activityId}:day ${dayGroup}`;
  return type === List.RANK_TYPE_TOTAL ? activityId : `${activityId}:${group}`;
}

/** The lists with prizes: one for each day in `scores`, and that of the group. */
function rewardedListsOf({ scores, end }: RankRun): readonly DueList[] {
  const days = scores.map(([day]) => ({
    name: `day${day}`,
    type: List.RANK_TYPE_DAY,
    day,
    rewardType: RankType.DAY_RANK,
    end: Math.min(startOfDay(day + 1), end),
  }));
  return [...days, { name: 'group', type: List.RANK_TYPE_GROUP, day: 0, rewardType: RankType.GROUP_RANK, end }];
}
