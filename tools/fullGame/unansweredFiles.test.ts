import { expect, test } from 'vitest';
import { wishedPlayer } from '../players/playerOptions';
import { onNewPage } from './onNewPage';

/** Each file that a place asks for, one after another, in place of one. */
const ALL = process.env.SOAK_HOURS !== undefined;
/** With a kitchen and cups. */
const DAY = 16;
/** A script, the list of a bundle, a picture. */
const KINDS = 3;

const WISHES = { level: '20', guides: 'done', diamonds: '600', energy: '300', cards: '60', stars: '500' };

test('nobody is locked in by a file that is never answered', { timeout: 3_600_000 }, async () => {
  const played = await wishedPlayer(WISHES);
  for (let round = 0, waited = 1; waited; round++) {
    const waiter = await onNewPage({ played }, DAY, async (session) => {
      const { Waiter } = await import('./UnansweredFileSearch');
      await session.open();
      const somebody = new Waiter(session);
      await somebody.goRound((place) => (ALL ? round : place % KINDS));
      return somebody;
    });
    expect(waiter.faults, `round ${round}`).toEqual([]);
    waited = ALL ? waiter.waited : 0;
  }
});
