import { isMasked } from '#activity/popups/where';
import { TickManager } from '#framework/TickManager';
import type { BoardBot } from './BoardBot';
import type { SoakGame } from './openGame';

/** Hours of the day at which somebody sits down, by how often he does. */
export const VISIT_HOURS = { one: [12.5], five: [8, 12.5, 16, 19.5, 22.5] } as const;
export type VisitsPerDay = keyof typeof VISIT_HOURS;

/** Seconds that a visit lasts. */
const VISIT_SECONDS = 8 * 60;
const DAY = 86_400;
/** Days begin at midnight in UTC+8. */
const MIDNIGHT_OFFSET = 16 * 3600;

/** The first midnight from a moment on, in seconds. */
export const nextDay = (moment: number): number => Math.ceil((moment - MIDNIGHT_OFFSET) / DAY) * DAY + MIDNIGHT_OFFSET;

/**
 * One day of somebody's life: he comes, plays until his time is over or nothing is left to do, and sleeps until the next
 * visit. `leaves` is asked after each thing that he does, `visited` at the end of each visit.
 */
export async function playDay(
  game: SoakGame,
  bot: BoardBot,
  midnight: number,
  habit: VisitsPerDay,
  { shouldStop = () => false, onVisitEnd }: { shouldStop?(): boolean; onVisitEnd?(): Promise<void> } = {},
): Promise<void> {
  for (const hour of VISIT_HOURS[habit]) {
    await sleepUntil(game, midnight + hour * 3600);
    // A new login: the game was closed.
    TickManager.instance?.onGameStart();
    const end = bot.seconds + VISIT_SECONDS;
    await bot.leaveAndReturn(1);
    while (bot.seconds < end && (await bot.step())) {
      if (shouldStop()) return;
      // Nobody plays on below a window.
      while (isMasked() && bot.seconds < end) await bot.wait(1);
    }
    await onVisitEnd?.();
  }
}

/** The phone lies on the table; the game's first frame after that is a long one. */
async function sleepUntil({ stage }: SoakGame, time: number): Promise<void> {
  const { clock } = stage.host;
  const seconds = time - clock.now() / 1000;
  if (seconds <= 0) return;
  clock.sleep(seconds * 1000);
  await stage.frames(1, seconds);
}
