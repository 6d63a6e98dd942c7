/*
 * Tests the special cards through StoreHotSaleController on a headless stage. Before each test, a
 * new stage and controller are made and the clock is set to START. The tests then move the clock
 * with `goTo` and give the player cards with `hold`. Card times are relative to the clock at that
 * moment, so the order of these two calls matters. Importing `register` sets the condition of the
 * red dot that one test asks for.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { StoreCardView as Page, WEEKLY_PASS_ENTRENCE, WEEKLY_PASS_TRIGGER_SCENE } from '#common/pay/storeCards';
import { RedDotManager } from '#common/redDots/RedDotManager';
import { RedDotType } from '#common/redDots/RedDotType';
import { packNumber } from '#config/packNumber';
import { PlayerManager } from '#data/PlayerManager';
import { hasVipRights, isWeeklyPassValid } from '#data/saveMoments';
import { sendTables } from '#data/testing/sendTables';
import { Label } from '#engine/components/Label';
import { EventName } from '#framework/constants/GameEnum';
import { EventManager } from '#framework/hooks/EventManager';
import { TickManager } from '#framework/time/TickManager';
import { TipsManager } from '#framework/views/TipsManager';
import type { Stage } from '#hosts/headless/Stage';
import { EnStoreCardType as Card } from '#schema/pb';
import { GiftPackController } from '../packs/GiftPackController';
import { OfferStage } from '../testing/OfferStage';
import { StoreHotSaleController } from './StoreHotSaleController';
import { StoreHotSaleQuickViewController } from './StoreHotSaleQuickViewController';
import './VipRewardView';
import { VipRewardViewController } from './VipRewardViewController';
import './register';

/**
 * `vi.mock` is moved above the imports, so the mock that its factory uses must be hoisted too.
 */
const claimFromServer = vi.hoisted(() => vi.fn());
// Replaces only `claimFromServer`. The other exports of the module, such as `isInSave`, stay real.
vi.mock('#common/rewards/serverRewards', async (load) => ({ ...(await load<object>()), claimFromServer }));

const { STORE_CARD_TRY: TRY, STORE_CARD_AD: AD, STORE_CARD_VIP: VIP, STORE_CARD_WEEK: WEEK } = Card;
const HOUR = 3600;
const DAY = 24 * HOUR;
/** Unix time in seconds, at 10:00 in the game's time zone. */
const START = Date.UTC(2026, 5, 1, 2) / 1000;

let stage: Stage;
let cards: StoreHotSaleController;
let now: number;

/**
 * Keeps `now` and the game clock equal: `record` counts from `now`, while the tested code reads
 * TickManager.
 */
const goTo = (time: number): void => {
  now = time;
  TickManager.syncTimestamp(time);
};
/**
 * `from` and `to` are seconds relative to `now`, but `claimDates` are absolute times.
 */
const record = (cardType: Card, from: number, to: number, claimDates: readonly number[] = []) => ({
  cardType,
  startTime: now + from,
  endTime: now + to,
  claimDates,
});
const hold = (...held: Parameters<typeof record>[]): void =>
  cards.updateStoreCards(
    held.map((each) => record(...each)),
    false,
  );

beforeEach(() => {
  stage = new OfferStage(1).stage;
  goTo(START);
  cards = stage.controller(StoreHotSaleController);
});

test('gives the advantages of each card until it expires', () => {
  // In this order: skipping ads, the card rights, the same rights as asked by the save, and the
  // weekly pass.
  const rights = () => [cards.canSkipAd(), cards.hasRights(), hasVipRights.ask(), isWeeklyPassValid.ask()];
  const none = [false, false, false, false];
  expect(rights()).toEqual(none);
  hold([TRY, 0, DAY]);
  expect(rights()).toEqual([true, true, true, false]);
  // This is exactly the `endTime` of the trial card, so its last second is already too late for
  // the rights. The card still counts as bought.
  goTo(START + DAY);
  expect([rights(), cards.isTryCardBuied()]).toEqual([none, true]);
  hold([VIP, 0, DAY], [WEEK, 0, DAY]);
  expect(rights()).toEqual([false, true, true, true]);
  goTo(START + 3 * DAY);
  // The end lies one second before the start, yet the card gives its advantage: an ad card does
  // not expire by `endTime`. It skips ads but gives no other rights.
  hold([AD, 0, -1]);
  expect(rights()).toEqual([true, false, false, false]);
});

