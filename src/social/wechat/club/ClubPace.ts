import { dayNumber } from '#framework/GameDate';
import { PrefUtils } from '#framework/PrefUtils';
import { TickManager } from '#framework/TickManager';

const KEY = 'com.game.club.cache';
/** Days in a row without a task of the club, after which a player hears of it once a week. */
const PATIENCE = 2;

const fresh = { lastLoginTime: 0, notCompleteTaskDays: 0, lastAutoOpenTime: 0, weeklyShow: false };
/** Weeks begin on a Monday; the first day of all was a Thursday. */
const weekOf = (time: number): number => Math.floor((dayNumber(time) + 3) / 7);

/** How often this device speaks of the club by itself: each day, or each week to whoever does not care. */
export class ClubPace {
  readonly cache = { ...fresh, ...PrefUtils.getObject<typeof fresh>(KEY) };

  get shouldAutoPopup(): boolean {
    const { weeklyShow, lastAutoOpenTime } = this.cache;
    const run = weeklyShow ? weekOf : dayNumber;
    return run(lastAutoOpenTime) !== run(TickManager.timestamp);
  }

  /** Once a start, while yesterday's tasks still stand in the save. */
  noteLogin(hasDailyTask: boolean): void {
    const { cache } = this;
    const now = TickManager.timestamp;
    const days = dayNumber(now) - dayNumber(cache.lastLoginTime);
    if (cache.weeklyShow || days === 0) return;
    if (days === 1 && cache.notCompleteTaskDays >= PATIENCE) cache.weeklyShow = true;
    const isIdle = days === 1 && !cache.weeklyShow && !hasDailyTask;
    cache.notCompleteTaskDays = isIdle ? cache.notCompleteTaskDays + 1 : 0;
    cache.lastLoginTime = now;
    this.save();
  }

  save(): void {
    PrefUtils.setObject(KEY, this.cache);
  }
}
