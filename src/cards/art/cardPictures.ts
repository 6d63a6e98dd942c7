import type { Sprite } from '#engine/components/Sprite';
import type { CardData } from '../records/CardData';
import type { CardGroupData } from '../records/CardGroupData';
import { type AtlasLoader, CardResourceLoader } from './CardResourceLoader';
import { LatePicture } from './LatePicture';

/*
 * The functions of this file show pictures of cards and covers in sprites. `show...` resolves with true when the
 * picture is visible.
 */

type Target = Sprite | undefined;

export function showCardPicture(sprite: Target, card: CardData): Promise<boolean> {
  const { matchType, matchId, groupId, id } = card;
  return show(sprite, CardResourceLoader.findOrCreateGroupCardsResourceLoader(matchType, matchId, groupId), id);
}

export function showGroupCover(sprite: Target, group: CardGroupData): Promise<boolean> {
  return show(sprite, CardResourceLoader.coverLoaderFor(group.matchType, group.id), group.id);
}

/** Shows the cover of a season. `row` is the index of the atlas with this cover. */
export function showSeasonCover(sprite: Target, row: number, matchId: string): Promise<boolean> {
  return show(sprite, CardResourceLoader.seasonCoversOf(row), matchId);
}

export function clearPicture(sprite: Target): void {
  if (sprite) LatePicture.of(sprite).clear();
}

async function show(sprite: Target, loader: AtlasLoader | undefined, id: string): Promise<boolean> {
  if (!sprite || !loader) return false;
  if (CardResourceLoader.keepsAll) void loader.atlas.load();
  return LatePicture.of(sprite).show(loader.atlas, loader.frameOf(id));
}
