import { describe, expect, test } from 'vitest';
import { createPlayerSave } from '../players/playerOptions';
import type { RuntimeName } from './runtimes';
import { allFaults, type StartFault, StartTrial, type Visit, visitsOn } from './StartTrial';

const { START_RUNTIME, START_VISIT, START_FAULT = '' } = process.env;
const runtime = START_RUNTIME as RuntimeName;

/** Begins a trial. Its player has opened the game before, unless `visit` is "new". */
async function beginTrial(visit: Visit): Promise<StartTrial> {
  const trial = await StartTrial.begin(runtime, { played: await createPlayerSave({ level: '2', guides: 'done' }) });
  const { versionConfig } = trial.environment.server.world;
  // Guests can only log in while Apple reviews the app.
  versionConfig.enableIosReview = visit === 'guest';
  if (visit !== 'new') await trial.visit('new');
  versionConfig.enableIosReview = false;
  return trial;
}

// `npm run test:starts` sets the runtime.
describe.runIf(START_RUNTIME)(`${START_RUNTIME}`, () => {
  test.each(visitsOn(runtime).filter((visit) => !START_VISIT || visit === START_VISIT))(
    '%s: opens the right account after each possible fault',
    async (visit) => {
      const failures: string[] = [];
      let trial = await beginTrial(visit);
      const start = async (fault?: StartFault) => {
        const problems = await trial.visit(visit, ...(fault ? [fault] : [])).catch((error: unknown) => [String(error)]);
        // A new account must also be there at the next start.
        if (visit === 'new' && !problems.length) problems.push(...(await trial.visit('later')));
        if (!problems.length) return;
        failures.push(`${fault?.name ?? 'no fault'} -> ${problems.join(', ')}`);
        console.log(`${runtime}, ${visit}, ${failures.at(-1)}`);
        await trial.end();
        trial = await beginTrial(visit);
      };
      await trial.visit(visit);
      const faults = allFaults(trial).filter(({ name }) => name.includes(START_FAULT));
      for (const fault of [undefined, ...faults]) await start(fault);
      await trial.end();
      expect(failures).toEqual([]);
    },
    3_600_000,
  );
});
