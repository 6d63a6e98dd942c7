/*
 * Tests how a second board opens over the main board and closes again, on a headless stage. Small
 * fake controllers write each call into the shared list `calls`, so the tests can compare the
 * order of curtain, tab bar, page and offer steps. `beforeEach` opens the chef board and lets its
 * transition finish, so each test starts with that board on top and the opening steps already in
 * the list.
 */
import { beforeEach, expect, test } from 'vitest';
import '#board/rules/allRules';
import boardView from '#content/prefabs/gameassets/-views/board-2/board_view';
import { BaseController } from '#framework/classes/BaseController';
import { BaseManager } from '#framework/classes/BaseManager';
import { registerClass } from '#framework/classes/registry';
import { BoardType } from '#framework/constants/BoardType';
import { GameModule } from '#framework/constants/GameEnum';
import { ViewManager } from '#framework/views/ViewManager';
import { BoardScreen } from '#hosts/headless/BoardScreen';
import { ChefBoardData } from '../data/ChefBoardData';
import { BoardController } from '../registry/BoardController';
import { registerBoard } from '../registry/otherBoards';
import { BaseBoardView } from './BaseBoardView';
import { BaseBoardViewController } from './BaseBoardViewController';

/**
 * The fakes hold on to this one array, so it is emptied with `length = 0` and never replaced.
 */
const calls: string[] = [];
const recordCall = (what: string) => () => void calls.push(what);

registerClass('ChefBoardView')(
  class extends BaseBoardView {
    readonly boardData = new ChefBoardData();

    override viewPrefabDirectory(): string {
      return 'remote/-activity/-chef/board/prefab';
    }

    override onOpen(): void {
      super.onOpen();
      this.onShow();
    }
  },
);

@registerClass('ChefBoardViewController')
class ChefBoardViewController extends BaseBoardViewController {}

@registerClass('AnimationViewController')
class Curtain extends BaseController {
  /**
   * Calls `done` at once, so the steps that wait for the curtain follow without any animation
   * time.
   */
  playCloseCurtainAnimation(done: () => void): void {
    calls.push('curtain closed');
    done();
  }

  playOpenCurtainAnimation(done?: () => void): void {
    calls.push('curtain opened');
    done?.();
  }
}

@registerClass('TabBarManager')
class Tabs extends BaseManager {
  readonly currentGameModule = GameModule.Main;
  readonly currentTabViewController = {
    getTabBarOutOfVision: recordCall('bar gone'),
    bringTabBarToVision: recordCall('bar back'),
    resignTopViewController: recordCall('page asleep'),
    focusTopViewController: recordCall('page awake'),
    selectTabBarItemAtStage: recordCall('to the room'),
    // Reads the variable at call time, so a test can still change the answer after `beforeEach`.
    isInTabBarStage: () => cameFromBoard,
  };
}

@registerClass('BuildRoomViewController')
class BuildView extends BaseController {
  showView = recordCall('build');
}

@registerClass('AtlasViewController')
class Book extends BaseController {
  showView = (page: number) => void calls.push(`page ${page}`);
}

registerClass('GiftPackController')(
  class {
    static checkGiftPackViewTask = recordCall('offer');
  },
);

let game: BoardScreen;
let chef: ChefBoardViewController;
let cameFromBoard = false;

beforeEach(async () => {
  game = await BoardScreen.open([{ id: '1' }], { board: { '0,0': '1' } });
  game.stage.entry.addManager(Tabs);
  for (const type of [Curtain, BuildView, Book]) game.stage.controller<Curtain | BuildView | Book>(type);
  game.stage.prefab('remote/-activity/-chef/board/prefab/chef_board_view', boardView);
  chef = game.stage.controller(ChefBoardViewController);
  // `screen` and `window` both return the same controller, read when they are called, so each test
  // gets its own `chef`.
  registerBoard(BoardType.CHEF, {
    screen: () => chef,
    window: () => chef,
    data: () => undefined,
    received: () => undefined,
  });
  chef.viewManager = game.stage.entry.getManager(ViewManager);
  cameFromBoard = false;
  calls.length = 0;
  // The callback adds 'calls' to the list, which marks the point where the opening reports that it
  // is done.
  chef.showView(undefined, recordCall('calls'));
  await game.stage.seconds(1);
});

test('opens and closes a board above the tabs during a transition, and pauses the page below', async () => {
  expect(calls).toEqual(['curtain closed', 'bar gone', 'page asleep', 'curtain opened', 'calls']);
  expect(BoardController.curBoardType).toBe(BoardType.CHEF);
  await game.tap('book');
  expect([calls.at(-1), chef.bottomView?.getAtlasBtnRect()?.width]).toEqual(['page 4', 88]);
  // Drops the steps of the opening and the page, so the next list holds only those of the closing.
  calls.length = 0;
  chef.hideView(recordCall('calls'));
  await game.stage.seconds(1);
  // The offer is checked after the curtain has closed and before the page below wakes up. The
  // callback comes last, as it does on opening.
  expect(calls).toEqual(['curtain closed', 'offer', 'page awake', 'bar back', 'curtain opened', 'calls']);
  expect(BoardController.curBoardType).toBe(BoardType.MAIN);
});

test('opens no offer when the player leaves the board to build', async () => {
  calls.length = 0;
  // Both are started together, so the stage's second passes while the jump is still under way.
  await Promise.all([chef.jumpToBuild(), game.stage.seconds(1)]);
  expect(calls).not.toContain('offer');
  expect(calls.at(-1)).toBe('build');
  chef.showView();
  await game.stage.seconds(1);
  chef.hideView();
  await game.stage.seconds(1);
  // The list isn't emptied after the jump, but 'offer' was shown to be absent then. It can only
  // come from the second, ordinary closing, so leaving to build doesn't suppress later offers.
  expect(calls).toContain('offer');
});

test("doesn't count the main board as visible while another board covers it", async () => {
  // The tab bar now reports the board's tab as current, so the false below must come from the chef
  // board on top. Once that is hidden, the same call gives true.
  cameFromBoard = true;
  expect(BoardController.inTabBoardView()).toBe(false);
  chef.hideView();
  await game.stage.seconds(1);
  expect(BoardController.inTabBoardView()).toBe(true);
});
