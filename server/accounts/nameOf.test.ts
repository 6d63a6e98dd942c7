/*
 * Checks the shape and the variety of the names of 500 uids drawn from a fixed seed.
 */
import { expect, test } from 'vitest';
import { randomFrom } from '#content/rivals';
import { nameOf } from './nameOf';

test('gives players with neighbouring uids different names that fit into the lists', () => {
  const random = randomFrom('players');
  const uids = Array.from({ length: 500 }, () => String(100_000_000 + Math.floor(random() * 900_000_000)));
  const names = uids.map(nameOf);
  expect(names.filter((name) => !/^\p{Script=Han}{2,4}$/u.test(name))).toEqual([]);
  // Compares a name with up to 30 names before it.
  const alike = names.filter((name, i) => names.slice(Math.max(0, i - 30), i).includes(name));
  expect(alike.length).toBeLessThan(40);
});
