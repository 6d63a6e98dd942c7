/*
 * Turns the config table into the odds text of the wheel: a list of chances for each ring, then
 * the prizes for collected signs and two notes. If a ring has more rows than places,
 * `selectionsOf` finds how likely each visible set of fields is, and `averageChances` weighs the
 * chance of a field over these sets. Nothing here draws at random or changes the save.
 */
import { chancesByWeight } from '#activity/kit/rules/drawByWeight';
import type { Draw, EventOdds } from '#activity/kit/rules/EventOdds';
import { GoddessDayBigRewardsModel, type GoddessDayModel } from '#config/generated/models';
import { packNumber } from '#config/packNumber';
import { JackpotType, type Ring, SpecialType } from './GoddessDayArg';
import { RING_SETTINGS, rowsOf } from './Rings';

/**
 * Names of the fields that show a sign. A `special` without an entry falls back to the contents of
 * the reward.
 */
const SPECIAL_FIELDS: Readonly<Record<number, string>> = {
  [SpecialType.NextCircle]: '箭头',
  [SpecialType.Conch]: '海螺',
  [SpecialType.Coral]: '珊瑚',
};

export const odds: EventOdds = (contentsOf) => {
  const createDraw = (ring: Ring, name: string, shells: number): Draw => ({
    name: `${name}（${shells} 枚贝壳）`,
    results: [...averageChances(ring)].map(([{ reward, special }, chance]) => [
      SPECIAL_FIELDS[special] ?? contentsOf(reward),
      chance,
    ]),
  });
  return {
    title: '贝壳转盘',
    lines: [
      createDraw(JackpotType.Normal, '外圈', packNumber('outerRingShells')),
      createDraw(JackpotType.Middle, '中圈', packNumber('middleRingShells')),
      createDraw(JackpotType.In, '里圈', packNumber('innerRingShells')),
      ...GoddessDayBigRewardsModel.modelsArray.map(
        ({ special, traget, reward }) => `集齐 ${traget} 个${SPECIAL_FIELDS[special]}，得${contentsOf(reward)}。`,
      ),
      '转到箭头，下一次转里面一圈。',
      '奖品比格子多的时候，转盘只放上其中一部分，以上是平均概率。赢过的格子可能关闭一段时间，这时其他格子的概率按比例提高。第一次玩时，教程里的三次结果是固定的。',
    ],
  };
};

/**
 * Returns the chance of each field of a ring. If the table has more fields than the ring can show, the chances are
 * averages over all selections of fields.
 */
function averageChances(ring: Ring): ReadonlyMap<GoddessDayModel, number> {
  const rows = rowsOf(ring);
  const { fields } = RING_SETTINGS[ring];
  if (rows.length <= fields) {
    const chances = chancesByWeight(rows, ({ weight }) => weight);
    return new Map(rows.map((row, i) => [row, chances[i] ?? 0]));
  }
  const chances = new Map(rows.map((row) => [row, 0]));
  for (const { shown, probability } of selectionsOf(rows, fields)) {
    const total = shown.reduce((sum, { weight }) => sum + weight, 0);
    // Within one selection, a field wins by its share of the visible weight. With probability 0.5
    // and weight 10 of 40, this adds 0.125 to the row.
    for (const row of shown) chances.set(row, (chances.get(row) ?? 0) + (probability * row.weight) / total);
  }
  return chances;
}

interface Selection {
  readonly shown: readonly GoddessDayModel[];
  readonly probability: number;
}

/**
 * Returns all selections of fields that a ring can show. Because fields are drawn by `showWeight`, selections whose
 * hidden fields have the same weights are equally likely.
 */
function selectionsOf(rows: readonly GoddessDayModel[], count: number): readonly Selection[] {
  // Rows with `mustShow` 1 are never hidden, so they take no part in the draw and belong to every
  // selection.
  const drawn = rows.filter(({ mustShow }) => mustShow !== 1);
  const hiddenCount = rows.length - count;
  // Counting fields by distinct weight keeps the number of states small. Weights 10, 10 and 5 give
  // the key "2,1".
  const weights = [...new Set(drawn.map(({ showWeight }) => showWeight))];
  const countWeights = (some: readonly GoddessDayModel[]) =>
    weights.map((weight) => some.filter(({ showWeight }) => showWeight === weight).length).join();

  let remaining: ReadonlyMap<string, number> = new Map([[countWeights(drawn), 1]]);
  // Draws until just the hidden fields are left. From "2,1" with one hidden field, two draws give
  // "0,1" with 0.533 and "1,0" with 0.467.
  for (let left = drawn.length; left > hiddenCount; left--) remaining = drawOne(remaining, weights);
  const hidden = combinations(drawn, hiddenCount).map((some) => ({ some, counts: countWeights(some) }));
  const sizes = new Map<string, number>();
  // Sets with the same counts split their probability evenly. In the example, two sets have the
  // key "1,0", so each gets about 0.233.
  for (const { counts } of hidden) sizes.set(counts, (sizes.get(counts) ?? 0) + 1);
  return hidden.map(({ some, counts }) => ({
    shown: rows.filter((row) => !some.includes(row)),
    probability: (remaining.get(counts) ?? 0) / (sizes.get(counts) ?? 1),
  }));
}

/**
 * Draws one more field. The keys of the maps are the numbers of remaining fields with each weight, and the values are
 * probabilities.
 */
function drawOne(remaining: ReadonlyMap<string, number>, weights: readonly number[]): ReadonlyMap<string, number> {
  const next = new Map<string, number>();
  for (const [key, probability] of remaining) {
    const counts = key.split(',').map(Number);
    const shares = counts.map((count, i) => count * (weights[i] ?? 0));
    const total = shares.reduce((sum, share) => sum + share, 0);
    for (const [i, share] of shares.entries()) {
      // No field with this weight is left, or the weight is 0. Skipping it prevents a count of -1
      // and a division by a total of 0.
      if (!share) continue;
      const after = counts.with(i, (counts[i] ?? 0) - 1).join();
      // Different states can lead to the same key, so the probabilities are added up.
      next.set(after, (next.get(after) ?? 0) + (probability * share) / total);
    }
  }
  return next;
}

/**
 * Takes the others from behind `first`, so each set appears once and in list order: a, b, c with
 * size 2 gives ab, ac, bc. Size 0 gives one empty set.
 */
const combinations = <T>(list: readonly T[], size: number): readonly (readonly T[])[] =>
  size
    ? list.flatMap((first, i) => combinations(list.slice(i + 1), size - 1).map((others) => [first, ...others]))
    : [[]];