test('reports the end of a trial card once, even if it was bought during this session', async () => {
  let told = 0;
  stage.entry.getManager(EventManager)?.addListener(EventName.TRY_CARD_OVERDUE, () => told++);
  hold([TRY, 0, 3]);
  await stage.seconds(2);
  expect(told).toBe(0);
  // Six seconds have now passed for a card of three. The spare time would let a repeated event
  // raise `told` to 2.
  await stage.seconds(4);
  expect(told).toBe(1);
});

test('shows the days of a VIP card before and after today, and which ones were claimed', () => {
  expect(cards.vipDailyInfos()).toHaveLength(30);
  expect(cards.vipDailyInfos().some(({ valid }) => valid)).toBe(false);
  // The card runs from 9:00 three days ago to 9:00 in five days, which touches 9 calendar days.
  // The claim two days ago belongs to the second of them, hence the 1 at the second place below.
  hold([VIP, -3 * DAY - HOUR, 5 * DAY - HOUR, [START - 2 * DAY]]);
  const days = cards.vipDailyInfos();
  expect(days.map(({ timestamp }) => (timestamp - START) / DAY)).toEqual([-3, -2, -1, 0, 1, 2, 3, 4, 5]);
  expect(days.map(({ claimed }) => Number(claimed)).join('')).toBe('010000000');
  // The card lasts 200 days, but the calendar stops at 60.
  hold([VIP, -100 * DAY, 100 * DAY]);
  expect(cards.vipDailyInfos()).toHaveLength(60);
});

test('shows a new price of the VIP card in the open calendar', async () => {
  const calendar = stage.controller(VipRewardViewController);
  calendar.showView();
  await stage.seconds(1);
  const shownPrice = () => calendar.getView()?.boundNode.find('price')?.getComponent(Label)?.text;
  // The expected price comes from the table, so the test does not depend on a certain amount. The
  // defaults only satisfy the types.
  const { id = '', price = 0 } = cards.monthCardHotsellModel ?? {};
  expect(shownPrice()).toBe(`￥${price}`);
  // The window stays open while the new table arrives, so the label must change without another
  // `showView`.
  await sendTables({ hotsells: [{ id, price: price + 6 }] });
  expect(shownPrice()).toBe(`￥${price + 6}`);
});

test('reminds once a day, three times after a trial card and seven times after a VIP card, and counts again after a new card', () => {
  // Goes through 12 days in a row and counts those on which a reminder was due and `remind` ended
  // it for that day.
  const remindedOn = (isDue: () => boolean, remind: () => void) =>
    Array.from({ length: 12 }, (_, day) => {
      // Starts 20 days after START, when each card used in this test has expired.
      goTo(START + (day + 20) * DAY);
      const due = isDue();
      if (due) remind();
      return due && !isDue();
    }).filter(Boolean).length;
  hold([TRY, 0, DAY]);
  expect(
    remindedOn(
      () => cards.shouldRemindUserBuyVip(),
      () => cards.remindUserBuyVip(),
    ),
  ).toBe(3);
  const renewals = () =>
    remindedOn(
      () => cards.shouldRemindUserRenewalVip(),
      () => cards.remindUserRenewalVip(),
    );
  goTo(START);
  hold([VIP, 0, 2 * DAY + HOUR]);
  // The remaining 2 days and 1 hour count as 3 days, and the renewal reminder is due before the
  // card ends.
  expect([cards.daysToOverdue(), cards.shouldRemindUserRenewalVip()]).toEqual([3, true]);
  // The first pass uses up all seven reminders, so the second pass over the same days finds none.
  expect([renewals(), renewals()]).toEqual([7, 0]);
  goTo(START);
  // This card ends at another time than the last one, so it counts as new and gets seven reminders
  // of its own.
  hold([VIP, 0, DAY]);
  expect(renewals()).toBe(7);
});

