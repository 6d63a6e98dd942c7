import type { SpriteAtlas, SpriteFrame } from '#engine/assets/assets';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';
import { CardMatchType } from '../CardDefine';
import { getOrCreate } from '../getOrCreate';
import { SharedAtlas } from './SharedAtlas';

const folderOf = (type: CardMatchType): string => `remote/-card/-atlas/-${CardMatchType[type].toLowerCase()}`;

/** Loads the sprite frames of one atlas by the id of a card, group or season. */
export abstract class AtlasLoader {
  readonly atlas: SharedAtlas;

  constructor(path: string) {
    this.atlas = new SharedAtlas(path);
  }

  /** Releases the atlas as soon as nothing uses it any more. */
  destroy(): void {
    this.atlas.dismiss();
  }

  abstract frameOf(id: string): string;

  protected async findFrame(id: string): Promise<SpriteFrame | undefined> {
    const frame = (await this.atlas.load())?.getSpriteFrame(this.frameOf(id));
    if (!frame) Logger.error(`No picture for "${id}" in the atlas "${this.atlas.path}".`);
    return frame;
  }
}

/** Loads the covers of the groups in one album. */
export class CardCoverResourceLoader extends AtlasLoader {
  constructor(matchType: CardMatchType, matchId: string) {
    super(`${folderOf(matchType)}/-cover/${matchId}/cover_atlas`);
  }

  loadCoverWithGroupId(groupId: string): Promise<SpriteFrame | undefined> {
    return this.findFrame(groupId);
  }

  frameOf(groupId: string): string {
    return groupId;
  }
}

export class CardGroupCardsResourceLoader extends AtlasLoader {
  private readonly cardIds: readonly string[];

  constructor(matchType: CardMatchType, groupId: string) {
    super(`${folderOf(matchType)}/-cards/${groupId}/card_atlas`);
    this.cardIds = Entry.getController('CardController')?.getGroupCardIds(groupId) ?? [];
  }

  loadCardSpriteAtlas(): Promise<SpriteAtlas | undefined> {
    return this.atlas.load();
  }

  loadCardSpriteWithId(cardId: string): Promise<SpriteFrame | undefined> {
    return this.findFrame(cardId);
  }

  /** The frame is named after the card's position in its group, starting with 1. */
  frameOf(cardId: string): string {
    return String(this.cardIds.indexOf(cardId) + 1);
  }
}

/** Loads season covers from one atlas. */
export class CardMatchCoverResourceLoader extends AtlasLoader {
  constructor(cellIndex: number) {
    super(`remote/-card/-atlas/-history/cell_${cellIndex}/cell_atlas`);
  }

  loadCoverWithMatchId(matchId: string): Promise<SpriteFrame | undefined> {
    return this.findFrame(matchId);
  }

  frameOf(matchId: string): string {
    return matchId;
  }
}

/**
 * Holds the loaders of card and cover pictures, shared by all windows. `cardPictures.ts` assigns the pictures to
 * sprites.
 */
export class CardResourceLoader {
  /**
   * True while the album page has the focus. Pictures that are shown in this time stay in memory after their sprites
   * are gone.
   */
  static keepsAll = false;
  private static readonly coverLoaders = new Map<string, CardCoverResourceLoader>();
  private static readonly cardLoaders = new Map<string, CardGroupCardsResourceLoader>();
  private static readonly seasons = new Map<number, CardMatchCoverResourceLoader>();

  static async loadCoverWithGroupId(matchType: CardMatchType, groupId: string): Promise<SpriteFrame | undefined> {
    return CardResourceLoader.coverLoaderFor(matchType, groupId)?.loadCoverWithGroupId(groupId);
  }

  static async loadMatchCoverWithCellIndexAndMatchId(
    cellIndex: number,
    matchId: string,
  ): Promise<SpriteFrame | undefined> {
    if (matchId) return CardResourceLoader.seasonCoversOf(cellIndex).loadCoverWithMatchId(matchId);
    Logger.error(`matchId not found for ${matchId}`);
    return undefined;
  }

  static findOrCreateGroupCardsResourceLoader(
    matchType: CardMatchType,
    _matchId: string,
    groupId: string,
  ): CardGroupCardsResourceLoader {
    const { cardLoaders } = CardResourceLoader;
    return getOrCreate(cardLoaders, groupId, () => new CardGroupCardsResourceLoader(matchType, groupId));
  }

  /** Returns the loader for the album to which a group belongs. */
  static coverLoaderFor(matchType: CardMatchType, groupId: string): CardCoverResourceLoader | undefined {
    const matchId = Entry.getController('CardController')?.getGroupData(groupId)?.matchId;
    if (matchId) {
      return getOrCreate(
        CardResourceLoader.coverLoaders,
        matchId,
        () => new CardCoverResourceLoader(matchType, matchId),
      );
    }
    Logger.error(`matchId not found for ${groupId}`);
    return undefined;
  }

  static seasonCoversOf(cellIndex: number): CardMatchCoverResourceLoader {
    return getOrCreate(CardResourceLoader.seasons, cellIndex, () => new CardMatchCoverResourceLoader(cellIndex));
  }

  /** Releases the atlases of cards and group covers as soon as nothing uses them any more. */
  static destroy(): void {
    Logger.debug('[CardResourceManager] start destroy.');
    CardResourceLoader.keepsAll = false;
    for (const loaders of [CardResourceLoader.coverLoaders, CardResourceLoader.cardLoaders]) {
      for (const loader of loaders.values()) loader.destroy();
      loaders.clear();
    }
  }
}
