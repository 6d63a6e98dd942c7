import { join } from 'node:path';
import type { Browser } from 'playwright';
import { type RunningGame, type RunningPage, startPage } from '#tools/dev';
import { withoutWebGL2 } from '#tools/withoutWebGL2';
import { Player } from './Player';
import { type PlayScriptOptions, playScript, runScript } from './playScript';
import { slowDown } from './slowPhone';

/** Long enough for a busy machine. */
const NAVIGATION_TIMEOUT_MS = 120_000;

/** Called with the name of each stage that the test has reached. */
export type StageCallback = (stage: string) => Promise<void>;

const at = process.argv.indexOf('--shots');
const shots = at < 0 ? undefined : process.argv[at + 1];

type PageScript<Game> = (
  player: Player,
  onStage: StageCallback,
  reload: () => Promise<unknown>,
  game: Game,
) => Promise<void>;

/**
 * Opens a page of a phone's size, and runs a script that plays in it. The test fails if the page logs an error.
 * `--shots FOLDER` saves a screenshot of each stage, and `--webgl1` disables WebGL 2.
 */
export function playPage(
  script: PageScript<RunningGame>,
  { isSlow = false, ...options }: PlayScriptOptions & { readonly isSlow?: boolean } = {},
): void {
  playScript((browser, game) => playInBrowser(browser, game, script, isSlow), options);
}

/** Like `playPage`, but on a game server that already runs at the address `server`. */
export function playPageOn(server: string, script: PageScript<RunningPage>, isSlow = false): void {
  const open = (data: string) => startPage(server, { port: 0, data, quiet: true, page: 'built' });
  runScript(open, (browser, game) => playInBrowser(browser, game, script, isSlow));
}

async function playInBrowser<Game extends RunningPage>(
  browser: Browser,
  game: Game,
  script: PageScript<Game>,
  isSlow: boolean,
): Promise<void> {
  const page = await browser.newPage({ viewport: { width: 375, height: 667 }, hasTouch: true, isMobile: true });
  if (isSlow) await page.addInitScript(slowDown);
  if (process.argv.includes('--webgl1')) await page.addInitScript(withoutWebGL2);
  const player = new Player(page);
  const errors = new Set<string>();
  page.on('pageerror', (error) => errors.add(error.message));
  page.on('console', (message) => {
    if (message.type() === 'error' && !player.isOffline) errors.add(message.text());
  });
  page.setDefaultNavigationTimeout(NAVIGATION_TIMEOUT_MS);
  await page.goto(game.address);
  const picture = (name: string) => shots && page.screenshot({ path: join(shots, `${name.replaceAll(' ', '-')}.png`) });
  const onStage = async (stage: string) => {
    console.log(`Reached: ${stage}`);
    await picture(stage);
  };
  try {
    await script(player, onStage, () => page.reload(), game);
  } catch (error) {
    await picture('stuck');
    if (errors.size) console.error(`Errors of the page before the test failed:\n${[...errors].join('\n')}`);
    throw error;
  }
  if (errors.size) throw new Error(`The page logged errors:\n${[...errors].join('\n')}`);
}
