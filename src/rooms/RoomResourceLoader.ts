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
import { PromiseError } from '#framework/async/PromiseError';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';
import { ports } from '#framework/host/ports';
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
  if (!manager) throw new PromiseError('The room cannot be loaded, because there is no AssetsManager.');
  return manager;
}

/** Loads and releases the prefab, skeletons and pictures of one room. */
export class RoomResourceLoader {
  private static readonly loaders = new Map<string, RoomResourceLoader>();
  private static normalBuildAnim: Node | undefined;

  private roomPrefab: Promise<Prefab> | undefined;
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

  // The folders in the content are misspelled "chapater", too.
  static chapterResourceWithId(chapter: string): string {
    return `${RemoteChapterResFolder}/chapater${chapter}/highlight`;
  }

  static chapterGrayResourceWithId(chapter: string): string {
    return `${RemoteChapterResFolder}/chapater${chapter}gray/gray`;
  }

  static chapterItemResourceWithId(chapter: string): string {
    return `${RemoteChapterResFolder}/chapater${chapter}icon/texture`;
  }

  /**
   * Returns the path of the cloud that covers furniture while it is built, if the room has its own cloud. Otherwise
   * returns "". Only rooms of events can have their own.
   */
  static getBuildAnimPrefabPath(roomId: string): string {
    const hasOwnAnimation = (RoomConfigController.getActivityRoomConfig(roomId)?.vipanimation ?? 0) > 0;
    return hasOwnAnimation ? `${RoomBuildAnimDirPath}${roomId}/${BuildAnimName}` : '';
  }

  /**
   * Loads the cloud that covers furniture while it is built, for all rooms without their own cloud. If this fails, the
   * next call tries again.
   */
  static async loadNormalBuildAnimNode(): Promise<Node | undefined> {
    if (!RoomResourceLoader.normalBuildAnim?.isValid) {
      RoomResourceLoader.normalBuildAnim = await loadNode(NormalRoomBuildAnimPrefabPath + BuildAnimName);
    }
    return RoomResourceLoader.normalBuildAnim;
  }

  /** Deletes a room's downloaded prefab, icons and skeletons, if the host stores downloads. */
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

  /** Loads the prefab only once. If this fails, the next call tries again. */
  loadRoomBasePrefab(onProgress?: LoadProgress): Promise<Prefab> {
    this.roomPrefab ??= assets()
      .loadPrefabAsync(RoomResourceLoader.roomPrefabPathWithId(this.roomId), onProgress)
      .catch((error: unknown) => {
        this.roomPrefab = undefined;
        throw error;
      });
    return this.roomPrefab;
  }

  /** Loads a room and its furniture. Resolves even if some furniture cannot be loaded. */
  async preload(): Promise<void> {
    const arrive = await this.startPreload();
    await arrive();
  }

  /** Starts to load the room and its furniture. Resolves to a function that waits until the loading has ended. */
  async startPreload(): Promise<() => Promise<void>> {
    const base = this.loadRoomBasePrefab();
    // Prevents an unhandled rejection. The caller receives the error later.
    base.catch(() => undefined);
    const { root } = (await this.prefabDataFromBundle()) ?? (await base).data;
    const skeletonLoads: Promise<unknown>[] = [];
    await Promise.allSettled(
      spinePathsIn(root).map(async (path) => {
        // Opens the bundle directly, because the queue of `AssetsManager` opens only a few bundles at the same time.
        if (!this.skeletons.has(path)) await openBundleOf(path);
        const skeletonLoad = this.loadRoomObjectSpine(path);
        skeletonLoad.catch(() => undefined);
        skeletonLoads.push(skeletonLoad);
      }),
    );
    return async () => {
      await Promise.allSettled(skeletonLoads);
      await base;
    };
  }

  /**
   * Returns the data of the room's prefab as soon as its bundle is open, before the pictures in the prefab are loaded.
   */
  private async prefabDataFromBundle(): Promise<PrefabData | undefined> {
    const path = RoomResourceLoader.roomPrefabPathWithId(this.roomId);
    const { bundle = '', inside = '' } = assetLocationOf(path) ?? {};
    await openBundleOf(path);
    return engine.assets.bundle(bundle)?.stored('prefab', inside);
  }

  releaseRoomBasePrefab(): void {
    releaseWhenLoaded(this.roomPrefab, RoomResourceLoader.roomPrefabPathWithId(this.roomId), 'prefab');
    this.roomPrefab = undefined;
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

  /** Loads an atlas from the room's folder "textures". */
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

  /** Releases only what this loader has loaded. Other views can still use the same skeletons. */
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

/** Releases an asset. If it is still loading, it is released afterwards. */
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
