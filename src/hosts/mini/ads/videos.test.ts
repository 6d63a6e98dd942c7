/*
 * Puts the video agents of six runtimes through the same requests, with one fake video object and
 * a clock that moves only when a test moves it. `open` creates an agent and its video object,
 * `ask` requests a video, and the `hear...` functions then play the events of the runtime. Results
 * collect in `answers` and tracked events in `events`; both start empty before each test. The
 * tests for all agents come first, followed by those for rules of single runtimes.
 */
import { beforeEach, expect, it, test, vi } from 'vitest';
import { eventTracked } from '#framework/hooks/trackEvent';
import { connectPorts, resetPorts } from '#framework/host/ports';
import { TickManager } from '#framework/time/TickManager';
import { ManualClock } from '#hosts/headless/HeadlessHost';
import type { AdSDKAgent } from '#platform/ad/AdSDKAgent';
import { AdSDKInfo } from '#platform/ad/AdSDKInfo';
import { channelSettings } from '#platform/channelSettings';
import { RewardAdSpot } from '#platform/RewardAdSpot';
import { AdTTSDKAgent } from '../douyin/AdTTSDKAgent';
import { publishing } from '../douyin/Publisher';
import { AdHuaweiSDKAgent } from '../huawei/AdHuaweiSDKAgent';
import type { RuntimeError } from '../MiniGame';
import { AdOppoSDKAgent } from '../oppo/AdOppoSDKAgent';
import { AdQQSDKAgent } from '../qq/AdQQSDKAgent';
import { runtime } from '../runtime';
import { AdVivoSDKAgent } from '../vivo/AdVivoSDKAgent';
import { AdWXSDKAgent } from '../wechat/AdWXSDKAgent';
import type { VideoAd, VideoHost } from './VideoAd';

/**
 * Test double of a runtime's video object. It sends events only when a test calls `hearLoad`, `hearError` or
 * `hearClose`.
 */
class VideoAdDouble implements VideoAd {
  shows = 0;
  loads = 0;
  /** True if `show()` succeeds. */
  hasVideo = true;
  /**
   * Does nothing until the agent registers a listener through `onLoad`, which overwrites this
   * field. The other two events work the same way.
   */
  hearLoad = () => {};
  hearError = (_error: RuntimeError) => {};
  hearClose = (_result?: { isEnded?: boolean }) => {};
  /**
   * Counts the attempt before it can fail, so `shows` includes videos that never started.
   */
  show = async () => {
    this.shows++;
    if (!this.hasVideo) throw { errCode: 1004, errMsg: 'none' };
  };
  /**
   * Returns nothing, so `VideoAdSDKAgent.load` has no promise to await and learns the result only
   * from `hearLoad` or `hearError`.
   */
  load = () => void this.loads++;
  onLoad = (hearLoad: () => void) => void Object.assign(this, { hearLoad });
  onError = (hearError: (error: RuntimeError) => void) => void Object.assign(this, { hearError });
  onClose = (hearClose: () => void) => void Object.assign(this, { hearClose });
}

const ALL = [AdWXSDKAgent, AdQQSDKAgent, AdTTSDKAgent, AdVivoSDKAgent, AdOppoSDKAgent, AdHuaweiSDKAgent];

let place: VideoAdDouble;
let clock: ManualClock;
let answers: boolean[];
let events: unknown[][];

beforeEach(() => {
  resetPorts();
  clock = new ManualClock();
  connectPorts({ clock, log: () => {} });
  channelSettings.adUnitId = 'unit';
  place = new VideoAdDouble();
  offer({ createRewardedVideoAd: () => place });
  answers = [];
  events = [];
  eventTracked.attach('test', (name, values) => void events.push([name, values]));
});

/**
 * Puts the same calls in each place where an agent may look for its host: `AdTTSDKAgent` reads
 * `publishing.sdk`, while the base class reads `runtime.game`.
 */
function offer(calls: VideoHost): void {
  Object.assign(runtime, { game: calls, quick: calls });
  publishing.sdk = calls;
}

