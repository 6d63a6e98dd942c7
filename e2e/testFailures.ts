import assert from 'node:assert/strict';
import { parseArgs } from 'node:util';
import type { Browser, Page } from 'playwright';
import type { Play } from '#tools/dev';
import { explain } from './failWithPicture';
import { loseLogins } from './interruptedLogins';
import { travel } from './interruptedPlays';
import { BASKET, cellsWith, Newcomer, WHEAT } from './Newcomer';
import { startOld } from './oldBrowser';
import { Player, SIGN, type State } from './Player';
import { playScript } from './playScript';
import { startForgotten, startReleased } from './startWithFaults';
import { startDisturbed } from './startWithLostHtml';

/*
 * What happens to players outside of the game: the server goes away, the device fills up, the tab sleeps a night, the
 * window changes under the finger, the line is gone or hangs. They see one sign at most, and lose nothing.
 * `npm run test:failures [-- WORD]`; `npm run test:failures -- tunnel --tunnels 40` goes through tunnels alone, at so many moments,
 * `npm run test:failures -- login` loses the line at each moment of the login, `npm run test:failures -- start` starts in
 * an old browser, and lets all connections die, or a new version come out, at each moment of the start.
 */

const NIGHT = 9 * 3600;
const TUNNEL = 'tunnel';
const LOGIN = 'login';
const START = 'start';
const PHONE = { width: 375, height: 667 };
const WINDOWS: readonly Size[] = [
  { width: 320, height: 480 },
  { width: 390, height: 664 },
  { width: 820, height: 1180 },
  { width: 1920, height: 1080 },
  { width: 844, height: 390 },
  { width: 390, height: 844 },
  PHONE,
];

const belongings = ({ board, room, stars, level }: State) => ({ board, room, stars, level });

interface Size {
  readonly width: number;
  readonly height: number;
}

class Enough extends Error {}

/** A player at the board, with what may happen to him. */
class Trouble {
  readonly player: Player;

  constructor(
    readonly page: Page,
    readonly game: Play,
  ) {
    this.player = new Player(page);
  }

  static async begin(browser: Browser, game: Play, end: string): Promise<Trouble> {
    const phone = await browser.newContext({ viewport: PHONE, hasTouch: true, isMobile: true });
    const page = await phone.newPage();
    const trouble = new Trouble(page, game);
    await page.goto(game.address);
    const newcomer = new Newcomer(trouble.player, async (stage) => {
      if (stage === end) throw new Enough();
    });
    await newcomer
      .firstEvening(() => page.reload())
      .catch(async (error: unknown) => {
        if (!(error instanceof Enough)) await explain(page, 'nothing had happened yet', error);
      });
    return trouble;
  }

  state = (): Promise<State> => this.player.state();

  signs = async (): Promise<number> => (await this.player.see(SIGN)).length;

  signGoes = (): Promise<unknown> =>
    this.player.until('the sign goes by itself', async () => (await this.signs()) === 0, 40);

  /** Something new on the board, which no save point has noticed yet. */
  async produce(): Promise<State> {
    const before = cellsWith(await this.state(), WHEAT).length;
    const [basket] = cellsWith(await this.state(), BASKET);
    assert(basket);
    // The first tap may only choose it.
    await this.player.until('the basket gives something', async () => {
      await this.player.tapCell(basket);
      return cellsWith(await this.state(), WHEAT).length > before;
    });
    return this.state();
  }

  async reloadKeeps(left: State): Promise<void> {
    await this.page.reload();
    await this.player.find('main_view');
    assert.deepEqual(belongings(await this.state()), belongings(left));
    assert.equal(await this.signs(), 0);
    await this.player.idle();
    await this.player.tap('item_board');
    await this.player.find('game_board');
    await this.player.idle();
  }

  /** Whole, and inside of the window. */
  async shows(name: string, { width, height }: Size): Promise<void> {
    const found = await this.player.find(name);
    const isInside =
      found.x > -1 && found.y > -1 && found.x + found.width < width + 1 && found.y + found.height < height + 1;
    assert(isInside, `"${name}" leaves the window of ${width} x ${height}: ${JSON.stringify(found)}`);
  }

