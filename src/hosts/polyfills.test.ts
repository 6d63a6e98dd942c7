/*
 * Compares each polyfill with the built-in method on the same input. Every row of `CALLS` runs
 * twice: first with the method found on the real owner, then with the polyfill while
 * `asInOldBrowsers` hides the built-in ones. A last test keeps `CALLS` and the list of polyfills
 * in step.
 */
import { expect, test } from 'vitest';
import { polyfills } from './polyfills';

type Method = (this: unknown, ...given: readonly unknown[]) => unknown;

const isOdd = (value: unknown) => Number(value) % 2 === 1;
const CALLS: readonly (readonly [name: string, on: unknown, ...given: readonly unknown[]])[] = [
  ...[0, 2, 3, -1, -4, 1.7, Number.NaN].map((index) => ['at', [4, 5, 6], index] as const),
  ['at', 'ab', -1],
  ['at', Uint8Array.of(1, 2), -2],
  ['findLast', [1, 3, 4], isOdd],
  ['findLast', [2, 4], isOdd],
  ['findLastIndex', [1, 3, 4], isOdd],
  ['findLastIndex', Uint8Array.of(2, 4), isOdd],
  ['toReversed', [1, 2, 3]],
  ['toSorted', [10, 9, 1]],
  ['toSorted', [10, 9, 1], (one: number, other: number) => one - other],
  ['toSpliced', [1, 2, 3, 4], 1, 2, 7, 8, 9],
  ['toSpliced', [1, 2, 3, 4], -1],
  ['toSpliced', [1, 2, 3, 4]],
  ['replaceAll', 'a.b.c$', '.', '[$&]'],
  ['replaceAll', 'a.b.c$', '$', () => '$&'],
  ['replaceAll', 'aXbx', /x/gi, '-'],
  ['hasOwn', Object, { toString: 1 }, 'toString'],
  ['hasOwn', Object, {}, 'toString'],
];

/** Removes the built-in versions of the polyfilled methods while `act` runs, so that the polyfills cannot use them. */
function asInOldBrowsers<T>(act: () => T): T {
  const own = polyfills.map(([owner, methods]) => {
    // Keeps the whole descriptor, not just the function, so that the method returns with the same
    // attributes, such as not being enumerable.
    const places = Object.keys(methods).map((name) => [name, Object.getOwnPropertyDescriptor(owner, name)] as const);
    for (const [name] of places) Reflect.deleteProperty(owner, name);
    return [owner, places] as const;
  });
  // Restores the methods even if a polyfill throws, as later tests and vitest run in the same
  // realm.
  try {
    return act();
  } finally {
    for (const [owner, places] of own) {
      for (const [name, place] of places) if (place) Object.defineProperty(owner, name, place);
    }
  }
}

const calls = CALLS.map(([name, on, ...given]) => ({ name, on, given }));

test.each(calls)("the polyfill of $name returns the same as the browser's method for $on", ({ name, on, given }) => {
  // `Object(on)` wraps a text such as 'ab', since `isPrototypeOf` returns false for primitives.
  // The first comparison is for static methods such as `Object.hasOwn`.
  const isOf = (owner: object) => owner === on || Object.prototype.isPrototypeOf.call(owner, Object(on) as object);
  const [owner, methods] = polyfills.find(([each, has]) => isOf(each) && name in has) ?? [];
  const call = (from: unknown) => (from as Record<string, Method>)[name]?.call(on, ...given);
  const expected = call(owner);
  expect(expected).toEqual(asInOldBrowsers(() => call(methods)));
});

test('every polyfill is tested', () => {
  const names = polyfills.flatMap(([, methods]) => Object.keys(methods));
  // Fails in both directions: for a polyfill without a row, and for a row without a polyfill.
  expect(new Set(names)).toEqual(new Set(CALLS.map(([name]) => name)));
});
