/*
 * Runs the match page with its reward window and the window for the next match against a simulated
 * server. `requestMatch` answers with the scores of both teams and `claimFromServer` with the
 * reward; single tests change these answers to imitate lost or refused responses. `shown` gives
 * the visibility of the page, the reward window and the next-match window, in that order.
 * Simulated seconds must pass after each step, because the windows follow one another with delays.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { requestMatch } from '#activity/match/requestMatch';
import { type OpenEvent, openEvent } from '#activity/testing/openEvent';
import { claimFromServer } from '#common/rewards/serverRewards';
import { PlayerManager } from '#data/PlayerManager';
import { engine } from '#engine/Engine';
import { EventName } from '#framework/constants/GameEnum';
import type { BaseViewController } from '#framework/views/BaseViewController';
import '#framework/views/ViewAnimators';
import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import {
  NcSearchFireflyForestDataSchema,
  NsReceiveFireflyForestRewardSchema,
  NsSearchFireflyForestDataSchema,
} from '#schema/pb';
import { FireflyController } from './FireflyController';
import { FireflyMatchStatus as Status } from './FireflyDefine';
import './FireflyEndView';
import { FireflyEndViewController } from './FireflyEndViewController';
import { FireflyMatchController } from './FireflyMatchController';
import './FireflyMatchView';
import { FireflyMatchViewController } from './FireflyMatchViewController';
import './FireflyReceiveView';
import { FireflyReceiveViewController } from './FireflyReceiveViewController';

/**
 * Vitest moves `vi.mock` calls above the imports, so the state that their factories read has to be
 * hoisted as well.
 */
const guide = vi.hoisted(() => ({ speaks: false }));
vi.mock('#common/guides', () => ({
  guideManager: () => ({ isExecuting: () => guide.speaks }),
  startGuide: () => false,
}));
vi.mock('#activity/match/requestMatch');
// Keeps the real exports of the module and replaces just the claim.
vi.mock('#common/rewards/serverRewards', async (original) => ({
  ...(await original<object>()),
  claimFromServer: vi.fn(),
}));

/**
 * The team total that ends a match. Each team has three players, so the rivals reach it with 15
 * each.
 */
const GOAL = 45;
let event: OpenEvent<FireflyController>;
let match: FireflyMatchController;
let page: BaseViewController;
let [prize, next]: readonly BaseViewController[] = [];
let rivals = 0;
const data = () => event.rules.record ?? expect.fail();
const isMasked = () => engine.root.find('topUIContainer')?.find('mask')?.activeInHierarchy ?? false;
const open = async (seconds: number) => {
  page.showView();
  await event.stage.seconds(seconds);
};
/**
 * Reads the variables at the time of the call, because `beforeEach` assigns new controllers for
 * every test.
 */
const shown = () => [page, prize, next].map((each) => each?.isViewVisible);

beforeEach(() => {
  vi.restoreAllMocks();
  event = openEvent(FireflyController, { startsRules: true });
  event.save.playerData.userId = 'me';
  rivals = 3;
  vi.spyOn(PlayerManager, 'upload').mockResolvedValue(true);
  // Builds the answer at each request, so a test can change `rivals` in the middle of a match and
  // see it with the next update.
  vi.mocked(requestMatch).mockImplementation(async () => {
    const teams = {
      selfRank: { list: ['me', 'a', 'b'].map((userId) => ({ userId, value: 1 })) },
      enemyRank: { list: ['c', 'd', 'e'].map((userId) => ({ userId, value: rivals })) },
    };
    const news = { ...teams, targetScore: GOAL, groupReward: '1239001', rankReward: '1239007', rewardCnt: 0 };
    return { code: 0, content: make(NsSearchFireflyForestDataSchema, news) } as never;
  });
  vi.mocked(claimFromServer).mockImplementation(async () => {
    const content = make(NsReceiveFireflyForestRewardSchema, { groupReward: '1239010' });
    return { outcome: 'granted', content } as never;
  });
  match = event.stage.controller(FireflyMatchController);
  page = event.stage.controller<BaseViewController>(FireflyMatchViewController);
  prize = event.stage.controller<BaseViewController>(FireflyReceiveViewController);
  next = event.stage.controller<BaseViewController>(FireflyEndViewController);
  // Starts every test in a running match with 12 fireflies of the player, although the server
  // still reports 1 for them.
  Object.assign(data(), { matchStatus: Status.MATCHING, matchValue: 12, catchCount: 12 });
});

