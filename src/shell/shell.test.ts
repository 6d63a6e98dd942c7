/*
 * Tests the windows of the shell on a headless stage: the prompt, the settings, the main view with
 * its drawer, and the view that watches touches. Each test starts with a new stage that has the
 * prefabs and the managers for sound and the player, and adds the controllers it needs with `add`.
 * Clicks go straight to a node, while tests of touches send them through the stage or the engine.
 * Waiting with `stage.seconds` lets loading, animations and timers go on before the results are
 * checked.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { isPlayerBusy } from '#board/boardMoments';
import { TabStage } from '#common/tabs/TabStage';
import mainView from '#content/prefabs/gameassets/-views/main/main_view';
import touchView from '#content/prefabs/gameassets/-views/screen/screen_touch_view';
import commonView from '#content/prefabs/gameassets/common-5/common_view';
import settingView from '#content/prefabs/remote/-views/setting/setting_view';
import { PlayerManager } from '#data/PlayerManager';
import { fillSaveTables } from '#data/testing/testTables';
import { SpriteFrame } from '#engine/assets/assets';
import { Label } from '#engine/components/Label';
import { Opacity } from '#engine/components/Opacity';
import { RichText } from '#engine/components/RichText';
import { ScrollEvent } from '#engine/components/ScrollView';
import { engine } from '#engine/Engine';
import { BaseManager } from '#framework/classes/BaseManager';
import { type NewClass, registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { PrefUtils } from '#framework/host/PrefUtils';
import { AudioManager } from '#framework/sound/AudioManager';
import { delayPromise } from '#framework/utils/GameUtils';
import type { BaseViewController } from '#framework/views/BaseViewController';
import { blockInput } from '#framework/views/blockInput';
import '#framework/views/ViewAnimators';
import { ViewManager } from '#framework/views/ViewManager';
import { loadTexts } from '#hosts/headless/contentFiles';
import { blankFrame, Stage } from '#hosts/headless/Stage';
import { PlatformManager } from '#platform/PlatformManager';
import '#rooms/build/BuildButton';
import './drawer/DrawerView';
import './main/MainView';
import { MainViewController } from './main/MainViewController';
import './prompt/CommonView';
import { CommonViewController } from './prompt/CommonViewController';
import { deleteAccount } from './settings/account';
import { SetSwitch } from './settings/SetSwitch';
import './settings/SettingView';
import { SettingViewController } from './settings/SettingViewController';
import './touch/ScreenTouchView';
import { ScreenTouchViewController } from './touch/ScreenTouchViewController';

let stage: Stage;

beforeEach(() => {
  stage = new Stage();
  fillSaveTables();
  PlatformManager.instance.setup();
  stage.prefab('gameassets/common-5/common_view', commonView);
  stage.prefab('gameassets/-views/main/main_view', mainView);
  stage.prefab('gameassets/-views/screen/screen_touch_view', touchView);
  stage.prefab('remote/-views/setting/setting_view', settingView);
  stage.entry.addManager(AudioManager);
  stage.entry.addManager(PlayerManager);
});

/**
 * Adds a controller and connects it with the view manager of this stage, so that a test can show
 * its view right away.
 */
function add<C extends BaseViewController>(type: NewClass<C>): C {
  const controller = stage.entry.addController(type);
  const views = stage.entry.getManager(ViewManager);
  if (views) controller.gm_init(views);
  return controller;
}

/**
 * Emits the click on the node itself, past the touch system, so masks do not stop it. A missing
 * node is ignored without an error, so a test has to check what the tap has done.
 */
const tap = async (view: BaseViewController, name: string): Promise<void> => {
  view.getView()?.getNodeWithName(name)?.emit('click');
  await stage.seconds(1);
};

