import { setTimeout as pause } from 'node:timers/promises';
import { afterEach, beforeEach, describe, expect, test } from 'vitest';
import { GetType } from '#data/GetType';
import { ResourceType } from '#framework/ResourceDefine';
import { MemoryStore } from '#hosts/headless/HeadlessHost';
import { WebHttp } from '#hosts/web/WebHttp';
import { ConnectionProxy } from '../../e2e/ConnectionProxy';
import { eventually } from '../testing/eventually';
import { freshServer } from './freshServer';
import { GamePage } from './GamePage';

/* The line goes after each word of the server at a login. Whoever waits comes in by himself, with all that he had. */

const SPEED = 10;
const { Coin } = ResourceType;
const game = freshServer();

let tunnel: ConnectionProxy;
let store: MemoryStore;
let page: GamePage | undefined;

beforeEach(async () => {
  tunnel = await ConnectionProxy.to(`http://${game.server.address}`);
  store = new MemoryStore();
  page = undefined;
});

afterEach(() => {
  page?.crash();
  tunnel.close();
});

const lineGoes = (seconds: number) => async () => {
  tunnel.setState('cut');
  await pause((seconds * 1000) / SPEED);
  tunnel.setState('open');
};

async function earn(coins: number): Promise<void> {
  const before = await game.openPage(store);
  before.save.userData.resData.addResource(Coin, coins, GetType.Task);
  before.close();
}

/** Nobody presses a button. */
async function openUntil(word: number, happens: () => Promise<unknown>): Promise<GamePage> {
  let heard = 0;
  let end: Promise<unknown> | undefined;
  const onWord = () => {
    heard++;
    if (heard === word) end = happens();
  };
  const { host: address } = new URL(tunnel.address);
  page = await GamePage.open({ address, store, speed: SPEED, http: new WebHttp(), onWord });
  await (end ?? expect.fail(`The login is over after ${heard} words.`));
  return page;
}

describe.each([
  ['new', 0],
  ['who has played', 25],
])('somebody %s comes in', (_who, coins) => {
  describe.each([
    ['the line is away for 2 s', lineGoes(2)],
    ['the line is away for 5 s', lineGoes(5)],
    ['the line is away for 15 s', lineGoes(15)],
    ['the server restarts', () => game.server.restart()],
  ])('although %s', (_what, happens) => {
    test.each([
      ['he has a seat', 1],
      ['the first heartbeat was answered', 2],
      ['the save has come', 3],
    ])('as soon as %s', async (_when, word) => {
      if (coins) await earn(coins);
      const player = await openUntil(word, happens);
      expect(player.amount(Coin)).toBe(coins);
      player.save.userData.resData.addResource(Coin, 1, GetType.Task);
      player.game.PlayerManager.forceSync();
      const { accounts } = game.server;
      await eventually(() => expect(accounts.find(player.uid)?.save.version).toBe(player.save.userData.version));
    });
  });
});
