/*
 * Checks `watchOrSkip` and `canWatchOrSkip` without and with the card. The fake classes are
 * registered under the names by which that code looks them up, and both read the shared `held`, so
 * the test can switch the card on midway.
 */
import { expect, test } from 'vitest';
import { BaseController } from '#framework/classes/BaseController';
import { BaseManager } from '#framework/classes/BaseManager';
import { registerClass } from '#framework/classes/registry';
import { Stage } from '#hosts/headless/Stage';
import { RewardAdSpot as Spot } from '#platform/RewardAdSpot';
import { canWatchOrSkip, watchOrSkip } from './rewardedVideos';

const held = { card: false, left: 1 };

@registerClass('StoreHotSaleController')
class Cards extends BaseController {
  canSkipAd = () => held.card;
}

@registerClass('GameAdManager')
class Videos extends BaseManager {
  getHasVideoByAdSpot = () => held.left > 0;
  showRewardAd = (_spot: Spot, callback: (watched: boolean) => void) => {
    // With no video left, the callback isn't called at all, so the second `take()` adds nothing.
    if (held.left-- > 0) callback(true);
  };
}

test('skips the video and its daily limit for players with a card that replaces videos', () => {
  const stage = new Stage();
  stage.controller(Cards);
  stage.entry.addManager(Videos);
  let taken = 0;
  const take = () => watchOrSkip(Spot.LittleShop, (watched) => (taken += Number(watched)));
  take();
  take();
  expect([taken, canWatchOrSkip(Spot.LittleShop)]).toEqual([1, false]);
  held.card = true;
  // Now the callback runs without `showRewardAd`, so two more calls raise `taken` from 1 to 3
  // although no video is left.
  take();
  take();
  expect([taken, canWatchOrSkip(Spot.LittleShop)]).toEqual([3, true]);
});
