import { mkdtempSync, readdirSync, rmSync, statSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import v8 from 'node:v8';
import { runInNewContext } from 'node:vm';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { seededRandom } from '#board/testing/RulesPlay';
import type { Sample } from '../soak/growthChecks';
import { Household } from './GameEnvironment';
import type { Belongings } from './HeadlessGame';

const LONG = process.env.SOAK_HOURS !== undefined;
const HOURS = Number(process.env.SOAK_HOURS ?? 0.2);
const SEED = Number(process.env.SOAK_SEED ?? 1);
/** The player closes the page and comes back so often. */
const SESSIONS = LONG ? 4 : 2;
const SAMPLES = 12;
const RIDDLES = 40;
/** The same warning may come so often in a session: with every pause, but not with every merge. */
const WARNINGS = 20;
/** A save grows with what the player does; windows are kept for the next time, and short visits open most of them. */
const KEPT = HOURS < 1 ? 1.4 : 1.1;
const SLACK: Sample = { save: 1.25, account: 1.25, nodes: KEPT, listeners: KEPT, allNodes: KEPT };

let folder: string;
let household: Household;

beforeAll(async () => {
  folder = mkdtempSync(join(tmpdir(), 'evening-'));
  household = new Household(folder);
  await household.server.start();
});

const { random } = Math;
afterAll(async () => {
  Math.random = random;
  await household.server.stop();
  rmSync(folder, { recursive: true });
});

v8.setFlagsFromString('--expose-gc');
const collectGarbage = runInNewContext('gc') as () => void;
/** How many of a kind there are, wherever they hang; older machines cannot tell. */
const countAll = (kind: abstract new (...args: never) => unknown): number => Number(v8.queryObjects?.(kind) ?? 0);

/** Each page loads its own modules, as a browser does. */
async function openPage() {
  vi.resetModules();
  const [{ readParts, Session }, { Evening }, { Shown }, { Complaints, climbing, countWorld }, { Node }] =
    await Promise.all([
      import('./HeadlessGame'),
      import('./PlayingBot'),
      import('./DisplayCheck'),
      import('../soak/growthChecks'),
      import('#engine/Node'),
    ]);
  const session = new Session(household);
  await session.open();
  /** Looking through the whole memory takes a second: only long plays do. */
  const searchMemory = (): Sample => {
    collectGarbage();
    return { allNodes: countAll(Node), heapKB: Math.round(process.memoryUsage().heapUsed / 1024) };
  };
  const measure = (): Sample => ({
    ...countWorld(session.save),
    voices: session.sound.voices.size,
    account: accountSize(),
    ...(LONG && searchMemory()),
  });
  return {
    readParts,
    session,
    evening: new Evening(session),
    shown: new Shown(),
    complaints: new Complaints(),
    climbing,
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
  let left: Belongings | undefined;
  for (let visit = 1; visit <= SESSIONS; visit++) {
    const { readParts, session, evening, shown, complaints, climbing, measure } = await openPage();
    if (left) {
      const { stars, ...things } = left;
      // A bubble may have burst meanwhile, and left something.
      expect(session.belongings, 'after coming back').toMatchObject(things);
      // A fresh room begins with riddles, and with the stars that they cost.
      expect([stars, stars + RIDDLES]).toContain(session.belongings.stars);
    }
    const length = (HOURS / SESSIONS) * 3600;
    const samples: Sample[] = [];
    for (let sample = 1; sample <= SAMPLES; sample++) {
      while (session.played < (length * sample) / SAMPLES) {
        await evening.act();
        shown.watch(session.played);
      }
      samples.push(measure());
    }
    const { warn = [], error = [] } = session.logged;
    for (const line of warn) complaints.hear(line);
    if (LONG) {
      console.table(samples);
      console.log(`Session ${visit}: level ${session.save.level}`, evening.done, complaints.moreThan(2));
    }
    faults.push(...shown.faults, ...error, ...complaints.moreThan(WARNINGS), ...climbing(samples, SLACK));

    const { uid } = session;
    const parts = await session.upload();
    left = session.belongings;
    await session.close();
    const stored = household.server.accounts.find(uid)?.save.parts ?? new Map();
    expect(readParts(stored), 'on the server').toEqual(parts);
  }
  expect(faults).toEqual([]);
});
