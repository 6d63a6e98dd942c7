/*
 * Moves the game's clock by hand and checks its callbacks, the day change event, the limits of a
 * week and the texts for durations. Tests set the time with `syncTimestamp` or `syncLocalTime`,
 * then `frames` advances it in small steps, so no real time has to pass. The clock is kept in
 * static fields that outlive each `Entry`, so `beforeEach` has to set it again.
 */
import { beforeEach, expect, test } from 'vitest';
import { Entry } from '../Entry';
import { EventManager } from '../hooks/EventManager';
import { connectPorts, resetPorts } from '../host/ports';
import { DayChangeEvent, TickManager, TickTokSecond } from './TickManager';

/** Unix time in seconds of a Monday, at midnight in the game's time zone. */
const MONDAY = Date.UTC(2026, 0, 4, 16) / 1000;
const HOUR = 3600;
const DAY = 24 * HOUR;

let clock: TickManager;
let days: number;

beforeEach(() => {
  resetPorts();
  // Comes before the manager is added, because `onInit` takes the last announced day from the
  // clock.
  TickManager.syncTimestamp(MONDAY + HOUR);
  const entry = new Entry();
  entry.addManager(EventManager).addListener(DayChangeEvent, () => days++);
  clock = entry.addManager(TickManager);
  days = 0;
});

const frames = (count: number, dt = 0.1) => {
  for (let frame = 0; frame < count; frame++) clock.update(dt);
};

test('uses the time of the server, advances with each frame, and calls its listeners about once a second', () => {
  const ticks: [number, number][] = [];
  TickManager.registerTickTokListener(TickTokSecond.S, (seconds, now) => ticks.push([seconds, now]));
  TickManager.syncTimestamp(1000);
  // Exactly 1000 ms is not enough, as `tick` needs more. The next 1500 ms make 2500, which gives 2
  // whole seconds and the time 1002.
  frames(1, 1);
  expect(ticks).toEqual([]);
  frames(1, 1.5);
  expect(ticks).toEqual([[2, 1002]]);
  TickManager.syncTimestamp(500);
  frames(1, 0.9);
  expect(TickManager.timestamp).toBe(500);
  expect(ticks).toHaveLength(1);
});

test('calls all listeners once if one of them throws', () => {
  connectPorts({ log: () => undefined });
  let before = 0;
  let after = 0;
  TickManager.registerTickTokListener(TickTokSecond.S, () => before++);
  TickManager.registerTickTokListener(TickTokSecond.S, () => {
    throw new Error('broken feature');
  });
  TickManager.registerTickTokListener(TickTokSecond.S, () => after++);
  // Steps of 100 ms reach 1100 ms in the 11th frame, which calls the listeners. The 4 frames left
  // add only 400 ms, so there is no second call.
  frames(15);
  expect([before, after]).toEqual([1, 1]);
});

test('sends one event for a new day, even if the game was paused at midnight', () => {
  TickManager.syncTimestamp(MONDAY + DAY - 1);
  frames(30);
  expect(days).toBe(1);

  TickManager.syncTimestamp(MONDAY + 3 * DAY + HOUR);
  // Setting the clock sends nothing. The next tick compares day numbers, so a jump over two
  // midnights gives one event.
  expect(days).toBe(1);
  frames(30);
  expect(days).toBe(2);

  // The server sets the clock back to a time before midnight. The event for the new day was already sent.
  TickManager.syncTimestamp(MONDAY + 3 * DAY - 1);
  frames(30);
  expect(days).toBe(2);
});

test("starts weeks on Monday in the game's time zone", () => {
  for (const day of [0, 3, 6]) {
    TickManager.syncTimestamp(MONDAY + day * DAY + 23 * HOUR);
    expect(TickManager.weekStartTime()).toBe(MONDAY);
    expect(TickManager.weekEndTime()).toBe(MONDAY + 7 * DAY - 1);
  }
  expect(TickManager.isTimeToday(MONDAY + 6 * DAY)).toBe(true);
  expect(TickManager.isTimeToday(MONDAY + 7 * DAY)).toBe(false);
  expect(TickManager.isSameDay(MONDAY, MONDAY + DAY - 1)).toBe(true);
  expect(TickManager.isSameDay(MONDAY, MONDAY - 1)).toBe(false);
  expect([0, 1, DAY, DAY + 1].map((apart) => TickManager.dateBetweenInDays(MONDAY + apart, MONDAY))).toEqual([
    0, 1, 1, 2,
  ]);
});

// `formatTime` changes to days only above 24 hours, so 88200 seconds stay "24时30分".
// `formatActivityButtonTime` does so from 86400 seconds on.
test.each<[string, string]>([
  [TickManager.formatTime(59), '0分'],
  [TickManager.formatTime(88200), '24时30分'],
  [TickManager.formatTime(90000), '1天1时'],
  [TickManager.formatTime(90000, true), '1天'],
  [TickManager.formatActivityButtonTime(86400), '1天0时'],
  [TickManager.formatActivityButtonTime(3600, true), '1时'],
  [TickManager.formatActivityButtonTime(59), '59秒'],
  [TickManager.formatSpaceTravelTime(125), '2分5秒'],
  [TickManager.formatTimeToMinAndSec(3725), '62:05'],
  [TickManager.formatTimeWithoutUnit(3725), '01:02:05'],
  [TickManager.formatTimeWithoutUnit(100 * HOUR), '100:00:00'],
  [TickManager.formatTimeWithoutUnit(3725, true), '01'],
  [TickManager.formatTimeWithoutUnit(59), '00:59'],
])('formats a duration as %s', (shown, expected) => expect(shown).toBe(expected));

// Must stay the last test here: `syncLocalTime` sets a static flag that is not cleared again, so
// `syncTimestamp` in `beforeEach` would have no effect afterwards.
test("ignores the server's time after a tester has set one", () => {
  TickManager.syncLocalTime(MONDAY + DAY - 1);
  TickManager.syncTimestamp(1);
  expect(TickManager.timestamp).toBe(MONDAY + DAY - 1);
  frames(30);
  expect(days).toBe(1);
});
