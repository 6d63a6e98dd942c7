export const Tuple = <T extends unknown[]>(...items: T): T => items;

/** A shuffled copy. `random` gives numbers from 0 up to 1. */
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

/** One at random; nothing of an empty list. */
export const randomElement = <T>(list: readonly T[], random: () => number = Math.random): T | undefined =>
  list[Math.floor(random() * list.length)];

/** So many at random; none at all when there are not enough. */
export function pick<T>(list: readonly T[], count = 1, random?: () => number): T[] {
  return count > list.length ? [] : shuffle(list, random).slice(0, count);
}

/** Whole numbers from `start` up to `end`, `end` excluded; with one argument from 0 up to it. */
export function range(start: number, end?: number): number[] {
  const [from, to] = end === undefined ? [0, start] : [start, end];
  if (from < 0 || from >= to || !Number.isInteger(from)) return [];
  return Array.from({ length: Math.ceil(to - from) }, (_, index) => from + index);
}

/** Changes the list itself. */
export function remove<T>(list: T[], predicate: (item: T) => boolean): void {
  for (let index = list.length - 1; index >= 0; index--) if (predicate(list[index] as T)) list.splice(index, 1);
}

/** Until none is left: what a replacement brings together is replaced as well. */
export function replaceAll(value: string, search: string, replacement: string): string {
  if (!search) return value;
  const once = value.replaceAll(search, () => replacement);
  return once.includes(search) && !replacement.includes(search) ? replaceAll(once, search, replacement) : once;
}

/** Groups in the order of their first item. */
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

/** What stands in both, once, in the order of the first. */
export function intersection<T>(a: readonly T[], b: readonly T[]): T[] {
  const wanted = new Set(b);
  return [...new Set(a)].filter((item) => wanted.has(item));
}

export const curry =
  <X, Y, R>(fn: (x: X, y: Y) => R) =>
  (x: X) =>
  (y: Y): R =>
    fn(x, y);

/** One character for each byte. */
export function binaryToString(bytes: Uint8Array | undefined): string {
  let text = '';
  for (const byte of bytes ?? []) text += String.fromCharCode(byte);
  return text;
}

/** One byte for each character: the low 8 bits of its code. */
export function stringToBinary(text: string): Uint8Array {
  return Uint8Array.from({ length: text.length }, (_, index) => text.charCodeAt(index));
}
