/*
 * Checks that the game server keeps running when some of its stored files hold unusable content.
 * Two players join, the server stops, and the world file and the second player's account are
 * overwritten before it starts again. The first player must get the old account back, while the
 * second is refused and the damaged files are kept under new names.
 */
import { existsSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, expect, test } from 'vitest';
import { EnErrorCode } from '#schema/apiMsg';
import { GameServer } from './GameServer';
import { TestPlayer } from './testing/TestPlayer';

const folder = mkdtempSync(join(tmpdir(), 'game-server-'));
const errors: string[] = [];
const server = new GameServer({ dataFolder: folder, log: { info: () => {}, error: (line) => void errors.push(line) } });

afterAll(async () => {
  await server.stop();
  rmSync(folder, { recursive: true });
});

test('renames damaged files and continues without them', async () => {
  await server.start();
  const [ann, ben] = [await new TestPlayer(server.address).join(), await new TestPlayer(server.address).join()];
  const texts = { 'world.json': 'null', [`accounts/${ben.uid}.json`]: '{"uid":"1"}' };
  await server.stop();
  // Both texts are valid JSON, so the server has to check the content and not just the parsing.
  // They are written while it is stopped.
  for (const [name, text] of Object.entries(texts)) writeFileSync(join(folder, name), text);
  await server.restart();

  // Joins with the stored uid and token, so the server has to recognise the existing account.
  const back = ({ uid, token }: TestPlayer) => Object.assign(new TestPlayer(server.address), { uid, token }).join();
  expect((await back(ann)).uid).toBe(ann.uid);
  // An error such as "unknown account" would make the game forget the account.
  await expect(back(ben)).rejects.toMatchObject({ code: EnErrorCode.CODE_SYSTEM_ERROR });
  expect(server.accounts.all().map(({ uid }) => uid)).toEqual([ann.uid]);
  expect(Object.keys(texts).filter((name) => !existsSync(join(folder, `${name}.damaged`)))).toEqual([]);
  expect(errors).toHaveLength(2);
});
