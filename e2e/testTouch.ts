import assert from 'node:assert/strict';
import { parseArgs } from 'node:util';
import type { ResultCounts } from '#tools/fullGame/touchTrials';
import { Player } from './Player';
import { playScript } from './playScript';

/*
 * `npm run test:touch -- --times 100` touches a real page with an imprecise finger, which trembles, slips, misses
 * buttons, flicks and taps twice. It counts how the game has understood these touches.
 * `--only price` runs only the trials with this word in their name.
 */

const { values } = parseArgs({
  options: {
    times: { type: 'string', default: '100' },
    only: { type: 'string', default: '' },
  },
});
const times = Number(values.times);
/** Long enough for a busy machine. */
const NAVIGATION_TIMEOUT_MS = 120_000;

playScript(
  async (browser, game) => {
    const page = await browser.newPage({ viewport: { width: 375, height: 667 }, hasTouch: true, isMobile: true });
    page.setDefaultNavigationTimeout(NAVIGATION_TIMEOUT_MS);
    await page.goto(game.address);
    const player = new Player(page);
    await player.waitFor('main_view', 120);
    await player.idle();
    const play = `import('/tools/fullGame/touchTrialsInPage.ts').then(({ runTouchTrials }) => runTouchTrials(${times}, '${values.only}'))`;
    const counts = (await page.evaluate(play)) as Record<string, ResultCounts>;
    console.table(counts);
    for (const [what, each] of Object.entries(counts)) {
      assert.deepEqual(each, { heard: times, lost: 0, misunderstood: 0 }, what);
    }
  },
  { page: 'source', player: { level: '14', guides: 'done', diamonds: '600', energy: '300' } },
);
