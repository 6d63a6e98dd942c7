export const Tuple = <T extends unknown[]>(...items: T): T => items;

/** Returns a shuffled copy. `random` must return numbers like `Math.random`: 0 or more, but less than 1. */
export function shuffle<T>(list: readonly T[], random: () => number = Math.random): T[] {
  const result = [...list];
  for (let left = result.length; left > 1; left--) {
    const drawn = Math.floor(random() * left);
    const [last, other] = [result[left - 1] as T, result[drawn] as T];
    result[left - 1] = other;
    result[drawn] = last;
  }
  return result;
}

export const randomElement = <T>(list: readonly T[], random: () => number = Math.random): T | undefined =>
  list[Math.floor(random() * list.length)];

/** Returns `count` random elements, or an empty array if `list` has fewer elements. */
export function pick<T>(list: readonly T[], count = 1, random?: () => number): T[] {
  return count > list.length ? [] : shuffle(list, random).slice(0, count);
}

/**
 * Returns whole numbers: `range(2, 5)` returns [2, 3, 4], and `range(3)` returns [0, 1, 2]. Returns an empty array if
 * `start` is negative.
 */
export function range(start: number, end?: number): number[] {
  const [from, to] = end === undefined ? [0, start] : [start, end];
  if (from < 0 || from >= to || !Number.isInteger(from)) return [];
  return Array.from({ length: Math.ceil(to - from) }, (_, index) => from + index);
}

/** Removes all elements for which `predicate` returns true. Changes the list itself. */
export function remove<T>(list: T[], predicate: (item: T) => boolean): void {
  for (let index = list.length - 1; index >= 0; index--) if (predicate(list[index] as T)) list.splice(index, 1);
}

/**
 * Replaces `search` until the text no longer contains it. So removing "ab" from "aabb" gives an empty text. If
 * `replacement` contains `search`, goes through the text only once.
 */
export function replaceAll(value: string, search: string, replacement: string): string {
  if (!search) return value;
  const once = value.replaceAll(search, () => replacement);
  return once.includes(search) && !replacement.includes(search) ? replaceAll(once, search, replacement) : once;
}

/** Groups the elements by key. The groups are in the order of their first element. */
export function groupBy<T, K>(list: readonly T[], keyFn: (item: T) => K): Map<K, T[]> {
  const groups = new Map<K, T[]>();
  for (const item of list) {
    const key = keyFn(item);
    const group = groups.get(key);
    if (group) group.push(item);
    else groups.set(key, [item]);
  }
  return groups;
}

/** Returns the elements that are in both lists, without duplicates, in the order of the first list. */
export function intersection<T>(a: readonly T[], b: readonly T[]): T[] {
  const wanted = new Set(b);
  return [...new Set(a)].filter((item) => wanted.has(item));
}

export const curry =
  <X, Y, R>(fn: (x: X, y: Y) => R) =>
  (x: X) =>
  (y: Y): R =>
    fn(x, y);

/** Converts each byte to the character with this code, such as 65 to "A". */
export function binaryToString(bytes: Uint8Array | undefined): string {
  let text = '';
  for (const byte of bytes ?? []) text += String.fromCharCode(byte);
  return text;
}

/** Converts each character to a byte, such as "A" to 65. Of codes above 255, only the low 8 bits remain. */
export function stringToBinary(text: string): Uint8Array {
  return Uint8Array.from({ length: text.length }, (_, index) => text.charCodeAt(index));
}
