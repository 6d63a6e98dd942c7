import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ResourceType } from '#framework/ResourceDefine';
import { MemoryStore } from '#hosts/headless/HeadlessHost';
import type { PayFailCode } from '#platform/pay/PayOrderInfo';
import { EnPayPointType as Point } from '#schema/pb';
import { readConfig } from '#tools/schema/packConfig';
import { GameServer } from '../GameServer';
import { GamePage } from './GamePage';

vi.setConfig({ testTimeout: 30_000 });

const { Diamond } = ResourceType;
const tables = readConfig(['content/tables']);
const NONE = 0;
const CANCEL = 1;

let folder: string;
let server: GameServer;
let store: MemoryStore;
let pages: GamePage[];
/** What the box of rewards has shown. */
let boxes: number[][];
let agrees: boolean;

beforeEach(async () => {
  folder = mkdtempSync(join(tmpdir(), 'game-server-'));
  server = new GameServer({ dataFolder: folder, playMoney: true });
  store = new MemoryStore();
  pages = [];
  boxes = [];
  agrees = true;
  await server.start();
});

afterEach(async () => {
  for (const page of pages) page.crash();
  await server.stop();
  rmSync(folder, { recursive: true });
});

/** Opens the game in the player's browser, with a till and a box of rewards that a player uses at once. */
async function open(): Promise<GamePage> {
  const page = await GamePage.open({ address: server.address, store, speed: 10, tables });
  pages.push(page);
  const { DeliveryController } = await import('#store/delivery/DeliveryController');
  page.controllers.set('PayViewController', { payWithPlayMoney: async () => agrees });
  page.controllers.set('RewardViewController', {
    showRewardView: (_style: unknown, rewards: readonly { amount: number }[], closed?: () => void) => {
      boxes.push(rewards.map(({ amount }) => amount));
      closed?.();
    },
  });
  page.game.SDKManager.Pay.serverPayFlag = server.world.versionConfig.enableIap;
  new DeliveryController().onGameStart();
  return page;
}

const buy = (page: GamePage, pId: string, point_type = Point.POINT_GIFT): Promise<PayFailCode> =>
  new Promise((resolve) => {
    const order = { userId: page.uid, point_type, pId, price: 0, level: 1, propCount: 1, details: pId, time: 0 };
    page.game.SDKManager.Pay.pay(order, resolve);
  });

const orders = (page: GamePage) => server.accounts.find(page.uid)?.orders.map(({ pid, state }) => [pid, state]);
const eventually = (check: () => void): Promise<void> => vi.waitFor(check, { timeout: 10_000, interval: 10 });
const look = (page: GamePage) => page.game.SDKManager.Pay.queryOrder();

test('what is bought is paid, delivered, shown and closed, once', async () => {
  const page = await open();
  const before = page.amount(Diamond);
  expect(await buy(page, '180018')).toBe(NONE);
  await eventually(() => expect(orders(page)).toEqual([['180018', 'finished']]));
  expect([page.amount(Diamond) - before, boxes]).toEqual([80, [[80]]]);
  expect(page.save.userResData.getOrderIdsByType(0)).toHaveLength(1);
  await look(page);
  expect([page.save.userResData.getOrderIdsByType(0), boxes.length]).toEqual([[], 1]);
});

test('who turns back at the till pays nothing and gets nothing', async () => {
  const page = await open();
  agrees = false;
  const before = page.amount(Diamond);
  expect(await buy(page, '180018')).toBe(CANCEL);
  await look(page);
  expect([orders(page), page.amount(Diamond), boxes]).toEqual([[['180018', 'open']], before, []]);
});
