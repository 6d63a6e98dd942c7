import type { Prefab } from '#engine/assets/assets';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { Entry } from '#framework/Entry';

const loads = new Map<string, Promise<Prefab | undefined>>();

/** Templates for the cells of orders stay once they are there: new orders come all the time. */
export function loadOrderPart(name: string): Promise<Prefab | undefined> {
  const path = `remote/-activity/fortunateCat/order/${name}`;
  const load = loads.get(name) ?? Entry.getManager(AssetsManager)?.loadPrefabAsync(path) ?? Promise.resolve(undefined);
  loads.set(name, load);
  load.then(
    (prefab) => !prefab && loads.delete(name),
    () => loads.delete(name),
  );
  return load;
}
