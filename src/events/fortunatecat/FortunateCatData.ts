import { savedRecord } from '#data/savedRecord';
import * as pb from '#schema/pb';

/** What the save remembers of the lucky cat; it belongs to all runs of the event together. */
export class FortunateCatData extends savedRecord(pb.FortunateCatDataSchema, {
  activityId: '',
  /** Today's free time was taken. */
  dailyRight: false,
  /** When the cat leaves, in seconds of the server's clock. */
  rightOverTime: '',
  /** The player has had his first time with the cat. */
  isParticipated: false,
  /** The end of that first time, or of today's free one, is still to be told. */
  isInForceTime: false,
  isInDailyTime: false,
  /** Orders done while the cat was there, since the last report; then by the cat's level. */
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

  forgetOrders(): void {
    Object.assign(this, { finishTasksInRighting: 0, finshPrimaryTasks: 0, finshMiddleTasks: 0, finshAdvanceTasks: 0 });
  }
}
