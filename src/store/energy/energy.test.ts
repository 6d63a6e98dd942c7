/*
 * Tests the sale of energy with the real tables, prefabs and controllers on a headless stage. The
 * clock stands still unless a test moves it with `syncTimestamp`, while `stage.seconds` lets
 * windows open, close and animate. Some tests call the seller directly and compare balances before
 * and after; others open the window and tap its buttons. The last ones check which offers are
 * chosen and how the list moves through them.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { ClientConfigManager } from '#config/ClientConfigManager';
import offer from '#content/prefabs/remote/-views/power/gift_item_box';
import plusPower from '#content/prefabs/remote/-views/power/plus_power_view';
import { PlayerManager } from '#data/PlayerManager';
import { EventName } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { EventManager } from '#framework/hooks/EventManager';
import { TickManager } from '#framework/time/TickManager';
import '#framework/views/ViewAnimators';
import { ZNLoopList } from '#framework/widgets/ZNLoopList';
import { Stage } from '#hosts/headless/Stage';
import { AdButton } from '#platform/ad/AdButton';
import { GameAdManager } from '#platform/ad/GameAdManager';
import { SDKManager } from '#platform/SDKManager';
import { make } from '#schema/codec';
import { EnStoreCardType as Card, StoreCardDataSchema } from '#schema/pb';
import { readConfig } from '#tools/schema/packConfig';
import { StoreHotSaleController } from '../cards/StoreHotSaleController';
import { StoreViewController } from '../goods/StoreViewController';
import { GiftPackController } from '../packs/GiftPackController';
import { energyOffers } from './EnergyOffers';
import './PlusPowerView';
import { PlusPowerViewController } from './PlusPowerViewController';

const tables = readConfig(['content/tables']);
const { Diamond, Power } = ResourceType;
const DAY = 86_400;
/** Unix time in seconds, at noon in the game's time zone. */
const NOW = Date.UTC(2026, 5, 1, 4) / 1000;
let stage: Stage;
let seller: PlusPowerViewController;
let cards: StoreHotSaleController;

beforeEach(() => {
  stage = new Stage();
  stage.entry.addManager(PlayerManager);
  ClientConfigManager.override(tables);
  stage.prefab('remote/-views/power/gift_item_box', offer);
  stage.prefab('remote/-views/power/plus_power_view', plusPower);
  TickManager.syncTimestamp(NOW);
  // This flag outlives a single test, so it is set back here. The test of the free purchase turns
  // it on itself.
  SDKManager.Pay.hasFirstFree = false;
  // Without payment support the window would show no offers, and the last test would have nothing
  // to scroll.
  vi.spyOn(SDKManager.Pay, 'hasPay', 'get').mockReturnValue(true);
  stage.entry.addManager(GameAdManager);
  stage.controller(StoreViewController);
  stage.controller(GiftPackController);
  cards = stage.controller(StoreHotSaleController);
  seller = stage.controller(PlusPowerViewController);
  if (PlayerManager.instance) PlayerManager.instance.userData.playerData.level = 12;
  seller.checkReset();
});

const held = (type: ResourceType): number => PlayerManager.instance?.userResData.getResourceByType(type) ?? 0;
const give = (diamonds: number) => PlayerManager.instance?.userResData.setResourceByType(Diamond, diamonds);
/**
 * The card is valid for three days from `NOW`, so it still counts after a test moves the clock on
 * by one day.
 */
const hold = (cardType: Card) =>
  cards.updateStoreCards([make(StoreCardDataSchema, { cardType, startTime: NOW, endTime: NOW + 3 * DAY })], true);

test('raises the price of energy with each purchase up to the last price, and resets it on a new day', () => {
  give(9999);
  const power = held(Power);
  const paid = Array.from({ length: 8 }, () => {
    const before = held(Diamond);
    seller.buy(undefined);
    return before - held(Diamond);
  });
  // Eight purchases of 100 energy make 800. The sixth price, 300, is the last one and repeats.
  expect([paid, held(Power)]).toEqual([[10, 30, 70, 120, 200, 300, 300, 300], power + 800]);
  TickManager.syncTimestamp(NOW + DAY);
  seller.checkReset();
  expect(seller.price).toBe(10);
});

test('does not raise the price after the free first purchase', () => {
  SDKManager.Pay.hasFirstFree = true;
  give(0);
  // The elements run from left to right. The first purchase costs nothing and leaves the price at
  // 10, so the second one fails with 0 diamonds and the balance stays 0.
  expect([seller.buy(undefined), seller.price, seller.buy(undefined), held(Diamond)]).toEqual([true, 10, false, 0]);
});

