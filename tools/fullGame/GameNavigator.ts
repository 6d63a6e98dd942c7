import { BoardController } from '#board/registry/BoardController';
import { BoardFuncHelper } from '#board/registry/BoardFuncHelper';
import { engine } from '#engine/Engine';
import type { Point } from '#engine/math';
import { AudioManager } from '#framework/AudioManager';
import { BoardType } from '#framework/BoardType';
import { Entry } from '#framework/Entry';
import { GameModule } from '#framework/GameEnum';
import { ResourceType } from '#framework/ResourceDefine';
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

/** They come and go by themselves, or show nothing. */
const SHORT_LIVED_VIEWS = /^(screen_touch|tutorial|tips|event_news|animation|loading|flying|hand|mask_layer)/;
/** What can be tapped there changes with what is built, ordered, held and offered. */
const CHANGING_BUTTONS =
  /\/(room_view|cup_room_view|task_view|game_item_info_view|list_content|scroll_view|own|selectRegionPanel)\/|btn_list\/click_btn|change_rank/;
/** The entrances beside the cards belong to their page. */
const CARD_ENTRANCES = 'card_function_view';
/** Where else these lie, they have come too late. */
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
/** Nothing lies there. */
const EMPTY_POINT: Point = { x: 4, y: 667 };
/** Taps until somebody is where he wants to be. */
const MAX_TAPS = 30;
/** A hint goes with a tap, and a guide when its hand was followed; others want to be played through. */
const MAX_HINT_TAPS = 6;
/** Seconds in which a window or a page comes. */
const OPEN_SECONDS = 0.9;
/** Seconds in which whatever goes on has ended. */
const SETTLE_SECONDS = 8;

/** What is touched, by the end of its path, or from where to where a finger pulls. */
export type Step = string | readonly [from: Point, to: Point];

/** By place: what one sees, hears and touches there on a calm visit. */
export type KnownPlaces = Map<string, ReadonlySet<string>>;

/** Goes from place to place as a calm player does, and tells what is not as he knows it. */
export class GameNavigator {
  private readonly bot: PlayingBot;

  constructor(private readonly session: HeadlessGame) {
    this.bot = new PlayingBot(session);
  }

  /** The code of all windows: it would come in the machine's time, and no two visits would be alike while files are late. */
  async loadWindowCode(): Promise<void> {
    const windows = Entry.instance?.controllers.filter((each) => each instanceof BaseViewController) ?? [];
    await Promise.all(windows.map((window) => window.vm_load()));
  }

  /** Closes by its own ways whatever lies over a place, and answers which one it is; nothing when none can be reached. */
  async closeWindows(): Promise<string | undefined> {
    for (let taps = 0, waited = 0; taps < MAX_TAPS && waited < SETTLE_SECONDS; taps++) {
      const buttons = readButtons();
      const place = placeName(buttons);
      const sight = await this.session.readScreen();
      if (place && !sight.guide) return place;
      if (sight.guide && taps > MAX_HINT_TAPS) await this.bot.act();
      else if (sight.guide) await this.session.tap((taps % 2 && sight.hand) || EMPTY_POINT);
      else {
        if (isBlocked(buttons, sight)) waited++;
        // Rewards go with any touch.
        if (!isBlocked(buttons, sight) || !inTopWindow(buttons).length)
          await this.session.tap(chooseExit(buttons, taps));
      }
      await this.session.wait(OPEN_SECONDS);
    }
    return undefined;
  }

  async goHome(): Promise<boolean> {
    for (let trips = 0; trips < MAX_TAPS; trips++) {
      const place = await this.closeWindows();
      if (place === HOME || !place) return place === HOME;
      const way = openButtons().findLast(({ path }) => HOME_BUTTON.test(path));
      if (way) await this.session.tap(way);
      await this.session.wait(OPEN_SECONDS);
    }
    return false;
  }

  async follow(way: readonly Step[]): Promise<void> {
    for (const step of way) {
      if (typeof step === 'string') await this.session.tap(await this.waitForButton(step));
      else await this.session.drag(...step);
      await this.session.wait(OPEN_SECONDS);
    }
  }

