/*
 * Tests register listeners, dispatch an event and then check the order of names in the shared
 * `heard`. Manager and list are made anew before each test, so nothing carries over.
 */
import { beforeEach, expect, test } from 'vitest';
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
  const target = { seen: 0 };
  events.addListener('merged', hear('first'));
  // Needs a plain function: an arrow would ignore the `this` that `dispatchEvent` passes through
  // `call`.
  events.addListener(
    'merged',
    function (this: typeof target, amount: number) {
      this.seen = amount;
    },
    target,
  );
  events.dispatchEvent('merged', 7);
  events.dispatchEvent('nobody listens');
  expect(heard).toEqual(['first']);
  expect(target.seen).toBe(7);
});

test('a dispatch takes in whoever comes and leaves out whoever goes meanwhile', () => {
  events.addListener('day', () => {
    heard.push('first');
    // `second` is assigned further down, which works because this body runs only on dispatch.
    events.removeListener('day', second);
    // `heard` holds one name here, so 'late' joins the Map while it is iterated and is still
    // reached.
    if (heard.length < 3) events.addListener('day', hear('late'));
  });
  const second = events.addListener('day', hear('second'));
  // A handle counts only under its own event name, so this removes nothing.
  events.removeListener('night', second);
  events.dispatchEvent('day');
  expect(heard).toEqual(['first', 'late']);
});

test('a listener that fails stops neither the others nor the one who tells', () => {
  events.addListener('paid', () => {
    throw new Error('The page has gone.');
  });
  events.addListener('paid', hear('shop'));
  events.dispatchEvent('paid');
  expect(heard).toEqual(['shop']);
});
