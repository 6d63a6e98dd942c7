import { savedRecord } from '#data/models/savedRecord';
import * as pb from '#schema/pb';

/** The saved data of the lucky cat. All event runs share it. */
export class FortunateCatData extends savedRecord(pb.FortunateCatDataSchema, {
  activityId: '',
  /** True if today's free time was used. */
  dailyRight: false,
  /** Unix time in seconds at which the cat leaves, as text. */
  rightOverTime: '',
  /** True if the first free time has started. */
  isParticipated: false,
  /**
   * True during the first free time, and until its end was handled. `isInDailyTime` is the same for the daily free
   * time.
   */
  isInForceTime: false,
  isInDailyTime: false,
  /**
   * Number of orders that were completed while the cat was active, since the last report. The next three fields count
   * them by the cat's level.
   */
  finishTasksInRighting: 0,
  finshPrimaryTasks: 0,
  finshMiddleTasks: 0,
  finshAdvanceTasks: 0,
}) {
  get end(): number {
    return Number(this.rightOverTime) || 0;
  }

  set end(time: number) {
    this.rightOverTime = String(time);
  }

  countOrder(level: number): void {
    this.finishTasksInRighting++;
    if (level === 1) this.finshPrimaryTasks++;
    if (level === 2) this.finshMiddleTasks++;
    if (level === 3) this.finshAdvanceTasks++;
  }

  resetOrderCounts(): void {
    Object.assign(this, { finishTasksInRighting: 0, finshPrimaryTasks: 0, finshMiddleTasks: 0, finshAdvanceTasks: 0 });
  }
}
