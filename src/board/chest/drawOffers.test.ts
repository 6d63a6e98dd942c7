/*
 * Checks which items `drawOffers()` picks from small tables. A fixed number replaces the random
 * source, so each case has exactly one correct result.
 */
import { beforeEach, expect, it } from 'vitest';
import { ChefMergeItemModel, MergeItemModel, SelectedChestModel } from '#config/generated/models';
import { fillTable } from '#data/testing/testTables';
import { drawOffers } from './drawOffers';

const chest = (...items: string[]) =>
  fillTable(
    SelectedChestModel,
    items.map((chestItem, i) => ({ id: String(i), chestId: '10249', chestItem })),
  );

beforeEach(() => {
  fillTable(
    MergeItemModel,
    ['a', 'b', 'c', 'd', 'e', 'f'].map((id) => ({ id })),
  );
  fillTable(ChefMergeItemModel, [{ id: 'dish' }]);
});

// Each row holds the description, chest items, needed items, random value and expected offers.
// With two items the three parts begin at 0, 1 and 1, so 'b' is drawn twice.
it.each([
  ['items from all parts of its table', ['a', 'b', 'c', 'd', 'e', 'f'], [], 0, ['a', 'c', 'e']],
  ['the last item of each part', ['a', 'b', 'c', 'd', 'e', 'f'], [], 0.99, ['b', 'd', 'f']],
  ['an item that an order needs first', ['a', 'b', 'c', 'd', 'e'], ['d', 'z'], 0, ['d', 'a', 'c']],
  ['an item that an order of another board needs first', ['a', 'b', 'c', 'dish'], ['dish'], 0, ['dish', 'a', 'c']],
  ['the same item twice if its table is short', ['a', 'b'], [], 0, ['a', 'b', 'b']],
])('a chest offers %s', (_what, items, needed, random, offers) => {
  chest(...items);
  expect(drawOffers('10249', needed, () => random)).toEqual(offers);
});
