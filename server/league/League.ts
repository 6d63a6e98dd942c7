import { isSameRun } from '#content/calendar';
import { startOfWeek } from '#framework/time/GameDate';
import { EnActivityType, EnRankType as List, EnRankTitle as Title } from '#schema/pb';
import type { Account, RankSettlement } from '../accounts/Account';
import type { AccountIndex } from '../accounts/AccountIndex';
import type { AccountStore } from '../accounts/AccountStore';
import { ExpiringMap } from '../ExpiringMap';
import type { GameTables, Row } from '../GameTables';
import type { Entrant } from '../rank/Rankings';
import { byPlace, SharedLists } from '../rank/SharedLists';
import { MAX_AMOUNT } from '../save/checkUpload';
import { readPart } from '../save/readPart';
import type { World } from '../World';
import { WEEK } from './calendar';
import { type Honour, type LeagueRecord, type LeagueWeek, starsOf } from './LeagueRecord';
import { GROUP_SIZE, SimulatedPlayers, type SimulatedScore } from './SimulatedPlayers';

const EVENT_TYPE = EnActivityType.ACTIVITY_TYPE_NEW_RANK;
const GRADE_COUNT = 10;
const PEAK_LIST_LENGTH = 1000;
const REGION_LIST_LENGTH = 100;
/** In a new week, or for a new account, at most this many stars count. The limit grows by `MAX_STARS_PER_SECOND`. */
const MAX_STARS_AT_ONCE = 5000;
const MAX_STARS_PER_SECOND = 0.5;
/**
 * Number of weeks that are stored for each player, so that a player's last week can still be evaluated after a long
 * break.
 */
const KEPT_WEEKS = 9;
/** Seconds for which lists and past results are cached. */
const LIST_CACHE_SECONDS = 600;

export interface LeagueList {
  readonly type: List;
  /** Start of the week: Monday, 00:00 in UTC+8, as Unix time in seconds. */
  readonly week: number;
  /** True for the list of the player's city, false for that of the province. Only used for region lists. */
  readonly ofCity: boolean;
}

/**
 * The weekly league. Players compete in groups of 12, in ten grades. The peak list ranks players by their total stars,
 * the region lists by the stars of the week.
 * The server reads the stars from the uploaded saves.
 */
export class League {
  private readonly simulatedPlayers: SimulatedPlayers;
  private readonly openLists: ExpiringMap<readonly Entrant[]>;
  private readonly sharedLists: SharedLists;
  /** Results of past weeks, by the key of their list (see `keyOf`). */
  private readonly pastResults: ExpiringMap<Results>;
  /** Finds players by their group or province. */
  private readonly members: AccountIndex;

  constructor(
    private readonly accounts: AccountStore,
    private readonly world: World,
    private readonly tables: GameTables,
  ) {
    const now = () => world.clock.now();
    this.simulatedPlayers = new SimulatedPlayers(now);
    this.openLists = new ExpiringMap(LIST_CACHE_SECONDS, now);
    this.sharedLists = new SharedLists(now);
    this.pastResults = new ExpiringMap(LIST_CACHE_SECONDS, now);
    this.members = accounts.indexBy(({ ban, league }) =>
      ban ? [] : league.weeks.flatMap((week) => [groupOf(week), provinceOf(week)]),
    );
  }

  /**
   * True if the event is the league. Also accepts the ids of earlier event runs, because a running game may still use
   * an old id.
   */
  isLeague(activityId: string): boolean {
    return this.world.events.some((each) => each.type === EVENT_TYPE && isSameRun(each.activityId, activityId));
  }

  get week(): number {
    return startOfWeek(this.world.clock.now());
  }

