/*
 * Checks how `RoomResourceLoader` derives paths from a room id and which downloads it deletes for
 * a room. Each test starts with a new stage and two table rows, and the shared state is reset
 * afterwards.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { VipareaModel } from '#config/generated/models';
import { fillTable } from '#data/testing/testTables';
import { engine } from '#engine/Engine';
import { AssetBundleInfoChecker } from '#framework/assets/AssetBundleInfoChecker';
import type { BundleInfo } from '#framework/assets/BundleInfo';
import { ports } from '#framework/host/ports';
import { RoomResourceLoader } from './RoomResourceLoader';
import { ROOM_1_ID, RoomStage } from './testing/RoomStage';

beforeEach(() => {
  new RoomStage();
  // Just room 8 has a `vipanimation` above 0, so it alone gets a path for its own build animation.
  fillTable(VipareaModel, [{ id: '7' }, { id: '8', vipanimation: 1 }]);
});

afterEach(() => {
  vi.restoreAllMocks();
  // A plain assignment to shared state, which `restoreAllMocks` does not undo.
  ports.downloads = undefined;
  engine.reset();
});

// Room 9 is in neither group that the loader checks for, so it falls through to the cup folder.
it.each([
  [ROOM_1_ID, 'remote/-rooms/-room1060001/', ''],
  ['7', 'remote/-activityroom/-room7/', ''],
  ['8', 'remote/-activityroom/-room8/', 'remote/-roombuildanim/8/build_animation'],
  ['9', 'remote/-cuproom/-room9/', ''],
])('finds the folder of room %s', (roomId, directory, buildAnimation) => {
  expect(RoomResourceLoader.roomResourceDirectoryWithId(roomId)).toBe(directory);
  expect(RoomResourceLoader.getBuildAnimPrefabPath(roomId)).toBe(buildAnimation);
});

it('deletes only the downloaded files of one room', () => {
  const bundles = ['bg', 'icons', 'spines_sofa', 'spines_floor'].map((name) => `remote_rooms_room1060001_${name}`);
  // The ids differ in the last digit alone, which would expose a prefix cut too short.
  const others = ['remote_rooms_room1060002_bg', 'remote_rooms_room1060002_spines_sofa', 'gameassets_room'];
  const kept = new Set([...bundles, ...others]);
  vi.spyOn(AssetBundleInfoChecker, 'assetBundleInfoForName').mockReturnValue({} as BundleInfo);
  ports.downloads = {
    // Builds a new array on each call, so removing a file does not disturb a loop that is already
    // running.
    files: () => [...kept].map((bundle) => ({ path: bundle, bundle })),
    remove: (path) => void kept.delete(path),
  };
  RoomResourceLoader.deleteAllAssetBundleForRoomId(ROOM_1_ID);
  expect([...kept]).toEqual(others);
});