  /** Waits for a button, the last of several. */
  async waitForButton(name: string): Promise<Point> {
    for (let waited = 0; waited < SETTLE_SECONDS; waited += OPEN_SECONDS) {
      const button = findButton(name);
      if (button) return button;
      if ((await this.session.readScreen()).guide) await this.session.tap(EMPTY_POINT);
      await this.session.wait(OPEN_SECONDS);
    }
    throw new Error(`There is no ${name} to touch, only ${openButtons().map(({ path }) => path)}`);
  }

  /** Whoever only looks on is given hints. */
  async tapEmptySpace(seconds: number): Promise<void> {
    for (let second = 0; second < seconds; second++) {
      await this.session.tap(EMPTY_POINT);
      await this.session.wait(0.8);
    }
  }

  async rememberPlace(knownPlaces: KnownPlaces): Promise<string> {
    const place = (await this.closeWindows()) ?? '';
    await this.tapEmptySpace(SETTLE_SECONDS / 2);
    knownPlaces.set(place, describePlace());
    return place;
  }

  /** Where he is now, and then at home. */
  async findDifferences(knownPlaces: KnownPlaces): Promise<string[]> {
    const open = listViews();
    const place = await this.closeWindows();
    const late = open.filter((view) => place && PLACES_OF_VIEWS[view]?.test(place) === false);
    const faults = [
      ...late.map((view) => `${view} lies over ${place}`),
      ...(await this.compareWithKnownPlace(knownPlaces, place)),
    ];
    if (!place || place === HOME) return faults;
    return (await this.goHome())
      ? [...faults, ...(await this.compareWithKnownPlace(knownPlaces, HOME))]
      : [...faults, `Nothing leads home from ${place}`];
  }

  private async compareWithKnownPlace(knownPlaces: KnownPlaces, place: string | undefined): Promise<string[]> {
    const known = knownPlaces.get(place ?? '');
    if (!known) return [`${place ? `Nobody knows ${place}` : 'No place answers'} among ${listViews().join(', ')}`];
    let faults: string[] = [];
    for (let waited = 0; waited < SETTLE_SECONDS; waited++) {
      await this.tapEmptySpace(1);
      const now = describePlace();
      const lacks = [...known].filter((each) => !now.has(each)).map((each) => `${place} lacks ${each}`);
      const has = [...now].filter((each) => !known.has(each)).map((each) => `${place} has ${each}`);
      faults = [...lacks, ...has];
      if (!faults.length) break;
    }
    return faults;
  }
}

/** By the end of its path, or by one of two. */
export const findButton = (name: string): OpenButton | undefined =>
  numberDuplicates(openButtons()).findLast(({ path }) => name.split('|').some((end) => path.endsWith(`/${end}`)));

/** All that can be touched, by paths that `see` understands; what ends the game or leads out of it is left out. */
export const findButtonPaths = (): string[] =>
  numberDuplicates(openButtons()).flatMap(({ name, path }) => (FORBIDDEN_BUTTON.test(name) ? [] : [path.slice(1)]));

const readButtons = () => openButtons().filter(({ path }) => windowOf(path) !== CARD_ENTRANCES);

/**
 * Something is still on its way, or keeps the player here: no page answers beside the tabs, no window is there to be
 * closed, or its cross is covered. What else he could touch then would only hide that.
 */
function isBlocked(open: readonly OpenButton[], { buttons }: ScreenState): boolean {
  const inside = inTopWindow(open);
  const window = windowOf(inside[0]?.path ?? '');
  const hasCross = buttons.some(({ name, path }) => windowOf(path) === window && CLOSE_BUTTON.test(name));
  return !window || isPageChanging(open) || (hasCross && !inside.some(({ name }) => CLOSE_BUTTON.test(name)));
}

/** Its cross; without one a touch beside it, or whatever it offers. */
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

/** All that lies in the layers of the screen. */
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
