/*
 * Runs failure tests against a game server that the tests can stop, restart and control, and
 * checks that the player still has the same progress afterwards. The word from the command line
 * selects the tests: first the groups from other modules, then an order handed in offline, then
 * the entries of `failureTests`. These entries share one page, on which `FailureTest.begin` has
 * played the tutorial. They run one after another, so an entry must leave a running server and an
 * open board to the next one. Typically, an entry makes an item, causes its failure, and gives the
 * expected state to `expectKept`.
 */
import assert from 'node:assert/strict';
import { parseArgs } from 'node:util';
import type { Browser, Page } from 'playwright';
import type { RunningGame } from '#tools/dev';
import { failWithPicture } from './failWithPicture';
import { testInterruptedLogins } from './interruptedLogins';
import { testInterruptedPlays } from './interruptedPlays';
import { BASKET, cellsWith, Newcomer, WHEAT } from './Newcomer';
import { startInOldBrowser } from './oldBrowser';
import { CONNECTION_LOST_WINDOW, Player, type State } from './Player';
import { playScript } from './playScript';
import { setVisible } from './setVisible';
import { startDuringRelease, startWithDeadConnections } from './startWithFaults';
import { startWithLostHtml } from './startWithLostHtml';

/*
 * `npm run test:failures` tests failures outside of the game, such as a stopped server, a full device or a lost
 * connection. The player must not lose anything.
 *
 * `-- WORD` runs only the tests with this word in their name. Three words run only one group of tests:
 * - `tunnel`: connection failures during the tutorial. `--tunnels 40` tests 40 of them
 * - `login`: failures at different moments of the login
 * - `start`: difficult starts, for example with dead connections
 */

const NIGHT_SECONDS = 9 * 3600;
const TUNNEL = 'tunnel';
const LOGIN = 'login';
const START = 'start';
const PHONE = { width: 375, height: 667 };
/**
 * Ends with `PHONE`, the size that the shared page had at first, so the tests after the resizing
 * run in the usual window again.
 */
const WINDOW_SIZES: readonly Size[] = [
  { width: 320, height: 480 },
  { width: 390, height: 664 },
  { width: 820, height: 1180 },
  { width: 1920, height: 1080 },
  { width: 844, height: 390 },
  { width: 390, height: 844 },
  PHONE,
];

/**
 * The part of the state that must be equal before and after a reload. Energy is left out because
 * it is refilled as time passes, so it could differ although nothing was lost.
 */
const pickProgress = ({ board, room, stars, level }: State) => ({ board, room, stars, level });

interface Size {
  readonly width: number;
  readonly height: number;
}

/**
 * Thrown to stop the tutorial at the wanted stage. It has its own class so that `begin` can tell
 * this planned end from a real failure.
 */
class StageReached extends Error {}

/** A player's page, with methods that cause failures and check the result. */
class FailureTest {
  readonly player: Player;

  constructor(
    readonly page: Page,
    readonly game: RunningGame,
  ) {
    this.player = new Player(page);
  }

  /**
   * Opens the game as a new player and plays the tutorial until the stage named `end`. The new
   * browser context has an empty storage, so no earlier account is found.
   */
  static async begin(browser: Browser, game: RunningGame, end: string): Promise<FailureTest> {
    const phone = await browser.newContext({ viewport: PHONE, hasTouch: true, isMobile: true });
    const page = await phone.newPage();
    const tested = new FailureTest(page, game);
    await page.goto(game.address);
    const newcomer = new Newcomer(tested.player, async (stage) => {
      if (stage === end) throw new StageReached();
    });
    await newcomer
      .playTutorial(() => page.reload())
      .catch(async (error: unknown) => {
        // `StageReached` is swallowed here, because it only means that the page is where the test
        // wants it.
        if (!(error instanceof StageReached)) await failWithPicture(page, 'playing before the first failure', error);
      });
    return tested;
  }

  state = (): Promise<State> => this.player.state();

  /**
   * Returns a number instead of a yes or no, so that tests with two pages can check which of them
   * shows the window, and that it shows it once.
   */
  countLostWindows = async (): Promise<number> => (await this.player.findVisible(CONNECTION_LOST_WINDOW)).length;

  /** Waits for the message that the session has ended, and restarts the game as it asks. */
  async restartGame(): Promise<void> {
    // The first element is undefined while there is no button, which keeps `until` waiting. Then
    // `until` returns the button that was found.
    const button = await this.player.until(
      'the game asks for a restart',
      async () => (await this.player.findRestartButton())[0],
    );
    // The wait for the load event starts before the touch. If it started afterwards, a fast reload
    // could be missed, and the test would hang.
    await Promise.all([this.page.waitForEvent('load'), this.player.touch(button)]);
    await this.player.waitFor('main_view');
    await this.openBoard();
  }

