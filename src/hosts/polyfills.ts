/*
 * Polyfills: methods that the game and its libraries call, and that phones of 2020 lack. tools/oldBrowsers.ts stops a
 * build that calls a newer method without a polyfill.
 */

type Matches = (value: unknown, index: number, all: ArrayLike<unknown>) => unknown;
type List = ArrayLike<unknown>;

const listMethods = {
  at(this: List, index: number): unknown {
    // NaN becomes 0 and 1.7 becomes 1. In a list of 3, -1 leads to position 2, while -4 leads to
    // -1, where there is nothing, so the result is undefined.
    const position = Math.trunc(index) || 0;
    return this[position < 0 ? position + this.length : position];
  },
  findLast(this: List, matches: Matches, owner?: unknown): unknown {
    // Without a match the index is -1, and reading that gives undefined.
    return this[listMethods.findLastIndex.call(this, matches, owner)];
  },
  findLastIndex(this: List, matches: Matches, owner?: unknown): number {
    let index = this.length - 1;
    while (index >= 0 && !matches.call(owner, this[index], index, this)) index--;
    return index;
  },
};

const arrayMethods = {
  ...listMethods,
  toReversed(this: readonly unknown[]): unknown[] {
    return [...this].reverse();
  },
  toSorted(this: readonly unknown[], compare?: (one: unknown, other: unknown) => number): unknown[] {
    return [...this].sort(compare);
  },
  // Passes on just the arguments that were given, because `splice(-1)` removes the last element,
  // but `splice(-1, undefined)` removes none.
  toSpliced(this: readonly unknown[], ...change: [start: number, count: number, ...more: unknown[]]): unknown[] {
    const copy = [...this];
    copy.splice(...change);
    return copy;
  },
};

const textMethods = {
  at: listMethods.at,
  replaceAll(this: string, old: string | RegExp, by: string): string {
    // Escapes special characters, so that '.' matches only a dot. `$&` in `by` still inserts the
    // match: 'a.b' with '[$&]' gives 'a[.]b'.
    const everywhere = typeof old === 'string' ? new RegExp(old.replace(/[\\^$.*+?()[\]{}|]/g, '\\$&'), 'g') : old;
    return this.replace(everywhere, by);
  },
};

const objectMethods = {
  hasOwn: (object: object, key: PropertyKey): boolean => Object.getOwnPropertyDescriptor(object, key) !== undefined,
};

/**
 * The prototype above `Uint8Array.prototype` is shared by all typed arrays, so one entry serves
 * them all.
 */
export const polyfills: readonly (readonly [owner: object, methods: object])[] = [
  [Array.prototype, arrayMethods],
  [Object.getPrototypeOf(Uint8Array.prototype), listMethods],
  [String.prototype, textMethods],
  [Object, objectMethods],
];

for (const [owner, methods] of polyfills) {
  for (const [name, value] of Object.entries(methods)) {
    // Not enumerable, so that `for ... in` loops over an array do not find these methods.
    if (!(name in owner)) Object.defineProperty(owner, name, { value, writable: true, configurable: true });
  }
}
