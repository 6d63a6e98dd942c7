import { expect, test } from 'vitest';
import { offsetOfCustomers } from './BarScroll';

const WINDOW_WIDTH = 750;

/**
 * Creates order cells of width 200, one for each letter: "g" has a customer, "t" has a customer and disappears soon,
 * "f" has no customer. A capital letter means that the order can be handed in.
 */
const orders = (from: number, kinds: string) =>
  [...kinds].map((kind, index) => ({
    left: from + index * 200,
    right: from + (index + 1) * 200,
    isReady: kind === kind.toUpperCase(),
    isShortLived: kind.toLowerCase() === 't',
    hasCustomer: kind.toLowerCase() !== 'f',
  }));

test.each([
  ['does not scroll without orders', 300, '', 0],
  ['does not scroll if the first customer is fully visible', 500, 'ggg', 0],
  ['scrolls to the first customer, but still shows a part of the last entrance', 700, 'ggg', 644],
  ['scrolls past an order without a customer', 500, 'fgg', 644],
  ['shows a ready order without a customer if a customer fits beside it', 600, 'Fgg', 544],
  ['scrolls to the first customer whose order is ready', 100, 'ggggG', 844],
  ['scrolls to a ready order if no order has a customer', 700, 'F', 644],
  ['prefers a customer with little time to one whose order is ready', 700, 'tggG', 644],
])('%s', (_, from, kinds, offset) => {
  expect(offsetOfCustomers(orders(from, kinds), WINDOW_WIDTH)).toBe(offset);
});
