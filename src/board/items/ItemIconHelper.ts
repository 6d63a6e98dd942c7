import { Logger } from '#framework/Logger';

/** Functions that return the first or the second part of a picture name such as "item_prop_231b". */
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
