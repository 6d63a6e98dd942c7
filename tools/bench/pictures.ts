/*
 * Opens and closes event screens and other windows in turn on a single page, then adds up the
 * textures that the renderer still manages. Because the page is never reloaded, whatever a closed
 * window leaves behind counts in the result. One player has to suit all event screens, so their
 * options are merged into one save before the server starts.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { chromium } from 'playwright';
import { launchOptions } from '../chromium.mjs';
import { startGame } from '../dev';
import { openEvents } from '../openEvents';
import { withEventOptions } from '../players/eventOptions';
import { createPlayerSave } from '../players/playerOptions';
import { logProgress } from './logProgress';
import { screens } from './screens';

const PHONE = { viewport: { width: 390, height: 844 }, deviceScaleFactor: 3 };
/**
 * While the game is still loading, the optional chain yields undefined, so the wait simply goes
 * on.
 */
const IS_IN_ROOM = `window.game?.find?.('drawer_btn').some(({ visible }) => visible)`;
/** Windows that are opened in addition to the large screens of events. */
const WINDOWS = [
  'BuyCardViewController',
  'CupIntroViewController',
  'CupListViewController',
  'GrowthFundViewController',
  'LevelInfoViewController',
  'LifelongFundViewController',
  'SettingViewController',
  'VideoChestViewController',
  'VipServiceViewController',
  'WareHouseViewController',
];
/** Milliseconds to wait until a window is drawn. */
const DRAW_MS = 1500;
/** Size of all textures. Mipmaps take a third more. The list has empty entries for released textures. */
const TEXTURE_MEGABYTES = `game.host.renderer.pixi.texture.managedTextures
  .filter(Boolean)
  .reduce((sum, { pixelWidth, pixelHeight, mipLevelCount }) => sum + pixelWidth * pixelHeight * (mipLevelCount > 1 ? 16 / 3 : 4), 0) / 2 ** 20`;

/** Returns the size of all textures in megabytes, after many windows were opened and closed. */
export async function measurePictures(): Promise<number> {
  logProgress('the textures after a long visit');
  const all = Object.values(screens).filter(({ event }) => event);
  // Merging the players would keep only the last `record`, so the lists are joined here.
  const record = all.flatMap(({ player }) => player.record ?? []);
  // Later players override earlier ones: without the explicit level, the 12 of the pot party would
  // win.
  const options = { ...Object.assign({}, ...all.map(({ player }) => player)), level: '18', record };
  const data = mkdtempSync(join(tmpdir(), 'kiosk-pictures-'));
  const events = openEvents(all.map(({ event }) => event).join());
  const played = await createPlayerSave(options);
  const game = await startGame({ port: 0, data, quiet: true, page: 'built', events, ...(played && { played }) });
  const browser = await chromium.launch(launchOptions());
  try {
    const page = await browser.newPage(PHONE);
    await page.goto(withEventOptions(game.address, options));
    await page.waitForFunction(IS_IN_ROOM, undefined, { timeout: 60_000 });
    const pages = all.map(({ controller }) => controller);
    for (const name of [...pages, ...WINDOWS]) {
      // The second argument is true for event screens and false for `WINDOWS`.
      await page.evaluate(`game.open('${name}', ${pages.includes(name)})`);
      await page.waitForTimeout(DRAW_MS);
      await page.evaluate(`game.close('${name}')`);
    }
    await page.waitForTimeout(DRAW_MS);
    // Without `await`, the `finally` block would close the browser before the result arrives.
    return await page.evaluate<number>(TEXTURE_MEGABYTES);
  } finally {
    await browser.close();
    await game.stop();
    rmSync(data, { recursive: true, force: true });
  }
}
