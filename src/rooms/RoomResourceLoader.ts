import type { AssetKind } from '#engine/assets/Asset';
import type { Prefab, SpineData, SpriteAtlas } from '#engine/assets/assets';
import { assetLocationOf } from '#engine/assets/formats';
import { engine } from '#engine/Engine';
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import type { NodeData, PrefabData } from '#engine/prefab/PrefabData';
import { AssetBundleInfoChecker } from '#framework/assets/AssetBundleInfoChecker';
import { AssetsManager, type LoadProgress } from '#framework/assets/AssetsManager';
import { openBundleOf } from '#framework/assets/openBundleOf';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/Logger';
import { PromiseError } from '#framework/PromiseError';
import { ports } from '#framework/ports';
import { RoomConfigController } from './config/RoomConfigController';

const RemoteMainRoomResFolder = 'remote/-rooms';
const RemoteActivityRoomResFolder = 'remote/-activityroom';
const RemoteCupRoomResFolder = 'remote/-cuproom';
const RemoteChapterResFolder = 'remote/-chapterResource';
const NormalRoomBuildAnimPrefabPath = 'remote/-roombuildanim/normal/';
const RoomBuildAnimDirPath = 'remote/-roombuildanim/';
const BuildAnimName = 'build_animation';

function assets(): AssetsManager {
  const manager = Entry.getManager(AssetsManager);
  if (!manager) throw new PromiseError('There is no asset manager to load a room with.');
  return manager;
}

/** Loads what one room is made of, keeps it while the room is on the screen, and gives it back afterwards. */
export class RoomResourceLoader {
  private static readonly loaders = new Map<string, RoomResourceLoader>();
  private static normalBuildAnim: Node | undefined;

  private base: Promise<Prefab> | undefined;
  private readonly skeletons = new Map<string, Promise<SpineData>>();
  private readonly pictures = new Map<string, Promise<SpriteAtlas>>();
  private roomBuildAnim: Node | undefined;

  private constructor(readonly roomId: string) {}

  static roomLoaderWithId(roomId: string): RoomResourceLoader {
    const known = RoomResourceLoader.loaders.get(roomId);
    if (known) return known;
    const loader = RoomResourceLoader.createRoomLoaderForId(roomId);
    RoomResourceLoader.loaders.set(roomId, loader);
    return loader;
  }

  static createRoomLoaderForId(roomId: string): RoomResourceLoader {
    return new RoomResourceLoader(roomId);
  }

  static releaseRoomLoader(loader: RoomResourceLoader | string): void {
    const roomId = typeof loader === 'string' ? loader : loader.roomId;
    RoomResourceLoader.loaders.get(roomId)?.release();
    RoomResourceLoader.loaders.delete(roomId);
  }

  static roomResourceDirectoryWithId(roomId: string): string {
    const folder = RoomConfigController.isMainRoom(roomId)
      ? RemoteMainRoomResFolder
      : RoomConfigController.isActivityRoom(roomId)
        ? RemoteActivityRoomResFolder
        : RemoteCupRoomResFolder;
    return `${folder}/-room${roomId}/`;
  }

  static roomResourcePathWithId(roomId: string, subPath: string): string {
    return RoomResourceLoader.roomResourceDirectoryWithId(roomId) + subPath;
  }

  static roomPrefabPathWithId(roomId: string): string {
    return RoomResourceLoader.roomResourcePathWithId(roomId, 'bg/room');
  }

  static roomBuildIconAtlas(roomId: string): string {
    return RoomResourceLoader.roomResourcePathWithId(roomId, 'icons/icons');
  }

  // The folders are really called so.
  static chapterResourceWithId(chapter: string): string {
    return `${RemoteChapterResFolder}/chapater${chapter}/highlight`;
  }

  static chapterGrayResourceWithId(chapter: string): string {
    return `${RemoteChapterResFolder}/chapater${chapter}gray/gray`;
  }

  static chapterItemResourceWithId(chapter: string): string {
    return `${RemoteChapterResFolder}/chapater${chapter}icon/texture`;
  }

  /** Empty for a room without a build animation of its own; only rooms of events have one. */
  static getBuildAnimPrefabPath(roomId: string): string {
    const own = (RoomConfigController.getActivityRoomConfig(roomId)?.vipanimation ?? 0) > 0;
    return own ? `${RoomBuildAnimDirPath}${roomId}/${BuildAnimName}` : '';
  }

  /** One for all rooms; after a failure the next build tries again. */
  static async loadNormalBuildAnimNode(): Promise<Node | undefined> {
    if (!RoomResourceLoader.normalBuildAnim?.isValid) {
      RoomResourceLoader.normalBuildAnim = await loadNode(NormalRoomBuildAnimPrefabPath + BuildAnimName);
    }
    return RoomResourceLoader.normalBuildAnim;
  }

  /** Frees the space of a room that the player won't see soon. Hosts without a store of downloads have nothing to free. */
  static deleteAllAssetBundleForRoomId(roomId: string): void {
    const { downloads } = ports;
    const manager = Entry.getManager(AssetsManager);
    if (!downloads || !manager) return;
    const directory = RoomResourceLoader.roomResourceDirectoryWithId(roomId);
    for (const folder of ['bg', 'icons']) {
      const name = manager.bundleNameFromDirectory(directory + folder);
      if (!name || !AssetBundleInfoChecker.assetBundleInfoForName(name)) continue;
      const file = downloads.files().find(({ bundle }) => bundle?.startsWith(name));
      if (!file) continue;
      Logger.info(`Delete room ${file.bundle} asset bundle.`);
      downloads.remove(file.path);
    }
    const spines = manager.bundleNameFromDirectory(`${directory}-spines/any`).replace(/_[^_]*$/, '');
    for (const { path, bundle } of downloads.files()) {
      if (!spines || !bundle?.startsWith(spines)) continue;
      Logger.info(`Delete room ${bundle} spine asset bundle.`);
      downloads.remove(path);
    }
  }

