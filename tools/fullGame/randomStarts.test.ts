import { expect, test } from 'vitest';
import { seededRandom } from '#board/testing/RulesPlay';
import { pick } from './eveningTroubles';
import { RUNTIMES, type RuntimeName } from './runtimes';
import { allFaults, beginTrial, visitsOn } from './StartTrial';

/* Random starts with two faults at once. `npm run test:starts -- --count 100` plays more of them. */

const { STARTS_COUNT: COUNT, STARTS_SEED = '1', STARTS_RUNTIME } = process.env;
const FIXED_SEEDS: readonly number[] = [10, 11, 13, 17];

const seeds = COUNT ? Array.from({ length: Number(COUNT) }, (_, at) => Number(STARTS_SEED) + at) : FIXED_SEEDS;
const starts = seeds.map((seed): readonly [RuntimeName, number] => [
  RUNTIMES.find((name) => name === STARTS_RUNTIME) ?? RUNTIMES[seed % RUNTIMES.length] ?? 'web',
  seed,
]);

test.each(starts)('%s: opens the right account after two faults, with the seed %i', async (runtime, seed) => {
  const { random } = Math;
  const ownRandom = seededRandom(seed * 7919);
  Math.random = seededRandom(seed);
  const visit = pick(ownRandom, visitsOn(runtime));
  const trial = await beginTrial(runtime, visit);
  try {
    await trial.visit(visit);
    const possibleFaults = allFaults(trial);
    const faults = [pick(ownRandom, possibleFaults), pick(ownRandom, possibleFaults)];
    const problems = await trial.visit(visit, ...faults);
    // A new account must also be there at the next start.
    if (!problems.length) problems.push(...(await trial.visit('later')));
    expect(problems, `${visit}, ${faults.map(({ name }) => name).join(' and ')}`).toEqual([]);
  } finally {
    Math.random = random;
    await trial.end();
  }
});
