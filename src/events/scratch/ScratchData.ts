import { ScratchModel } from '#config/generated/models';
import { savedRecord } from '#data/models/savedRecord';
import { TickManager } from '#framework/time/TickManager';
import { GameUtils } from '#framework/utils/GameUtils';
import * as pb from '#schema/pb';
import { CELL_COUNT, ScratchGroup, ScratchType, SIDE } from './ScratchDefine';

const groupOf = (id: string): ScratchGroup => ScratchModel.getModelById(id)?.group ?? ScratchGroup.NONE;

export const isBig = (id: string): boolean => groupOf(id) === ScratchGroup.BIG;
export const isSmall = (id: string): boolean => groupOf(id) === ScratchGroup.SMALL;

/** The part of the save for the scratch card event. Rewards are IDs of rows in the table "scratchs". */
export class ScratchData extends savedRecord(pb.ScratchDataSchema, {
  /** ID of the event run that this record belongs to. */
  activityId: '',
  /**
   * If cells are opened one by one, the player must open at least this many to find the big prize. The first big prize
   * of an event run can appear earlier.
   */
  prizeLimit: 12,
  /** True if the player has found the first big prize of this event run. */
  hadSecondPrize: false,
  /** ID of the card's big prize. */
  prizeConfigId: '',
  /** IDs of the rewards that are still covered. The big prize is added only when it can be found. */
  rewardConfigs: [],
  /** Unix time in seconds when the card was drawn. */
  lastRefreshTime: 0,
  /** Number of paid cards on the day of `lastRefreshTime`. */
  todayRefreshTimes: 0,
  /** Number of small rewards found on this card since the last larger one. */
  smallRewardTimes: 0,
  /** Number of normal cards since the last better one. */
  normalRefreshTimes: 0,
  /** Open cells with their rewards. */
  grids: [],
  /** True if the player has seen the opening page. */
  startViewOpen: false,
}) {
  /** Type of the current card, read from one of its rewards. */
  get type(): ScratchType {
    const [any = ''] = [...this.rewardConfigs, ...this.grids.map(({ configId = '' }) => configId)];
    return ScratchModel.getModelById(any)?.type ?? ScratchType.NONE;
  }

  get limit(): number {
    return GameUtils.clamp(this.prizeLimit, 1, CELL_COUNT);
  }

  /** Returns the ID of the reward in an open cell, or '' if the cell is covered. */
  getGridConfigId(x: number, y: number): string {
    return this.grids.find((cell) => cell.x === x && cell.y === y)?.configId ?? '';
  }

  /** Indexes of the covered cells, from 0 to 15, row by row. */
  get coveredIndexes(): readonly number[] {
    const open = new Set(this.grids.map(({ x = 0, y = 0 }) => x + y * SIDE));
    return Array.from({ length: CELL_COUNT }, (_, place) => place).filter((place) => !open.has(place));
  }

  get hadGotPrize(): boolean {
    return this.grids.some(({ configId = '' }) => isBig(configId));
  }

  /** True if the big prize is among the rewards that the player can find now. */
  get hadJoinPrize(): boolean {
    return this.rewardConfigs.some(isBig);
  }

  get paidCardsToday(): number {
    return TickManager.isTimeToday(this.lastRefreshTime) ? this.todayRefreshTimes : 0;
  }
}
