import { list, number } from '../../loadTables';
import type { Inspection } from '../Inspection';

/** Maximum number of places that the page can show for a symbol. */
const ROOM = 5;
/** Number of cards that a player opens in an event run with one visit a day. */
const RARE_CARDS = 4;

export function checkBingo({ rows, bad, has }: Inspection): void {
  const symbols = rows('bingoRewards').map(({ type }) => type);
  if (symbols.join() !== '1,2,3,4') bad('bingoRewards', 'one row for each of the four symbols, in their order');
  for (const { id, rewards, exchangeNum } of rows('bingoRewards')) {
    if (!has('propss', rewards)) bad(`bingo row ${id}`, `no bundle ${rewards}`);
    if (!(number(exchangeNum) >= 1 && number(exchangeNum) <= ROOM)) bad(`bingo row ${id}`, `has 1 to ${ROOM} places`);
  }
  if (!rows('bingocycles').length) bad('bingocycles', 'no list of symbols');
  const fillsRow = (cards: readonly string[]) =>
    rows('bingoRewards').some(
      ({ type, exchangeNum }) => cards.filter((card) => card === type).length >= number(exchangeNum),
    );
  for (const { id, type } of rows('bingocycles')) {
    if (!type || !list(type).every((symbol) => symbols.includes(symbol)))
      bad(`bingo list ${id}`, 'names the symbols of its cards, 1 to 4');
    else if (!fillsRow(list(type).slice(0, RARE_CARDS)))
      bad(`bingo list ${id}`, `who comes once a day opens ${RARE_CARDS} cards: they are to fill a row`);
  }
}
