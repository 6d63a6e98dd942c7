/*
 * Checks the sale of energy from the price table to the window's answer. Each test gets a new
 * stage with a small price table, a fixed time and the free first purchase switched off. The first
 * two tests call the controller directly, while the others go through the real window and advance
 * the stage's clock for it.
 */
import { beforeEach, expect, test } from 'vitest';
import { PackModel, ShopModel } from '#config/generated/models';
import plusPower from '#content/prefabs/remote/-views/power/plus_power_view';
import { PlayerManager } from '#data/PlayerManager';
import { fillSaveTables, fillTable } from '#data/testTables';
import { ResourceType } from '#framework/ResourceDefine';
import { TickManager } from '#framework/TickManager';
import '#framework/views/ViewAnimators';
import { ViewManager } from '#framework/views/ViewManager';
import { Stage } from '#hosts/headless/Stage';
import { SDKManager } from '#platform/SDKManager';
import './PlusPowerView';
import { PlusPowerViewController } from './PlusPowerViewController';

const { Diamond, Power } = ResourceType;
const DAY = 86_400;
let stage: Stage;
let seller: PlusPowerViewController;

beforeEach(() => {
  stage = new Stage();
  fillSaveTables();
  fillTable(ShopModel, [{ id: '1090113', itemsnum: '100' }]);
  // The controller looks up six consecutive IDs and drops the missing ones, so 30007 serves as the
  // second price despite the gap at 30006.
  fillTable(PackModel, [
    { id: '30005', unlockprice: 10 },
    { id: '30007', unlockprice: 25 },
  ]);
  stage.prefab('remote/-views/power/plus_power_view', plusPower);
  TickManager.syncTimestamp(1_700_000_000);
  // Set for every test because the flag is static and another test turns it on.
  SDKManager.Pay.hasFirstFree = false;
  stage.entry.addManager(PlayerManager);
  seller = stage.entry.addController(PlusPowerViewController);
  const views = stage.entry.getManager(ViewManager);
  if (views) seller.gm_init(views);
});

const held = (type: ResourceType): number => PlayerManager.instance?.userResData.getResourceByType(type) ?? 0;
const give = (diamonds: number) => PlayerManager.instance?.userResData.setResourceByType(Diamond, diamonds);

test('energy grows dearer within a day, and a new day begins with the first price', () => {
  give(100);
  const power = held(Power);
  const paid = Array.from({ length: 3 }, () => {
    const before = held(Diamond);
    seller.buy(undefined);
    return before - held(Diamond);
  });
  // The third purchase lies beyond the two prices and repeats the last one. Three times 100 energy
  // gives 300.
  expect([paid, held(Power)]).toEqual([[10, 25, 25], power + 300]);
  TickManager.syncTimestamp(1_700_000_000 + DAY);
  seller.checkReset();
  expect(seller.price).toBe(10);
});

test('the free first purchase costs nothing and makes the next one no dearer', () => {
  SDKManager.Pay.hasFirstFree = true;
  give(0);
  // The elements are evaluated in order: the first purchase succeeds without diamonds, the next
  // price is still the first of the table, and the second purchase fails.
  expect([seller.buy(undefined), seller.price, seller.buy(undefined), held(Diamond)]).toEqual([true, 10, false, 0]);
});

test('the window tells whoever opened it whether energy was bought', async () => {
  const told: boolean[] = [];
  const open = async (diamonds: number) => {
    give(diamonds);
    seller.showView({ hasBuyPowerCall: (paid) => told.push(paid) });
    await stage.seconds(1);
    seller.getView()?.getNodeWithName('diamond_btn')?.emit('click');
    await stage.seconds(1);
  };
  await open(9);
  // 9 diamonds are one short of the price, so nothing is deducted, the window stays open and no
  // answer has been given yet.
  expect([told, seller.isViewVisible, held(Diamond)]).toEqual([[], true, 9]);
  seller.hideView();
  await stage.seconds(1);
  await open(10);
  // The false comes from closing the first window, the true from the purchase in the second, which
  // uses up all 10 diamonds.
  expect([told, held(Diamond)]).toEqual([[false, true], 0]);
});

test('hasty taps on a dry producer make one offer, and all of them hear of its end', async () => {
  let ended = 0;
  // The promises are not awaited here, so the second call arrives while the first offer is still
  // running and receives the same promise.
  for (let tap = 0; tap < 2; tap++) void seller.tryTriggerPowerGift().then(() => ended++);
  await stage.seconds(1);
  expect([seller.isViewVisible, ended]).toEqual([true, 0]);
  // Closing without a purchase answers false, which lets the offer run to its end.
  seller.hideView();
  await stage.seconds(1);
  expect(ended).toBe(2);
});
