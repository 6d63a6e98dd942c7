import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { ResourceType } from '#framework/ResourceDefine';
import { MemoryStore } from '#hosts/headless/HeadlessHost';
import { createPlayerSave } from '../players/playerOptions';
import { GameEnvironment } from './GameEnvironment';

const BOARD_TAB = { x: 412, y: 64 };
/** Nothing lies there. */
const EMPTY_POINT = { x: 4, y: 667 };
/** Seconds until the board has brought new orders, and the device has them. */
const VISIT_SECONDS = 15;

const folder = mkdtempSync(join(tmpdir(), 'turns-'));
let environment: GameEnvironment;

beforeAll(async () => {
  const played = await createPlayerSave({ level: '14', guides: 'done' });
  environment = new GameEnvironment(folder, { played });
  await environment.server.start();
});

afterAll(async () => {
  await environment.server.stop();
  rmSync(folder, { recursive: true });
});

/** Somebody takes a device and looks at his board; each page loads its own modules, as a browser does. */
async function openBoard(store: MemoryStore) {
  environment.store = store;
  vi.resetModules();
  const { HeadlessGame } = await import('./HeadlessGame');
  const session = new HeadlessGame(environment);
  await session.open();
  const hasMessage = (await session.readScreen()).buttons.some(({ path }) => path.includes('common_view'));
  for (let windows = 0; windows < 10 && !(await session.readScreen()).items.length; windows++) {
    const { buttons } = await session.readScreen();
    await session.tap(buttons.findLast(({ name }) => /^(close|ok)_btn$/.test(name)) ?? EMPTY_POINT);
    await session.wait(1);
    await session.tap(BOARD_TAB);
    await session.wait(1);
  }
  expect((await session.readScreen()).items).not.toEqual([]);
  await session.wait(VISIT_SECONDS);
  return { session, hasMessage };
}

test('who changes the device hears of what he has lost there, and of nothing when he has only looked', {
  timeout: 120_000,
}, async () => {
  const [phone, tablet] = [environment.store, new MemoryStore()];
  const wasTold: boolean[] = [];
  for (const shouldPlay of [false, true, false]) {
    const { session, hasMessage } = await openBoard(phone);
    wasTold.push(hasMessage);
    if (shouldPlay) {
      const { items } = await session.readScreen();
      const producer =
        items.find(({ gives, sealed }) => gives.length && !sealed) ?? expect.fail('nothing to play with');
      for (let tap = 0; tap < 3; tap++) await session.tap(producer);
      await session.wait(1);
    }
    await session.close();
    tablet.set('com.socket.account', phone.get('com.socket.account') ?? '');
    environment.server.controls.giveGoods(session.uid, { [ResourceType.Diamond]: 10 });
    const other = await openBoard(tablet);
    await other.session.upload();
    await other.session.close();
  }
  expect(wasTold).toEqual([false, false, true]);
});
