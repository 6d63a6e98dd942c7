import { ScratchModel } from '#config/generated/models';
import { savedRecord } from '#data/savedRecord';
import { GameUtils } from '#framework/GameUtils';
import { TickManager } from '#framework/TickManager';
import * as pb from '#schema/pb';
import { CELLS, ScratchGroup, ScratchType, SIDE } from './ScratchDefine';

const groupOf = (id: string): ScratchGroup => ScratchModel.getModelById(id)?.group ?? ScratchGroup.NONE;

export const isBig = (id: string): boolean => groupOf(id) === ScratchGroup.BIG;
export const isSmall = (id: string): boolean => groupOf(id) === ScratchGroup.SMALL;

/** What the save remembers of the scratch cards. Rewards are rows of "scratchs". */
export class ScratchData extends savedRecord(pb.ScratchDataSchema, {
  /** The run to which this belongs. */
  activityId: '',
  /** So many cells are opened at most before the big prize lies among the others. */
  prizeLimit: 12,
  /** The prize that each run gives early has been found. */
  hadSecondPrize: false,
  /** The big prize of the card. */
  prizeConfigId: '',
  /** What is still hidden, in no order; the big prize only once it has joined. */
  rewardConfigs: [],
  /** When the card was drawn, in seconds of the server's clock. */
  lastRefreshTime: 0,
  /** Cards that were paid for on that day. */
  todayRefreshTimes: 0,
  /** Small rewards in a row. */
  smallRewardTimes: 0,
  /** Normal cards since the last better one. */
  normalRefreshTimes: 0,
  /** The open cells. */
  grids: [],
  /** The player was invited. */
  startViewOpen: false,
}) {
  /** The kind of the card that lies before the player. */
  get type(): ScratchType {
    const [any = ''] = [...this.rewardConfigs, ...this.grids.map(({ configId = '' }) => configId)];
    return ScratchModel.getModelById(any)?.type ?? ScratchType.NONE;
  }

  get limit(): number {
    return GameUtils.clamp(this.prizeLimit, 1, CELLS);
  }

  /** What was found in a cell; "" when nobody has looked. */
  getGridConfigId(x: number, y: number): string {
    return this.grids.find((cell) => cell.x === x && cell.y === y)?.configId ?? '';
  }

  /** The cells that are still covered, by their place on the card. */
  get covered(): readonly number[] {
    const open = new Set(this.grids.map(({ x = 0, y = 0 }) => x + y * SIDE));
    return Array.from({ length: CELLS }, (_, place) => place).filter((place) => !open.has(place));
  }

  get hadGotPrize(): boolean {
    return this.grids.some(({ configId = '' }) => isBig(configId));
  }

  get hadJoinPrize(): boolean {
    return this.rewardConfigs.some(isBig);
  }

  get paidToday(): number {
    return TickManager.isTimeToday(this.lastRefreshTime) ? this.todayRefreshTimes : 0;
  }
}
