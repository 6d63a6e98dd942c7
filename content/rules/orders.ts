import { ItemType } from '#board/items/ItemDefine';
import { packs } from '#config/packNumber';
import { TaskType } from '#data/TaskType';
import { groupBy } from '#framework/lists';
import { is, list, number, type Row } from '../loadTables';
import type { Inspection } from './Inspection';
import { linesFrom, type Making } from './making';

type Order = Row<'mainTasks'>;

/** For each group of main orders, the row of "packs" with the order after which the group starts again. */
export const ROUNDS = [
  'mainRound1',
  'mainRound2',
  'mainRound3',
  'mainRound4',
  'mainRound5',
  'mainRound6',
  'mainRound7',
] as const;
const LAST_LEVEL = 20;

interface Asking {
  readonly taskItems: string;
  readonly rewardItems: string;
  readonly rewardMagicnum: string;
  readonly unlockItems?: string;
}

/** Checks that players can make the items of an order when it appears, and that its reward is high enough. */
export function checkAsking(
  where: string,
  order: Asking,
  level: number,
  { items, item, bad }: Inspection,
  { since }: Making,
): void {
  const wanted = list(order.taskItems);
  if (!wanted.length || wanted.length > 3) bad(where, `asks for ${wanted.length} items`);
  if (!(number(order.rewardMagicnum) >= wanted.length)) bad(where, 'pays less than a star for each item');
  /** True if the order only appears after the player has seen a producer of this item line. */
  const isGuarded = (line: string) =>
    list(order.unlockItems).some((id) => {
      const family = items.get(id)?.ownchain;
      return [...items.values()].some((each) => each.ownchain === family && linesFrom(items, each).includes(line));
    });
  for (const id of wanted) {
    const good = item(where, id);
    if (!good) continue;
    if (!is(good.isCreator, ItemType.Merge)) bad(where, `asks for ${id}, which is no merge good`);
    else if (!((since.get(good.ownchain) ?? 99) <= level) && !isGuarded(good.ownchain))
      bad(where, `asks for ${id} before the player can make it`);
  }
  for (const id of list(order.rewardItems)) item(where, id);
}

export function checkOrders(inspection: Inspection, making: Making): void {
  const { rows, bad, pack } = inspection;
  const orders = rows('mainTasks');
  for (const order of orders) checkOrder(order, inspection, making);
  for (const order of orders) checkWaiting(order, inspection);
  checkGroups(inspection);
  for (const row of rows('smartTasks')) {
    checkAsking(`smart order ${row.id}`, row, 99, inspection, making);
    if (!is(row.taskType, TaskType.SmartTask)) bad(`smart order ${row.id}`, 'taskType must be 4');
  }
  const canMakeAll = (wanted: string, level: number) =>
    list(wanted).every((id) => (making.since.get(inspection.items.get(id)?.ownchain ?? '') ?? 99) <= level);
  const endless = orders.filter(({ taskType }) => is(taskType, TaskType.RandomLowlyTask));
  for (let level = 1; level <= LAST_LEVEL; level++)
    if (!endless.some((row) => number(row.Levelunlockid) <= level && canMakeAll(row.taskItems, level)))
      bad('orders', `level ${level} has no endless order`);
  if (!(pack('mainOrders') > 0)) bad(`packs ${packs.mainOrders[0]}`, 'without it no main order is offered');
}

function checkOrder(row: Order, inspection: Inspection, making: Making): void {
  const { bad, has, item } = inspection;
  const where = `order ${row.id}`;
  checkAsking(where, row, number(row.Levelunlockid), inspection, making);
  for (const id of list(row.unlockId))
    if (id !== '0' && !has('mainTasks', id)) bad(where, `unlockId ${id} is no order`);
  for (const id of list(row.unlockItems)) if (id !== '0') item(where, id);
  for (const id of list(row.recyleLines))
    if (!has('mergelines', id)) bad(where, `recycles line ${id}, which has no row`);
  if (is(row.taskType, TaskType.RandomLowlyTask) && !row.unlockId)
    bad(where, 'a quick order must wait for another order, or it comes straight after a hand-in, again and again');
  if (is(row.taskType, TaskType.MainTask) && !(number(row.taskgroup) > 0))
    bad(where, 'a main order without a group is never offered');
}

/** Reports an order that must be finished before itself, through other orders. */
function checkWaiting(order: Order, inspection: Inspection, before: readonly string[] = []): void {
  if (before.includes(order.id)) {
    inspection.bad(`order ${order.id}`, 'waits for itself');
    return;
  }
  for (const id of list(order.unlockId)) {
    const next = inspection.row('mainTasks', id);
    if (next) checkWaiting(next, inspection, [...before, order.id]);
  }
}

function checkGroups({ rows, items, bad, pack }: Inspection): void {
  const main = rows('mainTasks').filter(({ taskType }) => is(taskType, TaskType.MainTask));
  const groups = [...groupBy(main, ({ taskgroup }) => taskgroup)];
  const roundOf = (group: string) => {
    const name = ROUNDS[number(group) - 1];
    return name ? pack(name) : 0;
  };
  for (const [group, orders] of groups) {
    const round = roundOf(group);
    if (round && !orders.some(({ id }) => number(id) === round))
      bad(`group ${group}`, `its round order ${round} is not in it`);
  }
  const comesAgain = ([group, orders]: (typeof groups)[number]) =>
    ROUNDS[number(group) - 1] !== undefined && orders.some(({ id }) => number(id) > roundOf(group));
  if (!groups.some(comesAgain)) bad('orders', 'no group comes round again: main orders run out');

  const producers = [...items.values()].filter(({ isCreator }) => is(isCreator, ItemType.TapProduce));
  const tapped = new Set(producers.flatMap((each) => linesFrom(items, each)));
  const slow = groups.filter(([, orders]) =>
    orders.some(({ taskItems }) => list(taskItems).some((id) => !tapped.has(items.get(id)?.ownchain))),
  );
  if (slow.length > 1)
    bad(
      'orders',
      `groups ${slow.map(([group]) => group)} ask for goods that no tapped producer makes; one group may, or they block the bar`,
    );
}

/** Orders of all tables need different ids. Otherwise, finishing one would finish the other, too. */
export function checkOrderIds({ rows, bad }: Inspection): void {
  const tables = [
    'mainTasks',
    'smartTasks',
    'entrustTasks',
    'snowtasks',
    'mainCardBoxTasks',
    'limitCardBoxTasks',
    'chiefCardBoxTasks',
    'limitChiefCardBoxTasks',
  ] as const;
  const owners = new Map<string, string>();
  for (const table of tables)
    for (const { id } of rows(table)) {
      if (owners.has(id)) bad(`${table} ${id}`, `an order of ${owners.get(id)} has this id`);
      owners.set(id, table);
    }
}
