import { makeRivals, pointsOf, type Rival } from '#content/rivals';
import { ExpiringMap } from '../ExpiringMap';
import type { Row } from '../GameTables';
import { WEEK } from './calendar';
import type { LeagueWeek } from './LeagueRecord';

type Grade = Row<'rankActivityGrades'>;

export interface Neighbour {
  readonly rival: Rival;
  readonly value: number;
}

export const GROUP = 12;
/** As many as the peak list has places. */
const PEAK = 1000;
const BY_CITY = 30;
/** A Monday: since then the people of the peak list have been collecting. */
const OPENED = Date.UTC(2025, 8, 28, 16) / 1000;
/** The whole story takes 15700 stars: as many weeks of the best one. */
const STORY = 6.8;
/** After so many weeks people have half of what they will ever have: the further they are, the less they play. */
const HALF = 26;
/** Stars a week; most of the peak list are people who play now and then. */
const PEAK_PACE = { best: 2300, middle: 240 } as const;
const REGION_PACE = { best: 2000, middle: 420 } as const;

/**
 * The invented people of the league. They hang on their seeds alone, so nothing of them is stored. Those of the peak
 * list and of a region stay the same from week to week.
 */
export class Neighbourhood {
  private readonly made: ExpiringMap<readonly Rival[]>;

  constructor(now: () => number) {
    this.made = new ExpiringMap(3600, now);
  }

  /** Players take the places of the last ones. */
  group({ start, group, usual }: LeagueWeek, grade: Grade, players: number, now: number): readonly Neighbour[] {
    const seed = `league:${start}:${grade.grade}:${group}`;
    const pace = { best: grade.robotTarget, middle: grade.robotExpect, usual };
    const people = this.people(seed, () =>
      makeRivals({ seed, count: GROUP - 1, begin: start, end: start + WEEK, ...pace }),
    );
    return people.slice(0, Math.max(0, GROUP - players)).map((rival) => ({ rival, value: pointsOf(rival, now) }));
  }

  /** With all stars of their lives. */
  peak(monday: number, now: number): readonly Neighbour[] {
    const people = this.people('peak', () =>
      makeRivals({ seed: 'league:peak', count: PEAK, begin: OPENED, end: OPENED + WEEK, ...PEAK_PACE }),
    );
    const weeks = Math.max(0, (monday - OPENED) / WEEK);
    const [before, after] = [playedIn(weeks), playedIn(weeks + 1)];
    // Everybody repeats his first week, at an ever slower pace.
    const since = OPENED + Math.min(WEEK, now - monday);
    return people.map((rival) => ({
      rival,
      value: Math.round(rival.points * before + pointsOf(rival, since) * (after - before)),
    }));
  }

  /** Of a province, or of the city that is the nth of so many there. */
  region(
    province: number,
    cities: number,
    city: number | undefined,
    monday: number,
    now: number,
  ): readonly Neighbour[] {
    const count = BY_CITY * Math.max(2, cities);
    const seed = `league:${province}`;
    const week = { count, begin: monday, end: monday + WEEK, ...REGION_PACE };
    const people = this.people(`${seed}:${monday}`, () => {
      const weeks = makeRivals({ seed: `${seed}:${monday}`, ...week });
      // One week somebody leads, another week he rests.
      return makeRivals({ seed, ...week }).map((person, i) => {
        const { points, sittings } = weeks[((i * 17 + monday / WEEK) % count) | 0] ?? person;
        return { ...person, points, sittings };
      });
    });
    return people
      .filter((_, i) => city === undefined || i % cities === city)
      .map((rival) => ({ rival, value: pointsOf(rival, now) }));
  }

  private people(key: string, make: () => readonly Rival[]): readonly Rival[] {
    const known = this.made.get(key);
    if (known) return known;
    const people = make();
    this.made.set(key, people);
    return people;
  }
}

/** How many of his first weeks somebody has played after so many weeks. */
const playedIn = (weeks: number): number => (STORY * weeks) / (weeks + HALF);
