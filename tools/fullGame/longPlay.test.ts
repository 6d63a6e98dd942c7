import { mkdtempSync, readdirSync, rmSync, statSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import v8 from 'node:v8';
import { runInNewContext } from 'node:vm';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { seededRandom } from '#board/testing/RulesPlay';
import type { Sample } from '../soak/growthChecks';
import { GameEnvironment } from './GameEnvironment';
import type { Progress } from './HeadlessGame';

const LONG = process.env.SOAK_HOURS !== undefined;
const HOURS = Number(process.env.SOAK_HOURS ?? 0.2);
const SEED = Number(process.env.SOAK_SEED ?? 1);
/** The player closes the page and comes back so often. */
const VISITS = LONG ? 4 : 2;
const SAMPLES_PER_VISIT = 12;
const RIDDLE_STARS = 40;
/** The same warning may come so often in a session: with every pause, but not with every merge. */
const MAX_REPEATED_WARNINGS = 20;
/** A save grows with what the player does; windows are kept for the next time, and short visits open most of them. */
const WINDOW_GROWTH = HOURS < 1 ? 1.4 : 1.1;
const ALLOWED_GROWTH: Sample = {
  save: 1.25,
  account: 1.25,
  nodes: WINDOW_GROWTH,
  listeners: WINDOW_GROWTH,
  allNodes: WINDOW_GROWTH,
};

let folder: string;
let environment: GameEnvironment;

beforeAll(async () => {
  folder = mkdtempSync(join(tmpdir(), 'evening-'));
  environment = new GameEnvironment(folder);
  await environment.server.start();
});

const { random } = Math;
afterAll(async () => {
  Math.random = random;
  await environment.server.stop();
  rmSync(folder, { recursive: true });
});

v8.setFlagsFromString('--expose-gc');
const collectGarbage = runInNewContext('gc') as () => void;
/** How many of a kind there are, wherever they hang; older machines cannot tell. */
const countAll = (kind: abstract new (...args: never) => unknown): number => Number(v8.queryObjects?.(kind) ?? 0);

/** Each page loads its own modules, as a browser does. */
async function openPage() {
  vi.resetModules();
  const [
    { readParts, HeadlessGame },
    { PlayingBot },
    { DisplayCheck },
    { RepeatedLines, findGrowth, countGameObjects },
    { Node },
  ] = await Promise.all([
    import('./HeadlessGame'),
    import('./PlayingBot'),
    import('./DisplayCheck'),
    import('../soak/growthChecks'),
    import('#engine/Node'),
  ]);
  const session = new HeadlessGame(environment);
  await session.open();
  /** Looking through the whole memory takes a second: only long plays do. */
  const searchMemory = (): Sample => {
    collectGarbage();
    return { allNodes: countAll(Node), heapKB: Math.round(process.memoryUsage().heapUsed / 1024) };
  };
  const measure = (): Sample => ({
    ...countGameObjects(session.save),
    voices: session.sound.voices.size,
    account: accountSize(),
    ...(LONG && searchMemory()),
  });
  return {
    readParts,
    session,
    bot: new PlayingBot(session),
    displayCheck: new DisplayCheck(),
    repeatedLines: new RepeatedLines(),
    findGrowth,
    measure,
  };
}

/** The account without the ledger, which lists every gain for good. */
function accountSize(): number {
  const accounts = join(folder, 'accounts');
  const files = readdirSync(accounts).filter((file) => file.endsWith('.json'));
  return files.reduce((sum, file) => sum + statSync(join(accounts, file)).size, 0);
}

test('hours of the whole game on the real server: all stays level, and the server knows what the player has', {
  timeout: 1_800_000,
}, async () => {
  // A spy would remember every call.
  Math.random = seededRandom(SEED);
  const faults: string[] = [];
  let lastProgress: Progress | undefined;
  for (let visit = 1; visit <= VISITS; visit++) {
    const { readParts, session, bot, displayCheck, repeatedLines, findGrowth, measure } = await openPage();
    if (lastProgress) {
      const { stars, ...things } = lastProgress;
      // A bubble may have burst meanwhile, and left something.
      expect(session.progress, 'after coming back').toMatchObject(things);
      // A fresh room begins with riddles, and with the stars that they cost.
      expect([stars, stars + RIDDLE_STARS]).toContain(session.progress.stars);
    }
    const length = (HOURS / VISITS) * 3600;
    const samples: Sample[] = [];
    for (let sample = 1; sample <= SAMPLES_PER_VISIT; sample++) {
      while (session.playedSeconds < (length * sample) / SAMPLES_PER_VISIT) {
        await bot.act();
        displayCheck.watch(session.playedSeconds);
      }
      samples.push(measure());
    }
    const { warn = [], error = [] } = session.logged;
    for (const line of warn) repeatedLines.add(line);
    if (LONG) {
      console.table(samples);
      console.log(`Session ${visit}: level ${session.save.level}`, bot.done, repeatedLines.listMoreThan(2));
    }
    faults.push(
      ...displayCheck.faults,
      ...error,
      ...repeatedLines.listMoreThan(MAX_REPEATED_WARNINGS),
      ...findGrowth(samples, ALLOWED_GROWTH),
    );

    const { uid } = session;
    const parts = await session.upload();
    lastProgress = session.progress;
    await session.close();
    const stored = environment.server.accounts.find(uid)?.save.parts ?? new Map();
    expect(readParts(stored), 'on the server').toEqual(parts);
  }
  expect(faults).toEqual([]);
});
