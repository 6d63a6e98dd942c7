/*
 * Draws many times from each chosen card box with a seeded generator and compares what comes out
 * with the weights in the box table. Half of the cards are marked as owned first, so the same
 * draws also show how much more often missing cards come. A second test uses fixed rolls to cover
 * star levels without cards and an empty list. As the seed is fixed, the same tables and code give
 * the same draws, and the tolerances cannot fail by chance.
 */
import { expect, test } from 'vitest';
import { CardState } from '#cards/CardDefine';
import { GameTables } from '../GameTables';
import { SaveChange } from '../save/SaveChange';
import { Albums, type Card } from './Albums';
import { drawCard } from './draw';

const DRAWS = 60_000;
const SEASON = 's0002';

const tables = new GameTables();

/** Returns a generator of random numbers with this seed. */
function dice(seed: number): () => number {
  let at = seed;
  return () => {
    // The product stays below about 3.6e13, so a double holds it exactly. The modulus is prime, so
    // a seed such as 77 never leads to 0 and the results lie strictly between 0 and 1.
    at = (at * 16807) % 2147483647;
    return at / 2147483647;
  };
}

const boxes = tables.rows('cardBoxs').filter(({ seasonId }) => seasonId === '' || seasonId === SEASON);

test.each(boxes)(
  'draws from box $id by the odds of its table, and missing cards twice as often',
  ({ dropProb, seasonId }) => {
    const albums = new Albums(new SaveChange(new Map()), tables);
    const cards = seasonId ? albums.seasonCards(seasonId) : [...albums.groups.values()].flatMap((group) => group.cards);
    const inBox = seasonId ? cards : cards.filter(({ group }) => group.isMain);
    // Marks every second card as owned.
    for (const [i, card] of inBox.entries()) if (i % 2) Object.assign(card, { state: CardState.UNLOCK, count: 1 });

    const random = dice(77);
    const drawn = new Map<Card, number>();
    for (let i = 0; i < DRAWS; i++) {
      const card = drawCard(inBox, dropProb, random(), random()) ?? expect.fail('an empty box');
      drawn.set(card, (drawn.get(card) ?? 0) + 1);
    }
    const times = (some: readonly Card[]) => some.reduce((sum, card) => sum + (drawn.get(card) ?? 0), 0);
    const all = dropProb.reduce((sum, weight) => sum + weight, 0);
    for (const [i, weight] of dropProb.entries()) {
      const level = inBox.filter(({ row }) => row.level === i + 1);
      // A precision of 1.9 allows a difference of 10^-1.9 / 2, about 0.006. A level with a tenth
      // of the total weight must therefore get between 9.4 and 10.6 per cent of the draws.
      expect(times(level) / DRAWS, `${i + 1} stars`).toBeCloseTo(weight / all, 1.9);
      const [missing, owned] = [level.filter(({ count }) => !count), level.filter(({ count }) => count)];
      // Rare levels get too few draws for a steady ratio, and an empty half would make the
      // division below meaningless.
      if (weight < 10 || !missing.length || !owned.length) continue;
      // Draws for one missing card divided by draws for one owned card. `drawCard` weighs them 2
      // to 1, so about 2 is expected.
      const ratio = times(missing) / missing.length / (times(owned) / owned.length);
      expect(ratio, `missing cards of ${i + 1} stars`).toBeGreaterThan(1.8);
      expect(ratio, `missing cards of ${i + 1} stars`).toBeLessThan(2.2);
    }
  },
);

test('ignores numbers of stars for which there is no card', () => {
  const albums = new Albums(new SaveChange(new Map()), tables);
  const ones = albums.seasonCards(SEASON).filter(({ row }) => row.level === 1);
  // By the bare odds, a roll of 0.99 would land on five stars. As only one-star cards are passed,
  // the other weight counts as 0 and the roll falls on one star.
  expect(drawCard(ones, [10, 0, 0, 0, 90], 0.99, 0)?.row.level).toBe(1);
  expect(drawCard([], [1, 1, 1, 1, 1], 0.5, 0.5)).toBeUndefined();
});