/**
 * Lets chained promises finish, such as a rejected `show()` followed by another load. No time
 * passes on `clock` meanwhile.
 */
const settle = async () => {
  for (let turn = 0; turn < 10; turn++) await Promise.resolve();
};

/**
 * `onLoadAd` has to run before a request: without a video object, `showRewardAd` answers `false`
 * at once.
 */
function open(Agent: new () => AdSDKAgent): AdSDKAgent {
  const agent = new Agent();
  agent.init(AdSDKInfo.createMiniWechatAdInfo({}));
  agent.onLoadAd();
  return agent;
}

/**
 * Returns once the agent has reacted to the request, not when the video is over. The answer may
 * come much later.
 */
async function ask(agent: AdSDKAgent): Promise<void> {
  agent.showRewardAd(RewardAdSpot.SignIn, (watched) => answers.push(watched));
  await settle();
}

test.each(ALL)('%o answers each request exactly once', async (Agent) => {
  const agent = open(Agent);
  const outcomes: [boolean, () => void][] = [
    [true, () => place.hearClose({ isEnded: true })],
    [true, () => place.hearClose()],
    [false, () => place.hearClose({ isEnded: false })],
    // A second request ends the first one without a reward.
    [false, () => void ask(agent)],
  ];
  // The last outcome sends a fifth request, which ends the fourth with `false` and is itself still
  // open after the loop.
  for (const [, end] of outcomes) {
    place.hearLoad();
    await ask(agent);
    end();
    await settle();
    // Longer than the three seconds that OPPO keeps between loads, but shorter than the 8 seconds
    // after which a waiting request ends.
    clock.forward(4000);
  }
  // The close event ends the fifth request. The error and the long wait after it must not add a
  // sixth answer.
  place.hearClose({ isEnded: true });
  place.hearError({});
  clock.forward(60_000);
  expect(answers.slice(0, 4)).toEqual(outcomes.map(([watched]) => watched));
  expect(answers).toHaveLength(5);
});

test.each(ALL)('%o ends a request if no video can be loaded', async (Agent) => {
  const agent = open(Agent);
  place.hasVideo = false;
  await ask(agent);
  clock.forward(10_000);
  expect(answers).toEqual([false]);
  place.hasVideo = true;
  place.hearLoad();
  await settle();
  // Agents that try `show()` first have already used one attempt. The late load event finds no
  // request, so it must not start a video that nobody asked for.
  expect(place.shows).toBeLessThan(2);
});

test.each(ALL)('%o can load a video after a failed request', async (Agent) => {
  const agent = open(Agent);
  place.hasVideo = false;
  await ask(agent);
  place.hearError({});
  clock.forward(10_000);
  await ask(agent);
  // Still one answer: the second request waits for a video, although the first one has failed.
  expect(answers).toEqual([false]);
  place.hasVideo = true;
  place.hearLoad();
  await settle();
  place.hearClose({ isEnded: true });
  expect(answers).toEqual([false, true]);
});

test.each(ALL)('%o gives up a video that is loaded but cannot be shown', async (Agent) => {
  const agent = open(Agent);
  place.hasVideo = false;
  await ask(agent);
  // Each round reports a load, `show()` fails and the agent loads again. With the default
  // `maxLoads` of 5, `ask` causes load 1, rounds 1 to 4 cause loads 2 to 5, and round 5 gives up.
  // The 40 rounds of 200 ms also add up to the timeout of 8000 ms.
  for (let time = 0; time < 40; time++) {
    place.hearLoad();
    await settle();
    clock.forward(200);
  }
  expect(answers).toEqual([false]);
  expect(place.loads).toBeLessThan(12);
});

test.each(ALL)('%o reports the start of a video only when it has started', async (Agent) => {
  const agent = open(Agent);
  const onVideoStart = vi.fn();
  agent.onVideoStart = onVideoStart;
  const { show } = place;
  // A `show()` that never settles keeps the request in the state `starts`, so no start may be
  // reported.
  place.show = () => new Promise(() => {});
  place.hearLoad();
  await ask(agent);
  expect(onVideoStart).not.toHaveBeenCalled();
  place.show = show;
  place.hearLoad();
  // This request replaces the one that hangs, so only its own start counts.
  await ask(agent);
  expect(onVideoStart).toHaveBeenCalledTimes(1);
});

