import { execFileSync } from 'node:child_process';
import { fileURLToPath } from 'node:url';
import { afterEach, expect, test, vi } from 'vitest';
import { numbers } from '#board/testing/RulesPlay';
import { BoardBot } from './BoardBot';
import { openGame } from './openGame';

const PLAYERS = 10;
const LEVEL = 10;
/** Hours of the day at which a player sits down, and seconds that it lasts. */
const SESSIONS = [8, 12.5, 16, 19.5, 22.5];
const SITTING = 8 * 60;
const DAY = 24;
/** Days within which everybody is there. */
const LONGEST = 4;

interface Effort {
  readonly orders: number;
  readonly energy: number;
}

/** What the designers' simulation of the same tables needs, player by player. */
function planned(): Effort[] {
  const script = fileURLToPath(new URL('../../content/simulate.mjs', import.meta.url));
  const args = [script, '--json', '--players', String(PLAYERS), '--days', String(LONGEST)];
  const players: (Effort & { level: number })[][] = JSON.parse(execFileSync('node', args, { encoding: 'utf8' }));
  return players.map((levels) => {
    const below = levels.filter(({ level }) => level < LEVEL);
    expect(below).toHaveLength(LEVEL - 1);
    const sum = (key: keyof Effort) => below.reduce((all, each) => all + each[key], 0);
    return { orders: sum('orders'), energy: sum('energy') };
  });
}

async function played(seed: number): Promise<Effort> {
  const random = numbers(seed);
  vi.spyOn(Math, 'random').mockImplementation(random);
  const { stage, screen, orders, rooms } = await openGame();
  const bot = new BoardBot(screen, orders, rooms, random);
  for (let sitting = 0; sitting < LONGEST * SESSIONS.length; sitting++) {
    const end = bot.seconds + SITTING;
    await bot.leaveAndReturn(1);
    while (bot.seconds < end && (await bot.step())) {
      if (screen.save.level >= LEVEL) return { orders: bot.done.orders, energy: bot.energy };
    }
    expect(bot.faults).toEqual([]);
    const now = SESSIONS[sitting % SESSIONS.length] ?? 0;
    const next = SESSIONS[(sitting + 1) % SESSIONS.length] ?? 0;
    for (let minute = SITTING / 60; minute < ((next - now + DAY) % DAY) * 60; minute++) {
      stage.host.clock.forward(60_000);
      await stage.frames(1, 60);
    }
  }
  throw new Error(`Player ${seed} is only at level ${screen.save.level} after ${LONGEST} days.`);
}

afterEach(() => {
  vi.restoreAllMocks();
});

test('the game takes the orders and the energy to level 10 that its tables were made for', async () => {
  const plan = planned();
  const play: Effort[] = [];
  for (let seed = 1; seed <= PLAYERS; seed++) play.push(await played(seed));
  const mean = (list: readonly Effort[], key: keyof Effort) => list.reduce((sum, each) => sum + each[key], 0) / PLAYERS;
  for (const key of ['orders', 'energy'] as const) {
    const ratio = mean(play, key) / mean(plan, key);
    expect(ratio, `${key}: ${mean(play, key)} for ${mean(plan, key)}`).toBeGreaterThan(0.85);
    expect(ratio, `${key}: ${mean(play, key)} for ${mean(plan, key)}`).toBeLessThan(1.15);
  }
}, 900_000);
