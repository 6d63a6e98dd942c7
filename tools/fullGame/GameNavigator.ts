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
import { HOME, inTopWindow, isOnTheWay, placeName } from './currentPlace';
import { BESIDE, LEAVES, NEVER, numbered, WAYS_OUT, windowOf } from './ExploringBot';
import type { Session } from './HeadlessGame';
import { Evening } from './PlayingBot';
import { type OpenButton, openButtons, type Sight } from './readScreen';

/** They come and go by themselves, or show nothing. */
const PASSING = /^(screen_touch|tutorial|tips|event_news|animation|loading|flying|hand|mask_layer)/;
/** What can be tapped there changes with what is built, ordered, held and offered. */
const CHANGES =
  /\/(room_view|cup_room_view|task_view|game_item_info_view|list_content|scroll_view|own|selectRegionPanel)\/|btn_list\/click_btn|change_rank/;
/** The entrances beside the cards belong to their page. */
const BESIDE_CARDS = 'card_function_view';
/** Where else these lie, they have come too late. */
const OWN_PLACES: Readonly<Record<string, RegExp>> = {
  build_room_view: /^home$|^the cup's room$/,
  chapter_map_view: /^home$/,
  theme_view: /^home$/,
  card_divination_view: /^card_view /,
  card_introduce_view: /^card_view /,
  change_list_view: /^card_view /,
  entrust_dialog_view: /^the board$/,
};
const HOMEWARD = /\/(back|back_btn|item_room)$/;
/** Nothing lies there. */
const NOWHERE: Point = { x: 4, y: 667 };
/** Taps until somebody is where he wants to be. */
const PATIENCE = 30;
/** A hint goes with a tap, and a guide when its hand was followed; others want to be played through. */
const HINTS = 6;
/** Seconds in which a window or a page comes. */
const GLANCE = 0.9;
/** Seconds in which whatever goes on has ended. */
const SETTLED = 8;

/** What is touched, by the end of its path, or from where to where a finger pulls. */
export type Step = string | readonly [from: Point, to: Point];

/** By place: what one sees, hears and touches there on a calm visit. */
export type Calm = Map<string, ReadonlySet<string>>;

/** Goes from place to place as a calm player does, and tells what is not as he knows it. */
export class Surroundings {
  private readonly player: Evening;

  constructor(private readonly session: Session) {
    this.player = new Evening(session);
  }

  /** The code of all windows: it would come in the machine's time, and no two visits would be alike while files are late. */
  async loadCode(): Promise<void> {
    const windows = Entry.instance?.controllers.filter((each) => each instanceof BaseViewController) ?? [];
    await Promise.all(windows.map((window) => window.vm_load()));
  }

  /** Closes by its own ways whatever lies over a place, and answers which one it is; nothing when none can be reached. */
  async clear(): Promise<string | undefined> {
    for (let taps = 0, waited = 0; taps < PATIENCE && waited < SETTLED; taps++) {
      const buttons = withoutEntrances();
      const place = placeName(buttons);
      const sight = await this.session.look();
      if (place && !sight.guide) return place;
      if (sight.guide && taps > HINTS) await this.player.act();
      else if (sight.guide) await this.session.tap((taps % 2 && sight.hand) || NOWHERE);
      else {
        if (isLocked(buttons, sight)) waited++;
        // Rewards go with any touch.
        if (!isLocked(buttons, sight) || !inTopWindow(buttons).length) await this.session.tap(wayOut(buttons, taps));
      }
      await this.session.wait(GLANCE);
    }
    return undefined;
  }

  async goHome(): Promise<boolean> {
    for (let trips = 0; trips < PATIENCE; trips++) {
      const place = await this.clear();
      if (place === HOME || !place) return place === HOME;
      const way = openButtons().findLast(({ path }) => HOMEWARD.test(path));
      if (way) await this.session.tap(way);
      await this.session.wait(GLANCE);
    }
    return false;
  }

  async follow(way: readonly Step[]): Promise<void> {
    for (const step of way) {
      if (typeof step === 'string') await this.session.tap(await this.find(step));
      else await this.session.drag(...step);
      await this.session.wait(GLANCE);
    }
  }

  /** Waits for a button, the last of several. */
  async find(name: string): Promise<Point> {
    for (let waited = 0; waited < SETTLED; waited += GLANCE) {
      const button = see(name);
      if (button) return button;
      if ((await this.session.look()).guide) await this.session.tap(NOWHERE);
      await this.session.wait(GLANCE);
    }
    throw new Error(`There is no ${name} to touch, only ${openButtons().map(({ path }) => path)}`);
  }

