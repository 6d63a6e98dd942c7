import { BoardController } from '#board/registry/BoardController';
import { BoardFuncHelper } from '#board/registry/BoardFuncHelper';
import { engine } from '#engine/Engine';
import type { Point } from '#engine/math';
import { BoardType } from '#framework/constants/BoardType';
import { GameModule } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { AudioManager } from '#framework/sound/AudioManager';
import { BaseViewController } from '#framework/views/BaseViewController';
import { HOME, inTopWindow, isPageChanging, placeName } from './currentPlace';
import {
  CLOSE_BUTTON,
  EXIT_BUTTONS,
  FORBIDDEN_BUTTON,
  numberDuplicates,
  POINTS_BESIDE_WINDOWS,
  windowOf,
} from './ExploringBot';
import type { HeadlessGame } from './HeadlessGame';
import { PlayingBot } from './PlayingBot';
import { type OpenButton, openButtons, type ScreenState } from './readScreen';

/** Views that open and close by themselves, or that show nothing. */
const SHORT_LIVED_VIEWS = /^(screen_touch|tutorial|tips|event_news|animation|loading|flying|hand|mask_layer)/;
/** Buttons that may differ between two visits, so they are not compared. */
const CHANGING_BUTTONS =
  /\/(room_view|cup_room_view|task_view|game_item_info_view|list_content|scroll_view|own|selectRegionPanel)\/|btn_list\/click_btn|change_rank/;
/** View with the entrances beside the album. It belongs to the page and is no window. */
const CARD_ENTRANCES = 'card_function_view';
/** Views that may be open only in certain places. Each expression matches the names of these places. */
const PLACES_OF_VIEWS: Readonly<Record<string, RegExp>> = {
  build_room_view: /^home$|^the cup's room$/,
  chapter_map_view: /^home$/,
  theme_view: /^home$/,
  card_divination_view: /^card_view /,
  card_introduce_view: /^card_view /,
  change_list_view: /^card_view /,
  entrust_dialog_view: /^the board$/,
};
const HOME_BUTTON = /\/(back|back_btn|item_room)$/;
/** A point without buttons. */
const EMPTY_POINT: Point = { x: 4, y: 667 };
/** Maximum number of steps to close all windows, and to return to the room. */
const MAX_TAPS = 30;
/** Number of taps after which `PlayingBot` plays a tutorial that is still open. */
const MAX_HINT_TAPS = 6;
/** Seconds until a window or a page is open. */
const OPEN_SECONDS = 0.9;
/** Seconds until all animations have ended. */
const SETTLE_SECONDS = 8;

/** One step on the way to a place: the end of a button's path, or the start and the end of a drag. */
export type Step = string | readonly [from: Point, to: Point];

/**
 * Describes each place, such as the room or the board, in a normal visit: its views, its buttons, the music, and the
 * state of the game. `findDifferences` compares later visits with it.
 */
export type KnownPlaces = Map<string, ReadonlySet<string>>;

/** Goes to places of the game, such as the room or the board, and compares them with an earlier visit. */
export class GameNavigator {
  private readonly bot: PlayingBot;

  constructor(private readonly game: HeadlessGame) {
    this.bot = new PlayingBot(game);
  }

  /**
   * Loads the code of all windows in advance. Otherwise two runs with delayed files would differ, because code loads in
   * real time.
   */
  async loadWindowCode(): Promise<void> {
    const windows = Entry.instance?.controllers.filter((each) => each instanceof BaseViewController) ?? [];
    await Promise.all(windows.map((window) => window.vm_load()));
  }

  /** Closes all windows by taps. Returns the name of the place below them, or undefined if it can't be reached. */
  async closeWindows(): Promise<string | undefined> {
    for (let taps = 0, waited = 0; taps < MAX_TAPS && waited < SETTLE_SECONDS; taps++) {
      const buttons = readButtons();
      const place = placeName(buttons);
      const screen = await this.game.readScreen();
      if (place && !screen.guide) return place;
      if (screen.guide && taps > MAX_HINT_TAPS) await this.bot.act();
      else if (screen.guide) await this.game.tap((taps % 2 && screen.hand) || EMPTY_POINT);
      else {
        if (isBlocked(buttons, screen)) waited++;
        // Also taps if no button can be touched, because some windows close at any touch.
        if (!isBlocked(buttons, screen) || !inTopWindow(buttons).length) await this.game.tap(chooseExit(buttons, taps));
      }
      await this.game.wait(OPEN_SECONDS);
    }
    return undefined;
  }

  async goHome(): Promise<boolean> {
    for (let trips = 0; trips < MAX_TAPS; trips++) {
      const place = await this.closeWindows();
      if (place === HOME || !place) return place === HOME;
      const way = openButtons().findLast(({ path }) => HOME_BUTTON.test(path));
      if (way) await this.game.tap(way);
      await this.game.wait(OPEN_SECONDS);
    }
    return false;
  }

  async follow(way: readonly Step[]): Promise<void> {
    for (const step of way) {
      if (typeof step === 'string') await this.game.tap(await this.waitForButton(step));
      else await this.game.drag(...step);
      await this.game.wait(OPEN_SECONDS);
    }
  }

  /**
   * Waits until the button is visible, and returns its position. `name` is the end of its path. If several buttons
   * match, the last one counts.
   */
  async waitForButton(name: string): Promise<Point> {
    for (let waited = 0; waited < SETTLE_SECONDS; waited += OPEN_SECONDS) {
      const button = findButton(name);
      if (button) return button;
      if ((await this.game.readScreen()).guide) await this.game.tap(EMPTY_POINT);
      await this.game.wait(OPEN_SECONDS);
    }
    throw new Error(`There is no button ${name} to tap. Buttons: ${openButtons().map(({ path }) => path)}`);
  }