  /** Updates the stars of the player's current week from the save. */
  withNewStars(account: Account): Account {
    const { totalBornStar = 0, hasSetTotalStar } = playerOf(account);
    const isRunning = this.world.events.some(({ type, startTime }) => type === EVENT_TYPE && startTime <= this.now);
    if (!isRunning || !hasSetTotalStar || !(totalBornStar >= 0 && totalBornStar <= MAX_AMOUNT)) return account;
    const entered = this.withCurrentWeek(account);
    const week = thisWeek(entered);
    const total = Math.floor(Math.min(totalBornStar, (week.from ?? totalBornStar) + this.maxStarsSince(week.start)));
    if (week.from !== undefined && total === week.total) return entered;
    // If the total is lower than at the beginning of the week, the player has started a new game. The week then counts
    // from this total.
    const from = week.from === undefined || total < week.from ? total : week.from;
    return withWeek(entered, { ...week, from, total });
  }

  /** Adds the player to the current week, after the evaluation of their last week. */
  withCurrentWeek(account: Account): Account {
    const settled = this.withPastWeekResults(account);
    const last = settled.league.weeks.at(-1);
    const start = this.week;
    if (last?.start === start) return settled;
    const grade = last ? this.gradeAfter(last) : 1;
    const { provinceId = 0, cityId = 0, total = 0 } = last ?? {};
    const week: LeagueWeek = {
      ...{ start, grade, provinceId, cityId, total },
      ...this.findGroup(start, grade, last ? starsOf(last) : 0),
      ...(last?.from !== undefined && { from: total }),
    };
    return withLeague(settled, { weeks: [...settled.league.weeks, week].slice(-KEPT_WEEKS) });
  }

  /** Evaluates the player's last week if it is over: adds its reward and honours to the account. */
  withPastWeekResults(account: Account): Account {
    const last = account.league.weeks.at(-1);
    if (!last || last.place !== undefined || last.start + WEEK > this.now) return account;
    const won = this.honoursOf(account, last);
    const { place, score } = this.placeIn(account, { type: List.RANK_TYPE_WEEK, week: last.start, ofCity: false });
    const rewardRow = this.tables
      .rows('rankRewards')
      .find(({ grade, numberMin, numberMax }) => grade === last.grade && numberMin <= place && place <= numberMax);
    const rewardRecord: RankSettlement | undefined = rewardRow && {
      activityType: EVENT_TYPE,
      rankType: List.RANK_TYPE_WEEK,
      rank: place,
      sRecordId: `league:${last.start}`,
      propsId: rewardRow.reward,
      score,
    };
    const honours = won.map(({ honour }) => honour);
    const kept = account.league.honours.filter((old) => !honours.some((each) => each.rankTitleId === old.rankTitleId));
    // Records of earlier honours are removed, even if the player has not seen them.
    const settlements = [
      ...withoutHonours(account),
      ...(rewardRecord ? [rewardRecord] : []),
      ...won.map(({ record }) => record),
    ];
    const settled = withWeek({ ...account, settlements }, { ...last, place });
    return withLeague(settled, { honours: [...kept, ...honours] });
  }

  /** Players of a list, from the best to the last. */
  list(account: Account, { type, week, ofCity }: LeagueList): readonly Entrant[] {
    const own = account.league.weeks.find(({ start }) => start === week);
    const until = Math.min(this.now, week + WEEK);
    switch (type) {
      case List.RANK_TYPE_WEEK:
        return own ? this.groupList(own, until) : [];
      case List.RANK_TYPE_TOTAL:
        return this.peakList(account, week, until).slice(0, PEAK_LIST_LENGTH);
      default: {
        const region = account.league.weeks.at(-1);
        return region?.provinceId ? this.regionList(region, week, ofCity, until).slice(0, REGION_LIST_LENGTH) : [];
      }
    }
  }

  /**
   * Returns the list as it was when the player opened its first page, if it is still cached. So no player is missing or
   * repeated on the next pages.
   */
  listFor(account: Account, list: LeagueList, isFirstPage: boolean): readonly Entrant[] {
    const key = `${account.uid}:${list.type}:${list.week}:${list.ofCity}`;
    const seen = isFirstPage ? undefined : this.openLists.get(key);
    if (seen) return seen;
    const fresh = this.list(account, list);
    this.openLists.set(key, fresh);
    return fresh;
  }

  /** Grade that fits this number of stars in a week. */
  gradeOf(stars: number): number {
    return this.tables.rows('rankActivityGrades').findLast(({ robotExpect }) => robotExpect <= stars)?.grade ?? 1;
  }

