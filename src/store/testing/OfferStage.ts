import { vi } from 'vitest';
import { ActivityManager } from '#activity/ActivityManager';
import { newDay } from '#activity/day/newDay';
import { ClientConfigManager } from '#config/ClientConfigManager';
import { PlayerManager } from '#data/PlayerManager';
import type { UserDataModel } from '#data/UserDataModel';
import { PrefUtils } from '#framework/host/PrefUtils';
import { dayNumber } from '#framework/time/GameDate';
import { TickManager } from '#framework/time/TickManager';
import { Stage } from '#hosts/headless/Stage';
import { SDKManager } from '#platform/SDKManager';
import { make } from '#schema/codec';
import { type EnActivityType, type EnPayPointType, PayOrderSchema } from '#schema/pb';
import { readConfig } from '#tools/schema/packConfig';
import { goodsSeen, orderDelivered } from '../delivery/paidMoments';

export const HOUR = 3600;
export const DAY = 24 * HOUR;
/** Unix time in seconds of a Monday, 00:00 in the game's time zone. */
export const MONDAY = Date.UTC(2026, 5, 7, 16) / 1000;

export interface Run {
  readonly id: number;
  readonly type: EnActivityType;
  readonly from: number;
  readonly days: number;
  /** Number of days after the end during which the event run is still shown. */
  readonly daysAfter?: number;
  readonly param?: string;
}

export const tables = readConfig(['content/tables']);

/**
 * A test environment for paid offers: a scene with the game's tables, live events, a clock that the test sets, and
 * simulated purchases.
 */
export class OfferStage {
  readonly stage = new Stage();
  readonly save: UserDataModel;
  private readonly runs: ActivityManager;

  constructor(level = 20) {
    ClientConfigManager.override(tables);
    PrefUtils.prefCache.clear();
    vi.spyOn(SDKManager.Pay, 'hasPay', 'get').mockReturnValue(true);
    TickManager.syncTimestamp(MONDAY);
    this.save = this.stage.entry.addManager(PlayerManager).userData;
    this.save.playerData.level = level;
    this.runs = this.stage.entry.addManager(ActivityManager);
  }

  announce(...runs: readonly Run[]): void {
    ActivityManager.data = runs.map(({ id, type, from, days, daysAfter = 0, param = '' }) => {
      const [startTime, endTime] = [from, from + days * DAY];
      const eventTimes = { startTime, endTime, startShowTime: startTime, endShowTime: endTime + daysAfter * DAY };
      return { activityId: String(id), type, activityParam: param, ...eventTimes };
    });
    this.runs.onInit();
    for (const run of this.runs.getAllActivities()) run.dispathOnlineEvent();
  }

  /** Sets the clock to `time` seconds after `MONDAY`. Triggers the daily reset if the day changes. */
  goTo(time: number): void {
    const isNewDay = dayNumber(MONDAY + time) !== dayNumber(TickManager.timestamp);
    const online = this.runs.getAllActivities().filter((run) => run.isOnline());
    TickManager.syncTimestamp(MONDAY + time);
    for (const run of this.runs.getAllActivities())
      if (run.isOnline() !== online.includes(run)) run.dispathOnlineEvent();
    if (isNewDay) newDay.emit();
  }

  /** Simulates that a paid purchase is delivered, and that the player closes its reward window. */
  deliver(pointType: EnPayPointType, pid: string): void {
    const order = make(PayOrderSchema, { pid, pointType });
    orderDelivered.emit(order);
    goodsSeen.emit(order);
  }
}
