/*
 * Buys store cards on headless game pages and claims their daily reward, then compares the answers
 * with the diamonds on the page and the reward windows shown. `open` builds a page with its
 * controller, and `withMonthCard` adds a bought card, from which most scenarios start. Time comes
 * from the server's clock, so moving that clock changes the day being claimed. `rewardWindows` is
 * replaced whenever `open` runs, so windows of an earlier page no longer count.
 */
import { expect, test } from 'vitest';
import { StoreCard } from '#common/pay/storeCards';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { MemoryStore } from '#hosts/headless/HeadlessHost';
import { EnStoreCardType as Card, EnMid } from '#schema/pb';
import { eventually } from '#server/testing/eventually';
import type { StoreHotSaleController } from '#store/cards/StoreHotSaleController';
import type { Handler } from '../requests/Request';
import { changeHandler, grantInResponse } from './changeHandler';
import { cutAt } from './cutAt';
import { freshServer } from './freshServer';
import type { GamePage } from './GamePage';
import { preparePurchases } from './preparePurchases';

const { Diamond } = ResourceType;
const MID = EnMid.MID_NC_GET_STORE_CARD_REWARD;
const VIP = Card.STORE_CARD_VIP;
/**
 * In seconds, the unit in which the tests move the server's clock and name the time of a claim.
 */
const DAY = 86_400;
/** Diamonds that the card gives each day. */
const DIAMONDS = 8;

const game = freshServer();
/** Amounts of the rewards in each reward window that was shown. */
let rewardWindows: readonly number[][];

interface Player {
  readonly page: GamePage;
  readonly cards: StoreHotSaleController;
}

async function open(device?: MemoryStore): Promise<Player> {
  const page = await game.openPage(device);
  rewardWindows = (await preparePurchases(page)).rewardWindows;
  const { StoreHotSaleController } = await import('#store/cards/StoreHotSaleController');
  const cards = new StoreHotSaleController();
  page.controllers.set('StoreHotSaleController', cards);
  cards.onInit();
  return { page, cards };
}

/**
 * Waits for the card as well as for the answer of the purchase, because a claim needs a card that
 * is already valid.
 */
async function withMonthCard(device?: MemoryStore): Promise<Player> {
  const player = await open(device);
  expect(await player.cards.buyVip(StoreCard.Month)).toEqual({ isSuccess: true });
  await eventually(() => expect(player.cards.isVipValid()).toBe(true));
  return player;
}

const now = () => game.server.world.clock.now();
/**
 * The default time is read anew at each call, so a claim after `forwardClock` is for the new day.
 */
const claim = ({ cards }: Player, time = now()) => cards.requestGetStoreCardReward(VIP, time);
/** Number of reward windows with the card's daily reward. */
const shownRewards = () => rewardWindows.filter(([amount]) => amount === DIAMONDS).length;
const diamonds = ({ page }: Player) => page.amount(Diamond);

test('grants the daily reward of a month card once for each day', async () => {
  const player = await withMonthCard();
  const before = diamonds(player);
  const answers: boolean[] = [];
  for (let day = 0; day < 30; day++) {
    const time = now();
    // Two claims run at the same time and a third follows one second later. All three must answer
    // true, although together they add 8 diamonds.
    answers.push(...(await Promise.all([claim(player, time), claim(player, time)])), await claim(player, time + 1));
    game.server.controls.forwardClock(DAY);
  }
  expect([answers.every(Boolean), diamonds(player) - before]).toEqual([true, 30 * DIAMONDS]);
  expect(shownRewards()).toBe(30);
  // With the purchase on day 0, the loop has ended on day 30. This moves the clock to day 31, when
  // the claim is refused and the total stays at 30 * 8 = 240.
  game.server.controls.forwardClock(DAY);
  expect([await claim(player), diamonds(player) - before]).toEqual([false, 30 * DIAMONDS]);
});

