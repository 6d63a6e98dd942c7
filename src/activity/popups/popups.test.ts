/*
 * Runs flows on a headless stage, with two simple pages in place of real windows, and checks which
 * page is visible after some seconds of stage time. Most tests register popups under the names
 * `First` and `Second`, build a pipeline with `flow`, let time pass, and then hide a page to let
 * the flow go on. Registrations outlive a test, because nothing removes them between tests. A
 * later registration with the same name replaces the earlier one, so a test must register what it
 * needs before it builds its flow.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { isPlayerBusy } from '#board/boardMoments';
import { canOpenWindowNow, runAfterMove } from '#board/registry/automaticWindows';
import { BoardController } from '#board/registry/BoardController';
import { PackModel } from '#config/generated/models';
import { PlayerManager } from '#data/PlayerManager';
import { fillSaveTables, fillTable } from '#data/testing/testTables';
import { engine } from '#engine/Engine';
import { node, part } from '#engine/prefab/builder';
import { registerClass } from '#framework/classes/registry';
import { BoardType } from '#framework/constants/BoardType';
import { Entry } from '#framework/Entry';
import { TickManager } from '#framework/time/TickManager';
import { BaseView } from '#framework/views/BaseView';
import { BaseViewController } from '#framework/views/BaseViewController';
import '#framework/views/ViewAnimators';
import { WorkflowKit } from '#framework/async/WorkflowKit';
import { ViewManager } from '#framework/views/ViewManager';
import { ViewOptions } from '#framework/views/ViewOptions';
import { GuideManager } from '#guide/GuideManager';
import { Stage } from '#hosts/headless/Stage';
import { AutomaticPage } from '../kit/pages/AutomaticPage';
import { type FlowAction, popupByName, registerPopup } from './Popup';
import { ShowViewTask } from './ShowViewTask';
import { ViewAutoPopupFlow } from './ViewAutoPopupFlow';

class Page extends BaseView {
  override viewPrefabDirectory = (): string => 'test';
}
class Controller extends BaseViewController {}
// The names belong together: `FirstPageViewController` shows `FirstPageView`, whose prefab is
// `test/first_page_view`, from the directory above and the name in snake case. The setup below
// registers prefabs under exactly these paths.
registerClass('FirstPageView')(class extends Page {});
registerClass('SecondPageView')(class extends Page {});
@registerClass('FirstPageViewController')
class FirstPageViewController extends Controller {}
@registerClass('SecondPageViewController')
class SecondPageViewController extends Controller {}

const FINGER = { id: 1, location: { x: 0, y: 0 }, screen: { x: 0, y: 0 } };

let stage: Stage;
let first: FirstPageViewController;
let second: SecondPageViewController;

beforeEach(() => {
  stage = new Stage();
  fillSaveTables();
  fillTable(PackModel, []);
  stage.entry.addManager(PlayerManager);
  stage.entry.addManager(GuideManager);
  const player = PlayerManager.instance?.userData.playerData;
  if (player) player.level = 9;
  // Without this finished guide the player counts as new, and windows that are not urgent are
  // passed over. One of the tests below clears the set for that reason.
  player?.finishGuides.add('RookieChecker');
  first = stage.controller(FirstPageViewController);
  second = stage.controller(SecondPageViewController);
  for (const name of ['first_page_view', 'second_page_view']) {
    stage.prefab(`test/${name}`, node(name, {}, [part(ViewOptions)]));
  }
});

// Mocks go first, so that the pages close with the real managers and clock. The extra second lets
// the hiding, and flows that wait for it, finish before the next test creates another stage.
afterEach(async () => {
  vi.restoreAllMocks();
  for (const each of [first, second]) each.hideView();
  await stage.seconds(1);
});

/**
 * Builds a pipeline as `start` does, but keeps its outcome. `result` is undefined while the flow
 * runs, true when it has reached its end, and false when a window has stopped it. Popups are
 * looked up here, once, so a registration made afterwards does not change a flow that exists
 * already. Unknown names are skipped.
 */
const flow = (name: string, ...windows: string[]): { result: boolean | undefined } => {
  const outcome: { result: boolean | undefined } = { result: undefined };
  const pipeline = WorkflowKit.createPipeline(name);
  pipeline.stopWhenTaskFailed = true;
  for (const window of windows) {
    const popup = popupByName(window);
    if (popup) pipeline.append(new ShowViewTask(window, popup));
  }
  pipeline.flow((success) => {
    outcome.result = success;
  });
  return outcome;
};
/**
 * Registered under a name to switch off a popup that an earlier test has left behind.
 */
