/*
 * Tests the rules of both funds, and claiming by tapping on the growth fund page, with a headless
 * stage and small tables. Before each test, the setup fills the tables, adds the player manager,
 * enables payment and puts the player at level 12. The tests then change the level and the
 * purchase record directly, without a payment.
 */
import { beforeEach, expect, it } from 'vitest';
import { GrowFundModel, LevelModel, LifelongFundModel, PackModel, PropsModel } from '#config/generated/models';
import templates from '#content/prefabs/remote/-views/growthfund/growth_fund_view';
import { PlayerManager } from '#data/PlayerManager';
import { fillSaveTables, fillTable } from '#data/testing/testTables';
import type { Node } from '#engine/Node';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { TickManager } from '#framework/time/TickManager';
import '#framework/views/ViewAnimators';
import { Stage } from '#hosts/headless/Stage';
import { SDKManager } from '#platform/SDKManager';
import './GrowthFundView';
import { GrowthFundViewController } from './GrowthFundViewController';
import { LifelongFundViewController } from './LifelongFundViewController';

let stage: Stage;
let growth: GrowthFundViewController;
let lifelong: LifelongFundViewController;

const diamonds = () => PlayerManager.instance?.userResData.getResourceByType(ResourceType.Diamond) ?? 0;
const reach = (level: number) => {
  if (PlayerManager.instance) PlayerManager.instance.userData.playerData.level = level;
};
/**
 * Claims a row by its index in the growth table. An index without a row counts as a refused claim.
 */
const take = (index: number): boolean => {
  const row = growth.rows[index];
  return row ? growth.claim(row, () => {}) : false;
};

beforeEach(() => {
  stage = new Stage();
  fillSaveTables();
  TickManager.syncTimestamp(1_800_000_000);
  fillTable(PackModel, [{ id: '30130', unlockprice: 20 }]);
  fillTable(PropsModel, [{ id: 'gift', itemtype1: 1, item1: '2', itemnum1: 10 }]);
  fillTable(
    LevelModel,
    [1, 2, 3, 4].map((level) => ({ id: String(level), needxp: 10 })),
  );
  // The row "lost" names a gift that the props table above doesn't contain, so its claim must fail
  // even at level 14.
  fillTable(GrowFundModel, [
    { id: 'bought', growLevel: 0, growGift: 'gift' },
    { id: 'a', growLevel: 10, growGift: 'gift' },
    { id: 'b', growLevel: 14, growGift: 'gift' },
    { id: 'lost', growLevel: 14, growGift: 'none' },
  ]);
  // Yields the ids l0 to l4 with a rebate of 3 each. The milestones are l1 at level 22 and l3 at
  // level 30.
  fillTable(
    LifelongFundModel,
    [
      { lifelongLevel: 0 },
      { lifelongLevel: 22, MilestoneGift: 1 },
      { lifelongLevel: 26 },
      { lifelongLevel: 30, MilestoneGift: 1 },
      { lifelongLevel: 34 },
    ].map((row, index) => ({ id: `l${index}`, lifelongGift: 'gift', rebateAmount: 3, ...row })),
  );
  stage.entry.addManager(PlayerManager);
  SDKManager.Pay.serverPayFlag = true;
  // The property must stay configurable, because the setup defines it again before the next test
  // and would otherwise throw.
  Object.defineProperty(SDKManager.Pay, 'hasPay', { get: () => true, configurable: true });
  growth = stage.controller(GrowthFundViewController);
  lifelong = stage.controller(LifelongFundViewController);
  reach(12);
});

it('grants each reached row once and only after the purchase, and does not mark rows without a valid reward', () => {
  const before = diamonds();
  expect([take(1), growth.isCanShow(), diamonds()]).toEqual([false, true, before]);
  Object.assign(growth.record ?? {}, { isPaied: true, gainRewards: ['bought'] });
  // At level 12, only row "a" with level 10 can be claimed. The second try fails because the row
  // is already claimed, and "b" needs level 14, so a single gift of 10 diamonds arrives.
  expect([growth.showRedDot, take(1), take(1), take(2), diamonds() - before]).toEqual([true, true, false, false, 10]);
  reach(14);
  expect([take(2), take(3), growth.isGetedById('lost'), growth.hasGetedAll()]).toEqual([true, false, false, false]);
  // Marks the row by hand, because a claim refuses it and the fund would never count as completed.
  growth.record?.gainRewards.push('lost');
  expect([growth.hasGetedAll(), growth.isCanShow()]).toEqual([true, false]);
});

it('accepts each tap of a player who claims several rewards quickly', async () => {
  reach(14);
  Object.assign(growth.record ?? {}, { isPaied: true, gainRewards: ['bought'] });
  // Otherwise the page would play the scrolling of a first visit, and the buttons would move
  // during the taps.
  growth.hasOpened = true;
  // Registers the prefab of the page last, because it uses some of the others.
  for (const [name, draft] of Object.entries(templates).reverse())
    stage.prefab(`remote/-views/growthfund/${name}`, draft);
  growth.showView();
  await stage.seconds(1);
  const buttons = () => {
    const found: Node[] = [];
    growth.getView()?.node?.walk((node) => {
      if (node.name === 'get_btn' && node.activeInHierarchy) found.push(node);
    });
    return found;
  };
  const seen = [];
  for (let touch = 0; touch < 2; touch++) {
    // The page adds its rows from the highest level to the lowest, so the last button belongs to
    // the lowest row that can be claimed.
    stage.tap(buttons().at(-1)?.worldPosition);
    seen.push(growth.record?.gainRewards.length);
    // This is shorter than the 1.5 seconds that the page waits before it scrolls, so the second
    // tap still finds its button in place.
    await stage.seconds(0.4);
  }
  expect(seen).toEqual([2, 3]);
});

it('computes the progress to the next row, even beyond the last level of the table', () => {
  growth.upMaxCanGetModelOfNextModel();
  // The player is at level 12, between "a" at 10 and "b" at 14. The level table ends at 4, so each
  // level needs the 10 points of its last row: 20 of 40 points give 0.5.
  expect([growth.maxCanGetModelOfNextModel?.id, growth.getAllExpProgressByIndex(2)]).toEqual(['b', 0.5]);
  expect(growth.getAllExpProgressByIndex(1)).toBe(1);
});

it('counts the experience that leads from a level to the next one', () => {
  fillTable(
    LevelModel,
    Array.from({ length: 15 }, (_, i) => ({ id: `${i + 1}`, needxp: i + 1 === 13 ? 90 : 10 })),
  );
  reach(13);
  // The levels 10 to 13 need 10, 10, 10 and 90 points of experience. The player has completed the first three of them,
  // so they have 30 of 120 points.
  expect(growth.getAllExpProgressByIndex(2)).toBe(0.25);
});

it('is offered after the growth fund, and shows its rows up to the next milestone', () => {
  reach(24);
  expect(lifelong.isCanShow()).toBe(false);
  Object.assign(growth.record ?? {}, { isPaied: true, gainRewards: ['bought', 'a', 'b', 'lost'] });
  // At level 24 the milestone at 22 is passed and the next one is l3 at 30, so l0 to l3 are shown
  // and l4 is hidden.
  expect([lifelong.isCanShow(), lifelong.shownRows.length]).toEqual([true, 4]);
  Object.assign(lifelong.record ?? {}, { isPaied: true, gainRewards: ['l0', 'l1'] });
  expect(lifelong.getRebatAmount()).toBe('6');
});