  /** Taps an empty point every second, because hints open when the player does nothing. */
  async tapEmptySpace(seconds: number): Promise<void> {
    for (let second = 0; second < seconds; second++) {
      await this.game.tap(EMPTY_POINT);
      await this.game.wait(0.8);
    }
  }

  async rememberPlace(knownPlaces: KnownPlaces): Promise<string> {
    const place = (await this.closeWindows()) ?? '';
    await this.tapEmptySpace(SETTLE_SECONDS / 2);
    knownPlaces.set(place, describePlace());
    return place;
  }

  /** Compares the current place, and then the room, with their known descriptions. Returns the differences. */
  async findDifferences(knownPlaces: KnownPlaces): Promise<string[]> {
    const open = listViews();
    const place = await this.closeWindows();
    const late = open.filter((view) => place && PLACES_OF_VIEWS[view]?.test(place) === false);
    const faults = [
      ...late.map((view) => `${view} is open on ${place}, where it does not belong`),
      ...(await this.compareWithKnownPlace(knownPlaces, place)),
    ];
    if (!place || place === HOME) return faults;
    return (await this.goHome())
      ? [...faults, ...(await this.compareWithKnownPlace(knownPlaces, HOME))]
      : [...faults, `No way back to the room from ${place}`];
  }

  private async compareWithKnownPlace(knownPlaces: KnownPlaces, place: string | undefined): Promise<string[]> {
    const known = knownPlaces.get(place ?? '');
    if (!known)
      return [
        `${place ? `There is no description of ${place}` : 'No place can be touched'} among ${listViews().join(', ')}`,
      ];
    let faults: string[] = [];
    for (let waited = 0; waited < SETTLE_SECONDS; waited++) {
      await this.tapEmptySpace(1);
      const now = describePlace();
      const lacks = [...known].filter((each) => !now.has(each)).map((each) => `${place} has no ${each} any more`);
      const has = [...now].filter((each) => !known.has(each)).map((each) => `${place} has a new ${each}`);
      faults = [...lacks, ...has];
      if (!faults.length) break;
    }
    return faults;
  }
}

/** Finds a button by the end of its path. "a|b" finds one of two buttons. */
export const findButton = (name: string): OpenButton | undefined =>
  numberDuplicates(openButtons()).findLast(({ path }) => name.split('|').some((end) => path.endsWith(`/${end}`)));

/**
 * Returns the paths of all buttons that can be tapped, in the form that `findButton` needs. Buttons in
 * `FORBIDDEN_BUTTON` are left out.
 */
export const findButtonPaths = (): string[] =>
  numberDuplicates(openButtons()).flatMap(({ name, path }) => (FORBIDDEN_BUTTON.test(name) ? [] : [path.slice(1)]));

const readButtons = () => openButtons().filter(({ path }) => windowOf(path) !== CARD_ENTRANCES);

/**
 * True if the page is still changing, if no button of a window can be tapped, or if the close button of the top window
 * is covered. Then the bot must not tap other buttons, because this could hide a fault.
 */
function isBlocked(open: readonly OpenButton[], { buttons }: ScreenState): boolean {
  const inside = inTopWindow(open);
  const window = windowOf(inside[0]?.path ?? '');
  const hasCross = buttons.some(({ name, path }) => windowOf(path) === window && CLOSE_BUTTON.test(name));
  return !window || isPageChanging(open) || (hasCross && !inside.some(({ name }) => CLOSE_BUTTON.test(name)));
}

/**
 * Returns the close button of the top window. If there is none, returns a point beside the window or one of its other
 * buttons.
 */
function chooseExit(buttons: readonly OpenButton[], taps: number): Point {
  const inside = inTopWindow(buttons);
  const cross = inside.findLast(({ name }) => CLOSE_BUTTON.test(name));
  const choice = [
    ...POINTS_BESIDE_WINDOWS,
    ...inside.filter(({ name }) => EXIT_BUTTONS.some((way) => way.test(name))),
    ...inside,
  ];
  return cross ?? choice[taps % choice.length] ?? EMPTY_POINT;
}

/** Returns the names of the open views, except those that open and close by themselves. */
function listViews(): string[] {
  const layers = engine.root.children.flatMap(({ children }) => children).filter(({ name }) => /Container$/.test(name));
  const open = layers.flatMap(({ children }) => children.filter((view) => view.activeInHierarchy));
  return open.map(({ name }) => name).filter((name) => !SHORT_LIVED_VIEWS.test(name));
}

function describePlace(): ReadonlySet<string> {
  const tabs = Entry.getManager('TabBarManager');
  const board = BoardController.getCurBoard()?.isActive() ? BoardController.curBoardType : undefined;
  const buttons = openButtons().filter(
    ({ path }) => !CHANGING_BUTTONS.test(path) && !SHORT_LIVED_VIEWS.test(windowOf(path)),
  );
  const hasTabs = buttons.some(({ path }) => path.includes('/tab_bar/'));
  return new Set([
    ...listViews(),
    ...buttons.map(({ path }) => path.split('/').slice(3).join('/')),
    `the music ${Reflect.get(Entry.getManager(AudioManager) ?? {}, 'musicPath')}`,
    `the module ${GameModule[tabs?.currentGameModule ?? GameModule.None]}`,
    `the energy ${ResourceType[BoardFuncHelper.powerType]}`,
    `the board ${board === undefined ? 'none' : BoardType[board]}`,
    ...(hasTabs ? [`the marked tab ${tabs?.currentTabViewController?.currentTabBarStage}`] : []),
  ]);
}
