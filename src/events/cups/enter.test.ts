/*
 * Checks how a player enters, restarts and leaves a cup with the real tab bar and pages, also when
 * something interrupts the change. Most tests begin a transition without waiting for it, let some
 * seconds pass on the stage, and only then await the promise. This leaves room to replace the save
 * or to leave the cup halfway. The outcome is read from the current module of `TabBarManager` and
 * from `curCupId` in the save, which must agree: in the main game, no cup is current.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { ActivityManager } from '#activity/ActivityManager';
import '#activity/news/EventNewsView';
import { EventNewsViewController } from '#activity/news/EventNewsViewController';
import { type OpenEvent, openEvent } from '#activity/testing/openEvent';
import { ItemInitialState } from '#board/items/ItemDefine';
import { newItem } from '#board/items/newItem';
import { TabStage } from '#common/tabs/TabStage';
import { PlayerManager } from '#data/PlayerManager';
import type { BaseController } from '#framework/classes/BaseController';
import { classByName, type NewClass } from '#framework/classes/registry';
import { GameModule } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { TipsManager } from '#framework/views/TipsManager';
import '#framework/views/ViewAnimators';
import { StatusBarViewController } from '#shell/status/StatusBarViewController';
import '#shell/status/StatusBarView';
import { TabBarManager } from '#shell/tabs/TabBarManager';
import '#shell/tabs/TabView';
import { TabViewController } from '#shell/tabs/TabViewController';
import './CupBoardView';
import './CupBoardViewController';
import './CupRoomView';
import './CupRoomViewController';
import './CupTabView';
import './CupTabViewController';
import { CupController } from './CupController';
import { CupListViewController, CupListItemType as Type } from './CupListViewController';
import { enterCup } from './enterCup';
import { CallType, RestartTipsViewController } from './RestartTipsViewController';

const SUMMER = '1450001';
/**
 * Two items for the restart test: the first belongs to the last order and is removed when the
 * event's cup starts again, and the second must stay on the board.
 */
const [OF_TROPHY, OTHER_THING] = ['1460031', '1460001'];
const ROOM_PREFAB = 'remote/-cup/room/cup_room_view';

let event: OpenEvent<CupController>;
let modules: TabBarManager;
let list: CupListViewController;

beforeEach(() => {
  event = openEvent(CupController);
  const { stage } = event;
  modules = stage.entry.addManager(TabBarManager);
  stage.controller(TabViewController);
  // The controllers are created by their registered names, for example `CupTabViewController`.
  // They must exist before `chooseModule()` selects the module in which the game opens.
  for (const name of ['CupTabView', 'CupBoardView', 'CupRoomView']) {
    stage.controller(classByName(`${name}Controller`) as NewClass<BaseController>);
  }
  modules.chooseModule();
  list = stage.controller(CupListViewController);
});

test('does not start a cup whose pages cannot be loaded, tells the player, and starts it only once later', async () => {
  const { stage, save } = event;
  const bar = stage.controller(StatusBarViewController);
  bar.showView();
  await stage.seconds(1);
  const said = vi.spyOn(TipsManager.instance ?? expect.fail(), 'show');
  const cup = save.cupData?.getCupData(SUMMER) ?? expect.fail();
  // Tries to enter the cup and returns the module, the current cup, whether the cup runs, and
  // whether the status bar shows the cup stars. Comparing them together shows that a failed
  // attempt changes none of them, and that a successful one changes all four.
  const start = async () => {
    const row = list.getDatas().find(({ type }) => type === Type.Unlock) ?? expect.fail();
    // The player taps the button twice.
    const entered = Promise.all([list.enter(row, true), list.enter(row, true)]);
    await stage.seconds(4);
    await entered;
    const showsCupStars = bar.getView()?.getNodeWithName('cup_star_layer')?.active;
    return [modules.currentGameModule, save.cupData?.curCupId, cup.isChallenging(), showsCupStars];
  };
  // While the prefab of the room cannot be loaded, both taps must leave the player in the main
  // game and the cup unstarted, so that no time of the cup is lost. After `restore()`, the same
  // row must work.
  const restore = stage.makeUnavailable(ROOM_PREFAB);
  expect(await start()).toEqual([GameModule.Main, '', false, false]);
  expect(said.mock.lastCall).toEqual(['UI_wlyc']);
  restore();
  expect(await start()).toEqual([GameModule.Cup, SUMMER, true, true]);
});

test("does not enter the event's cup after play if the player has never started it", async () => {
  const { save, stage } = event;
  ActivityManager.data = ActivityManager.data?.map((run) => ({ ...run, activityParam: SUMMER }));
  stage.entry.getManager(ActivityManager)?.onInit();
  // At hour 49 play is over, so the cup can no longer be started, and it was not started before.
  // These are the two cases in which `enterCup` lets a player in, so the player must stay in the
  // main game.
  await event.at(49);
  const entered = list.join(SUMMER);
  await stage.seconds(4);
  await entered;
  expect([modules.currentGameModule, save.cupData?.curCupId]).toEqual([GameModule.Main, '']);
});

test('leaves the cup if the save is replaced during the transition', async () => {
  const { stage, save } = event;
  const entered = enterCup(SUMMER);
  await stage.seconds(4);
  await entered;
  event.rules.startCupActivity(SUMMER);
  // Not awaited here, so that the save is replaced while the transition is still running. The
  // higher version makes the replacement newer than the current save. The new data must also end
  // without a current cup.
  const left = modules.switchBetween(GameModule.Cup, GameModule.Main);
  save.override({ version: save.version + 1, data: save.userDataModel }, true);
  await stage.seconds(4);
  await left;
  expect(save.cupData?.curCupId).toBe('');
});

