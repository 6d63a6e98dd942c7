import { WeightRandom } from '#board/rules/WeightRandom';

/** One of the rows, each as likely as its weight says; nothing when there is none. */
export function drawByWeight<Row>(rows: readonly Row[], weightOf: (row: Row) => number): Row | undefined {
  const draw = new WeightRandom<Row>();
  for (const row of rows) draw.addItem(undefined, weightOf(row), row);
  return draw.next()?.rawData;
}
