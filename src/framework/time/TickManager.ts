import { BaseManager } from '../classes/BaseManager';
import { registerClass } from '../classes/registry';
import { Entry } from '../Entry';
import { EventManager } from '../hooks/EventManager';
import { Logger } from '../host/Logger';
import { ports } from '../host/ports';
import * as format from './formatTime';
import { ChineseTimeZone, dayNumber, GameDate, startOfWeek } from './GameDate';

export { ChineseTimeZone };

/** When a listener is called: `MS` in every frame, `S` about once a second. */
export enum TickTokSecond {
  MS = 1,
  S = 2,
}

export const DayChangeEvent = 'day_change_event';

/**
 * `passed` is the time since the last call or since the clock was set. `now` is the time since 1970. Listeners for `S`
 * get whole seconds, listeners for `MS` get milliseconds.
 */
export type TickAction = (passed: number, now: number) => void;

interface TickListener {
  readonly action: TickAction;
  readonly target: object | undefined;
}

type Moment = number | GameDate;

const DAY_SECONDS = 86400;
const dateOf = (moment: Moment): GameDate => (typeof moment === 'number' ? new GameDate(moment) : moment);

/**
 * The game's clock. The server sets it, and every frame moves it forward.
 * It calls its listeners in every frame or about once a second, and sends `DayChangeEvent` when a new day starts.
 */
@registerClass('TickManager')
export class TickManager extends BaseManager {
  static readonly dayString = '天';
  static readonly hourString = '时';
  static readonly minString = '分';
  static readonly hourSimpleString = '时';
  static readonly secondString = '秒';

  static readonly formatTimeToComponents = format.formatTimeToComponents;
  static readonly formatTime = format.formatTime;
  static readonly formatActivityButtonTime = format.formatActivityButtonTime;
  static readonly formatSpaceTravelTime = format.formatSpaceTravelTime;
  static readonly formatTimeToMinAndSec = format.formatTimeToMinAndSec;
  static readonly formatTimeWithoutUnit = format.formatTimeWithoutUnit;

  /** Current time of the game in milliseconds since 1970. Not valid until the server has sent the time. */
  private static timeMS = 0;
  /** Value of `timeMS` when the listeners for seconds were last called, or when the clock was last set. */
  private static lastTimeMS = 0;
  /** True if a tester has set the time. Then the server cannot change it. */
  private static isLocal = false;
  private static mLoginTimestamp = 0;
  /**
   * `DayChangeEvent` is sent when the number of the current day becomes higher than this. undefined until the clock is
   * set.
   */
  private static announcedDay: number | undefined;
  private static readonly secondListeners: TickListener[] = [];
  private static readonly frameListeners: TickListener[] = [];

  static get instance(): TickManager | undefined {
    return Entry.getManager(TickManager);
  }

  /** Current Unix time in whole seconds. */
  static get timestamp(): number {
    return Math.floor(TickManager.timeMS / 1000);
  }

  static get loginTimestamp(): number {
    return TickManager.mLoginTimestamp;
  }

  static get onlineTime(): number {
    return TickManager.timestamp - TickManager.mLoginTimestamp;
  }

  static syncTimestamp(seconds: number): void {
    if (!TickManager.isLocal) TickManager.setClock(seconds);
  }

  /** Sets the time for a test. From now on the server cannot change it. */
  static syncLocalTime(seconds: number): void {
    TickManager.isLocal = true;
    // If a tester goes back to an earlier day, `DayChangeEvent` must be sent at the end of that day, too.
    if (TickManager.announcedDay !== undefined) {
      TickManager.announcedDay = Math.min(TickManager.announcedDay, dayNumber(seconds));
    }
    TickManager.setClock(seconds);
  }

  static registerTickTokListener(kind: TickTokSecond, action: TickAction, target?: object): void {
    TickManager.listenersOf(kind)?.push({ action, target });
  }

  static unregisterTickTokListener(kind: TickTokSecond, action: TickAction, target?: object): void {
    const list = TickManager.listenersOf(kind);
    const index = list?.findIndex((each) => each.action === action && each.target === target) ?? -1;
    if (index >= 0) list?.splice(index, 1);
  }

  static getLocalTimeDate(zone: number, seconds: number): GameDate {
    return new GameDate(seconds, zone);
  }

