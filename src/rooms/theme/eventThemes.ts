import { Entry } from '#framework/Entry';
import type { PlayedEvent } from '#framework/LiveEvent';
import { EnActivityType as Event } from '#schema/pb';

export interface EventTheme {
  readonly themeId: string;
  readonly event: Event;
  /** None while the event's code is not there. */
  rules(): PlayedEvent | undefined;
  /** An older theme of the event, which is taken away in any case. */
  readonly formerId?: string;
  /** Taken away whenever the player takes no part: at each change, or only when the game starts. */
  readonly strict?: 'always' | 'start';
  /** The board turns to it now; else once in each run of the event. */
  readonly turnsBoard?: () => boolean;
}

const space = () => Entry.getController('SpaceTravelController');

/** In the order in which they are looked at when the game starts: of two that are new, the later one shows. */
export const themeRows: readonly EventTheme[] = [
  {
    themeId: '1560019',
    formerId: '1560005',
    event: Event.ACTIVITY_TYPE_SPACE_TRAVEL,
    rules: space,
    turnsBoard: () => !space()?.spaceStatus,
  },
  {
    themeId: '1560014',
    event: Event.ACTIVITY_TYPE_SCRATCH,
    rules: () => Entry.getController('ScratchController'),
  },
  {
    themeId: '1560014',
    event: Event.ACTIVITY_TYPE_ONE_ON_ONE_FANS,
    rules: () => Entry.getController('FansWarController'),
    strict: 'always',
  },
  {
    themeId: '1560015',
    event: Event.ACTIVITY_TYPE_BALLOON,
    rules: () => Entry.getController('BalloonController'),
  },
  {
    themeId: '1560016',
    event: Event.ACTIVITY_TYPE_HALLOWEEN,
    rules: () => Entry.getController('HalloweenController'),
    strict: 'start',
  },
  {
    themeId: '1560017',
    event: Event.ACTIVITY_TYPE_FIREFLY,
    rules: () => Entry.getController('FireflyController'),
  },
  {
    themeId: '1560020',
    event: Event.ACTIVITY_TYPE_WORKSHOP,
    rules: () => Entry.getController('WorkshopController'),
  },
  {
    themeId: '1560021',
    event: Event.ACTIVITY_TYPE_CANDY,
    rules: () => Entry.getController('CandyController'),
  },
  {
    themeId: '1560022',
    event: Event.ACTIVITY_TYPE_CHRISTMAS,
    rules: () => Entry.getController('ChristmasController'),
  },
  {
    themeId: '1560023',
    event: Event.ACTIVITY_TYPE_SKY,
    rules: () => Entry.getController('SkyController'),
  },
  {
    themeId: '1560024',
    event: Event.ACTIVITY_TYPE_YEAR_EVE,
    rules: () => Entry.getController('YearsEveController'),
  },
  {
    themeId: '1560028',
    event: Event.ACTIVITY_TYPE_YUAN_XIAO,
    rules: () => Entry.getController('YuanXiaoController'),
  },
  {
    themeId: '1560030',
    event: Event.ACTIVITY_TYPE_WHITE_DAT,
    rules: () => Entry.getController('MidAutumnController'),
  },
  {
    themeId: '1560027',
    event: Event.ACTIVITY_TYPE_LOVER,
    rules: () => Entry.getController('ChapterActivityController'),
  },
  {
    themeId: '1560029',
    event: Event.ACTIVITY_TYPE_GODDESS_DAY,
    rules: () => Entry.getController('GoddessDayController'),
  },
  {
    themeId: '1560031',
    event: Event.ACTIVITY_TYPE_BINGO,
    rules: () => Entry.getController('BingoController'),
  },
];

/** Its time has not come or is over, and nobody else lends the same theme. The event's own code may be gone by now. */
export function isOver(row: EventTheme, atStart: boolean): boolean {
  if (themeRows.some(({ themeId, rules }) => themeId === row.themeId && rules()?.isPlayable)) return false;
  if (row.strict === 'always' || (atStart && row.strict === 'start')) return true;
  return Entry.getManager('ActivityManager')?.isActivityOpen(row.event) === false;
}
