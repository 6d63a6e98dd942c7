import { BoardController } from '#board/registry/BoardController';
import { BoardFuncHelper } from '#board/registry/BoardFuncHelper';
import { BoardType } from '#framework/constants/BoardType';
import { GameModule } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { windowOf } from './ExploringBot';
import type { OpenButton } from './readScreen';

interface Place {
  readonly name: string;
  readonly module: GameModule;
  readonly board?: BoardType;
  readonly energy: ResourceType;
}

const { Main, Cup } = GameModule;
const { Power, ChefPower } = ResourceType;
/** Places with a board, by the name of their view. */
const PLACES_WITH_BOARD: Readonly<Record<string, Place>> = {
  board_view: { name: 'the board', module: Main, board: BoardType.MAIN, energy: Power },
  cup_board_view: { name: "the cup's board", module: Cup, board: BoardType.CUP, energy: Power },
  chef_board_view: { name: 'the kitchen', module: Main, board: BoardType.CHEF, energy: ChefPower },
};
const TABS: Readonly<Record<string, GameModule>> = { tab_view: Main, cup_tab_view: Cup };
/** View with the buttons around the room. */
const ROOM_VIEW = 'main_view';
/** Views that are open in several places. */
const SHARED_VIEWS = [ROOM_VIEW, 'status_bar_view'];
export const HOME = 'home';
const PAGE_LAYER = '/main/rootUIContainer/';

/** Returns the place that the player can touch. undefined while a window covers it, or while the page is changing. */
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

/** True while the page is changing. The tabs are then on top, but `findPlace` finds no place. */
export const isPageChanging = (buttons: readonly OpenButton[]): boolean =>
  !findPlace(buttons) && inTopWindow(buttons).some(({ path }) => windowOf(path) in TABS);

/** Returns the buttons of the view on top. Views in `SHARED_VIEWS` are ignored. */
export function inTopWindow(buttons: readonly OpenButton[]): OpenButton[] {
  const windows = buttons.filter(({ path }) => !SHARED_VIEWS.includes(windowOf(path)));
  const top = windowOf(windows.at(-1)?.path ?? '');
  return windows.filter(({ path }) => windowOf(path) === top);
}

/** Returns the name of the place that the player can touch, or undefined if there is none. */
export const placeName = (buttons: readonly OpenButton[]): string | undefined => findPlace(buttons)?.name;

/**
 * Checks that the module, the board and the type of energy fit the current place. Returns a line for each that does
 * not.
 */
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
    actual === expected ? [] : [`The player is in ${place.name}, but the game expects ${actual}`],
  );
}
