import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { ResourceType } from '#framework/ResourceDefine';
import { MemoryStore } from '#hosts/headless/HeadlessHost';
import { wishedPlayer } from '../players/playerOptions';
import { Household } from './GameEnvironment';

const BOARD_TAB = { x: 412, y: 64 };
/** Nothing lies there. */
const BESIDE = { x: 4, y: 667 };
/** Seconds until the board has brought new orders, and the device has them. */
const LOOK = 15;

const folder = mkdtempSync(join(tmpdir(), 'turns-'));
let household: Household;

beforeAll(async () => {
  const played = await wishedPlayer({ level: '14', guides: 'done' });
  household = new Household(folder, { played });
  await household.server.start();
});

afterAll(async () => {
  await household.server.stop();
  rmSync(folder, { recursive: true });
});

/** Somebody takes a device and looks at his board; each page loads its own modules, as a browser does. */
async function openBoard(store: MemoryStore) {
  household.store = store;
  vi.resetModules();
  const { Session } = await import('./HeadlessGame');
  const session = new Session(household);
  await session.open();
  const isTold = (await session.look()).buttons.some(({ path }) => path.includes('common_view'));
  for (let windows = 0; windows < 10 && !(await session.look()).items.length; windows++) {
    const { buttons } = await session.look();
    await session.tap(buttons.findLast(({ name }) => /^(close|ok)_btn$/.test(name)) ?? BESIDE);
    await session.wait(1);
    await session.tap(BOARD_TAB);
    await session.wait(1);
  }
  expect((await session.look()).items).not.toEqual([]);
  await session.wait(LOOK);
  return { session, isTold };
}

test('who changes the device hears of what he has lost there, and of nothing when he has only looked', {
  timeout: 120_000,
}, async () => {
  const [phone, tablet] = [household.store, new MemoryStore()];
  const told: boolean[] = [];
  for (const plays of [false, true, false]) {
    const { session, isTold } = await openBoard(phone);
    told.push(isTold);
    if (plays) {
      const { items } = await session.look();
      const producer =
        items.find(({ gives, sealed }) => gives.length && !sealed) ?? expect.fail('nothing to play with');
      for (let tap = 0; tap < 3; tap++) await session.tap(producer);
      await session.wait(1);
    }
    await session.close();
    tablet.set('com.socket.account', phone.get('com.socket.account') ?? '');
    household.server.controls.giveGoods(session.uid, { [ResourceType.Diamond]: 10 });
    const other = await openBoard(tablet);
    await other.session.upload();
    await other.session.close();
  }
  expect(told).toEqual([false, false, true]);
});
