import { expect, test } from 'vitest';
import { makeRivals } from './rivals';

test('gives 1000 simulated players names that differ in more than a number', () => {
  const week = { begin: 0, end: 604_800, best: 100, middle: 40 };
  const people = makeRivals({ seed: 'a', count: 1000, ...week });
  expect(new Set(people.map(({ nickName }) => nickName.replace(/\d+$/, ''))).size).toBe(1000);
});
