/*
 * Checks the tables of the cups, from the shared orders and achievements down to the furniture of
 * a room. `checkCups` checks the names and instructions of all cups, but goes deeper only for open
 * ones: `checkCup` follows a cup to its last order and, through its chapter, to the rooms that
 * `checkRoom` checks. Normal and last orders both go through `checkAsked`, which uses
 * `linesOfCups` to find out whether players can make an item.
 */
import { ItemType } from '#board/items/ItemDefine';
import { packs } from '#config/packNumber';
import { TaskType } from '#data/enums/TaskType';
import { is, list, number, type Row } from '../../loadTables';
import type { Inspection } from '../Inspection';
import { linesFrom } from '../making';

const CONDITION_OPEN = '1';
/** Types of achievements: energy, merges and orders. */
const ACHIEVEMENT_TYPES = [1, 2, 3];
/**
 * Only lower-case digits without a "#" match: "ffcc00" passes, but "FFCC00" and "#ffcc00" are
 * reported.
 */
const COLOR = /^[\da-f]{6}$/;
/**
 * One setting in "packs" for each order group of the cups. It contains the id of the last order that is not repeated
 * when the group starts again.
 */
const LAST_UNREPEATED_ORDERS = ['cupRound1', 'cupRound2', 'cupRound3', 'cupRound4'] as const;

export function checkCups(inspection: Inspection): void {
  const { rows, report, checkText } = inspection;
  checkCupOrders(inspection);
  for (const { id, taskName, taskType, taskTarget, taskBonus } of rows('achieveTasks')) {
    const where = `achievement ${id}`;
    checkText(where, taskName, 8);
    if (!is(taskType, ...ACHIEVEMENT_TYPES)) report(where, `has the type ${taskType}`);
    if (!(number(taskTarget) > 0 && number(taskBonus) > 0)) report(where, 'needs a goal and a bonus above 0');
  }
  for (const { id, name, instruction } of rows('levelChallengePasss')) {
    checkText(`cup ${id}`, name, 8);
    checkText(`cup ${id}`, instruction, 40);
  }
  for (const cup of rows('levelChallengePasss')) if (cup.condition === CONDITION_OPEN) checkCup(cup, inspection);
}

/** Returns the ids of the item lines that players can make on the board of the cups. */
function linesOfCups({ rows, items }: Inspection): ReadonlySet<string | undefined> {
  // Producers can come from three places: board rows of type 0, rewards of orders, and rewards of
  // rooms. A producer from any other place does not count, so orders for its items would be
  // reported.
  const given = [
    ...rows('summerBoards').flatMap(({ item, type }) => (type === '0' ? [item] : [])),
    ...rows('summerTasks').flatMap(({ rewardItems }) => list(rewardItems)),
    ...rows('challengeLockAreas').flatMap(({ unlockreward }) => list(unlockreward)),
  ].map((id) => items.get(id));
  // Only producers open up lines. An ordinary item among these gifts does not make its own line
  // count as available.
  const producers = given.filter((item) => is(item?.isCreator, ItemType.TapProduce));
  return new Set(producers.flatMap((producer) => linesFrom(items, producer)));
}

/**
 * Checks the items that one order asks for. An item of the wrong kind gets only the first of the
 * two messages, because the question of who can make it comes after that.
 */
function checkAsked(where: string, taskItems: string, inspection: Inspection): void {
  const { row, report } = inspection;
  const wanted = list(taskItems);
  if (!wanted.length || wanted.length > 3) report(where, `needs ${wanted.length} items, 1 to 3 are possible`);
  for (const id of wanted) {
    // The lookup uses `summerItems` and not the general `items`, so an ordinary item that has no
    // row for the cups is reported too.
    const item = row('summerItems', id);
    if (!is(item?.isCreator, ItemType.Merge)) report(where, `needs ${id}, which is not an ordinary item of the cups`);
    else if (!linesOfCups(inspection).has(item?.ownchain)) report(where, `needs ${id}, which players cannot make`);
  }
}

