import { list, number } from '../../loadTables';
import type { Inspection } from '../Inspection';

/** Maximum number of slots for one symbol, because the page cannot show more. */
const MAX_PLACES = 5;
/** Players with one visit a day scratch only about this many cards in an event run. */
const CARDS_OF_RARE_VISITS = 4;

export function checkBingo({ rows, report, has }: Inspection): void {
  const symbols = rows('bingoRewards').map(({ type }) => type);
  if (symbols.join() !== '1,2,3,4')
    report('bingoRewards', 'needs one row for each of the four symbols, in their order');
  for (const { id, rewards, exchangeNum } of rows('bingoRewards')) {
    if (!has('propss', rewards)) report(`bingo row ${id}`, `no bundle ${rewards}`);
    if (!(number(exchangeNum) >= 1 && number(exchangeNum) <= MAX_PLACES))
      report(`bingo row ${id}`, `must have 1 to ${MAX_PLACES} places`);
  }
  if (!rows('bingocycles').length) report('bingocycles', 'no list of symbols');
  const fillsRow = (cards: readonly string[]) =>
    rows('bingoRewards').some(
      ({ type, exchangeNum }) => cards.filter((card) => card === type).length >= number(exchangeNum),
    );
  for (const { id, type } of rows('bingocycles')) {
    if (!type || !list(type).every((symbol) => symbols.includes(symbol)))
      report(`bingo list ${id}`, 'must list the symbols of its cards, 1 to 4');
    else if (!fillsRow(list(type).slice(0, CARDS_OF_RARE_VISITS)))
      report(
        `bingo list ${id}`,
        `the first ${CARDS_OF_RARE_VISITS} cards must fill a row, for players with one visit a day`,
      );
  }
}
