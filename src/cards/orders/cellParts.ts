/*
 * Loads prefabs by name and then builds nodes from them without waiting. loadCell() fills a map
 * that the module shares, and createPart() only reads it, so the load of a name must have finished
 * before a part of that name is created.
 */
import type { Prefab } from '#engine/assets/assets';
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { Entry } from '#framework/Entry';

const FOLDER = 'remote/-card/task/prefab';

const prefabs = new Map<string, Prefab>();

/** Loads the prefab of an order cell and of its parts. They stay in memory until the game ends. */
export async function loadCell(name: string, ...partNames: readonly string[]): Promise<Prefab | undefined> {
  const assets = Entry.getManager(AssetsManager);
  const missing = [name, ...partNames].filter((each) => !prefabs.has(each));
  await Promise.all(
    missing.map(async (each) => {
      const prefab = await assets?.loadPrefabAsync(`${FOLDER}/${each}`);
      // A load that returns nothing leaves no entry, so the next loadCell() tries again, and
      // createPart() throws for this name until then.
      if (prefab) prefabs.set(each, prefab);
    }),
  );
  return prefabs.get(name);
}

export function createPart(name: string): Node {
  const prefab = prefabs.get(name);
  if (!prefab) throw new Error(`The prefab "${name}" of an order cell was used before loadCell() had loaded it.`);
  return instantiate(prefab);
}
