import type { SpriteAtlas, SpriteFrame } from '#engine/assets/assets';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/Logger';
import { CardMatchType } from '../CardDefine';
import { getOrCreate } from '../getOrCreate';
import { SharedAtlas } from './SharedAtlas';

const folderOf = (type: CardMatchType): string => `remote/-card/-atlas/-${CardMatchType[type].toLowerCase()}`;

/** The pictures of one atlas by the ids of what they show. */
export abstract class AtlasLoader {
  readonly atlas: SharedAtlas;

  constructor(path: string) {
    this.atlas = new SharedAtlas(path);
  }

  /** The atlas goes when no sprite shows it any more; the next request loads it again. */
  destroy(): void {
    this.atlas.dismiss();
  }

  /** The name of the frame for an id. */
  abstract frameOf(id: string): string;

  protected async find(id: string): Promise<SpriteFrame | undefined> {
    const frame = (await this.atlas.load())?.getSpriteFrame(this.frameOf(id));
    if (!frame) Logger.error(`"${id}" has no picture in "${this.atlas.path}".`);
    return frame;
  }
}

/** The covers of an album's groups. */
export class CardCoverResourceLoader extends AtlasLoader {
  constructor(matchType: CardMatchType, matchId: string) {
    super(`${folderOf(matchType)}/-cover/${matchId}/cover_atlas`);
  }

  loadCoverWithGroupId(groupId: string): Promise<SpriteFrame | undefined> {
    return this.find(groupId);
  }

  frameOf(groupId: string): string {
    return groupId;
  }
}

/** The cards of a group. */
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
    return this.find(cardId);
  }

  /** Its place in the group, from 1. */
  frameOf(cardId: string): string {
    return String(this.cardIds.indexOf(cardId) + 1);
  }
}

/** The covers of seasons in one row of the history. */
export class CardMatchCoverResourceLoader extends AtlasLoader {
  constructor(cellIndex: number) {
    super(`remote/-card/-atlas/-history/cell_${cellIndex}/cell_atlas`);
  }

  loadCoverWithMatchId(matchId: string): Promise<SpriteFrame | undefined> {
    return this.find(matchId);
  }

  frameOf(matchId: string): string {
    return matchId;
  }
}

/** Shares the pictures of cards and covers among all screens. `cardPictures.ts` puts them into sprites. */
export class CardResourceLoader {
  /** While the album is open, what it has shown stays for the next look. */
  static keepsAll = false;
  private static readonly covers = new Map<string, CardCoverResourceLoader>();
  private static readonly cards = new Map<string, CardGroupCardsResourceLoader>();
  private static readonly seasons = new Map<number, CardMatchCoverResourceLoader>();

  static async loadCoverWithGroupId(matchType: CardMatchType, groupId: string): Promise<SpriteFrame | undefined> {
    return CardResourceLoader.coversFor(matchType, groupId)?.loadCoverWithGroupId(groupId);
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
    const { cards } = CardResourceLoader;
    return getOrCreate(cards, groupId, () => new CardGroupCardsResourceLoader(matchType, groupId));
  }

  /** The covers of the album to which a group belongs. */
  static coversFor(matchType: CardMatchType, groupId: string): CardCoverResourceLoader | undefined {
    const matchId = Entry.getController('CardController')?.getGroupData(groupId)?.matchId;
    if (matchId) {
      return getOrCreate(CardResourceLoader.covers, matchId, () => new CardCoverResourceLoader(matchType, matchId));
    }
    Logger.error(`matchId not found for ${groupId}`);
    return undefined;
  }

  static seasonCoversOf(cellIndex: number): CardMatchCoverResourceLoader {
    return getOrCreate(CardResourceLoader.seasons, cellIndex, () => new CardMatchCoverResourceLoader(cellIndex));
  }

  /** The player has left the album. What a popup still shows stays until it closes. */
  static destroy(): void {
    Logger.debug('[CardResourceManager] start destroy.');
    CardResourceLoader.keepsAll = false;
    for (const loaders of [CardResourceLoader.covers, CardResourceLoader.cards]) {
      for (const loader of loaders.values()) loader.destroy();
      loaders.clear();
    }
  }
}
