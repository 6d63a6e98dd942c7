import {
  MainCardGroupModel,
  type MaincardModel,
  type SeasonCardGroupModel,
  type SeasoncardModel,
} from '#config/generated/models';
import { PlayerManager } from '#data/PlayerManager';
import type { Prefab, SpriteAtlas } from '#engine/assets/assets';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';
import { RoomConfigController } from '#rooms/config/RoomConfigController';
import {
  ActCardGroupLevel,
  MatchIntroAtlasName,
  MatchIntroAtlasPath,
  MatchRecordAtlasName,
  MatchRecordAtlasPath,
  SingleCardViewPrefabPath,
} from './CardDefine';
import type { CardGroupData } from './records/CardGroupData';
import { canOpenGroup } from './records/canOpenGroup';
import { cardRow, groupRow } from './records/cardRows';
import { type GroupText, parseGroupText } from './records/groupText';
import { isChefSeason } from './records/isChefSeason';

type Group = Pick<CardGroupData, 'isMainGroup' | 'groupLevel'> | undefined;

/** Functions for several card features: table rows by id, which groups are open, and the pictures of seasons. */
export class CardHelper {
  /** Atlas with the season's pictures for the album page. */
  static matchRecordAtlas: SpriteAtlas | undefined;
  static readonly matchIntroAtlasMap = new Map<string, SpriteAtlas>();
  private static singleCardPrefab: Promise<Prefab | undefined> | undefined;
  /** Running downloads by path, so that several callers share one. */
  private static readonly loading = new Map<string, Promise<SpriteAtlas | undefined>>();

  static getCardConfigData(cardId: string): MaincardModel | SeasoncardModel | undefined {
    return cardRow(cardId);
  }

  static getCardGroupConfigData(groupId: string): MainCardGroupModel | SeasonCardGroupModel | undefined {
    return groupRow(groupId);
  }

  /**
   * True if a group of a permanent album may be opened now. Returns false for groups of seasons, because they are open
   * from the start.
   */
  static canUnlockCardGroup(groupId: string): boolean {
    const row = MainCardGroupModel.getModelById(groupId);
    const entrusts = PlayerManager.instance?.userData.entrustData;
    return (
      row !== undefined &&
      canOpenGroup(row, {
        roomId: RoomConfigController.curMainRoomId,
        hasCommission: (id) => {
          const commission = entrusts?.getEntrust(id);
          return commission !== undefined && (commission.isAccepted || commission.isCompleted);
        },
      })
    );
  }

  /** True if the group is open, or if its condition for opening is fulfilled. */
  static isGroupOpen(group: CardGroupData): boolean {
    return !group.isLocked() || CardHelper.canUnlockCardGroup(group.id);
  }

  static parseCardGroupRowData(text?: string): GroupText {
    return parseGroupText(text);
  }

  static isChefGroupCard(group: Group): boolean {
    return group?.isMainGroup() === true && group.groupLevel === ActCardGroupLevel.CHEF;
  }

  static isEntrustGroupCard(group: Group): boolean {
    return group?.isMainGroup() === true && group.groupLevel === ActCardGroupLevel.ENTRUST;
  }

  static isChefCardGroupAndValid(group: Group): boolean {
    return CardHelper.isChefGroupCard(group) && isChefSeason();
  }

  /**
   * Returns the group's state as a number. Groups of commissions and of the chef event get slightly different numbers,
   * so that they are sorted separately.
   */
  static getCardGroupState(group: CardGroupData): number {
    if (CardHelper.isEntrustGroupCard(group)) return group.state + 0.1;
    if (!CardHelper.isChefGroupCard(group)) return group.state;
    return group.state + (isChefSeason() ? -0.5 : 0.5);
  }

  /** Loads the prefab of a single card. It stays in memory until the game ends. */
  static loadSingleCardPrefab(): Promise<Prefab | undefined> {
    CardHelper.singleCardPrefab ??= CardHelper.loadPrefabOrLog().then((prefab) => {
      // Forgets the failed download, so that the next call tries again.
      if (!prefab) CardHelper.singleCardPrefab = undefined;
      return prefab;
    });
    return CardHelper.singleCardPrefab;
  }

  static async loadMatchRecordAtlas(seasonId: string): Promise<void> {
    if (!seasonId) return;
    const path = `${MatchRecordAtlasPath}${seasonId}/${MatchRecordAtlasName}`;
    CardHelper.matchRecordAtlas = await Entry.getManager(AssetsManager)?.loadAtlasAsync(path);
  }

  static async loadMatchIntroAtlas(...seasonIds: readonly string[]): Promise<void> {
    for (const id of seasonIds) await CardHelper.loadSingleMatchIntroAtlas(id);
  }

  static async loadSingleMatchIntroAtlas(seasonId: string): Promise<void> {
    if (!seasonId || CardHelper.matchIntroAtlasMap.has(seasonId)) return;
    const atlas = await CardHelper.loadAtlas(introPath(seasonId));
    if (atlas) CardHelper.matchIntroAtlasMap.set(seasonId, atlas);
  }

  static releaseMatchIntroAtlas(): void {
    for (const id of CardHelper.matchIntroAtlasMap.keys()) {
      Entry.getManager(AssetsManager)?.releaseAsset(introPath(id), 'spriteAtlas');
    }
    CardHelper.matchIntroAtlasMap.clear();
  }

  private static async loadPrefabOrLog(): Promise<Prefab | undefined> {
    try {
      return await Entry.getManager(AssetsManager)?.loadPrefabAsync(SingleCardViewPrefabPath);
    } catch (error) {
      Logger.error("Can't load the prefab of a single card.", error);
      return undefined;
    }
  }

  private static loadAtlas(path: string): Promise<SpriteAtlas | undefined> {
    const running = CardHelper.loading.get(path);
    if (running) return running;
    const loading = loadAtlasOrLog(path).finally(() => CardHelper.loading.delete(path));
    CardHelper.loading.set(path, loading);
    return loading;
  }
}

const introPath = (seasonId: string): string => `${MatchIntroAtlasPath}${seasonId}/${MatchIntroAtlasName}`;

async function loadAtlasOrLog(path: string): Promise<SpriteAtlas | undefined> {
  try {
    return await Entry.getManager(AssetsManager)?.loadAtlasAsync(path);
  } catch (error) {
    Logger.error(`Can't load the season's atlas "${path}".`, error);
    return undefined;
  }
}
