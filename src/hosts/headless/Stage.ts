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
import type { BaseController } from '#framework/BaseController';
import type { BaseManager } from '#framework/BaseManager';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/EventManager';
import { Logger, LoggerLevel } from '#framework/Logger';
import { PrefUtils } from '#framework/PrefUtils';
import { PromiseError } from '#framework/PromiseError';
import { connectHost } from '#framework/ports';
import type { NewClass } from '#framework/registry';
import { TickManager } from '#framework/TickManager';
import { TimerManager } from '#framework/TimerManager';
import { BaseViewController } from '#framework/views/BaseViewController';
import { Loading } from '#framework/views/Loading';
import { LoadingManager } from '#framework/views/LoadingManager';
import { MainUI } from '#framework/views/MainUI';
import { Mask } from '#framework/views/Mask';
import { MaskManager } from '#framework/views/MaskManager';
import { Tips } from '#framework/views/Tips';
import { TipsManager } from '#framework/views/TipsManager';
import { ViewManager } from '#framework/views/ViewManager';
import { jsonOf, templateOf } from './contentFiles';
import { HeadlessHost } from './HeadlessHost';

/**
 * The framework on a machine without a screen, for tests of views: all its managers run, templates come from memory or
 * from content/prefabs, and time passes only by `frames`.
 */
export class Stage {
  readonly host = new HeadlessHost(true);
  readonly entry: Entry;
  private readonly prefabs = new Map<string, Prefab>();
  private readonly lost = new Set<string>();
  /** Files on their way: the game's time stands still for them. */
  private readonly coming = new Set<Promise<unknown>>();

  constructor() {
    engine.boot(this.host);
    connectHost(this.host);
    PrefUtils.prefCache.clear();
    Logger.setLogLevel(LoggerLevel.WARN);
    this.entry = new Entry();
    const scene = new Node('main');
    scene.size = engine.screen.visibleSize;
    scene.position = { x: scene.width / 2, y: scene.height / 2 };
    const layers = scene.addComponent(MainUI);
    for (const name of LAYERS) {
      const layer = new Node(name);
      layer.size = scene.size;
      scene.addChild(layer);
      layers[name] = layer;
    }
    engine.root.addChild(scene);
    this.entry.screen = {
      containerForLayer: (layer) => MainUI.uiContainerForLayer(layer) ?? scene,
      capture: () => undefined,
    };
    const first: readonly NewClass<BaseManager>[] = [
      AssetsManager,
      TimerManager,
      EventManager,
      ViewManager,
      RecyclePoolManager,
      MaskManager,
    ];
    for (const type of first) this.entry.addManager(type);
    this.entry.getManager(TimerManager)?.setupTimer();
    const assets = this.entry.getManager(AssetsManager);
    if (assets) {
      assets.loadPrefabAsync = (path) => this.load(path);
      assets.loadJsonAsync = async (path) => this.loadJson(path);
      assets.loadSpineAsync = async (path) => new SpineData(path, new Map(), [], undefined).addRef();
    }
    const pools = this.entry.getManager(RecyclePoolManager);
    for (const [path, draft] of COMMON) {
      this.prefab(path, draft);
      pools?.setRecyclePrefab(path, this.need(path));
    }
    const later: readonly NewClass<BaseManager>[] = [LoadingManager, TickManager, TipsManager];
    for (const type of later) this.entry.addManager(type);
  }

  /** Makes a template known under its path; its pictures, letters and figures are blank. */
  prefab(path: string, draft: NodeDraft): void {
    const data = compilePrefab(path, draft);
    const references = data.assets.flatMap((ref): [string, Asset][] => {
      const found = this.standIn(ref);
      return found ? [[assetKey(ref), found]] : [];
    });
    this.prefabs.set(path, new Prefab(path, data, new Map(references)));
  }

  /** Makes a controller as the start of the game does. */
  controller<T extends BaseController>(type: NewClass<T>): T {
    const made = this.entry.addController(type);
    const views = this.entry.getManager(ViewManager);
    if (made instanceof BaseViewController && views) made.gm_init(views);
    return made;
  }

