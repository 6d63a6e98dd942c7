/*
 * Connects each tutorial of the event with the condition under which it may start and the place it
 * points to. The board tutorials share `at`, which finds a suitable cell and points at it; the
 * match tutorial waits for its page instead. The locations are functions, so a rectangle is looked
 * up when it is needed and is undefined while the page does not exist.
 */
import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import { Entry } from '#framework/Entry';
import { board, isNew, pointAtCell } from '#guide/conditions';
import { registerEntranceLocation } from '#guide/entranceLocation';
import { type Checker, registerGuide } from '#guide/registerGuide';
import { registerLocation } from '#guide/registerLocation';
import { isLamp, isLantern, isLit } from './things';

/* Registers the tutorials of the event, and the buttons and areas that they point to. */

const rules = () => Entry.getController('FireflyController');
const page = () => Entry.getController('FireflyMatchViewController');

type CellTest = (grid: GameBoardGrid) => boolean;

/**
 * Takes the first match in board order. Frozen items are left out, and without a match the result
 * is undefined.
 */
const findCell = (isWantedCell: CellTest) =>
  board()?.gameBoard.boardGrids.find((grid) => grid.isItemValid && !grid.item?.isFrozen && isWantedCell(grid));

/**
 * The cheap checks come first, so the board is searched only if the tutorial is due and the event
 * can be played. `isDue` can be replaced for hints that may repeat.
 */
const at =
  (row: string, isWantedCell: CellTest, isDue = isNew): Checker =>
  (guide) =>
    isDue(guide) && rules()?.isPlayable === true && pointAtCell(row, findCell(isWantedCell));

registerGuide(
  'FireflyBottleGetChecker',
  '220023',
  at('220023', ({ item }) => isLantern(item)),
);
registerGuide(
  'FireflyCatchChecker',
  '220024',
  at('220024', ({ item }) => isLantern(item)),
);
registerGuide('FireflyBottleAchievedChecker', '220025', at('220025', isLamp));
registerGuide('FireflyCatchWithFullBottleChecker', '220026', at('220026', isLamp));
registerGuide('FireflyEventAppearChecker', '220028', at('220028', isLit));
// This hint can appear more than once.
registerGuide(
  'FireflyFullBottleClickChecker',
  '220036',
  at('220036', isLamp, () => true),
);
// Has no cell to point at, so it needs an open match page rather than a suitable item.
registerGuide('FireflyMatchBeginChecker', '220029', (name) => isNew(name) && page()?.getView()?.isActive() === true);

registerEntranceLocation('FireflyEntrance', 'FireflyEntrance');
registerLocation('FireflyMatchSelfTeamScore', () => page()?.rectOf('own'));
registerLocation('FireflyMatchEnemyTeamScore', () => page()?.rectOf('rivals'));
registerLocation('FireflyMatchTeamRank', () => page()?.rectOf('teams'));
registerLocation('FireflyMatchBox', () => page()?.rectOf('treasure'));
registerLocation('FireflyMatchSlogan', () => page()?.rectOf('slogan'));
