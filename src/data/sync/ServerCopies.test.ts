/*
 * Checks, with three in-memory slots as storage, that a copy rejected by one load stays gone when
 * a later load has a higher local version.
 */
import { expect, it } from 'vitest';
import { ServerCopies } from './ServerCopies';

it('deletes copies that are newer than the local save, which a full storage has refused', () => {
  const stored = ['', '', ''];
  const storage = {
    read: (slot: number) => stored[slot] ?? '',
    write(slot: number, text: string) {
      stored[slot] = text;
      return true;
    },
  };
  new ServerCopies(storage).add({ version: 1, since: 5, parts: new Map() });
  const copies = new ServerCopies(storage);
  // Since 5 > 4, this load empties slot 0. Merely skipping the copy would let the load with
  // version 5 accept it, because 5 <= 5.
  copies.load(4);
  // Meanwhile, the local save has reached version 5 with other contents.
  copies.load(5);
  expect(copies.newest).toBeUndefined();
});
