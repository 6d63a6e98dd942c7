/*
 * Tests the packs of live events from the calendar and the config tables up to the open window.
 * Each test replaces the config tables where it needs its own rows, announces event runs, and then
 * moves the clock or delivers orders. The first tests work on the controllers alone; the later
 * ones register prefabs and mock the asset loader, so that the window can be opened and clicked.
 * `game`, `rules` and `gifts` are shared variables that are set anew before each test.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import window from '#content/prefabs/remote/-activity/-activity_three_gift_pack/-all/-activity26/prefab/three_gift_pack_view';
import goods from '#content/prefabs/remote/-views/giftpack/parts/gift_box_goods';
import { SpineData } from '#engine/assets/assets';
import { Label } from '#engine/components/Label';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { blankFrame } from '#hosts/headless/Stage';
import { GiftPackController } from '../packs/GiftPackController';
import { resetTime } from '../packs/renewal';
import '#framework/views/ViewAnimators';
import { PlayerPayTagManager, UserPayTypeID as Tag } from '#common/pay/PlayerPayTagManager';
import { ClientConfigManager } from '#config/ClientConfigManager';
import { announced } from '#content/calendar';
import { Button, CLICK } from '#engine/components/Button';
import { PayFailCode } from '#platform/pay/PayOrderInfo';
import { SDKManager } from '#platform/SDKManager';
import { make } from '#schema/codec';
import { EnPayPointType as Point, EnActivityType as Run, ZodiacRowSchema } from '#schema/pb';
import { registerSignChooser } from '../eventPacks/signChooser';
import { DAY, HOUR, MONDAY, OfferStage, tables } from '../testing/OfferStage';
import { ThreeGiftController } from './ThreeGiftController';
import { ThreeGiftPackViewController } from './ThreeGiftPackViewController';
import './ThreeGiftPackView';
import './register';

const [DAILY, SMALL, MIDDLE, LARGE] = ['180101', '180102', '180103', '180104'];
const PASS = String(Run.ACTIVITY_TYPE_MAIN_PASS_CARD);

let game: OfferStage;
let rules: ThreeGiftController;
let gifts: ThreeGiftPackViewController;

/**
 * Copies the first row of the real table, so that fields a test does not care about, such as
 * `showLevel`, keep valid values.
 */
const row = (id: string, activityType: number, pid: string, payTag = 'nodifference') => {
  return { ...(tables.threeLevelGifts[0] ?? expect.fail()), id, activityType, pid, payTag };
};
const run = (id: number, param: string, from = MONDAY, days = 13) => {
  return { id, type: Run.ACTIVITY_TYPE_GIFTPACK_ONE, from, days, param };
};
const pack = (type: string) => rules.packFor(type) ?? expect.fail(`no pack for ${type}`);
const pass = { id: 26, type: Run.ACTIVITY_TYPE_MAIN_PASS_CARD, from: MONDAY, days: 42 };
const buy = (id = '') => game.deliver(Point.ACTIVITY_GIFT, id);

beforeEach(() => {
  game = new OfferStage();
  rules = game.stage.controller(ThreeGiftController);
  gifts = game.stage.controller(ThreeGiftPackViewController);
  // The tag is static and some tests change it, so it must be set back here.
  PlayerPayTagManager.userPayTag = Tag.NoPayUser;
});

test('finds packs by entrance and by event, and counts their purchases separately', () => {
  // LARGE is listed before the cheaper packs to check the sorting by price. The row has four
  // packs, so the first one, DAILY, counts as the daily pack and stays in front.
  const threeLevelGifts = [row('a', 26, `${DAILY},${LARGE},${SMALL},${MIDDLE}`), row('b', 58, '180003,180002')];
  ClientConfigManager.override({ ...tables, threeLevelGifts });
  game.announce(run(1, '1062-26'), run(2, '1063-58'), { id: 3, type: Run.ACTIVITY_TYPE_BINGO, from: MONDAY, days: 9 });
  const shown = (type: string) => rules.packFor(type)?.run.id;
  // "1062" and "1063" match the entrance, the next to each of them the event after the hyphen.
  // "37" matches neither.
  expect(['1062', PASS, '1063', '58', '37'].map(shown)).toEqual([1, 1, 2, 2, undefined]);
  expect(pack('1062').gifts.map(({ id }) => id)).toEqual([DAILY, SMALL, MIDDLE, LARGE]);
  // The purchase is counted for the event that sells the pack, even if the packs of another event were requested last.
  expect(gifts.isShowActivityBtn('1063')).toBe(true);
  buy(LARGE);
  // Run 1 has counted the purchase, while the record of run 2 is still empty.
  expect([pack('1062').countOf(LARGE ?? ''), pack('1063').record?.models]).toEqual([1, []]);
});

