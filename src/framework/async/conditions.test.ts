/*
 * Runs the throttle, debounce and condition wrappers against a scheduler that the tests step by
 * hand, so no real time passes. The wrapped function adds each name to a shared list and returns
 * the new length, so results and list together show which calls ran, and when.
 */
import { beforeEach, expect, test } from 'vitest';
import { Scheduler } from '#engine/Scheduler';
import { Entry } from '../Entry';
import { TimerManager } from '../time/TimerManager';
import { ConditionFunctionCenter, CountCondition, StatusCondition } from './conditions';

let scheduler: Scheduler;
let calls: string[];
const call = (name: string) => {
  calls.push(name);
  return calls.length;
};
const pass = (seconds: number) => scheduler.step(seconds, () => undefined);

beforeEach(() => {
  scheduler = new Scheduler();
  new Entry().addManager(TimerManager).setupTimer(scheduler);
  calls = [];
});

test('executes one call per interval with throttle', () => {
  const throttled = ConditionFunctionCenter.throttle(call);
  expect(throttled.invoke('a')).toBe(1);
  pass(0.5);
  expect(throttled.invoke('b')).toBeNull();
  // Now 1.25 s have passed since 'a', more than the default interval of 1 s, so 'c' runs and 'd'
  // is kept for the flush.
  pass(0.75);
  throttled.invoke('c');
  throttled.invoke('d');
  throttled.flush();
  expect(calls).toEqual(['a', 'c', 'd']);
});

test('executes the last of several quick calls with debounce', () => {
  const debounced = ConditionFunctionCenter.debounce(call, 0.5);
  for (const name of ['a', 'b', 'c']) {
    expect(debounced.invoke(name)).toBeNull();
    pass(0.25);
  }
  expect(calls).toEqual([]);
  pass(0.25);
  expect(calls).toEqual(['c']);
  // The 1 is the stored result of 'c'; 'd' is only scheduled here.
  expect(debounced.invoke('d')).toBe(1);
});

test('executes a call after a number of calls, or if a function allows it', () => {
  const counted = ConditionFunctionCenter.condition(call, new CountCondition(2));
  for (const name of ['a', 'b', 'c', 'd', 'e', 'f']) counted.invoke(name);
  expect(calls).toEqual(['c', 'f']);
  let open = false;
  const asked = ConditionFunctionCenter.condition(call, new StatusCondition(() => open));
  asked.invoke('closed');
  open = true;
  asked.invoke('open');
  expect(calls).toEqual(['c', 'f', 'open']);
});
