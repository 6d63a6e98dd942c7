/*
 * Tests presents and invitations that depend on the platform: the side bar reward on Douyin, the
 * coupon link, the QR code on WeChat and the player group on TapTap. Each test gets a new stage
 * and filled save tables, then replaces the platform's calls with small fake objects. The
 * platform, the last launch, the opened links and the channel settings are shared by the whole
 * module, so the tests set the values they need before they ask a controller.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { newDay } from '#activity/day/newDay';
import { PropsModel } from '#config/generated/models';
import { PlayerManager } from '#data/PlayerManager';
import { fillSaveTables, fillTable } from '#data/testing/testTables';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { TipsManager } from '#framework/views/TipsManager';
import '#framework/views/ViewAnimators';
import { Stage } from '#hosts/headless/Stage';
import { DYPlatform } from '#hosts/mini/douyin/DYPlatform';
import type { MiniGame } from '#hosts/mini/MiniGame';
import { WXPlatform } from '#hosts/mini/wechat/WXPlatform';
import { channelSettings } from '#platform/channelSettings';
import { type NativeApp, native } from '#platform/nativeApp';
import { openedLinks } from '#platform/openedLinks';
import { PlatformManager } from '#platform/PlatformManager';
import './coupons/NewYearGiftView';
import { NewYearGiftViewController } from './coupons/NewYearGiftViewController';
import { lastLaunch } from './douyin/entries';
import { SidebarRewardViewController } from './douyin/SidebarRewardViewController';
import { TapEnterGroupDailyShowViewController } from './taptap/TapEnterGroupDailyShowViewController';
import { TapEnterGroupViewController } from './taptap/TapEnterGroupViewController';
import './taptap/register';
import { WxShareViewController } from './wechat/WxShareViewController';

let stage: Stage;
/**
 * Functions instead of constants, because `beforeEach` creates a new save for each test.
 */
const player = () => PlayerManager.instance?.userData.playerData ?? expect.fail('No save');
const diamonds = () => PlayerManager.instance?.userResData.getResourceByType(ResourceType.Diamond) ?? 0;

beforeEach(() => {
  stage = new Stage();
  fillSaveTables();
  // The bundle that `platformRewards` uses for the side bar on Douyin. It holds the 10 diamonds
  // that the first test expects.
  fillTable(PropsModel, [{ id: '230213', itemtype1: 1, item1: '2', itemnum1: 10 }]);
  stage.entry.addManager(PlayerManager);
});

function sidebar(runtime: MiniGame, from: Partial<typeof lastLaunch> = {}): SidebarRewardViewController {
  // `lastLaunch` outlives a test, so both fields are emptied before `from` is applied. Otherwise a
  // launch from the side bar could leak into the next case.
  Object.assign(lastLaunch, { launchFrom: '', location: '' }, from);
  PlatformManager.instance.platform = new DYPlatform(runtime);
  const controller = stage.controller(SidebarRewardViewController);
  // No window is open here. The replacement runs the callback at once, so whatever should follow
  // the closing happens before `clickReceiveReward` returns.
  controller.hideView = (hidden) => hidden?.();
  return controller;
}

const hasSidebar: MiniGame = { checkScene: ({ success }) => success?.({ isExist: true }) };

test('rewards players from the side bar once', async () => {
  const controller = sidebar(hasSidebar, { launchFrom: 'homepage', location: 'sidebar_card' });
  // The platform learns about the side bar through a callback, so the test waits until the answer
  // has been taken over.
  await vi.waitFor(() => expect(PlatformManager.instance.platform?.enableSidebar()).toBe(true));
  const before = diamonds();
  // The second tap must add nothing: the difference stays 10 instead of 20. The claim also ends
  // the offer, although the app still has a side bar.
  for (let i = 0; i < 2; i++) controller.clickReceiveReward();
  expect([diamonds() - before, controller.sidebarIsExist()]).toEqual([10, false]);
});

// Both fields must match. With one of them, or none, a tap leads the player to the side bar and
// the save records no claim.
test.each([{ launchFrom: 'homepage' }, { location: 'sidebar_card' }, {}])(
  'does not accept %o as the side bar',
  (from) => {
    const navigateToScene = vi.fn();
    sidebar({ ...hasSidebar, navigateToScene }, from).clickReceiveReward();
    expect([navigateToScene.mock.calls[0]?.[0].scene, player().getSidebarReward]).toEqual(['sidebar', false]);
  },
);