  /** For so many seconds; else they do not come back to this page. */
  async takeGraphics(seconds?: number): Promise<void> {
    await this.page.evaluate((length) => {
      const card = document.querySelector('canvas')?.getContext('webgl2')?.getExtension('WEBGL_lose_context');
      card?.loseContext();
      if (length) setTimeout(() => card?.restoreContext(), length * 1000);
    }, seconds);
    if (seconds) await this.page.waitForTimeout((seconds + 1) * 1000);
  }

  /** As when the player looks at something else, or closes the lid. */
  async show(shown: boolean): Promise<void> {
    await this.page.evaluate(
      (state) => {
        Object.defineProperty(document, 'visibilityState', { value: state, configurable: true });
        document.dispatchEvent(new Event('visibilitychange'));
      },
      shown ? 'visible' : 'hidden',
    );
  }
}

const troubles: { readonly [name: string]: (trouble: Trouble) => Promise<void> } = {
  async 'the server restarts'(trouble) {
    await trouble.game.server.restart();
    const left = await trouble.produce();
    await trouble.page.waitForTimeout(5000);
    assert.equal(await trouble.signs(), 0);
    await trouble.reloadKeeps(left);
  },

  async 'the server is away for a while'(trouble) {
    await trouble.game.server.stop();
    await trouble.player.find(SIGN);
    await trouble.game.server.start();
    await trouble.signGoes();
    await trouble.reloadKeeps(await trouble.produce());
  },

  async 'the device is full'(trouble) {
    await trouble.page.evaluate(() => {
      for (let size = 1 << 20; size >= 1; size >>= 1) {
        try {
          for (let i = 0; ; i++) localStorage.setItem(`junk ${size} ${i}`, 'x'.repeat(size));
        } catch {
          // Then a smaller piece.
        }
      }
    });
    await trouble.produce();
    await trouble.page.waitForTimeout(500);
    await trouble.reloadKeeps(await trouble.produce());
    await trouble.page.evaluate(() => {
      for (const key of Object.keys(localStorage)) if (key.startsWith('junk')) localStorage.removeItem(key);
    });
  },

  async 'the tab sleeps a night'(trouble) {
    const { energy } = await trouble.produce();
    assert(energy < 100);
    await trouble.show(false);
    trouble.game.server.controls.forwardClock(NIGHT);
    await trouble.page.waitForTimeout(1000);
    await trouble.show(true);
    await trouble.player.until('the energy is back', async () => (await trouble.state()).energy === 100);
    await trouble.reloadKeeps(await trouble.produce());
    assert.equal((await trouble.state()).energy, 99);
  },

  async 'the lid of the laptop was closed'(trouble) {
    await trouble.produce();
    // Nobody tells the page of it; the next word of the server does.
    trouble.game.server.controls.forwardClock(NIGHT);
    await trouble.player.until('the energy is back', async () => (await trouble.state()).energy === 100);
    await trouble.reloadKeeps(await trouble.state());
  },

  async 'the game is opened a second time'(trouble) {
    const left = await trouble.produce();
    await trouble.show(false);
    const second = new Trouble(await trouble.page.context().newPage(), trouble.game);
    await second.page.goto(trouble.game.address);
    await second.player.find('main_view');
    assert.deepEqual(belongings(await second.state()), belongings(left));
    await trouble.player.find(SIGN);
    assert.deepEqual([await trouble.signs(), await second.signs()], [1, 0]);
    await second.page.close();
    await trouble.show(true);
    await Promise.all([trouble.page.waitForEvent('load'), trouble.player.tap('sure_button')]);
    await trouble.reloadKeeps(left);
  },

  async 'a newcomer opens the link twice in the same moment'({ page, game }) {
    const phone = await page.context().browser()?.newContext({ viewport: PHONE, hasTouch: true, isMobile: true });
    assert(phone);
    const { accounts } = game.server;
    const known = accounts.all().length;
    const twins = [await phone.newPage(), await phone.newPage()].map((each) => new Trouble(each, game));
    await Promise.all(twins.map((each) => each.page.goto(game.address)));
    const signs = async () => (await Promise.all(twins.map((each) => each.signs()))).sort();
    await new Player(page).until('one of them is told', async () => (await signs())[1] === 1);
    assert.deepEqual([accounts.all().length, await signs()], [known + 1, [0, 1]]);
    await phone.close();
  },

  async 'each file of a window is left unanswered at first'(trouble) {
    const { page, player } = trouble;
    const left = await trouble.produce();
    const asked = new Set<string>();
    await page.route(/\.(js|json|avif|webp|mp3)$/, (route) => {
      const url = route.request().url();
      // Whoever has hung up may ask again.
      if (asked.has(url)) return route.continue();
      asked.add(url);
    });
    await player.tap('level_layer');
    await player.find('level_info_view');
    assert(asked.size);
    await player.tap('close_btn');
    await page.unrouteAll({ behavior: 'ignoreErrors' });
    await trouble.reloadKeeps(left);
  },

  async 'the window changes under the finger'(trouble) {
    const { page, player } = trouble;
    const left = await trouble.state();
    const [basket] = cellsWith(left, BASKET);
    assert(basket);
    const { x, y } = await player.cell(basket);
    await page.mouse.move(x, y);
    await page.mouse.down();
    await page.mouse.move(x + 60, y - 60, { steps: 5 });
    for (const size of WINDOWS) {
      await page.setViewportSize(size);
      await page.waitForTimeout(200);
      for (const name of ['game_board', 'back_btn', 'top_layout']) await trouble.shows(name, size);
    }
    await page.mouse.up();
    await player.idle();
    assert.equal(cellsWith(await trouble.state(), BASKET).length, 1);
    await trouble.reloadKeeps(await trouble.produce());
  },

  async 'the phone takes the graphics away for a moment'(trouble) {
    await trouble.takeGraphics(2);
    await trouble.reloadKeeps(await trouble.produce());
  },

  async 'the phone keeps the graphics'(trouble) {
    const left = await trouble.produce();
    await Promise.all([trouble.page.waitForEvent('load'), trouble.takeGraphics()]);
    await trouble.player.find('main_view');
    await trouble.reloadKeeps(left);
  },
};

