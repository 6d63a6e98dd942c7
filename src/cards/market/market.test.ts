/*
 * Checks the card market at two levels. The first two tests question the controller directly about
 * the order of offers, the selection and the opening condition; the last two let time pass on a
 * stage and work with real windows. Each test starts from a fresh event with an open season, so
 * cards added in one test don't count in the next. The import of `./register` matters, since it
 * installs the delivery handler that the last test calls.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { type OpenEvent, openEvent } from '#activity/testing/openEvent';
import parts from '#content/prefabs/remote/-card/market/parts';
import { ZERO } from '#engine/math';
import '#framework/views/ViewAnimators';
import { createReward } from '#common/rewards/bundles';
import { SDKManager } from '#platform/SDKManager';
import { make } from '#schema/codec';
import { EnPayPointType, EnRewardType, PayOrderSchema } from '#schema/pb';
import { deliveryHandlerOf } from '#store/delivery/paidMoments';
import { CardController } from '../CardController';
import type { CardGroupData } from '../records/CardGroupData';
import { openSeason } from '../testing/openSeason';
import '../UserCardDataModel';
import './BuyCardView';
import { BuyCardViewController } from './BuyCardViewController';
import './MarketView';
import { MarketViewController } from './MarketViewController';
import './register';

let event: OpenEvent<CardController>;
let market: MarketViewController;
let groups: readonly CardGroupData[];

/** Adds all cards of the group except the last `missing` ones. */
function addCardsExcept({ cardDatas }: CardGroupData, missing: number): void {
  // For a group of 9 cards, `missing` 1 gives `slice(0, 8)`. With `missing` 0 the whole group is
  // added, which the shorter `slice(0, -missing)` would not do: it would return an empty list.
  for (const card of cardDatas.slice(0, cardDatas.length - missing)) card.addCount();
}

beforeEach(() => {
  event = openEvent(CardController);
  openSeason(event, 's0002');
  market = event.stage.controller(MarketViewController);
  groups = event.rules.curMatchData?.groupDatas ?? [];
});

it('offers cards of nearly complete groups first, and finds the groups that the selected cards complete', () => {
  const [far, near, nearest] = groups as [CardGroupData, CardGroupData, CardGroupData];
  // Complete groups offer nothing, so only the first three groups remain: one lacks 1 card, one
  // lacks 3, and `far` lacks all.
  for (const group of groups.slice(3)) addCardsExcept(group, 0);
  addCardsExcept(near, 3);
  addCardsExcept(nearest, 1);
  const cards = market.getShowCard();
  expect(cards.map(({ groupId }) => groupId)).toEqual([
    nearest.id,
    ...Array(3).fill(near.id),
    ...Array(far.cardDatas.length).fill(far.id),
  ]);
  // `others` starts at the second card, so `others[0]` to `others[2]` belong to `near`, and
  // `others[3]` is the first card of `far`.
  const [last, ...others] = cards;
  expect([last, others[0], others[3]].map((card) => card && market.nearnessOf(card))).toEqual([
    'best',
    'better',
    'none',
  ]);

  expect(others.slice(0, 3).map((card) => market.toggle(card))).toEqual([true, true, true]);
  // The three selected cards are exactly the three that `near` lacks, so this group counts as
  // completed.
  expect([market.getWillBringGroupIds(), market.getPrice()]).toEqual([[near.id], 18]);
  // A fourth card is refused, and the next expectation checks that the refusal leaves the
  // selection as it was.
  expect(market.toggle(last ?? expect.fail())).toBe(false);
  expect(market.selectDatas).toEqual(others.slice(0, 3));
  expect(market.getBuyReward().map(({ itemId }) => itemId)).toEqual(others.slice(0, 3).map(({ id }) => id));
});

it('is open in the last days of a season if cards are missing and the platform has payment', () => {
  const isOpen = () => market.marketIsOpen();
  // The market also asks for payment, so the getter is replaced to make missing cards the only
  // condition that changes between the two checks.
  const sells = vi.spyOn(SDKManager.Pay, 'hasPay', 'get').mockReturnValue(true);
  expect(isOpen()).toBe(true);
  for (const group of groups) addCardsExcept(group, 0);
  expect(isOpen()).toBe(false);
  sells.mockRestore();
});

it('ignores the second tap of a double tap on "select", which would hit "buy"', async () => {
  const { stage } = event;
  // The purchase itself is replaced, so the test only counts how often it would have started.
  const buy = vi.spyOn(market, 'buySelected').mockResolvedValue(undefined as never);
  for (const [name, draft] of Object.entries(parts)) stage.prefab(`remote/-card/market/${name}`, draft);
  market.showView();
  await stage.seconds(1);
  // Looked up at each tap instead of once, so that a button that has moved or appeared since is
  // hit where it is now.
  const positionOf = (name: 'select_btn' | 'buy_button') =>
    market.getView()?.getNodeWithName(name)?.worldPosition ?? ZERO;
  stage.tap(positionOf('select_btn'));
  // The second tap follows after 0.2 seconds: it must neither buy nor change the selection of one
  // card.
  await stage.seconds(0.2);
  stage.tap(positionOf('buy_button'));
  expect([market.selectDatas.length, buy.mock.calls.length]).toEqual([1, 0]);
  // After one more second, a tap at the button's position counts as deliberate and buys.
  await stage.seconds(1);
  stage.tap(positionOf('buy_button'));
  expect(buy).toHaveBeenCalledTimes(1);
});

it('shows the cards of two purchases one after another', async () => {
  const { stage } = event;
  const cardWindow = stage.controller(BuyCardViewController);
  // The spy still calls the real `showView`, so the window opens and can be closed below.
  const opened = vi.spyOn(cardWindow, 'showView');
  const cards = market.getShowCard().slice(0, 2);
  for (const { id } of cards) {
    const rewards = [createReward(EnRewardType.REWARD_TYPE_CARD, id, 1)];
    deliveryHandlerOf(EnPayPointType.MARKET_CARD)?.show?.(make(PayOrderSchema, { rewards }));
  }
  // This is early enough although both deliveries have been handled: the handler opens its window
  // in a `then` callback, which can't run before the first `await`.
  for (const [name, draft] of Object.entries(parts)) stage.prefab(`remote/-card/market/${name}`, draft);
  const shown = () => opened.mock.calls.map(([list]) => list);
  await stage.seconds(1);
  // The second window waits for the promise of the first, so one call is expected until `hideView`
  // closes it.
  expect(shown()).toEqual([[cards[0]]]);
  cardWindow.hideView();
  await stage.seconds(1);
  expect(shown()).toEqual([[cards[0]], [cards[1]]]);
});