  /**
   * Expects the main view, which the callers wait for after a load.
   */
  async openBoard(): Promise<void> {
    await this.player.idle();
    await this.player.tap('item_board');
    await this.player.waitFor('game_board');
    await this.player.idle();
  }

  /** Makes a new item on the board, and returns the state that must be kept. */
  async makeItem(): Promise<State> {
    // Success is measured by the number of wheat cells, so the board must be open and contain a
    // basket. With 2 wheat cells before, tapping goes on until there are at least 3.
    const before = cellsWith(await this.state(), WHEAT).length;
    const [basket] = cellsWith(await this.state(), BASKET);
    assert(basket);
    // The first tap may only select the basket.
    await this.player.until('the basket has produced an item', async () => {
      await this.player.tapCell(basket);
      return cellsWith(await this.state(), WHEAT).length > before;
    });
    return this.state();
  }

  /**
   * Reloads the page and compares the progress with `before`, which must therefore be the newest
   * state. Finally it opens the board again, as the next test expects.
   */
  async expectKept(before: State): Promise<void> {
    await this.page.reload();
    await this.player.waitFor('main_view');
    assert.deepEqual(pickProgress(await this.state()), pickProgress(before));
    assert.equal(await this.countLostWindows(), 0);
    await this.openBoard();
  }

  /** The player's id, from the storage of the browser. */
  async uid(): Promise<string> {
    const account = await this.page.evaluate(() => localStorage.getItem('picnic-kiosk.com.socket.account'));
    return JSON.parse(account ?? assert.fail('The page has no account.')).uid;
  }

  /** Fails if a part of the node is outside of the browser window. */
  async expectInside(name: string, { width, height }: Size): Promise<void> {
    const found = await this.player.waitFor(name);
    // Allows a deviation of less than one pixel, for example from rounding. In a window 320 wide,
    // a node from -0.5 to 320.5 passes, but one that starts at -1 or ends at 321 fails.
    const isInside =
      found.x > -1 && found.y > -1 && found.x + found.width < width + 1 && found.y + found.height < height + 1;
    assert(
      isInside,
      `"${name}" is not completely inside of the window of ${width} x ${height}: ${JSON.stringify(found)}`,
    );
  }

  /**
   * Makes the browser lose its WebGL context. The context is restored after `seconds`, or never without this argument.
   */
  async loseGraphics(seconds?: number): Promise<void> {
    // A canvas returns its existing context when the same type is requested again, so the
    // extension acts on the context that the game draws with. `seconds` is passed as an argument
    // because the function runs in the page and can't see the variables of the test.
    await this.page.evaluate((length) => {
      const extension = document.querySelector('canvas')?.getContext('webgl2')?.getExtension('WEBGL_lose_context');
      extension?.loseContext();
      if (length) setTimeout(() => extension?.restoreContext(), length * 1000);
    }, seconds);
    // Waits one second longer than the loss, so 2 leads to a wait of 3 seconds, and the game can
    // recover. Without `seconds` the method returns at once, and the caller waits for what happens
    // next.
    if (seconds) await this.page.waitForTimeout((seconds + 1) * 1000);
  }
}

/**
 * The key is the name that the command line word is searched in. The tests run in the order
 * written here.
 */
