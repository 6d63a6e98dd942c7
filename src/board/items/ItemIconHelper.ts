import { Logger } from '#framework/host/Logger';

/** Returns parts of a picture name. For "item_prop_231b", the "dir name" is "item", and the "atlas name" is "prop". */
export class ItemIconHelper {
  static itemInsideSpriteAtlasDirNameFrom(iconRes: string): string {
    return partOf(iconRes, 0);
  }

  static itemInsideSpriteAtlasNameFrom(iconRes: string): string {
    return partOf(iconRes, 1);
  }
}

function partOf(iconRes: string, index: number): string {
  const parts = iconRes.split('_');
  if (parts.length === 3) return parts[index] ?? '';
  Logger.error(`invalid sprite name: ${iconRes}`);
  return '';
}
