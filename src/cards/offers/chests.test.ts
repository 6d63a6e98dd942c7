/*
 * Follows the diamond offer through a failed purchase, a successful one, a refused repeat and the
 * start of a new day. It uses the controller without a window and takes the price from the
 * configured offer, so the expectations are written as multiples of that price.
 */
import { expect, test, vi } from 'vitest';
import { newDay } from '#activity/day/newDay';
import { openEvent } from '#activity/testing/openEvent';
import { EventName } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { EventManager } from '#framework/hooks/EventManager';
import { TipsManager } from '#framework/views/TipsManager';
import { CardController } from '../CardController';
import '../register';
import '../UserCardDataModel';
import { type ChestOffer, VideoChestViewController } from './VideoChestViewController';

test('sells a box for diamonds once a day, if the player has enough diamonds', () => {
  const { stage, save } = openEvent(CardController);
  const chests = stage.controller(VideoChestViewController);
  // Records the messages instead of showing them.
  const toast = vi.spyOn(TipsManager.prototype, 'show').mockImplementation(() => {});
  const offer = chests.updateData().find(({ expendType }) => expendType === ResourceType.Diamond) as ChestOffer;
  const item = offer.rewards[0]?.itemId ?? '';
  const diamonds = (amount: number) => save.resData.setResourceByType(ResourceType.Diamond, amount);
  // A function, so that each call reads the current values: diamonds, whether the box waits among
  // the unclaimed items, and purchases left.
  const state = () => [
    save.resData.getResourceByType(ResourceType.Diamond),
    save.unclaimedData.unclaimedItemData.has(item),
    chests.countLeftToday(offer),
  ];
  // One diamond short: nothing is taken, no box arrives, and the purchase for today is still left.
  diamonds(offer.expendNumber - 1);
  chests.buy(offer);
  expect([state(), toast.mock.calls]).toEqual([[offer.expendNumber - 1, false, 1], [['tishi_nodiamond']]]);
  // Enough for three boxes, so only the daily limit can stop the second call. One price is taken,
  // and two remain.
  diamonds(3 * offer.expendNumber);
  chests.buy(offer);
  chests.buy(offer);
  expect(state()).toEqual([2 * offer.expendNumber, true, 0]);
  const left: number[] = [];
  // Reads the count while the event is being handled, which shows that the counter was reset
  // before the views are told to redraw.
  const redraw = () => left.push(chests.countLeftToday(offer));
  stage.entry.getManager(EventManager)?.addListener(EventName.CARD_VIDEO_CHEST_CHANGE, redraw);
  newDay.emit();
  expect(left).toEqual([1]);
});
