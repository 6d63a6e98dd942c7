import { ItemType } from '#board/items/ItemDefine';
import { packs } from '#config/packNumber';
import { TaskType } from '#data/enums/TaskType';
import { groupBy } from '#framework/utils/lists';
import { type Item, is, list, number, type Row } from '../loadTables';
import type { Inspection } from './Inspection';
import { linesFrom, type Making } from './making';

type Order = Row<'mainTasks'>;

/**
 * Settings in "packs" for the groups 1 to 7 of main orders: the id of the last order that is not repeated when the
 * group starts again.
 */
export const LAST_UNREPEATED_ORDERS = [
  'mainRound1',
  'mainRound2',
  'mainRound3',
  'mainRound4',
  'mainRound5',
  'mainRound6',
  'mainRound7',
] as const;
const LAST_LEVEL = 20;
/** Kinds of orders whose handlers read the table "mainTasks". */
const ORDER_TYPES = [TaskType.MainTask, TaskType.SublineTask, TaskType.RandomLowlyTask];

/** Tables with orders of the main board. */
const ORDER_TABLES = [
  'mainTasks',
  'smartTasks',
  'entrustTasks',
  'snowtasks',
  'mainCardBoxTasks',
  'limitCardBoxTasks',
  'chiefCardBoxTasks',
  'limitChiefCardBoxTasks',
] as const;

/** An order can give this many times the stars that fit its items. */
const MAX_STAR_RATIO = 3;
/** Highest worth of the items of an order, in energy. Players make items worth about 120 in a session. */
const MAX_WORTH = 300;

interface Asking {
  readonly taskItems: string;
  readonly rewardItems: string;
  readonly rewardMagicnum: string;
  readonly unlockItems?: string;
}

/** Checks that players can make the items of an order when it appears, and that its reward is high enough. */
export function checkNeededItems(
  where: string,
  order: Asking,
  level: number,
  { items, item, report }: Inspection,
  { since, gifts }: Making,
): void {
  const wanted = list(order.taskItems);
  if (!wanted.length || wanted.length > 3) report(where, `needs ${wanted.length} items, 1 to 3 are possible`);
  if (!(number(order.rewardMagicnum) >= wanted.length)) report(where, 'must give at least one star for each item');
  /** True if the order only appears after the player has seen a producer of this item line. */
  const appearsAfterProducer = (line: string) =>
    list(order.unlockItems).some((id) => {
      const family = items.get(id)?.ownchain;
      return [...items.values()].some((each) => each.ownchain === family && linesFrom(items, each).includes(line));
    });
  const worths = wanted.map((id) => 2 ** (number(items.get(id)?.lv) - 1));
  const worth = worths.reduce((sum, each) => sum + each, 0);
  if (worth > MAX_WORTH)
    report(where, `needs items worth ${worth} energy, at most ${MAX_WORTH} are possible. See "Orders" in content.md`);
  const stars = starsFor(worths);
  if (number(order.rewardMagicnum) > MAX_STAR_RATIO * stars)
    report(
      where,
      `gives ${order.rewardMagicnum} stars (rewardMagicnum), but about ${Math.round(stars)} fit its items. See "Economy" in content.md`,
    );
  for (const id of wanted) {
    const good = item(where, id);
    if (!good) continue;
    if (!is(good.isCreator, ItemType.Merge)) report(where, `needs ${id}, which is not an ordinary item`);
    else if (!since.has(good.ownchain))
      report(where, `needs ${id}, but players never get its producer. Give it for a level or an order (rewardItems)`);
    else if (!((since.get(good.ownchain) ?? 99) <= level) && !appearsAfterProducer(good.ownchain))
      report(where, `needs ${id} before the player can make it`);
  }
  for (const id of list(order.rewardItems)) item(where, id);
  for (const id of list(order.unlockItems)) {
    const line = id === '0' ? undefined : item(where, id)?.ownchain;
    if (line && !since.has(line) && !gifts.some((gift) => items.get(gift.id)?.ownchain === line))
      report(where, `never appears, because players never get ${id} (unlockItems)`);
  }
}

/**
 * Reports an order or commission that removes the only producers of items that other orders need. `earlier` has the ids
 * of the orders that are completed before.
 */
export function checkRemovedProducers(
  where: string,
  removedLines: readonly string[],
  { items, rows, report }: Inspection,
  earlier: ReadonlySet<string> = new Set(),
): void {
  if (!removedLines.length) return;
  const producers = [...items.values()].filter(({ isCreator }) =>
    is(isCreator, ItemType.TapProduce, ItemType.AutoProduce),
  );
  const isRemoved = ({ ownchain }: Item) => removedLines.includes(ownchain);
  const linesOf = (some: readonly Item[]) => some.flatMap((each) => linesFrom(items, each));
  const stillMade = linesOf(producers.filter((each) => !isRemoved(each)));
  const lostLines = linesOf(producers.filter(isRemoved)).filter((line) => !stillMade.includes(line));
  const needsLostItem = (id: string) => lostLines.includes(items.get(id)?.ownchain);
  const blocked = ORDER_TABLES.flatMap((table) =>
    rows(table)
      .filter(({ id, taskItems }) => !earlier.has(id) && list(taskItems).some(needsLostItem))
      .map(({ id }) => `${table} ${id}`),
  );
  if (blocked.length)
    report(
      where,
      `removes the producers for ${blocked.length} other orders, such as ${blocked[0]}. Change these orders, or the removed lines`,
    );
}

