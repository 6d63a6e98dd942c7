import { startInOldBrowser } from './oldBrowser';
import { playScript } from './playScript';
import { startDuringRelease, startWithDeadConnections } from './startWithFaults';
import { startWithLostHtml } from './startWithLostHtml';

/*
 * The first start in an old browser, with half of the page lost, on a line whose connections die, and as a new version comes out;
 * `npm run test:failures -- start` has more of them.
 */

playScript(async (browser, game) => {
  await Promise.all([
    startInOldBrowser(browser, game),
    startWithLostHtml(browser, game),
    startWithDeadConnections(browser, game, ['the first script']),
    startDuringRelease(browser, game, ['the socket']),
  ]);
});
