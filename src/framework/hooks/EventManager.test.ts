/*
 * Checks the order, payload and target of listener calls, and what happens when listeners are
 * added, removed or throw during an event. Each test gets a fresh `EventManager` and an empty
 * `heard`.
 */
import { beforeEach, expect, test } from 'vitest';
import { FrameworkEvent } from '../constants/FrameworkDefine';
import { DayChangeEvent } from '../time/TickManager';
import { EventManager } from './EventManager';

let events: EventManager;
let heard: string[];
const hear = (name: string) => () => void heard.push(name);

beforeEach(() => {
  events = new EventManager();
  events.onInit();
  heard = [];
});

test('calls listeners in order, with the payload and their target', () => {
  const target = { seen: '' };
  events.addListener(FrameworkEvent.OpenView, hear('first'));
  events.addListener(
    FrameworkEvent.OpenView,
    function (this: typeof target, view: string) {
      // This has to be a `function`, because an arrow function would ignore the target passed as
      // `this`.
      this.seen = view;
    },
    target,
  );
  events.dispatchEvent(FrameworkEvent.OpenView, 'ShopView');
  events.dispatchEvent(FrameworkEvent.HideView, 'ShopView');
  expect(heard).toEqual(['first']);
  expect(target.seen).toBe('ShopView');
});

test('calls listeners that are added during the event, and skips removed ones', () => {
  events.addListener(DayChangeEvent, () => {
    heard.push('first');
    // `second` is assigned further down, but this runs only on dispatch, when it has its value.
    events.removeListener(DayChangeEvent, second);
    // `heard` has one entry here, so `late` is added and still called in the same dispatch.
    if (heard.length < 3) events.addListener(DayChangeEvent, hear('late'));
  });
  const second = events.addListener(DayChangeEvent, hear('second'));
  // The handle belongs to another event, so this removes nothing.
  events.removeListener(FrameworkEvent.HideView, second);
  events.dispatchEvent(DayChangeEvent);
  expect(heard).toEqual(['first', 'late']);
});

test('continues if a listener throws', () => {
  events.addListener(DayChangeEvent, () => {
    throw new Error('The page has gone.');
  });
  events.addListener(DayChangeEvent, hear('shop'));
  events.dispatchEvent(DayChangeEvent);
  expect(heard).toEqual(['shop']);
});
