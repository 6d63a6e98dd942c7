import type { Prefab } from '#engine/assets/assets';
import { engine } from '#engine/Engine';
import { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { EntryBoot } from '#framework/boot/EntryBoot';
import { LAYER_NODES, MainUI } from '#framework/views/MainUI';
import { SafeAreaSwizzle } from '#framework/widgets/SafeAreaSwizzle';
import { WorkManager } from '#platform/WorkManager';
import { HotUpdateChecker } from './HotUpdateChecker';
import { HotUpdateScene, Scene } from './HotUpdateScene';

/** Creates a node that covers the visible area, even if the size of the screen changes. Its anchor is in the middle. */
function createFullScreenNode(name: string): Node {
  const node = new Node(name);
  const fillScreen = () => {
    node.size = engine.screen.visibleSize;
    if (node.parent === engine.root) node.position = { x: node.width / 2, y: node.height / 2 };
  };
  fillScreen();
  engine.events.on('resize', fillScreen, node);
  return node;
}

/** Creates the first scene. It loads the lists of bundles, and then opens the main scene. */
function createFirstScene(): Node {
  const root = createFullScreenNode(Scene.HotUpdate);
  root.position = { x: root.width / 2, y: root.height / 2 };
  root.addComponent(HotUpdateChecker);
  root.addComponent(HotUpdateScene);
  return root;
}

/** Creates the main scene: the layers of the game, the loading screen, and the node that starts the game. */
function createMainScene(splash: Prefab): Node {
  const root = createFullScreenNode(Scene.Main);
  root.position = { x: root.width / 2, y: root.height / 2 };
  const layers = root.addComponent(MainUI);
  for (const [, name] of LAYER_NODES) {
    const layer = createFullScreenNode(name);
    root.addChild(layer);
    layers[name] = layer;
    // Adds the loading screen above the pages of the game and below its messages.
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
    // The prefab stays loaded until its bundle is released.
    splash = (await loadSplash()).addRef();
  };
  engine.registerScene(Scene.HotUpdate, createFirstScene);
  engine.registerScene(Scene.Main, () => {
    if (!splash) throw new Error('The loading screen was not loaded before the main scene.');
    return createMainScene(splash);
  });
}