  /** City ids of a province. Empty for an unknown province, [0] for a province without cities. */
  citiesOf(province: number): readonly number[] {
    const rows = this.tables.rows('rankRegions').filter(({ provinceNumber }) => provinceNumber === province);
    return rows.map(({ cityNumber }) => cityNumber);
  }

  private placeIn(account: Account, list: LeagueList): { readonly place: number; readonly score: number } {
    const key = this.keyOf(account, list);
    const known = this.pastResults.get(key);
    const results = known ?? resultsOf(this.list(account, list));
    if (!known) this.pastResults.set(key, results);
    return results.get(account.uid) ?? { place: 0, score: 0 };
  }

  /** Key of a list. Players with the same key see the same list. */
  private keyOf({ league }: Account, { type, week, ofCity }: LeagueList): string {
    const region = league.weeks.at(-1);
    const own = league.weeks.find(({ start }) => start === week);
    if (type === List.RANK_TYPE_WEEK) return own ? groupOf(own) : '';
    if (type === List.RANK_TYPE_TOTAL) return `${week}`;
    return `${week}:${region?.provinceId}:${ofCity ? region?.cityId : ''}`;
  }

  /**
   * Returns the honours that the player has won in the peak list and the region lists, each with its `RankSettlement`.
   */
  private honoursOf(account: Account, { start: week, provinceId, cityId }: LeagueWeek) {
    const lists = [
      { title: Title.RANK_TITLE_PEAK, number: 0, type: List.RANK_TYPE_TOTAL },
      { title: Title.RANK_TITLE_REGION_PROVINCE, number: provinceId, type: List.RANK_TYPE_REGION, provinceId },
      { title: Title.RANK_TITLE_REGION_CITY, number: cityId, type: List.RANK_TYPE_REGION, provinceId, cityId },
    ];
    return lists.flatMap(({ title, number, type, ...region }) => {
      const ofCity = title === Title.RANK_TITLE_REGION_CITY;
      if (ofCity && !cityId) return [];
      const { place: rankId, score } = this.placeIn(account, { type, week, ofCity });
      if (!rankId) return [];
      const rankTitleId = `${title}_${number}`;
      const honour: Honour = { rankTitleId, title, rankId, provinceId: 0, cityId: 0, ...region };
      const record: RankSettlement = {
        activityType: EVENT_TYPE,
        rankType: type,
        rank: rankId,
        sRecordId: '',
        propsId: '',
        score,
        activityParam: rankTitleId,
      };
      return [{ honour, record }];
    });
  }

  private maxStarsSince(time: number): number {
    return Math.floor(MAX_STARS_AT_ONCE + MAX_STARS_PER_SECOND * Math.max(0, this.now - time));
  }

  private get now(): number {
    return this.world.clock.now();
  }

  /** Returns the row of a grade. If it is missing, returns that of the next lower grade, or else the first row. */
  private gradeRow(grade: number): Row<'rankActivityGrades'> {
    const rows = this.tables.rows('rankActivityGrades');
    const row = rows.find((each) => each.grade === grade) ?? rows.findLast((each) => each.grade < grade) ?? rows[0];
    if (!row) throw new Error('The table "rankActivityGrades" has no rows.');
    return row;
  }

  private gradeAfter({ grade, place = 0 }: LeagueWeek): number {
    const { changeLevel, mostChange } = this.gradeRow(grade);
    if (place > 0 && place <= changeLevel) return Math.min(GRADE_COUNT, grade + 1);
    return place > GROUP_SIZE - mostChange ? Math.max(1, grade - 1) : grade;
  }

  /**
   * Finds the first group that is not full. All players of a group get the same value of `usual`, so that they have the
   * same simulated opponents.
   */
  private findGroup(start: number, grade: number, usual: number): Pick<LeagueWeek, 'group' | 'usual'> {
    let group = 1;
    while (this.members.count(groupOf({ start, grade, group })) >= GROUP_SIZE) group++;
    const [first] = this.membersOf(groupOf({ start, grade, group }), start);
    return { group, usual: first?.week.usual ?? usual };
  }

