/*
 * Follows a played save from its creation to a running game server. The first test grows a player
 * to level 3, changes the save with `prepareSave`, starts a server with it and compares what a new
 * guest gets with the options. The second test asks for a level out of range.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { OPERATION_LOG_PART } from '#data/models/saveParts';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { decode } from '#schema/codec';
import { UserDataSchema } from '#schema/pb';
import { GameServer } from '#server/GameServer';
import { splitSave } from '#server/save/saveParts';
import { TestPlayer } from '#server/testing/TestPlayer';
import { loadPlayedSave } from './cachedSave';
import { createSaves } from './createSaves';
import { prepareSave } from './prepareSave';

/**
 * Unix time in seconds, as `prepareSave` expects it. `createSaves` takes milliseconds, hence the
 * factor 1000 below.
 */
const NOW = 1_800_000_000;
/**
 * So many items that the board cannot take them all, which also tests the way for items without a
 * free cell.
 */
const MORE_THAN_CELLS = 70;

test('lets a new guest start with the save that the options describe', async () => {
  const saves = new Map<number, Uint8Array>();
  await createSaves(3, (NOW - 3600) * 1000, (level, save) => saves.set(level, save));
  expect([...saves.keys()]).toEqual([1, 2, 3]);
  const grown = splitSave(decode(UserDataSchema, saves.get(3) ?? new Uint8Array()));
  const options = {
    guidesDone: true,
    resources: new Map([[ResourceType.Star, 40]]),
    items: Array(MORE_THAN_CELLS).fill('10111'),
    cards: 0,
  };
  const played = prepareSave(grown, options, NOW);
  // The first value proves that the grown save had a log at all. Without it, the second would
  // prove nothing.
  expect([grown.has(OPERATION_LOG_PART), played.has(OPERATION_LOG_PART)]).toEqual([true, false]);

  const dataFolder = mkdtempSync(join(tmpdir(), 'players-'));
  const server = new GameServer({ dataFolder, played });
  await server.start();
  try {
    const guest = await new TestPlayer(server.address).join();
    expect(guest.state?.player.userInfo.isNew).toBe(false);
    const { data } = await guest.save();
    expect(data?.playerData).toMatchObject({ level: 3, noviceGuideOver: true });
    const tutorials = ['StoreChecker', 'GoddessDayEnterChecker', 'LeaveSceneChecker', 'BalloonBingeChecker'];
    expect(data?.playerData?.finishGuide).toEqual(expect.arrayContaining(tutorials));
    expect(data?.resourceData?.resMap.find(({ type }) => type === ResourceType.Star)?.value).toBe(40);
    const given = data?.boardData?.grids.filter(({ item }) => item?.id === '10111').length ?? 0;
    const waiting = data?.propertyData?.unclaimedDatas.find(({ itemId }) => itemId === '10111')?.count ?? 0;
    // Items may only wait outside the board if no cell is free.
    expect(data?.boardData?.grids.every(({ item }) => item?.id)).toBe(true);
    // The grown save can already hold this item. With 2 of them on its board, 72 must be found in
    // the end.
    const before = decode(UserDataSchema, saves.get(3) ?? new Uint8Array()).boardData?.grids ?? [];
    expect(given + waiting).toBe(MORE_THAN_CELLS + before.filter(({ item }) => item?.id === '10111').length);
  } finally {
    // The server uses this folder, so it stops before the folder is deleted.
    await server.stop();
    rmSync(dataFolder, { recursive: true });
  }
});

test('names the possible levels if no player can reach the given one', async () => {
  await expect(loadPlayedSave(44)).rejects.toThrow('--level must be between 1 and 41.');
});
