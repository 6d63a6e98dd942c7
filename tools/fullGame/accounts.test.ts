/*
 * Starts the game three times on one simulated Apple phone against a local server, and compares
 * the player id and the payment setting of the three starts. The second start loses one answer
 * about the game version. The third follows a reinstall and loses two.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { EnErrorCode } from '#schema/apiMsg';
import { EnMid } from '#schema/pb';
import { GameEnvironment } from './GameEnvironment';
import { Phone } from './Phone';

test('iPhone: opens the account of a WeChat player, also if the server first does not say whether Apple reviews the app', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'phone-'));
  const environment = new GameEnvironment(folder);
  const { server } = environment;
  await server.start();
  const phone = new Phone('apple', environment);
  const starts: { readonly uid: string; readonly hasStore: boolean | undefined }[] = [];
  const open = async () => {
    const game = await phone.createGame();
    await game.open();
    const { PlatformManager } = await import('#platform/PlatformManager');
    starts.push({ uid: game.uid, hasStore: PlatformManager.instance.platform?.isPayEnabled() });
    await server.controls.endSession(game.uid);
    await game.close();
  };
  const loseAnswer = () => server.controls.refuseNext(EnErrorCode.CODE_SYSTEM_ERROR, EnMid.MID_NC_GAME_VERSION_CONFIG);
  try {
    await open();
    loseAnswer();
    await open();
    phone.reinstall();
    loseAnswer();
    loseAnswer();
    await open();
  } finally {
    await server.stop();
    rmSync(folder, { recursive: true });
  }
  // The first start supplies the expected `uid`, so the starts are compared with each other and
  // not with a fixed id. The default value fails the test if nothing was recorded.
  const [{ uid } = expect.fail()] = starts;
  expect(starts).toEqual(Array(3).fill({ uid, hasStore: true }));
});
