/*
 * Plays the tutorial up to its first ready order, stops the server, hands the order in, and
 * compares the player's state before and after the restart and reload. The run uses its own
 * temporary data folder and a free port. It races against a timer, and the winner decides the exit
 * code of the process.
 */
import assert from 'node:assert/strict';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { chromium } from 'playwright';
import { chromiumPath } from '#tools/chromium';
import { play } from '#tools/dev';
import { Newcomer } from './Newcomer';
import { Player, type State } from './Player';

/*
 * An order is handed in while the server is away, and the page is reloaded as soon as it is back: the player sees one
 * sign and keeps everything. `npx tsx e2e/trouble.ts`
 */

const LIMIT = 3 * 60_000;
/**
 * Only these four fields are compared, so other parts of the state may differ after the reload.
 */
const belongings = ({ board, room, stars, level }: State) => ({ board, room, stars, level });

/**
 * Ends the tutorial early from inside its stage callback. Its own class lets the catch in `run`
 * tell this planned stop from a real failure, which is thrown again.
 */
class Enough extends Error {}

async function run(): Promise<void> {
  const data = mkdtempSync(join(tmpdir(), 'kiosk-trouble-'));
  const { address, server } = await play({ port: 0, data, quiet: true });
  const browser = await chromium.launch({ executablePath: chromiumPath() });
  try {
    const page = await browser.newPage({ viewport: { width: 375, height: 667 }, hasTouch: true, isMobile: true });
    await page.goto(address);
    const player = new Player(page);
    const newcomer = new Newcomer(player, async (stage) => {
      if (stage === 'first order ready') throw new Enough();
    });
    await newcomer
      .firstEvening(() => page.reload())
      .catch((error: unknown) => {
        if (!(error instanceof Enough)) throw error;
      });

    await server.stop();
    await player.tap('task_complete');
    // Waits for the reward while the server is still stopped, so the state read into `left`
    // already includes the stars of this order.
    await player.until('the stars are paid', async () => (await player.state()).stars >= 3);
    await player.find('socket_tips_view');
    const left = await player.state();

    await server.start();
    await page.reload();
    await player.find('main_view');
    assert.deepEqual(belongings(await player.state()), belongings(left));
    assert.equal((await player.see('socket_tips_view')).length, 0);
    console.log('Kept everything.');
  } finally {
    await browser.close();
    rmSync(data, { recursive: true, force: true });
  }
}

/**
 * This promise can only reject, after 180 s. It never resolves, so the race succeeds only if `run`
 * does.
 */
const tooLong = new Promise<never>((_done, fail) => {
  setTimeout(() => fail(new Error(`The play did not end within ${LIMIT / 1000} s.`)), LIMIT);
});

// The servers of the play end with this process.
Promise.race([run(), tooLong]).then(
  () => process.exit(0),
  (error: unknown) => {
    console.error(error);
    process.exit(1);
  },
);
