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
/** How often the player opens the game. The page is closed in between. */
const VISITS = LONG ? 4 : 2;
const SAMPLES_PER_VISIT = 12;
const RIDDLE_STARS = 40;
/** How often a warning may appear in one visit. */
const MAX_REPEATED_WARNINGS = 20;
/**
 * Factor by which the numbers of nodes and listeners may grow. Each window that opens for the first time may add some.
 */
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
/** Returns the number of objects of a class in the whole memory. 0 if this version of Node can't count them. */
const countAll = (kind: abstract new (...args: never) => unknown): number => Number(v8.queryObjects?.(kind) ?? 0);

/** Starts the game with newly loaded modules, as on a new browser page. */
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
  const game = new HeadlessGame(environment);
  await game.open();
  /** Counts all nodes in memory and measures the heap. This is slow, so only long runs do it. */
  const searchMemory = (): Sample => {
    collectGarbage();
    return { allNodes: countAll(Node), heapKB: Math.round(process.memoryUsage().heapUsed / 1024) };
  };
  const measure = (): Sample => ({
    ...countGameObjects(game.save),
    voices: game.sound.voices.size,
    account: accountSize(),
    ...(LONG && searchMemory()),
  });
  return {
    readParts,
    game,
    bot: new PlayingBot(game),
    displayCheck: new DisplayCheck(),
    repeatedLines: new RepeatedLines(),
    findGrowth,
    measure,
  };
}

/** Returns the size of the account files. The ledger is left out, because it grows with every gain. */
function accountSize(): number {
  const accounts = join(folder, 'accounts');
  const files = readdirSync(accounts).filter((file) => file.endsWith('.json'));
  return files.reduce((sum, file) => sum + statSync(join(accounts, file)).size, 0);
}

test('stores all progress on the server during hours of play, and nothing grows without end', {
  timeout: 1_800_000,
}, async () => {
  // Replaced without `vi.spyOn`, which would store every call in memory.
  Math.random = seededRandom(SEED);
  const faults: string[] = [];
  let lastProgress: Progress | undefined;
  for (let visit = 1; visit <= VISITS; visit++) {
    const { readParts, game, bot, displayCheck, repeatedLines, findGrowth, measure } = await openPage();
    if (lastProgress) {
      const { stars, ...otherProgress } = lastProgress;
      // `toMatchObject` allows additional items on the board, because a bubble may have burst in the meantime.
      expect(game.progress, 'after a restart').toMatchObject(otherProgress);
      // The start of the game may add stars for the puzzles of a room.
      expect([stars, stars + RIDDLE_STARS]).toContain(game.progress.stars);
    }
    const length = (HOURS / VISITS) * 3600;
    const samples: Sample[] = [];
    for (let sample = 1; sample <= SAMPLES_PER_VISIT; sample++) {
      while (game.playedSeconds < (length * sample) / SAMPLES_PER_VISIT) {
        await bot.act();
        displayCheck.watch(game.playedSeconds);
      }
      samples.push(measure());
    }
    const { warn = [], error = [] } = game.logged;
    for (const line of warn) repeatedLines.add(line);
    if (LONG) {
      console.table(samples);
      console.log(`Visit ${visit}: level ${game.save.level}`, bot.done, repeatedLines.listMoreThan(2));
    }
    faults.push(
      ...displayCheck.faults,
      ...error,
      ...repeatedLines.listMoreThan(MAX_REPEATED_WARNINGS),
      ...findGrowth(samples, ALLOWED_GROWTH),
    );

    const { uid } = game;
    const parts = await game.upload();
    lastProgress = game.progress;
    await game.close();
    const stored = environment.server.accounts.find(uid)?.save.parts ?? new Map();
    expect(readParts(stored), 'on the server').toEqual(parts);
  }
  expect(faults).toEqual([]);
});
