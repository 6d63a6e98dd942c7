import { afterEach, beforeEach, expect, it } from 'vitest';
import { BoardThemeModel } from '#config/generated/models';
import { PlayerManager } from '#data/PlayerManager';
import { fillSaveTables, fillTable } from '#data/testTables';
import { engine } from '#engine/Engine';
import { BaseController } from '#framework/BaseController';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/EventManager';
import { EventName } from '#framework/GameEnum';
import { registerClass } from '#framework/registry';
import { Stage } from '#hosts/headless/Stage';
import { ThemeController } from './ThemeController';

/** A live event before, in and after its time. */
class Event extends BaseController {
  state: 'before' | 'open' | 'after' = 'open';
  hasChangeTheme = false;
  levelIsEnough = true;
  activity = {
    isOpenCanPlay: () => this.state === 'open',
    isOnlineButNotOpen: () => this.state === 'before',
    isOnlineButClose: () => this.state === 'after',
  };
  protected get takesPart(): boolean {
    return this.state === 'open' && this.levelIsEnough;
  }
}

@registerClass('BalloonController')
class Balloon extends Event {
  get isActivityOpen(): boolean {
    return this.takesPart;
  }
}

@registerClass('ScratchController')
class Scratch extends Event {
  isActivityValid = () => this.takesPart;
}

@registerClass('FansWarController')
class FansWar extends Event {
  activityCanPlay = () => this.takesPart;
}

let stage: Stage;
let themes: ThemeController;

beforeEach(() => {
  stage = new Stage();
  fillSaveTables();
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
  themes = stage.controller(ThemeController);
});

afterEach(() => engine.reset());

const state = () => [themes.chosenBoardThemeId(), ...themes.unlockBoardThemeIds()];

it('gives a newcomer the usual themes and everybody who orders', () => {
  expect(themes.chosenNPCNames()).toEqual(['NPC1']);
  themes.onGameStart();
  themes.onGameStart();
  expect(state()).toEqual(['first', 'first', 'second']);
  expect(themes.chosenNPCNames()).toEqual(['NPC1', 'NPC2']);
  expect(['', 'NPC1', 'NPC7'].map((name) => themes.npcPathWithName(name))).toEqual([
    'gameassets/tasknpcspine-4/NPC1',
    'gameassets/tasknpcspine-4/NPC1',
    'remote/tasknpcspine-j/NPC7',
  ]);
});

it("turns the board to an event's theme once, and takes it away afterwards", () => {
  const balloon = stage.controller(Balloon);
  const grounds: number[] = [];
  Entry.getManager(EventManager)?.addListener(EventName.CHANGE_ITEM_BG, (type: number) => grounds.push(type), {});
  themes.onGameStart();
  expect(state()).toEqual(['1560015', '1560015', 'first', 'second']);
  themes.saveChosenThemeId('first');
  themes.handleBalloonSwitch();
  expect(themes.chosenBoardThemeId()).toBe('first');
  themes.saveChosenThemeId('1560015');
  balloon.levelIsEnough = false;
  themes.handleBalloonSwitch();
  expect(themes.isBoardThemeUnlocked('1560015')).toBe(true);
  balloon.state = 'after';
  themes.handleBalloonSwitch();
  expect(state()).toEqual(['first', 'first', 'second']);
  expect(grounds).toEqual([0, 0, 6, 6, 0]);
});

it('leaves a theme that two events share as long as one of them is open', () => {
  const scratch = stage.controller(Scratch);
  stage.controller(FansWar).state = 'after';
  themes.onGameStart();
  themes.handleFansWarSwitch();
  expect(state()).toEqual(['1560014', '1560014', 'first', 'second']);
  scratch.state = 'after';
  themes.handleScratchSwitch();
  expect(themes.chosenBoardThemeId()).toBe('first');
});
