import { CONFIG_PATH } from '#config/ClientConfigManager';
import type { AssetKind } from '#engine/assets/Asset';
import type { Prefab } from '#engine/assets/assets';
import { bundleLocationOf } from '#engine/assets/formats';
import { engine } from '#engine/Engine';
import type { Host } from '#engine/Host';
import { AssetBundleInfoChecker } from '#framework/assets/AssetBundleInfoChecker';
import { EntryBoot } from '#framework/boot/EntryBoot';
import { StartRefusal } from '#framework/boot/StartRefusal';
import { Logger } from '#framework/host/Logger';
import { I18N_LABEL_URL, i18nManager, Language } from '#framework/texts/i18nManager';
import { MASK } from '#framework/views/MaskManager';
import { Game } from '#game/Game';
import '#game/everything';
import { isShownToPlayer } from '#net/JoinRefusal';
import { openedLinks } from '#platform/openedLinks';
import './AgePrompt';
import './AgePromptView';
import './MainScene';
import { HotUpdateScene, Scene } from './HotUpdateScene';
import { registerScenes } from './scenes';
import { showFailure } from './startFailure';

/**
 * Starts the game. The engine must be booted and `ports` must be connected before. `picture` is shown in the first
 * scene.
 */
export function launch(_host: Host, picture?: string): void {
  openedLinks.connect();
  HotUpdateScene.picture = picture;
  // A `StartRefusal` contains the text to show. If the player has already seen the reason, no further message appears.
  EntryBoot.onFailure = (error, retry) => {
    if (isShownToPlayer(error)) return;
    if (error instanceof StartRefusal) showFailure(retry, i18nManager.getLabel(error.text), error.solved);
    else showFailure(retry);
  };
  Game.onFailure = (_error, retry) => showFailure(retry);
  registerScenes(loadSplash);
  engine.loadScene(Scene.HotUpdate);
}

const SPLASH_BUNDLE = 'gameassets_loading';
/** Files that are loaded at the same time as the loading screen, because they are needed soon. */
const LOGIN_FILES = [
  [CONFIG_PATH, 'bytes'],
  [`${I18N_LABEL_URL}${Language.zh}/label/i18n_${Language.zh}`, 'json'],
  [MASK, 'prefab'],
] as const;

/** Loads the prefab of the loading screen. Cannot use the asset manager, which does not exist yet. */
async function loadSplash(): Promise<Prefab> {
  const info = AssetBundleInfoChecker.assetBundleInfoForName(SPLASH_BUNDLE);
  if (!info) throw new Error(`The list of bundles does not name "${SPLASH_BUNDLE}".`);
  for (const [path, kind] of LOGIN_FILES) {
    fetchAhead(path, kind).catch((error: unknown) => Logger.info(`"${path}" could not be loaded early.`, error));
  }
  const neededBundles = info.deps.map((name) => AssetBundleInfoChecker.assetBundleInfoForName(name));
  await Promise.all(neededBundles.map((each) => each && engine.assets.loadBundle(each.name, each.md5)));
  const bundle = await engine.assets.loadBundle(SPLASH_BUNDLE, info.md5);
  return bundle.load('start_scene', 'prefab');
}

/** Loads a file early, so that later requests find it. Does nothing if its bundle is remote. */
async function fetchAhead(path: string, kind: AssetKind): Promise<void> {
  const bundleLocation = bundleLocationOf(path);
  const info = bundleLocation && AssetBundleInfoChecker.assetBundleInfoForName(bundleLocation.name);
  if (!info || info.isRemote) return;
  const bundle = await engine.assets.loadBundle(info.name, info.md5);
  await bundle.load(bundleLocation.inside, kind);
}
