/*
 * Plays one account in turns on two devices, each with its own `MemoryStore`, while a single
 * server keeps running. In each round the phone starts first, then the tablet takes over its
 * account and uploads progress. The phone should show a message at its next start only if it had
 * played since the tablet's last turn.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { MemoryStore } from '#hosts/headless/HeadlessHost';
import { createPlayerSave } from '../players/playerOptions';
import { GameEnvironment } from './GameEnvironment';

const BOARD_TAB = { x: 412, y: 64 };
/** A point without buttons. */
const EMPTY_POINT = { x: 4, y: 667 };
/** Seconds until the board has its new orders and they are saved on the device. */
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

/**
 * Starts the game with the storage of one device, and opens the board. Loads all modules again, as a new browser page
 * would.
 */
async function openBoard(store: MemoryStore) {
  environment.store = store;
  // Must come before the import below, otherwise the second device would get the module state of
  // the first.
  vi.resetModules();
  const { HeadlessGame } = await import('./HeadlessGame');
  const game = new HeadlessGame(environment);
  await game.open();
  // Read before the loop, which taps close and OK buttons and so could dismiss the message.
  const hasMessage = (await game.readScreen()).buttons.some(({ path }) => path.includes('common_view'));
  for (let windows = 0; windows < 10 && !(await game.readScreen()).items.length; windows++) {
    const { buttons } = await game.readScreen();
    await game.tap(buttons.findLast(({ name }) => /^(close|ok)_btn$/.test(name)) ?? EMPTY_POINT);
    await game.wait(1);
    await game.tap(BOARD_TAB);
    await game.wait(1);
  }
  expect((await game.readScreen()).items).not.toEqual([]);
  await game.wait(VISIT_SECONDS);
  return { game, hasMessage };
}

test('tells the player about progress that was replaced by another device, but not if there was none', {
  timeout: 120_000,
}, async () => {
  // `openBoard` replaces `environment.store`, so the phone's storage is kept here for the later
  // rounds.
  const [phone, tablet] = [environment.store, new MemoryStore()];
  const wasTold: boolean[] = [];
  for (const shouldPlay of [false, true, false]) {
    const { game, hasMessage } = await openBoard(phone);
    wasTold.push(hasMessage);
    if (shouldPlay) {
      const { items } = await game.readScreen();
      const producer =
        items.find(({ gives, sealed }) => gives.length && !sealed) ?? expect.fail('There is no producer on the board.');
      for (let tap = 0; tap < 3; tap++) await game.tap(producer);
      await game.wait(1);
    }
    await game.close();
    // Only the account entry is copied. The tablet signs in as the same player, but keeps its own
    // stored progress.
    tablet.set('com.socket.account', phone.get('com.socket.account') ?? '');
    environment.server.controls.giveGoods(game.uid, { [ResourceType.Diamond]: 10 });
    const other = await openBoard(tablet);
    await other.game.upload();
    await other.game.close();
  }
  // The phone taps a producer only in round two, and the tablet uploads afterwards. Round three is
  // therefore the first start at which progress of the phone was replaced.
  expect(wasTold).toEqual([false, false, true]);
});
