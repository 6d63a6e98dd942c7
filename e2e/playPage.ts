import { join } from 'node:path';
import type { RunningGame } from '#tools/dev';
import { withoutWebGL2 } from '#tools/withoutWebGL2';
import { Player } from './Player';
import { type PlayScriptOptions, playScript } from './playScript';
import { slowDown } from './slowPhone';

/** Long enough for a busy machine. */
const NAVIGATION_TIMEOUT_MS = 120_000;

/** Called with the name of each stage that the test has reached. */
export type StageCallback = (stage: string) => Promise<void>;

const at = process.argv.indexOf('--shots');
const shots = at < 0 ? undefined : process.argv[at + 1];

/**
 * Opens a page of a phone's size, and runs a script that plays in it. The test fails if the page logs an error.
 * `--shots FOLDER` saves a screenshot of each stage, and `--webgl1` disables WebGL 2.
 */
export function playPage(
  script: (player: Player, onStage: StageCallback, reload: () => Promise<unknown>, game: RunningGame) => Promise<void>,
  { isSlow = false, ...options }: PlayScriptOptions & { readonly isSlow?: boolean } = {},
): void {
  playScript(async (browser, game) => {
    const page = await browser.newPage({ viewport: { width: 375, height: 667 }, hasTouch: true, isMobile: true });
    if (isSlow) await page.addInitScript(slowDown);
    if (process.argv.includes('--webgl1')) await page.addInitScript(withoutWebGL2);
    const errors: string[] = [];
    page.on('pageerror', (error) => errors.push(error.message));
    page.on('console', (message) => {
      if (message.type() === 'error') errors.push(message.text());
    });
    page.setDefaultNavigationTimeout(NAVIGATION_TIMEOUT_MS);
    await page.goto(game.address);
    const picture = (name: string) =>
      shots && page.screenshot({ path: join(shots, `${name.replaceAll(' ', '-')}.png`) });
    const onStage = async (stage: string) => {
      console.log(`Reached: ${stage}`);
      await picture(stage);
    };
    try {
      await script(new Player(page), onStage, () => page.reload(), game);
    } catch (error) {
      await picture('stuck');
      throw error;
    }
    if (errors.length) throw new Error(`The page logged errors:\n${errors.join('\n')}`);
  }, options);
}
