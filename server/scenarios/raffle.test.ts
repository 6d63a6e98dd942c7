/*
 * Checks that raffle tickets and their prizes reach the player once, whether the tickets come from
 * a pass level or a bought pack. open starts a page with both the pass and the raffle controller,
 * and the tests then earn or buy tickets, move the clock around the draw and compare ticket and
 * energy amounts. Two helpers change table data first, because the tests need tickets in places
 * where the tables have none. The variable luck feeds the server's random source, which makes the
 * prize level predictable.
 */
import { expect, test, vi } from 'vitest';
import { createReward } from '#common/rewards/bundles';
import { ResourceType } from '#framework/constants/ResourceDefine';
import type { BasePassCardViewController } from '#pass/BasePassCardViewController';
import { PassReward } from '#pass/PassReward';
import { EnMid, EnPayPointType, EnRewardType } from '#schema/pb';
import { eventually } from '#server/testing/eventually';
import { openEvents } from '#tools/openEvents';
import { freshServer, tables } from './freshServer';
import type { GamePage } from './GamePage';
import { buy, preparePurchases } from './preparePurchases';

/* Raffle tickets from a pass and from packs, on pages that lose responses. */

/** Index of the first level with a ticket. */
const SECOND = 1;
/**
 * The experience that the tests give the pass before passCardUpLevel, so that the level at SECOND
 * can be claimed.
 */
const POINTS = tables.valentinePasss[SECOND]?.bpPoint ?? 0;
const DAY = 86_400;

/**
 * The server's random function reads this variable on each call, so an assignment in a test takes
 * effect from the next draw on.
 */
let luck = 0;
const game = freshServer((server) => server.controls.setEvents([...(openEvents('50') ?? [])]), {
  random: () => luck,
});

async function open() {
  const page = await game.openPage();
  await preparePurchases(page);
  const { ActivityManager } = await import('#activity/ActivityManager');
  const { classByName } = await import('#framework/classes/registry');
  const { LoverRaffleController } = await import('#events/raffle/LoverRaffleController');
  await import('#pass/register');
  const { instance } = page.game.Entry;
  const Pass = classByName('LoverPassCardViewController') as (new () => BasePassCardViewController) | undefined;
  // expect.fail throws. The return is there for the type checker, which then knows that both
  // values are defined below.
  if (!instance || !Pass) return expect.fail('the game has not started');
  // The page's event list is copied from the server's world, with the ids turned into strings. It
  // is set before the controllers start.
  ActivityManager.data = game.server.world.events.map((event) => ({ ...event, activityId: String(event.activityId) }));
  instance.addManager(ActivityManager);
  page.save.userData.playerData.level = 20;
  const pass = instance.addController(Pass);
  const raffle = instance.addController(LoverRaffleController);
  page.controllers.set('LoverRaffleController', raffle);
  pass.gameStart();
  raffle.gameStart();
  return { page, pass, raffle };
}

/** Adds tickets to the pack "180162", because no pack in the tables contains any. */
function putTicketsIntoPack(): void {
  const pack = [createReward(EnRewardType.REWARD_TYPE_LOVER_REWARD_TICKET, '', 3)];
  const { tables: serverTables } = game.server;
  // The original method is bound before the spy replaces it. Calling serverTables.bundle inside
  // the mock would call the mock again without end.
  const bundle = serverTables.bundle.bind(serverTables);
  vi.spyOn(serverTables, 'bundle').mockImplementation((id) => (id === '1205362' ? pack : bundle(id)));
}

/** Adds two tickets to the high track of the pass, because no paid track in the tables contains any. */
function putTicketsIntoTrack(): void {
  // The row is changed in place in the imported tables and in the server's own, so that page and
  // server agree on the gift. The test calls this before it opens the page.
  for (const row of [tables.valentinePasss[SECOND], game.server.tables.rows('valentinePasss')[SECOND]])
    Object.assign(row ?? expect.fail('no level'), { kelaoGift: '1250004' });
}

const tickets = (page: GamePage) => page.amount(ResourceType.LoverRewardTicket);