  /** A template or file does not come any more, until the answer is called. */
  forget(path: string): () => void {
    const known = this.prefabs.get(path);
    this.prefabs.delete(path);
    this.lost.add(path);
    return () => {
      this.lost.delete(path);
      if (known) this.prefabs.set(path, known);
    };
  }

  /** Lets frames pass; answers of loads come between them. */
  async frames(count = 1, dt = 1 / 60): Promise<void> {
    for (let frame = 0; frame < count; frame++) {
      await settled();
      while (this.coming.size) await Promise.allSettled([...this.coming]);
      this.entry.update(dt);
      engine.step(dt);
      this.entry.lateUpdate(dt);
    }
    await settled();
  }

  seconds(seconds: number): Promise<void> {
    return this.frames(Math.round(seconds * 60));
  }

  /** A finger taps there; without a place, on nothing. */
  tap(location: Point = ZERO): void {
    const finger = { id: 1, location, screen: location };
    engine.touches.start(finger);
    engine.touches.end(finger);
  }

  /** What was logged at a level, without the rest of the line's head. */
  logged(level: string): string[] {
    return this.host.logged.filter((line) => line.level === level).map(({ words }) => words.join(' '));
  }

  private standIn({ kind, $asset: path }: AssetRef): Asset | undefined {
    if (kind === 'spriteFrame') return blankFrame(path);
    if (kind === 'spine') return new SpineData(path, new Map(), [], undefined);
    if (kind === 'font') return new BitmapFont(path, SIDE, SIDE, new Map(), undefined);
    return kind === 'spriteAtlas' ? new SpriteAtlas(path, new Map()) : this.prefabs.get(path);
  }

  private need(path: string): Prefab {
    const prefab = this.prefabs.get(path);
    if (!prefab) throw new PromiseError(`There is no template "${path}".`);
    return prefab;
  }

  private async load(path: string): Promise<Prefab> {
    await settled();
    await this.wait(this.fetch(path));
    return this.need(path).addRef();
  }

  private async wait<T>(file: Promise<T>): Promise<T> {
    this.coming.add(file);
    try {
      return await file;
    } finally {
      this.coming.delete(file);
    }
  }

  /** What it refers to comes before it. */
  private async fetch(path: string): Promise<void> {
    if (this.prefabs.has(path) || this.lost.has(path)) return;
    const draft = await templateOf(path);
    if (!draft) return;
    for (const { kind, $asset } of compilePrefab(path, draft).assets) if (kind === 'prefab') await this.fetch($asset);
    this.prefab(path, draft);
  }

  private async loadJson(path: string): Promise<JsonAsset> {
    const json = this.lost.has(path) ? undefined : await this.wait(jsonOf(path));
    if (json === undefined) throw new PromiseError(`There is no file "${path}".`);
    return new JsonAsset(path, json).addRef();
  }
}

const SIDE = 64;
const BLANK = { width: SIDE, height: SIDE, image: undefined };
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

/** A picture of nothing, for everything that wants one. */
export const blankFrame = (path: string): SpriteFrame =>
  new SpriteFrame(path, BLANK, BLANK_SHAPE, splitAtlasFrame(path)?.frame);

const LAYERS = [
  'rootUIContainer',
  'contentUIContainer',
  'popupUIContainer',
  'animationUIContainer',
  'guideUIContainer',
  'topUIContainer',
  'supremeUIContainer',
] as const;

const dim = node('dim', { size: [2000, 3000] }, [part(Sprite), part(Opacity), part(Button), part(BlockInput)]);
const picture = node('snapshot', {}, [part(Sprite)]);
const words = node('label', {}, [part(Label)]);

const COMMON: readonly (readonly [string, NodeDraft])[] = [
  [
    'gameassets/common-5/mask',
    node('mask', {}, [part(Mask, { mask: dim, snapshot: componentOf(picture, Sprite) })], [picture, dim]),
  ],
  ['gameassets/common-5/loading', node('loading', {}, [part(Sprite), part(Loading)])],
  [
    'gameassets/common-5/tips_view',
    node('tips_view', {}, [part(Tips, { hintLabel: componentOf(words, Label) })], [words]),
  ],
];

/** All promises that can go on have done so. */
async function settled(): Promise<void> {
  for (let turn = 0; turn < 8; turn++) await Promise.resolve();
}
