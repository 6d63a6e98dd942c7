import { startOld } from './oldBrowser';
import { playScript } from './playScript';
import { startForgotten, startReleased } from './startWithFaults';
import { startDisturbed } from './startWithLostHtml';

/*
 * The first start in an old browser, with half of the page lost, on a line whose connections die, and as a new version comes out;
 * `npm run test:failures -- start` has more of them.
 */

playScript(async (browser, game) => {
  await Promise.all([
    startOld(browser, game),
    startDisturbed(browser, game),
    startForgotten(browser, game, ['the first script']),
    startReleased(browser, game, ['the socket']),
  ]);
});