test('calls one callback of a prompt, and `closeCall` of a prompt that is replaced', async () => {
  const prompt = add(CommonViewController);
  const heard: string[] = [];
  // Returns a callback, so `what` is recorded only when the prompt calls it.
  const hear = (what: string) => () => heard.push(what);
  prompt.showTip('first', hear('green'), hear('closed'));
  await stage.seconds(1);
  // Replaces the first prompt while it is open and unanswered, which has to count as closing it.
  prompt.showView({
    tip: '<b>a name</b>',
    isShowRedBtn: true,
    redBtnCall: () => {
      hear('red')();
      // Opens another prompt from within an answer. The window must then stay open for it instead
      // of closing with the old one.
      prompt.showTip('next', hear('next'));
    },
  });
  await stage.seconds(1);
  // The tip contains markup that has to appear as plain text. A word joiner (U+2060) after each
  // "<" keeps the tags from being read as such.
  expect([heard, prompt.getView()?.getComponentWithName('text', RichText)?.text]).toEqual([
    ['closed'],
    '<\u2060b>a name<\u2060/b>',
  ]);
  await tap(prompt, 'red_btn');
  expect(prompt.getView()?.isActive()).toBe(true);
  await tap(prompt, 'ok_btn');
  // Neither 'green' nor a second 'closed' may appear: a replaced prompt calls only `closeCall`,
  // and an answered one only the callback of its button.
  expect([heard, prompt.getView()?.isActive()]).toEqual([['closed', 'red', 'next'], false]);
});

test.each([
  ['it is loading', false],
  ['an earlier one is closing', true],
])('calls `closeCall` of a prompt that is replaced while %s', async (_when, isClosing) => {
  const prompt = add(CommonViewController);
  const heard: string[] = [];
  // In one case, both questions come while an earlier prompt is closing. In the other, the view
  // has not been loaded yet.
  if (isClosing) {
    prompt.showTip('earlier');
    await stage.seconds(1);
    prompt.hideView();
  }
  const ask = (what: string) =>
    prompt.showTip(
      what,
      () => heard.push(`${what} yes`),
      () => heard.push(`${what} closed`),
    );
  ask('first');
  // Follows without a pause, so the first question is replaced before the player could see it.
  ask('second');
  await stage.seconds(1);
  await tap(prompt, 'ok_btn');
  expect(heard).toEqual(['first closed', 'second yes']);
});

test('ignores a tap on the other button while the prompt is closing', async () => {
  const prompt = add(CommonViewController);
  const heard: string[] = [];
  const answers = { greenBtnCall: () => heard.push('green'), redBtnCall: () => heard.push('red') };
  prompt.showView({ tip: '?', isShowRedBtn: true, ...answers });
  await stage.seconds(1);
  const press = (name: string) => prompt.getView()?.getNodeWithName(name)?.emit('click');
  press('ok_btn');
  // Two frames are too short for the prompt to close, so the other button can still be pressed.
  await stage.frames(2);
  press('red_btn');
  await stage.seconds(1);
  expect(heard).toEqual(['green']);
});

// The heights follow from the distances in `OPTIONAL_ROWS`. Without the contact address and the
// legal pages, 850 - 68 - 102 = 680 remain, and without the last row another 88 less, which is
// 592.
test.each([
  ['all rows', true, true, 850],
  ['no legal pages and no contact address', true, false, 680],
  ['none of the optional rows', false, false, 592],
])('leaves no gaps in the settings on a platform with %s', async (_what, hasLogout, hasPages, height) => {
  // Has to happen before the window opens, because `onInit` reads these values of the platform.
  Object.assign(PlatformManager.instance.platform ?? {}, {
    hasLogout,
    emailAdress: () => (hasPages ? 'hello@example.com' : ''),
    // Even an empty object shows the row of legal pages, as only its presence counts.
    customPrivacyConfig: () => (hasPages ? {} : null),
  });
  const settings = add(SettingViewController);
  settings.showView();
  await stage.seconds(1);
  const find = (name: string) => settings.getView()?.boundNode.find(name);
  const [logoutRow, version] = [find('more')?.y ?? 0, find('version')?.y ?? 0];
  // The second number is the distance of the version text from the lower edge of the panel, which
  // has to stay 82 at any height. The third shows that the last row keeps its 88 above the text,
  // or takes up no space if it is hidden.
  expect([find('panel')?.height, version + height / 2, logoutRow - version]).toEqual([height, 82, hasLogout ? 88 : 0]);
});