  private groupList(own: LeagueWeek, until: number): readonly Entrant[] {
    const members = this.membersOf(groupOf(own), own.start);
    const players = members.map(({ player, week }) => entrantOf(player, starsOf(week)));
    const simulated = this.simulatedPlayers.group(own, this.gradeRow(own.grade), members.length, until);
    const best = rankEntrants(players, simulated);
    if (!best.length || until >= own.start + WEEK) return best;
    // During the week, members without stars follow at the end: first simulated players, then real ones.
    return [...best, ...[...simulated.map(simulatedEntrant), ...players].filter(({ value }) => !value)];
  }

  private peakList(account: Account, monday: number, until: number): readonly Entrant[] {
    const entrant = (player: Account) => {
      const week = player.ban ? undefined : player.league.weeks.findLast(({ start }) => start <= monday);
      return week?.from === undefined
        ? undefined
        : entrantOf(player, Math.min(week.total, this.maxStarsSince(player.created)));
    };
    const all = () => {
      const players = this.accounts.all().flatMap((player) => entrant(player) ?? []);
      return rankEntrants(players, this.simulatedPlayers.peak(monday, until));
    };
    return this.sharedLists.get(`peak:${monday}`, all, account.uid, entrant(account));
  }

  private regionList(
    { provinceId, cityId }: LeagueWeek,
    monday: number,
    ofCity: boolean,
    until: number,
  ): readonly Entrant[] {
    const players = this.membersOf(provinceOf({ start: monday, provinceId }), monday)
      .filter(({ week }) => !ofCity || week.cityId === cityId)
      .map(({ player, week }) => entrantOf(player, starsOf(week)));
    const cities = this.citiesOf(provinceId);
    const city = ofCity ? cities.indexOf(cityId) : undefined;
    return rankEntrants(players, this.simulatedPlayers.region(provinceId, cities.length, city, monday, until));
  }

  private membersOf(key: string, monday: number): readonly { readonly player: Account; readonly week: LeagueWeek }[] {
    return this.members.of(key).flatMap((player) => {
      const week = player.league.weeks.find(({ start }) => start === monday);
      return week ? [{ player, week }] : [];
    });
  }
}

/** Place and score by uid. */
type Results = ReadonlyMap<string, { readonly place: number; readonly score: number }>;

const resultsOf = (entrants: readonly Entrant[]): Results =>
  new Map(entrants.map(({ userId, value }, i) => [userId, { place: i + 1, score: value }]));

const groupOf = ({ start, grade, group }: Pick<LeagueWeek, 'start' | 'grade' | 'group'>): string =>
  `${start}:${grade}:${group}`;

const provinceOf = ({ start, provinceId }: Pick<LeagueWeek, 'start' | 'provinceId'>): string =>
  `${start}:province ${provinceId}`;

export const withLeague = (account: Account, change: Partial<LeagueRecord>): Account => ({
  ...account,
  league: { ...account.league, ...change },
});

/** Replaces the player's latest week. */
export const withWeek = (account: Account, week: LeagueWeek): Account =>
  withLeague(account, { weeks: [...account.league.weeks.slice(0, -1), week] });

export function thisWeek({ uid, league }: Account): LeagueWeek {
  const week = league.weeks.at(-1);
  if (!week) throw new Error(`${uid} has not entered the league.`);
  return week;
}

/** Returns the player's settlements, except those for honours, which have no reward to claim. */
export const withoutHonours = ({ settlements }: Account): readonly RankSettlement[] =>
  settlements.filter(({ activityType, sRecordId }) => activityType !== EVENT_TYPE || sRecordId !== '');

const playerOf = ({ save }: Account) => readPart(save.parts, 'playerData');

const entrantOf = ({ uid }: Account, value: number): Entrant => ({ userId: uid, value });

const simulatedEntrant = ({ rival, value }: SimulatedScore): Entrant => ({ userId: rival.userId, value, rival });

function rankEntrants(players: readonly Entrant[], simulated: readonly SimulatedScore[]): readonly Entrant[] {
  return [...players, ...simulated.map(simulatedEntrant)].filter(({ value }) => value > 0).sort(byPlace);
}
