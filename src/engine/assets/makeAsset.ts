import { lifecycle } from '../lifecycle';
import { type AssetRef, assetKey, type PrefabData } from '../prefab/PrefabData';
import type { Asset, AssetKind } from './Asset';
import type { AssetLibrary } from './AssetLibrary';
import { AssetNotFoundError } from './AssetNotFoundError';
import {
  AudioClip,
  BitmapFont,
  BytesAsset,
  JsonAsset,
  Prefab,
  SceneAsset,
  SpineData,
  SpriteAtlas,
  SpriteFrame,
  TextAsset,
  type TexturePage,
} from './assets';
import type { Bundle } from './Bundle';
import {
  avifOf,
  frameShape,
  type StoredAssets,
  type StoredFile,
  type StoredFrame,
  type StoredPage,
  splitAtlasFrame,
} from './formats';

/** All hosts have this class, but only the types of browsers and of Node declare it. */
declare const TextDecoder: new () => { decode(bytes: Uint8Array): string };

const LATE_PICTURES_TIMEOUT_SECONDS = 5;

export interface AssetLocation {
  readonly bundle: Bundle;
  readonly path: string;
  readonly kind: AssetKind;
}

const nameOf = ({ bundle, path, kind }: AssetLocation): string => `${kind} "${path}" of the bundle "${bundle.name}"`;

function storedOf<K extends AssetKind>(wanted: AssetLocation & { readonly kind: K }): StoredAssets[K] {
  const stored = wanted.bundle.stored(wanted.kind, wanted.path);
  if (!stored) throw new AssetNotFoundError(`There is no ${nameOf(wanted)}.`);
  return stored;
}

/**
 * Returns the URLs of the files that these assets and their references need, except for pictures that are marked as
 * "late". Throws if an asset does not exist.
 */
export function filesNeededBy(library: AssetLibrary, wanted: readonly AssetLocation[]): readonly string[] {
  const files = new Set<string>();
  const done = new Set<string>();
  const add = (each: AssetLocation, parents: readonly string[]): void => {
    const part = each.kind === 'spriteFrame' ? splitAtlasFrame(each.path) : undefined;
    if (part) {
      add({ ...each, kind: 'spriteAtlas', path: part.atlas }, parents);
      return;
    }
    const name = nameOf(each);
    // Assets that refer to each other would wait for each other forever.
    if (parents.includes(name))
      throw new Error(`These assets refer to each other: ${[...parents, name].join(' -> ')}.`);
    if (done.has(name)) return;
    const stored: StoredAssets[AssetKind] = storedOf(each);
    if ('root' in stored) {
      for (const ref of stored.assets) add(library.locate(ref), [...parents, name]);
    }
    if ('file' in stored) files.add(`${each.bundle.folder}/${stored.file}`);
    if ('skeleton' in stored) files.add(`${each.bundle.folder}/${stored.skeleton.file}`);
    if ('pages' in stored) {
      for (const page of stored.pages) if (!page.late) files.add(pageUrl(library, each.bundle, page));
    }
    done.add(name);
  };
  for (const each of wanted) add(each, []);
  return [...files];
}

function pageUrl(library: AssetLibrary, bundle: Bundle, page: StoredPage): string {
  const home = page.bundle ? library.requireBundle(page.bundle) : bundle;
  return `${home.folder}/${page.avif && library.source.takesAvif ? avifOf(page.file) : page.file}`;
}

/**
 * Waits until all assets are loaded, and adds a reference to each. Without these references, an asset could be freed
 * while the others are still being loaded.
 */
export async function loadAndAddRefs(loaders: readonly (() => Promise<Asset>)[]): Promise<readonly Asset[]> {
  const results = await Promise.allSettled(loaders.map(loadAndAddRef));
  const assets = results.flatMap((result) => (result.status === 'fulfilled' ? [result.value] : []));
  const failed = results.find((result) => result.status === 'rejected');
  if (!failed) return assets;
  for (const asset of assets) asset.decRef(false);
  throw failed.reason;
}

async function loadAndAddRef(load: () => Promise<Asset>): Promise<Asset> {
  const asset = await load();
  // Loads the asset again if its last user has released it in the meantime.
  return asset.isValid ? asset.addRef() : loadAndAddRef(load);
}

