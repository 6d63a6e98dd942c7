import { isSameRun } from '#content/calendar';
import { EnActivityType, EnRankType as List, EnRankTitle as Title, UserPlayerDataSchema } from '#schema/pb';
import type { Account, RankSettlement } from '../accounts/Account';
import type { AccountIndex } from '../accounts/AccountIndex';
import type { AccountStore } from '../accounts/AccountStore';
import { ExpiringMap } from '../ExpiringMap';
import type { GameTables, Row } from '../GameTables';
import type { Entrant } from '../rank/Rankings';
import { byPlace, SharedLists } from '../rank/SharedLists';
import { MAX_AMOUNT } from '../save/checkUpload';
import { readPart } from '../save/readPart';
import { Part } from '../save/SaveChange';
import type { World } from '../World';
import { mondayBefore, WEEK } from './calendar';
import { type Honour, type LeagueRecord, type LeagueWeek, starsOf } from './LeagueRecord';
import { GROUP, type Neighbour, Neighbourhood } from './Neighbourhood';

const EVENT = EnActivityType.ACTIVITY_TYPE_NEW_RANK;
const GRADES = 10;
/** Last places that count. */
const PEAK_END = 1000;
const REGION_END = 100;
/** More stars than anybody can win, in one sitting and in each second of a longer time. */
const SITTING = 5000;
const PACE = 0.5;
/** Others may come back late, and are then measured against what this player had. */
const REMEMBERED = 9;
/** Seconds for which somebody who scrolls sees one and the same list. */
const PATIENCE = 600;

export interface LeagueList {
  readonly type: List;
  /** Its Monday. */
  readonly week: number;
  /** The list of the player's city in place of that of his province. */
  readonly ofCity: boolean;
}

/**
 * The weekly league: groups of twelve in ten grades, the peak list of all stars ever won, and the lists of regions.
 * Nothing of it runs by itself: stars are noted when a save arrives, and a week that has ended is settled for each
 * player when he is next heard of.
 */
export class League {
  private readonly neighbours: Neighbourhood;
  private readonly seen: ExpiringMap<readonly Entrant[]>;
  private readonly shared: SharedLists;
  /** Lists of weeks that are over, which do not change any more. */
  private readonly ended: ExpiringMap<Results>;
  /** The players by their groups and provinces. */
  private readonly members: AccountIndex;

  constructor(
    private readonly accounts: AccountStore,
    private readonly world: World,
    private readonly tables: GameTables,
  ) {
    const now = () => world.clock.now();
    this.neighbours = new Neighbourhood(now);
    this.seen = new ExpiringMap(PATIENCE, now);
    this.shared = new SharedLists(now);
    this.ended = new ExpiringMap(PATIENCE, now);
    this.members = accounts.indexBy(({ ban, league }) =>
      ban ? [] : league.weeks.flatMap((week) => [groupOf(week), provinceOf(week)]),
    );
  }

  /** Whether an event is the league. Whoever plays on over the turn of the calendar names it by the id of before. */
  isIt(activityId: string): boolean {
    return this.world.events.some((each) => each.type === EVENT && isSameRun(each.activityId, activityId));
  }

  get week(): number {
    return mondayBefore(this.world.clock.now());
  }

  /** Reads the stars out of a save that has just arrived. */
  noted(account: Account): Account {
    const { totalBornStar = 0, hasSetTotalStar } = playerOf(account);
    const isRunning = this.world.events.some(({ type, startTime }) => type === EVENT && startTime <= this.now);
    if (!isRunning || !hasSetTotalStar || !(totalBornStar >= 0 && totalBornStar <= MAX_AMOUNT)) return account;
    const entered = this.entered(account);
    const week = thisWeek(entered);
    const total = Math.floor(Math.min(totalBornStar, (week.from ?? totalBornStar) + this.mostSince(week.start)));
    if (week.from !== undefined && total === week.total) return entered;
    // A game that began anew counts on from where it is.
    const from = week.from === undefined || total < week.from ? total : week.from;
    return withWeek(entered, { ...week, from, total });
  }

