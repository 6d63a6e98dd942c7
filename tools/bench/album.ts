/*
 * Measures how fast the card album opens in the built game and what repeated openings leave
 * behind. It starts a game with a prepared player and a temporary data folder, opens it in
 * Chromium and waits for the room. The measurement itself is a string that runs inside the page,
 * where `game` exists, and its result comes back as the figures.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { chromium } from 'playwright';
import { chromiumPath } from '../chromium';
import { play } from '../dev';
import { openEvents } from '../openEvents';
import { wishedPlayer } from '../players/wishes';

/** The card album of a collector, the screen with the most pieces. */
export interface AlbumFigures {
  /** Milliseconds until it is to be seen for the first time. */
  readonly first: number;
  /** The same for a small screen, right before: how busy the machine is. */
  readonly small: number;
  /** What fifty openings leave behind. */
  readonly nodes: number;
  /**
   * Growth of the used heap in units of 1024 bytes. It can be negative if more was freed than
   * added.
   */
  readonly kilobytes: number;
}

const SEASON = '28';
const OPENINGS = 50;
/**
 * The optional calls make this undefined, not an error, while the game is still loading, so the
 * wait goes on.
 */
const IS_IN_ROOM = `window.game?.find?.('drawer_btn').some(({ visible }) => visible)`;
/**
 * The order matters: `first` must come from the first opening of the album. The first turn is the
 * baseline and only the second counts, so 900 nodes after one and 903 after the other give 3.
 * Repeated collections with pauses let delayed releases finish before the count.
 */
const MEASURE = `(async () => {
  const turn = async (times) => {
    for (let i = 0; i < times; i++) {
      await game.open('CardViewController', true);
      game.close('CardViewController');
    }
    for (let i = 0; i < 4; i++) {
      gc();
      await new Promise((done) => setTimeout(done, 50));
    }
    return { nodes: game.host.renderer.viewCount, bytes: performance.memory.usedJSHeapSize };
  };
  const small = await game.open('SettingViewController');
  game.close('SettingViewController');
  const first = await game.open('CardViewController', true);
  await game.idle();
  // Until the browser has compiled what runs often.
  const before = await turn(${OPENINGS});
  const after = await turn(${OPENINGS});
  return { first, small, nodes: after.nodes - before.nodes, kilobytes: Math.round((after.bytes - before.bytes) / 1024) };
})()`;

export async function measureAlbum(): Promise<AlbumFigures> {
  const data = mkdtempSync(join(tmpdir(), 'kiosk-album-'));
  const played = await wishedPlayer({ level: '18', guides: 'done', cards: '80' });
  const game = await play({
    port: 0,
    data,
    quiet: true,
    page: 'built',
    events: openEvents(SEASON),
    ...(played && { played }),
  });
  // The flags provide gc() and exact heap sizes, which the measurement needs.
  const browser = await chromium.launch({
    executablePath: chromiumPath(),
    args: ['--js-flags=--expose-gc', '--enable-precise-memory-info'],
  });
  try {
    const page = await browser.newPage({ viewport: { width: 375, height: 667 } });
    await page.goto(game.address);
    await page.waitForFunction(IS_IN_ROOM, undefined, { timeout: 60_000 });
    // Lets the work of the start finish, so that it does not count as opening time.
    await page.evaluate('game.idle()');
    return await page.evaluate<AlbumFigures>(MEASURE);
  } finally {
    // The folder goes last, after the game that uses it has stopped.
    await browser.close();
    await game.stop();
    rmSync(data, { recursive: true, force: true });
  }
}
