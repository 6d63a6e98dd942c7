import type { AssetKind } from '#engine/assets/Asset';
import {
  assetLocationOf,
  avifOf,
  type BundleIndex,
  type StoredAssets,
  type StoredFile,
  type StoredPage,
} from '#engine/assets/formats';
import { md5 } from './Cache';
import type { PageFiles } from './encodePage';

/** Tag of a bundle that is not built yet. It takes the place of the hash of the bundle's files. */
export const NOT_BUILT_YET = 'later';

/** Number of bytes that AVIF must save compared to WebP. Otherwise only WebP is stored. */
const MIN_SAVED_BYTES = 1024;

/** Ad blockers stop files with this word in their name. */
const BLOCKED_WORD = /advertisement/i;

/** Splits the path of an asset: "remote/reward/box" is "box" in the bundle "remote_reward". */
export function bundleLocation(path: string): { readonly bundle: string; readonly inside: string } {
  const place = assetLocationOf(path);
  if (!place) throw new Error(`"${path}" is in no bundle. It needs a root and a folder, such as "remote/reward/box".`);
  return place;
}

export interface Bundle {
  readonly name: string;
  /** Hash of all files in the bundle, or `NOT_BUILT_YET`. */
  readonly tag: string;
  readonly remote: boolean;
  readonly needs: readonly string[];
  readonly files: ReadonlyMap<string, Buffer>;
  readonly size: number;
}

interface Draft {
  readonly files: Map<string, Buffer>;
  readonly assets: Map<AssetKind, Map<string, unknown>>;
  readonly needs: Set<string>;
  remote: boolean;
  /** True if some assets of the bundle are only placeholders. */
  isIncomplete?: boolean;
}

/** Collects the assets of a build, and divides them into bundles. */
export class Bundles {
  private readonly drafts = new Map<string, Draft>();

  /** `isWanted` returns true for the bundles that should be built. */
  constructor(private readonly isWanted: (bundle: string) => boolean = () => true) {}

  isWantedPath(path: string): boolean {
    return this.isWanted(bundleLocation(path).bundle);
  }

  /** Adds an asset without its files. `data` contains what other assets need, such as the names of frames. */
  addPlaceholder<K extends AssetKind>(kind: K, path: string, data: Partial<StoredAssets[K]> = {}): void {
    this.add(kind, path, data as StoredAssets[K]);
    this.draft(path).isIncomplete = true;
  }

  /** Adds a file to the bundle of the asset `path`. Returns the location and the size of the file. */
  file(path: string, name: string, content: Buffer): StoredFile & { readonly bundle: string } {
    const { bundle, inside } = bundleLocation(path);
    const folder = inside.includes('/') ? inside.slice(0, inside.lastIndexOf('/') + 1) : '';
    const file = `${folder}${name.replace(BLOCKED_WORD, 'video')}`;
    const draft = this.draft(path);
    if (draft.files.has(file)) throw new Error(`Two files are called "${file}" in the bundle "${bundle}".`);
    draft.files.set(file, content);
    return { bundle, file, size: content.length };
  }

  /** Adds a picture as WebP, and also as AVIF if this saves at least `MIN_SAVED_BYTES`. */
  page(path: string, name: string, { webp, avif }: PageFiles): Omit<StoredPage, 'width' | 'height' | 'resolution'> {
    const stored = this.file(path, name, webp);
    if (webp.length - avif.length < MIN_SAVED_BYTES) return stored;
    this.file(path, avifOf(name), avif);
    return { ...stored, avif: true };
  }

  add<K extends AssetKind>(kind: K, path: string, data: StoredAssets[K]): void {
    const { bundle, inside } = bundleLocation(path);
    const draft = this.draft(path);
    const assets = draft.assets.get(kind) ?? new Map<string, unknown>();
    draft.assets.set(kind, assets);
    if (assets.has(inside)) throw new Error(`There are two assets "${path}" of the kind ${kind}.`);
    const stored = 'pages' in data ? { ...data, pages: data.pages.map((page) => this.withBundle(page, bundle)) } : data;
    assets.set(inside, stored);
  }

  has(kind: AssetKind, path: string): boolean {
    const { bundle, inside } = bundleLocation(path);
    return this.drafts.get(bundle)?.assets.get(kind)?.has(inside) ?? false;
  }

  /** Returns the stored data of an asset, or undefined if it was not added yet. */
  get<K extends AssetKind>(kind: K, path: string): StoredAssets[K] | undefined {
    const { bundle, inside } = bundleLocation(path);
    return this.drafts.get(bundle)?.assets.get(kind)?.get(inside) as StoredAssets[K] | undefined;
  }

  /** Records that the bundle of `path` needs the bundle of `other`. */
  addDependency(path: string, other: string): void {
    this.addNeed(this.draft(path), bundleLocation(path).bundle, bundleLocation(other).bundle);
  }

  finish(): readonly Bundle[] {
    const names = [...this.drafts.keys()].sort();
    this.checkForCycles(names);
    return names.map((name) => this.close(name));
  }

  private close(name: string): Bundle {
    const draft = this.drafts.get(name);
    if (!draft) throw new Error(`There is no bundle "${name}".`);
    const needs = [...draft.needs].sort();
    if (draft.isIncomplete) return { name, tag: NOT_BUILT_YET, remote: draft.remote, needs, files: new Map(), size: 0 };
    const index: BundleIndex = {
      format: 1,
      name,
      assets: Object.fromEntries(
        sorted(draft.assets).map(([kind, assets]) => [kind, Object.fromEntries(sorted(assets))]),
      ),
    };
    const files = new Map([['index.json', Buffer.from(JSON.stringify(index))], ...sorted(draft.files)]);
    const tag = md5(...[...files].flat()).slice(0, 10);
    const size = [...files.values()].reduce((sum, { length }) => sum + length, 0);
    return { name, tag, remote: draft.remote, needs, files, size };
  }

  private draft(path: string): Draft {
    const { bundle } = bundleLocation(path);
    let draft = this.drafts.get(bundle);
    if (!draft) {
      draft = { files: new Map(), assets: new Map(), needs: new Set(), remote: path.startsWith('remote/') };
      this.drafts.set(bundle, draft);
    }
    return draft;
  }

  private withBundle(page: StoredPage, bundle: string): StoredPage {
    const { bundle: home, ...own } = page;
    if (!home || home === bundle) return own;
    const draft = this.drafts.get(bundle);
    if (draft) this.addNeed(draft, bundle, home);
    return page;
  }

  private addNeed(draft: Draft, own: string, other: string): void {
    if (other !== own) draft.needs.add(other);
  }

  private checkForCycles(names: readonly string[]): void {
    const done = new Set<string>();
    const visit = (name: string, chain: readonly string[]): void => {
      if (chain.includes(name)) {
        throw new Error(`These bundles need each other: ${[...chain.slice(chain.indexOf(name)), name].join(' -> ')}.`);
      }
      if (done.has(name)) return;
      for (const next of this.drafts.get(name)?.needs ?? []) visit(next, [...chain, name]);
      done.add(name);
    };
    for (const name of names) visit(name, []);
  }
}

const sorted = <V>(map: ReadonlyMap<string, V>): [string, V][] => [...map].sort(([a], [b]) => (a < b ? -1 : 1));
