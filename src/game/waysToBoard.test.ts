/*
 * Puts the player in a starting place, leaves a page by its button and checks which board is
 * reached. The tabs and the kitchen's board are replaced by the plain objects `at` and `kitchen`,
 * which the spies read at each call. So a test places the player by changing these objects and
 * later reads the result from them. The table `pages` holds functions, because the stage exists
 * only after `beforeEach`.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { ActivityManager } from '#activity/ActivityManager';
import { centerEventOf } from '#activity/entrances/center/centerEvents';
import { openEvent } from '#activity/testing/openEvent';
import { BoardController } from '#board/registry/BoardController';
import { TabStage } from '#common/tabs/TabStage';
import { ChefController } from '#events/chef/ChefController';
import { ChristmasController } from '#events/dicetrip/ChristmasController';
import { classByName, type NewClass } from '#framework/classes/registry';
import { GameModule } from '#framework/constants/GameEnum';
import type { BaseViewController } from '#framework/views/BaseViewController';
import { ViewManager } from '#framework/views/ViewManager';
import type { Stage } from '#hosts/headless/Stage';
import { EnActivityType as Run } from '#schema/pb';
import { TabBarManager } from '#shell/tabs/TabBarManager';
import { BankViewController } from '#store/bank/BankViewController';
import './generated/classes';
import './generated/features/cards';
import './generated/features/events/balloon';
import './generated/features/events/chef';
import './generated/features/events/dicetrip';
import './generated/features/events/fanswar';
import './generated/features/events/goldenpig';
import './generated/features/events/halloween';
import './generated/features/events/hungrycat';
import './generated/features/events/skyrace';
import './generated/features/events/spacerace';
import './generated/features/pass';
import './generated/features/pass/mainLine';
import './generated/features/rank';
import './generated/features/store';

/* Tests to which board the "go" buttons of several pages lead, depending on where the page was opened. */

const { Main, Cup } = GameModule;
const { Room, Board } = TabStage;

/** Replaces the tabs of the main game and of the cups. The returned object tells where the player is. */
function standInTabs(): { module: GameModule; stage: TabStage } {
  // The spies below close over this object, so it must be changed in place. A new object would
  // leave them with the old position.
  const at = { module: Main, stage: Room };
  const modules = stage.entry.addManager(TabBarManager);
  const pages = {
    isInTabBarStage: (wanted: TabStage) => wanted === at.stage,
    // Changes the stage but keeps the module, so from a cup's room this leads to the cup's board.
    // `jumpToMainBoard()` below changes both.
    selectTabBarItemAtStage: (wanted: TabStage) => Object.assign(at, { stage: wanted }),
  };
  vi.spyOn(modules, 'currentTabViewController', 'get').mockReturnValue(pages as never);
  vi.spyOn(modules, 'isInMainModule', 'get').mockImplementation(() => at.module === Main);
  vi.spyOn(modules, 'isInCupModule', 'get').mockImplementation(() => at.module === Cup);
  vi.spyOn(modules, 'jumpToMainBoard').mockImplementation(() => void Object.assign(at, { module: Main, stage: Board }));
  return at;
}

/** Where the player is when a page opens. */
const places = {
  'at home': { module: Main, stage: Room },
  "in a cup's room": { module: Cup, stage: Room },
  "on a cup's board": { module: Cup, stage: Board },
  'in the kitchen': { module: Main, stage: Room },
};
type Place = keyof typeof places;

const RUNS = [Run.ACTIVITY_TYPE_CHEF, Run.ACTIVITY_TYPE_CHRISTMAS, Run.ACTIVITY_TYPE_PET, Run.ACTIVITY_TYPE_BALLOON];

let stage: Stage;
let at: ReturnType<typeof standInTabs>;
let kitchen: { isViewVisible: boolean; hideView(done: () => void): void };

beforeEach(() => {
  vi.restoreAllMocks();
  ({ stage } = openEvent(ChefController, { level: 40 }));
  at = standInTabs();
  const [run = expect.fail()] = ActivityManager.data ?? [];
  ActivityManager.data = RUNS.map((type) => ({ ...run, type }));
  stage.entry.getManager(ActivityManager)?.onInit();
  kitchen = {
    isViewVisible: false,
    hideView(done) {
      this.isViewVisible = false;
      done();
    },
  };
  vi.spyOn(BoardController, 'curNormalBoardViewController', 'get').mockImplementation(() => kitchen as never);
});

const page = (name: string) => stage.controller(classByName(name) as NewClass<BaseViewController>);

