/*
 * Boots the engine and the framework on a `HeadlessHost` and lets tests control loading and time.
 * The constructor builds the scene with its layers, adds the managers and replaces the loading
 * methods of `AssetsManager`, so that requests end in the `prefabs` map or in the content files.
 * Loads in progress are kept in `pendingFiles`, and `frames` waits for them before it moves time
 * on. This keeps the result of a test independent of how fast files are read.
 */
import type { Asset } from '#engine/assets/Asset';
import { BitmapFont, JsonAsset, Prefab, SpineData, SpriteAtlas, SpriteFrame } from '#engine/assets/assets';
import { splitAtlasFrame } from '#engine/assets/formats';
import { BlockInput } from '#engine/components/BlockInput';
import { Button } from '#engine/components/Button';
import { Label } from '#engine/components/Label';
import { Opacity } from '#engine/components/Opacity';
import { Sprite } from '#engine/components/Sprite';
import { engine } from '#engine/Engine';
import { type Point, ZERO } from '#engine/math';
import { Node } from '#engine/Node';
import { compilePrefab, componentOf, type NodeDraft, node, part } from '#engine/prefab/builder';
import { type AssetRef, assetKey } from '#engine/prefab/PrefabData';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { RecyclePoolManager } from '#framework/assets/RecyclePoolManager';
import { PromiseError } from '#framework/async/PromiseError';
import type { BaseController } from '#framework/classes/BaseController';
import type { BaseManager } from '#framework/classes/BaseManager';
import type { NewClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { Logger, LoggerLevel } from '#framework/host/Logger';
import { PrefUtils } from '#framework/host/PrefUtils';
import { connectHost } from '#framework/host/ports';
import { TickManager } from '#framework/time/TickManager';
import { TimerManager } from '#framework/time/TimerManager';
import { BaseViewController } from '#framework/views/BaseViewController';
import { Loading } from '#framework/views/Loading';
import { LoadingManager } from '#framework/views/LoadingManager';
import { LAYER_NODES, MainUI } from '#framework/views/MainUI';
import { Mask } from '#framework/views/Mask';
import { MaskManager } from '#framework/views/MaskManager';
import { Tips } from '#framework/views/Tips';
import { TipsManager } from '#framework/views/TipsManager';
import { ViewManager } from '#framework/views/ViewManager';
import { jsonOf, templateOf } from './contentFiles';
import { HeadlessHost } from './HeadlessHost';

/**
 * Runs the framework without a screen, for tests. Prefabs come from memory or from content/prefabs. Game time passes
 * only in `frames` and `seconds`.
 */
export class Stage {
  /**
   * `true` keeps errors off the console. They are still recorded, and `logTexts` returns them.
   */
  readonly host = new HeadlessHost(true);
  readonly entry: Entry;
  private readonly prefabs = new Map<string, Prefab>();
  /**
   * Checked before the content files, so a path listed here fails even if its file exists.
   */
  private readonly missingPaths = new Set<string>();
  /** Files that are being loaded. Each frame waits for them. */
  private readonly pendingFiles = new Set<Promise<unknown>>();

  constructor() {
    // Comes first, because the scene below takes its size from `engine.screen`.
    engine.boot(this.host);
    connectHost(this.host);
    // This cache is static and outlives a stage, so values from an earlier test would otherwise
    // show up here.
    PrefUtils.prefCache.clear();
    Logger.setLogLevel(LoggerLevel.WARN);
    this.entry = new Entry();
    const scene = new Node('main');
    scene.size = engine.screen.visibleSize;
    // Puts the centre of the scene at half its size: a scene of 750 by 1334 lies at (375, 667).
    scene.position = { x: scene.width / 2, y: scene.height / 2 };
    const layers = scene.addComponent(MainUI);
    for (const [, name] of LAYER_NODES) {
      const layer = new Node(name);
      layer.size = scene.size;
      scene.addChild(layer);
      // `MainUI` also holds each layer in a field of the same name.
      layers[name] = layer;
    }
    engine.root.addChild(scene);
    this.entry.screen = {
      // A layer without a container falls back to the scene itself.
      containerForLayer: (layer) => MainUI.uiContainerForLayer(layer) ?? scene,
      capture: () => undefined,
    };
    const firstManagers: readonly NewClass<BaseManager>[] = [
      AssetsManager,
      TimerManager,
      EventManager,
      ViewManager,
      RecyclePoolManager,
      MaskManager,
    ];
    for (const type of firstManagers) this.entry.addManager(type);
    this.entry.getManager(TimerManager)?.setupTimer();
    const assets = this.entry.getManager(AssetsManager);
    if (assets) {
      assets.loadPrefabAsync = (path) => this.load(path);
      assets.loadJsonAsync = async (path) => this.loadJson(path);
      // Succeeds for every path with an empty skeleton, so `makeUnavailable` has no effect on it.
      assets.loadSpineAsync = async (path) => new SpineData(path, new Map(), [], undefined).addRef();
    }
    const pools = this.entry.getManager(RecyclePoolManager);
    // The common prefabs are registered and given to the pools before the remaining managers are
    // added, so they are available when those start.
    for (const [path, draft] of COMMON) {
      this.prefab(path, draft);
      pools?.setRecyclePrefab(path, this.getPrefab(path));
    }
    const otherManagers: readonly NewClass<BaseManager>[] = [LoadingManager, TickManager, TipsManager];
    for (const type of otherManagers) this.entry.addManager(type);
  }

  /** Registers a prefab under this path. Its pictures, fonts and skeletons are replaced by blank ones. */
  prefab(path: string, draft: NodeDraft): void {
    const data = compilePrefab(path, draft);
    // A reference to a prefab that is not registered yet is left out of the map, so referenced
    // prefabs must be registered first.
    const references = data.assets.flatMap((ref): [string, Asset][] => {
      const asset = this.createBlankAsset(ref);
      return asset ? [[assetKey(ref), asset]] : [];
    });
    this.prefabs.set(path, new Prefab(path, data, new Map(references)));
  }

  /** Creates a controller and initialises it as the game does at its start. */
  controller<T extends BaseController>(type: NewClass<T>): T {
    const controller = this.entry.addController(type);
    const views = this.entry.getManager(ViewManager);
    // Other controllers are returned without this step.
    if (controller instanceof BaseViewController && views) controller.gm_init(views);
    return controller;
  }

  /** Makes a prefab or JSON file fail to load, until the returned function is called. */
  makeUnavailable(path: string): () => void {
    // Remembers a registered prefab so that the returned function can put it back. A path that was
    // never registered just becomes loadable from the content files again.
    const prefab = this.prefabs.get(path);
    this.prefabs.delete(path);
    this.missingPaths.add(path);
    return () => {
      this.missingPaths.delete(path);
      if (prefab) this.prefabs.set(path, prefab);
    };
  }

  /** Runs this many frames. Before each frame, waits until all files are loaded. */
  async frames(count = 1, dt = 1 / 60): Promise<void> {
    for (let frame = 0; frame < count; frame++) {
      // Gives code that has just been resumed a chance to start its loads, so that they are in
      // `pendingFiles` before the check.
      await flushPromises();
      // Loops because a finished file can start further loads. `allSettled` leaves a failed load
      // to whoever requested it instead of failing the frame.
      while (this.pendingFiles.size) await Promise.allSettled([...this.pendingFiles]);
      this.entry.update(dt);
      engine.step(dt);
      this.entry.lateUpdate(dt);
    }
    // Lets promises resolved by the last frame continue before the caller looks at the result.
    await flushPromises();
  }

  seconds(seconds: number): Promise<void> {
    // Rounds to whole frames at 60 per second: 0.3 s is 18 frames, and less than 1/120 s is none.
    return this.frames(Math.round(seconds * 60));
  }

  /** Taps at a position in world coordinates, by default at (0, 0). */
  tap(location: Point = ZERO): void {
    const finger = { id: 1, location, screen: location };
    // Press and release happen at the same place with no frame between them.
    engine.touches.start(finger);
    engine.touches.end(finger);
  }

  logTexts(level: string): string[] {
    return this.host.logEntries.filter((line) => line.level === level).map(({ words }) => words.join(' '));
  }

  private createBlankAsset({ kind, $asset: path }: AssetRef): Asset | undefined {
    if (kind === 'spriteFrame') return blankFrame(path);
    if (kind === 'spine') return new SpineData(path, new Map(), [], undefined);
    if (kind === 'font') return new BitmapFont(path, SIDE, SIDE, new Map(), undefined);
    // Any other kind is looked up as a prefab and gives undefined if it is not registered.
    return kind === 'spriteAtlas' ? new SpriteAtlas(path, new Map()) : this.prefabs.get(path);
  }

  private getPrefab(path: string): Prefab {
    const prefab = this.prefabs.get(path);
    if (!prefab) throw new PromiseError(`There is no template "${path}".`);
    return prefab;
  }

  private async load(path: string): Promise<Prefab> {
    await flushPromises();
    await this.trackLoading(this.fetch(path));
    // `fetch` returns quietly when there is no file, so the error for a missing prefab comes from
    // `getPrefab`.
    return this.getPrefab(path).addRef();
  }

  private async trackLoading<T>(file: Promise<T>): Promise<T> {
    this.pendingFiles.add(file);
    try {
      return await file;
    } finally {
      // Removes the file after a failure as well. Otherwise `frames` would wait for it forever.
      this.pendingFiles.delete(file);
    }
  }

  /** Loads a prefab, after the prefabs that it refers to. */
  private async fetch(path: string): Promise<void> {
    if (this.prefabs.has(path) || this.missingPaths.has(path)) return;
    const draft = await templateOf(path);
    if (!draft) return;
    // Loads the references one after another before the prefab itself, since `prefab` links what
    // is already registered.
    for (const { kind, $asset } of compilePrefab(path, draft).assets) if (kind === 'prefab') await this.fetch($asset);
    this.prefab(path, draft);
  }

  private async loadJson(path: string): Promise<JsonAsset> {
    const json = this.missingPaths.has(path) ? undefined : await this.trackLoading(jsonOf(path));
    if (json === undefined) throw new PromiseError(`There is no file "${path}".`);
    return new JsonAsset(path, json).addRef();
  }
}

/**
 * These constants stand below the class, which works because its methods read them when a stage is
 * used, after the module has been evaluated.
 */
const SIDE = 64;
const BLANK = { width: SIDE, height: SIDE, image: undefined };
/**
 * An untrimmed picture: the full size equals the visible size and the offsets are zero.
 */
const BLANK_SHAPE = {
  x: 0,
  y: 0,
  width: SIDE,
  height: SIDE,
  resolution: 1,
  trimX: 0,
  trimY: 0,
  fullWidth: SIDE,
  fullHeight: SIDE,
};

export const blankFrame = (path: string): SpriteFrame =>
  new SpriteFrame(path, BLANK, BLANK_SHAPE, splitAtlasFrame(path)?.frame);

/**
 * These nodes are constants because the prefabs below use the same object twice, as a child and as
 * the target of a component's property.
 */
const dimNode = node('dim', { size: [2000, 3000] }, [part(Sprite), part(Opacity), part(Button), part(BlockInput)]);
const pictureNode = node('snapshot', {}, [part(Sprite)]);
const labelNode = node('label', {}, [part(Label)]);

const COMMON: readonly (readonly [string, NodeDraft])[] = [
  [
    'gameassets/common-5/mask',
    node(
      'mask',
      {},
      [part(Mask, { mask: dimNode, snapshot: componentOf(pictureNode, Sprite) })],
      [pictureNode, dimNode],
    ),
  ],
  ['gameassets/common-5/loading', node('loading', {}, [part(Sprite), part(Loading)])],
  [
    'gameassets/common-5/tips_view',
    node('tips_view', {}, [part(Tips, { hintLabel: componentOf(labelNode, Label) })], [labelNode]),
  ],
];

/** Waits for a few microtasks, so that pending promises can continue. */
async function flushPromises(): Promise<void> {
  // Each turn lets waiting continuations advance by one step. A chain of more than eight awaits
  // can still be pending afterwards.
  for (let turn = 0; turn < 8; turn++) await Promise.resolve();
}
