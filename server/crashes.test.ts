import { cpSync, mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { EnErrorCode } from '#schema/apiMsg';
import { encode, make } from '#schema/codec';
import { NcCdKeyRewardSchema, NcMessageSchema } from '#schema/pb';
import { eventually } from '#server/testing/eventually';
import { isGranted } from './accounts/isGranted';
import { GameServer } from './GameServer';
import { Collector } from './testing/Collector';

/* Simulates a server that is killed between two file writes, and a full disk. */

/** Called after each file has been renamed to its final name. */
let onFile = (): void => {};
let isFull = false;
vi.mock('node:fs/promises', async (original) => {
  const files = await original<typeof import('node:fs/promises')>();
  const rename = async (from: string, to: string) => {
    await files.rename(from, to);
    onFile();
  };
  const open = (...how: Parameters<typeof files.open>) =>
    isFull ? Promise.reject(new Error('ENOSPC')) : files.open(...how);
  return { ...files, rename, open };
});

let folder: string;
let server: GameServer;

beforeEach(async () => {
  folder = mkdtempSync(join(tmpdir(), 'game-server-'));
  server = new GameServer({ dataFolder: join(folder, 'data') });
  await server.start();
});
afterEach(async () => {
  onFile = () => {};
  isFull = false;
  await server.stop();
  rmSync(folder, { recursive: true });
});

test.each([
  {
    what: 'a card from a friend',
    prepare: async (giver: Collector) => {
      const link = await giver.giveCard();
      return { claim: `got:${link}`, take: (player: Collector) => player.takeCard(link) };
    },
  },
  {
    what: 'the reward of a gift code',
    prepare: async () => {
      server.controls.writeCode('ONE', { rewards: '1202301', uses: 1 });
      await eventually(() => expect(readFileSync(join(folder, 'data/world.json'), 'utf8')).toContain('ONE'));
      const take = (player: Collector) => player.sendRequest(make(NcCdKeyRewardSchema, { cdKey: 'ONE' }));
      return { claim: 'code:ONE', take };
    },
  },
])('gives $what to only one player, even if the server is killed between two files', async ({ prepare }) => {
  const begin = (cards: number) => new Collector(server.address).begin(cards);
  const [giver, friend, late] = [await begin(5), await begin(1), await begin(1)];
  const { claim, take } = await prepare(giver);
  const crashes: string[] = [];
  onFile = () => {
    const image = join(folder, `crash-${crashes.length}`);
    cpSync(join(folder, 'data'), image, { recursive: true });
    crashes.push(image);
  };
  await take(friend);
  onFile = () => {};
  expect(crashes.length).toBeGreaterThan(1);

  for (const dataFolder of crashes) {
    await server.stop();
    server = new GameServer({ dataFolder });
    await server.start();
    for (const { uid, token } of [late, friend]) {
      await take(await Object.assign(new Collector(server.address), { uid, token }).join());
    }
    expect(server.accounts.all().filter((account) => isGranted(account, claim))).toHaveLength(1);
  }
});

test('grants all rewards of a gift code at the next try if the disk was full', async () => {
  const player = await new Collector(server.address).begin(1);
  server.controls.writeCode('CARD', { rewards: '1205003', uses: 1 });
  const request = player.request(make(NcCdKeyRewardSchema, { cdKey: 'CARD' }));
  const send = async () => {
    const reply = await player.send(encode(NcMessageSchema, request), request.head?.msgId ?? '');
    return [reply?.bodies[0]?.errCode, server.accounts.find(player.uid)?.storeCards.length];
  };
  isFull = true;
  expect(await send()).toEqual([EnErrorCode.CODE_SYSTEM_ERROR, 0]);
  isFull = false;
  expect(await send()).toEqual([EnErrorCode.CODE_SUCCESS, 1]);
  expect(await send()).toEqual([EnErrorCode.CODE_SUCCESS, 1]);
});
