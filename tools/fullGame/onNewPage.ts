import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { vi } from 'vitest';
import { seededRandom } from '#board/testing/RulesPlay';
import type { GameServerOptions } from '#server/GameServer';
import { calendarDay } from './calendarDay';
import { GameEnvironment } from './GameEnvironment';
import type { HeadlessGame } from './HeadlessGame';

/** Plays on a server of its own and on a page that loads its own modules, as a browser does. `play` imports them anew, too. */
export async function onNewPage<T>(
  who: Pick<GameServerOptions, 'played' | 'watchedStory'>,
  day: number,
  play: (session: HeadlessGame) => Promise<T>,
): Promise<T> {
  vi.resetModules();
  const { HeadlessGame } = await import('./HeadlessGame');
  const folder = mkdtempSync(join(tmpdir(), 'new-page-'));
  const environment = new GameEnvironment(folder, { ...who, playMoney: true, start: calendarDay(day) });
  await environment.server.start();
  const session = new HeadlessGame(environment);
  const { random } = Math;
  Math.random = seededRandom(1);
  try {
    return await play(session);
  } finally {
    Math.random = random;
    await session.close();
    await environment.server.stop();
    rmSync(folder, { recursive: true });
  }
}
