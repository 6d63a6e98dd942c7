import { describe, expect, test } from 'vitest';
import { createPlayerSave } from '../players/playerOptions';
import type { RuntimeName } from './runtimes';
import { allFaults, type StartFault, StartTrial, VISITS, type Visit } from './StartTrial';

const { START_RUNTIME: runtime, START_VISIT: onlyVisit, START_FAULT: onlyFault = '' } = process.env;

/** Begins a trial. Except for new players, the game was opened once without a fault. */
async function beginTrial(visit: Visit): Promise<StartTrial> {
  const trial = await StartTrial.begin(runtime as RuntimeName, {
    played: await createPlayerSave({ level: '2', guides: 'done' }),
  });
  if (visit !== 'new') await trial.visit('new');
  return trial;
}

// `npm run test:starts` sets the runtime.
describe.runIf(runtime)(`on ${runtime}`, () => {
  test.each(VISITS.filter((visit) => !onlyVisit || visit === onlyVisit))(
    'opens the right account for each fault of the start: %s',
    async (visit) => {
      const failures: string[] = [];
      let trial = await beginTrial(visit);
      const tryFault = async (...faults: readonly StartFault[]) => {
        const problems = await trial.visit(visit, ...faults).catch((error: unknown) => [String(error)]);
        if (!problems.length) return;
        const [{ name } = { name: 'no fault' }] = faults;
        failures.push(`${name} -> ${problems.join(', ')}`);
        console.log(`${runtime}, ${visit}, ${failures.at(-1)}`);
        await trial.end();
        trial = await beginTrial(visit);
      };
      await tryFault();
      if (!trial.network) await trial.visit(visit);
      const faults = allFaults(trial).filter(({ name }) => name.includes(onlyFault));
      for (const fault of faults) await tryFault(fault);
      await trial.end();
      expect(failures).toEqual([]);
    },
    3_600_000,
  );
});