  /** The account as a member of the running week, with the results of the one before. */
  entered(account: Account): Account {
    const settled = this.settled(account);
    const last = settled.league.weeks.at(-1);
    const start = this.week;
    if (last?.start === start) return settled;
    const grade = last ? this.gradeAfter(last) : 1;
    const { provinceId = 0, cityId = 0, total = 0 } = last ?? {};
    const week: LeagueWeek = {
      ...{ start, grade, provinceId, cityId, total },
      ...this.freeGroup(start, grade, last ? starsOf(last) : 0),
      ...(last?.from !== undefined && { from: total }),
    };
    return withLeague(settled, { weeks: [...settled.league.weeks, week].slice(-REMEMBERED) });
  }

  /** The account with the prizes and honours of its last week, once that has ended. */
  settled(account: Account): Account {
    const last = account.league.weeks.at(-1);
    if (!last || last.place !== undefined || last.start + WEEK > this.now) return account;
    const won = this.honoursOf(account, last);
    const { place, score } = this.placeIn(account, { type: List.RANK_TYPE_WEEK, week: last.start, ofCity: false });
    const prize = this.tables
      .rows('rankRewards')
      .find(({ grade, numberMin, numberMax }) => grade === last.grade && numberMin <= place && place <= numberMax);
    const prizeRecord: RankSettlement | undefined = prize && {
      activityType: EVENT,
      rankType: List.RANK_TYPE_WEEK,
      rank: place,
      sRecordId: `league:${last.start}`,
      propsId: prize.reward,
      score,
    };
    const honours = won.map(({ honour }) => honour);
    const kept = account.league.honours.filter((old) => !honours.some((each) => each.rankTitleId === old.rankTitleId));
    // Honours of an earlier week that nobody has looked at give way to the new ones.
    const settlements = [
      ...withoutHonours(account),
      ...(prizeRecord ? [prizeRecord] : []),
      ...won.map(({ record }) => record),
    ];
    const settled = withWeek({ ...account, settlements }, { ...last, place });
    return withLeague(settled, { honours: [...kept, ...honours] });
  }

  /** The best first. Nobody without a star, but in the running week's group. */
  list(account: Account, { type, week, ofCity }: LeagueList): readonly Entrant[] {
    const own = account.league.weeks.find(({ start }) => start === week);
    const until = Math.min(this.now, week + WEEK);
    switch (type) {
      case List.RANK_TYPE_WEEK:
        return own ? this.groupList(own, until) : [];
      case List.RANK_TYPE_TOTAL:
        return this.peakList(account, week, until).slice(0, PEAK_END);
      default: {
        const region = account.league.weeks.at(-1);
        return region?.provinceId ? this.regionList(region, week, ofCity, until).slice(0, REGION_END) : [];
      }
    }
  }

  /** The list as the player saw it when he opened it: between two pages nobody comes twice or gets lost. */
  listFor(account: Account, list: LeagueList, isFirstPage: boolean): readonly Entrant[] {
    const key = `${account.uid}:${list.type}:${list.week}:${list.ofCity}`;
    const seen = isFirstPage ? undefined : this.seen.get(key);
    if (seen) return seen;
    const fresh = this.list(account, list);
    this.seen.set(key, fresh);
    return fresh;
  }

  /** The grade in which such a number of stars a week is usual. */
  gradeOf(stars: number): number {
    return this.tables.rows('rankActivityGrades').findLast(({ robotExpect }) => robotExpect <= stars)?.grade ?? 1;
  }

  /** The cities of a province; none for an unknown one, and a single 0 for one without cities. */
  citiesOf(province: number): readonly number[] {
    const rows = this.tables.rows('rankRegions').filter(({ provinceNumber }) => provinceNumber === province);
    return rows.map(({ cityNumber }) => cityNumber);
  }

  private placeIn(account: Account, list: LeagueList): { readonly place: number; readonly score: number } {
    const key = this.keyOf(account, list);
    const known = this.ended.get(key);
    const results = known ?? resultsOf(this.list(account, list));
    if (!known) this.ended.set(key, results);
    return results.get(account.uid) ?? { place: 0, score: 0 };
  }

  /** Whoever has the same key sees the same list. */
  private keyOf({ league }: Account, { type, week, ofCity }: LeagueList): string {
    const region = league.weeks.at(-1);
    const own = league.weeks.find(({ start }) => start === week);
    if (type === List.RANK_TYPE_WEEK) return own ? groupOf(own) : '';
    if (type === List.RANK_TYPE_TOTAL) return `${week}`;
    return `${week}:${region?.provinceId}:${ofCity ? region?.cityId : ''}`;
  }

