import type { ActivityType } from '#activity/ActivityType';
import type { RedDotType } from '#common/redDots/RedDotType';
import type { PackName } from '#config/packNumber';
import type { ClientActivityType, ClientButtonType } from '#framework/GameEnum';
import type { ResourceType } from '#framework/ResourceDefine';
import type { EnActivityType } from '#schema/pb';

/** The packs that a live event sells, and how it offers them. */
export interface EventPacks {
  readonly event: EnActivityType;
  /** Its rows in the table "gifts". */
  readonly rows: ActivityType;
  /** The row that can be bought once a day: it stands first, and says when it comes back. */
  readonly daily?: string;
  /** Where the window's template lies; `eventPacks` of the prefab kit makes one. */
  readonly folder: string;
  /** Beside the room; without one the event itself opens the window. */
  readonly entrance?: ClientActivityType | ClientButtonType;
  /** On the entrance, until the player has looked at the packs today. */
  readonly redDot?: RedDotType;
  readonly offer: PackOffer;
  readonly report: PackReport;
  /** The field of the save that remembers the run; most events share the first one. */
  readonly slot?: 'giftActivityIdOne' | 'giftActivityIdTwo';
}

/** How the window opens by itself, a few times a day. */
export interface PackOffer {
  /**
   * Once after the event has opened or the game has started; also after each look at the packs; or while the event's
   * page is open, which calls `onStartCountTime` and `onStopCountTime`.
   */
  readonly when: 'fromOpening' | 'alsoAfterClosing' | 'withPage';
  /** Seconds until then. */
  readonly after: PackName;
  /** The preference that counts how often it still may; activity/day/ownCounters.ts fills it anew each day. */
  readonly left: string;
  /** How such an opening is called in the reports. */
  readonly type: number;
  /** Besides no other window and no guide being there. */
  readonly mayOffer?: () => boolean;
}

export interface PackReport {
  /** What tells that the window has opened. */
  readonly opened: 'pack_open' | 'threelevel_gift_open' | 'puzzle_gift_open';
  /** As the reports call the event. */
  readonly name: string;
  /** What each pack is called as it is laid out; most events don't tell. */
  readonly trigger?: string;
  /** What the player collects for it. */
  readonly resource?: ResourceType;
}