const NEVER = { isDue: () => false, run: () => Promise.resolve(true) };
const page = (view: 'First' | 'Second', ends: FlowAction, isDue = true) =>
  registerPopup(view, { view: `${view}PageViewController`, flowAction: ends, isDue: () => isDue });

it('opens windows one after another, and ends the flow if a window says so', async () => {
  page('First', 'goOnWhenClosed');
  page('Second', 'endWhenOpened');
  registerPopup('Never', { isDue: () => true, run: () => Promise.reject(new Error('not reached')) });
  const evening = flow('evening', 'First', 'Second', 'Never');
  await stage.seconds(1);
  expect([first.isViewVisible, second.isViewVisible]).toEqual([true, false]);
  first.hideView();
  await stage.seconds(1);
  // `false` shows that `Second` stopped the pipeline as soon as it opened, while its page is still
  // visible, and that `Never` had no turn.
  expect([second.isViewVisible, evening.result]).toEqual([true, false]);
});

it('opens one window at a time, even if two flows are running', async () => {
  page('First', 'endWhenOpened');
  page('Second', 'goOnWhenClosed');
  // This flow ends when its window opens, yet `Second` still has to wait. What holds it back is
  // the visible page, not the other pipeline.
  flow('one', 'First');
  const other = flow('other', 'Second');
  await stage.seconds(1);
  expect([first.isViewVisible, second.isViewVisible]).toEqual([true, false]);
  first.hideView();
  await stage.seconds(1);
  expect(second.isViewVisible).toBe(true);
  second.hideView();
  await stage.seconds(1);
  expect(other.result).toBe(true);
});

it('waits until the player has closed another window', async () => {
  page('First', 'goOnWhenClosed');
  // Opened directly, as by the player, so no flow knows about this page.
  second.showView();
  flow('evening', 'First');
  await stage.seconds(1);
  expect(first.isViewVisible).toBe(false);
  second.hideView();
  await stage.seconds(1);
  expect(first.isViewVisible).toBe(true);
});

it("opens no window above the kitchen's board", async () => {
  page('First', 'goOnWhenClosed');
  BoardController.enterBoard(BoardType.CHEF);
  flow('evening', 'First');
  await stage.seconds(1);
  expect(first.isViewVisible).toBe(false);
  BoardController.exitBoard(BoardType.CHEF);
  await stage.seconds(1);
  expect(first.isViewVisible).toBe(true);
});

it.each([
  ['hidden before it was visible', () => first.hideView()],
  ['destroyed', () => stage.seconds(1).then(() => first.destroyView())],
])('continues the flow if the window was %s', async (_, vanish) => {
  page('First', 'endWhenClosed');
  const evening = flow('evening', 'First');
  await vanish();
  await stage.seconds(1);
  // The pipeline runs to its end here, although `endWhenClosed` is set.
  expect(evening.result).toBe(true);
});

it.each([
  ['its prefab cannot be loaded', () => stage.makeUnavailable('test/first_page_view')],
  ['it fails', () => registerPopup('First', { isDue: () => true, run: () => Promise.reject(new Error('broken')) })],
  ['it is not due', () => page('First', 'endWhenClosed', false)],
  ['the player is new', () => PlayerManager.instance?.userData.playerData.finishGuides.clear()],
])('opens the next window if %s', async (_, change) => {
  page('First', 'endWhenClosed');
  // Urgent, because in the case of the new player an ordinary window would be passed over as well,
  // and the test could not tell that the flow had continued.
  registerPopup('Second', {
    view: 'SecondPageViewController',
    flowAction: 'endWhenClosed',
    isUrgent: true,
    isDue: () => true,
  });
  // Must come before `flow`, which reads the registrations while it builds the pipeline.
  change();
  flow('evening', 'First', 'Second');
  await stage.seconds(1);
  expect([first.isViewVisible && first.getView()?.isActive(), second.isViewVisible]).toEqual([false, true]);
});