/** Loads the files of one asset and creates it. */
export async function makeAsset(library: AssetLibrary, bundle: Bundle, path: string, kind: AssetKind): Promise<Asset> {
  const { source } = library;
  const id = `${bundle.name}/${path}`;
  const wanted = { bundle, path };
  const fetch = <T>(file: string, get: (url: string) => Promise<T>) => {
    const url = `${bundle.folder}/${file}`;
    return library.downloads.run(url, () => get(url));
  };
  /** Loads a file. Its size shows whether it is complete, and not an error message that came with status 200. */
  const loadBytes = async ({ file, size }: StoredFile): Promise<Uint8Array> => {
    const bytes = await fetch(file, (url) => source.bytes(url));
    if (bytes.length === size) return bytes;
    source.refetchNextTime?.(`${bundle.folder}/${file}`);
    throw new Error(`"${file}" of the bundle "${bundle.name}" has ${bytes.length} bytes instead of ${size}.`);
  };
  const loadText = async (stored: StoredFile) => new TextDecoder().decode(await loadBytes(stored));
  const loadJson = async (stored: StoredFile): Promise<unknown> => JSON.parse(await loadText(stored));
  /**
   * Loads the picture files and calls `make` with them. They are released when the asset is freed, or if `make` fails.
   */
  const withPages = async (
    stored: readonly StoredPage[],
    make: (pages: readonly TexturePage[]) => Asset | Promise<Asset>,
  ): Promise<Asset> => {
    const urls = stored.map((page) => pageUrl(library, bundle, page));
    const latePages = new Map(stored.flatMap((page, index) => (page.late ? [[urls[index] ?? '', page]] : [])));
    const pages = await library.pages.acquireAll(urls, latePages);
    const releasePages = () => {
      for (const url of urls) library.pages.release(url);
    };
    try {
      const asset = await make(pages);
      asset.whenFreed(releasePages);
      return asset;
    } catch (error) {
      releasePages();
      throw error;
    }
  };
  const cutFrame = (name: string, frame: StoredFrame, stored: readonly StoredPage[], pages: readonly TexturePage[]) => {
    const [page, picture] = [stored[frame.page ?? 0], pages[frame.page ?? 0]];
    if (!page || !picture)
      throw new Error(`The frame "${name}" of "${id}" is on page ${frame.page}, which does not exist.`);
    return { picture, shape: frameShape(frame, page) };
  };

  switch (kind) {
    case 'text':
      return new TextAsset(id, await loadText(storedOf({ ...wanted, kind })));
    case 'json':
      return new JsonAsset(id, await loadJson(storedOf({ ...wanted, kind })));
    case 'bytes':
      return new BytesAsset(id, await loadBytes(storedOf({ ...wanted, kind })));
    case 'audio': {
      const { file, duration } = storedOf({ ...wanted, kind });
      return new AudioClip(id, duration, await fetch(file, (url) => source.sound(url, duration)));
    }
    case 'spriteFrame': {
      const stored = storedOf({ ...wanted, kind });
      return withPages(stored.pages, (pages) => {
        const { picture, shape } = cutFrame(path, stored.frame, stored.pages, pages);
        return new SpriteFrame(id, picture, shape);
      });
    }
    case 'spriteAtlas': {
      const stored = storedOf({ ...wanted, kind });
      return withPages(stored.pages, (pages) => {
        const frames = Object.entries(stored.frames).map(([name, frame]): [string, SpriteFrame] => {
          const { picture, shape } = cutFrame(name, frame, stored.pages, pages);
          return [name, new SpriteFrame(`${id}#${name}`, picture, shape, name)];
        });
        return new SpriteAtlas(id, new Map(frames));
      });
    }
    case 'font': {
      const font = storedOf({ ...wanted, kind });
      const advance = new Map(Object.entries(font.letters).map(([letter, { advance }]) => [letter, advance]));
      return withPages(font.pages, (pages) => new BitmapFont(id, font.size, font.lineHeight, advance, { font, pages }));
    }
    case 'spine': {
      const { skeleton, atlas, pages: stored, animations, skins } = storedOf({ ...wanted, kind });
      const skeletonJson = loadJson(skeleton);
      // Prevents an "unhandled rejection" error, because the promise is only awaited after the pictures are loaded.
      skeletonJson.catch(() => undefined);
      return withPages(stored, async (pages) => {
        const animationEntries = Object.entries(animations).map(([name, { duration, events = [] }]) => {
          const timedEvents = events.map(([time, event]) => ({ time, name: event }));
          return [name, { name, duration, events: timedEvents.sort((a, b) => a.time - b.time) }] as const;
        });
        const skeletonObject = source.skeleton({ json: await skeletonJson, atlas, pages });
        return new SpineData(id, new Map(animationEntries), skins, skeletonObject);
      });
    }
    case 'prefab':
      return makePrefab(library, id, storedOf({ ...wanted, kind }));
    case 'scene':
      return new SceneAsset(id, await makePrefab(library, id, storedOf({ ...wanted, kind })));
  }
}

/**
 * Loads postponed pictures and waits for them, so that a window does not open without them. Gives up after a timeout.
 */
async function waitForLatePictures(assets: readonly Asset[]): Promise<void> {
  const downloads = assets.flatMap((asset) => (asset instanceof SpriteFrame && asset.page.fetch?.()) || []);
  if (!downloads.length) return;
  await new Promise<void>((resolve) => {
    const timer = lifecycle.scheduler.once(LATE_PICTURES_TIMEOUT_SECONDS, () => resolve());
    void Promise.all(downloads).then(() => {
      lifecycle.scheduler.cancel(timer);
      resolve();
    });
  });
}

async function makePrefab(library: AssetLibrary, id: string, data: PrefabData): Promise<Prefab> {
  const loaderOf = (ref: AssetRef) => (): Promise<Asset> => {
    const { bundle, path, kind } = library.locate(ref);
    return bundle.open(path, kind);
  };
  const assets = await loadAndAddRefs(data.assets.map(loaderOf));
  if (!library.pages.postponesLate) await waitForLatePictures(assets);
  const prefab = new Prefab(
    id,
    data,
    new Map(data.assets.map((ref, index) => [assetKey(ref), assets[index] as Asset])),
  );
  // Releases the references of `loadAndAddRefs`, because the prefab has added its own.
  for (const asset of assets) asset.decRef(false);
  return prefab;
}
