/** A player's part in one week of the league. */
export interface LeagueWeek {
  /** Its Monday, in seconds. */
  readonly start: number;
  readonly grade: number;
  readonly group: number;
  readonly provinceId: number;
  readonly cityId: number;
  /** All stars of the player's life: when the week began for him, and now. Unknown until his game has counted them. */
  readonly from?: number | undefined;
  readonly total: number;
  /** What the first of the group made the week before; their neighbours are measured by it. */
  readonly usual: number;
  /** Where he ended; 0 without a star. Unknown while the week runs. */
  readonly place?: number | undefined;
}

/** An honour that the player can wear beside his name. */
export interface Honour {
  readonly rankTitleId: string;
  /** An EnRankTitle. */
  readonly title: number;
  readonly rankId: number;
  readonly provinceId: number;
  readonly cityId: number;
}

export interface LeagueRecord {
  /** Oldest first. */
  readonly weeks: readonly LeagueWeek[];
  readonly honours: readonly Honour[];
  /** The id of the honour that others see. */
  readonly worn: string;
}

export const noLeague: LeagueRecord = { weeks: [], honours: [], worn: '' };

export const starsOf = ({ from, total }: LeagueWeek): number => (from === undefined ? 0 : Math.max(0, total - from));
