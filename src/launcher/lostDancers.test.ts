/*
 * Checks that the loading screen's prefab stays valid when the skeleton of the dancers cannot be
 * loaded. The test boots a headless engine whose source answers only requests for an index,
 * connects the host, and then adds the timer and asset managers, so that the main scene finds them
 * when it starts. Time moves only through the explicit steps at the end.
 */
import { expect, test, vi } from 'vitest';
import type { BundleIndex } from '#engine/assets/formats';
import { Skeleton } from '#engine/components/Skeleton';
import { engine } from '#engine/Engine';
import { Node } from '#engine/Node';
import { compilePrefab, node } from '#engine/prefab/builder';
import { AssetBundleInfoChecker } from '#framework/assets/AssetBundleInfoChecker';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { BundleInfo } from '#framework/assets/BundleInfo';
import { Entry } from '#framework/Entry';
import { connectHost } from '#framework/host/ports';
import { TimerManager } from '#framework/time/TimerManager';
import { HeadlessAssets } from '#hosts/headless/HeadlessAssets';
import { HeadlessHost } from '#hosts/headless/HeadlessHost';
import { MainScene } from './MainScene';

const LOADING = 'gameassets_loading';
/**
 * The skeleton names lost.json, for which the source returns undefined, so loading the dancers
 * must fail. The prefab is in the same bundle, so a release that went too far would reach it.
 */
const index: BundleIndex = {
  format: 1,
  name: LOADING,
  assets: {
    prefab: { start_scene: compilePrefab('start_scene', node('start_scene', {}, [])) },
    spine: {
      BallDancePeople: { skeleton: { file: 'lost.json', size: 1 }, atlas: '', pages: [], animations: {}, skins: [] },
    },
  },
};

test('a failed load of the dancers releases nothing of the loading screen', async () => {
  const source = new HeadlessAssets((url) => (url.endsWith('index.json') ? JSON.stringify(index) : undefined));
  const host = Object.assign(new HeadlessHost(true), { assets: source });
  engine.boot(host);
  connectHost(host);
  const info = new BundleInfo(`${LOADING}|1|[]`);
  // Each bundle name gets this same info, so no list of bundles has to be loaded.
  vi.spyOn(AssetBundleInfoChecker, 'assetBundleInfoForName').mockReturnValue(info);
  const entry = new Entry();
  entry.addManager(TimerManager).setupTimer();
  entry.addManager(AssetsManager).startReleaseLoop();

  const bundle = await engine.assets.loadBundle(LOADING, '1');
  const screen = (await bundle.load('start_scene', 'prefab')).addRef();
  const scene = new Node('start_scene').addComponent(MainScene);
  scene.role = new Node('dancers').addComponent(Skeleton);
  MainScene.onGameStart();
  // The second request shows that the first attempt has failed and was repeated. Stepping earlier
  // would check the prefab before the failure had any effect.
  await vi.waitFor(() => expect(source.requestedUrls.filter((url) => url.endsWith('lost.json'))).toHaveLength(2));
  for (let second = 0; second < 20; second++) engine.step(1);
  expect(screen.isValid).toBe(true);
});
