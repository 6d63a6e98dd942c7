import type { Prefab } from '#engine/assets/assets';
import { engine } from '#engine/Engine';
import { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { EntryBoot } from '#framework/boot/EntryBoot';
import { MainUI } from '#framework/views/MainUI';
import { SafeAreaSwizzle } from '#framework/widgets/SafeAreaSwizzle';
import { WorkManager } from '#platform/WorkManager';
import { HotUpdateChecker } from './HotUpdateChecker';
import { HotUpdateScene, Scene } from './HotUpdateScene';

const LAYERS = [
  'rootUIContainer',
  'contentUIContainer',
  'popupUIContainer',
  'animationUIContainer',
  'guideUIContainer',
  'topUIContainer',
  'supremeUIContainer',
] as const;

/** A node that covers the visible area, its anchor in the middle, whatever size that takes. */
function screenWide(name: string): Node {
  const node = new Node(name);
  const cover = () => {
    node.size = engine.screen.visibleSize;
    if (node.parent === engine.root) node.position = { x: node.width / 2, y: node.height / 2 };
  };
  cover();
  engine.events.on('resize', cover, node);
  return node;
}

/** The first scene shows at most a picture: a page already looks like the game. */
function hotUpdate(): Node {
  const root = screenWide(Scene.HotUpdate);
  root.position = { x: root.width / 2, y: root.height / 2 };
  root.addComponent(HotUpdateChecker);
  root.addComponent(HotUpdateScene);
  return root;
}

/** The layers of the game, the loading screen over them, and the node from which everything starts. */
function main(splash: Prefab): Node {
  const root = screenWide(Scene.Main);
  root.position = { x: root.width / 2, y: root.height / 2 };
  const layers = root.addComponent(MainUI);
  for (const name of LAYERS) {
    const layer = screenWide(name);
    root.addChild(layer);
    layers[name] = layer;
    // The loading screen lies over the game, and under its tips.
    if (name === 'guideUIContainer') root.addChild(instantiate(splash));
  }
  root.addComponent(WorkManager);
  const entry = new Node('Entry');
  entry.addComponent(SafeAreaSwizzle);
  entry.addComponent(EntryBoot);
  root.addChild(entry);
  return root;
}

export function registerScenes(loadSplash: () => Promise<Prefab>): void {
  let splash: Prefab | undefined;
  HotUpdateScene.prepareMain = async () => {
    // Kept until the loading screen goes with its whole bundle.
    splash = (await loadSplash()).addRef();
  };
  engine.registerScene(Scene.HotUpdate, hotUpdate);
  engine.registerScene(Scene.Main, () => {
    if (!splash) throw new Error('The loading screen was not loaded before the main scene.');
    return main(splash);
  });
}
