/*
 * Checks that `RetriedAsset` withholds an asset released during its download, and still gives it
 * back to `AssetsManager`.
 */
import { expect, test, vi } from 'vitest';
import { SpriteAtlas } from '#engine/assets/assets';
import { Stage } from '#hosts/headless/Stage';
import { AssetsManager } from './AssetsManager';
import { RetriedAsset } from './RetriedAsset';

test('returns no asset if it was released while loading, and releases it once', async () => {
  const assets = new Stage().entry.getManager(AssetsManager) ?? expect.fail();
  const atlas = new SpriteAtlas('map', new Map());
  vi.spyOn(assets, 'loadAtlasAsync').mockResolvedValue(atlas);
  const release = vi.spyOn(assets, 'releaseAsset');
  const file = new RetriedAsset('spriteAtlas', 'map');
  const early = file.load();
  file.release();
  // The first `release` has already cleared the stored load, so this one finds nothing to give
  // back.
  file.release();
  expect([await early, release.mock.calls]).toEqual([undefined, [['map', 'spriteAtlas']]]);
  // This call belongs to a new generation, so it gets the atlas.
  expect(await file.load()).toBe(atlas);
});