test('announces the packs of two events at the same time', () => {
  const gifts = announced(8.5 * DAY, 0).filter(({ type }) => type === Run.ACTIVITY_TYPE_GIFTPACK_ONE);
  expect(gifts.map(({ activityParam }) => activityParam)).toEqual(['1062-26', '1063-45']);
});

test('keeps the group and the packs of a player who starts to pay more during an event run', () => {
  const packArrays = [
    { ...(tables.packArrays[0] ?? expect.fail()), id: '9990044', unlockprice: '1,2,3,4,5,6,7,8,9,10,11,12,13,14,15' },
  ];
  // The only row is meant for players who have not paid. If the pack followed the current tag
  // instead of the stored one, the row would be lost below.
  ClientConfigManager.override({ ...tables, packArrays, threeLevelGifts: [row('a', 26, SMALL ?? '', Tag.NoPayUser)] });
  game.announce(run(1, '1062-26'));
  // Reading `record` draws the group and stores the pay tag, so this must happen before the tag
  // changes.
  const { groupId } = pack('1062').record ?? {};
  PlayerPayTagManager.userPayTag = Tag.BigPayUser;
  expect([pack('1062').row?.id, pack('1062').record?.groupId]).toEqual(['a', groupId]);
  expect(Number(groupId)).toBeGreaterThan(0);
  // A new run id starts a new record, which stores the current tag. No row fits that tag, so
  // nothing is on sale.
  game.announce(run(2, '1062-26'));
  expect([pack('1062').row, gifts.isShowActivityBtn('1062')]).toEqual([undefined, false]);
});

test('sells the daily pack once a day and the others once in each event run', () => {
  const had = new Map<string, number>();
  for (let hour = 0; hour < 30 * 24; hour++) {
    // Event runs start every 14 days: hour 335 still gives 0, and hour 336 gives 1, which
    // announces run 2 from day 14.
    const number = Math.floor(hour / 24 / 14);
    if (hour % (14 * 24) === 0) game.announce(pass, run(1 + number, '1062-26', MONDAY + number * 14 * DAY));
    game.goTo(hour * HOUR);
    // A run lasts 13 days, so there is nothing to buy on the last day of each 14-day cycle.
    if (!gifts.isShowActivityBtn('1062')) continue;
    for (const { id, limitNum } of pack('1062').gifts) {
      // The count of the daily pack falls back to 0 on a new day, so this check lets it through
      // again. The other packs stay blocked until the next run.
      if (pack('1062').countOf(id) >= limitNum) continue;
      buy(id);
      had.set(id, (had.get(id) ?? 0) + 1);
    }
  }
  // The daily pack is bought on 28 days: in two event runs of 13 days, and on the first two days of the third event
  // run.
  expect([...had]).toEqual([
    [DAILY, 28],
    [SMALL, 3],
    [MIDDLE, 3],
    [LARGE, 3],
  ]);
});

// 50100 seconds are shown in hours and minutes, 1785 seconds in minutes and seconds.
test.each([
  [13 * HOUR + 55 * 60, '13时55分'],
  [29 * 60 + 45, '29分45秒'],
])('shows %i seconds until midnight as "%s"', (seconds, words) => {
  expect(resetTime(seconds)).toBe(words);
});

/** Registers the prefabs of the windows for the events 26 and 58. */
function bringWindows(): void {
  const { stage } = game;
  stage.controller(GiftPackController);
  stage.prefab('remote/-views/giftpack/parts/gift_box_goods', goods);
  // Both events share one prefab here, so only the path and the price tell their windows apart.
  for (const type of [26, 58])
    stage.prefab(
      `remote/-activity/-activity_three_gift_pack/-all/-activity${type}/prefab/three_gift_pack_view`,
      window.three_gift_pack_view,
    );
  // The fake assets carry the path they were requested with, which lets a test check the folder
  // that the art came from.
  vi.spyOn(stage.entry.getManager(AssetsManager) ?? expect.fail(), 'loadAssetAsync').mockImplementation(
    async (path, kind) =>
      (kind === 'spine' ? new SpineData(path, new Map(), [], undefined) : blankFrame(path)) as never,
  );
}

test('keeps the packs of an open window until another event opens it', async () => {
  const threeLevelGifts = [row('a', 26, `${SMALL},${MIDDLE}`), row('b', 58, LARGE ?? '')];
  ClientConfigManager.override({ ...tables, threeLevelGifts });
  game.announce(pass, run(1, '1062-26'), run(2, '1063-58'), {
    id: 3,
    type: Run.ACTIVITY_TYPE_BINGO,
    from: MONDAY,
    days: 9,
  });
  bringWindows();
  const { stage } = game;
  const shown = async (): Promise<unknown> => {
    // Gives the window time to load before its nodes are read.
    await stage.seconds(2);
    const view = gifts.getView();
    const price = view?.getNodeWithName('activity_box_item_style_0')?.find('priceLabel')?.getComponent(Label)?.text;
    return [view?.viewPrefabDirectory().includes('activity58'), price];
  };
  gifts.showViewWithParam('1062');
  expect(await shown()).toEqual([false, '￥6']);
  // Asking about the entrance of another event must not change the window that is open.
  gifts.isShowActivityBtn('58');
  expect(await shown()).toEqual([false, '￥6']);
  // The pack belongs to another run, so the controller closes the window and loads it again from
  // the folder of event 58.
  gifts.showViewWithParam('58');
  expect(await shown()).toEqual([true, '￥30']);
});

