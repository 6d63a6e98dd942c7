import { expect, test } from 'vitest';
import { md5 } from '#framework/md5';
import type { GameServerOptions } from '#server/GameServer';
import { wishedPlayer } from '../players/playerOptions';
import type { Gallery, Pictures } from './MissingPictureSearch';
import { onNewPage } from './onNewPage';

const { STORM_TROUBLES, STORM_SEED = 1 } = process.env;
const ROUNDS = STORM_TROUBLES ? Math.ceil(Number(STORM_TROUBLES) / 15) : 1;
/** How many of all files fail, by turns: much goes wrong only where one part comes and another one does not. */
const SHARES = [1, 0.5, 0.1, 0.02] as const;
/** Days of the calendar: there is a kitchen on the first; the others have other events. */
const DAYS = [16, 5, 11, 26, 33, 38, 46, 55] as const;

interface Visit {
  readonly who: Pick<GameServerOptions, 'played' | 'watchedStory'>;
  readonly walk: (pictures: Pictures) => Promise<void>;
}

/** So often a file fails before it comes. */
type Losses = (file: string) => number;

const go = ({ who, walk }: Visit, day: number, losses: Losses, former?: Gallery): Promise<Pictures> =>
  onNewPage(who, day, async (session) => {
    const { Pictures } = await import('./MissingPictureSearch');
    const asked = new Map<string, number>();
    session.fails = (file) => {
      // It is the line: whoever asks whether the server is there gets no answer, either.
      if (file.includes('?')) return true;
      const times = asked.get(file) ?? 0;
      asked.set(file, times + 1);
      return times < losses(file);
    };
    const pictures = new Pictures(session, former);
    await walk(pictures);
    if (session.isOver) pictures.missing.push('The game had to start anew');
    return pictures;
  });

/** Once or twice, for a share of the files that the round draws. */
function lossesOf(round: number): Losses {
  const share = SHARES[round % SHARES.length] ?? 1;
  return (file) => {
    const lot = Number.parseInt(md5(`${STORM_SEED} ${round} ${file}`).slice(0, 8), 16) / 2 ** 32;
    if (lot >= share) return 0;
    return lot < share / 2 ? 1 : 2;
  };
}

test.each<[string, Visit]>([
  ['the first visit', { who: { watchedStory: false }, walk: (pictures) => pictures.beginAnew() }],
  [
    'a visit at level 20',
    {
      who: { played: await wishedPlayer({ level: '20', guides: 'done', diamonds: '600', energy: '300', cards: '60' }) },
      walk: (pictures) => pictures.visitAll(),
    },
  ],
])('%s: files that fail once or twice come without a new start', { timeout: 3_600_000 }, async (_name, visit) => {
  const galleries = new Map<number, Gallery>();
  for (let round = 0; round < ROUNDS; round++) {
    const day = DAYS[Math.floor(round / SHARES.length) % DAYS.length] ?? 0;
    const whole = galleries.get(day) ?? (await go(visit, day, () => 0)).places;
    galleries.set(day, whole);
    expect(whole.size).toBeGreaterThan(1);
    const { missing } = await go(visit, day, lossesOf(round), whole);
    expect(missing, `round ${round}, day ${day}`).toEqual([]);
  }
});
