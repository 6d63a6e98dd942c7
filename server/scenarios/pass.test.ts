/*
 * Checks that pass rewards and the bought track survive interrupted pages without being granted
 * twice. `open` builds a page whose pass follows the server's events; calling it again after a
 * close or crash plays the part of a restart for the same player. The tests set the points
 * directly, raise the level, claim, interrupt the page, and compare `things` and `orders` on a
 * later page.
 */
import { expect, test, vi } from 'vitest';
import { ResourceType } from '#framework/constants/ResourceDefine';
import type { BasePassCardViewController } from '#pass/BasePassCardViewController';
import { PassReward } from '#pass/PassReward';
import { EnPayPointType } from '#schema/pb';
import { openEvents } from '#tools/openEvents';
import { eventually } from '../testing/eventually';
import { freshServer, tables } from './freshServer';
import type { GamePage } from './GamePage';
import { buy, preparePurchases } from './preparePurchases';

/* An event run of the garden pass. Pages close and crash, and the server refuses to finish an order. */

const GOLD = '170008';
/** Points for the third level of the pass. */
const THREE = tables.battlePasss[2]?.bpPoint ?? 0;

const game = freshServer((server) => server.controls.setEvents([...(openEvents('26') ?? [])]));

interface Player {
  readonly page: GamePage;
  readonly pass: BasePassCardViewController;
}

async function open(): Promise<Player> {
  const page = await game.openPage();
  await preparePurchases(page);
  const { ActivityManager } = await import('#activity/ActivityManager');
  const { classByName } = await import('#framework/classes/registry');
  const { PassCardController } = await import('#pass/PassCardController');
  await import('#pass/register');
  const { instance } = page.game.Entry;
  // The class is looked up by name, which works only after the import of the register module
  // above. Otherwise the lookup gives undefined and the test fails at the next check.
  const Pass = classByName('MainPassCardViewController') as (new () => BasePassCardViewController) | undefined;
  if (!instance || !Pass) return expect.fail('the game has not started');
  // The game gets copies with `activityId` as a string; the server's own events stay as they are.
  ActivityManager.data = game.server.world.events.map((event) => ({ ...event, activityId: String(event.activityId) }));
  instance.addManager(ActivityManager);
  const pass = instance.addController(Pass);
  page.controllers.set('PassCardController', instance.addController(PassCardController));
  pass.gameStart();
  return { page, pass };
}

const orders = ({ page }: Player) => game.server.accounts.find(page.uid)?.orders.map(({ state }) => state);
/**
 * The order matters: the last test reads diamonds and energy by position.
 */
const things = ({ page }: Player) => [
  page.amount(ResourceType.Diamond),
  page.amount(ResourceType.Power),
  page.save.userData.unclaimedData.serialization(),
];

test('opens a bought track once if its order could not be finished, and refuses a second purchase', async () => {
  const before = await open();
  before.pass.passCardData.exp = THREE;
  before.pass.passCardUpLevel();
  // Only this page fails to finish orders. The track opens, but its order is left over for the
  // next page.
  vi.spyOn(before.page.game.SDKManager.Pay, 'finshBuy').mockRejectedValue(new Error('not finished'));
  expect(await before.pass.buyPassCard(GOLD)).toBe(true);
  await eventually(() => expect(before.pass.passCardData.heightPaied).toBe(true));
  await before.pass.getAllRewards();
  const paid = things(before);
  before.page.close();

  const after = await open();
  await after.page.game.SDKManager.Pay.orders.check();
  await eventually(() => expect(orders(after)).toEqual(['finished']));
  await after.pass.getAllRewards();
  expect([things(after), after.pass.canBuy(GOLD)]).toEqual([paid, false]);
  // Goes past `canBuy` and asks the server directly. The list must still hold a single order.
  await buy(after.page, GOLD, EnPayPointType.POINT_HOT_SELL);
  expect(orders(after)).toEqual(['finished']);
});

test('grants the rewards of levels once, whenever the page crashes', async () => {
  const first = await open();
  const begun = things(first);
  first.page.crash();
  // The pages claim 0, 1, 2, 3 and again 3 levels, and crash after 0, 20, 40, 60 and 60 ms. The
  // claims are not awaited, so a crash can hit them at different stages.
  for (const claims of [0, 1, 2, 3, 3]) {
    const player = await open();
    player.pass.passCardData.exp = THREE;
    player.pass.passCardUpLevel();
    for (let index = 0; index < claims; index++) void player.pass.claimReward(index, PassReward.Normal);
    await new Promise((resolve) => setTimeout(resolve, 20 * claims));
    player.page.crash();
  }
  const last = await open();
  // Collects whatever the crashed pages did not save. A reward granted twice would push the
  // differences above 3 and 15.
  await last.pass.getAllRewards();
  const [diamonds, energy] = things(last);
  // Levels 1 to 3 give 15 energy, an item and 3 diamonds.
  expect([Number(diamonds) - Number(begun[0]), Number(energy) - Number(begun[1])]).toEqual([3, 15]);
});
