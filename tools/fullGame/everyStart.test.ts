/*
 * Starts the game once for each fault that a start can meet, and collects the problems instead of
 * stopping at the first. Starts share one trial as long as they succeed; after a failure a new
 * trial replaces it, so damage does not spread to the next fault.
 */
import { describe, expect, test } from 'vitest';
import type { RuntimeName } from './runtimes';
import { allFaults, beginTrial, type StartFault, visitsOn } from './StartTrial';

const { START_RUNTIME, START_VISIT, START_FAULT = '' } = process.env;
const runtime = START_RUNTIME as RuntimeName;

// `npm run test:starts` sets the runtime.
describe.runIf(START_RUNTIME)(`${START_RUNTIME}`, () => {
  test.each(visitsOn(runtime).filter((visit) => !START_VISIT || visit === START_VISIT))(
    '%s: opens the right account after each possible fault',
    async (visit) => {
      const failures: string[] = [];
      let trial = await beginTrial(runtime, visit);
      const start = async (fault?: StartFault) => {
        // A visit that throws counts as a problem too, so the remaining faults are still tried.
        const problems = await trial.visit(visit, ...(fault ? [fault] : [])).catch((error: unknown) => [String(error)]);
        // A new account must also be there at the next start.
        if (visit === 'new' && !problems.length) problems.push(...(await trial.visit('later')));
        if (!problems.length) return;
        failures.push(`${fault?.name ?? 'no fault'} -> ${problems.join(', ')}`);
        console.log(`${runtime}, ${visit}, ${failures.at(-1)}`);
        await trial.end();
        trial = await beginTrial(runtime, visit);
      };
      expect(await trial.visit(visit)).toEqual([]);
      const faults = allFaults(trial).filter(({ name }) => name.includes(START_FAULT));
      // The undefined entry repeats the visit without a fault, on a trial that has already been
      // used.
      for (const fault of [undefined, ...faults]) await start(fault);
      await trial.end();
      expect(failures).toEqual([]);
    },
    3_600_000,
  );
});
