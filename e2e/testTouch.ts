import assert from 'node:assert/strict';
import { parseArgs } from 'node:util';
import type { ResultCounts } from '#tools/fullGame/touchTrials';
import { Player } from './Player';
import { playScript } from './playScript';

/*
 * `npm run test:touch -- --times 100`: a thumb on a real page trembles, slips, misses by a little, flicks and taps twice, and
 * counts what the game has understood. `--only price` does only what has that word in its name.
 */

const { values } = parseArgs({
  options: {
    times: { type: 'string', default: '100' },
    only: { type: 'string', default: '' },
  },
});
const times = Number(values.times);
/** A busy machine only takes longer. */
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