test.each([
  { first: 'still loading', pause: 0 },
  { first: 'closed before', pause: 1 },
])('loads the right window and pictures if other packs before them were $first', async ({ pause }) => {
  ClientConfigManager.override({ ...tables, threeLevelGifts: [row('a', 26, SMALL ?? ''), row('b', 58, LARGE ?? '')] });
  const bingo = { id: 3, type: Run.ACTIVITY_TYPE_BINGO, from: MONDAY, days: 9 };
  game.announce(pass, run(1, '1062-26'), run(2, '1063-58'), bingo);
  bringWindows();
  gifts.showViewWithParam('1062');
  // With a pause of 0 the second request arrives while the first window is still loading.
  // Otherwise the first window is closed and gets a second to finish.
  if (pause) gifts.hideView();
  await game.stage.seconds(pause);
  gifts.showViewWithParam('58');
  await game.stage.seconds(2);
  // The prefab and the spine are loaded separately, so both paths are checked.
  expect([gifts.getView()?.viewPrefabDirectory(), gifts.figure?.path]).toEqual([
    expect.stringContaining('activity58'),
    expect.stringContaining('activity58'),
  ]);
});

test('sells nothing in an open window after the event has ended', async () => {
  ClientConfigManager.override({ ...tables, threeLevelGifts: [row('a', 26, SMALL ?? '')] });
  // `daysAfter` keeps the run online for a day after its 13 days of sale, so the window is still
  // visible in the second step.
  game.announce(pass, { ...run(1, '1062-26'), daysAfter: 1 });
  bringWindows();
  const pay = vi.spyOn(SDKManager.Pay, 'pay').mockImplementation((_order, done) => done(PayFailCode.Elsewhere));
  gifts.showViewWithParam('1062');
  // Each pair is a time and the total number of orders so far. The second click must not add one.
  for (const [time, orders] of [
    [0, 1],
    [13 * DAY, 1],
  ] as const) {
    game.goTo(time);
    await game.stage.seconds(2);
    gifts.getView()?.getNodeWithName('activity_box_item_style_0')?.find('buyBtn')?.getComponent(Button)?.click();
    await game.stage.frames(2);
    expect([gifts.isViewVisible, pay.mock.calls.length]).toEqual([true, orders]);
  }
});

test('adds the chosen sign to the order of the pack', async () => {
  const choice = {
    ...(tables.propss[0] ?? expect.fail()),
    id: '9',
    itemtype1: 10,
    item1: '1',
    itemnum1: 1,
    itemtype2: 0,
  };
  // Only SMALL gets the new contents, the other packs keep theirs.
  const packs = tables.gifts.map((each) => (each.id === SMALL ? { ...each, props: '9' } : each));
  // Two signs are available, so that the choice of "ox" is a real one.
  const zodiacs = ['rat', 'ox'].map((id) => make(ZodiacRowSchema, { id }));
  const propss = [...tables.propss, choice];
  const threeLevelGifts = [row('a', 26, SMALL ?? '')];
  ClientConfigManager.override({ ...tables, gifts: packs, propss, zodiacs, threeLevelGifts });
  game.announce(pass, run(1, '1062-26'));
  bringWindows();
  const asked: unknown[] = [];
  registerSignChooser(async ({ giftId, maxSigns: most }) => {
    // Records the question and, through `setActivite`, the later answer in one list, so that the
    // check below also covers their order.
    asked.push([giftId, most]);
    return { selectZodiacIds: ['ox'], resetSelect: () => undefined, setActivite: (shown) => asked.push(shown) };
  });
  const pay = vi.spyOn(SDKManager.Pay, 'pay').mockImplementation((_order, done) => done(PayFailCode.None));
  gifts.showViewWithParam('1062');
  await game.stage.seconds(2);
  const cell = gifts.getView()?.getNodeWithName('activity_box_item_style_0');
  cell?.find('gift_box_goods')?.emit(CLICK);
  await game.stage.frames(2);
  expect(asked).toEqual([[SMALL, 1], true]);
  cell?.find('buyBtn')?.emit(CLICK);
  await game.stage.frames(2);
  // The order must contain the sign that the player chose.
  expect(pay.mock.lastCall?.[0].rewards?.map(({ itemId }) => itemId)).toEqual(['ox']);
});