it('continues without a script that shows nothing and does not end', async () => {
  // The promise never settles, so only a time limit can move the flow on. The two checks place
  // that limit between 20 and 35 seconds.
  registerPopup('First', { isDue: () => true, run: () => new Promise(() => {}) });
  page('Second', 'goOnWhenClosed');
  flow('evening', 'First', 'Second');
  await stage.seconds(20);
  expect(second.isViewVisible).toBe(false);
  await stage.seconds(15);
  expect(second.isViewVisible).toBe(true);
});

it('opens a window with `always` during a tutorial', async () => {
  // Mocked on the prototype, so that it also applies to the manager that the setup has already
  // created. `First` is passed over rather than waited for: `Second` opens within the same second.
  vi.spyOn(GuideManager.prototype, 'isExecuting').mockReturnValue(true);
  page('First', 'goOnWhenClosed');
  registerPopup('Second', {
    view: 'SecondPageViewController',
    flowAction: 'goOnWhenClosed',
    isUrgent: true,
    isDue: () => true,
  });
  flow('evening', 'First', 'Second');
  await stage.seconds(1);
  expect([first.isViewVisible, second.isViewVisible]).toEqual([false, true]);
});

it("hides the loading sign for automatic windows at the start of the game, but not for the player's own ones", async () => {
  const views = stage.entry.getManager(ViewManager) ?? expect.fail();
  const open = () => {
    first.showView();
    // Returns the flag as it is at the moment of opening, so that the test can read it later from
    // the results of the mock.
    return views.showRemoteLoading;
  };
  const opened = vi.fn(open);
  registerPopup('SignInTask', {
    view: 'FirstPageViewController',
    flowAction: 'goOnWhenClosed',
    isDue: () => true,
    open: opened,
  });
  second.showView();
  // The real start of the game is needed here, because `GameStart` is the one flow whose tasks are
  // created as silent.
  ViewAutoPopupFlow.executeGameStartProcess();
  await stage.seconds(1);
  expect([opened.mock.calls.length, views.showRemoteLoading]).toEqual([0, true]);
  second.hideView();
  await stage.seconds(2);
  // The flag was false while the automatic window opened, and is true again afterwards. Before
  // that, the player's own page had left it true.
  expect([opened.mock.results[0]?.value, views.showRemoteLoading]).toEqual([false, true]);
});

it('opens only one invitation within some minutes, but also windows that are no invitations', async () => {
  const speak = (view: 'First' | 'Second', invites: boolean) =>
    registerPopup(view, {
      view: `${view}PageViewController`,
      flowAction: 'goOnWhenClosed',
      isInvitation: () => invites,
      isDue: () => true,
    });
  const opensAfterAnother = async () => {
    flow('start', 'First', 'Second');
    await stage.seconds(1);
    first.hideView();
    await stage.seconds(1);
    // Read before the page is hidden, since the clean-up below would otherwise change the answer.
    const { isViewVisible } = second;
    second.hideView();
    await stage.seconds(500);
    return isViewVisible;
  };
  speak('First', true);
  speak('Second', true);
  // Both are invitations, so `Second` is passed over even though `First` has already closed. In
  // the next round `Second` is no invitation and opens.
  expect(await opensAfterAnother()).toBe(false);
  speak('Second', false);
  expect(await opensAfterAnother()).toBe(true);
});

it('opens the invitation of an event that ends soon first at the start of the game', async () => {
  const invite = (task: string, view: string, days: number) =>
    registerPopup(task, {
      view: `${view}PageViewController`,
      flowAction: 'endWhenClosed',
      isInvitation: () => true,
      getEndTime: () => TickManager.timestamp + days * 86_400,
      isDue: () => true,
    });
  const spoken: boolean[] = [];
  // An earlier test registers this task as due, and personal windows come before those of events,
  // so it would open ahead of both invitations.
  registerPopup('SignInTask', NEVER);
  invite('ChefRuleTask', 'First', 6);
  // A window ends soon if less than 2 days, or 172,800 seconds, remain. With 4 days neither event
  // qualifies, and `ChefRuleTask` comes first in the list. With 1 day, or 86,400 seconds,
  // `SkyOpenViewTask` moves ahead of it.
  for (const days of [4, 1]) {
    // After this time, another event may invite the player again.
    await stage.seconds(1200);
    invite('SkyOpenViewTask', 'Second', days);
    ViewAutoPopupFlow.executeGameStartProcess();
    await stage.seconds(1);
    spoken.push(first.isViewVisible, second.isViewVisible);
    for (const each of [first, second]) each.hideView();
  }
  // Both tasks are also in `onlineInterval`, which the last test runs, so they must not stay due.
  for (const task of ['ChefRuleTask', 'SkyOpenViewTask']) registerPopup(task, NEVER);
  expect(spoken).toEqual([true, false, false, true]);
});