function checkCupOrders(inspection: Inspection): void {
  const { rows, items, report, has, pack } = inspection;
  for (const { id, item } of rows('summerBoards'))
    if (!has('summerItems', item)) report(`summerBoards ${id}`, `no item ${item}`);
  // Pairs each order table with the one task type that its rows may have, so that both tables go
  // through the same checks.
  const kinds = [
    [TaskType.CupTask, rows('summerTasks')],
    [TaskType.CupSmartTask, rows('summerSmartTasks')],
  ] as const;
  for (const [kind, orders] of kinds)
    for (const { id, taskType, taskItems, rewardItems } of orders) {
      const where = `cup order ${id}`;
      if (!is(taskType, kind)) report(where, `has the type ${taskType}`);
      checkAsked(where, taskItems, inspection);
      for (const reward of list(rewardItems))
        if (!items.has(reward)) report(where, `gives ${reward}, which is no item`);
    }
  // The position in the list gives the group: `cupRound1` has index 0 and belongs to `taskgroup`
  // 1. The id in the setting must be an order of that same group, so an id that exists only in
  // group 2 is reported for group 1.
  LAST_UNREPEATED_ORDERS.forEach((round, i) => {
    const own = rows('summerTasks').filter(({ taskgroup }) => is(taskgroup, i + 1));
    // A group without orders is skipped, so its setting may contain any id.
    if (own.length && !own.some(({ id }) => is(id, pack(round))))
      report(`packs ${packs[round][0]}`, `is no order of group ${i + 1}`);
  });
}

function checkCup(cup: Row<'levelChallengePasss'>, inspection: Inspection): void {
  const { rows, row, report, has } = inspection;
  const where = `cup ${cup.id}`;
  for (const color of [cup.boardColor, cup.passColor, ...list(cup.cellColors)])
    if (!COLOR.test(color)) report(where, `"${color}" is not a colour of six hexadecimal digits`);
  if (list(cup.cellColors).length !== 2) report(where, 'needs two colours for its cells');
  if (!cup.reportName) report(where, 'has no name for reports');
  if (!rows('boardThemes').some(({ themePicture }) => themePicture === cup.cloth))
    report(where, `has no cloth "${cup.cloth}"`);
  for (const line of list(cup.resetChain))
    if (!has('summerLines', line)) report(where, `resets line ${line}, which has no row`);
  // A last order must match in both columns. Rows of this cup with another task type are not
  // counted, so they neither fill the place of the last order nor make a second one.
  const last = rows('challengeFinalTasks').filter(
    ({ taskCup, taskType }) => taskCup === cup.id && is(taskType, TaskType.CupLimitTask),
  );
  if (last.length !== 1) report(where, `has ${last.length} last orders`);
  for (const { id, taskItems, taskTheme } of last) {
    checkAsked(`last order ${id}`, taskItems, inspection);
    if (taskTheme && !has('boardThemes', taskTheme)) report(`last order ${id}`, `no theme ${taskTheme}`);
  }
  // A cup has no direct link to its rooms: `chapter` leads to a row of `challengeChapters`, and
  // `belongArea` there lists the room ids.
  const rooms = list(row('challengeChapters', cup.chapter)?.belongArea);
  if (!rooms.length) report(where, `its chapter ${cup.chapter} has no room`);
  for (const room of rooms) checkRoom(room, inspection);
}

function checkRoom(id: string, { rows, row, report, checkText, has, items }: Inspection): void {
  const where = `cup room ${id}`;
  const room = row('challengeLockAreas', id);
  const things = rows('challengeScenes').filter(({ belongArea }) => belongArea === id);
  // The check goes on after this report, so the code below must read `room` with `?.`.
  if (!room || !things.length) report(where, 'has no row, or no furniture');
  checkText(where, room?.areaName ?? '', 6);
  const rewards = list(room?.unlockreward);
  // Steps and rewards belong together by count: a progress list with three steps needs three
  // rewards, and an additional reward is reported just like a missing one.
  if (list(room?.unlockprogress).length !== rewards.length)
    report(where, 'needs one reward for each step of its progress');
  for (const reward of rewards)
    if (!items.has(reward) && !has('propss', reward)) report(where, `gives ${reward}, which is no item and no bundle`);
  for (const thing of things) {
    const its = `thing ${thing.id} of a cup`;
    checkText(its, thing.buildName, 8);
    if (!(number(thing.unlockMagicnum) > 0)) report(its, 'costs nothing');
    // `unlockType` contains the id of another thing, or nothing if there is no condition. The
    // search covers only the things of this room, so a link into another room is reported.
    if (thing.unlockType && !things.some((each) => each.id === thing.unlockType))
      report(its, `needs ${thing.unlockType}, which is not in its room`);
  }
}
