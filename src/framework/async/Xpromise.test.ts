/*
 * Checks how `Xpromise` settles, chains and combines, alone and together with normal promises. A
 * manual clock holds back the callbacks until the test moves it forward, so the tests can tell
 * what happens now from what happens later.
 */
import { beforeEach, expect, test } from 'vitest';
import { ManualClock } from '#hosts/headless/HeadlessHost';
import { connectPorts, resetPorts } from '../host/ports';
import { Xpromise } from './Xpromise';

let clock: ManualClock;

beforeEach(() => {
  resetPorts();
  clock = new ManualClock();
  connectPorts({ clock });
});

/**
 * Records the kind of the result and its value as two entries in a flat list, which the tests
 * compare directly. The list stays empty while the promise is pending.
 */
const heard = (promise: Xpromise<unknown>) => {
  const seen: unknown[] = [];
  promise.then(
    (value) => seen.push('fulfilled', value),
    (reason: unknown) => seen.push('rejected', reason),
  );
  return seen;
};

test('calls its callbacks in a later task, in order', () => {
  const order: string[] = [];
  const done = Xpromise.resolve(1);
  done.then(() => order.push('first'));
  done.then(() => order.push('second'));
  // The promise is already resolved when `then` is called, yet this entry must come first, because
  // callbacks wait for the clock.
  order.push('now');
  expect(order).toEqual(['now']);
  clock.forward(0);
  expect(order).toEqual(['now', 'first', 'second']);
});

test.each<[string, () => Xpromise<unknown>, unknown[]]>([
  [
    'keeps the first result',
    () =>
      new Xpromise((resolve, reject) => {
        resolve(1);
        // Ignored, since the first call has already decided the promise.
        reject(2);
      }),
    ['fulfilled', 1],
  ],
  ['rejects if the executor throws', () => new Xpromise(() => fail('lost')), ['rejected', 'lost']],
  [
    'rejects if a handler throws',
    () =>
      Xpromise.resolve(1).then(
        () => fail('lost'),
        () => 'not called',
      ),
    ['rejected', 'lost'],
  ],
  ['keeps a rejection without a handler', () => Xpromise.reject('why').then(() => 1), ['rejected', 'why']],
  ['catches a rejection', () => Xpromise.reject('why').catch(() => 'fine'), ['fulfilled', 'fine']],
  ['waits for an inner promise', () => Xpromise.resolve(1).then(() => Xpromise.resolve(5)), ['fulfilled', 5]],
  ['keeps the reason in finally', () => Xpromise.reject('why').finally(() => 3), ['rejected', 'why']],
  ['resolves all() of an empty list', () => Xpromise.all([]), ['fulfilled', []]],
  ['resolves all() in order', () => Xpromise.all([Xpromise.resolve(1).then(() => 1), 2]), ['fulfilled', [1, 2]]],
  ['rejects all() if one promise rejects', () => Xpromise.all([1, Xpromise.reject('why')]), ['rejected', 'why']],
  [
    'resolves race() with the first result',
    () => Xpromise.race([new Xpromise(() => undefined), 'fast']),
    ['fulfilled', 'fast'],
  ],
])('%s', (_, make, expected) => {
  const seen = heard(make());
  clock.forward(0);
  expect(seen).toEqual(expected);
});

test('rejects a promise that waits for itself', () => {
  // The handler runs only after `chained` has been assigned, so it returns the very promise that
  // waits for its result. Without the cycle check, that promise would stay pending forever.
  const chained: Xpromise<unknown> = Xpromise.resolve(1).then(() => chained);
  const seen = heard(chained);
  clock.forward(0);
  expect(seen).toEqual(['rejected', new TypeError('Chaining cycle detected for XPromise')]);
});

test('works together with normal promises', async () => {
  // Takes the manual clock away, since nobody moves it forward while the test awaits.
  resetPorts();
  expect(await Xpromise.resolve(Promise.resolve(7)).then((value) => value + 1)).toBe(8);
  // `Promise.all` accepts an `Xpromise` because it treats any object with a `then` method as a
  // promise.
  expect(await Promise.all([Xpromise.resolve(1), 2])).toEqual([1, 2]);
});

/**
 * The return type `never` lets a call stand in for a result of any type. The tests expect the
 * plain text `lost`, because `Xpromise` rejects with the message of a thrown error and not with
 * the error itself.
 */
function fail(message: string): never {
  throw new Error(message);
}
