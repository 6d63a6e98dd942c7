import { expect, test } from 'vitest';
import { makeRivals } from './rivals';

test('no two people of a long list are told apart by a number alone', () => {
  const week = { begin: 0, end: 604_800, best: 100, middle: 40 };
  const people = makeRivals({ seed: 'a', count: 1000, ...week });
  expect(new Set(people.map(({ nickName }) => nickName.replace(/\d+$/, ''))).size).toBe(1000);
});
