import { startOld } from './oldBrowser';
import { playScript } from './playScript';
import { startForgotten } from './startAnyway';

/* The first start in an old browser, and on a line whose connections die; `npm run trouble -- start` has more of them. */

playScript(async (browser, game) => {
  await Promise.all([startOld(browser, game), startForgotten(browser, game, ['the first script'])]);
});