it.each([
  ['the player touches the screen', () => engine.touches.start(FINGER), () => engine.touches.end(FINGER)],
  ['the player is busy', () => isPlayerBusy.attach('test', () => true), () => isPlayerBusy.detach('test')],
])('waits while %s', async (_, begin, end) => {
  page('First', 'goOnWhenClosed');
  begin();
  flow('evening', 'First');
  await stage.seconds(1);
  const before = [first.isViewVisible, canOpenWindowNow()];
  end();
  await stage.seconds(1);
  // The last `false` has another cause than the first: now `First` itself is open.
  expect([before, first.isViewVisible, canOpenWindowNow()]).toEqual([[false, false], true, false]);
});

it.each([
  ['a flow', () => void flow('evening', 'First')],
  [
    'an automatic page',
    () =>
      new AutomaticPage(
        () => true,
        () => first.showView(),
        { canOpenHere: () => true },
      ).openWhenIdle(),
  ],
  ['a function that runs after a move', () => runAfterMove(() => canOpenWindowNow() && first.showView())],
])('%s opens its window only when the player stops tapping', async (_, begin) => {
  page('First', 'goOnWhenClosed');
  stage.tap();
  begin();
  // Ten taps, half a second apart, keep the window away for 5 seconds. It opens within 2.5 seconds
  // after the last one, so the pause that is needed lies between these two values.
  for (let taps = 0; taps < 10; taps++) {
    await stage.seconds(0.5);
    stage.tap();
  }
  expect(first.isViewVisible).toBe(false);
  await stage.seconds(2.5);
  expect(first.isViewVisible).toBe(true);
});

it("continues the flow if the code of a window can't be loaded", async () => {
  registerPopup('First', { view: 'FirstPageViewController', flowAction: 'goOnWhenClosed', isDue: () => true });
  // Without its view, the page has to be loaded again, which calls `vm_load`.
  first.destroyView();
  // Replaced without `vi.spyOn`, because a spy would handle the rejected promise and hide a missing `catch`.
  first.vm_load = () => Promise.reject(new Error('lost'));
  const outcome = flow('evening', 'First');
  await stage.seconds(2);
  expect([first.isViewVisible, outcome.result]).toEqual([false, true]);
});

it('checks again after a download whether the player is busy, has changed the page, or has opened the window', async () => {
  const tabs = { currentTabViewController: { topViewController: 'room', isInTabBarStage: () => false } };
  const managers = stage.entry.getManager.bind(stage.entry);
  // Replaces the tab bar alone. Requests for other managers still reach those of the stage.
  vi.spyOn(Entry, 'getManager').mockImplementation(((key: unknown) =>
    key === 'TabBarManager' ? tabs : managers(key as never)) as never);
  const arrivesWhile = async (happens: () => void, always = false) => {
    registerPopup('First', {
      view: 'FirstPageViewController',
      flowAction: 'goOnWhenClosed',
      isUrgent: always,
      isDue: () => true,
    });
    first.destroyView();
    let arrive = () => {};
    const download = new Promise<void>((resolve) => (arrive = resolve));
    // Two requests can be answered with the same promise, for instance when the player opens the
    // page while the flow is loading it. One call of `arrive` then completes both.
    vi.spyOn(first, 'vm_load').mockReturnValueOnce(download).mockReturnValueOnce(download);
    flow('evening', 'First');
    await stage.seconds(1);
    happens();
    arrive();
    await stage.seconds(1);
    return first.isViewVisible;
  };
  expect(await arrivesWhile(() => engine.touches.start(FINGER))).toBe(false);
  engine.touches.end(FINGER);
  await stage.seconds(1);
  // The flow has waited for the finger to lift instead of giving the window up.
  expect(first.isViewVisible).toBe(true);
  const close = async () => {
    first.hideView();
    await stage.seconds(1);
    return first.isViewVisible;
  };
  await close();
  const goTo = (page: string) => () => (tabs.currentTabViewController.topViewController = page);
  // Moving from `room` to `board` during the download drops an ordinary window. The next case
  // moves back to `room`, and the urgent window opens all the same.
  expect(await arrivesWhile(goTo('board'))).toBe(false);
  expect(await arrivesWhile(goTo('room'), true)).toBe(true);
  await close();
  expect(await arrivesWhile(() => first.showView())).toBe(true);
  // The player opened the page during the download. It stays closed afterwards, so the flow did
  // not open it a second time.
  expect(await close()).toBe(false);
});

