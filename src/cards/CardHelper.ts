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
import { Logger } from '#framework/Logger';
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

/** What records, rules and screens of the collection share: rows by id, which groups may open, and the season's pictures. */
export class CardHelper {
  /** Of the season whose record player stands in the card tab. */
  static matchRecordAtlas: SpriteAtlas | undefined;
  static readonly matchIntroAtlasMap = new Map<string, SpriteAtlas>();
  private static singleCard: Promise<Prefab | undefined> | undefined;
  /** By path: who asks meanwhile waits for the same. */
  private static readonly loading = new Map<string, Promise<SpriteAtlas | undefined>>();

  static getCardConfigData(cardId: string): MaincardModel | SeasoncardModel | undefined {
    return cardRow(cardId);
  }

  static getCardGroupConfigData(groupId: string): MainCardGroupModel | SeasonCardGroupModel | undefined {
    return groupRow(groupId);
  }

  /** A group of the main line may open now. Those of seasons are open from the start and never asked about. */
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

  /** Its cards can be had. One that has just opened stays closed in the save until the player looks at the album. */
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

  /** For sorting: the state, moved a little for groups of an activity. */
  static getCardGroupState(group: CardGroupData): number {
    if (CardHelper.isEntrustGroupCard(group)) return group.state + 0.1;
    if (!CardHelper.isChefGroupCard(group)) return group.state;
    return group.state + (isChefSeason() ? -0.5 : 0.5);
  }

  /** The card that popups show; kept for the rest of the run. */
  static loadSingleCardPrefab(): Promise<Prefab | undefined> {
    CardHelper.singleCard ??= CardHelper.loadTemplate().then((prefab) => {
      // The next one who asks tries again.
      if (!prefab) CardHelper.singleCard = undefined;
      return prefab;
    });
    return CardHelper.singleCard;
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

  private static async loadTemplate(): Promise<Prefab | undefined> {
    try {
      return await Entry.getManager(AssetsManager)?.loadPrefabAsync(SingleCardViewPrefabPath);
    } catch (error) {
      Logger.error('The template of a single card did not come.', error);
      return undefined;
    }
  }

  private static loadAtlas(path: string): Promise<SpriteAtlas | undefined> {
    const running = CardHelper.loading.get(path);
    if (running) return running;
    const loading = loadOrLog(path).finally(() => CardHelper.loading.delete(path));
    CardHelper.loading.set(path, loading);
    return loading;
  }
}

const introPath = (seasonId: string): string => `${MatchIntroAtlasPath}${seasonId}/${MatchIntroAtlasName}`;

async function loadOrLog(path: string): Promise<SpriteAtlas | undefined> {
  try {
    return await Entry.getManager(AssetsManager)?.loadAtlasAsync(path);
  } catch (error) {
    Logger.error(`The season's pictures "${path}" did not come.`, error);
    return undefined;
  }
}
