import type { Browser } from 'playwright';
import type { Play } from '#tools/dev';
import { Tunnel } from './ConnectionProxy';
import { explain } from './failWithPicture';
import { isIn } from './interruptedLogins';
import { PHONE, sideBySide } from './interruptedPlays';
import { StubbornPlayer } from './RetryingPlayer';

/** What the page asks for as it gets there. */
const STAGES = {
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

type Stage = keyof typeof STAGES;
const ALL = Object.keys(STAGES) as Stage[];

/** Seconds, of which a script that does not come takes forty. */
const PATIENCE = 120;

/** Newcomers whose connections die without a word at one moment of their start each. New ones carry, and they get in. */
export const startForgotten = (browser: Browser, { address }: Play, stages: readonly Stage[] = ALL): Promise<void> =>
  sideBySide(stages, async (stage) => {
    const tunnel = await Tunnel.to(address);
    tunnel.forgetAt(STAGES[stage]);
    await startAnyway(browser, tunnel, `all connections had died at ${stage}`);
  });

/** A new version comes out at one moment of their start each: one press brings it. */
export const startReleased = (browser: Browser, { address }: Play, stages: readonly Stage[] = ALL): Promise<void> =>
  sideBySide(stages, async (stage) => {
    const tunnel = await Tunnel.to(address);
    tunnel.releaseAt(STAGES[stage]);
    await startAnyway(browser, tunnel, `a new version had come out at ${stage}`, 1);
  });

async function startAnyway(browser: Browser, tunnel: Tunnel, when: string, presses?: number): Promise<void> {
  const phone = await browser.newContext(PHONE);
  const page = await phone.newPage();
  const player = new StubbornPlayer(page, presses);
  const start = Date.now();
  try {
    await page.goto(tunnel.address, { waitUntil: 'commit' });
    await player.until('he is in', async () => tunnel.hasHappened && (await isIn(player)), PATIENCE);
  } catch (error) {
    await explain(page, when, error);
  } finally {
    tunnel.close();
    await phone.close();
  }
  const seconds = Math.round((Date.now() - start) / 1000);
  console.log(`Came in after ${seconds} s when ${when}.`);
}
