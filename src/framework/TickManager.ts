import { BaseManager } from './BaseManager';
import { Entry } from './Entry';
import { EventManager } from './EventManager';
import * as format from './formatTime';
import { ChineseTimeZone, dayNumber, GameDate } from './GameDate';
import { Logger } from './Logger';
import { ports } from './ports';
import { registerClass } from './registry';

export { ChineseTimeZone };

/** When a listener of the clock is called: every frame, or about once a second. */
export enum TickTokSecond {
  MS = 1,
  S = 2,
}

export const DayChangeEvent = 'day_change_event';

/** Every second: whole seconds since the last call, and now. Every frame: milliseconds since the last, and now in them. */
export type TickAction = (passed: number, now: number) => void;

interface TickListener {
  readonly action: TickAction;
  readonly target: object | undefined;
}

type Moment = number | GameDate;

const DAY = 86400;
const dateOf = (moment: Moment): GameDate => (typeof moment === 'number' ? new GameDate(moment) : moment);

/**
 * The game's clock, set by the server and moved by frames. The count-downs of the whole game run on its second, and it
 * tells when the game's day turns.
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

  /** Milliseconds since 1970 in server time; 0 until the server has told it. */
  private static timeMS = 0;
  /** The clock at the last second, or at the last word of the server. */
  private static lastTimeMS = 0;
  /** A tester's own time: the server no longer sets the clock. */
  private static isLocal = false;
  private static mLoginTimestamp = 0;
  /** The latest day that everybody knows of; none until the server has told the time. */
  private static announcedDay: number | undefined;
  private static readonly secondListeners: TickListener[] = [];
  private static readonly frameListeners: TickListener[] = [];

  static get instance(): TickManager | undefined {
    return Entry.getManager(TickManager);
  }

  /** Whole seconds. */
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

  /** For testers: from now on the clock is the device's own. */
  static syncLocalTime(seconds: number): void {
    TickManager.isLocal = true;
    // Going back makes an earlier day the current one, so that its end counts again.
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

  /** Started days of 24 hours between two moments, not turns of the calendar. */
  static dateBetweenInDays(a: Moment, b: Moment): number {
    return Math.ceil(Math.abs(dateOf(a).timestamp - dateOf(b).timestamp) / DAY);
  }

  /** Monday 00:00:00. */
  static weekStartTime(): number {
    const { timestamp, weekday, hours, minutes, seconds } = new GameDate(TickManager.timestamp);
    return timestamp - ((weekday + 6) % 7) * DAY - hours * 3600 - minutes * 60 - seconds;
  }

  /** Sunday 23:59:59. */
  static weekEndTime(): number {
    return TickManager.weekStartTime() + 7 * DAY - 1;
  }

  static isTimeThisWeek(seconds: number): boolean {
    return seconds >= TickManager.weekStartTime() && seconds <= TickManager.weekEndTime();
  }

  get timestamp(): number {
    return TickManager.timestamp;
  }

  /** Day of the month and month from 0 in one text: names what belongs to this day alone. */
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
    this.call(TickManager.frameListeners, delta, TickManager.timeMS);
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
    this.call(TickManager.secondListeners, Math.floor(elapsed / 1000), timestamp);
    this.announceDay(dayNumber(timestamp));
  }

  /**
   * Also a day that came with a word of the server counts, as after a sleep over midnight. A clock that is put back a
   * little does not: the day must not turn twice.
   */
  private announceDay(today: number): void {
    const known = TickManager.announcedDay;
    if (known === undefined || today <= known) return;
    TickManager.announcedDay = today;
    EventManager.instance?.dispatchEvent(DayChangeEvent);
  }

  /** A listener that fails keeps nobody else from the tick. */
  private call(listeners: TickListener[], passed: number, now: number): void {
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

declare module '#framework/EventPayloads' {
  interface EventPayloads {
    [DayChangeEvent]: undefined;
  }
}
