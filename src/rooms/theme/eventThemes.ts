import { Entry } from '#framework/Entry';
import { answers } from '#tasks/liveEvent';

/** What an event's controller says of its theme. */
interface ThemedEvent {
  readonly activity?: {
    isOpenCanPlay(): boolean;
    isOnlineButNotOpen(): boolean;
    isOnlineButClose(): boolean;
  };
  /** The board has turned to the event's theme in this run of it. */
  hasChangeTheme?: boolean;
  /** Of the space race: 0 until the player has joined. */
  readonly spaceStatus?: number;
}

export interface EventTheme {
  readonly controller: string;
  /** The controller's own test whether the player takes part. */
  readonly gate: string;
  /** The play window must be open, too. */
  readonly inWindow?: true;
  readonly themeId: string;
  /** An older theme of the event, which is taken away in any case. */
  readonly formerId?: string;
  /** Taken away whenever the gate is shut: at each change, or only when the game starts. */
  readonly strict?: 'always' | 'start';
}

/** In the order in which they are looked at when the game starts: of two that are new, the later one shows. */
export const eventThemes = {
  space: {
    controller: 'SpaceTravelController',
    gate: 'levelCanPlay',
    inWindow: true,
    themeId: '1560019',
    formerId: '1560005',
  },
  scratch: { controller: 'ScratchController', gate: 'isActivityValid', themeId: '1560014' },
  fansWar: { controller: 'FansWarController', gate: 'activityCanPlay', themeId: '1560014', strict: 'always' },
  balloon: { controller: 'BalloonController', gate: 'isActivityOpen', themeId: '1560015' },
  halloween: { controller: 'HalloweenController', gate: 'canPlay', themeId: '1560016', strict: 'start' },
  firefly: { controller: 'FireflyController', gate: 'isActivityValid', themeId: '1560017' },
  workshop: { controller: 'WorkshopController', gate: 'inActivity', themeId: '1560020' },
  candy: { controller: 'CandyController', gate: 'canPlay', themeId: '1560021' },
  christmas: { controller: 'ChristmasController', gate: 'inActivity', themeId: '1560022' },
  sky: { controller: 'SkyController', gate: 'activityCanPlay', themeId: '1560023' },
  yearsEve: { controller: 'YearsEveController', gate: 'inActivity', themeId: '1560024' },
  yuanxiao: { controller: 'YuanXiaoController', gate: 'inActivity', themeId: '1560028' },
  newYear: { controller: 'MidAutumnController', gate: 'levelCanPlay', inWindow: true, themeId: '1560030' },
  lover: { controller: 'ChapterActivityController', gate: 'activityCanPlay', themeId: '1560027' },
  goddessDay: { controller: 'GoddessDayController', gate: 'activityCanPlay', themeId: '1560029' },
  bingo: { controller: 'BingoController', gate: 'activityCanPlay', themeId: '1560031' },
} as const satisfies { readonly [event: string]: EventTheme };

export type ThemedEventName = keyof typeof eventThemes;

const rows: readonly EventTheme[] = Object.values(eventThemes);
const eventOf = ({ controller }: EventTheme) => Entry.getController<ThemedEvent>(controller);

export function isOpen(row: EventTheme): boolean {
  const activity = eventOf(row)?.activity;
  return activity !== undefined && answers(row.controller, row.gate) && (!row.inWindow || activity.isOpenCanPlay());
}

/** The player has not seen this run of the event yet; asking counts as seen. */
export function isNewToPlayer(row: EventTheme): boolean {
  const event = eventOf(row);
  if (!event) return false;
  if (row === eventThemes.space) return !event.spaceStatus;
  const isNew = !event.hasChangeTheme;
  event.hasChangeTheme = true;
  return isNew;
}

/** Its time has not come or is over, and nobody else lends the same theme. */
export function isOver(row: EventTheme, atStart: boolean): boolean {
  if (rows.some((other) => other.themeId === row.themeId && isOpen(other))) return false;
  const activity = eventOf(row)?.activity;
  const strict = row.strict === 'always' || (atStart && row.strict === 'start');
  return strict || !activity || activity.isOnlineButNotOpen() || activity.isOnlineButClose();
}
