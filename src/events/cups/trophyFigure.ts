import type { SpineData } from '#engine/assets/assets';
import type { Skeleton } from '#engine/components/Skeleton';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';

export const trophyPath = (cupId: string): string => `remote/-cup/cupspine2/Trophy_${cupId}`;

/**
 * Loads the trophy of a cup into a skeleton. Returns false if this is not possible. Otherwise the caller must call
 * `releaseTrophy()` later.
 */
export async function showTrophy(skeleton: Skeleton | undefined, cupId: string): Promise<boolean> {
  const assets = Entry.getManager(AssetsManager);
  if (!skeleton || !assets) return false;
  let data: SpineData;
  try {
    data = await assets.loadSpineAsync(trophyPath(cupId));
  } catch (error) {
    Logger.warn(`The trophy of the cup ${cupId} could not be loaded.`, error);
    return false;
  }
  if (skeleton.isValid) skeleton.data = data;
  else releaseTrophy(cupId);
  return skeleton.isValid;
}

export function releaseTrophy(cupId: string): void {
  Entry.getManager(AssetsManager)?.releaseAsset(trophyPath(cupId), 'spine');
}