// Covers an app that lacks the call and one that has it but reports a failure.
test.each<MiniGame>([{}, { checkScene: ({ fail }) => fail?.({}) }])(
  'offers nothing if the app has no side bar',
  async (runtime) => {
    const controller = sidebar(runtime);
    // Lets a pending answer arrive first, so that the check does not pass merely because it came
    // too early.
    await Promise.resolve();
    expect(controller.sidebarIsExist()).toBe(false);
  },
);

test('opens the coupon reward once for each link, after a failed download too, and only if it was not claimed', async () => {
  openedLinks.add({ act: 'coupons' });
  const coupons = stage.controller(NewYearGiftViewController);
  // If the game ended while the window is open, the next start would need the link again.
  const opened = vi.fn(() => expect(openedLinks.query.act).toBe('coupons'));
  const toast = vi.fn();
  coupons.viewDidAppear = opened;
  vi.spyOn(TipsManager, 'instance', 'get').mockReturnValue({ show: toast } as never);
  // One visit: looks for a reward, leaves a second for loading and showing the window, then closes
  // it and leaves time for that too.
  const check = async () => {
    coupons.checkGetReward();
    await stage.seconds(1);
    coupons.hideView();
    await stage.seconds(1);
  };
  // The first visit fails because the window can't be loaded. It must not use up the link, so the
  // next visit after `restore` still opens the window.
  const restore = stage.makeUnavailable('remote/-qqPopUp/newYearGift/new_year_gift_view');
  await check();
  expect(opened).not.toHaveBeenCalled();
  restore();
  // Two visits but one opening, since the first of them uses up the link.
  for (let i = 0; i < 2; i++) await check();
  expect(opened).toHaveBeenCalledTimes(1);
  player().newYearGift = true;
  openedLinks.add({ act: 'coupons' });
  await check();
  // A new link after the claim shows a message instead of the window, so the number of openings
  // stays 1. The single entry also proves that the earlier visits, including the failed one,
  // showed no message.
  expect([opened.mock.calls.length, toast.mock.calls]).toEqual([1, [['qq_tips_1']]]);
});

// The last case matters most: the platform calls `success` for a finished request even if its
// status is 404, so the status must be checked as well.
test.each<[string, MiniGame]>([
  ['no such call', {}],
  ['no connection', { downloadFile: ({ fail }) => fail?.({ errMsg: 'offline' }) }],
  ['no such file', { downloadFile: ({ success }) => success?.({ statusCode: 404 }) }],
])("rejects if a QR code can't be loaded: %s", async (_what, runtime) => {
  const platform = new WXPlatform({ env: { USER_DATA_PATH: 'wxfile://usr' }, ...runtime });
  PlatformManager.instance.platform = platform;
  const file = platform.qrCodePicture('vip');
  expect(file.path).toBe('wxfile://usr/vipQR.jpg');
  await expect(stage.controller(WxShareViewController).cacheRemoteImage(file)).rejects.toThrow();
});

// The expected pair is the daily window, then the button. Level 3 is too low and 4 is enough, but
// a store with a group and an address are needed too.
test.each([
  [3, true, 'https://group.example', [false, false]],
  [4, true, 'https://group.example', [true, true]],
  [4, true, '', [false, false]],
  [4, false, 'https://group.example', [false, false]],
])(
  'invites to the player group at level %i, if the store has one (%s), with the address "%s": %j',
  (level, hasPlayerGroup, url, invites) => {
    native.app = { store: { hasPlayerGroup } } as NativeApp;
    channelSettings.playerGroupUrl = url;
    player().level = level;
    const daily = stage.controller(TapEnterGroupDailyShowViewController);
    const group = stage.controller(TapEnterGroupViewController);
    const now = () => [daily.canShowView(), group.buttonCanShow()];
    expect(now()).toEqual(invites);
    daily.viewDidAppear();
    // Showing the window uses up the daily invitation but leaves the button alone: at level 4 with
    // a group, [true, true] becomes [false, true]. The new day then brings back the first value.
    expect(now()).toEqual([false, invites[1]]);
    newDay.emit();
    expect(now()).toEqual(invites);
  },
);