test("shows and saves the state of the settings' switches", async () => {
  const settings = add(SettingViewController);
  settings.showView();
  await stage.seconds(1);
  const names = ['music_switch', 'audio_switch', 'vibrate_switch', 'quickUpgrade_switch'] as const;
  // Reads the nodes that the player sees and not the stored settings, which are checked separately
  // at the end.
  const shown = () =>
    names.map((name) => settings.getView()?.getComponentWithName(name, SetSwitch)?.open_show?.active ?? false);
  expect(shown()).toEqual([true, true, false, true]);
  for (const name of names) await tap(settings, name);
  // Without the cache, the settings have to be read from storage again, which proves that the taps
  // were saved.
  PrefUtils.prefCache.clear();
  const audio = stage.entry.getManager(AudioManager);
  expect([shown(), audio?.isMusicOn, audio?.isAudioOn]).toEqual([[false, false, true, false], false, false]);
  // The build buttons are off now, so the preference with the opposite meaning is true.
  expect([PlatformManager.vibrateIsEnabled, settings.isCloseQuickUpgrade]).toEqual([true, true]);
});

test('keeps the data on the device and tells the player if the server cannot delete the account', async () => {
  // The message is checked by its words, so the texts have to be loaded first.
  await loadTexts();
  const prompt = add(CommonViewController);
  PrefUtils.setString('kept', 'yes');
  // This server accepts no save. Deleting the account has to stop then, before it clears the
  // preferences.
  PlayerManager.server = {
    uploadSave: async () => ({ succeeded: false }),
    fetchSave: async () => undefined,
    fetchConfig: async () => undefined,
    setAccount: () => {},
  };
  await deleteAccount();
  await stage.seconds(1);
  // 'kept' would be gone if the preferences had been cleared.
  expect([PrefUtils.getString('kept'), prompt.getView()?.getComponentWithName('text', RichText)?.text]).toEqual([
    'yes',
    expect.stringContaining('没有注销'),
  ]);
});

test('closes the drawer after a touch beside it, and reports taps and double taps', async () => {
  const main = add(MainViewController);
  const touches = add(ScreenTouchViewController);
  main.showView();
  touches.showView();
  await stage.seconds(1);
  main.openDrawer();
  await stage.seconds(1);
  const heard: string[] = [];
  const events = stage.entry.getManager(EventManager);
  events?.addListener(EventName.DRAWER_VIEW_CLOSE, () => heard.push('closed'));
  events?.addListener(EventName.DOUBLE_CLICK, () => heard.push('double'));
  const handle = touches.registerClickEvent(() => heard.push('tap'));
  // Moves the clock forward by `later` before the touch, which sets the least time since the one
  // before.
  const touch = async (x: number, y: number, later: number) => {
    stage.host.clock.forward(later);
    const finger = { id: 1, location: { x, y }, screen: { x, y } };
    engine.touches.start(finger);
    engine.touches.end(finger);
    await stage.frames(2);
  };
  await touch(600, 1100, 0);
  await stage.seconds(1);
  // This touch is not beside the drawer, so it is reported but closes nothing.
  expect(heard).toEqual(['tap']);
  await touch(60, 700, 500);
  await touch(60, 700, 499);
  await stage.seconds(1);
  // The touch after 500 is a single tap, and the one after 499 makes it a double tap. 'double'
  // comes before the 'tap' of the same touch, and 'closed' comes once although two touches were
  // beside the drawer.
  expect(heard).toEqual(['tap', 'tap', 'double', 'tap', 'closed']);
  touches.unRegisterClickEvent(handle ?? 0);
  await touch(60, 700, 999);
  // Nothing is added: the handler is gone, 999 is too long for a double tap, and the drawer is
  // closed already.
  expect(heard).toHaveLength(5);
});