  /** What the other lists of a week have brought, each with the record that tells of it. */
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
        activityType: EVENT,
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

  private mostSince(time: number): number {
    return Math.floor(SITTING + PACE * Math.max(0, this.now - time));
  }

  private get now(): number {
    return this.world.clock.now();
  }

  private gradeRow(grade: number): Row<'rankActivityGrades'> {
    const row = this.tables.rows('rankActivityGrades').find((each) => each.grade === grade);
    if (!row) throw new Error(`The table "rankActivityGrades" has no grade ${grade}.`);
    return row;
  }

  private gradeAfter({ grade, place = 0 }: LeagueWeek): number {
    const { changeLevel, mostChange } = this.gradeRow(grade);
    if (place > 0 && place <= changeLevel) return Math.min(GRADES, grade + 1);
    return place > GROUP - mostChange ? Math.max(1, grade - 1) : grade;
  }

  /** The first group with a free place; whoever opens one brings its neighbours into his own reach. */
  private freeGroup(start: number, grade: number, usual: number): Pick<LeagueWeek, 'group' | 'usual'> {
    let group = 1;
    while (this.members.count(groupOf({ start, grade, group })) >= GROUP) group++;
    const [first] = this.membersOf(groupOf({ start, grade, group }), start);
    return { group, usual: first?.week.usual ?? usual };
  }

  private groupList(own: LeagueWeek, until: number): readonly Entrant[] {
    const members = this.membersOf(groupOf(own), own.start);
    const players = members.map(({ player, week }) => entrantOf(player, starsOf(week)));
    const neighbours = this.neighbours.group(own, this.gradeRow(own.grade), members.length, until);
    const best = ranked(players, neighbours);
    if (!best.length || until >= own.start + WEEK) return best;
    // While the week runs, all twelve have a place: who has no star yet stands at the end, the players last.
    return [...best, ...[...neighbours.map(inventedOf), ...players].filter(({ value }) => !value)];
  }

  private peakList(account: Account, monday: number, until: number): readonly Entrant[] {
    const entrant = (player: Account) => {
      const week = player.ban ? undefined : player.league.weeks.findLast(({ start }) => start <= monday);
      return week?.from === undefined
        ? undefined
        : entrantOf(player, Math.min(week.total, this.mostSince(player.created)));
    };
    const all = () => {
      const players = this.accounts.all().flatMap((player) => entrant(player) ?? []);
      return ranked(players, this.neighbours.peak(monday, until));
    };
    return this.shared.get(`peak:${monday}`, all, account.uid, entrant(account));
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
    return ranked(players, this.neighbours.region(provinceId, cities.length, city, monday, until));
  }

  private membersOf(key: string, monday: number): readonly { readonly player: Account; readonly week: LeagueWeek }[] {
    return this.members.of(key).flatMap((player) => {
      const week = player.league.weeks.find(({ start }) => start === monday);
      return week ? [{ player, week }] : [];
    });
  }
}

/** Place and score by player. */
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

/** Changes the player's latest week. */
export const withWeek = (account: Account, week: LeagueWeek): Account =>
  withLeague(account, { weeks: [...account.league.weeks.slice(0, -1), week] });

export function thisWeek({ uid, league }: Account): LeagueWeek {
  const week = league.weeks.at(-1);
  if (!week) throw new Error(`${uid} has not entered the league.`);
  return week;
}

/** An honour is no prize: its record only tells of it. */
export const withoutHonours = ({ settlements }: Account): readonly RankSettlement[] =>
  settlements.filter(({ activityType, sRecordId }) => activityType !== EVENT || sRecordId !== '');

const playerOf = ({ save }: Account) => readPart(save.parts, Part.Player, UserPlayerDataSchema);

const entrantOf = ({ uid }: Account, value: number): Entrant => ({ userId: uid, value });

const inventedOf = ({ rival, value }: Neighbour): Entrant => ({ userId: rival.userId, value, rival });

function ranked(players: readonly Entrant[], neighbours: readonly Neighbour[]): readonly Entrant[] {
  return [...players, ...neighbours.map(inventedOf)].filter(({ value }) => value > 0).sort(byPlace);
}
