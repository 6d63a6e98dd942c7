import { expect, it } from 'vitest';
import { starsForRiddles } from './starsForRiddles';

it('never lets starting again become a source of stars', () => {
  let stars = 4;
  for (let start = 0; start < 10; start++) stars += starsForRiddles(stars);
  expect(stars).toBe(44);
});
