/*
 * Starts the game twice on each runtime and compares the account ids of both starts.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { GameEnvironment } from './GameEnvironment';
import { Phone, RUNTIMES } from './Phone';

test.each(RUNTIMES)('%s: opens for a new player, and again with the same account', async (name) => {
  const folder = mkdtempSync(join(tmpdir(), 'phone-'));
  const environment = new GameEnvironment(folder);
  await environment.server.start();
  const phone = new Phone(name, environment);
  const uids: string[] = [];
  try {
    // Both starts share the phone and the server, but each gets a new game, so only what these two
    // keep can lead back to the first account.
    for (let start = 0; start < 2; start++) {
      const game = await phone.createGame();
      await game.open();
      uids.push(game.uid);
      await game.close();
    }
  } finally {
    await environment.server.stop();
    rmSync(folder, { recursive: true });
  }
  expect(uids[1]).toBe(uids[0]);
});