const failureTests: { readonly [name: string]: (tested: FailureTest) => Promise<void> } = {
  async 'the server restarts'(tested) {
    const before = await tested.makeItem();
    await tested.game.server.restart();
    await tested.restartGame();
    await tested.expectKept(before);
  },

  async 'the server is stopped for a while'(tested) {
    await tested.game.server.stop();
    // The server starts again only after the page has noticed the loss. Otherwise, the stop could
    // be too short to have an effect.
    await tested.player.waitFor(CONNECTION_LOST_WINDOW);
    await tested.game.server.start();
    await tested.restartGame();
    // The item is made after the restart, which shows that the game can be played and keeps new
    // progress again.
    await tested.expectKept(await tested.makeItem());
  },

  async 'the phone changes from Wi-Fi to the mobile network'(tested) {
    const { accounts, controls } = tested.game.server;
    const uid = await tested.uid();
    const savedVersion = () => accounts.find(uid)?.save.version ?? 0;
    // Read before the cut and before the new item, so that a higher version can only come from a
    // later upload.
    const version = savedVersion();
    controls.cutConnection(uid, true);
    const before = await tested.makeItem();
    await tested.player.until('the save is uploaded', async () => savedVersion() > version);
    // The upload has succeeded by now, so the game has connected again without bothering the
    // player.
    assert.equal(await tested.countLostWindows(), 0);
    await tested.expectKept(before);
  },

  async 'the device is full'(tested) {
    await tested.page.evaluate(() => {
      // Fills the storage with ever smaller texts: 1048576 characters, then 524288, and so on down
      // to 1. The inner loop has no condition, because the exception of the full storage ends it.
      // Afterwards not even the smallest entry fits.
      for (let size = 1 << 20; size >= 1; size >>= 1) {
        try {
          for (let i = 0; ; i++) localStorage.setItem(`junk ${size} ${i}`, 'x'.repeat(size));
        } catch {
          // Continues with a smaller text, until the storage is full.
        }
      }
    });
    await tested.makeItem();
    await tested.page.waitForTimeout(500);
    await tested.expectKept(await tested.makeItem());
    // The later tests use the same storage, so the junk must go. `Object.keys` returns a copy of
    // the keys, so removing entries during the loop skips none.
    await tested.page.evaluate(() => {
      for (const key of Object.keys(localStorage)) if (key.startsWith('junk')) localStorage.removeItem(key);
    });
  },

  async 'the page is hidden for a night'(tested) {
    const { energy } = await tested.makeItem();
    // With full energy, the check for the refill below would pass without any refill.
    assert(energy < 100);
    await setVisible(tested.page, false);
    tested.game.server.controls.forwardClock(NIGHT_SECONDS);
    await tested.page.waitForTimeout(1000);
    await setVisible(tested.page, true);
    await tested.player.until('the energy is refilled', async () => (await tested.state()).energy === 100);
    await tested.expectKept(await tested.makeItem());
    // `expectKept` doesn't compare energy, so it is checked here: 100 after the night, minus 1 for
    // the new item. Another value would mean that the reload brought back an older energy.
    assert.equal((await tested.state()).energy, 99);
  },

  async 'the computer sleeps for a night'(tested) {
    // Making an item costs energy, so the refill can be seen afterwards.
    await tested.makeItem();
    // The page gets no event when the computer sleeps. It learns the new time from the next message of the server.
    tested.game.server.controls.forwardClock(NIGHT_SECONDS);
    await tested.player.until('the energy is refilled', async () => (await tested.state()).energy === 100);
    await tested.expectKept(await tested.state());
  },

  async 'the game is opened a second time'(tested) {
    const before = await tested.makeItem();
    await setVisible(tested.page, false);
    // The second page belongs to the same browser context, so it shares the storage and thus the
    // account of the first page.
    const second = new FailureTest(await tested.page.context().newPage(), tested.game);
    await second.page.goto(tested.game.address);
    await second.player.waitFor('main_view');
    assert.deepEqual(pickProgress(await second.state()), pickProgress(before));
    await tested.player.waitFor(CONNECTION_LOST_WINDOW);
    // The older page must give way, and the newer one must play on undisturbed.
    assert.deepEqual([await tested.countLostWindows(), await second.countLostWindows()], [1, 0]);
    // Closed before the first page loads again, so that the two don't compete for the account once
    // more.
    await second.page.close();
    await setVisible(tested.page, true);
    await Promise.all([tested.page.waitForEvent('load'), tested.player.tap('sure_button')]);
    await tested.expectKept(before);
  },

  async 'a new player opens the link twice at the same time'({ page, game }) {
    // A separate context, because the shared one already has an account. The two new pages share
    // their storage with each other.
    const phone = await page.context().browser()?.newContext({ viewport: PHONE, hasTouch: true, isMobile: true });
    assert(phone);
    const { accounts } = game.server;
    const accountCount = accounts.all().length;
    const twins = [await phone.newPage(), await phone.newPage()].map((each) => new FailureTest(each, game));
    await Promise.all(twins.map((each) => each.page.goto(game.address)));
    // Sorted, because either page may win. The counts 1 and 0 become [0, 1], so index 1 holds the
    // larger one.
    const countLostWindows = async () => (await Promise.all(twins.map((each) => each.countLostWindows()))).sort();
    await new Player(page).until(
      'one of the two pages shows a message',
      async () => (await countLostWindows())[1] === 1,
    );
    // Exactly one account was added, so both pages have used the same one.
    assert.deepEqual([accounts.all().length, await countLostWindows()], [accountCount + 1, [0, 1]]);
    await phone.close();
  },

  async 'each file of a window gets no answer to its first request'(tested) {
    const { page, player } = tested;
    const before = await tested.makeItem();
    const requested = new Set<string>();
    await page.route(/\.(js|json|avif|webp|mp3)$/, (route) => {
      const url = route.request().url();
      // Only the first request for each file gets no answer.
      if (requested.has(url)) return route.continue();
      // The handler ends without continuing or answering the request, so it stays open. The window
      // can appear only if the game requests the file again.
      requested.add(url);
    });
    await player.tap('level_layer');
    await player.waitFor('level_info_view');
    // If all files had been loaded earlier, the window would open without requests, and the test
    // would prove nothing.
    assert(requested.size);
    await player.tap('close_btn');
    // Must come before the reload in `expectKept`, which would otherwise wait for files whose
    // first request gets no answer.
    await page.unrouteAll({ behavior: 'ignoreErrors' });
    await tested.expectKept(before);
  },

  async 'the browser window changes its size during a drag'(tested) {
    const { page, player } = tested;
    const before = await tested.state();
    const [basket] = cellsWith(before, BASKET);
    assert(basket);
    const { x, y } = await player.cell(basket);
    await page.mouse.move(x, y);
    await page.mouse.down();
    // Moves in several steps with the button held, so that the game sees a drag. The button stays
    // down during all changes of the size.
    await page.mouse.move(x + 60, y - 60, { steps: 5 });
    for (const size of WINDOW_SIZES) {
      await page.setViewportSize(size);
      await page.waitForTimeout(200);
      for (const name of ['game_board', 'back_btn', 'top_layout']) await tested.expectInside(name, size);
    }
    await page.mouse.up();
    await player.idle();
    // The basket must be neither lost nor doubled by the interrupted drag.
    assert.equal(cellsWith(await tested.state(), BASKET).length, 1);
    await tested.expectKept(await tested.makeItem());
  },

  async 'the WebGL context is lost for a moment'(tested) {
    await tested.loseGraphics(2);
    await tested.expectKept(await tested.makeItem());
  },

  async 'the WebGL context is lost for good'(tested) {
    const before = await tested.makeItem();
    // Nothing restores the context here, so the page must reload by itself. The wait for this
    // starts before the loss.
    await Promise.all([tested.page.waitForEvent('load'), tested.loseGraphics()]);
    await tested.player.waitFor('main_view');
    await tested.expectKept(before);
  },
};

