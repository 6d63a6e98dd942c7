/*
 * Loads one asset from "resources" directly through the engine, using the bundle information for
 * names and hashes.
 */
import type { AssetKind } from '#engine/assets/Asset';
import type { AssetOfKind } from '#engine/assets/assets';
import { engine } from '#engine/Engine';
import { AssetBundleInfoChecker } from './AssetBundleInfoChecker';

/** Loads an asset from the bundle "resources". It works before the managers exist. */
export async function loadResource<K extends AssetKind>(path: string, kind: K): Promise<AssetOfKind[K]> {
  const info = AssetBundleInfoChecker.assetBundleInfoForName('resources');
  const needed = (info?.deps ?? []).map((name) => AssetBundleInfoChecker.assetBundleInfoForName(name));
  // The bundles that "resources" depends on are loaded in parallel and must be complete before it
  // is opened. Names without bundle information are skipped.
  await Promise.all(needed.map((each) => each && engine.assets.loadBundle(each.name, each.md5)));
  const bundle = await engine.assets.loadBundle('resources', info?.md5 ?? '');
  return bundle.load(path, kind);
}
