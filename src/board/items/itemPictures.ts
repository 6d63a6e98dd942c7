import { AssetNotFoundError } from '#engine/assets/AssetNotFoundError';
import type { SpriteAtlas, SpriteFrame } from '#engine/assets/assets';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';
import {
  AutumnItemAltasDirectory,
  ChefItemAltasDirectory,
  ItemAltasDirectory,
  ItemAltasName,
  OtherItemAtlasDirectory,
  SummerItemAltasDirectory,
  YuanXiaoAltasDirectory,
} from './ItemDefine';
import { ItemIconHelper } from './ItemIconHelper';
import { isChefBoardItem, isCupBoardItem, isMidAutumnItem, isYuanXiaoItem, itemConfigForId } from './itemRows';

/** Atlases by path. Each is loaded when it is first needed. */
const atlases = new Map<string, Promise<SpriteAtlas>>();

export function itemIconNameFor(id: string, suffix = ''): string {
  const iconRes = itemConfigForId(id)?.iconRes;
  return iconRes === undefined ? '' : `${ItemIconHelper.itemInsideSpriteAtlasNameFrom(iconRes)}/${iconRes}${suffix}`;
}

/**
 * Loads the picture of an item. Resolves with undefined if the atlas has no such picture. Rejects if the item is
 * unknown or its atlas can't be loaded.
 */
export async function loadItemSprite(id: string): Promise<SpriteFrame | undefined> {
  return findSpriteFrame(id, itemIconNameFor(id), directoriesOf(id));
}

export async function loadCustomBoxSprite(id: string, suffix: string): Promise<SpriteFrame | undefined> {
  return findSpriteFrame(id, itemIconNameFor(id, suffix), [ItemAltasDirectory]);
}

function directoriesOf(id: string): readonly string[] {
  if (isCupBoardItem(id)) return [SummerItemAltasDirectory];
  if (isChefBoardItem(id)) return [ChefItemAltasDirectory];
  if (isMidAutumnItem(id)) return [AutumnItemAltasDirectory];
  if (isYuanXiaoItem(id)) return [YuanXiaoAltasDirectory];
  return [ItemAltasDirectory, OtherItemAtlasDirectory];
}

async function findSpriteFrame(
  id: string,
  picture: string,
  directories: readonly string[],
): Promise<SpriteFrame | undefined> {
  if (!itemConfigForId(id)) throw new AssetNotFoundError(`Invalid item id: ${id}.`);
  for (const directory of directories) {
    const frame = (await getAtlas(directory)).getSpriteFrame(picture);
    if (frame) return frame;
  }
  Logger.error(`icon not found: ${picture}`);
  return undefined;
}

/** Loads an atlas at the first call. If that fails, the next call tries again. */
function getAtlas(directory: string): Promise<SpriteAtlas> {
  const path = directory + ItemAltasName;
  let atlas = atlases.get(path);
  if (!atlas) {
    const assets = Entry.getManager(AssetsManager);
    atlas = assets
      ? assets.loadAtlasAsync(path)
      : Promise.reject(new Error(`"${path}" can't be loaded: there is no AssetsManager.`));
    atlas.catch(() => atlases.delete(path));
    atlases.set(path, atlas);
  }
  return atlas;
}