test("logs no error if the save is replaced after the player has left the cup's board", async () => {
  const { stage, save } = event;
  const entered = enterCup(SUMMER, TabStage.Board);
  await stage.seconds(4);
  expect(await entered).toBe(true);
  const left = modules.switchBetween(GameModule.Cup, GameModule.Main);
  await stage.seconds(4);
  await left;
  expect(save.cupData?.curCupId).toBe('');
  // Announces new user data after the board was closed. Parts of the board that still listen would
  // log an error here.
  PlayerManager.dispathUserDataUpdate();
  expect(stage.logTexts('error')).toEqual([]);
});

test('starts a cup again if the save is replaced while the player is asked', async () => {
  const { stage, save } = event;
  const replaceSave = () => save.override({ version: save.version + 1, data: save.userDataModel }, true);
  // Replaces the save before the answer arrives. A cup object that was read before the question
  // would then be outdated, and `needCollect` would be set on data that the game no longer uses.
  vi.spyOn(stage.controller(RestartTipsViewController), 'ask').mockImplementation(async () => {
    replaceSave();
    return CallType.Restart;
  });
  // A function, because the cup must be read from the new save after the replacement.
  const cup = () => save.cupData?.getCupData(SUMMER) ?? expect.fail();
  // An end time of 1 lies far in the past but is not zero, so the cup counts as started and ended,
  // and can be restarted.
  cup().endTime = 1;
  const row = list.getDatas().find(({ model }) => model?.id === SUMMER) ?? expect.fail();
  const restarted = list.restart(row);
  await stage.seconds(4);
  await restarted;
  expect([modules.currentGameModule, cup().needCollect]).toEqual([GameModule.Cup, true]);
});

test("removes the items for the last order if the event's cup is started again, and shows a notice", async () => {
  const { save, stage } = event;
  const told = vi.spyOn(stage.controller(EventNewsViewController), 'showNotice');
  ActivityManager.data = ActivityManager.data?.map((run) => ({ ...run, activityParam: SUMMER }));
  stage.entry.getManager(ActivityManager)?.onInit();
  const cup = save.cupData?.getCupData(SUMMER) ?? expect.fail();
  const { gameBoard } = cup.boardData;
  cup.boardData.initBoardData();
  const [first = expect.fail(), second = expect.fail()] = gameBoard.boardGrids;
  const put = () => {
    first.item = newItem(OF_TROPHY, ItemInitialState.Normal);
    second.item = newItem(OTHER_THING, ItemInitialState.Normal);
    cup.addUnclaimedItem(OF_TROPHY, 2);
  };
  const left = () => [first.item?.itemId, second.item?.itemId, cup.unclaimedItemData.countOf(OF_TROPHY)];
  put();
  // The first start of the cup is not a restart, so the items stay and no notice appears. The
  // second call comes after the cup has ended. It removes the trophy item from the board and both
  // received ones, keeps the other item, and shows one notice.
  list.begin(SUMMER);
  expect([...left(), told.mock.calls.length]).toEqual([OF_TROPHY, OTHER_THING, 2, 0]);
  cup.endTime = 1;
  list.begin(SUMMER);
  expect([...left(), told.mock.calls.length]).toEqual([undefined, OTHER_THING, 0, 1]);
  expect(cup.isChallenging()).toBe(true);
});

test('shows one notice in each event run to players who have already won the trophy', async () => {
  const { save, stage } = event;
  const news = stage.controller(EventNewsViewController);
  const told = vi.spyOn(news, 'showNotice');
  ActivityManager.data = ActivityManager.data?.map((run) => ({ ...run, activityParam: SUMMER }));
  stage.entry.getManager(ActivityManager)?.onInit();
  Object.assign(save.cupData?.getCupData(SUMMER) ?? expect.fail(), { isCupTaken: true });
  // The second visit takes place in the same event run, so it must not show the notice again. The
  // player leaves the cup in between, so that each visit is a complete one.
  for (let visit = 0; visit < 2; visit++) {
    const entered = list.join(SUMMER);
    await stage.seconds(4);
    await entered;
    const left = modules.switchBetween(GameModule.Cup, GameModule.Main);
    await stage.seconds(4);
    await left;
  }
  expect(told).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ textKey: 'cup_news_won' }));
});

test('shows the main game if the player leaves the cup while one of its pages is loading', async () => {
  const { stage } = event;
  const pages = [
    'CupRoomViewController',
    'CupBoardViewController',
    'CupTabViewController',
    'TabViewController',
  ] as const;
  // The result follows the order of `pages`, not the order in which the pages were opened.
  const shown = () => pages.filter((name) => Entry.getController(name)?.getView()?.isActive());
  const entered = enterCup(SUMMER);
  await stage.seconds(4);
  await entered;
  expect(shown()).toEqual(['CupRoomViewController', 'CupTabViewController']);
  // Selects the board and leaves the cup at once, while the board page is still loading. A page
  // that finishes loading late must not appear over the main game, so in the end only the main tab
  // bar may be visible.
  modules.currentTabViewController?.selectTabBarItemAtStage(TabStage.Board);
  const left = modules.switchBetween(GameModule.Cup, GameModule.Main);
  await stage.seconds(6);
  await left;
  expect([modules.currentGameModule, ...shown()]).toEqual([GameModule.Main, 'TabViewController']);
});