describe('if no page is open yet', () => {
  const tabs: { topViewController: unknown; isInTabBarStage: () => boolean } = {
    topViewController: undefined,
    isInTabBarStage: () => false,
  };

  beforeEach(() => {
    // The object is shared by the tests of this group, and the first of them sets a page.
    tabs.topViewController = undefined;
    const managers = stage.entry.getManager.bind(stage.entry);
    vi.spyOn(Entry, 'getManager').mockImplementation(((key: unknown) =>
      key === 'TabBarManager' ? { currentTabViewController: tabs } : managers(key as never)) as never);
  });

  it('opens a window that must be loaded, although the first page has appeared meanwhile', async () => {
    page('First', 'goOnWhenClosed');
    first.destroyView();
    let arrive = () => {};
    const download = new Promise<void>((resolve) => (arrive = resolve));
    vi.spyOn(first, 'vm_load').mockReturnValueOnce(download).mockReturnValueOnce(download);
    flow('evening', 'First');
    await stage.seconds(20);
    // Going from no page to the first one does not count as a change of page, unlike the move from
    // `room` to `board` above.
    tabs.topViewController = 'room';
    await stage.seconds(1);
    arrive();
    await stage.seconds(1);
    expect(first.isViewVisible).toBe(true);
  });

  it('ends the flow after a minute if the page cannot be loaded', async () => {
    // Neither window is due, yet the flow is still running after 30 seconds, so the wait for a
    // page comes before that check. Both are done after 65 seconds, so they do not wait a full
    // minute each.
    for (const name of ['First', 'Second']) registerPopup(name, NEVER);
    const evening = flow('evening', 'First', 'Second');
    await stage.seconds(30);
    expect(evening.result).toBeUndefined();
    await stage.seconds(35);
    expect(evening.result).toBe(true);
  });
});

it('opens a closed invitation again on the next day, not on the same day', async () => {
  registerPopup('First', {
    view: 'FirstPageViewController',
    flowAction: 'endWhenOpened',
    isInvitation: () => true,
    isDue: () => true,
  });
  const comes = async () => {
    flow('evening', 'First');
    await stage.seconds(1);
    const { isViewVisible } = first;
    first.hideView();
    await stage.seconds(1);
    return isViewVisible;
  };
  const seen: boolean[] = [];
  for (const later of [0, 1000, 86_400]) {
    // After this time, another event may invite the player again.
    await stage.seconds(1200);
    // The mocked clock stands still between rounds, and each round adds to the value of the one
    // before: 0, 1000 and 87,400 seconds after the first reading. The 1200 seconds above pass on
    // the stage, not on this clock.
    vi.spyOn(TickManager, 'timestamp', 'get').mockReturnValue(TickManager.timestamp + later);
    seen.push(await comes());
  }
  expect(seen).toEqual([true, false, true]);
});

it('opens no window during the first minute on a board', async () => {
  const opened = vi.fn(() => false);
  registerPopup('LimitGiftViewTask', {
    view: 'FirstPageViewController',
    flowAction: 'goOnWhenClosed',
    isDue: () => true,
    open: opened,
  });
  // `warmUp` keeps its timer in a static field and returns early if there is one, so another test
  // that calls it in this module would get no timer on its own stage.
  ViewAutoPopupFlow.warmUp();
  await stage.seconds(20);
  // The board opens at 20 seconds, and the flow is checked at 30, 60 and 90. The first two checks
  // come 10 and 40 seconds after the opening, within the 60 quiet seconds. The third comes after
  // 70 seconds and starts the flow.
  BoardController.enterBoard(BoardType.MAIN);
  await stage.seconds(50);
  expect(opened).not.toHaveBeenCalled();
  await stage.seconds(30);
  expect(opened).toHaveBeenCalledOnce();
});
