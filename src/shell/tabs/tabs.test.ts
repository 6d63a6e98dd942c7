import { beforeEach, expect, test, vi } from 'vitest';
import { createReward } from '#common/rewards/bundles';
import {
  isMainBoardOnTop,
  playGetRewardAnimation,
  receivedItemsPosition,
  wonItemTarget,
} from '#common/rewards/itemTargets';
import { TabBarViewController } from '#common/tabs/TabBarViewController';
import { TabStage } from '#common/tabs/TabStage';
import { PackModel } from '#config/generated/models';
import { PlayerManager } from '#data/PlayerManager';
import { fillSaveTables, fillTable } from '#data/testing/testTables';
import { SpineData, SpriteFrame } from '#engine/assets/assets';
import { LatePage } from '#engine/assets/LatePage';
import { Sprite } from '#engine/components/Sprite';
import { engine } from '#engine/Engine';
import { node } from '#engine/prefab/builder';
import { BaseController } from '#framework/classes/BaseController';
import { BaseManager } from '#framework/classes/BaseManager';
import { registerClass } from '#framework/classes/registry';
import { BaseView } from '#framework/views/BaseView';
import { BaseViewController } from '#framework/views/BaseViewController';
import { TipsManager } from '#framework/views/TipsManager';
import '#framework/views/ViewAnimators';
import animationView from '#content/prefabs/gameassets/-views/main/animation_view';
import unlockAnimation from '#content/prefabs/gameassets/-views/main/func_unlock_animation';
import hitAnimation from '#content/prefabs/gameassets/-views/main/res_hit_animation';
import tabView from '#content/prefabs/gameassets/-views/main/tab_view';
import { screen } from '#content/prefabs/kit/view';
import { Stage } from '#hosts/headless/Stage';
import { EnActivityType, EnRewardType } from '#schema/pb';
import { AnimationViewController } from '../curtain/AnimationViewController';
import '../curtain/AnimationView';
import './TabView';
import { TabBarManager } from './TabBarManager';
import { TabViewController } from './TabViewController';

/**
 * Gives the pages empty focus handlers. A test that needs a reaction to the focus replaces the
 * handler on the instance, as is done with `board.onFocus`.
 */
abstract class Page extends TabBarViewController {
  onFocus(): void {}
  onResign(): void {}
}

/**
 * All views of this kind load from 'pages', so a test must register its prefab there, for example
 * 'pages/news_view', before the view is shown.
 */
abstract class PageView extends BaseView {
  override viewPrefabDirectory = (): string => 'pages';
}

@registerClass('RoomViewController')
class Room extends Page {}
registerClass('RoomView')(class extends PageView {});
@registerClass('BoardViewController')
class Board extends Page {}
registerClass('BoardView')(class extends PageView {});

/** A window that a page opens. */
@registerClass('NewsViewController')
class News extends BaseViewController {}
registerClass('NewsView')(class extends PageView {});

/** Test double of the status bar. It records where items move to. */
@registerClass('StatusBarViewController')
class Bar extends BaseController {
  readonly ends: unknown[] = [];
  showAddProp(_from: unknown, to: ReadonlyMap<string, unknown>): void {
    this.ends.push(...to.values());
  }
}

/** Test double of the manager of tutorials. All tutorials are due. */
@registerClass('GuideManager')
class Guides extends BaseManager {
  isCheckerSatisfied = () => true;
}

/** Test double with one event that is online. */
@registerClass('ActivityManager')
class Events extends BaseManager {
  online: EnActivityType | undefined;
  isActivityOnline = (type: EnActivityType) => type === this.online;
}

let stage: Stage;
let curtain: AnimationViewController;
let tabs: TabViewController;
let room: Room;
let board: Board;