/** Returns the stars for a main order, as content.md describes it. `worths` has the worth of each item in energy. */
const starsFor = (worths: readonly number[]): number =>
  Math.max(worths.length, 0.455 * worths.reduce((sum, worth) => sum + worth, 0) ** 0.82 + 0.4 * (worths.length - 1));

export function checkOrders(inspection: Inspection, making: Making): void {
  const { rows, report, pack } = inspection;
  const orders = rows('mainTasks');
  for (const order of orders) checkOrder(order, inspection, making);
  checkGroups(inspection);
  for (const row of rows('smartTasks')) {
    checkNeededItems(`smart order ${row.id}`, row, 99, inspection, making);
    if (!is(row.taskType, TaskType.SmartTask)) report(`smart order ${row.id}`, 'taskType must be 4');
  }
  const canMakeAll = (wanted: string, level: number) =>
    list(wanted).every((id) => (making.since.get(inspection.items.get(id)?.ownchain ?? '') ?? 99) <= level);
  const endless = orders.filter(({ taskType }) => is(taskType, TaskType.RandomLowlyTask));
  for (let level = 1; level <= LAST_LEVEL; level++)
    if (!endless.some((row) => number(row.Levelunlockid) <= level && canMakeAll(row.taskItems, level)))
      report('orders', `level ${level} has no order that repeats`);
  if (!(pack('maxMainOrders') > 0)) report(`packs ${packs.maxMainOrders[0]}`, 'without it, no main order appears');
}

function checkOrder(row: Order, inspection: Inspection, making: Making): void {
  const { report, has } = inspection;
  const where = `order ${row.id}`;
  checkNeededItems(where, row, number(row.Levelunlockid), inspection, making);
  if (!has('levels', row.Levelunlockid)) report(where, `never appears, because there is no level ${row.Levelunlockid}`);
  for (const id of list(row.unlockId))
    if (id !== '0' && !has('mainTasks', id)) report(where, `unlockId ${id} is no order`);
  for (const id of list(row.recyleLines))
    if (!has('mergelines', id)) report(where, `recycles line ${id}, which has no row`);
  const earlier = checkEarlier(where, 'mainTasks', row.id, inspection);
  checkRemovedProducers(where, list(row.recyleLines), inspection, new Set([...earlier, row.id]));
  if (!is(row.taskType, ...ORDER_TYPES))
    report(where, `taskType ${row.taskType} is not possible, only ${ORDER_TYPES.join(', ')}`);
  if (is(row.taskType, TaskType.RandomLowlyTask) && !row.unlockId)
    report(where, 'a quick order needs an unlockId, or it would appear again immediately');
  if (is(row.taskType, TaskType.MainTask) && !(number(row.taskgroup) > 0))
    report(where, 'a main order without a taskgroup never appears');
}

/**
 * Returns the ids of all rows of this table that must be completed before the row `id`. Reports a problem if `id` is one
 * of them.
 */
export function checkEarlier(
  where: string,
  table: 'mainTasks' | 'entrustTasks' | 'entrusts',
  id: string,
  { row, report }: Inspection,
): ReadonlySet<string> {
  const earlier = new Set(list(row(table, id)?.unlockId));
  // The loop also visits the ids that are added while it runs.
  for (const each of earlier) for (const next of list(row(table, each)?.unlockId)) earlier.add(next);
  if (earlier.has(id)) report(where, 'can only open after itself (unlockId)');
  return earlier;
}

function checkGroups({ rows, items, report, pack }: Inspection): void {
  const main = rows('mainTasks').filter(({ taskType }) => is(taskType, TaskType.MainTask));
  const groups = [...groupBy(main, ({ taskgroup }) => taskgroup)];
  const roundOf = (group: string) => {
    const name = LAST_UNREPEATED_ORDERS[number(group) - 1];
    return name ? pack(name) : 0;
  };
  for (const [group, orders] of groups) {
    const round = roundOf(group);
    if (round && !orders.some(({ id }) => number(id) === round))
      report(`group ${group}`, `does not contain order ${round}, after which it starts again`);
  }
  const comesAgain = ([group, orders]: (typeof groups)[number]) =>
    LAST_UNREPEATED_ORDERS[number(group) - 1] !== undefined && orders.some(({ id }) => number(id) > roundOf(group));
  if (!groups.some(comesAgain)) report('orders', 'no group repeats, so the main orders would end');

  const producers = [...items.values()].filter(({ isCreator }) => is(isCreator, ItemType.TapProduce));
  const tapped = new Set(producers.flatMap((each) => linesFrom(items, each)));
  const slow = groups.filter(([, orders]) =>
    orders.some(({ taskItems }) => list(taskItems).some((id) => items.has(id) && !tapped.has(items.get(id)?.ownchain))),
  );
  if (slow.length > 1)
    report(
      'orders',
      `groups ${slow.map(([group]) => group)} need items that no tapped producer drops. Only one group can, or they block the order bar`,
    );
}

/** Checks that order ids are unique across all tables with orders of the main board. */
export function checkOrderIds({ rows, report }: Inspection): void {
  const owners = new Map<string, string>();
  for (const table of ORDER_TABLES)
    for (const { id } of rows(table)) {
      if (owners.has(id)) report(`${table} ${id}`, `an order of ${owners.get(id)} has this id`);
      owners.set(id, table);
    }
}