test.each(ALL)('%o is off if the runtime or the build has no videos', (Agent) => {
  expect(open(Agent).isOff).toBe(false);
  channelSettings.adUnitId = '';
  expect(open(Agent).isOff).toBe(true);
  channelSettings.adUnitId = 'unit';
  offer({});
  const agent = open(Agent);
  agent.showRewardAd(RewardAdSpot.SignIn, (watched) => answers.push(watched));
  // `answers` is filled without `settle`, because an agent without a video object answers during
  // the call.
  expect([agent.isOff, answers]).toEqual([true, [false]]);
});

test.each([
  [AdWXSDKAgent, 1],
  [AdQQSDKAgent, 5],
])('%o ends a request after this number of errors: %i', async (Agent, errors) => {
  const agent = open(Agent);
  place.hasVideo = false;
  await ask(agent);
  // With the base class's defaults, `ask` uses load 1, errors 1 to 4 cause loads 2 to 5, and error
  // 5 finds `loadCount` at 5 and gives up. An agent that fails on errors needs only one.
  for (let error = 1; error <= errors; error++) {
    expect(answers).toEqual([]);
    place.hearError({ errCode: 1003, errMsg: 'no net' });
    await settle();
  }
  expect(answers).toEqual([false]);
  // The failed `show()` is tracked before the first load is counted, hence 0. The runtime's error
  // comes after it, hence 1.
  expect(events.slice(0, 2)).toEqual([
    ['ErrorCode', { errCode: '1004_incentive', errMsg: 'none', fial_count: 0, type: 'showError' }],
    ['ErrorCode', { errCode: '1003_incentive', errMsg: 'no net', fail_count: 1, type: 'onError' }],
  ]);
});

it('shows a video that is loaded while the player waits', async () => {
  const agent = open(AdVivoSDKAgent);
  await ask(agent);
  expect([place.shows, place.loads]).toEqual([0, 1]);
  place.hearLoad();
  await settle();
  place.hearClose({ isEnded: true });
  expect([place.shows, answers]).toEqual([1, [true]]);
});

it('does not end a video because the next one fails to load', async () => {
  const agent = open(AdWXSDKAgent);
  await ask(agent);
  // Arrives while the request is in the state `plays`, in which `giveUp` leaves it alone.
  place.hearError({});
  place.hearClose({ isEnded: true });
  expect(answers).toEqual([true]);
});

it('gives the reward for a long video on Huawei although the next one cannot be loaded', async () => {
  const agent = open(AdHuaweiSDKAgent);
  place.hearLoad();
  await ask(agent);
  place.hearError({ errCode: 1004 });
  // Far beyond the load timeout, which `play` has cancelled before showing the video.
  clock.forward(45_000);
  place.hearClose({ isEnded: true });
  expect(answers).toEqual([true]);
});

it('loads a new video on Huawei if the old one has expired', async () => {
  const agent = open(AdHuaweiSDKAgent);
  TickManager.syncTimestamp(10_000);
  place.hearLoad();
  // The video was loaded at 10,000, so at 13,601 it is 3,601 old and may no longer be shown. The
  // request has to wait for the next load event.
  TickManager.syncTimestamp(13_601);
  await ask(agent);
  expect(place.shows).toBe(0);
  place.hearLoad();
  await settle();
  expect(place.shows).toBe(1);
});

it('loads a video on OPPO at most every three seconds', async () => {
  const agent = open(AdOppoSDKAgent);
  place.hearError({});
  await ask(agent);
  // The request comes right after the first load and must not cause another one.
  expect(place.loads).toBe(1);
  clock.forward(10_000);
  await ask(agent);
  // After 10 seconds one more load was allowed, and the first request has run into its timeout.
  expect([place.loads, answers]).toEqual([2, [false]]);
});
