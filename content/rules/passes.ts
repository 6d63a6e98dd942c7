import { packs } from '#config/packNumber';
import { TaskType } from '#data/enums/TaskType';
import { PropType } from '#framework/constants/GameEnum';
import { runs } from '../calendar';
import { is, list, number } from '../loadTables';
import { type LevelTable, type Pass, passes } from '../passes';
import { appraise } from '../worth';
import { goodsOf } from './bundles';
import type { Inspection } from './Inspection';
import type { Making } from './making';

/**
 * Points that a player earns for an event's pass on a day with five visits of eight minutes. With these points, the
 * pass must be full on one of the event's last two days. To measure them, run `npm run test:soak -- --event N --count
 * five`.
 */
const DAILY_POINTS: Readonly<Record<string, number>> = {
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
/** Limits for the worth of the free track's rewards, in energy for each day of the event. */
const DAILY_ENERGY = { least: 50, most: 150 };
const MIN_LEVELS = { daily: 31, other: 2 };
/** Maximum number of rewards for a level on one track. */
const MAX_REWARDS = 3;

export function checkPasses(inspection: Inspection): void {
  for (const [name, pass] of Object.entries(passes)) checkPass(name, pass, inspection);
}

export function checkPass(name: string, pass: Pass, inspection: Inspection): void {
  const { report, has } = inspection;
  const { event, levels, sells = {}, cups = {}, titles = {}, opensAt } = pass;
  const where = `pass ${name}`;
  const goods = [sells, ...Object.values(cups)].flatMap((each) => Object.values(each));
  // A pass without anything to buy can exist before its event is in the calendar.
  if (goods.length && !runs.some(({ type }) => type === event)) report(where, `event ${event} is not in the calendar`);
  for (const id of goods) if (!titles[id]) report(where, `"titles" has no name for ${id}`);
  for (const id of [...goods, ...Object.keys(titles)])
    if (!has('hotsells', id)) report(where, `"hotsells" has no row ${id}`);
  if (opensAt && !(opensAt in packs)) report(where, `opensAt "${opensAt}" is no name of src/config/packNumber.ts`);
  checkLevels(levels, inspection);
  checkPace(name, inspection);
}

function checkLevels(table: LevelTable, inspection: Inspection): void {
  const { rows, report } = inspection;
  const levels = rows(table);
  const least = table === 'mainLineBattlepasss' ? MIN_LEVELS.daily : MIN_LEVELS.other;
  if (levels.length < least) report(table, `has ${levels.length} levels, at least ${least} are needed`);
  levels.forEach((row, i) => {
    const where = `${table} ${row.id}`;
    const before = levels[i - 1];
    if (before ? number(row.bpPoint) <= number(before.bpPoint) : number(row.bpPoint) !== 0)
      report(where, 'points must start at 0 and rise with each level');
    if (row.pointLoop === '1' && i < levels.length - 1) report(where, 'only the last level can repeat');
    if (!is(row.unlockDiamond, 0, 1)) report(where, 'unlockDiamond must be 1 (can be bought with diamonds) or 0');
    for (const gift of [row.normalGift, row.xiaokelaoGift, row.kelaoGift])
      if (gift !== '0') checkBundle(where, gift, MAX_REWARDS, inspection);
  });
}

/**
 * Reports a bundle that does not exist, has more than `room` rewards, or contains a random card of a certain rarity.
 */
export function checkBundle(where: string, id: string, room: number, { row, report }: Inspection): void {
  const bundle = row('propss', id);
  if (!bundle) report(where, `no bundle ${id}`);
  else if (goodsOf(bundle).length > room) report(where, `bundle ${id} has more than ${room} rewards`);
  else if (goodsOf(bundle).some(({ type }) => is(type, PropType.RANDOM_MATCH_CARD)))
    report(where, `bundle ${id} contains a card of a certain rarity, which only wishes can draw: use a pack of cards`);
}

function checkPace(name: string, { rows, report, tables }: Inspection): void {
  const [pass, earned] = [passes[name], DAILY_POINTS[name]];
  if (!pass || !earned) return;
  const days = Math.min(...runs.filter(({ type }) => type === pass.event).map(({ play: [from, to] }) => to - from));
  const levels = rows(pass.levels).filter(({ pointLoop }) => pointLoop !== '1');
  const last = number(levels.at(-1)?.bpPoint) / earned;
  if (last > days || last <= days - 2)
    report(
      `pass ${name}`,
      `with five visits a day, it is full on day ${Math.ceil(last)} of ${days}. It must be one of the last two days`,
    );
  const { bundle } = appraise(tables);
  const given = levels.reduce((sum, { normalGift }) => sum + bundle(normalGift), 0) / days;
  if (given < DAILY_ENERGY.least || given > DAILY_ENERGY.most)
    report(
      `pass ${name}`,
      `its free track gives ${given.toFixed(0)} energy a day, but must give ${DAILY_ENERGY.least} to ${DAILY_ENERGY.most}`,
    );
}

/** Ids of the fish that producers drop during the event of the cat, on the main board and on the boards of the cups. */
const FISH = { catTasks: '10260', challengeCattasks: '1460098' } as const;

/** Checks the orders that give points for a pass. */
export function checkPassOrders({ rows, report, pack }: Inspection, { canMake }: Making): void {
  const level = pack('eventLevel');
  const checkGoods = (where: string, wanted: readonly string[]) => {
    for (const id of wanted)
      if (!canMake(id, level)) report(where, `needs ${id}, which players cannot make at level ${level}`);
  };
  for (const { id, taskType, taskBonus, taskItems } of rows('snowtasks')) {
    const where = `rose order ${id}`;
    if (!is(taskType, TaskType.RosePassTask) || !(number(taskBonus) > 0))
      report(where, 'needs taskType 7 and a taskBonus above 0');
    checkGoods(where, list(taskItems));
  }
  // The cat never asks for the same order twice in a row.
  if (rows('catTasks').length < 2) report('catTasks', 'the cat needs at least two orders');
  for (const row of rows('catTasks')) {
    const where = `order of the cat ${row.id}`;
    if (!is(row.taskType, TaskType.PetLimitTask)) report(where, 'needs taskType 13');
    for (const column of ['deduct', 'time', 'bonus'] as const)
      if (!(number(row[column]) > 0)) report(where, `needs a ${column}`);
    checkGoods(
      where,
      list(row.taskItems).filter((id) => id !== FISH.catTasks),
    );
  }
  for (const table of ['catTasks', 'challengeCattasks'] as const)
    if (!rows(table).some(({ taskItems }) => list(taskItems).includes(FISH[table])))
      report(table, `one order must need fish ${FISH[table]}, so that players choose between the cat and its order`);
}
