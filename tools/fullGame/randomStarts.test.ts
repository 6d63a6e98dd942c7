import { createHash } from 'node:crypto';
import { expect, test } from 'vitest';
import { seededRandom } from '#board/testing/RulesPlay';
import { pick } from './eveningTroubles';
import { RUNTIMES, type RuntimeName } from './runtimes';
import { allFaults, beginTrial, type StartFault, visitsOn } from './StartTrial';

/* Random starts with two faults at once. `npm run test:starts -- --count 100` plays more of them. */

const { STARTS_COUNT: COUNT, STARTS_SEED = '1', STARTS_RUNTIME } = process.env;
const FIXED_SEEDS: readonly number[] = [1, 9, 13, 22];

const seeds = COUNT ? Array.from({ length: Number(COUNT) }, (_, at) => Number(STARTS_SEED) + at) : FIXED_SEEDS;
const starts = seeds.map((seed): readonly [RuntimeName, number] => [
  RUNTIMES.find((name) => name === STARTS_RUNTIME) ?? RUNTIMES[seed % RUNTIMES.length] ?? 'web',
  seed,
]);

/**
 * Returns two faults. Their order depends only on the seed and on their names, so that the same seed returns the same
 * faults although other requests have been added to the game.
 */
function chooseFaults(faults: readonly StartFault[], seed: number): StartFault[] {
  const rankOf = ({ name }: StartFault) => createHash('sha1').update(`${seed} ${name}`).digest('hex');
  const [first, ...others] = [...faults].sort((a, b) => (rankOf(a) < rankOf(b) ? -1 : 1));
  // The faults end when the game is closed, so it can be closed only once.
  const second = others.find(({ name }) => !name.startsWith('closed after'));
  return [first, second].filter((fault) => fault !== undefined);
}

test.each(starts)('%s: opens the right account after two faults, with the seed %i', async (runtime, seed) => {
  const { random } = Math;
  // Neighbouring small seeds would begin with nearly the same number.
  Math.random = seededRandom(seed * 7919 ** 2);
  const visit = pick(Math.random, visitsOn(runtime));
  const trial = await beginTrial(runtime, visit);
  try {
    await trial.visit(visit);
    const faults = chooseFaults(allFaults(trial), seed);
    const problems = await trial.visit(visit, ...faults);
    // A new account must also be there at the next start.
    if (!problems.length) problems.push(...(await trial.visit('later')));
    expect(problems, `${visit}, ${faults.map(({ name }) => name).join(' and ')}`).toEqual([]);
  } finally {
    Math.random = random;
    await trial.end();
  }
});
