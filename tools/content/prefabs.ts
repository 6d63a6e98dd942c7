import { readdir } from 'node:fs/promises';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { splitAtlasFrame } from '#engine/assets/formats';
import { compilePrefab, NodeDraft } from '#engine/prefab/builder';
import type { AssetRef, NodeData, PrefabData } from '#engine/prefab/PrefabData';
import type { Bundles } from './Bundles';
import { withPlace } from './withPlace';

/**
 * Folders with the prefabs of the game. Two other folders are left out: `kit` has functions that build parts of
 * prefabs, and `sample` has examples.
 */
const ROOTS = ['gameassets', 'remote', 'resources', 'main'];

interface Builder {
  readonly file: string;
  readonly path: string;
  readonly draft: NodeDraft;
}

/**
 * Loads the modules that describe prefabs. The default export of a module is one of these:
 * - a node: the path of the module is the path of its prefab, such as "remote/-views/store/store_view"
 * - an object with several nodes: its keys are the names of prefabs in the folder of the module
 */
async function loadBuilders(folder: string): Promise<readonly Builder[]> {
  const found = await Promise.all(
    ROOTS.map(async (root) => {
      const files = await readdir(join(folder, root), { recursive: true }).catch(() => []);
      return files.filter((file) => file.endsWith('.ts') && !file.endsWith('.test.ts')).map((file) => join(root, file));
    }),
  );
  const builders: Builder[] = [];
  for (const file of found.flat().sort()) {
    const path = file.slice(0, -3).replaceAll('\\', '/');
    const place = join(folder, file);
    const made: unknown = (await withPlace(place, () => import(pathToFileURL(place).href))).default;
    if (made instanceof NodeDraft) builders.push({ file: place, path, draft: made });
    else if (made && typeof made === 'object' && Object.values(made).every((each) => each instanceof NodeDraft)) {
      const beside = path.slice(0, path.lastIndexOf('/') + 1);
      for (const [name, draft] of Object.entries(made)) builders.push({ file: place, path: beside + name, draft });
    } else throw new Error(`${place} must export a node, or nodes by name, as its default.`);
  }
  return builders;
}

const kindOf = (path: string) => (path.startsWith('main/') ? 'scene' : 'prefab');

/** Adds all prefabs to their bundles. Returns the node names of each prefab. */
export async function buildPrefabs(folder: string, bundles: Bundles): Promise<ReadonlyMap<string, readonly string[]>> {
  const builders = await loadBuilders(folder);
  const compiled = await Promise.all(
    builders.map(async ({ file, path, draft }) => {
      const data = await withPlace(file, () => compilePrefab(path, draft));
      bundles.add(kindOf(path), path, data);
      return { file, path, data };
    }),
  );
  const names = new Map<string, readonly string[]>();
  for (const { file, path, data } of compiled) {
    for (const asset of data.assets) {
      if (!exists(asset, bundles)) throw new Error(`${file}: there is no ${asset.kind} "${asset.$asset}".`);
      bundles.addDependency(path, asset.$asset);
    }
    names.set(path, namesIn(data));
  }
  return names;
}

function exists({ kind, $asset }: AssetRef, bundles: Bundles): boolean {
  const framed = kind === 'spriteFrame' ? splitAtlasFrame($asset) : undefined;
  if (!framed) return bundles.has(kind, $asset);
  return framed.frame in (bundles.get('spriteAtlas', framed.atlas)?.frames ?? {});
}

function namesIn({ root }: PrefabData): readonly string[] {
  const names = new Set<string>();
  const visit = ({ name, children = [] }: NodeData): void => {
    names.add(name);
    children.forEach(visit);
  };
  visit(root);
  return [...names].sort();
}
