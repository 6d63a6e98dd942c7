/*
 * Tests the theme window on a headless stage, from taps on its nodes to the chosen themes, toasts
 * and events. Before each test the tables and prefabs are filled, then the controllers are created
 * and one theme is unlocked. The helpers open the window, find visible nodes and tap them, while
 * the listeners collect events in a shared list. Each test starts with a new stage and an empty
 * list.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { CustomBGType } from '#board/view/cells/CustomBGType';
import { BoardThemeModel } from '#config/generated/models';
import { themeCells, themePage } from '#content/prefabs/kit/themes';
import screen from '#content/prefabs/remote/-theme/view/theme_view';
import { PlayerManager } from '#data/PlayerManager';
import { fillSaveTables, fillTable } from '#data/testing/testTables';
import { engine } from '#engine/Engine';
import type { Node } from '#engine/Node';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { TipsManager } from '#framework/views/TipsManager';
import { Stage } from '#hosts/headless/Stage';
import { ThemeController } from '#rooms/theme/ThemeController';
import { ThemeModule, ThemeViewController } from './ThemeViewController';
import '#framework/views/ViewAnimators';
import './ThemeView';

let stage: Stage;
let themes: ThemeController;
let page: ThemeViewController;
let events: string[];

beforeEach(() => {
  stage = new Stage();
  fillSaveTables();
  // The themes differ in receiveWay: the tests expect the player to have those with '0' from the
  // start, and those with '1' only after an unlock.
  const board = { themeType: 1, themeOpen: 1, receiveWay: '1' };
  fillTable(BoardThemeModel, [
    { id: '1560015', ...board },
    { id: '1560005', ...board },
    { id: '1560020', ...board, GridType: 11 },
    { id: '1560014', ...board, receiveWay: '0' },
    { id: '1560003', ...board, receiveWay: '0', GridType: 3 },
    ...['a', 'b'].map((id) => ({ id, themeType: 2, themePicture: id, themeOpen: 1 })),
  ]);
  const folder = 'remote/-theme/view/';
  for (const [name, cell] of Object.entries(themeCells)) stage.prefab(folder + name, cell());
  for (const name of ['theme_board_view', 'theme_npc_view']) stage.prefab(folder + name, themePage(name, 'save'));
  stage.prefab(`${folder}theme_view`, screen);
  stage.entry.addManager(PlayerManager);
  themes = stage.controller(ThemeController);
  themes.onGameStart();
  themes.unlockBoardTheme('1560020');
  page = stage.controller(ThemeViewController);
  events = [];
  const heard = [EventName.CHANGE_BOARD_THEME, EventName.CHANGE_ITEM_BG, EventName.CHANGE_BOARD_NPC] as const;
  for (const name of heard) {
    // Keeps the last part of the event's name and appends the argument, if there is one: the theme
    // with GridType 11 gives 'change_item_bg11'.
    const hear = (ground?: CustomBGType) => events.push(`${name.split('.').at(-1)}${ground ?? ''}`);
    Entry.getManager(EventManager)?.addListener(name, hear, {});
  }
});

afterEach(() => {
  // The spies sit on shared classes, so without this they would stay in place for the next test.
  vi.restoreAllMocks();
  engine.reset();
});

const open = async (module?: ThemeModule) => {
  page.showView(module);
  await stage.seconds(0.5);
};

/**
 * Collects nodes by name from the top down. An inactive node ends the search in its branch, so its
 * children count as hidden too.
 */
const shown = (name: string): Node[] => {
  const found: Node[] = [];
  const visit = (node: Node): void => {
    if (!node.active) return;
    if (node.name === name) found.push(node);
    node.children.forEach(visit);
  };
  const root = page.getView()?.node;
  if (root) visit(root);
  return found;
};
/**
 * `row` counts the visible nodes of this name, not the rows of the table. If there is no such
 * node, the tap does nothing, and the expectations after it have to notice.
 */
const tap = (name: string, row = 0) => shown(name)[row]?.emit('click');

it('sorts the themes of the board: the current one, those that the player has, the others', () => {
  const ids = page.themeTableViewDataWithModule(ThemeModule.Board).map((row) => row.map(({ id }) => id));
  // The current theme comes first. Within the last group 1560005 precedes 1560015, although the
  // table lists them the other way round. Five themes make one row of three and one of two.
  expect(ids).toEqual([
    ['1560014', '1560003', '1560020'],
    ['1560005', '1560015'],
  ]);
});

it('changes the theme of the board only with the button, and only to a theme that the player has', async () => {
  const toasts = vi.spyOn(TipsManager.prototype, 'show');
  await open();
  // The second row has two themes, so bg3 is visible once. Both of them are locked, which gives
  // one mask1 and one mask2.
  expect([shown('bg3').length, shown('mask1').length, shown('mask2').length]).toEqual([1, 1, 1]);
  // Taps the locked 1560005 and then the unlocked 1560020. The chosen theme is still 1560014 until
  // the button is tapped.
  tap('bg1', 1);
  tap('bg3');
  expect(themes.chosenBoardThemeId()).toBe('1560014');
  tap('saveBtn');
  expect(toasts.mock.calls.map(([key]) => key)).toEqual(['UI_theme_board_locked', 'save_success']);
  expect([themes.chosenBoardThemeId(), events]).toEqual(['1560020', ['change_board_theme', 'change_item_bg11']]);

  // The event of the selected theme ends while the window is open.
  themes.lockBoardTheme('1560020');
  tap('saveBtn');
  // Names no particular theme: whatever is chosen after the save must be one that the player has.
  expect(themes.isBoardThemeUnlocked(themes.chosenBoardThemeId())).toBe(true);
});

it('requires at least one customer, and updates the order bar immediately', async () => {
  const toasts = vi.spyOn(TipsManager.prototype, 'show');
  await open(ThemeModule.NPC);
  // Both customers are chosen at first, so these taps deselect them. The save is then refused and
  // the old choice stays.
  tap('bg1');
  tap('bg2');
  tap('saveBtn');
  expect(themes.chosenNPCNames()).toEqual(['a', 'b']);
  tap('bg2');
  tap('saveBtn');
  expect(toasts.mock.calls.map(([key]) => key)).toEqual(['UI_theme_no_npc', 'save_success']);
  expect([themes.chosenNPCNames(), events]).toEqual([['b'], ['change_board_npc']]);
  // Spies only from here on, so that the one expected call comes from closing the window. Closing
  // also adds a second event to the one from the save.
  const sync = vi.spyOn(PlayerManager, 'sync');
  page.hideView();
  await stage.seconds(0.5);
  expect([events.length, sync.mock.calls.length]).toEqual([2, 1]);
});
