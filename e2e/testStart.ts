import { loseGraphics } from './loseGraphics';
import { startInOldBrowser } from './oldBrowser';
import { playScript } from './playScript';
import { startAfterKill } from './startAfterKill';
import { startAfterRelease } from './startAfterRelease';
import { startDuringRelease, startWithDeadConnections } from './startWithFaults';
import { startWithLostHtml } from './startWithLostHtml';
import { startWithoutGraphics } from './startWithoutGraphics';

/*
 * Tests the first start of the game: in an old browser, without graphics, with incomplete HTML, with dead connections,
 * during and after a release, and after the browser was killed. `npm run test:failures -- start` tests more of these
 * cases. `loseGraphics` kills the browser's process for graphics when the game is open.
 */

playScript(async (browser, game) => {
  const results = await Promise.allSettled([
    startInOldBrowser(browser, game),
    startWithLostHtml(browser, game),
    startWithDeadConnections(browser, game, ['the first script']),
    startDuringRelease(browser, game, ['the socket']),
    startAfterRelease(browser, game),
    startAfterKill(game),
    startWithoutGraphics(browser, game),
    loseGraphics(game),
  ]);
  // Fails only now, because a browser that is still running would prevent the deletion of its folder.
  const failures = results.flatMap((result) => (result.status === 'rejected' ? [result.reason as unknown] : []));
  if (failures.length) throw new AggregateError(failures, 'Some starts have failed.');
});
