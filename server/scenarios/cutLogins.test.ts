/*
 * Logs in through a proxy that can drop the connection, disturbs the login after a chosen number
 * of messages, and checks that the save survives. Each case may first earn coins on a direct
 * connection, then opens a page with the same store through the proxy. One more coin is added
 * afterwards, to prove that the page can still change the save and upload it.
 */
import { setTimeout as pause } from 'node:timers/promises';
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { GetType } from '#data/enums/GetType';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { MemoryStore } from '#hosts/headless/HeadlessHost';
import { WebHttp } from '#hosts/web/WebHttp';
import { ConnectionProxy } from '../../e2e/ConnectionProxy';
import { eventually } from '../testing/eventually';
import { freshServer } from './freshServer';
import { GamePage } from './GamePage';

/*
 * Cuts the connection or restarts the server at different moments of a login. The game must connect again without a
 * touch, and with the whole save.
 */

const SPEED = 10;
/**
 * The pages run at this speed, and the pauses are divided by it: a loss of 5 s lasts 500 ms in
 * real time.
 */
const { Coin } = ResourceType;
const game = freshServer();

let proxy: ConnectionProxy;
let store: MemoryStore;
let page: GamePage | undefined;

beforeEach(async () => {
  proxy = await ConnectionProxy.to(`http://${game.server.address}`);
  store = new MemoryStore();
  page = undefined;
});

afterEach(() => {
  page?.crash();
  proxy.close();
});

/**
 * Returns a function, so that building the table of cases cuts nothing. `proxy` is read only when
 * the function runs, after `beforeEach` has set it.
 */
const loseConnection = (seconds: number) => async () => {
  proxy.setState('cut');
  await pause((seconds * 1000) / SPEED);
  proxy.setState('open');
};

/**
 * Connects directly to the server, not through the proxy. Closing the page leaves the progress to
 * the next page that uses the same `store`.
 */
async function earn(coins: number): Promise<void> {
  const before = await game.openPage(store);
  before.save.userData.resData.addResource(Coin, coins, GetType.Task);
  before.close();
}

/**
 * Opens the page, and calls `happens` when `onMessage` is called for the `word`th time. The player presses no button.
 */
async function openUntil(word: number, happens: () => Promise<unknown>): Promise<GamePage> {
  let heard = 0;
  // Holds the running disturbance, because `onMessage` can't wait for it. It stays undefined if
  // the login ends with fewer than `word` messages, and then the test fails instead of passing
  // without a disturbance.
  let end: Promise<unknown> | undefined;
  const onMessage = () => {
    heard++;
    if (heard === word) end = happens();
  };
  const { host: address } = new URL(proxy.address);
  // `page` is assigned before the wait below, so `afterEach` can also crash it if that wait fails.
  page = await GamePage.open({ address, store, speed: SPEED, http: new WebHttp(), onMessage });
  await (end ?? expect.fail(`The login ended after ${heard} messages.`));
  return page;
}

describe.each([
  ['with a new account', 0],
  ['with a save', 25],
])('logs in a player %s', (_who, coins) => {
  describe.each([
    ['the connection is lost for 2 s', loseConnection(2)],
    ['the connection is lost for 5 s', loseConnection(5)],
    ['the connection is lost for 15 s', loseConnection(15)],
    ['the server restarts', () => game.server.restart()],
  ])('although %s', (_what, happens) => {
    test.each([
      ['the session has started', 1],
      ['the first heartbeat was answered', 2],
      ['the save was received', 3],
    ])('as soon as %s', async (_when, word) => {
      // With 0 coins no earlier page is opened, so the login under test is the first one of this
      // store.
      if (coins) await earn(coins);
      const player = await openUntil(word, happens);
      expect(player.amount(Coin)).toBe(coins);
      player.save.userData.resData.addResource(Coin, 1, GetType.Task);
      // Each attempt repeats the whole block, so a page whose socket is over is replaced by a new
      // one from the same store. That page must already have the extra coin, for example 26 after
      // 25.
      await eventually(async () => {
        // The game must restart if the server has restarted after the login.
        const current = player.game.Socket.isOver ? await game.openPage(store) : player;
        expect(current.amount(Coin)).toBe(coins + 1);
        if (!current.save.isBusy) current.game.PlayerManager.forceSync();
        const { version } = current.save.userData;
        // Equal versions show that the server has the save which the page holds, including the
        // extra coin.
        await vi.waitFor(() => expect(game.server.accounts.find(player.uid)?.save.version).toBe(version));
      });
    });
  });
});
