/*
 * Runs the gift box controller with the game's tables and a save in memory. The tests set the time
 * by hand and call refresh() themselves, as the controller's loop would, so hours pass at once.
 * Each test starts at START with a non-paying player of level 12 and videos available, and changes
 * one of these to reach other cases.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { PlayerPayTagManager, UserPayTypeID } from '#common/pay/PlayerPayTagManager';
import { ClientConfigManager } from '#config/ClientConfigManager';
import { GiftBoxsModel } from '#config/generated/models';
import { PlayerManager } from '#data/PlayerManager';
import { BaseManager } from '#framework/classes/BaseManager';
import { registerClass } from '#framework/classes/registry';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { TickManager } from '#framework/time/TickManager';
import { Stage } from '#hosts/headless/Stage';
import { readConfig } from '#tools/schema/packConfig';
import { AdGiftBoxViewController } from './AdGiftBoxViewController';
import { AdGiftType } from './giftKinds';

const tables = readConfig(['content/tables']);
const HOUR = 3600;
/** Unix time in seconds, at 10:00 in the game's time zone. */
const START = Date.UTC(2026, 5, 1, 2) / 1000;

const ads = { has: true };

/**
 * Takes the place of the video manager, so hasVideos() in the controller follows ads.has.
 */
@registerClass('GameAdManager')
class Videos extends BaseManager {
  getHasVideoAd = () => ads.has;
}

let boxes: AdGiftBoxViewController;

const goTo = (time: number): void => TickManager.syncTimestamp(time);
const save = () => {
  const data = PlayerManager.instance?.userData;
  if (!data) throw new Error('There is no save.');
  return data;
};
/** Does what the game does every second, and returns true if the entrance is visible. */
const tickAt = (time: number): boolean => {
  goTo(time);
  boxes.refresh();
  return boxes.buttonCanShow();
};
const kinds = () => boxes.randomRewards.map((id) => GiftBoxsModel.getModelById(id)?.type);

beforeEach(() => {
  const stage = new Stage();
  for (const type of [PlayerPayTagManager, Videos]) stage.entry.addManager<BaseManager>(type);
  stage.entry.addManager(PlayerManager);
  ClientConfigManager.override(tables);
  vi.spyOn(PlayerManager, 'sync').mockImplementation(() => {});
  PlayerPayTagManager.userPayTag = UserPayTypeID.NoPayUser;
  ads.has = true;
  goTo(START);
  save().playerData.level = 12;
  boxes = stage.controller(AdGiftBoxViewController);
  // Stores START as the start time and begins the loop, which may already draw a first set.
  boxes.onGameStart();
});

test('fills six boxes for one hour, again after twelve hours, and at most twice a day', () => {
  const { Power, Diamond, Prop } = AdGiftType;
  expect(tickAt(START)).toBe(true);
  expect(kinds()).toEqual([Power, Power, Power, Diamond, Diamond, Prop]);
  expect(new Set(boxes.randomRewards).size).toBe(6);
  // The last second counts: the entrance is visible at START + 3600 and gone at 3601. The next set
  // needs the full 12 hours, so one second less is too early.
  expect([tickAt(START + HOUR), tickAt(START + HOUR + 1), tickAt(START + 12 * HOUR - 1)]).toEqual([true, false, false]);
  // At 24 hours the pause is long enough again, but two sets were drawn, so the limit holds until
  // refreshCount() sets the count to 0.
  expect([tickAt(START + 12 * HOUR), tickAt(START + 24 * HOUR)]).toEqual([true, false]);
  boxes.refreshCount();
  expect(tickAt(START + 24 * HOUR)).toBe(true);
});

test('grants each of the six rewards once when all boxes are opened', () => {
  tickAt(START);
  const before = save().resData.getResourceByType(ResourceType.Power);
  // Sorted on both sides, because rewards are drawn in random order.
  const wanted = boxes.contents.map(({ type, itemId, amount }) => `${type}/${itemId}/${amount}`).sort();
  const opened = [3, 0, 5, 1, 4, 2].map((index) => boxes.openBox(index));
  expect(opened.map((reward) => `${reward?.type}/${reward?.itemId}/${reward?.amount}`).sort()).toEqual(wanted);
  expect(save().resData.getResourceByType(ResourceType.Power)).toBeGreaterThan(before);
  // Nothing is left to draw, so a seventh opening returns undefined. The list still has six ids,
  // because it adds those of the opened boxes to the remaining ones.
  expect([boxes.openBox(0), boxes.randomRewards.length]).toEqual([undefined, 6]);
  expect(boxes.userAdGiftBoxData.boxs.every(({ state }) => state)).toBe(true);
});

test('offers no boxes if the device has no videos or the player level is too low', () => {
  // Goes back to the state before any set, as the setup may have drawn one. endShowTime stays 0
  // only if no refresh takes place.
  boxes.userAdGiftBoxData.endShowTime = 0;
  boxes.userAdGiftBoxData.refreshTime = 0;
  ads.has = false;
  expect(tickAt(START)).toBe(false);
  ads.has = true;
  save().playerData.level = 5;
  expect(tickAt(START)).toBe(false);
  expect(boxes.userAdGiftBoxData.endShowTime).toBe(0);
});

test('shows paying players the entrance after ten minutes, and never opens the window automatically for them', () => {
  PlayerPayTagManager.userPayTag = UserPayTypeID.LittlePayUser;
  // The forced refresh clears the release mark, so the wait counts from START: 599 seconds are too
  // few, 600 are enough.
  boxes.refresh(true);
  expect([tickAt(START + 599), tickAt(START + 600), boxes.isAutoShowView(true)]).toEqual([false, true, false]);
});

test('opens the window automatically if the energy is low or the player pauses, at most every ten minutes', () => {
  tickAt(START);
  const energy = (amount: number) => save().resData.setResourceByType(ResourceType.Power, amount);
  energy(6);
  // The energy limit is 5, so 6 is too much unless the call is forced.
  expect([boxes.isAutoShowView(), boxes.isAutoShowView(true)]).toEqual([false, true]);
  energy(5);
  expect(boxes.isAutoShowView()).toBe(true);
  // Set by hand, since isAutoShowView() checks the pause but doesn't record a window.
  boxes.lastShowTime = START;
  goTo(START + 599);
  expect(boxes.isAutoShowView(true)).toBe(false);
  goTo(START + 600);
  expect(boxes.isAutoShowView(true)).toBe(true);
});
