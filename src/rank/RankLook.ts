import type { VisitEnd } from '#activity/Activity';
import type { PlainEvent } from '#framework/EventPayloads';
import type { ClientActivityType, EventName } from '#framework/GameEnum';
import type { EnRankType as List } from '#schema/pb';
import type { BaseRankView } from './BaseRankView';

/** What players see of a ranking while its event is there, which brings it with `registerRanking`. */
export interface RankLook {
  /** Its lists; the common page when nothing is said. */
  readonly screen?: abstract new () => BaseRankView;
  /** The preference that knows whether its rules were seen. */
  readonly rulesSeen: string;
  /** Hides the prizes that have popped out of a row. */
  readonly scrolling: PlainEvent;
  /** The lists beside which the time runs. */
  readonly clockOn: readonly List[];
  /** The lists from which one gets to yesterday's. */
  readonly yesterdayOn: readonly List[];
  /** Beside the room. */
  readonly entrance?: ClientActivityType;
  /** How long the entrance stays; the end of play when nothing is said. */
  readonly until?: VisitEnd;
  /** What reports hear when it opens; `withGroup` adds the player's points and group. */
  readonly opening?: { readonly report: string; readonly withGroup?: boolean };
  /** To where its points are earned, if not to where the pass leads. */
  readonly leadsTo?: () => void;
  /** Whether its rules show the way there; always when nothing is said. */
  readonly canGo?: () => boolean;
}

/** Every ranking tells when it scrolls. */
type Scrolling = Extract<EventName, `${string}_rank_scrolling`>;

declare module '#framework/EventPayloads' {
  interface EventPayloads extends Record<Scrolling, undefined> {}
}