test('leaves the drawer open if a mask blocks the touch beside it', async () => {
  const main = add(MainViewController);
  add(ScreenTouchViewController).showView();
  main.showView();
  await stage.seconds(1);
  main.openDrawer();
  await stage.seconds(1);
  const isOpen = () => main.getView()?.getNodeWithName('drawer')?.active;
  const tapBeside = async () => {
    // Touches a point of the screen instead of emitting an event on a node, so that a mask can
    // catch it.
    stage.tap({ x: 60, y: 700 });
    await stage.seconds(0.5);
    return isOpen();
  };
  // Blocks the input for one second. The tap and its check take only half a second, so they fall
  // within this time.
  void blockInput(() => delayPromise(1));
  expect(await tapBeside()).toBe(true);
  await stage.seconds(2);
  // The same tap closes the drawer once the block has ended, so it was the mask that kept it open
  // before.
  expect(await tapBeside()).toBe(false);
});

test('does not count as busy if the drawer is open behind another page', async () => {
  const main = add(MainViewController);
  main.showView();
  await stage.seconds(1);
  main.openDrawer();
  await stage.seconds(1);
  expect(isPlayerBusy.ask()).toBe(true);
  // Hides the whole page without closing the drawer first. An open drawer that nobody sees must
  // not keep the player busy.
  main.hideView();
  await stage.seconds(1);
  expect(isPlayerBusy.ask()).toBe(false);
});

test('offers the game club only while its entry in the drawer is visible', async () => {
  const { platform } = PlatformManager.instance;
  if (!platform) expect.fail('No platform');
  vi.spyOn(platform, 'createGameClubBtn').mockReturnValue(true);
  // Only counts the calls, since a spy without an implementation of its own still runs the real
  // method.
  const enable = vi.spyOn(platform, 'enableGameClubBtn');
  const main = add(MainViewController);
  main.showView();
  await stage.seconds(1);
  main.openDrawer();
  await stage.seconds(1);
  const list = main.getView()?.getNodeWithName('btn_ScrollView');
  const view = list?.find('view');
  if (!list || !view) expect.fail('No list');
  const { height } = view;
  // Gives the visible part of the list a share of its height and reports the end of a scroll
  // movement. The spy is cleared first, so the result counts only the calls for this share.
  const offered = (share: number) => {
    enable.mockClear();
    view.height = height * share;
    list.emit(ScrollEvent.Ended);
    return enable.mock.calls.length;
  };
  // At full height, the entry is visible and offered once. A tenth of the height is too little to
  // show it.
  expect([offered(1), offered(0.1)]).toEqual([1, 0]);
});

test('shows only available buttons again after building', async () => {
  const main = add(MainViewController);
  main.showView();
  main.hideUI(true);
  await stage.seconds(1);
  main.showUI(true);
  await stage.seconds(1);
  const shows = (name: string) => main.getView()?.getNodeWithName(name)?.activeInHierarchy;
  // Showing the buttons again must not switch on all of them, as two are not available to this
  // player.
  expect(['build_btn', 'tour_btn', 'record_btn'].map(shows)).toEqual([true, false, false]);
});

test('updates the stars on the build button when the server has changed them', async () => {
  const main = add(MainViewController);
  main.showView();
  await stage.seconds(1);
  const { userData } = PlayerManager.instance ?? expect.fail();
  userData.resData.setResourceByType(ResourceType.Star, 7);
  PlayerManager.dispathUserDataUpdate();
  // There is no wait before this check, so the label has to change while the update is being sent.
  expect(main.getView()?.getNodeWithName('build_btn')?.find('note_label')?.getComponent(Label)?.text).toBe('7');
});

test('shows the build button again after a hint that has ended at once', async () => {
  const main = add(MainViewController);
  main.showView();
  await stage.seconds(1);
  const opacity = () => main.getView()?.getNodeWithName('build_btn')?.getComponent(Opacity)?.opacity;
  // Starts a hint of the room during which the build button is invisible.
  const beginHint = () => EventManager.instance?.dispatchEvent(EventName.GUIDE_STEP, { step: '210036' });
  beginHint();
  await stage.seconds(1);
  expect(opacity()).toBe(0);
  const endHint = () => EventManager.instance?.dispatchEvent(EventName.GUIDE_END, { force: false });
  endHint();
  await stage.seconds(1);
  // The hint ends before any time has passed. Hiding the button must not win over showing it
  // again, so the opacity has to end at 255.
  beginHint();
  endHint();
  await stage.seconds(1);
  expect(opacity()).toBe(255);
});

