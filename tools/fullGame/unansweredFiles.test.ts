import { expect, test } from 'vitest';
import { createPlayerSave } from '../players/playerOptions';
import { onNewPage } from './onNewPage';

/** True if all files of each place are tested. Otherwise, only one file of each place is tested. */
const TESTS_ALL_FILES = process.env.SOAK_HOURS !== undefined;
/** Day of the event calendar with the cooking contest. */
const DAY = 16;
/** Short runs test only one file of each place. It is among the first `FILE_KINDS` files that are requested. */
const FILE_KINDS = 3;

const PLAYER = { level: '20', guides: 'done', diamonds: '600', energy: '300', cards: '60', stars: '500' };

test('lets the player continue if a file never gets an answer', { timeout: 3_600_000 }, async () => {
  const played = await createPlayerSave(PLAYER);
  for (let round = 0, waited = 1; waited; round++) {
    const search = await onNewPage({ played }, DAY, async (game) => {
      const { UnansweredFileSearch } = await import('./UnansweredFileSearch');
      await game.open();
      const search = new UnansweredFileSearch(game);
      await search.visitAll((place) => (TESTS_ALL_FILES ? round : place % FILE_KINDS));
      return search;
    });
    expect(search.faults, `round ${round}`).toEqual([]);
    waited = TESTS_ALL_FILES ? search.affectedPlaces : 0;
  }
});
