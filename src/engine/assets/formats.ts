import type { PrefabData } from '../prefab/PrefabData';
import type { AssetKind } from './Asset';
import type { FrameShape } from './assets';

/*
 * Format of the bundles, which the content build writes and the game loads.
 * A bundle is a folder with the file "index.json" (a `BundleIndex`) and the files that this index lists. The index can
 * also list picture files of other bundles.
 */
export const BUNDLE_INDEX_FILE = 'index.json';

export interface StoredFile {
  readonly file: string;
  /** Size of the file in bytes. */
  readonly size: number;
}

/** A picture file that contains one or more frames. */
export interface StoredPage extends StoredFile {
  /** Name of the bundle that contains the file. undefined if it is in the same bundle. */
  readonly bundle?: string;
  readonly width: number;
  readonly height: number;
  /** Number of pixels in one design unit. Always 1 for figures, which do not use it. */
  readonly resolution: number;
  /** Set if the game starts without this file and loads it later. */
  readonly late?: true;
  /** Set if the bundle also contains this picture as an AVIF file. */
  readonly avif?: true;
}

export const avifOf = (file: string): string => file.replace(/webp$/, 'avif');
export const webpOf = (file: string): string => file.replace(/avif$/, 'webp');

/** Position of a frame in its picture file. `rect` and `trim` are in pixels. */
export interface StoredFrame {
  /** Index of the picture file in `pages`. 0 by default. */
  readonly page?: number;
  readonly rect: readonly [x: number, y: number, width: number, height: number];
  /**
   * Set if transparent borders were removed: the position of the remaining part in the original picture, and the size
   * of the original picture. Letters have `at` instead.
   */
  readonly trim?: readonly [x: number, y: number, fullWidth: number, fullHeight: number];
  /** Widths of the borders for nine-slice scaling, in design units. */
  readonly slice?: readonly [top: number, right: number, bottom: number, left: number];
}

export interface StoredAtlas {
  readonly pages: readonly StoredPage[];
  readonly frames: { readonly [name: string]: StoredFrame };
}

export interface StoredLetter {
  /** Distance to the next letter in design units, at the font size `StoredFont.size`. */
  readonly advance: number;
  /**
   * Position of the picture relative to the start of the letter and the top of the line, in design units. undefined for
   * spaces.
   */
  readonly at?: readonly [x: number, y: number];
  readonly frame?: StoredFrame;
}

export interface StoredFont {
  readonly size: number;
  readonly lineHeight: number;
  /** Distance from the top of the line to the baseline, in design units. */
  readonly baseline: number;
  /**
   * True if labels can change the colour of the letters. The pictures of the letters are then white and have no
   * outline.
   */
  readonly tinted: boolean;
  readonly pages: readonly StoredPage[];
  readonly letters: { readonly [letter: string]: StoredLetter };
}

export interface StoredAnimation {
  /** Length of the animation in seconds. */
  readonly duration: number;
  readonly events?: readonly (readonly [time: number, name: string])[];
}

export interface StoredSpine {
  /** JSON file with the bones and animations. */
  readonly skeleton: StoredFile;
  /** Text with the names of the pictures and their positions in the files of `pages`. */
  readonly atlas: string;
  readonly pages: readonly StoredPage[];
  readonly animations: { readonly [name: string]: StoredAnimation };
  readonly skins: readonly string[];
}

export interface StoredAudio extends StoredFile {
  /** Length of the sound in seconds. The decoded file can be longer, because some formats add silence at the start. */
  readonly duration: number;
}

/**
 * Type of an asset's entry in the index, by kind of asset. Small data, such as prefabs, is stored in the entry itself.
 */
export interface StoredAssets {
  readonly prefab: PrefabData;
  readonly scene: PrefabData;
  readonly spriteAtlas: StoredAtlas;
  readonly spriteFrame: { readonly pages: readonly StoredPage[]; readonly frame: StoredFrame };
  readonly font: StoredFont;
  readonly spine: StoredSpine;
  readonly audio: StoredAudio;
  readonly text: StoredFile;
  readonly json: StoredFile;
  readonly bytes: StoredFile;
}

