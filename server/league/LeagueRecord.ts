/** A player's group, region and stars in one week of the league. */
export interface LeagueWeek {
  /** Start of the week: Monday, 00:00 in UTC+8, as Unix time in seconds. */
  readonly start: number;
  readonly grade: number;
  readonly group: number;
  readonly provinceId: number;
  readonly cityId: number;
  /** The stars of this week are `total` minus `from`. undefined until the game has reported a total number of stars. */
  readonly from?: number | undefined;
  readonly total: number;
  /**
   * The player who opened this group had won this number of stars in their previous week. The points of the simulated
   * opponents depend on it.
   */
  readonly usual: number;
  /** Final place. 0 if the player has no stars, undefined until the week is evaluated. */
  readonly place?: number | undefined;
}

/** A title that the player has won in the league. */
export interface Honour {
  readonly rankTitleId: string;
  /** A value of `EnRankTitle`. */
  readonly title: number;
  readonly rankId: number;
  readonly provinceId: number;
  readonly cityId: number;
}

export interface LeagueRecord {
  /** From the oldest to the newest. */
  readonly weeks: readonly LeagueWeek[];
  readonly honours: readonly Honour[];
  /** Id of the honour that other players see. */
  readonly worn: string;
}

export const noLeague: LeagueRecord = { weeks: [], honours: [], worn: '' };

export const starsOf = ({ from, total }: LeagueWeek): number => (from === undefined ? 0 : Math.max(0, total - from));