test('grants missed days, but no future days and no days before the card', async () => {
  const player = await withMonthCard();
  const before = diamonds(player);
  game.server.controls.forwardClock(3 * DAY);
  // The clock is at day 3 of the card, so these are the days -1, 0, 1, 3 and 4. The three in the
  // middle are granted, which gives 24 diamonds.
  const days = [-4, -3, -2, 0, 1].map((day) => now() + day * DAY);
  const answers: boolean[] = [];
  for (const day of days) answers.push(await claim(player, day));
  expect([answers, diamonds(player) - before]).toEqual([[false, true, true, true, false], 3 * DIAMONDS]);
});

test('grants and shows a daily reward once if the response was lost', async () => {
  const player = await withMonthCard();
  const before = diamonds(player);
  game.server.controls.loseNextResponse(MID);
  // The first tap loses its response and the second repeats the claim. The same values must hold
  // after both taps.
  for (let tap = 0; tap < 2; tap++)
    expect([await claim(player), diamonds(player) - before, shownRewards()]).toEqual([true, DIAMONDS, 1]);
});

test('grants a daily reward once if the response was lost and the page crashed', async () => {
  const player = await withMonthCard();
  const before = diamonds(player);
  game.server.controls.loseNextResponse(MID);
  // Not awaited, because the page has to crash while the claim is still open.
  void claim(player);
  const claimed = () => game.server.accounts.find(player.page.uid)?.claimed;
  await eventually(() => expect(claimed()).toContainEqual(expect.stringContaining('card')));
  player.page.crash();

  const again = await open();
  // The response never reached the crashed page, so the new page does not know about the claim
  // yet, although the server has recorded it.
  expect(again.cards.isVipDailyRewardClaimedToday()).toBe(false);
  expect([await claim(again), await claim(again), diamonds(again) - before]).toEqual([true, true, DIAMONDS]);
  expect(shownRewards()).toBe(1);
});

test.each([
  ['the save on the server', (handler: Handler) => handler],
  ['the response', grantInResponse],
])(
  'grants a daily reward once if the server adds it to %s, and the tablet claims it after a lost request of the phone',
  async (_, change) => {
    changeHandler(MID, change);
    const [phoneStore, tabletStore] = [new MemoryStore(), new MemoryStore()];
    const phone = await withMonthCard(phoneStore);
    const before = diamonds(phone);
    cutAt(game.server, phone.page, MID, false);
    expect(await claim(phone)).toBe(false);
    // The tablet starts from the server save, so the month card must be there before the phone
    // closes.
    await eventually(async () => expect(await phone.page.game.PlayerManager.upload()).toBe(true));
    phone.page.close();

    tabletStore.set('com.socket.account', phoneStore.get('com.socket.account') ?? expect.fail('no account'));
    const tablet = await open(tabletStore);
    expect(await claim(tablet)).toBe(true);
    await eventually(async () => expect(await tablet.page.game.PlayerManager.upload()).toBe(true));
    tablet.page.close();

    const again = await open(phoneStore);
    game.server.controls.loseNextResponse(MID);
    // The answers are ignored. What counts is that the phone ends with the 8 diamonds of the
    // tablet's claim and no more.
    for (let tap = 0; tap < 3; tap++) await claim(again);
    expect([diamonds(again) - before, again.cards.isVipDailyRewardClaimedToday()]).toEqual([DIAMONDS, true]);
  },
);

test('grants nothing to a device that does not know that the day was claimed, and updates it', async () => {
  const player = await withMonthCard();
  const stale = player.cards.vipCardInfo();
  await claim(player);
  // Read after the first claim, so the second claim must add 0.
  const before = diamonds(player);
  if (stale) player.cards.updateStoreCards([stale], false);
  // The order matters: the page must still regard the day as unclaimed when the second claim
  // starts.
  expect([player.cards.isVipDailyRewardClaimedIn(now()), await claim(player)]).toEqual([false, true]);
  expect([diamonds(player) - before, shownRewards()]).toEqual([0, 1]);
});

test('sells the trial card once', async () => {
  const { cards } = await open();
  expect(await cards.buyTryCard()).toEqual({ isSuccess: true });
  await eventually(() => expect(cards.isTryCardBuied()).toBe(true));
  expect(await cards.buyTryCard()).toEqual({ isSuccess: false });
});
