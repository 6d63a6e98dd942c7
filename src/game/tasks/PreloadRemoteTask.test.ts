/*
 * Replaces the download with a list of requested paths and checks which event folders
 * PreloadRemoteTask asks for.
 */
import { expect, it, vi } from 'vitest';
import { prefetchRequested } from '#common/prefetchRequested';
import { AssetBundleInfoChecker } from '#framework/assets/AssetBundleInfoChecker';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { Stage } from '#hosts/headless/Stage';
import { PreloadRemoteTask } from './PreloadRemoteTask';

it('downloads the folders that running events need, if they have content', async () => {
  const stage = new Stage();
  const fetched: string[] = [];
  vi.spyOn(AssetsManager.prototype, 'preloadAssetBundle').mockImplementation(async (path) => void fetched.push(path));
  // Names without `lost` count as folders with content. So the task's fixed folders are requested
  // too, and the list is compared with `arrayContaining`.
  vi.spyOn(AssetBundleInfoChecker, 'assetBundleInfoForName').mockImplementation((name) =>
    name.includes('lost') ? undefined : ({} as never),
  );
  // Must be attached before the task runs, because the task emits the signal once while it
  // collects its folders.
  prefetchRequested.attach('Butterflies', (add) => add('remote/-butterfly/binge', 'remote/-butterfly/lost'));
  prefetchRequested.attach('Balloons', (add) => add('remote/-balloon/limit'));
  new PreloadRemoteTask().run();
  await stage.frames(2);
  expect(fetched).toEqual(expect.arrayContaining(['remote/-butterfly/binge', 'remote/-balloon/limit']));
  expect(fetched).not.toContain('remote/-butterfly/lost');
});
