/*
 * Compares how many orders and how much energy players need up to level 10, once in the simulation
 * and once in the played game. The simulation runs first, in one child process that blocks the
 * test. Then child processes play one seed each, and the means of both lists must differ by less
 * than 15 percent.
 */
import { execFile, execFileSync } from 'node:child_process';
import { availableParallelism } from 'node:os';
import { fileURLToPath } from 'node:url';
import { promisify } from 'node:util';
import { expect, test } from 'vitest';
import type { Effort } from './playToLevel';

const PLAYERS = 10;
const LEVEL = 10;
/** Days in which all players must reach the level. */
const MAX_DAYS = 4;
/** Leaves half of the processor for other tests. */
const MAX_PROCESSES = Math.max(1, Math.floor(availableParallelism() / 2));

const fileOf = (path: string) => fileURLToPath(new URL(path, import.meta.url));

/** Returns the orders and the energy that each player of content/simulate.ts needs to reach `LEVEL`. */
function simulatedEfforts(): Effort[] {
  const args = [
    '--import',
    'tsx',
    fileOf('../../content/simulate.ts'),
    '--json',
    '--players',
    String(PLAYERS),
    '--days',
    String(MAX_DAYS),
  ];
  // The outer list holds the players, the inner one their levels. Each row is the effort for that
  // level alone, which is why the rows are summed below.
  const players: (Effort & { level: number })[][] = JSON.parse(
    execFileSync('node', args, { cwd: fileOf('../../'), encoding: 'utf8' }),
  );
  return players.map((levels) => {
    const below = levels.filter(({ level }) => level < LEVEL);
    // To reach level 10 a player must complete levels 1 to 9, so nine rows are needed. With fewer
    // rows the sum would cover only part of the way.
    expect(below).toHaveLength(LEVEL - 1);
    const sum = (key: keyof Effort) => below.reduce((all, each) => all + each[key], 0);
    return { orders: sum('orders'), energy: sum('energy') };
  });
}

async function playInProcess(seed: number): Promise<Effort> {
  const args = ['--import', 'tsx', fileOf('playToLevelProcess.ts'), ...[seed, LEVEL, MAX_DAYS].map(String)];
  const { stdout } = await promisify(execFile)(process.execPath, args, { cwd: fileOf('../../') });
  // Only the last line of the output is parsed, so log lines printed before the result do no harm.
  return JSON.parse(stdout.trim().split('\n').at(-1) ?? '');
}

/** Plays once with each seed, in up to `MAX_PROCESSES` processes at the same time. */
async function playInParallel(): Promise<Effort[]> {
  const seeds = Array.from({ length: PLAYERS }, (_, i) => i + 1);
  const done: Effort[] = [];
  const playNext = async () => {
    // All loops take seeds from the same list. `shift` runs without a pause between reading and
    // removing, so no seed is played twice. Results arrive in the order in which processes finish,
    // which doesn't matter for a mean.
    for (let seed = seeds.shift(); seed !== undefined; seed = seeds.shift()) done.push(await playInProcess(seed));
  };
  await Promise.all(Array.from({ length: MAX_PROCESSES }, playNext));
  return done;
}

test("needs about as many orders and as much energy up to level 10 as in the designers' simulation", async () => {
  const simulated = simulatedEfforts();
  const played = await playInParallel();
  expect(played).toHaveLength(PLAYERS);
  // Divides by `PLAYERS` and not by the length of the list, so the length of `played` must be
  // checked first.
  const mean = (list: readonly Effort[], key: keyof Effort) => list.reduce((sum, each) => sum + each[key], 0) / PLAYERS;
  for (const key of ['orders', 'energy'] as const) {
    const ratio = mean(played, key) / mean(simulated, key);
    // For example, a mean of 180 played against 200 simulated gives 0.9 and passes, while 240
    // gives 1.2 and fails below.
    expect(ratio, `${key}: ${mean(played, key)} for ${mean(simulated, key)}`).toBeGreaterThan(0.85);
    expect(ratio, `${key}: ${mean(played, key)} for ${mean(simulated, key)}`).toBeLessThan(1.15);
  }
}, 900_000);
