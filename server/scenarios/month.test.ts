import { expect, test } from 'vitest';
import type { PropsModel } from '#config/generated/models';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { EnErrorCode } from '#schema/apiMsg';
import { EnMid, EnPayPointType as Point } from '#schema/pb';
import { eventually } from '#server/testing/eventually';
import { freshServer, tables } from './freshServer';
import type { GamePage } from './GamePage';
import { buy, preparePurchases } from './preparePurchases';

/* Buys funds and limited offers of the store on thirty days of the event calendar. The game starts again each day. */

const DAY = 86_400;
const DAYS = 30;
/** Start of the event calendar as a Unix time, and its length in seconds. After its end, the calendar starts again. */
const [CALENDAR_START, CALENDAR_SECONDS] = [Date.UTC(2026, 0, 4, 16) / 1000, 56 * DAY];

const game = freshServer();

/** Returns the number of diamonds in a reward bundle, which is a row of the table "propss". */
function diamondsIn(id: string | number): number {
  const row = tables.propss.find((each) => each.id === String(id)) as Partial<PropsModel> | undefined;
  const slots = [1, 2, 3, 4, 5] as const;
  return slots.reduce((sum, i) => {
    const isDiamond = row?.[`itemtype${i}`] === 1 && row[`item${i}`] === String(ResourceType.Diamond);
    return sum + (isDiamond ? (row[`itemnum${i}`] ?? 0) : 0);
  }, 0);
}

/** Opens the game with the events of the day. The player's level rises by one each day. */
async function openDay(day: number) {
  const page = await game.openPage();
  await preparePurchases(page);
  const { ActivityManager } = await import('#activity/ActivityManager');
  const { newDay } = await import('#activity/day/newDay');
  const { ThreeGiftController } = await import('#store/threeLevel/ThreeGiftController');
  const { LimitGiftViewController } = await import('#store/weekly/LimitGiftViewController');
  const { isFree, LittleShopViewController } = await import('#store/littleShop/LittleShopViewController');
  const { GrowthFundViewController } = await import('#store/funds/GrowthFundViewController');
  const { LifelongFundViewController } = await import('#store/funds/LifelongFundViewController');
  const { UnlimitedGiftModel } = await import('#config/generated/models');
  await import('#store/weekly/register');
  const { instance } = page.game.Entry;
  if (!instance) return expect.fail('the game has not started');
  page.save.userData.playerData.level = 10 + day;
  ActivityManager.data = game.server.world.events;
  instance.addManager(ActivityManager);
  const gifts = instance.addController(ThreeGiftController);
  const week = instance.addController(LimitGiftViewController);
  const shop = instance.addController(LittleShopViewController);
  const funds = [instance.addController(GrowthFundViewController), instance.addController(LifelongFundViewController)];
  for (const each of [gifts, week, shop, ...funds]) page.controllers.set(each.constructor.name, each);
  newDay.emit();
  for (const each of [gifts, week, shop]) each.gameStart();
  const offered = () => UnlimitedGiftModel.getModelById(shop.getShowRreards()[0] ?? '') ?? expect.fail('an empty shop');
  return { page, gifts, week, shop, funds, offered, isFree };
}

const finished = (page: GamePage) => () =>
  expect(game.server.accounts.find(page.uid)?.orders.every(({ state }) => state === 'finished')).toBe(true);

test('delivers all offers of a month once and keeps their limits', async () => {
  const now = game.server.world.clock.now();
  game.server.controls.forwardClock(CALENDAR_SECONDS - ((now - CALENDAR_START) % CALENDAR_SECONDS) + DAY / 2);
  const bought = new Map<string, number>();
  let expected = 0;
  for (let day = 0; day < DAYS; day++) {
    const { page, gifts, week, shop, funds, offered, isFree } = await openDay(day);
    if (day === 0) expected = page.amount(ResourceType.Diamond);
    // A purchase of the previous day that was paid but not finished must not be delivered again.
    await page.game.SDKManager.Pay.orders.check();
    await eventually(finished(page));
    const pay = async (point: Point, id: string, props: string | number) => {
      expect(await buy(page, id, point)).toBe(0);
      bought.set(id, (bought.get(id) ?? 0) + 1);
      expected += diamondsIn(props);
    };
    if (day < funds.length) await pay(Point.POINT_HOT_SELL, funds[day]?.settings.goods ?? '', 'none');
    for (const fund of funds) {
      for (const row of fund.rows) if (fund.isPaied && fund.claim(row, () => {})) expected += diamondsIn(row.gift);
    }
    const pack = gifts.packFor('1062');
    for (const { id, limitNum, props } of pack?.run.isOpenCanPlay() ? pack.gifts : []) {
      if (pack && pack.countOf(id) < limitNum) await pay(Point.ACTIVITY_GIFT, id, props);
    }
    if (day % 7 === 3) await pay(Point.WEEK_LOOP_GIFT, week.giftModel?.id ?? '', week.giftModel?.props ?? '');
    for (let goods = 0; shop.isActivityOnline() && goods < 4; goods++) {
      const row = offered();
      const step = shop.shopData?.pointGiftLevels ?? 0;
      if (!isFree(row) && row.moneyType === ResourceType.Money) await pay(Point.LITTLE_SHOPE, row.id, row.orderGift);
      else if (shop.claimGoods(row)) expected += diamondsIn(row.orderGift);
      if ((shop.shopData?.pointGiftLevels ?? 0) > step) expected += diamondsIn(shopStep(step));
    }
    if (day % 5 === 4) {
      game.server.controls.refuseNext(EnErrorCode.CODE_SYSTEM_ERROR, EnMid.MID_NC_IAP_FINISH_BUY);
      await pay(Point.POINT_GIFT, '180018', diamondPack);
    }
    expect([day, page.amount(ResourceType.Diamond)]).toEqual([day, expected]);
    const paidFen = game.server.accounts.find(page.uid)?.payTag.rechargeAmount;
    await eventually(() => expect(page.save.userData.playerData.userRechargeAmount * 100).toBe(paidFen));
    page.close();
    game.server.controls.forwardClock(DAY);
  }
  expect(Object.fromEntries(bought)).toEqual({
    // The two funds, once each.
    170012: 1,
    170016: 1,
    // Packs that are sold with the pass: a daily pack, and packs of three sizes, each bought once in each of the three
    // event runs.
    180101: 28,
    180102: 3,
    180103: 3,
    180104: 3,
    // The pack of the week. It is larger for players who have paid before.
    2040001: 1,
    2040002: 3,
    // The little shop was open on three days.
    1860004: 1,
    1860007: 1,
    1860011: 1,
    180018: 6,
  });
});

const diamondPack = tables.gifts.find(({ id }) => id === '180018')?.props ?? '';
const shopStep = (step: number) =>
  tables.unlimitedGiftPoints[Math.min(step, tables.unlimitedGiftPoints.length - 1)]?.propsId ?? '';
