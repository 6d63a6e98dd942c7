/*
 * Runs `GameAdManager` and `AdSDKManager` together, from the player's request to the final
 * callback. Fakes registered under the names that the managers look up replace the agent, the pay
 * tags and the card. `ask` requests a video, the fake agent leaves its result function in
 * `answer`, and a test calls that to end the video. Callback results collect in `answers` and
 * messages in `tips`, which are reset before each test.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { PayTagModel } from '#config/generated/models';
import { PlayerManager } from '#data/PlayerManager';
import { unsentPlay } from '#data/sync/unsentPlay';
import { BaseController } from '#framework/classes/BaseController';
import { BaseManager } from '#framework/classes/BaseManager';
import { registerClass } from '#framework/classes/registry';
import { AudioManager } from '#framework/sound/AudioManager';
import { GameUtils } from '#framework/utils/GameUtils';
import { LoadingManager } from '#framework/views/LoadingManager';
import { TipsManager } from '#framework/views/TipsManager';
import { Stage } from '#hosts/headless/Stage';
import { RewardAdSpot as Spot } from '../RewardAdSpot';
import { SDKManager } from '../SDKManager';
import { type AdCallback, AdSDKAgent, reportAdResult } from './AdSDKAgent';
import { AdSDKInfo } from './AdSDKInfo';
import { AdSDKManager } from './AdSDKManager';
import { GameAdManager } from './GameAdManager';

/**
 * Still undefined after `ask` if the agent was not asked for a video, which shows that the request
 * was refused or skipped.
 */
let answer: ((watched: boolean) => void) | undefined;

@registerClass('AdDefaultSDKAgent')
class Advertiser extends AdSDKAgent {
  /**
   * Makes `hasAds` depend on `GameUtils.isTest()`, so a test can switch videos off by mocking
   * that.
   */
  override readonly isSimulated = true;

  showRewardAd(spot: Spot, callback: AdCallback): void {
    answer = (watched) => reportAdResult(spot, callback, watched);
  }
}

@registerClass('PlayerPayTagManager')
class PayTags extends BaseManager {
  /**
   * The limit of a spot is the entry at `spot - 1`: value 1 gets 2 videos, value 2 has no limit,
   * value 3 gets 3. Spots past the end have no limit either.
   */
  getPayTagModel = () => Object.assign(new PayTagModel(), { adLimitTimes: '2_0_3' });
}

const card = { canSkip: false, offer: Promise.resolve() };

@registerClass('StoreHotSaleController')
class Cards extends BaseController {
  canSkipAd = () => card.canSkip;
  checkHotSaleViewAdTask = () => card.offer;
}

let stage: Stage;
let ads: GameAdManager;
let tips: string[];
let answers: boolean[];

const counted = (spot: Spot) => ads.AdData?.getAdNumBySpot(spot);
const ask = async (spot: Spot): Promise<void> => {
  answer = undefined;
  ads.showRewardAd(spot, (watched) => answers.push(watched));
  // The manager awaits this same promise before it skips or plays, so the outcome is not known
  // earlier.
  await card.offer;
  await Promise.resolve();
};

beforeEach(() => {
  stage = new Stage();
  stage.entry.addManager(PlayerManager);
  stage.entry.addManager(PayTags);
  stage.controller(Cards);
  // A new manager carries over no request or callbacks. It must be in place before `onGameStart`,
  // which attaches its callbacks to `SDKManager.Ad`.
  Object.assign(SDKManager, { Ad: new AdSDKManager() });
  SDKManager.Ad.setup([AdSDKInfo.createWebAdInfo({})]);
  expect(SDKManager.Ad.adSDKAgent).toBeInstanceOf(Advertiser);
  card.canSkip = false;
  answers = [];
  tips = [];
  vi.spyOn(TipsManager.prototype, 'show').mockImplementation((text) => void tips.push(text));
  ads = stage.entry.addManager(GameAdManager);
  ads.onGameStart();
});

test('a watched video gives its reward and is counted, and a cancelled one shows a message', async () => {
  await ask(Spot.VideoGetPower);
  answer?.(false);
  expect([answers, counted(Spot.VideoGetPower), tips]).toEqual([[false], 0, ['UI_GGfail']]);
  unsentPlay.markSent();
  await ask(Spot.VideoGetPower);
  answer?.(true);
  // Ignored, because the first answer has already cleared the request. Otherwise the reward would
  // be given and counted twice.
  answer?.(true);
  expect([answers, counted(Spot.VideoGetPower), unsentPlay.exists]).toEqual([[false, true], 1, true]);
});

