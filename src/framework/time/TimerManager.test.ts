/*
 * Checks when timers call their functions and when their handles end. `run` advances `now` and the
 * scheduler together, and `call` notes the game time of each call, so the tests compare lists of
 * times.
 */
import { beforeEach, expect, test } from 'vitest';
import { Scheduler } from '#engine/Scheduler';
import { TimerManager } from './TimerManager';

let scheduler: Scheduler;
let timers: TimerManager;
let calls: number[];
let now: number;
const call = () => void calls.push(now);

/** Runs frames of 0.25 s. This number has no rounding error, so each call is made in the expected frame. */
function run(seconds: number): void {
  for (const end = now + seconds; now < end; ) {
    // Advanced before the step, so a call in the first frame is noted as 0.25.
    now += 0.25;
    scheduler.step(0.25, (error) => {
      throw error;
    });
  }
}

beforeEach(() => {
  scheduler = new Scheduler();
  timers = new TimerManager();
  timers.onInit();
  timers.setupTimer(scheduler);
  calls = [];
  now = 0;
});

test.each<[string, () => number, number[]]>([
  ['runs in the next frame if the delay is negative', () => timers.delayCall(-3, call), [0.25]],
  ['repeats without a delay', () => timers.loopCallWithoutDelay(1, call), [0.25, 1.25, 2.25, 3.25]],
  ['repeats after a delay', () => timers.loopCall(2, 1, call), [2, 3, 4]],
  ['repeats a number of times', () => timers.repeatCall(1, 3, 1, call), [1, 2, 3]],
  ['never runs if the number of times is 0', () => timers.repeatCall(0, 0, 1, call), []],
])('%s', (_, start, expected) => {
  const handle = start();
  expect(calls).toEqual([]);
  run(4);
  expect(calls).toEqual(expected);
  // `isTimerValid` only compares the handle with 0, so it stays true after a timer has ended. Just
  // the timer with 0 repetitions gets no handle.
  expect(timers.isTimerValid(handle)).toBe(expected.length > 0);
});

test('ends a timer when it has run, is cancelled or is executed early', () => {
  // Starts as true, so the test also fails if the callback never runs.
  let inside = true;
  const once = timers.delayCall(1, () => {
    inside = timers.isTimerRunning(once);
  });
  const early = timers.delayCall(9, call);
  expect(timers.executeOnce(early)).toBe(true);
  expect(timers.executeOnce(early)).toBe(false);
  run(1);
  expect(inside).toBe(false);
  // The 0 comes from `executeOnce`, which ran the function before any frame.
  expect(calls).toEqual([0]);

  timers.loopCall(1, 1, call);
  timers.cancelAll();
  run(3);
  expect(calls).toEqual([0]);
  expect(scheduler.count).toBe(0);
});

test('starts no timer before it has a scheduler', () => {
  const early = new TimerManager();
  expect(early.delayCall(1, call)).toBe(0);
});
