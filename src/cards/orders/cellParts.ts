import type { Prefab } from '#engine/assets/assets';
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { Entry } from '#framework/Entry';

const FOLDER = 'remote/-card/task/prefab';

const parts = new Map<string, Prefab>();

/** Loads the prefab of an order cell and of its parts. They stay in memory until the game ends. */
export async function loadCell(name: string, ...worn: readonly string[]): Promise<Prefab | undefined> {
  const assets = Entry.getManager(AssetsManager);
  const missing = [name, ...worn].filter((each) => !parts.has(each));
  await Promise.all(
    missing.map(async (each) => {
      const prefab = await assets?.loadPrefabAsync(`${FOLDER}/${each}`);
      if (prefab) parts.set(each, prefab);
    }),
  );
  return parts.get(name);
}

export function newPart(name: string): Node {
  const prefab = parts.get(name);
  if (!prefab) throw new Error(`The cell asks for "${name}" before it was loaded.`);
  return instantiate(prefab);
}