/** Hands in an order while the server is stopped, and reloads the page as soon as the server runs again. */
async function handInOffline(browser: Browser, game: RunningGame): Promise<void> {
  // Needs a player of its own, because the first order has long been handed in on the page of the
  // other tests.
  const tested = await FailureTest.begin(browser, game, 'first order ready');
  const { player, page } = tested;
  await game.server.stop();
  await player.tap('task_complete');
  // The server is stopped, so the game must grant the stars by itself.
  await player.until('the stars are granted', async () => (await tested.state()).stars >= 3);
  await player.waitFor(CONNECTION_LOST_WINDOW);
  const before = await tested.state();
  await game.server.start();
  // There is no wait for a new connection before the reload, so the order can't rely on an upload
  // by the old page.
  await page.reload();
  await player.waitFor('main_view');
  assert.deepEqual(pickProgress(await tested.state()), pickProgress(before));
  assert.equal(await tested.countLostWindows(), 0);
  await page.close();
}

const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: { tunnels: { type: 'string', default: '6' } },
});
/**
 * Without an argument the word is empty. Then all groups run, and each name in `failureTests`
 * matches, because every text includes the empty one.
 */
const [word = ''] = positionals;

playScript(
  async (browser, game) => {
    if (!word || word === TUNNEL) await testInterruptedPlays(browser, game.address, Number(values.tunnels));
    if (!word || word === LOGIN) await testInterruptedLogins(browser, game);
    if (!word || word === START) {
      await startInOldBrowser(browser, game);
      await startWithLostHtml(browser, game);
      await startWithDeadConnections(browser, game);
      await startDuringRelease(browser, game);
    }
    // Without this return, `start` would also select "the server restarts", whose name contains
    // it.
    if ([TUNNEL, LOGIN, START].includes(word)) return;
    if (!word) {
      await handInOffline(browser, game);
      console.log('Passed: an order is handed in while the server is stopped.');
    }
    const tested = await FailureTest.begin(browser, game, 'tutorial completed');
    for (const [name, run] of Object.entries(failureTests)) {
      if (!name.includes(word)) continue;
      await run(tested).catch((error: unknown) => failWithPicture(tested.page, name, error));
      console.log(`Passed: ${name}.`);
    }
  },
  // Together, the tests take more than half an hour on a busy machine.
  { story: true, timeoutMinutes: 120 },
);