test('gives energy for a few videos a day with a pause between them, and more with the weekly pass', () => {
  const watch = () => {
    const before = held(Power);
    seller.grantForVideo(undefined);
    return held(Power) - before;
  };
  // The second video comes in the same second, so it gives nothing and does not use up the daily
  // number: 5 less 1 leaves 4.
  expect([watch(), watch(), seller.getVideoGetNumber()]).toEqual([20, 0, 4]);
  hold(Card.STORE_CARD_WEEK);
  const later = Array.from({ length: 5 }, (_, index) => {
    // Each step is 601 seconds, which is long enough for the pause between two videos to end.
    TickManager.syncTimestamp(NOW + 601 * (index + 1));
    return watch();
  });
  // The pass adds 5 to the usual 20. Four videos were left, so the fifth one gives nothing.
  expect(later).toEqual([25, 25, 25, 25, 0]);
  // No `checkReset` follows here: the next video itself has to start the new day's count, which
  // leaves 4 of 5.
  TickManager.syncTimestamp(NOW + DAY);
  expect([watch(), seller.getVideoGetNumber()]).toEqual([25, 4]);
});

test('allows six videos a day if the table has no limit', () => {
  const row = seller.videoShopModel;
  if (row) row.limitNum = 0;
  // Removes the stored count so that the number is worked out from the changed limit. Six less the
  // one video below leaves 5.
  PlayerManager.instance?.userData.shopData.removeGoodsBuyId(row?.id ?? '');
  seller.grantForVideo(undefined);
  expect(seller.getVideoGetNumber()).toBe(5);
  TickManager.syncTimestamp(NOW + DAY);
  seller.checkReset();
  expect(seller.getVideoGetNumber()).toBe(6);
});

test('tells the caller of the window whether energy was bought', async () => {
  const told: boolean[] = [];
  const open = async (diamonds: number) => {
    give(diamonds);
    seller.showView({ hasBuyPowerCall: (paid) => told.push(paid) });
    await stage.seconds(1);
    seller.getView()?.getNodeWithName('diamond_btn')?.emit('click');
    await stage.seconds(1);
  };
  // With 9 diamonds the price of 10 is just out of reach, so the window stays open and the caller
  // is told nothing yet.
  await open(9);
  expect([told, seller.isViewVisible, held(Diamond)]).toEqual([[], true, 9]);
  seller.hideView();
  await stage.seconds(1);
  await open(10);
  // The `false` comes from closing the first window without a purchase, the `true` from the
  // purchase with exactly 10 diamonds.
  expect([told, held(Diamond)]).toEqual([[false, true], 0]);
});

test('gives energy once for a video that ends after the window was closed', async () => {
  seller.showView();
  await stage.seconds(1);
  // The button is fetched while the window is open, to report the end of its video after closing.
  const button = seller.getView()?.getComponentWithName('video_btn', AdButton);
  seller.hideView();
  await stage.seconds(1);
  const before = held(Power);
  // Success is reported twice, but 20 energy may be added only once.
  for (let time = 0; time < 2; time++) button?.success?.(button.spot);
  expect(held(Power) - before).toBe(20);
});

test('makes one offer for several taps on a producer without energy, and resolves all promises at its end', async () => {
  let ended = 0;
  // The promises are not awaited, because they resolve only after the window is closed further
  // below.
  for (let tap = 0; tap < 2; tap++) void seller.tryTriggerPowerGift().then(() => ended++);
  await stage.seconds(1);
  expect([seller.isViewVisible, ended]).toEqual([true, 0]);
  seller.hideView();
  await stage.seconds(1);
  expect(ended).toBe(2);
});

// The weekly pass adds 170020, a VIP card removes 170003 and an ad card removes 170005. 180012
// remains in all four cases.
test.each([
  [true, [], ['170020', '180012', '170003', '170005']],
  [true, [Card.STORE_CARD_VIP], ['170020', '180012', '170005']],
  [false, [Card.STORE_CARD_AD], ['180012', '170003']],
  [false, [Card.STORE_CARD_VIP, Card.STORE_CARD_AD], ['180012']],
])('(weekly pass: %s, owned cards: %j) offers %j', (withPass, owned, offered) => {
  for (const card of owned) hold(card);
  expect(energyOffers(withPass).map(({ id }) => id)).toEqual(offered);
});

test('shows one offer after the other until an order is delivered, and starts with the first one at the next opening', async () => {
  const shown = () => seller.getView()?.getComponentWithName('tili_bg01', ZNLoopList)?.currentIndex;
  const seen: unknown[] = [];
  for (let opening = 0; opening < 2; opening++) {
    seller.showView();
    await stage.seconds(2);
    seen.push(shown());
    await stage.seconds(6);
    seen.push(shown());
    // Stands in for a delivered order, which makes the view hide itself. The second round must
    // then start at index 0 again, not at 1.
    stage.entry.getManager(EventManager)?.dispatchEvent(EventName.GIFT_PACK_UP);
    await stage.seconds(1);
    seen.push(seller.isViewVisible);
  }
  expect(seen).toEqual([0, 1, false, 0, 1, false]);
});