  /** Loaded once; a failure is forgotten, so that it can be tried again. */
  loadRoomBasePrefab(onProgress?: LoadProgress): Promise<Prefab> {
    this.base ??= assets()
      .loadPrefabAsync(RoomResourceLoader.roomPrefabPathWithId(this.roomId), onProgress)
      .catch((error: unknown) => {
        this.base = undefined;
        throw error;
      });
    return this.base;
  }

  /** Fetches a room with its furniture before it is shown; what cannot be had yet comes later. */
  async preload(): Promise<void> {
    const arrive = await this.startPreload();
    await arrive();
  }

  /** The same, but it answers as soon as all is on its way: what others ask for from then on comes after it. */
  async startPreload(): Promise<() => Promise<void>> {
    const base = this.loadRoomBasePrefab();
    // Whoever waits for the bundle first hears of it then.
    base.catch(() => undefined);
    const { root } = (await this.prefabDataFromBundle()) ?? (await base).data;
    const figures: Promise<unknown>[] = [];
    await Promise.allSettled(
      spinePathsIn(root).map(async (path) => {
        // Bundles that are asked for by themselves need not queue for one of the few places.
        if (!this.skeletons.has(path)) await openBundleOf(path);
        const figure = this.loadRoomObjectSpine(path);
        figure.catch(() => undefined);
        figures.push(figure);
      }),
    );
    return async () => {
      await Promise.allSettled(figures);
      await base;
    };
  }

  /** The room's bundle names the furniture before any of its own pictures has come. */
  private async prefabDataFromBundle(): Promise<PrefabData | undefined> {
    const path = RoomResourceLoader.roomPrefabPathWithId(this.roomId);
    const { bundle = '', inside = '' } = assetLocationOf(path) ?? {};
    await openBundleOf(path);
    return engine.assets.bundle(bundle)?.stored('prefab', inside);
  }

  releaseRoomBasePrefab(): void {
    releaseWhenLoaded(this.base, RoomResourceLoader.roomPrefabPathWithId(this.roomId), 'prefab');
    this.base = undefined;
  }

  loadRoomObjectSpine(path: string, onProgress?: LoadProgress): Promise<SpineData> {
    const known = this.skeletons.get(path);
    if (known) return known;
    const loading = assets()
      .loadSpineAsync(path, onProgress)
      .catch((error: unknown) => {
        this.skeletons.delete(path);
        throw error;
      });
    this.skeletons.set(path, loading);
    return loading;
  }

  releaseRoomObjectSkeletonData(path: string): void {
    releaseWhenLoaded(this.skeletons.get(path), path, 'spine');
    this.skeletons.delete(path);
  }

  /** One of the atlases beside the furniture, by its name. */
  loadPictures(name: string): Promise<SpriteAtlas> {
    const path = RoomResourceLoader.roomResourcePathWithId(this.roomId, `textures/${name}`);
    const loading =
      this.pictures.get(path) ??
      assets()
        .loadAtlasAsync(path)
        .catch((error: unknown) => {
          this.pictures.delete(path);
          throw error;
        });
    this.pictures.set(path, loading);
    return loading;
  }

  releasePictures(): void {
    for (const [path, loading] of this.pictures) releaseWhenLoaded(loading, path, 'spriteAtlas');
    this.pictures.clear();
  }

  async loadBuildAnimPrefab(): Promise<Node | undefined> {
    const path = RoomResourceLoader.getBuildAnimPrefabPath(this.roomId);
    if (!path) return RoomResourceLoader.loadNormalBuildAnimNode();
    if (!this.roomBuildAnim?.isValid) this.roomBuildAnim = await loadNode(path);
    return this.roomBuildAnim;
  }

  /** Gives back exactly what this room has taken: others may still show the same figures. */
  release(): void {
    this.releaseRoomBasePrefab();
    for (const path of [...this.skeletons.keys()]) this.releaseRoomObjectSkeletonData(path);
    this.releasePictures();
    if (this.roomBuildAnim) {
      this.roomBuildAnim.destroy();
      assets().releaseAsset(RoomResourceLoader.getBuildAnimPrefabPath(this.roomId), 'prefab');
    }
    this.roomBuildAnim = undefined;
  }
}

const spinePathsIn = ({ components = [], children = [] }: NodeData): string[] => [
  ...components.flatMap(({ fields }) => (typeof fields?.spinePath === 'string' ? [fields.spinePath] : [])),
  ...children.flatMap(spinePathsIn),
];

/** Also what is still on its way. */
function releaseWhenLoaded(loading: Promise<unknown> | undefined, path: string, kind: AssetKind): void {
  loading?.then(
    () => assets().releaseAsset(path, kind),
    () => undefined,
  );
}

async function loadNode(path: string): Promise<Node | undefined> {
  try {
    return instantiate(await assets().loadPrefabAsync(path));
  } catch (error) {
    Logger.error(`The build animation "${path}" could not be loaded.`, error);
    return undefined;
  }
}
