import { expect, test } from 'vitest';
import { md5 } from '#framework/utils/md5';
import type { GameServerOptions } from '#server/GameServer';
import { createPlayerSave } from '../players/playerOptions';
import type { MissingPictureSearch, PicturesByPlace } from './MissingPictureSearch';
import { onNewPage } from './onNewPage';

const { STORM_TROUBLES, STORM_SEED = 1 } = process.env;
const ROUNDS = STORM_TROUBLES ? Math.ceil(Number(STORM_TROUBLES) / 15) : 1;
/** Share of the files that fail in each round. Some faults only appear if one file fails and another one does not. */
const FAILING_SHARES = [1, 0.5, 0.1, 0.02] as const;
/** Days of the event calendar. The first one has the cooking contest, the others have other events. */
const DAYS = [16, 5, 11, 26, 33, 38, 46, 55] as const;

interface Visit {
  readonly who: Pick<GameServerOptions, 'played' | 'watchedStory'>;
  readonly visitScreens: (search: MissingPictureSearch) => Promise<void>;
}

/** Returns how often this file fails before it can be loaded. */
type FailureCount = (file: string) => number;

const visitPlaces = (
  { who, visitScreens }: Visit,
  day: number,
  failures: FailureCount,
  former?: PicturesByPlace,
): Promise<MissingPictureSearch> =>
  onNewPage(who, day, async (game) => {
    const { MissingPictureSearch } = await import('./MissingPictureSearch');
    const asked = new Map<string, number>();
    game.fails = (file) => {
      // URLs with a query are used, for example, to check if the server can be reached. They always fail, as if the
      // connection were lost.
      if (file.includes('?')) return true;
      const times = asked.get(file) ?? 0;
      asked.set(file, times + 1);
      return times < failures(file);
    };
    const search = new MissingPictureSearch(game, former);
    await visitScreens(search);
    if (game.needsNewPage) search.missing.push('The game needed a new page');
    return search;
  });

/** Chooses a share of all files at random. Each of them fails once or twice. */
function chooseFailures(round: number): FailureCount {
  const share = FAILING_SHARES[round % FAILING_SHARES.length] ?? 1;
  return (file) => {
    const chance = Number.parseInt(md5(`${STORM_SEED} ${round} ${file}`).slice(0, 8), 16) / 2 ** 32;
    if (chance >= share) return 0;
    return chance < share / 2 ? 1 : 2;
  };
}

test.each<[string, Visit]>([
  ['the first visit', { who: { watchedStory: false }, visitScreens: (search) => search.visitFirstScreens() }],
  [
    'a visit at level 20',
    {
      who: {
        played: await createPlayerSave({ level: '20', guides: 'done', diamonds: '600', energy: '300', cards: '60' }),
      },
      visitScreens: (search) => search.visitAll(),
    },
  ],
])('%s: loads files that fail once or twice without a new page', { timeout: 3_600_000 }, async (_name, visit) => {
  const picturesByDay = new Map<number, PicturesByPlace>();
  for (let round = 0; round < ROUNDS; round++) {
    const day = DAYS[Math.floor(round / FAILING_SHARES.length) % DAYS.length] ?? 0;
    const expected = picturesByDay.get(day) ?? (await visitPlaces(visit, day, () => 0)).places;
    picturesByDay.set(day, expected);
    expect(expected.size).toBeGreaterThan(1);
    const { missing } = await visitPlaces(visit, day, chooseFailures(round), expected);
    expect(missing, `round ${round}, day ${day}`).toEqual([]);
  }
});