test('shows the reward of a lost match, offers the next one, and then closes all windows', async () => {
  await open(6);
  // The player's own 12 replace the 1 from the server: 12 + 1 + 1 = 14. The rivals have 3 × 3 = 9.
  expect([match.now, shown()]).toEqual([
    { ownTotal: 14, rivalTotal: 9, ownScore: 12, bestScore: 12 },
    [true, false, false],
  ]);
  rivals = GOAL / 3;
  await match.upMatchData();
  await event.stage.seconds(10);
  // The match is already closed in the record while its reward is on display, so closing the game
  // now would not lead to a second claim.
  expect([shown(), data().matchStatus, data().rewardCnt]).toEqual([[true, true, false], Status.WAITING, 1]);
  prize?.hideView();
  await event.stage.seconds(2);
  expect(shown()).toEqual([true, false, true]);
  next?.hideView();
  await event.stage.seconds(2);
  expect([shown(), isMasked()]).toEqual([[false, false, false], false]);
});

test.each([
  ['the reward of a match that was won', GOAL, 0, [true, true, false]],
  ['the next match after one that was lost', 0, GOAL, [true, false, true]],
])('shows %s if only the response to the claim was lost', async (_, own, other, windows) => {
  // The claim is in the save but its answer never came. The first row wins with 45 + 1 + 1 = 47;
  // the second loses with 2 against 135.
  vi.mocked(claimFromServer).mockResolvedValueOnce({ outcome: 'unanswered', isInSave: true });
  [data().matchValue, rivals] = [own, other];
  await open(10);
  expect([shown(), data().rewardCnt]).toEqual([windows, 1]);
});

test('continues the second match if the responses do not contain its number', async () => {
  // One match is finished, but the simulated answers carry 0. The local number has to survive
  // that.
  data().rewardCnt = 1;
  match.gameStart();
  await event.stage.seconds(240);
  const requests = new Set(vi.mocked(requestMatch).mock.calls.map(([{ $typeName }]) => $typeName));
  expect([data().matchStatus, data().rewardCnt, data().matchValue]).toEqual([Status.MATCHING, 1, 12]);
  // A set of the request types: in four minutes there are only requests for the match data, so no
  // new match was started.
  expect([...requests]).toEqual([NcSearchFireflyForestDataSchema.typeName]);
});

test('offers the next match if the server has ended the last one and its response was lost', async () => {
  Object.assign(data(), { matchStatus: Status.FAILED, matchValue: 3 });
  // The server no longer knows the player's match. The page must move on to the next match without
  // showing a reward.
  vi.mocked(requestMatch).mockResolvedValue({ code: EnErrorCode.CODE_ACTIVITY_NOT_JOIN });
  await open(3);
  expect([shown(), data().matchStatus, data().rewardCnt]).toEqual([[false, false, true], Status.WAITING, 1]);
});

test('claims the reward again after some seconds if the server has counted fewer fireflies', async () => {
  // Refuses only the first claim; later ones get the normal answer from `beforeEach`.
  vi.mocked(claimFromServer).mockResolvedValueOnce({ outcome: 'refused', code: EnErrorCode.CODE_INVALID_REWARD });
  data().matchValue = GOAL;
  await open(8);
  expect([shown(), data().matchStatus]).toEqual([[false, false, false], Status.MATCHING]);
  // The page stays closed here, so the second claim must happen without it. Opening it afterwards
  // shows the reward.
  await event.stage.seconds(10);
  expect(data().matchStatus).toBe(Status.WIN);
  await open(8);
  expect([shown(), data().rewardCnt]).toEqual([[true, true, false], 1]);
});

test('shows the end of a match after a running tutorial', async () => {
  guide.speaks = true;
  rivals = GOAL / 3;
  await open(10);
  // The rivals have reached the goal, but while the tutorial runs nothing is claimed and no match
  // is counted.
  expect([shown(), data().rewardCnt]).toEqual([[true, false, false], 0]);
  // Has to change before the event is sent, since its listeners may ask at once whether a tutorial
  // is running.
  guide.speaks = false;
  event.rules.eventManager?.dispatchEvent(EventName.GUIDE_END, { force: true });
  await event.stage.seconds(10);
  expect(shown()).toEqual([true, true, false]);
});

test('keeps the fireflies near their position when the page is opened several times', async () => {
  await open(3);
  const figure = page.getView()?.boundNode.find('ours_firefly')?.children[0]?.find('spine') ?? expect.fail();
  const heights: number[] = [];
  for (let look = 0; look < 8; look++) {
    page.hideView();
    await event.stage.seconds(1);
    await open(3.7);
    heights.push(figure.y);
  }
  // If each opening began where the last movement stopped, the offsets could add up over the eight
  // rounds and leave this range.
  expect(Math.max(...heights.map(Math.abs))).toBeLessThanOrEqual(10);
});
