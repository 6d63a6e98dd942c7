/*
 * Runs the offer for new players against a fake WeChat page, through the controller, its button
 * and its automatic popup. `open` rebuilds `game` and `offer`, while `answer` decides how the page
 * responds. Purchases are judged by the tracked events and the diamonds in the save.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { entranceOf } from '#activity/entrances/Entrance';
import { popupByName } from '#activity/popups/Popup';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { ClientButtonType } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { eventTracked } from '#framework/hooks/trackEvent';
import type { WechatPage } from '#hosts/web/wechat/PluginWXRActivityAgent';
import '#hosts/web/wechat/PluginWXRActivityAgent';
import type { ActivityResult } from '#platform/plugin/PluginAgent';
import { PluginInfo } from '#platform/plugin/PluginInfo';
import { SDKManager } from '#platform/SDKManager';
import { OfferStage } from '../testing/OfferStage';
import { feature } from './feature';
import { PluginActivityController } from './PluginActivityController';
import './register';

/** Response of WeChat when its offer is opened. undefined if it never answers. */
let answer: readonly [ok: boolean, result?: ActivityResult] | undefined;
let game: OfferStage;
let offer: PluginActivityController;
let events: string[];

const wechat: WechatPage = {
  hasPopupActivity: () => true,
  WxRActivityOnInit: vi.fn(),
  // Calls back synchronously, so a test can check the outcome right after `showView`.
  ShowWxRActivity: (_options, hear) => answer && hear(...answer),
};

/**
 * Starts a new game at the given level. The fake page is installed first, so that the plugin setup
 * and the controller run with it in place. The default level 5 lies inside the offered range.
 */
function open(level = 5, page: WechatPage | null = wechat): void {
  vi.stubGlobal('wx', page);
  game = new OfferStage(level);
  SDKManager.Plugin.setup([PluginInfo.createMiniWechatAdInfo()]);
  offer = game.stage.controller(PluginActivityController);
  offer.onGameStart();
}

beforeEach(() => {
  events = [];
  // Joins name and error code: "ConfigError" with -10000 is recorded as "ConfigError-10000".
  eventTracked.attach('test', (name, { error_code = '' }) => void events.push(`${name}${error_code}`));
  vi.spyOn(FunctionsUtils, 'showFullScreenRewardViewWithPbData').mockImplementation(() => {});
});
afterEach(() => vi.unstubAllGlobals());

const isOnButton = () => entranceOf(ClientButtonType.WxRActivityPlugin)?.canShow();
/**
 * Needs the import of `register` above, which adds the popup before this line runs.
 */
const popup = popupByName('PluginActivityAutoTask') ?? expect.fail();
const diamonds = () => game.save.resData.getResourceByType(ResourceType.Diamond);

test.each([
  ['a plain page', null],
  ['an old WeChat', {}],
  ['a WeChat without an offer', { hasPopupActivity: () => false }],
])('shows nothing on %s, and does not load the code', (_what, page) => {
  open(5, page);
  expect([feature.concerns(game.save), offer.canShwo(), isOnButton()]).toEqual([false, false, false]);
});

test('is offered only to new players, and opens automatically once after some minutes', async () => {
  answer = [false, { errCode: -1 }];
  // Levels 2 and 14 are the ends of the range, and 1 and 15 lie just outside, so a shift by one at
  // either end fails.
  const offered = [1, 2, 14, 15].filter((level) => {
    open(level);
    return offer.canShwo();
  });
  expect(offered).toEqual([2, 14]);
  open();
  game.goTo(569);
  expect([popup.isDue(), isOnButton()]).toEqual([false, false]);
  game.goTo(570);
  expect(popup.isDue()).toBe(true);
  // The refusal in `answer` lets `run` finish. Afterwards the popup is not due again, but the
  // button is there, since nothing was bought.
  expect(await ('run' in popup && popup.run())).toBe(true);
  expect([popup.isDue(), isOnButton()]).toEqual([false, true]);
});

test('delays the other automatic windows by one minute if WeChat never answers', async () => {
  answer = undefined;
  open();
  const ended = vi.fn();
  // Not awaited, because the promise settles only while the frames below advance.
  void offer.popUp().then(ended);
  // At 60 frames per second this is second 59, just before the minute is over. The next two
  // seconds lead to 61.
  await game.stage.frames(60 * 59);
  expect(ended).not.toHaveBeenCalled();
  await game.stage.frames(60 * 2);
  expect(ended).toHaveBeenCalled();
});

test.each<[string, ActivityResult, readonly string[], boolean]>([
  ['a known price', { payInfo: '1310002', outTradeNo: 'a' }, ['trigger_gift_model', 'MoneyBuy'], false],
  ['an unknown price of the pack', { payInfo: '1310999' }, ['trigger_gift_model', 'MoneyBuy'], false],
  ['no price', {}, ['trigger_gift_model', 'ConfigError-10000'], true],
  ['a foreign pack', { payInfo: '99' }, ['trigger_gift_model', 'ConfigError-10001'], true],
])(
  'reports a purchase for %s, and ends the offer only if the pack was granted',
  (_what, result, reports, isOnOffer) => {
    answer = [true, result];
    open();
    offer.showView();
    expect([events, offer.hasNumber(), isOnButton()]).toEqual([reports, isOnOffer, isOnOffer]);
  },
);

test('grants a purchase once if WeChat reports it twice, even after a restart', () => {
  answer = [true, { payInfo: '1310001', outTradeNo: 'a' }];
  open();
  const before = diamonds();
  offer.showView();
  const held = diamonds();
  expect(held).toBeGreaterThan(before);
  offer.showView();
  // A new controller has no fields from the first purchase, so the repeat must be recognised by
  // something that outlives the instance.
  new PluginActivityController().showView();
  expect([diamonds(), events.filter((name) => name === 'MoneyBuy')]).toEqual([held, ['MoneyBuy']]);
});