test('shows the button of the map when its picture is loaded, or after a timeout', async () => {
  const main = add(MainViewController);
  main.showView();
  await stage.seconds(1);
  const view = main.getView() ?? expect.fail();
  const { shape } = blankFrame('map');
  // In the second round the picture never arrives, so only the timeout can show the button.
  for (const [arrives, opacity] of [
    [true, 255],
    [false, 0],
  ] as const) {
    let here = () => {};
    const page = {
      width: 1,
      height: 1,
      image: undefined,
      // Keeps the callback instead of loading anything, so the test decides with `here` when the
      // picture arrives.
      fetch: async (then = () => {}) => {
        here = then;
      },
    };
    vi.spyOn(view, 'getSpriteFrameWithName').mockReturnValue(new SpriteFrame('map', page, shape));
    const button = view.getNodeWithName('tour_btn') ?? expect.fail();
    const shown = () => button.getComponent(Opacity)?.opacity;
    const fetched = vi.spyOn(page, 'fetch');
    button.active = false;
    view.setIconInChapterActivity();
    expect(fetched, 'a newcomer has no map yet').not.toHaveBeenCalled();
    button.active = true;
    view.setIconInChapterActivity();
    expect(shown()).toBe(0);
    if (arrives) here();
    await stage.seconds(1);
    expect(shown()).toBe(opacity);
    await stage.seconds(5);
    // Six seconds have passed in total. The timeout has shown the button by now, even without its
    // picture.
    expect(shown()).toBe(255);
  }
});

/**
 * Takes the place of the guide manager under its registered name. By default it has no hint to
 * offer, and tests replace single members on the instance that they add.
 */
@registerClass('GuideManager')
class Guides extends BaseManager {
  isGuideLevelSatisfied = (): boolean => false;
  isCheckerSatisfied = () => false;
  finishGuideById = (_id: string): unknown => undefined;
}

test.each([
  ['an automatic window', () => add(CommonViewController).showTip('hello')],
  ['another page', () => EventManager.instance?.dispatchEvent(EventName.TAB_BAR_VIEW_FOCUS_CHANGED, 'BoardView')],
])('ends the hints of the room when the player sees %s', async (_what, comes) => {
  const ended: string[] = [];
  stage.entry.addManager(Guides).finishGuideById = (id) => ended.push(id);
  add(ScreenTouchViewController).showView();
  await stage.seconds(1);
  // Opening the touch view alone must not end a hint, so the IDs below can only come from what the
  // player sees next.
  expect(ended).toEqual([]);
  comes();
  await stage.seconds(1);
  expect(ended).toEqual(['210036', '210037']);
});

test('shows hints to idle players in the room, unless they are busy', async () => {
  stage.entry.addManager(Guides).isGuideLevelSatisfied = () => true;
  const tabs = { currentTabViewController: { currentTabBarStage: TabStage.Room } };
  const managers = Entry.getManager.bind(Entry);
  // Replaces only the tab manager and passes other keys on. The real function was bound before,
  // because the spy takes its place on `Entry`.
  vi.spyOn(Entry, 'getManager').mockImplementation(((key: unknown) =>
    key === 'TabBarManager' ? tabs : managers(key as never)) as never);
  const offered: string[] = [];
  // `push` returns the new length, so the comparison is true and each offer counts as accepted.
  vi.spyOn(Entry, 'getStatic').mockReturnValue({ offer: (name: string) => offered.push(name) > 0 } as never);
  const touches = add(ScreenTouchViewController);
  touches.showView();
  isPlayerBusy.attach('test', () => true);
  // Four seconds would be enough for a hint, as the second half of the test shows, but the player
  // counts as busy.
  await stage.seconds(4);
  isPlayerBusy.detach('test');
  expect(offered).toEqual([]);
  // The player is no longer busy, so the same time after entering the room has to bring exactly
  // one offer.
  touches.onRoomViewFocus();
  await stage.seconds(4);
  expect(offered).toEqual(['checkMainBuildRoomGuide']);
});
