import { expect, test } from 'vitest';
import { offsetOfCustomers } from './BarScroll';

const WINDOW_WIDTH = 750;

/** Orders of 200 side by side: "g" a guest, "t" one with little time, "f" a flower order; a capital is ready. */
const orders = (from: number, kinds: string) =>
  [...kinds].map((kind, index) => ({
    left: from + index * 200,
    right: from + (index + 1) * 200,
    isReady: kind === kind.toUpperCase(),
    isShortLived: kind.toLowerCase() === 't',
    hasCustomer: kind.toLowerCase() !== 'f',
  }));

test.each([
  ['nothing is ordered', 300, '', 0],
  ['a whole guest stands at the left end', 500, 'ggg', 0],
  ['entrances hide the guests: the last one peeps in', 700, 'ggg', 644],
  ['a flower order stands before them', 500, 'fgg', 644],
  ['both it and a guest can be seen', 600, 'Fgg', 544],
  ['the first who can be served is far behind', 100, 'ggggG', 844],
  ['only flowers are ordered', 700, 'F', 644],
  ['who has little time comes before who can be served', 700, 'tggG', 644],
])('%s', (_, from, kinds, offset) => {
  expect(offsetOfCustomers(orders(from, kinds), WINDOW_WIDTH)).toBe(offset);
});