  /** Whoever only looks on is given hints. */
  async sit(seconds: number): Promise<void> {
    for (let second = 0; second < seconds; second++) {
      await this.session.tap(NOWHERE);
      await this.session.wait(0.8);
    }
  }

  async learn(calm: Calm): Promise<string> {
    const place = (await this.clear()) ?? '';
    await this.sit(SETTLED / 2);
    calm.set(place, standing());
    return place;
  }

  /** Where he is now, and then at home. */
  async faults(calm: Calm): Promise<string[]> {
    const open = views();
    const place = await this.clear();
    const late = open.filter((view) => place && OWN_PLACES[view]?.test(place) === false);
    const faults = [...late.map((view) => `${view} lies over ${place}`), ...(await this.differences(calm, place))];
    if (!place || place === HOME) return faults;
    return (await this.goHome())
      ? [...faults, ...(await this.differences(calm, HOME))]
      : [...faults, `Nothing leads home from ${place}`];
  }

  private async differences(calm: Calm, place: string | undefined): Promise<string[]> {
    const known = calm.get(place ?? '');
    if (!known) return [`${place ? `Nobody knows ${place}` : 'No place answers'} among ${views().join(', ')}`];
    let faults: string[] = [];
    for (let waited = 0; waited < SETTLED; waited++) {
      await this.sit(1);
      const now = standing();
      const lacks = [...known].filter((each) => !now.has(each)).map((each) => `${place} lacks ${each}`);
      const has = [...now].filter((each) => !known.has(each)).map((each) => `${place} has ${each}`);
      faults = [...lacks, ...has];
      if (!faults.length) break;
    }
    return faults;
  }
}

/** By the end of its path, or by one of two. */
export const see = (name: string): OpenButton | undefined =>
  numbered(openButtons()).findLast(({ path }) => name.split('|').some((end) => path.endsWith(`/${end}`)));

/** All that can be touched, by paths that `see` understands; what ends the game or leads out of it is left out. */
export const touchable = (): string[] =>
  numbered(openButtons()).flatMap(({ name, path }) => (NEVER.test(name) ? [] : [path.slice(1)]));

const withoutEntrances = () => openButtons().filter(({ path }) => windowOf(path) !== BESIDE_CARDS);

/**
 * Something is still on its way, or keeps the player here: no page answers beside the tabs, no window is there to be
 * closed, or its cross is covered. What else he could touch then would only hide that.
 */
function isLocked(open: readonly OpenButton[], { buttons }: Sight): boolean {
  const inside = inTopWindow(open);
  const window = windowOf(inside[0]?.path ?? '');
  const hasCross = buttons.some(({ name, path }) => windowOf(path) === window && LEAVES.test(name));
  return !window || isOnTheWay(open) || (hasCross && !inside.some(({ name }) => LEAVES.test(name)));
}

/** Its cross; without one a touch beside it, or whatever it offers. */
function wayOut(buttons: readonly OpenButton[], taps: number): Point {
  const inside = inTopWindow(buttons);
  const cross = inside.findLast(({ name }) => LEAVES.test(name));
  const choice = [...BESIDE, ...inside.filter(({ name }) => WAYS_OUT.some((way) => way.test(name))), ...inside];
  return cross ?? choice[taps % choice.length] ?? NOWHERE;
}

/** All that lies in the layers of the screen. */
function views(): string[] {
  const layers = engine.root.children.flatMap(({ children }) => children).filter(({ name }) => /Container$/.test(name));
  const open = layers.flatMap(({ children }) => children.filter((view) => view.activeInHierarchy));
  return open.map(({ name }) => name).filter((name) => !PASSING.test(name));
}

function standing(): ReadonlySet<string> {
  const tabs = Entry.getManager('TabBarManager');
  const board = BoardController.getCurBoard()?.isActive() ? BoardController.curBoardType : undefined;
  const buttons = openButtons().filter(({ path }) => !CHANGES.test(path) && !PASSING.test(windowOf(path)));
  const hasTabs = buttons.some(({ path }) => path.includes('/tab_bar/'));
  return new Set([
    ...views(),
    ...buttons.map(({ path }) => path.split('/').slice(3).join('/')),
    `the music ${Reflect.get(Entry.getManager(AudioManager) ?? {}, 'musicPath')}`,
    `the module ${GameModule[tabs?.currentGameModule ?? GameModule.None]}`,
    `the energy ${ResourceType[BoardFuncHelper.powerType]}`,
    `the board ${board === undefined ? 'none' : BoardType[board]}`,
    ...(hasTabs ? [`the marked tab ${tabs?.currentTabViewController?.currentTabBarStage}`] : []),
  ]);
}
