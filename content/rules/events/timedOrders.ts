import { ItemType } from '#board/items/ItemDefine';
import { energyPrices, packs } from '#config/packNumber';
import { type Item, is, list, number } from '../../loadTables';
import type { Inspection } from '../Inspection';
import { linesFrom, type Making } from '../making';

interface RunTables {
  readonly orders: 'shoptasks' | 'chefLimitedTasks';
  readonly items: 'mergeItems' | 'chefMergeItems';
  readonly rewards: 'stagerewards' | 'chefLimitedRewards';
}

/** Checks that the timed orders never run out, and that producers drop items for them. */
function checkTimedOrders(tables: RunTables, { rows, row, items, report, has }: Inspection): void {
  const orders = rows(tables.orders);
  const isFirst = ({ infortask }: { readonly infortask: string }) => infortask === '' || infortask === '0';
  const own: readonly Item[] = rows(tables.items);
  /** Returns the item lines that producers of `line` can drop. */
  const droppedLines = (line: string) =>
    own
      .filter(({ ownchain, isCreator }) => ownchain === line && is(isCreator, ItemType.TapProduce))
      .flatMap((producer) => linesFrom(items, producer));
  /** Returns the two materials of a dish. For other items, returns the item itself. */
  const partsOf = (id: string) => {
    const recipe = rows('menuRules').find(({ menuList }) => menuList === id);
    return recipe ? [recipe.materialOne, recipe.materialTwo] : [id];
  };
  if (!orders.some(isFirst)) report(tables.orders, 'needs a first order (infortask 0)');
  for (const order of orders) {
    const where = `${tables.orders} ${order.id}`;
    if (!isFirst(order) && !has(tables.orders, order.infortask))
      report(where, `follows ${order.infortask}, which is no order`);
    if (order.cycle !== '1' && !orders.some(({ infortask }) => infortask === order.id))
      report(where, 'appears only once in a round, and no order follows it');
    const free = droppedLines(order.Sources);
    for (const id of list(order.taskItems))
      if (!partsOf(id).some((part) => free.includes(row(tables.items, part)?.ownchain)))
        report(where, `needs ${id}, which producers of line ${order.Sources} do not drop`);
  }
  rows(tables.rewards).forEach(({ id, order, reward }, i, all) => {
    const where = `${tables.rewards} ${id}`;
    if (!has('propss', reward)) report(where, `no bundle ${reward}`);
    if (i && number(order) <= number(all[i - 1]?.order)) report(where, 'must need more orders than the row before');
  });
}

/** Player level from which the workshop event is open. */
const WORKSHOP_LEVEL = 10;

export function checkWorkshop(inspection: Inspection, { canMake }: Making): void {
  checkTimedOrders({ orders: 'shoptasks', items: 'mergeItems', rewards: 'stagerewards' }, inspection);
  for (const { id, taskItems } of inspection.rows('shoptasks'))
    for (const wanted of list(taskItems))
      if (!canMake(wanted, WORKSHOP_LEVEL))
        inspection.report(`shoptasks ${id}`, `needs ${wanted}, which players cannot make at level ${WORKSHOP_LEVEL}`);
}

/**
 * One setting in "packs" for each order group of the kitchen. It contains the id of the last order that is not repeated
 * when the group starts again.
 */
const LAST_UNREPEATED_ORDERS = ['chefRound1', 'chefRound2', 'chefRound3', 'chefRound4'] as const;
/** Average energy that a player spends on the main board to earn one star. */
const ENERGY_PER_STAR = 2.75;

export function checkContest(inspection: Inspection): void {
  const { rows, row, report, has, pack } = inspection;
  checkTimedOrders({ orders: 'chefLimitedTasks', items: 'chefMergeItems', rewards: 'chefLimitedRewards' }, inspection);
  if (!rows('chefLimitedTasks').some(({ inforMainTask }) => has('chefTasks', inforMainTask)))
    report('chefLimitedTasks', 'no kitchen order (inforMainTask) opens the timed orders');
  LAST_UNREPEATED_ORDERS.forEach((round, i) => {
    if (!is(row('chefTasks', String(pack(round)))?.taskgroup, i + 1))
      report(
        `packs ${packs[round][0]}`,
        `is no order of group ${i + 1}, so no orders follow after the group's last one`,
      );
  });
  for (const { id, unlockId } of rows('chefTasks'))
    for (const before of list(unlockId))
      if (before !== '0' && !has('chefTasks', before))
        report(`chefTasks ${id}`, `needs order ${before}, which does not exist`);
  checkPower(inspection);
}

/**
 * Checks the tiers of energy for the kitchen, which the player gets for energy spent on the main board. Also checks the
 * prices of both kinds of energy.
 */
function checkPower({ rows, row, report, pack }: Inspection): void {
  const tiers = rows('powerRelationships');
  tiers.forEach(({ id, mainBoardPower }, i) => {
    if (!(number(mainBoardPower) > number(tiers[i - 1]?.mainBoardPower)))
      report(`powerRelationships ${id}`, 'each tier must cost more energy than the one before');
  });
  if (tiers.filter(({ cycleOrNot }) => cycleOrNot === '1').length !== 1)
    report('powerRelationships', 'exactly one tier must repeat (cycleOrNot 1)');
  // Both kinds of energy are sold in hundreds, so the prices can be compared.
  const priceOf = (id: string | undefined) => number(row('packs', id)?.unlockprice);
  energyPrices.board.forEach((energy, i) => {
    const power = energyPrices.kitchen[i];
    if (priceOf(power) / priceOf(energy) < ENERGY_PER_STAR / pack('chefEnergyPerStar'))
      report(
        `packs ${power}`,
        'kitchen energy is too cheap: exchanging it for stars would cost less than earning them',
      );
  });
}
