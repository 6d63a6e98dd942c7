import type { Browser } from 'playwright';
import type { RunningGame } from '#tools/dev';
import { ConnectionProxy } from './ConnectionProxy';
import { failWithPicture } from './failWithPicture';
import { isInGame } from './interruptedLogins';
import { PHONE, runInParallel } from './interruptedPlays';
import { RetryingPlayer } from './RetryingPlayer';

/** Stages of the game's start. Each value is a text that the request of this stage contains. */
const STAGE_REQUESTS = {
  'the first script': 'GET /assets/index-',
  'the next scripts': 'GET /assets/launch-',
  'the lists of bundles': 'bundle_infos_',
  'the tables': 'game_config.bin',
  'the texts': 'GET /assets/i18n_',
  'the loading screen': 'GET /assets/gameassets_loading_',
  'the login': 'POST /matchmake',
  'the socket': 'sessionId=',
  'the first files of the room': 'GET /resources/web/remote/remote_rooms_',
} as const;

type Stage = keyof typeof STAGE_REQUESTS;
const ALL_STAGES = Object.keys(STAGE_REQUESTS) as Stage[];

/** Time in which the game must open. It includes the 40 seconds after which the page offers to reload. */
const START_TIMEOUT_SECONDS = 120;

/**
 * Starts the game once for each stage. At this stage, all connections stop transferring data, and the game must open
 * over new connections.
 */
export const startWithDeadConnections = (
  browser: Browser,
  { address }: RunningGame,
  stages: readonly Stage[] = ALL_STAGES,
): Promise<void> =>
  runInParallel(stages, async (stage) => {
    const proxy = await ConnectionProxy.to(address);
    proxy.dropConnectionsAt(STAGE_REQUESTS[stage]);
    await waitForStart(browser, proxy, `all connections died at the stage "${stage}"`);
  });

/**
 * Starts the game once for each stage, and simulates the release of a new version at this stage. The game must open
 * after at most one press of a retry button.
 */
export const startDuringRelease = (
  browser: Browser,
  { address }: RunningGame,
  stages: readonly Stage[] = ALL_STAGES,
): Promise<void> =>
  runInParallel(stages, async (stage) => {
    const proxy = await ConnectionProxy.to(address);
    proxy.releaseVersionAt(STAGE_REQUESTS[stage]);
    await waitForStart(browser, proxy, `a new version was released at the stage "${stage}"`, 1);
  });

async function waitForStart(browser: Browser, proxy: ConnectionProxy, when: string, presses?: number): Promise<void> {
  const phone = await browser.newContext(PHONE);
  const page = await phone.newPage();
  const player = new RetryingPlayer(page, presses);
  const start = Date.now();
  try {
    await page.goto(proxy.address, { waitUntil: 'commit' });
    await player.until(
      'the game is open',
      async () => proxy.hasHappened && (await isInGame(player)),
      START_TIMEOUT_SECONDS,
    );
  } catch (error) {
    await failWithPicture(page, when, error);
  } finally {
    proxy.close();
    await phone.close();
  }
  const seconds = Math.round((Date.now() - start) / 1000);
  console.log(`Passed: ${when}. The game opened after ${seconds} s.`);
}
