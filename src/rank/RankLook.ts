import type { VisitEnd } from '#activity/Activity';
import type { ClientActivityType } from '#framework/constants/GameEnum';
import type { PlainEvent } from '#framework/hooks/EventPayloads';
import type { EnRankType as List } from '#schema/pb';
import type { BaseRankView } from './BaseRankView';

/** Settings for the page of an event's ranking. See `registerRanking()`. */
export interface RankLook {
  /** The page with the lists. `BaseRankView` by default. */
  readonly screen?: abstract new () => BaseRankView;
  /**
   * Beginning of the preference key that stores whether the player has seen the help window. The id of the event run
   * follows.
   */
  readonly rulesSeenKey: string;
  /**
   * Name of the event that is dispatched when the player starts to scroll or selects a list. The rewards that a tap on
   * a row has opened are then hidden.
   */
  readonly scrollEvent: PlainEvent;
  /** The lists that show the remaining time. */
  readonly clockOn: readonly List[];
  /** The lists with a button that opens the daily list of yesterday. */
  readonly yesterdayOn: readonly List[];
  readonly entrance?: ClientActivityType;
  /** The time until which the entrance is visible. 'endOfPlay' by default. */
  readonly until?: VisitEnd;
  /** The report that is sent when the page opens. `withGroup` adds the player's points and group to it. */
  readonly opening?: { readonly report: string; readonly withGroup?: boolean };
  /** Opens the page where the player can earn points. `openPlayPage` of the pass by default. */
  readonly openPlayPage?: () => void;
  /** True if the help window has a button to the page of `openPlayPage`. By default, it always has one. */
  readonly canGo?: () => boolean;
}