beforeEach(async () => {
  stage = new Stage();
  fillSaveTables();
  fillTable(PackModel, []);
  const main = 'gameassets/-views/main';
  stage.prefab(`${main}/res_hit_animation`, hitAnimation);
  stage.prefab(`${main}/animation_view`, animationView);
  stage.prefab(`${main}/func_unlock_animation`, unlockAnimation);
  stage.prefab(`${main}/tab_view`, tabView);
  // The pages have no mask of their own. The window in the test with the news sets `showMask` to
  // true instead.
  const options = { showMask: false };
  for (const name of ['room_view', 'board_view']) {
    stage.prefab(`pages/${name}`, screen(name, { options }, [node('content')]));
  }
  stage.entry.addManager(PlayerManager);
  const modules = stage.entry.addManager(TabBarManager);
  curtain = stage.controller(AnimationViewController);
  curtain.showView();
  room = stage.controller(Room);
  board = stage.controller(Board);
  tabs = stage.controller(TabViewController);
  modules.chooseModule();
  modules.warmUp();
  // Gives the first page time to appear. The tests rely on starting with the room visible and its
  // tab selected.
  await stage.seconds(1);
});

/** Returns the skeleton of an event's transition. */
function createSkeleton(): SpineData {
  // Each movement lasts 0.5 seconds. The waiting times in the tests with an event's transition are
  // chosen to fall before or after that.
  const moves = ['in', 'idle', 'out'].map((name) => [name, { name, duration: 0.5, events: [] }] as const);
  return new SpineData('festival', new Map(moves), [], undefined);
}

/**
 * Room visible, board visible, selected tab, in this order. For example, [false, true,
 * TabStage.Board] means that the change to the board is complete.
 */
const shown = () => [room.isViewVisible, board.isViewVisible, tabs.currentTabBarStage];

test('changes the page behind the transition, and ignores another selection meanwhile', async () => {
  expect(shown()).toEqual([true, false, TabStage.Room]);
  tabs.selectTabBarItemAtStage(TabStage.Board, true);
  // This call comes while the change to the board has just begun, so it has no effect. It is not
  // kept for later either: two seconds later the board is still there.
  tabs.selectTabBarItemAtStage(TabStage.Room, true);
  await stage.seconds(2);
  expect(shown()).toEqual([false, true, TabStage.Board]);
  expect([room.isFocused, board.isFocused]).toEqual([false, true]);
  // Leaving the board by `pop` instead of by a tab must also select the tab of the room again.
  board.pop();
  await stage.seconds(2);
  expect(shown()).toEqual([true, false, TabStage.Room]);
  expect(stage.logTexts('error')).toEqual([]);
});

test('loads the pictures of a page before it gets the focus and the transition opens', async () => {
  const change = async (tab: TabStage) => {
    tabs.selectTabBarItemAtStage(tab, true);
    await stage.seconds(2);
  };
  // Opens the board once and leaves it again, so that its view is loaded and can take the sprite
  // below.
  await change(TabStage.Board);
  await change(TabStage.Room);
  // The loader of the page replaces this with a function that completes the download. The test
  // thus decides when the picture arrives.
  let arrive = () => {};
  const page = new LatePage(
    8,
    8,
    () => new Promise((done) => (arrive = () => done({ width: 8, height: 8, image: 1 }))),
  );
  const sprite = board.getView()?.boundNode.addComponent(Sprite);
  const whole = { x: 0, y: 0, width: 8, height: 8, trimX: 0, trimY: 0, fullWidth: 8, fullHeight: 8, resolution: 1 };
  if (sprite) sprite.spriteFrame = new SpriteFrame('late', page, whole);
  await change(TabStage.Board);
  // Two seconds are enough for a normal change, as the other tests show. Here the curtain is still
  // in place, because the picture of the board has not arrived.
  expect([curtain.curtainAnimating, board.isFocused]).toEqual([true, false]);
  arrive();
  await stage.seconds(1);
  expect([curtain.curtainAnimating, ...shown()]).toEqual([false, false, true, TabStage.Board]);
});

/**
 * Taps the middle of a tab through the touch system, unlike the direct calls of
 * `selectTabBarItemAtStage`. Start and end share the same finger and position, so that they count
 * as one tap. The test fails at once if the tab has no rectangle.
 */
function touch(tab: TabStage): void {
  const { x, y } = tabs.getTabBarItemWorldRect(tab)?.center ?? expect.fail();
  const finger = { id: 1, location: { x, y }, screen: { x, y } };
  engine.touches.start(finger);
  engine.touches.end(finger);
}

