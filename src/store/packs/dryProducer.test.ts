/*
 * Runs the controllers of the pack window and the energy window together on a simulated stage and
 * checks which of the two windows is open. Time passes only through `stage.seconds`, so the moment
 * of a `hideView` call matters: right after the offer it cancels a window that is still loading,
 * while a second later it closes one that the player has seen.
 */
import { beforeEach, expect, test } from 'vitest';
import giftPack from '#content/prefabs/remote/-views/giftpack/gift_pack_view';
import energyPack from '#content/prefabs/remote/-views/power/gift_item_box';
import plusPower from '#content/prefabs/remote/-views/power/plus_power_view';
import { EventName } from '#framework/constants/GameEnum';
import { EventManager } from '#framework/hooks/EventManager';
import { PrefUtils } from '#framework/host/PrefUtils';
import '#framework/views/ViewAnimators';
import type { Stage } from '#hosts/headless/Stage';
import '../energy/PlusPowerView';
import { PlusPowerViewController } from '../energy/PlusPowerViewController';
import { OfferStage } from '../testing/OfferStage';
import { GiftPackController } from './GiftPackController';
import './GiftPackView';
import { GiftPackViewController } from './GiftPackViewController';

let stage: Stage;
let energy: PlusPowerViewController;
let pack: GiftPackViewController;

/**
 * The pack window comes first in the pair, the energy window second.
 */
const open = () => [pack.isViewVisible, energy.isViewVisible];

/**
 * Simulates a tap on a producer without enough energy. `spells` is the number of times that the player has run out of
 * energy.
 */
async function runDry(spells: number): Promise<void> {
  PrefUtils.setInt('AllPowerEmpty', spells);
  void energy.tryTriggerPowerGift();
  await stage.seconds(1);
}

beforeEach(() => {
  stage = new OfferStage(1).stage;
  stage.prefab('remote/-views/giftpack/gift_pack_view', giftPack);
  stage.prefab('remote/-views/power/gift_item_box', energyPack);
  stage.prefab('remote/-views/power/plus_power_view', plusPower);
  stage.controller(GiftPackController).gameStart();
  energy = stage.controller(PlusPowerViewController);
  pack = stage.controller(GiftPackViewController);
});

test('offers a pack before the energy window if the player has often run out of energy', async () => {
  await runDry(1);
  expect(open()).toEqual([false, true]);
  energy.hideView();
  await stage.seconds(1);
  await runDry(6);
  expect(open()).toEqual([true, false]);
  // The energy window was held back by the offer. It follows once the pack window has closed
  // without a purchase.
  pack.hideView();
  await stage.seconds(1);
  expect(open()).toEqual([false, true]);
});

test('repeats an offer only if it was closed before the player could see it', async () => {
  pack.showSYLB();
  // The window is still loading here, so `viewDidNotAppear` deletes the time of this offer and the
  // next call is not refused.
  pack.hideView();
  await stage.seconds(1);
  pack.showSYLB();
  await stage.seconds(1);
  const isThere = pack.isViewVisible;
  pack.hideView();
  await stage.seconds(1);
  pack.showSYLB();
  expect([isThere, pack.isViewVisible]).toEqual([true, false]);
});

test('offers the diamond pack once a day, even if another offer was cancelled in the meantime', async () => {
  pack.showSYLB();
  await stage.seconds(1);
  pack.hideView();
  await stage.seconds(1);
  // Without its view, the controller has to load the window again, which leaves time to cancel the
  // next offer.
  pack.destroyView();
  pack.showGiftPack('180010');
  pack.hideView();
  await stage.seconds(1);
  // The cancelled offer deletes only its own time. The first offer of the diamond pack still
  // counts and blocks this one, while 180010 has no recorded time and opens.
  pack.showSYLB();
  expect(pack.isViewVisible).toBe(false);
  pack.showGiftPack('180010');
  expect(pack.isViewVisible).toBe(true);
});

test('offers nothing more after the pack was bought', async () => {
  await runDry(6);
  // The view reacts to this event by setting `isBuy` and closing, so `closeCall` receives true.
  stage.entry.getManager(EventManager)?.dispatchEvent(EventName.GIFT_PACK_UP);
  await stage.seconds(1);
  expect(open()).toEqual([false, false]);
});
