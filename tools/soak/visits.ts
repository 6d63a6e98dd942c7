import { isMasked } from '#activity/playerLocation';
import { dayNumber, startOfDay } from '#framework/time/GameDate';
import { TickManager } from '#framework/time/TickManager';
import type { BoardBot } from './BoardBot';
import type { SoakGame } from './openGame';

/** Hours of the day at which the player opens the game, by the number of visits a day. */
export const VISIT_HOURS = { one: [12.5], five: [8, 12.5, 16, 19.5, 22.5] } as const;
export type VisitsPerDay = keyof typeof VISIT_HOURS;

const VISIT_SECONDS = 8 * 60;

/** Returns the first midnight from `moment` on, as a Unix time in seconds. */
export const nextDay = (moment: number): number => startOfDay(dayNumber(moment - 1) + 1);

/**
 * Plays all visits of a day, or stops when `shouldStop` returns true. A visit ends after 8 minutes, or if there is
 * nothing left to do.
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
    // Updates the time of the last login, because each visit starts with a login.
    TickManager.instance?.onGameStart();
    const end = bot.seconds + VISIT_SECONDS;
    await bot.leaveAndReturn(1);
    while (bot.seconds < end && (await bot.step())) {
      if (shouldStop()) return;
      // The player can't use the board while a window covers it.
      while (isMasked() && bot.seconds < end) await bot.wait(1);
    }
    await onVisitEnd?.();
  }
}

/** Moves the clock as if the phone had slept. The first frame after that is very long. */
async function sleepUntil({ stage }: SoakGame, time: number): Promise<void> {
  const { clock } = stage.host;
  const seconds = time - clock.now() / 1000;
  if (seconds <= 0) return;
  clock.sleep(seconds * 1000);
  await stage.frames(1, seconds);
}