test('opens a tab that was touched during a page change afterwards, and goes back in the same way', async () => {
  touch(TabStage.Board);
  await stage.seconds(0.5);
  // Touches the room 0.5 seconds into the change. Unlike a direct selection, this touch is
  // remembered: the board appears first, and the room follows after another 1.5 seconds.
  touch(TabStage.Room);
  await stage.seconds(0.2);
  expect(shown()).toEqual([false, true, TabStage.Board]);
  await stage.seconds(1.5);
  expect(shown()).toEqual([true, false, TabStage.Room]);
  touch(TabStage.Board);
  await stage.seconds(0.75);
  // After 0.75 seconds the transition to the board is still under way or has only just ended.
  // Going back at this moment must also end in the room, with the focus on it.
  board.pop();
  await stage.seconds(2);
  expect([...shown(), room.isFocused]).toEqual([true, false, TabStage.Room, true]);
});

test('stays on the new page if it opens a window while the touched tab still waits for the transition', async () => {
  stage.prefab('pages/news_view', screen('news_view', { options: { showMask: true } }, [node('content')]));
  const news = stage.controller(News);
  // The window opens as soon as the board gets the focus, which is after the room was touched but
  // before that touch is carried out.
  board.onFocus = () => news.showView();
  touch(TabStage.Board);
  await stage.seconds(0.4);
  touch(TabStage.Room);
  await stage.seconds(2);
  expect([...shown(), news.isViewVisible]).toEqual([false, true, TabStage.Board, true]);
  // The waiting touch was dropped because of the window. Once the window is hidden, a new touch
  // changes the page as usual, so the tab bar has not stayed blocked.
  news.hideView();
  touch(TabStage.Room);
  await stage.seconds(2);
  expect(shown()).toEqual([true, false, TabStage.Room]);
});

test('blocks touches only where the opening transition still covers the page', async () => {
  const { width, height } = engine.screen.visibleSize;
  // Looks at the topmost touchable node in the middle of the screen's width, at a fraction of its
  // height. A position without a node gives an empty name and counts as uncovered.
  const isCovered = (part: number) =>
    /^(curtain|mask)$/.test(engine.touches.topNodeAt({ x: width / 2, y: height * part })?.name ?? '');
  const covered = () => [0.1, 0.9].map(isCovered);
  // The callback of the curtain comes only when the stage's time runs, so the time is started
  // inside the promise. Waiting for the callback alone would not end.
  await new Promise<void>((down) => {
    curtain.playCloseCurtainAnimation(down);
    void stage.seconds(0.5);
  });
  expect(covered()).toEqual([true, true]);
  curtain.playOpenCurtainAnimation();
  await stage.seconds(0.15);
  // After 0.15 seconds the curtain has left the position at 0.1 of the height but still covers the
  // one at 0.9. Touches must follow this edge instead of being blocked on the whole screen.
  expect(covered()).toEqual([false, true]);
  await stage.seconds(0.3);
  expect(covered()).toEqual([false, false]);
});

test("blocks touches until an event's transition has gone, and can close it again before", async () => {
  // With a skeleton to play, the curtain uses the transition of an event instead of the default
  // one.
  vi.spyOn(curtain, 'getNowCurtainSpineData').mockReturnValue(createSkeleton());
  const isCovered = () => engine.touches.topNodeAt({ x: 300, y: 300 })?.name === 'mask';
  curtain.playCloseCurtainAnimation();
  await stage.seconds(0.7);
  curtain.playOpenCurtainAnimation();
  await stage.seconds(0.3);
  // Only 0.3 of the 0.5 seconds of the leaving movement have passed, so the mask must still be
  // there.
  expect([isCovered(), curtain.curtainAnimating]).toEqual([true, true]);
  // Interrupts the opening. A late end of the interrupted movement must not remove the mask, which
  // is why it is checked again a second later.
  curtain.playCloseCurtainAnimation();
  await stage.seconds(1);
  expect([isCovered(), curtain.curtainAnimating]).toEqual([true, true]);
  curtain.playOpenCurtainAnimation();
  await stage.seconds(0.7);
  expect([isCovered(), curtain.curtainAnimating]).toEqual([false, false]);
});

