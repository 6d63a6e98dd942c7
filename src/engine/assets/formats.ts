import type { PrefabData } from '../prefab/PrefabData';
import type { AssetKind } from './Asset';
import type { FrameShape } from './assets';

/*
 * What the content build writes and the game's loader reads.
 * A bundle is a folder: "index.json" (a BundleIndex) and the files that it names.
 */
export const BUNDLE_INDEX_FILE = 'index.json';

/** A file of the bundle's folder. */
export interface StoredFile {
  readonly file: string;
  /** Bytes. */
  readonly size: number;
}

/** A picture file that frames are cut from. */
export interface StoredPage extends StoredFile {
  /** The bundle whose folder holds the file when it is not this one; it is then among the dependencies. */
  readonly bundle?: string;
  readonly width: number;
  readonly height: number;
  /** Pixels for one design unit. */
  readonly resolution: number;
  /** Its frames are seldom seen: the start does not wait for the file. */
  readonly late?: true;
  /** The same picture lies beside it as AVIF. */
  readonly avif?: true;
}

export const avifOf = (file: string): string => file.replace(/webp$/, 'avif');
export const webpOf = (file: string): string => file.replace(/avif$/, 'webp');

/** A picture on a page; all numbers are pixels but those of `slice`. */
export interface StoredFrame {
  /** Which of the pages; the first when missing. */
  readonly page?: number;
  readonly rect: readonly [x: number, y: number, width: number, height: number];
  /** Only when a border was cut off: where the rest stands in the whole picture, and the size of that. */
  readonly trim?: readonly [x: number, y: number, fullWidth: number, fullHeight: number];
  /** Design units that keep their size when the picture stretches. */
  readonly slice?: readonly [top: number, right: number, bottom: number, left: number];
}

export interface StoredAtlas {
  readonly pages: readonly StoredPage[];
  readonly frames: { readonly [name: string]: StoredFrame };
}

export interface StoredLetter {
  /** How far the next letter stands, in design units at the font's size. */
  readonly advance: number;
  /** The picture's left top from the pen and the top of the line, in design units; missing for blanks. */
  readonly at?: readonly [x: number, y: number];
  readonly frame?: StoredFrame;
}

export interface StoredFont {
  readonly size: number;
  readonly lineHeight: number;
  /** From the top of the line, in design units. */
  readonly baseline: number;
  /** True when the letters are white and take the label's colour. */
  readonly tinted: boolean;
  readonly pages: readonly StoredPage[];
  readonly letters: { readonly [letter: string]: StoredLetter };
}

export interface StoredAnimation {
  /** Seconds. */
  readonly duration: number;
  readonly events?: readonly (readonly [time: number, name: string])[];
}

export interface StoredSpine {
  /** The skeleton as JSON. */
  readonly skeleton: StoredFile;
  /** The text that names the pictures on the pages. */
  readonly atlas: string;
  readonly pages: readonly StoredPage[];
  readonly animations: { readonly [name: string]: StoredAnimation };
  readonly skins: readonly string[];
}

export interface StoredAudio extends StoredFile {
  /** Seconds of the piece itself: a decoded file may hold some silence before it. */
  readonly duration: number;
}

/** What the index says of an asset of each kind. Small data stands in the index itself. */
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
  /** By kind, then by the path inside the bundle. */
  readonly assets: { readonly [K in AssetKind]?: { readonly [path: string]: StoredAssets[K] } };
}

/** Fonts of the page, listed in "fonts/fonts.json" beside the bundles. */
export interface WebFont extends StoredFile {
  readonly family: string;
  readonly weight: number;
  /** Letters that come when a text first needs one of them; without, the font is there from the start. */
  readonly later?: string;
}

/** A single picture is asked for as "<path>/spriteFrame". */
export const SPRITE_FRAME_SUFFIX = '/spriteFrame';

/** One frame of an atlas as an asset path: "<atlas>#<frame>"; so a prefab can hold it like a single picture. */
export const atlasFrame = (atlas: string, frame: string): string => `${atlas}#${frame}`;

export function splitAtlasFrame(path: string): { atlas: string; frame: string } | undefined {
  const at = path.indexOf('#');
  return at < 0 ? undefined : { atlas: path.slice(0, at), frame: path.slice(at + 1) };
}

/** A stored frame in the engine's terms. */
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
  /** Root and folders that make up the bundle; it ends with "/" only when no plain folder follows the groups. */
  readonly folder: string;
  readonly name: string;
  /** The path inside the bundle. */
  readonly inside: string;
}

/**
 * The folder rule: below a root, folders starting with "-" only group, and the first plain folder is the bundle.
 * "gameassets/-views/task-3/spine/clock" lies as "spine/clock" in "gameassets_views_task3". Other paths have no bundle.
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

/** Where an asset lies: by the folder rule, or in one of the two bundles that the game opens by their own names. */
export function assetLocationOf(path: string): { readonly bundle: string; readonly inside: string } | undefined {
  for (const bundle of ['resources', 'main']) {
    if (path.startsWith(`${bundle}/`)) return { bundle, inside: path.slice(bundle.length + 1) };
  }
  const place = bundleLocationOf(path);
  return place?.inside ? { bundle: place.name, inside: place.inside } : undefined;
}
