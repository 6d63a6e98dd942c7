import { liveEventByName } from '#framework/classes/liveEventByName';
import { Entry } from '#framework/Entry';
import { EnActivityType as Event } from '#schema/pb';

export interface EventTheme {
  readonly themeId: string;
  readonly event: Event;
  /** Name of the class with the event's rules. Only the name is stored, because the class is not always loaded. */
  readonly rules: string;
  /** Id of an older theme of the event. The player loses it when `themeId` is unlocked or removed. */
  readonly oldThemeId?: string;
  /**
   * By default, players lose the theme only after its event has closed. With 'always', they lose it even during the
   * event if they cannot take part. 'start' does the same, but only when the game starts.
   */
  readonly removeIfNotPlayable?: 'always' | 'start';
}

/**
 * Themes of live events. If several events bring a new theme when the game starts, the board shows the last one in this
 * list.
 */
export const themeRows: readonly EventTheme[] = [
  {
    themeId: '1560019',
    oldThemeId: '1560005',
    event: Event.ACTIVITY_TYPE_SPACE_TRAVEL,
    rules: 'SpaceTravelController',
  },
  {
    themeId: '1560014',
    event: Event.ACTIVITY_TYPE_SCRATCH,
    rules: 'ScratchController',
  },
  {
    themeId: '1560014',
    event: Event.ACTIVITY_TYPE_ONE_ON_ONE_FANS,
    rules: 'FansWarController',
    removeIfNotPlayable: 'always',
  },
  {
    themeId: '1560015',
    event: Event.ACTIVITY_TYPE_BALLOON,
    rules: 'BalloonController',
  },
  {
    themeId: '1560016',
    event: Event.ACTIVITY_TYPE_HALLOWEEN,
    rules: 'HalloweenController',
    removeIfNotPlayable: 'start',
  },
  {
    themeId: '1560017',
    event: Event.ACTIVITY_TYPE_FIREFLY,
    rules: 'FireflyController',
  },
  {
    themeId: '1560020',
    event: Event.ACTIVITY_TYPE_WORKSHOP,
    rules: 'WorkshopController',
  },
  {
    themeId: '1560021',
    event: Event.ACTIVITY_TYPE_CANDY,
    rules: 'CandyController',
  },
  {
    themeId: '1560022',
    event: Event.ACTIVITY_TYPE_CHRISTMAS,
    rules: 'ChristmasController',
  },
  {
    themeId: '1560023',
    event: Event.ACTIVITY_TYPE_SKY,
    rules: 'SkyController',
  },
  {
    themeId: '1560024',
    event: Event.ACTIVITY_TYPE_YEAR_EVE,
    rules: 'YearsEveController',
  },
  {
    themeId: '1560028',
    event: Event.ACTIVITY_TYPE_YUAN_XIAO,
    rules: 'YuanXiaoController',
  },
  {
    themeId: '1560030',
    event: Event.ACTIVITY_TYPE_WHITE_DAT,
    rules: 'MidAutumnController',
  },
  {
    themeId: '1560027',
    event: Event.ACTIVITY_TYPE_LOVER,
    rules: 'ChapterActivityController',
  },
  {
    themeId: '1560029',
    event: Event.ACTIVITY_TYPE_GODDESS_DAY,
    rules: 'GoddessDayController',
  },
  {
    themeId: '1560031',
    event: Event.ACTIVITY_TYPE_BINGO,
    rules: 'BingoController',
  },
];

/**
 * True if the theme must be removed, because its event is closed or because of `removeIfNotPlayable`. False while the
 * player can take part in an event with this theme.
 */
export function mustRemoveTheme(row: EventTheme, atStart: boolean): boolean {
  if (themeRows.some(({ themeId, rules }) => themeId === row.themeId && liveEventByName(rules)?.isPlayable))
    return false;
  if (row.removeIfNotPlayable === 'always' || (atStart && row.removeIfNotPlayable === 'start')) return true;
  return Entry.getManager('ActivityManager')?.isActivityOpen(row.event) === false;
}