test('keeps the tab bar above the default transition, and below that of an event', async () => {
  const { ACTIVITY_TYPE_CHEF, ACTIVITY_TYPE_YEAR_EVE } = EnActivityType;
  const skeleton = createSkeleton();
  // Returns the skeleton only while the curtain has an activity type. The same test can so go
  // through both kinds of transition.
  vi.spyOn(curtain, 'getNowCurtainSpineData').mockImplementation(() =>
    curtain.curtainActivityType ? skeleton : undefined,
  );
  // Compares the order of the nodes 0.3 seconds after the selection, while the transition covers
  // the page, then waits until the change is over. The last child of the parent lies on top.
  const isBarAbove = async (tab: TabStage) => {
    tabs.selectTabBarItemAtStage(tab, true);
    await stage.seconds(0.3);
    const isAbove = curtain.getView()?.boundNode.parent?.children.at(-1) === tabs.getView()?.boundNode;
    await stage.seconds(2);
    return isAbove;
  };
  // The previous transition was that of an event.
  curtain.playCloseCurtainAnimation(undefined, 0, ACTIVITY_TYPE_CHEF);
  await stage.seconds(1);
  curtain.playOpenCurtainAnimation(undefined, 0, ACTIVITY_TYPE_CHEF);
  await stage.seconds(1);
  const isAboveDefault = await isBarAbove(TabStage.Board);
  // The manager of events is added only now, so the change to the board above ran without an event
  // and the change to the room runs with one.
  stage.entry.addManager(Events).online = ACTIVITY_TYPE_YEAR_EVE;
  expect([isAboveDefault, await isBarAbove(TabStage.Room)]).toEqual([true, false]);
});

test('calls all callbacks of the transition, also if another call interrupts its movement', async () => {
  const heard: string[] = [];
  const hear = (what: string) => () => heard.push(what);
  curtain.playCloseCurtainAnimation(hear('first'));
  await stage.seconds(0.2);
  curtain.playCloseCurtainAnimation(hear('second'));
  await stage.seconds(0.5);
  // The first callback is called although its movement was interrupted, and before the second.
  // `curtainAnimating` stays true while the curtain is closed, not just while it moves.
  expect([heard, curtain.curtainAnimating]).toEqual([['first', 'second'], true]);
  curtain.playOpenCurtainAnimation(hear('open'));
  await stage.seconds(0.4);
  expect([heard.at(-1), curtain.curtainAnimating]).toEqual(['open', false]);
});

test('ends the page change if the new page fails when it gets the focus', async () => {
  vi.spyOn(board, 'onTabBarTransiteFocus').mockImplementation(() => {
    throw new Error('the page fails');
  });
  tabs.selectTabBarItemAtStage(TabStage.Board, true);
  // Becomes true only if the promise is fulfilled. A rejected or endless page change would leave
  // it false and fail the test.
  let isSettled = false;
  void tabs
    .getView()
    ?.finishPageChange()
    .then(() => (isSettled = true));
  await stage.seconds(2);
  // The error comes after the board has been shown, so the board stays and the curtain must open
  // over it.
  expect([isSettled, ...shown()]).toEqual([true, false, true, TabStage.Board]);
});

test('stays on the current page if the new one cannot be loaded', async () => {
  const lost = 'pages/board_view';
  stage.makeUnavailable(lost);
  tabs.selectTabBarItemAtStage(TabStage.Board, true);
  await stage.seconds(2);
  // The failed change must leave the room visible and focused, and the tab bar active, so that the
  // player can try again.
  expect([...shown(), room.isFocused, tabs.getView()?.tabBar?.node.active]).toEqual([
    true,
    false,
    TabStage.Room,
    true,
    true,
  ]);
  // Makes the prefab available again. The second attempt must load it, so the failure must not be
  // remembered.
  stage.prefab(lost, screen('board_view', {}, [node('content')]));
  tabs.selectTabBarItemAtStage(TabStage.Board, true);
  await stage.seconds(2);
  expect(shown()).toEqual([false, true, TabStage.Board]);
});

