import { makeRivals, pointsOf, type Rival } from '#content/rivals';
import { ExpiringMap } from '../ExpiringMap';
import type { Row } from '../GameTables';
import { WEEK } from './calendar';
import type { LeagueWeek } from './LeagueRecord';

type Grade = Row<'rankActivityGrades'>;

export interface SimulatedScore {
  readonly rival: Rival;
  readonly value: number;
}

export const GROUP_SIZE = 12;
/** Number of simulated players that are created for the peak list. */
const PEAK_PLAYERS = 1000;
const PLAYERS_PER_CITY = 30;
/** Unix time in seconds of the Monday on which the simulated players of the peak list started to play. */
const PEAK_START = Date.UTC(2025, 8, 28, 16) / 1000;
/**
 * In the peak list, simulated players get at most this multiple of their `points` as stars. For the best of them, this
 * is about the price of all furniture in the main rooms.
 */
const MAX_WEEKS_OF_STARS = 6.8;
/** Number of weeks after which simulated players have half of the stars that `MAX_WEEKS_OF_STARS` allows. */
const WEEKS_TO_HALF = 26;
/**
 * `points` of the best simulated player in the peak list, and of the one in the middle. `weeksOfStars` is the factor
 * from `points` to stars.
 */
const PEAK_PACE = { best: 2300, middle: 240 } as const;
const REGION_PACE = { best: 2000, middle: 420 } as const;

/**
 * Creates the simulated players of the league. They are computed from seeds, so nothing is stored.
 * The peak list and the regions have the same simulated players every week. The groups get new ones.
 */
export class SimulatedPlayers {
  private readonly cache: ExpiringMap<readonly Rival[]>;

  constructor(now: () => number) {
    this.cache = new ExpiringMap(3600, now);
  }

  /**
   * Returns the simulated opponents in a group. The more real players (`players`) the group has, the fewer are
   * returned.
   */
  group({ start, group, usual }: LeagueWeek, grade: Grade, players: number, now: number): readonly SimulatedScore[] {
    const seed = `league:${start}:${grade.grade}:${group}`;
    const pace = { best: grade.robotTarget, middle: grade.robotExpect, usual };
    const people = this.cachedPlayers(seed, () =>
      makeRivals({ seed, count: GROUP_SIZE - 1, begin: start, end: start + WEEK, ...pace }),
    );
    return people.slice(0, Math.max(0, GROUP_SIZE - players)).map((rival) => ({ rival, value: pointsOf(rival, now) }));
  }

  /** Simulated players of the peak list, with all their stars since `PEAK_START`. */
  peak(monday: number, now: number): readonly SimulatedScore[] {
    const people = this.cachedPlayers('peak', () =>
      makeRivals({ seed: 'league:peak', count: PEAK_PLAYERS, begin: PEAK_START, end: PEAK_START + WEEK, ...PEAK_PACE }),
    );
    const weeks = Math.max(0, (monday - PEAK_START) / WEEK);
    const [before, after] = [weeksOfStars(weeks), weeksOfStars(weeks + 1)];
    // Simulated players repeat their first week, each time with fewer stars. `since` is the moment of the first week
    // that corresponds to `now`.
    const since = PEAK_START + Math.min(WEEK, now - monday);
    return people.map((rival) => ({
      rival,
      value: Math.round(rival.points * before + pointsOf(rival, since) * (after - before)),
    }));
  }

  /**
   * Simulated players of a province, or of its city with the index `city`. `cities` is the number of cities in the
   * province.
   */
  region(
    province: number,
    cities: number,
    city: number | undefined,
    monday: number,
    now: number,
  ): readonly SimulatedScore[] {
    const count = PLAYERS_PER_CITY * Math.max(2, cities);
    const seed = `league:${province}`;
    const week = { count, begin: monday, end: monday + WEEK, ...REGION_PACE };
    const people = this.cachedPlayers(`${seed}:${monday}`, () => {
      const weeks = makeRivals({ seed: `${seed}:${monday}`, ...week });
      // Each week, a simulated player gets the points of a different place, so that the order of the list changes.
      return makeRivals({ seed, ...week }).map((person, i) => {
        const { points, sittings } = weeks[((i * 17 + monday / WEEK) % count) | 0] ?? person;
        return { ...person, points, sittings };
      });
    });
    return people
      .filter((_, i) => city === undefined || i % cities === city)
      .map((rival) => ({ rival, value: pointsOf(rival, now) }));
  }

  private cachedPlayers(key: string, make: () => readonly Rival[]): readonly Rival[] {
    const known = this.cache.get(key);
    if (known) return known;
    const people = make();
    this.cache.set(key, people);
    return people;
  }
}

/** Stars of a simulated player after this number of weeks, as a multiple of its `points`. */
const weeksOfStars = (weeks: number): number => (MAX_WEEKS_OF_STARS * weeks) / (weeks + WEEKS_TO_HALF);
