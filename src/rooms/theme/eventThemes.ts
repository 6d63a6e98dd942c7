import type { LiveEvent, ThemedEvent } from '#framework/awaited';
import { Entry } from '#framework/Entry';

export interface EventTheme {
  readonly themeId: string;
  /** An older theme of the event, which is taken away in any case. */
  readonly formerId?: string;
  /** Taken away whenever the player takes no part: at each change, or only when the game starts. */
  readonly strict?: 'always' | 'start' | undefined;
  event(): LiveEvent | undefined;
  /** The event runs, and the player takes part. */
  isOpen(): boolean;
  /** The player has not seen this run of the event yet; asking counts as seen. */
  isNew(): boolean;
}

/** As nearly all events have it: a test of their own, and a note that the board has turned to the theme in this run. */
function theme<Event extends ThemedEvent>(
  themeId: string,
  event: () => Event | undefined,
  takesPart: (event: Event) => boolean,
  strict?: EventTheme['strict'],
): EventTheme {
  const isOpen = (): boolean => {
    const found = event();
    return found?.activity !== undefined && takesPart(found);
  };
  const isNew = (): boolean => {
    const found = event();
    if (!found || found.hasChangeTheme) return false;
    found.hasChangeTheme = true;
    return true;
  };
  return { themeId, strict, event, isOpen, isNew };
}

const space = () => Entry.getController('SpaceTravelController');
const inWindow = (event: LiveEvent | undefined): boolean => event?.activity?.isOpenCanPlay() ?? false;

/** In the order in which they are looked at when the game starts: of two that are new, the later one shows. */
export const eventThemes = {
  space: {
    themeId: '1560019',
    formerId: '1560005',
    event: space,
    isOpen: () => inWindow(space()) && space()?.levelCanPlay === true,
    isNew: () => !space()?.spaceStatus,
  },
  scratch: theme(
    '1560014',
    () => Entry.getController('ScratchController'),
    (event) => event.isActivityValid(),
  ),
  fansWar: theme(
    '1560014',
    () => Entry.getController('FansWarController'),
    (event) => event.activityCanPlay(),
    'always',
  ),
  balloon: theme(
    '1560015',
    () => Entry.getController('BalloonController'),
    (event) => event.isActivityOpen,
  ),
  halloween: theme(
    '1560016',
    () => Entry.getController('HalloweenController'),
    (event) => event.canPlay(),
    'start',
  ),
  firefly: theme(
    '1560017',
    () => Entry.getController('FireflyController'),
    (event) => event.isActivityValid(),
  ),
  workshop: theme(
    '1560020',
    () => Entry.getController('WorkshopController'),
    (event) => event.inActivity(),
  ),
  candy: theme(
    '1560021',
    () => Entry.getController('CandyController'),
    (event) => event.canPlay(),
  ),
  christmas: theme(
    '1560022',
    () => Entry.getController('ChristmasController'),
    (event) => event.inActivity(),
  ),
  sky: theme(
    '1560023',
    () => Entry.getController('SkyController'),
    (event) => event.activityCanPlay(),
  ),
  yearsEve: theme(
    '1560024',
    () => Entry.getController('YearsEveController'),
    (event) => event.inActivity(),
  ),
  yuanxiao: theme(
    '1560028',
    () => Entry.getController('YuanXiaoController'),
    (event) => event.inActivity(),
  ),
  newYear: theme(
    '1560030',
    () => Entry.getController('MidAutumnController'),
    (event) => event.levelCanPlay && inWindow(event),
  ),
  lover: theme(
    '1560027',
    () => Entry.getController('ChapterActivityController'),
    (event) => event.activityCanPlay(),
  ),
  goddessDay: theme(
    '1560029',
    () => Entry.getController('GoddessDayController'),
    (event) => event.activityCanPlay(),
  ),
  bingo: theme(
    '1560031',
    () => Entry.getController('BingoController'),
    (event) => event.activityCanPlay(),
  ),
} satisfies { readonly [event: string]: EventTheme };

export type ThemedEventName = keyof typeof eventThemes;

const rows: readonly EventTheme[] = Object.values(eventThemes);

/** Its time has not come or is over, and nobody else lends the same theme. */
export function isOver(row: EventTheme, atStart: boolean): boolean {
  if (rows.some((other) => other.themeId === row.themeId && other.isOpen())) return false;
  const activity = row.event()?.activity;
  const strict = row.strict === 'always' || (atStart && row.strict === 'start');
  return strict || !activity || activity.isOnlineButNotOpen() || activity.isOnlineButClose();
}