test('each spot has its own daily limit, or none', async () => {
  for (let video = 0; video < 2; video++) {
    await ask(Spot.VideoGetPower);
    answer?.(true);
  }
  expect([ads.getHasVideoByAdSpot(Spot.VideoGetPower), ads.getHasVideoByAdSpot(Spot.StoreBuyBtn)]).toEqual([
    false,
    true,
  ]);
  expect([ads.getSpotLimitTime(Spot.StoreRefreshBtn), ads.getSpotLimitTime(Spot.GoddessDay)]).toEqual([3, 0]);
  // The limit of 2 is used up, so the request ends with a message and the callback is never
  // called.
  await ask(Spot.VideoGetPower);
  expect([answer, answers, tips]).toEqual([undefined, [true, true], ['ad_loading_01']]);
  ads.onDayChange();
  expect(ads.getHasVideoByAdSpot(Spot.VideoGetPower)).toBe(true);
});

test('in a release without videos, nothing is offered and no reward is given', async () => {
  vi.spyOn(GameUtils, 'isTest').mockReturnValue(false);
  expect([ads.getHasVideoAd(), ads.getHasVideoByAdSpot(Spot.StoreBuyBtn)]).toEqual([false, false]);
  await ask(Spot.StoreBuyBtn);
  // Goes around the check in `GameAdManager`, which has dropped the previous request silently.
  // `AdSDKManager` itself answers false, hence the single entry.
  SDKManager.Ad.showRewardAd(Spot.StoreBuyBtn, (watched) => answers.push(watched));
  expect([answer, answers]).toEqual([undefined, [false]]);
});

test('a card that replaces videos gives the reward at once, within the daily limit', async () => {
  vi.spyOn(GameUtils, 'isTest').mockReturnValue(false);
  card.canSkip = true;
  // The limit is checked before the card, so the third request is refused although the card could
  // skip it.
  for (let video = 0; video < 3; video++) await ask(Spot.VideoGetPower);
  expect([answers, counted(Spot.VideoGetPower)]).toEqual([[true, true], 2]);
  expect(PlayerManager.instance?.userData.resData.dailyTaskMaxAdSkipNumber).toBe(2);
});

test('a player who buys the card before a video can skip this video', async () => {
  // The card only becomes usable while the manager waits for the offer, so this fails if
  // `canSkipAd` is read before that wait.
  card.offer = Promise.resolve().then(() => {
    card.canSkip = true;
  });
  await ask(Spot.VideoGetPower);
  expect([answer, answers]).toEqual([undefined, [true]]);
});

test('ends a request after a minute if its video never starts', async () => {
  await ask(Spot.StoreBuyBtn);
  // OPPO calls this when the player requests a video.
  SDKManager.Ad.adSDKAgent?.videoAdShowCall?.(Spot.StoreBuyBtn);
  // 590 frames of 0.1 s make 59 s, just under the 60 s limit for a start. `videoAdShowCall` must
  // not extend it, as only `onVideoStart` restarts the timer.
  await stage.frames(590, 0.1);
  expect(answers).toEqual([]);
  await stage.frames(20, 0.1);
  expect(answers).toEqual([false]);
});

test('ends a video if the player requests another one, and after five minutes without a result', async () => {
  let hasMusic = true;
  const audio = stage.entry.addManager(AudioManager);
  audio.pauseMusic = () => {
    hasMusic = false;
  };
  audio.resumeMusic = () => {
    hasMusic = true;
  };
  const state = () => [answers, hasMusic, LoadingManager.instance?.isLoading];
  await ask(Spot.StoreBuyBtn);
  const reportLate = answer;
  // 31 s is past the 30 s of the spinner but under the 60 s for a start: the spinner is gone,
  // while the request stays open and the music paused.
  await stage.frames(310, 0.1);
  expect(state()).toEqual([[], false, false]);
  await ask(Spot.StoreBuyBtn);
  // Belongs to the replaced request, so it must not reward the new one. The false in `answers`
  // came from the second `ask`.
  reportLate?.(true);
  expect(state()).toEqual([[false], false, true]);
  SDKManager.Ad.adSDKAgent?.onVideoStart?.();
  // The start of the video set a new limit of 300 s. This reaches 299 s, and the next 20 frames
  // pass it.
  await stage.frames(2990, 0.1);
  expect(answers).toEqual([false]);
  await stage.frames(20, 0.1);
  expect(state()).toEqual([[false, false], true, false]);
});
