import { WeightRandom } from '#board/rules/WeightRandom';

/** Returns a random row, or undefined if there are none. The chance of a row grows with its weight. */
export function drawByWeight<Row>(rows: readonly Row[], weightOf: (row: Row) => number): Row | undefined {
  const draw = new WeightRandom<Row>();
  for (const row of rows) draw.addItem(undefined, weightOf(row), row);
  return draw.next()?.rawData;
}
