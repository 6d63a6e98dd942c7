import { BoardController } from '#board/registry/BoardController';
import { BoardFuncHelper } from '#board/registry/BoardFuncHelper';
import { BoardType } from '#framework/BoardType';
import { Entry } from '#framework/Entry';
import { GameModule } from '#framework/GameEnum';
import { ResourceType } from '#framework/ResourceDefine';
import { windowOf } from './ExploringBot';
import type { OpenButton } from './readScreen';

interface Place {
  readonly name: string;
  readonly module: GameModule;
  /** A room has none. */
  readonly board?: BoardType;
  readonly energy: ResourceType;
}

const { Main, Cup } = GameModule;
const { Power, ChefPower } = ResourceType;
/** By their screens; the other pages of the tabs are rooms to the game. */
const PLACES_WITH_BOARD: Readonly<Record<string, Place>> = {
  board_view: { name: 'the board', module: Main, board: BoardType.MAIN, energy: Power },
  cup_board_view: { name: "the cup's board", module: Cup, board: BoardType.CUP, energy: Power },
  chef_board_view: { name: 'the kitchen', module: Main, board: BoardType.CHEF, energy: ChefPower },
};
const TABS: Readonly<Record<string, GameModule>> = { tab_view: Main, cup_tab_view: Cup };
/** The room's own buttons, also where nothing in the room can be tapped. */
const ROOM_VIEW = 'main_view';
/** They lie over all places. */
const SHARED_VIEWS = [ROOM_VIEW, 'status_bar_view'];
export const HOME = 'home';
const PAGE_LAYER = '/main/rootUIContainer/';

/** The place that can be touched; none while a window lies over it, or while it is still on its way. */
function findPlace(buttons: readonly OpenButton[]): Place | undefined {
  const pages = buttons.filter(({ path }) => path.startsWith(PAGE_LAYER)).map(({ path }) => windowOf(path));
  const windows = buttons.map(({ path }) => windowOf(path));
  const others = windows.filter((name) => ![...SHARED_VIEWS, ...pages].includes(name));
  const [top = pages.at(-1) ?? '', below] = [...new Set(others)].reverse();
  const board = PLACES_WITH_BOARD[top];
  if (board) return board;
  const module = TABS[top];
  if (module === undefined || below) return undefined;
  const page = pages.at(-1) ?? (windows.includes(ROOM_VIEW) ? 'room_view' : undefined);
  if (!page) return undefined;
  const room = module === Cup ? "the cup's room" : HOME;
  return { name: page.endsWith('room_view') ? room : `${page} beside ${room}`, module, energy: Power };
}

/** The tabs stay while one page goes and the next one comes. */
export const isPageChanging = (buttons: readonly OpenButton[]): boolean =>
  !findPlace(buttons) && inTopWindow(buttons).some(({ path }) => windowOf(path) in TABS);

/** The buttons of the window that lies over all. */
export function inTopWindow(buttons: readonly OpenButton[]): OpenButton[] {
  const windows = buttons.filter(({ path }) => !SHARED_VIEWS.includes(windowOf(path)));
  const top = windowOf(windows.at(-1)?.path ?? '');
  return windows.filter(({ path }) => windowOf(path) === top);
}

/** What a player would answer who is asked where he is. */
export const placeName = (buttons: readonly OpenButton[]): string | undefined => findPlace(buttons)?.name;

/** Where the game believes him to be elsewhere: it would spend, pay and lead him wrongly. */
export function findWrongState(buttons: readonly OpenButton[]): string[] {
  const place = findPlace(buttons);
  if (!place) return [];
  const module = Entry.getManager('TabBarManager')?.currentGameModule ?? GameModule.None;
  const board = BoardController.getCurBoard()?.isActive() ? BoardController.curBoardType : undefined;
  const { powerType } = BoardFuncHelper;
  const comparisons = [
    [GameModule[module], GameModule[place.module]],
    [board && BoardType[board], place.board && BoardType[place.board]],
    [ResourceType[powerType], ResourceType[place.energy]],
  ];
  return comparisons.flatMap(([actual, expected]) =>
    actual === expected ? [] : [`The player is in ${place.name}, and the game believes in ${actual}`],
  );
}
