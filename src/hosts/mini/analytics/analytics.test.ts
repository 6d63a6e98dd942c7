/*
 * Follows a player's id and events from `AnalyticsSDKManager` to fakes of the two analytics
 * libraries. The imports without names are needed for what they do when loaded: `./mainAnalytics`,
 * for example, installs the service that calls ThinkingData. `open` then sets up a manager with
 * the same keys for both services.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { connectPorts, resetPorts } from '#framework/host/ports';
import { AnalyticsSDKInfo } from '#platform/analytics/AnalyticsSDKInfo';
import { AnalyticsSDKManager } from '#platform/analytics/AnalyticsSDKManager';
import { SDKManager } from '#platform/SDKManager';
import '../wechat/AnalyticsGravitySDKAgent';
import '#platform/analytics/AnalyticsTASDKAgent';
import './mainAnalytics';
import { analyticsServices, type Gravity, type ThinkingData } from './services';

const thinkingData = {
  init: vi.fn(),
  login: vi.fn(),
  setSuperProperties: vi.fn(),
  userSetOnce: vi.fn(),
  userSet: vi.fn(),
  track: vi.fn(),
} satisfies ThinkingData;

/**
 * `queryUser` returns neither `click_company` nor `promotion_id`, so the first test expects the
 * substitutes `nature` and an empty text.
 */
const gravity = {
  init: vi.fn(),
  register: vi.fn(async () => {}),
  registerEvent: vi.fn(),
  loginEvent: vi.fn(),
  queryUser: vi.fn(async () => ({ data: { user_list: [{ aid: 'ad', bytedance_v2: { project_id: 'p' } }] } })),
  setSuperProperties: vi.fn(),
  payEvent: vi.fn(),
  track: vi.fn(),
} satisfies Gravity;

function open(keys: { appId?: string; appKey?: string; serverUrl?: string }): AnalyticsSDKManager {
  const analytics = new AnalyticsSDKManager();
  // Code that reaches the manager through `SDKManager` has to find this one.
  Object.assign(SDKManager, { Analytics: analytics });
  analytics.setup([AnalyticsSDKInfo.createGravityInfo(keys), AnalyticsSDKInfo.createTAInfo(keys)]);
  return analytics;
}

beforeEach(() => {
  resetPorts();
  connectPorts({ log: () => {} });
  vi.clearAllMocks();
  Object.assign(analyticsServices, { thinkingData, openGravity: () => gravity });
});

it('sends each service its events, and adds the advertisement that brought the player', async () => {
  const analytics = open({ appId: 'app', appKey: 'key', serverUrl: 'https://events.example' });
  analytics.setUserId('7', { unionId: 'u' });
  // The advertisement comes from a promise of `queryUser`, so the properties are set some time
  // after `setUserId` returns.
  await vi.waitFor(() => expect(thinkingData.setSuperProperties).toHaveBeenCalledWith({ promotion_id: '' }));
  expect(thinkingData.setSuperProperties).toHaveBeenCalledWith({ click_company: 'nature' });
  expect(gravity.register).toHaveBeenCalledWith(expect.objectContaining({ name: '7', wx_unionid: 'u' }));

  analytics.trackEvent('MoneyBuy').parameter('price', 6).parameter('order_id', 'o').flush();
  analytics.trackEvent('LevelUp').flush();
  // Gravity takes the price in fen: 6 becomes 600. A purchase goes to `payEvent` instead of
  // `track`, and `LevelUp` is not sent there, while ThinkingData gets both events under names in
  // snake case.
  expect(gravity.payEvent.mock.calls).toEqual([[600, 'CNY', 'o', '', '']]);
  expect(gravity.track).not.toHaveBeenCalled();
  expect(thinkingData.track.mock.calls.map(([event]) => event.eventName)).toEqual(['money_buy', 'level_up']);
});

it('calls no service whose keys are missing in the build', () => {
  const analytics = open({});
  analytics.setUserId('7', {});
  analytics.trackEvent('MoneyBuy').flush();
  // The fakes are installed here too, so only the missing keys can prevent the calls.
  for (const call of [thinkingData.track, thinkingData.login, gravity.register, gravity.payEvent]) {
    expect(call).not.toHaveBeenCalled();
  }
});
