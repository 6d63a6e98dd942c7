/*
 * Plays evenings full of random troubles and expects that each one ends without faults. The
 * environment variables decide between a run of consecutive seeds and a short fixed list, and
 * every evening starts from its own new save.
 */
import { expect, test, vi } from 'vitest';
import { createPlayerSave } from '../players/playerOptions';
import { Evening } from './Evening';
import { RUNTIMES, type RuntimeName } from './runtimes';

/* Random evenings on all runtimes. `npm run test:evenings` sets the environment variables, and plays more of them. */

const { EVENINGS_COUNT: COUNT, EVENINGS_SEED = '1', EVENINGS_RUNTIME, EVENINGS_SECONDS = '300' } = process.env;

/**
 * A name that is not in RUNTIMES counts as no choice, and the seed then picks the runtime.
 */
const runtimeOf = (seed: number): RuntimeName =>
  RUNTIMES.find((name) => name === EVENINGS_RUNTIME) ?? RUNTIMES[seed % RUNTIMES.length] ?? 'web';

const FIXED_EVENINGS: readonly (readonly [RuntimeName, seed: number, seconds: number])[] = [
  ['wechat', 1, 100],
  ['douyin', 3, 100],
  ['vivo', 5, 100],
  ['taptap', 7, 100],
];
/**
 * A count of 3 with the seed 10 plays the seeds 10, 11 and 12.
 */
const evenings = COUNT
  ? Array.from({ length: Number(COUNT) }, (_, at) => {
      const seed = Number(EVENINGS_SEED) + at;
      return [runtimeOf(seed), seed, Number(EVENINGS_SECONDS)] as const;
    })
  : FIXED_EVENINGS;

// Pictures and figures are not drawn, so they need no browser.
vi.mock('#hosts/web/textures', () => import('./undrawnTextures'));
vi.mock('#hosts/web/skeletonOf', () => ({ skeletonOf: ({ json }: { readonly json: unknown }) => json }));

test.each(evenings)(
  '%s: loses nothing in the evening with the seed %i',
  { timeout: 600_000 },
  async (runtime, seed, seconds) => {
    const played = await createPlayerSave({ level: '18', guides: 'done' });
    if (!played) throw new Error('The options describe no save.');
    const evening = new Evening(runtime, seed, played);
    await evening.play(seconds);
    // The log serves as the failure message, so a failed evening shows what happened in it.
    expect(evening.faults, evening.log.join('\n')).toEqual([]);
  },
);
