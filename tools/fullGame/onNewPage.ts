import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { vi } from 'vitest';
import { seededRandom } from '#board/testing/RulesPlay';
import type { GameServerOptions } from '#server/GameServer';
import { calendarDay } from './calendarDay';
import { Household } from './GameEnvironment';
import type { Session } from './HeadlessGame';

/** Plays on a server of its own and on a page that loads its own modules, as a browser does. `play` imports them anew, too. */
export async function onNewPage<T>(
  who: Pick<GameServerOptions, 'played' | 'watchedStory'>,
  day: number,
  play: (session: Session) => Promise<T>,
): Promise<T> {
  vi.resetModules();
  const { Session } = await import('./HeadlessGame');
  const folder = mkdtempSync(join(tmpdir(), 'new-page-'));
  const household = new Household(folder, { ...who, playMoney: true, start: calendarDay(day) });
  await household.server.start();
  const session = new Session(household);
  const { random } = Math;
  Math.random = seededRandom(1);
  try {
    return await play(session);
  } finally {
    Math.random = random;
    await session.close();
    await household.server.stop();
    rmSync(folder, { recursive: true });
  }
}
