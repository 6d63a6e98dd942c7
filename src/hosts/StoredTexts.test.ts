/*
 * Simulates a full device with a map whose `write` throws while `isFull` is true.
 */
import { expect, test } from 'vitest';
import { StoredTexts } from './StoredTexts';

test('stores the texts that a full device has refused as soon as it has space again', () => {
  const device = new Map<string, string>();
  let isFull = true;
  const texts = new StoredTexts(
    {
      read: (key) => device.get(key),
      write: (key, text) => {
        if (isFull) throw new Error('The storage is full.');
        device.set(key, text);
      },
      remove: (key) => device.delete(key),
      keys: () => [...device.keys()],
    },
    () => {},
  );

  texts.set('unsent', 'true');
  texts.set('save', 'level 2');
  expect([texts.get('unsent'), texts.hasStored('unsent'), device.size]).toEqual(['true', false, 0]);

  isFull = false;
  // This key was refused before, so its success makes `StoredTexts` write the other unsaved texts
  // too. That is how "unsent" reaches the device without another `set`.
  texts.set('save', 'level 3');

  expect(Object.fromEntries(device)).toEqual({ save: 'level 3', unsent: 'true' });
  expect(texts.hasStored('unsent')).toBe(true);
});
