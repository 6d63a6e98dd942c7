import { join } from 'node:path';
import type { RunningGame } from '#tools/dev';
import { type KillableBrowser, openKillableBrowser } from './KillableBrowser';
import { Player } from './Player';

const LOSSES = 3;
/** Without these switches, Chromium gives the page no WebGL after a few losses. */
const KEEP_WEBGL = ['--disable-domain-blocking-for-3d-apis', '--disable-gpu-process-crash-limit'];
/** Nodes with texts that don't move in the first step of the tutorial. */
const TEXTS = ['npc/go_on', 'item_board'];

/**
 * Kills the browser's process for graphics several times, as phones do while a page is in the background. All texts must
 * be visible again each time.
 */
export async function loseGraphics({ data, address }: RunningGame): Promise<void> {
  const browser = await openKillableBrowser(join(data, 'lost graphics'), ...KEEP_WEBGL);
  try {
    await keepTexts(browser, address);
  } finally {
    await browser.context.close();
  }
  console.log(`Passed: all texts are visible again after the graphics were lost ${LOSSES} times.`);
}

async function keepTexts(browser: KillableBrowser, address: string): Promise<void> {
  const page = await browser.context.newPage();
  await page.goto(address);
  const player = new Player(page);
  const findTexts = () => Promise.all(TEXTS.map((name) => player.waitFor(name)));
  await findTexts();
  await player.idle();
  const areas = await findTexts();
  /** Returns pictures of all texts, or undefined while the browser has no process for graphics. */
  const photograph = async () => {
    const pictures: string[] = [];
    for (const clip of areas) {
      const picture = await page.screenshot({ clip }).catch(() => undefined);
      if (!picture) return undefined;
      pictures.push(picture.toString('base64'));
    }
    return pictures.join();
  };
  const before = await photograph();
  for (let loss = 1; loss <= LOSSES; loss++) {
    await browser.killGraphics();
    await player.until('the picture is lost', async () => (await photograph()) !== before);
    await player.until(`all texts are visible after loss ${loss}`, async () => (await photograph()) === before, 20);
  }
}
