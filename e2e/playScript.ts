import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { type Browser, chromium } from 'playwright';
import { type GameOptions, type RunningGame, startGame } from '#tools/dev';
import { calendarDay } from '#tools/fullGame/calendarDay';
import { createPlayerSave, type PlayerOptions } from '#tools/players/playerOptions';
import { launchOptions } from '../tools/chromium.mjs';

export interface PlayScriptOptions extends Pick<GameOptions, 'story' | 'trustChannels' | 'page'> {
  /**
   * Day of the event calendar on which the test starts. So the events don't depend on the real date. 6.25 is day 6, six
   * hours after noon.
   */
  readonly day?: number;
  /** Progress of the player. Without it, a new player plays. */
  readonly player?: PlayerOptions;
  /** Limit for the whole test, in case one of its steps never ends. */
  readonly timeoutMinutes?: number;
}

const DAY_WITH_MANY_EVENTS = 28;

/**
 * Runs a script with a new game server and a new browser. Then ends the process: with exit code 1 if the script has
 * failed or timed out, otherwise with 0.
 */
export function playScript(
  script: (browser: Browser, game: RunningGame) => Promise<void>,
  { day = DAY_WITH_MANY_EVENTS, player = {}, timeoutMinutes, ...options }: PlayScriptOptions = {},
): void {
  const open = async (data: string) => {
    const start = calendarDay(day);
    const played = await createPlayerSave(player, start);
    return startGame({ port: 0, data, quiet: true, page: 'built', start, played, ...options });
  };
  runScript(open, script, timeoutMinutes);
}

/** Like `playScript`, but with the game that `open` returns. `open` gets a new folder, which is deleted at the end. */
export function runScript<Game>(
  open: (data: string) => Promise<Game>,
  script: (browser: Browser, game: Game) => Promise<void>,
  timeoutMinutes = 30,
): void {
  const run = async () => {
    const data = mkdtempSync(join(tmpdir(), 'kiosk-play-'));
    const game = await open(data);
    const browser = await chromium.launch(launchOptions());
    try {
      await script(browser, game);
    } finally {
      await browser.close();
      rmSync(data, { recursive: true, force: true });
    }
  };
  const timeout = new Promise<never>((_done, fail) => {
    setTimeout(
      () => fail(new Error(`The test did not end within ${timeoutMinutes} minutes.`)),
      timeoutMinutes * 60_000,
    );
  });
  // Ending the process also stops the servers.
  Promise.race([run(), timeout]).then(
    () => process.exit(0),
    (error: unknown) => {
      console.error(error);
      process.exit(1);
    },
  );
}
