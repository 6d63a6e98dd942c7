import type { Prefab } from '#engine/assets/assets';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { retryUntilLoaded } from '#framework/assets/retryUntilLoaded';
import { Entry } from '#framework/Entry';
import { isCatWorking } from '#tasks/cells/fortunateCat';

const loads = new Map<string, Promise<Prefab | undefined>>();

/** Loads a prefab for order cells. It is never released, because new orders need it again. */
export function loadOrderPart(name: string): Promise<Prefab | undefined> {
  const path = `remote/-activity/fortunateCat/order/${name}`;
  const requestPrefab = async () => Entry.getManager(AssetsManager)?.loadPrefabAsync(path);
  const load = loads.get(name) ?? retryUntilLoaded(`"${path}"`, requestPrefab, () => isCatWorking.ask());
  loads.set(name, load);
  void load.then((prefab) => !prefab && loads.delete(name));
  return load;
}