test('grants the ticket and reward of a level once if the first response was lost', async () => {
  const { page, pass, raffle } = await open();
  pass.passCardData.exp = POINTS;
  pass.passCardUpLevel();
  const energy = page.amount(ResourceType.Power);
  game.server.controls.loseNextResponse(EnMid.MID_NC_LEVEL_TICKET_VALENTINE);
  await expect(pass.claimReward(SECOND, PassReward.Normal)).rejects.toThrow('接口请求失败');
  // The failed claim has already brought the ticket, but not the energy.
  expect([tickets(page), page.amount(ResourceType.Power) - energy]).toEqual([1, 0]);
  // Two more taps on the same level must add 15 energy together. If both granted it, the
  // difference would be 30, and a second ticket would show in the count.
  for (let tap = 0; tap < 2; tap++) await pass.claimReward(SECOND, PassReward.Normal);
  expect([tickets(page), page.amount(ResourceType.Power) - energy]).toEqual([1, 15]);
  expect((await raffle.loadState(true))?.ticketList).toHaveLength(1);
});

test('sends the prize by mail to a player who bought tickets but never opened the raffle', async () => {
  const { page } = await open();
  const account = () => game.server.accounts.find(page.uid) ?? expect.fail('no account');
  putTicketsIntoPack();
  await buy(page, '180162', EnPayPointType.ACTIVITY_GIFT);
  await eventually(() => expect(account().orders.map(({ state }) => state)).toEqual(['finished']));
  luck = 0;
  game.server.controls.forwardClock(30 * DAY);
  // This test never calls loadState on the raffle, so the prize for the three tickets has to come
  // from the login updates, 30 days after the purchase.
  const { mails } = game.server.rankings.withLoginUpdates(account()).social;
  expect(mails.filter(({ title }) => title.includes('奖券')).map(({ rewards }) => rewards[0]?.amount)).toEqual([60]);
});

// The days lie on either side of the draw. The last value is the gain in tickets and energy: the
// track's two tickets either stay tickets, [2, 0], or become 16 energy, [0, 16].
test.each([
  ['take part if the raffle is still running', 7.5, [2, 0]],
  ['are replaced by energy after the draw', 8.5, [0, 16]],
])('grants forgotten tickets of a bought track, which %s', async (_what, days, gained) => {
  putTicketsIntoTrack();
  const { page, pass, raffle } = await open();
  // Object.assign returns its target, so record is the pass data itself and findClaimable below
  // sees later changes to it.
  const record = Object.assign(pass.passCardData, { exp: POINTS, heightPaied: true });
  pass.passCardUpLevel();
  game.server.controls.forwardClock(days * DAY);
  const { TickManager } = await import('#framework/time/TickManager');
  // forwardClock moves the server's clock. The page keeps its own time in TickManager and has to
  // be given the new one.
  TickManager.syncTimestamp(game.server.world.clock.now());
  const energy = page.amount(ResourceType.Power);
  // Runs the grant twice without waiting in between, as two starts of the game would. The gain
  // must stay at 2 tickets or 16 energy instead of doubling.
  for (let start = 0; start < 2; start++) pass.grantForgottenRewards();
  await eventually(() => expect(pass.findClaimable([PassReward.High], record)).toEqual([]));
  expect([tickets(page), page.amount(ResourceType.Power) - energy]).toEqual(gained);
  expect((await raffle.loadState(true))?.ticketList.length).toBe(gained[0]);
});

test('gives numbers to bought tickets and grants the prize for all of them once', async () => {
  const { page, raffle } = await open();
  putTicketsIntoPack();
  await buy(page, '180162', EnPayPointType.ACTIVITY_GIFT);
  await page.game.SDKManager.Pay.orders.check();
  await eventually(() => expect(tickets(page)).toBe(3));
  // A rewardLevel of -1 stands for tickets without a result. After the draw, with luck at 0, the
  // same request yields level 3.
  expect(await raffle.loadState(true)).toMatchObject({ ticketList: { length: 3 }, rewardLevel: -1 });
  game.server.controls.forwardClock(8.5 * DAY);
  const { TickManager } = await import('#framework/time/TickManager');
  TickManager.syncTimestamp(game.server.world.clock.now());
  luck = 0;
  expect(await raffle.loadState(true)).toMatchObject({ rewardLevel: 3 });
  const energy = page.amount(ResourceType.Power);
  game.server.controls.loseNextResponse(EnMid.MID_NC_RECEIVE_REWARD_VALENTINE);
  // The first request succeeds although a response is lost. The second one returns false and
  // grants nothing, so the energy grows by 60 and not by 120.
  expect([await raffle.requestGetTicketReward(), raffle.isDone]).toEqual([true, true]);
  expect([await raffle.requestGetTicketReward(), raffle.isDone]).toEqual([false, true]);
  expect(page.amount(ResourceType.Power) - energy).toBe(60);
});
