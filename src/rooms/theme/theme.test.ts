import { afterEach, beforeEach, expect, it } from 'vitest';
import { BoardThemeModel } from '#config/generated/models';
import { runs } from '#content/calendar';
import { PlayerManager } from '#data/PlayerManager';
import { fillSaveTables, fillTable } from '#data/testing/testTables';
import { engine } from '#engine/Engine';
import { BaseController } from '#framework/classes/BaseController';
import { BaseManager } from '#framework/classes/BaseManager';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { Stage } from '#hosts/headless/Stage';
import { EnActivityType } from '#schema/pb';
import { themeRows } from './eventThemes';
import { ThemeController } from './ThemeController';

const { ACTIVITY_TYPE_BALLOON: BALLOON, ACTIVITY_TYPE_SCRATCH: SCRATCH } = EnActivityType;

/** Test double of the manager of live events. `turn` opens or closes an event. */
@registerClass('ActivityManager')
class Windows extends BaseManager {
  readonly open = new Set<EnActivityType>();
  isActivityOpen = (type: EnActivityType) => this.open.has(type);

  turn(type: EnActivityType, isOpen: boolean): void {
    if (isOpen) this.open.add(type);
    else this.open.delete(type);
    // The notice is sent even if the set did not change. Tests rely on this: `turn(BALLOON, true)`
    // on an open event makes the themes look again after only `isPlayable` has changed.
    Entry.getManager(EventManager)?.dispatchEvent(EventName.ACTIVITY_OPEN_STATUS_CHANGE, { id: 1, type });
  }
}

class Event extends BaseController {
  isPlayable = true;
  hasChangeTheme = false;
}

/**
 * The registered name must equal `rules` in the theme list, because the rules of an event are
 * looked up by that name.
 */
@registerClass('BalloonController')
class Balloon extends Event {}

@registerClass('ScratchController')
class Scratch extends Event {}

@registerClass('FansWarController')
class FansWar extends Event {}

let stage: Stage;
let windows: Windows;
let themes: ThemeController;

beforeEach(() => {
  stage = new Stage();
  fillSaveTables();
  // Shared fields are spread first, so that a row can override them: 'closed' ends with
  // `themeOpen` 0.
  const board = { themeType: 1, themeOpen: 1 };
  fillTable(BoardThemeModel, [
    { id: 'closed', ...board, themeOpen: 0, receiveWay: '0' },
    { id: 'first', ...board, receiveWay: '0' },
    { id: 'bought', ...board, receiveWay: '' },
    { id: 'second', ...board, receiveWay: '-1' },
    { id: '1560014', ...board, receiveWay: '1', GridType: 5 },
    { id: '1560015', ...board, receiveWay: '1', GridType: 6 },
    { id: 'n1', themeType: 2, themePicture: 'NPC1', themeOpen: 1 },
    { id: 'n2', themeType: 2, themePicture: 'NPC2', themeOpen: 0 },
  ]);
  stage.entry.addManager(PlayerManager);
  windows = stage.entry.addManager(Windows);
  // Fills the set directly, so no notice is sent. Both events are open before the themes'
  // controller exists.
  windows.open.add(BALLOON).add(SCRATCH);
  themes = stage.controller(ThemeController);
});

afterEach(() => engine.reset());

/**
 * The chosen theme comes first, then the unlocked ones. A chosen theme that is also unlocked
 * therefore appears twice.
 */
const state = () => [themes.chosenBoardThemeId(), ...themes.unlockBoardThemeIds()];

it('gives a new player the default themes and all characters', () => {
  expect(themes.chosenNPCNames()).toEqual(['NPC1']);
  themes.onGameStart();
  // A second start must not unlock the default themes again.
  themes.onGameStart();
  expect(state()).toEqual(['first', 'first', 'second']);
  expect(themes.chosenNPCNames()).toEqual(['NPC1', 'NPC2']);
  expect(['', 'NPC1', 'NPC7'].map((name) => themes.npcPathWithName(name))).toEqual([
    'gameassets/tasknpcspine-4/NPC1',
    'gameassets/tasknpcspine-4/NPC1',
    'remote/tasknpcspine-j/NPC7',
  ]);
});

it("shows an event's theme once, and removes it after the event", () => {
  const balloon = stage.controller(Balloon);
  const grounds: number[] = [];
  Entry.getManager(EventManager)?.addListener(EventName.CHANGE_ITEM_BG, (type: number) => grounds.push(type), {});
  themes.onGameStart();
  expect(state()).toEqual(['1560015', '1560015', 'first', 'second']);
  themes.saveChosenThemeId('first');
  windows.turn(BALLOON, true);
  expect(themes.chosenBoardThemeId()).toBe('first');
  themes.saveChosenThemeId('1560015');
  // The balloon row has no `removeIfNotPlayable`, so a player who can't take part keeps the theme
  // while the event is open. Closing it then removes the theme.
  balloon.isPlayable = false;
  windows.turn(BALLOON, true);
  expect(themes.isBoardThemeUnlocked('1560015')).toBe(true);
  windows.turn(BALLOON, false);
  expect(state()).toEqual(['first', 'first', 'second']);
  // 6 is the `GridType` of 1560015. 'first' has no `GridType` and gives 0, as at the end, when the
  // board falls back to it.
  expect(grounds).toEqual([0, 0, 6, 6, 0]);
});

it('removes the theme of an event that was deleted from the game', () => {
  themes.onGameStart();
  themes.unlockBoardTheme('1560015');
  themes.saveChosenThemeId('1560015');
  themes.onGameStart();
  expect(state()[0]).toBe('1560015');
  // No notice is sent here, so the closed event is noticed at the next start.
  windows.open.clear();
  themes.onGameStart();
  expect(state()).toEqual(['first', 'first', 'second']);
  stage.controller(Balloon);
  windows.turn(BALLOON, true);
  expect(state()[0]).toBe('1560015');
});

it('keeps a theme of two events while one of them is open', () => {
  const scratch = stage.controller(Scratch);
  stage.controller(FansWar).isPlayable = false;
  themes.onGameStart();
  windows.turn(EnActivityType.ACTIVITY_TYPE_ONE_ON_ONE_FANS, false);
  expect(state()).toEqual(['1560014', '1560014', 'first', 'second']);
  // This must come before the event closes: a playable event with the same theme protects it,
  // whatever the manager says.
  scratch.isPlayable = false;
  windows.turn(SCRATCH, false);
  expect(themes.chosenBoardThemeId()).toBe('first');
});

it('only festivals of the calendar have themes, so that there is one at a time', () => {
  const dressed = new Set(themeRows.map(({ event }) => event));
  const festive = runs.filter(({ lane }) => lane === 'festival').map(({ type }) => type);
  expect(festive.filter((type) => !dressed.has(type))).toEqual([]);
  // The reverse check: a themed event outside the festival lane could overlap a festival, and two
  // themes would compete for the board.
  expect(runs.filter(({ lane, type }) => lane !== 'festival' && dressed.has(type))).toEqual([]);
});