/** An order is handed in while the server is away, and the page is reloaded as soon as it is back. */
async function handInAlone(browser: Browser, game: Play): Promise<void> {
  const trouble = await Trouble.begin(browser, game, 'first order ready');
  const { player, page } = trouble;
  await game.server.stop();
  await player.tap('task_complete');
  await player.until('the stars are paid', async () => (await trouble.state()).stars >= 3);
  await player.find(SIGN);
  const left = await trouble.state();
  await game.server.start();
  await page.reload();
  await player.find('main_view');
  assert.deepEqual(belongings(await trouble.state()), belongings(left));
  assert.equal(await trouble.signs(), 0);
  await page.close();
}

const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: { tunnels: { type: 'string', default: '6' } },
});
const [word = ''] = positionals;

playScript(
  async (browser, game) => {
    if (!word || word === TUNNEL) await travel(browser, game.address, Number(values.tunnels));
    if (!word || word === LOGIN) await loseLogins(browser, game);
    if (!word || word === START) {
      await startOld(browser, game);
      await startDisturbed(browser, game);
      await startForgotten(browser, game);
      await startReleased(browser, game);
    }
    if ([TUNNEL, LOGIN, START].includes(word)) return;
    if (!word) {
      await handInAlone(browser, game);
      console.log('Kept everything when an order is handed in without a server.');
    }
    const trouble = await Trouble.begin(browser, game, 'on his own');
    for (const [name, happens] of Object.entries(troubles)) {
      if (!name.includes(word)) continue;
      await happens(trouble).catch((error: unknown) => explain(trouble.page, name, error));
      console.log(`Kept everything when ${name}.`);
    }
  },
  // All of it takes more than half an hour on a busy machine.
  { story: true, longest: 120 },
);