export interface BundleIndex {
  readonly format: 1;
  readonly name: string;
  /** Assets by kind and then by path. The paths are relative to the bundle. */
  readonly assets: { readonly [K in AssetKind]?: { readonly [path: string]: StoredAssets[K] } };
}

/** A font file for the browser. "fonts/fonts.json" lists these files. */
export interface WebFont extends StoredFile {
  readonly family: string;
  readonly weight: number;
  /**
   * Letters that the file contains. The file is loaded when a text needs one of them. undefined if the file is loaded
   * at the start.
   */
  readonly later?: string;
}

/** End of the path with which a single picture is loaded: "<path>/spriteFrame". */
export const SPRITE_FRAME_SUFFIX = '/spriteFrame';

/** Returns the path "<atlas>#<frame>". With it, a prefab can use a frame of an atlas like a single picture. */
export const atlasFrame = (atlas: string, frame: string): string => `${atlas}#${frame}`;

export function splitAtlasFrame(path: string): { atlas: string; frame: string } | undefined {
  const at = path.indexOf('#');
  return at < 0 ? undefined : { atlas: path.slice(0, at), frame: path.slice(at + 1) };
}

export function frameShape({ rect, trim, slice }: StoredFrame, page: StoredPage): FrameShape {
  const [x, y, width, height] = rect;
  const [trimX, trimY, fullWidth, fullHeight] = trim ?? [0, 0, width, height];
  const shape = { x, y, width, height, resolution: page.resolution, trimX, trimY, fullWidth, fullHeight };
  if (!slice) return shape;
  const [top, right, bottom, left] = slice;
  return { ...shape, slice: { top, right, bottom, left } };
}

const ROOTS = ['gameassets/', 'remote/', 'i18n/'];

export interface BundleLocation {
  /**
   * Path of the bundle's folder, such as "gameassets/-views/task-3". For an asset directly in a folder whose name
   * starts with "-", the path of this folder with "/" at the end, such as "gameassets/-views/".
   */
  readonly folder: string;
  readonly name: string;
  /** Path of the asset, relative to the bundle. */
  readonly inside: string;
}

/**
 * Returns the bundle of an asset in the folder "gameassets", "remote" or "i18n", and the path of the asset in this
 * bundle. undefined if the asset is in no bundle. Example: "gameassets/-views/task-3/spine/clock" is "spine/clock" in
 * the bundle "gameassets_views_task3".
 * The bundle is the first folder below "gameassets", "remote" or "i18n" whose name does not start with "-". If all
 * folder names start with "-", the bundle is the last of these folders, such as "remote/-story".
 */
export function bundleLocationOf(path: string): BundleLocation | undefined {
  const root = ROOTS.find((each) => path.startsWith(each));
  if (!root) return undefined;
  let folder = root;
  let rest = path.slice(root.length);
  for (let slash = rest.indexOf('/'); slash > 0; slash = rest.indexOf('/')) {
    const groups = rest.startsWith('-');
    folder += rest.slice(0, groups ? slash + 1 : slash);
    rest = rest.slice(slash + 1);
    if (!groups) break;
  }
  if (folder === root) return undefined;
  return { folder, name: folder.replaceAll('/', '_').replaceAll('-', '').toLowerCase(), inside: rest };
}

/** Like `bundleLocationOf`, but also accepts paths in the bundles "resources" and "main". */
export function assetLocationOf(path: string): { readonly bundle: string; readonly inside: string } | undefined {
  for (const bundle of ['resources', 'main']) {
    if (path.startsWith(`${bundle}/`)) return { bundle, inside: path.slice(bundle.length + 1) };
  }
  const location = bundleLocationOf(path);
  return location?.inside ? { bundle: location.name, inside: location.inside } : undefined;
}