/**
 * Taps a button of a window, at most twice, and expects that the window closes. The first tap may only load missing
 * files.
 */
const press = (name: string, button: string) => async () => {
  const window = page(name);
  window.showView();
  await stage.seconds(1);
  // A second tap happens only if the first one did not close the window. If the button does not
  // exist, no tap arrives and the expectation below fails.
  for (let tap = 0; tap < 2 && window.isViewVisible; tap++) {
    window.getView()?.getNodeWithName(button)?.emit('click');
    await stage.seconds(1);
  }
  expect(window.isViewVisible).toBe(false);
};

/** Calls `goToBoard` of a page that is not open, because opening it would first check its event. */
const go = (name: string) => () => {
  const window = page(name) as BaseViewController & { goToBoard(): void };
  // Calls `done` at once, so that what `goToBoard()` does after hiding its page runs although no
  // view is open. Only the next call is replaced.
  vi.spyOn(ViewManager.prototype, 'hideViewForViewController').mockImplementationOnce((_, done) => done?.());
  window.goToBoard();
};

const bank = () => stage.controller(BankViewController);
function largeButton(): void {
  Object.assign(stage.controller(ChristmasController).record ?? expect.fail(), { isParticipated: true });
  centerEventOf(Run.ACTIVITY_TYPE_CHRISTMAS)?.onClick();
}

/**
 * Expected boards by starting place. `stays` keeps to the cup, `leaves` goes to the main game from
 * both places, and `staysBeforeBoard` keeps to the cup only if its board is already open.
 */
const stays = { "in a cup's room": 'CUP', "on a cup's board": 'CUP' };
const staysBeforeBoard = { "in a cup's room": 'MAIN', "on a cup's board": 'CUP' };
const leaves = { "in a cup's room": 'MAIN', "on a cup's board": 'MAIN' };

const pages: readonly (readonly [string, () => unknown, Readonly<Partial<Record<Place, string>>>])[] = [
  ['the piggy bank', () => bank().jumpToBoard(), { ...stays, 'in the kitchen': 'CHEF' }],
  ['the golden pig', go('GoldenPigActivityViewController'), stays],
  ['the pots', go('HalloweenActivityViewController'), stays],
  ['the fan meeting', go('FansWarMatchViewController'), staysBeforeBoard],
  ['the rules of the fan meeting', press('FansWarRuleViewController', 'go_btn'), stays],
  ['the balloon race', go('SkyCompetitionViewController'), staysBeforeBoard],
  ['the space race', go('SpaceCompetitionViewController'), staysBeforeBoard],
  ['the rules of the hungry cat', press('PetRuleViewController', 'go_btn'), stays],
  ["the rules of the cat's ranking", press('PetRankRuleViewController', 'go_btn'), stays],
  ["the rules of the balloons' ranking", press('BalloonRankRuleViewController', 'go_btn'), stays],
  ['the rules of the journey', press('ChristmasRuleViewController', 'go_btn'), stays],
  ['the large button of the journey', largeButton, stays],
  ['the rules of the roses', press('MainRuleViewController', 'go_btn'), leaves],
];

// The piggy bank gives four cases and the other twelve pages give three each, so there are 40. The
// function comes last in the tuple, because the title takes its three `%s` from the first values.
test.each(
  pages.flatMap(([name, leave, ways]) =>
    (Object.entries({ 'at home': 'MAIN', ...ways }) as [Place, string][]).map(
      ([place, board]) => [name, place, board, leave] as const,
    ),
  ),
)('%s, opened %s, opens the board %s', async (_name, place, board, leave) => {
  Object.assign(at, places[place]);
  // The kitchen has the same module and stage as home. Only this flag tells the two places apart.
  kitchen.isViewVisible = place === 'in the kitchen';
  await leave();
  // The kitchen is checked first, because its place has the stage Room and would otherwise count
  // as `none`. With the kitchen closed, Cup and Board give CUP, while Main and Board give MAIN. No
  // row expects `none`, so a page that leaves the player in a room fails.
  const reached = kitchen.isViewVisible ? 'CHEF' : at.stage !== Board ? 'none' : at.module === Cup ? 'CUP' : 'MAIN';
  expect(reached).toBe(board);
});

test('the entrance of the kitchen is visible only in the main game', () => {
  const isOpen = () => centerEventOf(Run.ACTIVITY_TYPE_CHEF)?.isVisible();
  expect(isOpen()).toBe(true);
  // Takes effect without a new stage, because the spies read `at` when the entrance is asked
  // again.
  at.module = Cup;
  expect(isOpen()).toBe(false);
});
