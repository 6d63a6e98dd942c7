import { TaskType } from '#data/TaskType';
import { PropType } from '#framework/GameEnum';
import { runs } from '../calendar';
import { is, list, number } from '../loadTables';
import { type LevelTable, passes } from '../passes';
import { appraise } from '../worth';
import { goodsOf } from './bundles';
import type { Inspection } from './Inspection';
import type { Making } from './making';

/**
 * Points that a player gets for an event's pass in a day with five visits of eight minutes. To measure them, run `npm
 * run test:soak -- --event N --count five`. With these points, a player must reach the last free level in the last two
 * days of the event.
 */
const EARNED: Readonly<Record<string, number>> = {
  JigsawPassCard: 10,
  ButterFlyPassCard: 113,
  ChefPassCard: 110,
  PetPassCard: 230,
  ScratchPassCard: 54,
  BalloonPassCard: 116,
  SpritePassCard: 210,
  CandyPassCard: 140,
  GoldenPigPassCard: 2950,
  LoverPassCard: 172,
  YuanxiaoPass: 45,
  GoddessDayPass: 49,
  NewYearPassCard: 24.3,
  BingoPassCard: 81,
};
/** Energy that the free track of a pass can give for each day of the event. */
const GIVEN = { least: 50, most: 150 };
/** Minimum number of levels. The daily pass needs more, because its points are enough for at least 31 levels. */
const SHORTEST = { daily: 31, other: 2 };
/** Maximum number of rewards for a level on one track. */
const ROOM = 3;

export function checkPasses(inspection: Inspection): void {
  const { bad, has } = inspection;
  for (const [name, { event, levels, sells = {}, cups = {}, titles = {} }] of Object.entries(passes)) {
    const where = `pass ${name}`;
    const goods = [sells, ...Object.values(cups)].flatMap((each) => Object.values(each));
    // A pass without anything to buy can exist before its event is in the calendar.
    if (goods.length && !runs.some(({ type }) => type === event))
      bad(where, `no run of event ${event} in the calendar`);
    for (const id of goods) if (!titles[id]) bad(where, `the till has no name for ${id}`);
    for (const id of [...goods, ...Object.keys(titles)])
      if (!has('hotsells', id)) bad(where, `"hotsells" has no row ${id}`);
    checkLevels(levels, inspection);
    checkPace(name, inspection);
  }
}

function checkLevels(table: LevelTable, inspection: Inspection): void {
  const { rows, bad } = inspection;
  const levels = rows(table);
  const least = table === 'mainLineBattlepasss' ? SHORTEST.daily : SHORTEST.other;
  if (levels.length < least) bad(table, `has ${levels.length} levels; ${least} are needed to finish it`);
  levels.forEach((row, i) => {
    const where = `${table} ${row.id}`;
    const before = levels[i - 1];
    if (before ? number(row.bpPoint) <= number(before.bpPoint) : number(row.bpPoint) !== 0)
      bad(where, 'points start at 0 and rise with each level');
    if (row.pointLoop === '1' && i < levels.length - 1) bad(where, 'only the last level may come again');
    if (!is(row.unlockDiamond, 0, 1)) bad(where, 'unlockDiamond is 1 or 0: diamonds can buy it, or not');
    for (const gift of [row.normalGift, row.xiaokelaoGift, row.kelaoGift])
      if (gift !== '0') checkBundle(where, gift, ROOM, inspection);
  });
}

/**
 * Reports a bundle that does not exist, has too many rewards for its place, or contains a reward that can't be granted.
 */
export function checkBundle(where: string, id: string, room: number, { row, bad }: Inspection): void {
  const bundle = row('propss', id);
  if (!bundle) bad(where, `no bundle ${id}`);
  else if (goodsOf(bundle).length > room) bad(where, `bundle ${id} has more than ${room} goods`);
  else if (goodsOf(bundle).some(({ type }) => is(type, PropType.RANDOM_MATCH_CARD)))
    bad(where, `bundle ${id} holds a card of so many stars, which wishes alone can draw: give a pack of cards`);
}

function checkPace(name: string, { rows, bad, tables }: Inspection): void {
  const [pass, earned] = [passes[name], EARNED[name]];
  if (!pass || !earned) return;
  const days = Math.min(...runs.filter(({ type }) => type === pass.event).map(({ play: [from, to] }) => to - from));
  const levels = rows(pass.levels).filter(({ pointLoop }) => pointLoop !== '1');
  const last = number(levels.at(-1)?.bpPoint) / earned;
  if (last > days || last <= days - 2)
    bad(`pass ${name}`, `five visits a day fill it on day ${Math.ceil(last)} of ${days}: the last two are right`);
  const { bundle } = appraise(tables);
  const given = levels.reduce((sum, { normalGift }) => sum + bundle(normalGift), 0) / days;
  if (given < GIVEN.least || given > GIVEN.most)
    bad(
      `pass ${name}`,
      `its free track gives ${given.toFixed(0)} energy a day, others ${GIVEN.least} to ${GIVEN.most}`,
    );
}

/** Ids of the fish that producers drop during the event of the cat, on the main board and on the boards of the cups. */
const FISH = { catTasks: '10260', challengeCattasks: '1460098' } as const;

/** Checks the orders that give points for a pass. */
export function checkPassOrders({ rows, bad, pack }: Inspection, { canMake }: Making): void {
  const level = pack('eventLevel');
  const checkGoods = (where: string, wanted: readonly string[]) => {
    for (const id of wanted)
      if (!canMake(id, level)) bad(where, `asks for ${id}, which cannot be made at level ${level}`);
  };
  for (const { id, taskType, taskBonus, taskItems } of rows('snowtasks')) {
    const where = `rose order ${id}`;
    if (!is(taskType, TaskType.RosePassTask) || !(number(taskBonus) > 0)) bad(where, 'needs taskType 7 and pays roses');
    checkGoods(where, list(taskItems));
  }
  // The cat never asks for the same order twice in a row.
  if (rows('catTasks').length < 2) bad('catTasks', 'the cat needs two orders at least');
  for (const row of rows('catTasks')) {
    const where = `order of the cat ${row.id}`;
    if (!is(row.taskType, TaskType.PetLimitTask)) bad(where, 'needs taskType 13');
    for (const column of ['deduct', 'time', 'bonus'] as const)
      if (!(number(row[column]) > 0)) bad(where, `needs a ${column}`);
    checkGoods(
      where,
      list(row.taskItems).filter((id) => id !== FISH.catTasks),
    );
  }
  for (const table of ['catTasks', 'challengeCattasks'] as const)
    if (!rows(table).some(({ taskItems }) => list(taskItems).includes(FISH[table])))
      bad(table, `no order wants fish ${FISH[table]}: nobody has to choose between the cat and its order`);
}
