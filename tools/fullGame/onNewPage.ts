import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { vi } from 'vitest';
import { seededRandom } from '#board/testing/RulesPlay';
import type { GameServerOptions } from '#server/GameServer';
import { calendarDay } from './calendarDay';
import { GameEnvironment } from './GameEnvironment';
import type { HeadlessGame } from './HeadlessGame';

/**
 * Runs `play` with a new server and newly loaded modules, as on a new browser page. `play` must import the game's
 * modules itself, because earlier imports belong to another page.
 */
export async function onNewPage<T>(
  who: Pick<GameServerOptions, 'played' | 'watchedStory'>,
  day: number,
  play: (game: HeadlessGame) => Promise<T>,
): Promise<T> {
  vi.resetModules();
  const { HeadlessGame } = await import('./HeadlessGame');
  const folder = mkdtempSync(join(tmpdir(), 'new-page-'));
  const environment = new GameEnvironment(folder, { ...who, playMoney: true, start: calendarDay(day) });
  await environment.server.start();
  const game = new HeadlessGame(environment);
  const { random } = Math;
  Math.random = seededRandom(1);
  try {
    return await play(game);
  } finally {
    Math.random = random;
    await game.close();
    await environment.server.stop();
    rmSync(folder, { recursive: true });
  }
}