test('shows the remaining time of the weekly pass, and reminds the player once on its last day or later', () => {
  // In this order: the remaining time as text, whether the reminder is due, and whether the red
  // dot is due.
  const passes = () => [cards.getRemainingTime(), cards.isWeeklyPassAutoShow(), cards.isWeeklyPassRed()];
  expect(passes()).toEqual(['', false, true]);
  hold([WEEK, 0, 3 * DAY + HOUR]);
  expect(passes()).toEqual(['3', false, false]);
  // 25 hours are left. That is one whole day, so the red dot is due, but the reminder waits until
  // less than 24 hours remain.
  goTo(START + 2 * DAY);
  expect(passes()).toEqual(['1', false, true]);
  // The pass ends at START + 3 days + 1 hour, so 5 hours minus 57 seconds are left: 17943 seconds,
  // or 4:59:03. No whole day remains, so the red dot is gone.
  goTo(START + 3 * DAY - 4 * HOUR + 57);
  expect(passes()).toEqual(['4:59:03', true, false]);
  // Asking for the opening also records the reminder, which is why it is not due again after the
  // end below.
  expect(cards.getWeeklyPassViewOpenData()).toEqual({
    StoreCardView: Page.WeelyPass,
    triggerScene: WEEKLY_PASS_TRIGGER_SCENE.hasOneDay,
    entrence: WEEKLY_PASS_ENTRENCE.oneDayPopUp,
  });
  goTo(START + 4 * DAY);
  // The renewal mark stays false, because the only reminder came while the pass was still running.
  expect([passes(), cards.weeklyViewIsRenew]).toEqual([['', false, false], false]);
});

test('shows the red dot of the weekly pass only from the level that unlocks its page', () => {
  const isCalling = (level: number) => {
    Object.assign(PlayerManager.instance?.userData.playerData ?? {}, { level });
    return RedDotManager.showFactor(RedDotType.WeeklyPass);
  };
  // `offersWeeklyPass` compares with `>`, so a level equal to the limit is not enough. The player
  // has no pass and has not seen the offer today, so the level alone decides here.
  expect([5, 6].map(isCalling)).toEqual([false, true]);
});

// Each row has the outcome of the first claim and the text that the player must see.
test.each([
  ['refused', 'fail_receice_rank_reward'],
  ['unanswered', 'UI_wlyc'],
])(
  'shows a message if the claim of a missed day is %s, and repeats it without another video',
  async (outcome, words) => {
    const told: string[] = [];
    vi.spyOn(TipsManager, 'instance', 'get').mockReturnValue({ show: (text: string) => told.push(text) } as never);
    hold([VIP, -3 * DAY, 5 * DAY]);
    const yesterday = START - DAY;
    expect(cards.isVipDailyRewardPending(yesterday)).toBe(false);
    // Code 1 must not mean that the reward was already granted, or the refused claim would count
    // as a success.
    claimFromServer.mockResolvedValueOnce({ outcome, code: 1 });
    expect(await cards.requestGetStoreCardReward(VIP, yesterday)).toBe(false);
    // A failed claim stays pending, which lets the player repeat it without another video.
    expect([told, cards.isVipDailyRewardPending(yesterday)]).toEqual([[words], true]);
    // The result of a claim is read from the card's `claimDates`, so the answer must contain the
    // claimed day.
    const cardData = record(VIP, -3 * DAY, 5 * DAY, [yesterday]);
    claimFromServer.mockResolvedValueOnce({ outcome: 'granted', content: { cardData } });
    expect(await cards.requestGetStoreCardReward(VIP, yesterday)).toBe(true);
    // Still one message: the successful claim adds none and ends the pending state.
    expect([told.length, cards.isVipDailyRewardPending(yesterday)]).toEqual([1, false]);
  },
);

test('sorts cards that the player does not own before the others', () => {
  // Sorts by falling weight, so the page with the highest weight comes first.
  const order = () =>
    [Page.Try, Page.Vip, Page.Ad, Page.WeelyPass].sort((a, b) => cards.weightForView(b) - cards.weightForView(a));
  expect(order()).toEqual([Page.Try, Page.WeelyPass, Page.Vip, Page.Ad]);
  hold([TRY, 0, DAY], [WEEK, 0, DAY]);
  // The two owned cards move to the end, and each pair keeps its order from before.
  expect(order()).toEqual([Page.Vip, Page.Ad, Page.Try, Page.WeelyPass]);
});

test('delays the next gift pack on the board after a card was offered automatically', () => {
  const window = stage.controller(StoreHotSaleQuickViewController);
  // Stops the window from really opening, while the code around the call still runs.
  const open = vi.spyOn(window, 'showView').mockReturnValue();
  goTo(START + DAY);
  expect(GiftPackController.giftPackViewTaskPredicate()).toBe(true);
  window.showRightsWhenOnlineIntervalEnough();
  expect(open).toHaveBeenCalledOnce();
  expect(GiftPackController.giftPackViewTaskPredicate()).toBe(false);
  // The pause is in seconds and counts from the offer. One second more puts the clock safely past
  // its end.
  goTo(START + DAY + packNumber('packsPause') + 1);
  expect(GiftPackController.giftPackViewTaskPredicate()).toBe(true);
});
