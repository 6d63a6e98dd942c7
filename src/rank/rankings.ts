import type { Until } from '#activity/Activity';
import { GetType } from '#data/GetType';
import { ClientActivityType, EventName } from '#framework/GameEnum';
import { EnActivityType as Event, EnRankType as List } from '#schema/pb';

/** What one ranking has of its own; all else is the same for every event. */
export interface RankingSettings {
  readonly event: Event;
  /** The controller of the pass whose points are ranked. */
  readonly pass: string;
  /** Where its templates lie. */
  readonly folder: string;
  /** The preference that knows whether its rules were seen. */
  readonly rulesSeen: string;
  /** Hides the prizes that have popped out of a row. */
  readonly scrolling: string;
  /** The lists beside which the time runs. */
  readonly clockOn: readonly List[];
  /** The lists from which one gets to yesterday's. */
  readonly yesterdayOn: readonly List[];
  /** Beside the room. */
  readonly entrance?: ClientActivityType;
  /** How long the entrance stays; the end of play when nothing is said. */
  readonly until?: Until;
  /** What reports hear when it opens; `withGroup` adds the player's points and group. */
  readonly opening?: { readonly report: string; readonly withGroup?: boolean };
  readonly awards: {
    /** Its place in popups/flows.ts. */
    readonly popup: string;
    /** What the prizes are booked as. */
    readonly getType: GetType;
    readonly report: string;
  };
}

const EVERY = [List.RANK_TYPE_DAY, List.RANK_TYPE_GROUP, List.RANK_TYPE_TOTAL] as const;

/** Every ranking of an event, by the beginning of its names: "XRankViewController", "XRankView". */
export const rankings = {
  Main: {
    event: Event.ACTIVITY_TYPE_MAIN_PASS_CARD,
    pass: 'MainPassCardViewController',
    folder: 'remote/-passCard/-mainPassCard/rank/prefab',
    rulesSeen: 'Main_first_open',
    scrolling: EventName.MAIN_RANK_SCROLLING,
    clockOn: [List.RANK_TYPE_GROUP],
    yesterdayOn: EVERY,
    entrance: ClientActivityType.ROSE_PASS_RANK,
    opening: { report: 'bp_rank_open' },
    awards: { popup: 'MainRankAwardTask', getType: GetType.CupRankAward, report: 'rank_summarize' },
  },
} as const satisfies Readonly<Record<string, RankingSettings>>;

export type Ranking = keyof typeof rankings;
