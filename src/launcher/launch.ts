import type { Prefab } from '#engine/assets/assets';
import { engine } from '#engine/Engine';
import type { Host } from '#engine/Host';
import { AssetBundleInfoChecker } from '#framework/assets/AssetBundleInfoChecker';
import { EntryBoot } from '#framework/boot/EntryBoot';
import { Game } from '#game/Game';
import '#game/everything';
import './AgePrompt';
import './AgePromptView';
import './MainScene';
import { Scene } from './HotUpdateScene';
import { registerScenes } from './scenes';
import { showFailure } from './startFailure';

/** Starts the game on a host whose engine is booted and whose ports are connected. */
export function launch(_host: Host): void {
  EntryBoot.onFailure = (_error, retry) => showFailure(retry);
  Game.onFailure = () => showFailure();
  registerScenes(loadSplash);
  engine.loadScene(Scene.HotUpdate);
}

const SPLASH = 'gameassets_loading';

/** Comes before the managers do, so it is loaded by hand, with what it needs. */
async function loadSplash(): Promise<Prefab> {
  const info = AssetBundleInfoChecker.assetBundleInfoForName(SPLASH);
  if (!info) throw new Error(`The list of bundles does not name "${SPLASH}".`);
  const needed = info.deps.map((name) => AssetBundleInfoChecker.assetBundleInfoForName(name));
  await Promise.all(needed.map((each) => each && engine.assets.loadBundle(each.name, each.md5)));
  const bundle = await engine.assets.loadBundle(SPLASH, info.md5);
  return bundle.load('start_scene', 'prefab');
}