  static dateEquals(a: GameDate, b: GameDate): boolean {
    return a.year === b.year && a.month === b.month && a.day === b.day;
  }

  static isSameDay(a: Moment, b: Moment): boolean {
    return TickManager.dateEquals(dateOf(a), dateOf(b));
  }

  static isTimeToday(seconds: number): boolean {
    return dayNumber(seconds) === dayNumber(TickManager.timestamp);
  }

  /** Number of days between two times, rounded up. A day is 24 hours, so midnight does not matter. */
  static dateBetweenInDays(a: Moment, b: Moment): number {
    return Math.ceil(Math.abs(dateOf(a).timestamp - dateOf(b).timestamp) / DAY_SECONDS);
  }

  /** Unix time in seconds of this week's Monday, 00:00:00. */
  static weekStartTime(): number {
    return startOfWeek(TickManager.timestamp);
  }

  /** Unix time in seconds of this week's Sunday, 23:59:59. */
  static weekEndTime(): number {
    return TickManager.weekStartTime() + 7 * DAY_SECONDS - 1;
  }

  static isTimeThisWeek(seconds: number): boolean {
    return seconds >= TickManager.weekStartTime() && seconds <= TickManager.weekEndTime();
  }

  get timestamp(): number {
    return TickManager.timestamp;
  }

  /** Returns the day of the month and the month (0 to 11) as one text, such as "50" for 5 January. */
  getCurDayMonth(): string {
    const { day, month } = new GameDate(TickManager.timestamp || Math.floor(ports.clock.now() / 1000));
    return `${day}${month}`;
  }

  override onInit(): void {
    this.onDestroy();
    if (TickManager.isLocal) TickManager.timeMS = ports.clock.now();
    TickManager.lastTimeMS = TickManager.timeMS;
    TickManager.announcedDay = TickManager.timeMS > 0 ? dayNumber(TickManager.timestamp) : undefined;
  }

  override onDestroy(): void {
    TickManager.secondListeners.length = 0;
    TickManager.frameListeners.length = 0;
  }

  override onGameStart(): void {
    TickManager.mLoginTimestamp = TickManager.timestamp;
  }

  override onUpdate(dt: number): void {
    const delta = dt * 1000;
    TickManager.timeMS += delta;
    this.tick();
    this.callListeners(TickManager.frameListeners, delta, TickManager.timeMS);
  }

  private tick(): void {
    const { timestamp } = TickManager;
    if (TickManager.lastTimeMS <= 0) {
      TickManager.lastTimeMS = TickManager.timeMS;
      return;
    }
    const elapsed = TickManager.timeMS - TickManager.lastTimeMS;
    if (elapsed <= 1000) return;
    TickManager.lastTimeMS = TickManager.timeMS;
    this.callListeners(TickManager.secondListeners, Math.floor(elapsed / 1000), timestamp);
    this.announceDay(dayNumber(timestamp));
  }

  /**
   * Sends `DayChangeEvent` if `today` is later than the last known day. If the server sets the clock back, the event is
   * not sent again.
   */
  private announceDay(today: number): void {
    const known = TickManager.announcedDay;
    if (known === undefined || today <= known) return;
    TickManager.announcedDay = today;
    EventManager.instance?.dispatchEvent(DayChangeEvent);
  }

  /**
   * Calls the listeners. Skips those that another listener has just removed. If a listener throws, the error is logged
   * and the next one is called.
   */
  private callListeners(listeners: TickListener[], passed: number, now: number): void {
    for (const listener of [...listeners]) {
      if (!listeners.includes(listener)) continue;
      try {
        listener.action.call(listener.target, passed, now);
      } catch (error) {
        Logger.error('A listener of the game clock failed.', error);
      }
    }
  }

  private static setClock(seconds: number): void {
    TickManager.announcedDay ??= dayNumber(seconds);
    TickManager.timeMS = seconds * 1000;
    TickManager.lastTimeMS = TickManager.timeMS;
  }

  private static listenersOf(kind: TickTokSecond): TickListener[] | undefined {
    if (kind === TickTokSecond.S) return TickManager.secondListeners;
    return kind === TickTokSecond.MS ? TickManager.frameListeners : undefined;
  }
}

declare module '#framework/hooks/EventPayloads' {
  interface EventPayloads {
    [DayChangeEvent]: undefined;
  }
}
