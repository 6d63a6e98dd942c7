import { vi } from 'vitest';
import { ActivityManager } from '#activity/ActivityManager';
import { newDay } from '#activity/day/newDay';
import { ClientConfigManager } from '#config/ClientConfigManager';
import { PlayerManager } from '#data/PlayerManager';
import type { UserDataModel } from '#data/UserDataModel';
import { dayNumber } from '#framework/GameDate';
import { PrefUtils } from '#framework/PrefUtils';
import { TickManager } from '#framework/TickManager';
import { Stage } from '#hosts/headless/Stage';
import { SDKManager } from '#platform/SDKManager';
import { make } from '#schema/codec';
import { type EnActivityType, type EnPayPointType, PayOrderSchema } from '#schema/pb';
import { readConfig } from '#tools/schema/packConfig';
import { goodsSeen, orderDelivered } from '../delivery/paidMoments';

export const HOUR = 3600;
export const DAY = 24 * HOUR;
/** A Monday, 00:00 in the game's calendar. */
export const MONDAY = Date.UTC(2026, 5, 7, 16) / 1000;

export interface Run {
  readonly id: number;
  readonly type: EnActivityType;
  readonly from: number;
  readonly days: number;
  /** So long it is still shown when it can't be played any more. */
  readonly daysAfter?: number;
  readonly param?: string;
}

export const tables = readConfig(['content/tables']);

/** The game as the store's paid offers see it: its own tables, live events, a clock that a test moves, orders that arrive. */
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
      const windows = { startTime, endTime, startShowTime: startTime, endShowTime: endTime + daysAfter * DAY };
      return { activityId: String(id), type, activityParam: param, ...windows };
    });
    this.runs.onInit();
    for (const run of this.runs.getAllActivities()) run.dispathOnlineEvent();
  }

  /** Seconds since that Monday; the first moment of a day resets what is counted by days. */
  goTo(time: number): void {
    const isNewDay = dayNumber(MONDAY + time) !== dayNumber(TickManager.timestamp);
    const online = this.runs.getAllActivities().filter((run) => run.isOnline());
    TickManager.syncTimestamp(MONDAY + time);
    for (const run of this.runs.getAllActivities())
      if (run.isOnline() !== online.includes(run)) run.dispathOnlineEvent();
    if (isNewDay) newDay.emit();
  }

  /** Something that was paid for arrives, and its box is closed. */
  deliver(pointType: EnPayPointType, pid: string): void {
    const order = make(PayOrderSchema, { pid, pointType });
    orderDelivered.emit(order);
    goodsSeen.emit(order);
  }
}
