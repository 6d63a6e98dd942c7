import { pick } from '#framework/utils/lists';
import {
  NORMAL_TASK_COUNT,
  NORMAL_TASK_TYPES,
  SEASON_DAYS,
  TASKS_PER_TYPE,
  TaskType,
  TYPES_PER_DAY,
} from '#pass/mainLine/dailyTasks';
import { ORDERED_COUNT } from '#pass/orders/RosePassTask';
import { EnActivityType } from '#schema/pb';
import { is, list, number } from '../loadTables';
import { Player } from './Player';
import { daysOf, runOf, sizeOf, tables } from './world';

type Random = () => number;

/** How often a simulated player plays and buys energy. */
export interface Habit {
  /** Returns the number of sessions on one day. */
  sessions(random: Random): number;
  /** Probability that the player buys energy on a day. */
  readonly refill: number;
}

export interface Season {
  readonly points: number;
  /** Reached pass level at the end of each day. */
  readonly days: readonly number[];
  /** Number of levels of the pass. */
  readonly top: number;
  /** Number of rose orders that were handed in. */
  readonly orders: number;
}

export interface EnergyUse {
  /** Share of the energy that is spent on rose orders, from 0 to 1. */
  readonly roses: number;
  /** Share of the roses that are merged before they are collected. Two merged roses count as three. */
  readonly pairs: number;
}

/** Average energy that a player uses in a session. */
export const ENERGY_PER_SESSION = 128;
export const ENERGY_PER_STAR = 2.8;
export const ROSE_DAYS = daysOf(runOf(EnActivityType.ACTIVITY_TYPE_MAIN_PASS_CARD).play);
/** Average worth of the items that one energy produces, in items of level 1. */
const WORTH_PER_ENERGY = 1.2;

/** Statistics of three simulated players, to estimate the energy for one order at each level. */
const played = [1, 2, 3].flatMap((seed) => new Player(seed * 104_729).live(12, 8).levelStats.filter(({ to }) => to));
function energyOfAnOrder(level: number): number {
  const near = played.filter((stats) => Math.abs(stats.level - level) <= 1);
  return near.reduce((sum, { energy }) => sum + energy, 0) / near.reduce((sum, { orders }) => sum + orders, 0);
}

const levelAt = (table: 'battlePasss' | 'mainLineBattlepasss', points: number): number =>
  tables[table].filter(({ pointLoop, bpPoint }) => pointLoop !== '1' && number(bpPoint) <= points).length;

export function playRosePass({ sessions }: Habit, level: number, random: Random, { roses, pairs }: EnergyUse): Season {
  const perOrder = energyOfAnOrder(level);
  const days: number[] = [];
  let [points, saved, next, orders] = [0, 0, 0, 0];
  for (let day = 0; day < ROSE_DAYS; day++) {
    for (let left = sessions(random); left > 0; left--) {
      let found = ((1 - roses) * ENERGY_PER_SESSION) / perOrder;
      saved += roses * ENERGY_PER_SESSION;
      for (let order = tables.snowtasks[next]; order; order = tables.snowtasks[next]) {
        const cost = list(order.taskItems).reduce((sum, id) => sum + sizeOf(id), 0) / WORTH_PER_ENERGY;
        if (cost > saved) break;
        saved -= cost;
        found += number(order.taskBonus);
        orders++;
        next = next + 1 < ORDERED_COUNT ? next + 1 : Math.floor(random() * tables.snowtasks.length);
      }
      points += found * (1 + pairs / 2);
    }
    days.push(levelAt('battlePasss', points));
  }
  return { days, points, orders, top: levelAt('battlePasss', Number.POSITIVE_INFINITY) };
}

/** The repeated task: energy that a player is assumed to need for it, and its points. */
const REPEATED_TASK = { energy: 130, points: 10 };

export function playDailyPass({ sessions, refill }: Habit, level: number, random: Random): Season {
  const perOrder = energyOfAnOrder(level);
  const days: number[] = [];
  let points = 0;
  for (let day = 0; day < SEASON_DAYS; day++) {
    const energy = sessions(random) * ENERGY_PER_SESSION;
    /** What the player did on this day, in the order of `taskDetail`: energy, stars, orders, diamonds spent. */
    const did = [energy, energy / ENERGY_PER_STAR, energy / perOrder, random() < refill ? 10 : 0];
    const reached = levelAt('mainLineBattlepasss', points);
    const tasks = pick(NORMAL_TASK_TYPES, TYPES_PER_DAY, random).flatMap((kind) =>
      tables.mainBpTasks
        .filter(({ taskType, taskDetail }) => is(taskType, TaskType.NORMAL) && number(taskDetail) === kind)
        .filter(({ taskLevel }) => number(taskLevel) <= reached)
        .slice(-TASKS_PER_TYPE),
    );
    const done = tasks.filter(({ taskDetail, taskGoal }) => (did[number(taskDetail) - 1] ?? 0) >= number(taskGoal));
    points += done.reduce((sum, { taskBonus }) => sum + number(taskBonus), 0);
    const last = tables.mainBpTasks.findLast(
      ({ taskType, taskLevel }) => is(taskType, TaskType.HIGHLEVEL) && number(taskLevel) < reached,
    );
    if (done.length === NORMAL_TASK_COUNT) points += number(last?.taskBonus);
    points += Math.floor(energy / REPEATED_TASK.energy) * REPEATED_TASK.points;
    days.push(levelAt('mainLineBattlepasss', points));
  }
  return { days, points, orders: 0, top: levelAt('mainLineBattlepasss', Number.POSITIVE_INFINITY) };
}
