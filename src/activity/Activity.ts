import type { LiveRun } from '#framework/classes/LiveEvent';
import { EventName } from '#framework/constants/GameEnum';
import { dispatch } from '#framework/hooks/EventManager';
import { TickManager } from '#framework/time/TickManager';
import type { GameActivityConfig } from '#net/SingleRoomState';
import type { EnActivityType } from '#schema/pb';

/** Data of `ACTIVITY_ONLINE_STATUS_CHANGE` and `ACTIVITY_OPEN_STATUS_CHANGE`: id and type of the event run. */
export interface ActivityChange {
  readonly id: number;
  readonly type: EnActivityType;
}

export type RunEnd = 'endOfPlay' | 'endOfShow';

/**
 * How long players can visit a part of an event, such as its page: until the end of play, or until the end of the show.
 * Between these two moments, a function can decide. It returns true if players can still visit the part.
 */
export type VisitEnd = RunEnd | (() => boolean);

/**
 * One run of a live event. It is online from `onlineTime` to `offlineTime`, and can be played from `startOpenTime` to
 * `endOpenTime`. All are Unix times in seconds.
 */
export class Activity implements LiveRun {
  constructor(
    readonly id: number,
    readonly type: EnActivityType,
    readonly startOpenTime: number,
    readonly endOpenTime: number,
    readonly onlineTime: number,
    readonly offlineTime: number,
    readonly activityName = '',
    readonly activityDesc = '',
    readonly activityParam = '',
  ) {}

  static from(entry: GameActivityConfig): Activity {
    return new Activity(
      Number(entry.activityId),
      entry.type,
      entry.startTime,
      entry.endTime,
      entry.startShowTime,
      entry.endShowTime,
      entry.activityName,
      entry.activityDesc,
      entry.activityParam,
    );
  }

  isOnline(): boolean {
    return isWithin(this.onlineTime, this.offlineTime);
  }

  isOpenCanPlay(): boolean {
    return isWithin(this.startOpenTime, this.endOpenTime);
  }

  isOnlineButNotOpen(): boolean {
    return isWithin(this.onlineTime, this.startOpenTime);
  }

  /** True after the end of play, until the event goes offline. */
  isOnlineButClose(): boolean {
    return isWithin(this.endOpenTime, this.offlineTime);
  }

  isOpenUntil(until: VisitEnd): boolean {
    if (this.isOpenCanPlay()) return true;
    return this.isOnlineButClose() && (typeof until === 'function' ? until() : until === 'endOfShow');
  }

  isOver(end: RunEnd): boolean {
    return TickManager.timestamp >= (end === 'endOfPlay' ? this.endOpenTime : this.offlineTime);
  }

  intervalToOpen(): number {
    return secondsTo(this.startOpenTime);
  }

  intervalToClose(): number {
    return secondsTo(this.endOpenTime);
  }

  intervalToOffline(): number {
    return secondsTo(this.offlineTime);
  }

  dispathOnlineEvent(): void {
    dispatch(EventName.ACTIVITY_ONLINE_STATUS_CHANGE, this.change);
  }

  dispathOpenEvent(): void {
    dispatch(EventName.ACTIVITY_OPEN_STATUS_CHANGE, this.change);
  }

  private get change(): ActivityChange {
    return { id: this.id, type: this.type };
  }
}

const isWithin = (from: number, until: number): boolean =>
  from <= TickManager.timestamp && TickManager.timestamp < until;
const secondsTo = (time: number): number => Math.max(0, time - TickManager.timestamp);

declare module '#framework/hooks/EventPayloads' {
  interface EventPayloads {
    [EventName.ACTIVITY_ONLINE_STATUS_CHANGE]: ActivityChange | undefined;
    [EventName.ACTIVITY_OPEN_STATUS_CHANGE]: ActivityChange | undefined;
  }
}
