import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { chromium } from 'playwright';
import type { measureMainScreen } from '../../src/hosts/web/bench/mainScreen';
import { chromiumPath } from '../chromium';
import { play } from '../dev';
import { wishedPlayer } from '../players/wishes';

export type MainScreen = Awaited<ReturnType<typeof measureMainScreen>>;

const IS_IN_ROOM = `window.game?.find?.('drawer_btn').some(({ visible }) => visible)`;

/** What the entrances beside the room cost in the running game. */
export async function measureEntrances(): Promise<MainScreen> {
  const data = mkdtempSync(join(tmpdir(), 'kiosk-room-'));
  const played = await wishedPlayer({ level: '12', guides: 'done' });
  // The page of sources lets the measurement in.
  const game = await play({ port: 0, data, quiet: true, page: 'source', ...(played && { played }) });
  const browser = await chromium.launch({ executablePath: chromiumPath() });
  try {
    const page = await browser.newPage({ viewport: { width: 750, height: 1334 } });
    await page.goto(game.address);
    await page.waitForFunction(IS_IN_ROOM, undefined, { timeout: 60_000 });
    await page.evaluate('game.idle()');
    return await page.evaluate<MainScreen>(
      `import('/src/hosts/web/bench/mainScreen.ts').then(({ measureMainScreen }) => measureMainScreen())`,
    );
  } finally {
    await browser.close();
    await game.stop();
    rmSync(data, { recursive: true, force: true });
  }
}