test('unlocks a tab when the hidden tab bar is visible again, without blocking touches before', async () => {
  stage.entry.addManager(Guides);
  const heard: boolean[] = [];
  const mask = () => engine.root.find('mask_layer');
  tabs.getView()?.hideTabBar();
  await stage.seconds(1);
  // Returns true because the unlocking is accepted, although it has to wait for the tab bar. Until
  // then neither the callback nor a mask may appear.
  expect(tabs.tryExecuteTabUnlockGuide(TabStage.Cup, 'TestChecker', (opened) => heard.push(opened))).toBe(true);
  await stage.seconds(1);
  expect([heard, mask()]).toEqual([[], undefined]);
  tabs.getView()?.showTabBar();
  // Leaves enough time for the whole unlocking. Its mask must be gone again at the end, otherwise
  // touches would stay blocked.
  await stage.seconds(7);
  expect([heard, mask()]).toEqual([[true], undefined]);
});

test("moves a won item to the received items if the board is visible, otherwise to the board's tab", () => {
  const button = { x: 5, y: 6 };
  // Nobody has answered the question for the position of the received items yet, so the target
  // falls back to the tab.
  expect(wonItemTarget()).toEqual(tabs.getTabBarItemIconWorldPosition(TabStage.Board));
  receivedItemsPosition.attach('test', () => button);
  expect(wonItemTarget()).toBe(button);
  // If a window covers the button of the received items, the item must move to the tab of the board instead.
  const bar = stage.controller(Bar);
  for (const isOnTop of [true, false]) {
    isMainBoardOnTop.attach('test', () => isOnTop);
    playGetRewardAnimation(createReward(EnRewardType.REWARD_TYPE_MERGE_ITEM, '10001', 1), { x: 0, y: 0 });
  }
  expect(bar.ends).toEqual([button, tabs.getTabBarItemIconWorldPosition(TabStage.Board)]);
  // The questions belong to an imported module and outlive the test. Answers left attached would
  // change the target in later tests.
  for (const question of [receivedItemsPosition, isMainBoardOnTop]) question.detach('test');
});

test.each([
  [1, 'function_need_upgrade'],
  [30, 'tab_not_yet_open'],
])('keeps a tab without its feature locked, and tells the player why on level %i', async (level, text) => {
  const said: string[] = [];
  const tips = TipsManager.instance;
  if (tips) tips.show = (key) => said.push(key);
  if (PlayerManager.instance) PlayerManager.instance.userData.playerData.level = level;
  // A locked tab does not start a page change, so the three selections do not block each other and
  // each gives its own message.
  for (const tab of [TabStage.Cup, TabStage.Card, TabStage.Rank]) tabs.selectTabBarItemAtStage(tab, true);
  await stage.seconds(2);
  expect([shown(), said]).toEqual([
    [true, false, TabStage.Room],
    [text, text, text],
  ]);
});

test('does not open the list of cups if the player has opened another page meanwhile', async () => {
  @registerClass('CupListViewController')
  class Cups extends BaseViewController {}
  registerClass('CupListView')(class extends PageView {});
  stage.prefab('pages/cup_list_view', screen('cup_list_view', {}, [node('content')]));
  const cups = stage.controller(Cups);
  let arrive = () => {};
  const download = new Promise<void>((resolve) => (arrive = resolve));
  // Only the first loading of the list is delayed. The second call of `showCupView` below loads
  // normally.
  vi.spyOn(cups, 'vm_load').mockReturnValueOnce(download);
  tabs.showCupView();
  tabs.selectTabBarItemAtStage(TabStage.Board, true);
  await stage.seconds(2);
  // The list finishes loading when the board is already open. It must stay inactive instead of
  // covering the page the player chose.
  arrive();
  await stage.seconds(1);
  expect([shown(), cups.getView()?.isActive()]).toEqual([[false, true, TabStage.Board], false]);
  tabs.showCupView();
  await stage.seconds(1);
  expect(cups.getView()?.isActive()).toBe(true);
});
