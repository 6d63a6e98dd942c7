/// <reference types="vite/client" />
import type { Asset, AssetKind } from '#engine/assets/Asset';
import { type AssetOfKind, Prefab } from '#engine/assets/assets';
import type { Bundle } from '#engine/assets/Bundle';
import { assetLocationOf } from '#engine/assets/formats';
import { engine } from '#engine/Engine';
import { compilePrefab, NodeDraft } from '#engine/prefab/builder';
import { type AssetRef, assetKey } from '#engine/prefab/PrefabData';

/**
 * One row of a bundle list: the URL of the bundle's folder, and the names of the bundles that must
 * be loaded before it.
 */
interface Listed {
  readonly folder: string;
  readonly needs: readonly string[];
}

/**
 * Start of each key in `modules`. It repeats the folder in the patterns below, because Vite
 * accepts only literals there. Both must change together.
 */
const PREFABS = '../../content/prefabs/';
const modules = import.meta.glob<{ readonly default?: unknown }>([
  '../../content/prefabs/**/*.ts',
  '!../../content/prefabs/kit/**',
  '!../../content/prefabs/**/*.test.ts',
]);

/**
 * Loads everything that the gallery can show. Bundles come from the last content build. Prefabs are created from their
 * source code, so changes are visible at once.
 */
export class GalleryContent {
  private constructor(private readonly bundles: ReadonlyMap<string, Listed>) {}

  /**
   * Reads the build record first, because its fields 4 and 5 are the tags in the file names of the
   * local and the remote list.
   */
  static async open(): Promise<GalleryContent> {
    const record = (await read('/assets/bundle_build.txt')).split('|');
    const [local, remote] = await Promise.all([
      read(`/assets/bundle_infos_${record[4]}.txt`),
      read(`/resources/web/remote_bundle_infos_${record[5]}.txt`),
    ]);
    const rows = (list: string, root: string) =>
      list.split('\n').map((line): [string, Listed] => {
        // For example, the local row `cards|a1b2c|["common"]` gives the folder
        // "/assets/cards_a1b2c" and the need "common". Without a third field, the bundle needs
        // nothing.
        const [name = '', tag, needs = '[]'] = line.split('|');
        return [name, { folder: `${root}/${name}_${tag}`, needs: JSON.parse(needs) }];
      });
    // If both lists have a bundle of the same name, the remote row wins, because it comes later.
    return new GalleryContent(new Map([...rows(local, '/assets'), ...rows(remote, '/resources/web/remote')]));
  }

  /**
   * Loads the needed bundles first, and by recursion also what those need. The lists must
   * therefore have no circular needs.
   */
  async bundle(name: string): Promise<Bundle> {
    const listed = this.bundles.get(name);
    if (!listed) throw new Error(`The content has no bundle "${name}".`);
    await Promise.all(listed.needs.map((each) => this.bundle(each)));
    return engine.assets.loadBundle(listed.folder);
  }

  async load<K extends AssetKind>(kind: K, path: string): Promise<AssetOfKind[K]> {
    const place = assetLocationOf(path);
    if (!place) throw new Error(`"${path}" is in no bundle.`);
    return (await this.bundle(place.bundle)).load(place.inside, kind);
  }

  /** Returns all assets of a kind, with their bundles. Bundles without content are left out. */
  async list(kind: AssetKind): Promise<readonly { readonly bundle: Bundle; readonly path: string }[]> {
    const names = [...this.bundles].filter(([, { folder }]) => !folder.endsWith('_00000')).map(([name]) => name);
    const bundles = await Promise.all(names.map((name) => this.bundle(name)));
    return bundles.flatMap((bundle) => bundle.list('', kind).map(({ path }) => ({ bundle, path })));
  }

  /** Paths of all modules with prefabs, such as "gameassets/common-5/mask". */
  get builders(): readonly string[] {
    // Cuts off the common start and ".ts", so these paths fit the keys that `draft` and `made` put
    // together again.
    return Object.keys(modules)
      .map((file) => file.slice(PREFABS.length, -3))
      .sort();
  }

  /** Returns the `NodeDraft` of a prefab. A module contains one prefab as its default export, or several prefabs. */
  async draft(path: string): Promise<NodeDraft> {
    // A module of exactly this path counts only if its default export is the draft itself.
    // Otherwise the last part of the path is taken as the name of an export.
    const own = await modules[`${PREFABS}${path}.ts`]?.();
    if (own?.default instanceof NodeDraft) return own.default;
    const slash = path.lastIndexOf('/');
    const [folder, name] = [path.slice(0, slash), path.slice(slash + 1)];
    // For "sample/parts/first", the search continues with "sample/parts.ts" and then with the
    // modules directly in "sample/parts/". Modules in deeper folders are skipped.
    const beside = this.builders.filter(
      (each) => each.startsWith(`${folder}/`) && !each.slice(slash + 1).includes('/'),
    );
    for (const file of [folder, ...beside]) {
      const made = await modules[`${PREFABS}${file}.ts`]?.();
      // The drafts can be entries of a default export or named exports of the module.
      for (const all of [made?.default, made]) {
        const draft = (all as Record<string, unknown> | undefined)?.[name];
        if (draft instanceof NodeDraft) return draft;
      }
    }
    throw new Error(`No module in content/prefabs creates the prefab "${path}".`);
  }

  /** Returns the paths of all prefabs in a module. */
  async made(file: string): Promise<readonly string[]> {
    const made = await modules[`${PREFABS}${file}.ts`]?.();
    if (made?.default instanceof NodeDraft) return [file];
    const inside = Object.entries(made?.default ?? made ?? {}).filter(([, each]) => each instanceof NodeDraft);
    // The result must be a path that `draft` finds. An entry `x` in the default export of "a/b.ts"
    // becomes "a/x", and a named export `x` becomes "a/b/x".
    const root = made?.default ? file.slice(0, file.lastIndexOf('/')) : file;
    return inside.map(([name]) => `${root}/${name}`);
  }

  /**
   * Compiles a draft and loads everything it refers to before the prefab is created. With a given
   * `draft`, no module is searched for `path`.
   */
  async prefab(path: string, draft?: NodeDraft): Promise<Prefab> {
    const data = compilePrefab(path, draft ?? (await this.draft(path)));
    const references = new Map<string, Asset>();
    await Promise.all(data.assets.map(async (ref) => references.set(assetKey(ref), await this.refer(ref))));
    return new Prefab(path, data, references);
  }

  /**
   * Nested prefabs are also created from their source code. All other kinds come from the bundles.
   */
  private refer({ kind, $asset }: AssetRef): Promise<Asset> {
    return kind === 'prefab' ? this.prefab($asset) : this.load(kind, $asset);
  }
}

/**
 * `fetch` does not reject for a status such as 404, so the status is checked here.
 */
async function read(url: string): Promise<string> {
  const answer = await fetch(url);
  if (!answer.ok) throw new Error(`"${url}" is missing: run "npm run content" first.`);
  return answer.text();
}
