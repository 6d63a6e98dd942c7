import { PrefUtils } from '#framework/host/PrefUtils';
import { dayNumber } from '#framework/time/GameDate';
import { TickManager } from '#framework/time/TickManager';

const CACHE_KEY = 'com.game.club.cache';
/** Number of consecutive days without a completed daily task after which `weeklyShow` becomes true. */
const MAX_IDLE_DAYS = 2;

const newCache = { lastLoginTime: 0, notCompleteTaskDays: 0, lastAutoOpenTime: 0, weeklyShow: false };
/** Returns the number of the week. Weeks start on Monday. The 3 is needed because Unix time started on a Thursday. */
const weekOf = (time: number): number => Math.floor((dayNumber(time) + 3) / 7);

/**
 * Calculates whether the tab of the game club should open automatically: once a day, or once a week if the player
 * ignores its tasks. Nothing uses the result at the moment.
 */
export class ClubPopupFrequency {
  readonly cache = { ...newCache, ...PrefUtils.getObject<typeof newCache>(CACHE_KEY) };

  get shouldAutoPopup(): boolean {
    const { weeklyShow, lastAutoOpenTime } = this.cache;
    const periodOf = weeklyShow ? weekOf : dayNumber;
    return periodOf(lastAutoOpenTime) !== periodOf(TickManager.timestamp);
  }

  /** Counts days without a completed daily task. Call it at the start of the game, before the daily reset. */
  countLogin(hasDailyTask: boolean): void {
    const { cache } = this;
    const now = TickManager.timestamp;
    const days = dayNumber(now) - dayNumber(cache.lastLoginTime);
    if (cache.weeklyShow || days === 0) return;
    if (days === 1 && cache.notCompleteTaskDays >= MAX_IDLE_DAYS) cache.weeklyShow = true;
    const isIdle = days === 1 && !cache.weeklyShow && !hasDailyTask;
    cache.notCompleteTaskDays = isIdle ? cache.notCompleteTaskDays + 1 : 0;
    cache.lastLoginTime = now;
    this.save();
  }

  save(): void {
    PrefUtils.setObject(CACHE_KEY, this.cache);
  }
}
