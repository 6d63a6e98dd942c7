import { WeightRandom } from '#board/rules/WeightRandom';

/** Returns a random row, or undefined if there are none. The chance of a row grows with its weight. */
export const drawByWeight = <Row>(rows: readonly Row[], weightOf: (row: Row) => number): Row | undefined =>
  createDraw(rows, weightOf).next()?.rawData;

/** Returns the chance of each row in `drawByWeight`, from 0 to 1. */
export const chancesByWeight = <Row>(rows: readonly Row[], weightOf: (row: Row) => number): readonly number[] =>
  createDraw(rows, weightOf).chances;

function createDraw<Row>(rows: readonly Row[], weightOf: (row: Row) => number): WeightRandom<Row> {
  const draw = new WeightRandom<Row>();
  for (const row of rows) draw.addItem(undefined, weightOf(row), row);
  return draw;
}
