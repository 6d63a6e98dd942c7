import type { ActivityType } from '#activity/ActivityType';
import type { RedDotType } from '#common/redDots/RedDotType';
import type { PackName } from '#config/packNumber';
import type { ClientActivityType, ClientButtonType } from '#framework/constants/GameEnum';
import type { ResourceType } from '#framework/constants/ResourceDefine';
import type { EnActivityType } from '#schema/pb';

/** Settings of the packs that a live event sells. */
export interface EventPacks {
  readonly event: EnActivityType;
  /** Value of the column `actType` in the event's rows of the table "gifts". */
  readonly rows: ActivityType;
  /** Id of the pack that can be bought once a day. The window shows it first. */
  readonly daily?: string;
  /** Folder of the window's prefab. `eventPacks()` in content/prefabs/kit creates this prefab. */
  readonly folder: string;
  /** The entrance beside the room. undefined if the window has no entrance. */
  readonly entrance?: ClientActivityType | ClientButtonType;
  /** Red dot on the entrance until the player has opened the window today. */
  readonly redDot?: RedDotType;
  readonly offer: PackOffer;
  readonly report: PackReport;
  /** Field of the save that stores the last event run. Most events share "giftActivityIdOne", the default. */
  readonly slot?: 'giftActivityIdOne' | 'giftActivityIdTwo';
}

/** Settings for opening the window automatically. */
export interface PackOffer {
  /**
   * The timer for opening the window automatically starts:
   * - 'fromOpening': when the event or the game has started
   * - 'alsoAfterClosing': also each time the window is closed
   * - 'withPage': when the event's page calls `onStartCountTime`. `onStopCountTime` stops the timer
   */
  readonly when: 'fromOpening' | 'alsoAfterClosing' | 'withPage';
  /** Name of the setting for `packNumber` with the seconds until the window opens. */
  readonly after: PackName;
  /**
   * Preference key for the number of automatic openings that are left. Add the key to the daily reset in
   * activity/day/ownCounters.ts.
   */
  readonly left: string;
  /** Number that means "opened automatically" in reports. */
  readonly type: number;
  /** Additional condition for opening automatically. If it returns false, this opening is skipped. */
  readonly mayOffer?: () => boolean;
}

export interface PackReport {
  /** Name of the report that is sent when the window opens. */
  readonly opened: 'pack_open' | 'threelevel_gift_open' | 'puzzle_gift_open';
  /** Name of the event in reports. */
  readonly name: string;
  /**
   * Pack id in the report "ActivityGiftTrigger", which is sent for each cell of the window. Without it, this report is
   * not sent.
   */
  readonly trigger?: string;
  /** Resource whose current amount is sent in reports. */
  readonly resource?: ResourceType;
}
