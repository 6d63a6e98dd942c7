import { ItemType } from '#board/items/ItemDefine';
import { packs } from '#config/packNumber';
import { TaskType } from '#data/TaskType';
import { is, list, number, type Row } from '../../loadTables';
import type { Inspection } from '../Inspection';
import { linesFrom } from '../making';

const OPEN = '1';
/** Types of achievements: energy, merges and orders. */
const ACHIEVEMENTS = [1, 2, 3];
const COLOR = /^[\da-f]{6}$/;
/** For each group of orders, the row of "packs" with the order after which the group starts again. */
const ROUNDS = ['cupRound1', 'cupRound2', 'cupRound3', 'cupRound4'] as const;

export function checkCups(inspection: Inspection): void {
  const { rows, bad, text } = inspection;
  checkCupOrders(inspection);
  for (const { id, taskName, taskType, taskTarget, taskBonus } of rows('achieveTasks')) {
    const where = `achievement ${id}`;
    text(where, taskName, 8);
    if (!is(taskType, ...ACHIEVEMENTS)) bad(where, `has the type ${taskType}`);
    if (!(number(taskTarget) > 0 && number(taskBonus) > 0)) bad(where, 'has a goal and a bonus above 0');
  }
  for (const { id, name, instruction } of rows('levelChallengePasss')) {
    text(`cup ${id}`, name, 8);
    text(`cup ${id}`, instruction, 40);
  }
  for (const cup of rows('levelChallengePasss')) if (cup.condition === OPEN) checkCup(cup, inspection);
}

/** Ids of the item lines that players can make on the board of the cups. */
function linesOfCups({ rows, items }: Inspection): ReadonlySet<string | undefined> {
  const given = [
    ...rows('summerBoards').flatMap(({ item, type }) => (type === '0' ? [item] : [])),
    ...rows('summerTasks').flatMap(({ rewardItems }) => list(rewardItems)),
    ...rows('challengeLockAreas').flatMap(({ unlockreward }) => list(unlockreward)),
  ].map((id) => items.get(id));
  const producers = given.filter((item) => is(item?.isCreator, ItemType.TapProduce));
  return new Set(producers.flatMap((producer) => linesFrom(items, producer)));
}

function checkAsked(where: string, taskItems: string, inspection: Inspection): void {
  const { row, bad } = inspection;
  const wanted = list(taskItems);
  if (!wanted.length || wanted.length > 3) bad(where, `asks for ${wanted.length} things`);
  for (const id of wanted) {
    const item = row('summerItems', id);
    if (!is(item?.isCreator, ItemType.Merge)) bad(where, `asks for ${id}, no merge good of the cups`);
    else if (!linesOfCups(inspection).has(item?.ownchain)) bad(where, `asks for ${id}, which nobody can make`);
  }
}

function checkCupOrders(inspection: Inspection): void {
  const { rows, items, bad, has, pack } = inspection;
  for (const { id, item } of rows('summerBoards'))
    if (!has('summerItems', item)) bad(`summerBoards ${id}`, `no item ${item}`);
  const kinds = [
    [TaskType.CupTask, rows('summerTasks')],
    [TaskType.CupSmartTask, rows('summerSmartTasks')],
  ] as const;
  for (const [kind, orders] of kinds)
    for (const { id, taskType, taskItems, rewardItems } of orders) {
      const where = `cup order ${id}`;
      if (!is(taskType, kind)) bad(where, `has the type ${taskType}`);
      checkAsked(where, taskItems, inspection);
      for (const reward of list(rewardItems)) if (!items.has(reward)) bad(where, `pays ${reward}, no item`);
    }
  ROUNDS.forEach((round, i) => {
    const own = rows('summerTasks').filter(({ taskgroup }) => is(taskgroup, i + 1));
    if (own.length && !own.some(({ id }) => is(id, pack(round))))
      bad(`packs ${packs[round][0]}`, `names no order of group ${i + 1}`);
  });
}

function checkCup(cup: Row<'levelChallengePasss'>, inspection: Inspection): void {
  const { rows, row, bad, has } = inspection;
  const where = `cup ${cup.id}`;
  for (const color of [cup.boardColor, cup.passColor, ...list(cup.cellColors)])
    if (!COLOR.test(color)) bad(where, `"${color}" is no colour of six digits`);
  if (list(cup.cellColors).length !== 2) bad(where, 'its cells take turns in two colours');
  if (!cup.reportName) bad(where, 'has no name for reports');
  if (!rows('boardThemes').some(({ themePicture }) => themePicture === cup.cloth))
    bad(where, `has no cloth "${cup.cloth}"`);
  for (const line of list(cup.resetChain)) if (!has('summerLines', line)) bad(where, `takes away line ${line}, no row`);
  const last = rows('challengeFinalTasks').filter(
    ({ taskCup, taskType }) => taskCup === cup.id && is(taskType, TaskType.CupLimitTask),
  );
  if (last.length !== 1) bad(where, `has ${last.length} last orders`);
  for (const { id, taskItems, taskTheme } of last) {
    checkAsked(`last order ${id}`, taskItems, inspection);
    if (taskTheme && !has('boardThemes', taskTheme)) bad(`last order ${id}`, `no theme ${taskTheme}`);
  }
  const rooms = list(row('challengeChapters', cup.chapter)?.belongArea);
  if (!rooms.length) bad(where, `its chapter ${cup.chapter} has no room`);
  for (const room of rooms) checkRoom(room, inspection);
}

function checkRoom(id: string, { rows, row, bad, text, has, items }: Inspection): void {
  const where = `cup room ${id}`;
  const room = row('challengeLockAreas', id);
  const things = rows('challengeScenes').filter(({ belongArea }) => belongArea === id);
  if (!room || !things.length) bad(where, 'has no row, or nothing to build');
  text(where, room?.areaName ?? '', 6);
  const rewards = list(room?.unlockreward);
  if (list(room?.unlockprogress).length !== rewards.length) bad(where, 'pays one reward for each step of its progress');
  for (const reward of rewards)
    if (!items.has(reward) && !has('propss', reward)) bad(where, `pays ${reward}, no item and no bundle`);
  for (const thing of things) {
    const its = `thing ${thing.id} of a cup`;
    text(its, thing.buildName, 8);
    if (!(number(thing.unlockMagicnum) > 0)) bad(its, 'costs nothing');
    if (thing.unlockType && !things.some((each) => each.id === thing.unlockType))
      bad(its, `waits for ${thing.unlockType}, which is not in its room`);
  }
}
