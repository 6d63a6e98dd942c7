import { MainCardGroupModel, MaincardModel, SeasonCardGroupModel, SeasoncardModel } from '#config/generated/models';
import type { ISerializationModel } from '#data/models/ISerializationModel';
import { saveModel } from '#data/UserDataModel';
import { RandomGenerator } from '#framework/utils/RandomGenerator';
import { make } from '#schema/codec';
import { type CardMatchData as SavedAlbum, type UserCardData, UserCardDataSchema } from '#schema/pb';
import type { CardMatchType } from './CardDefine';
import { getOrCreate } from './getOrCreate';
import { CardData } from './records/CardData';
import { CardGroupData } from './records/CardGroupData';
import { CardMatchData } from './records/CardMatchData';
import { byCardId } from './records/cardRows';

interface GroupRow {
  readonly id: string;
  readonly matchId: string;
  readonly groupType: CardMatchType;
}

/**
 * Save data of the card albums. It has a record for each card, group and album of the tables, even if the player owns
 * nothing of it.
 */
export class UserCardDataModel implements ISerializationModel<UserCardData> {
  /** Id of the season that the player joined last. */
  matchId = '';
  /** 0 until the player has seen the season's introduction. */
  cardCollect = 0;
  /** Number of times that the player got card boxes for a video today. */
  videoChestBuyNumber = 0;
  /** Number of times that the player bought card boxes for diamonds today. */
  videoChestByDiamondNumber = 0;
  /** Number of cards that the player gave to friends today. */
  shareNumber = 0;
  /** Number of cards that the player received from friends today. */
  receiveNumber = 0;
  cardBoxSeed = RandomGenerator.generateSeed();
  hadGuide = false;
  mergeRecords: string[] = [];
  luckNumber = 0;

  readonly mainDataMap = new Map<string, CardMatchData>();
  readonly matchDataMap = new Map<string, CardMatchData>();
  /** Permanent and season albums by id. */
  readonly areaDataMap = new Map<string, CardMatchData>();
  readonly groupDataMap = new Map<string, CardGroupData>();
  readonly cardDataMap = new Map<string, CardData>();

  get mainDatas(): CardMatchData[] {
    return [...this.mainDataMap.values()];
  }

  get matchDatas(): CardMatchData[] {
    return [...this.matchDataMap.values()];
  }

  getOrCreateCardData(cardId: string): CardData {
    return getOrCreate(this.cardDataMap, cardId, () => new CardData(cardId));
  }

  getOrCreateMainGroupData(groupId: string): CardGroupData | undefined {
    const row = MainCardGroupModel.getModelById(groupId);
    return row && this.getOrCreateGroup(row, this.getOrCreateCardMainData(row));
  }

  getOrCreateMatchGroupData(groupId: string): CardGroupData | undefined {
    const row = SeasonCardGroupModel.getModelById(groupId);
    return row && this.getOrCreateGroup(row, this.getOrCreateCardMatchData(row));
  }

  getOrCreateCardMainData(row: GroupRow): CardMatchData {
    return this.getOrCreateAlbum(row, this.mainDataMap);
  }

  getOrCreateCardMatchData(row: GroupRow): CardMatchData {
    return this.getOrCreateAlbum(row, this.matchDataMap);
  }

  /** Calculates the seed for the next card box. Called after each card from a box. */
  updateCardBoxSeed(): void {
    this.cardBoxSeed = RandomGenerator.updateSeed(this.cardBoxSeed);
  }

  cleanCardMatchDatas(matchIds: readonly string[]): void {
    for (const id of matchIds) this.matchDataMap.get(id)?.clean();
  }

  onDayChange(): void {
    this.shareNumber = 0;
    this.receiveNumber = 0;
    this.videoChestBuyNumber = 0;
    this.videoChestByDiamondNumber = 0;
  }

  /** Takes the albums and `luckNumber` from the server's save, but keeps all other values. */
  override(message: UserCardData): void {
    this.readAlbums(message);
    this.luckNumber = message.luckNum ?? 0;
  }

  serialization(): UserCardData {
    const played = this.matchDatas.filter(({ isSettled, hadJoin }) => isSettled || hadJoin);
    return make(UserCardDataSchema, {
      matchId: this.matchId,
      cardCollect: this.cardCollect,
      mainDatas: this.mainDatas.map((album) => album.serialization()),
      matchDatas: played.map((album) => album.serialization()),
      videoChestBuyNumber: this.videoChestBuyNumber,
      videoChestByDiamondNumber: this.videoChestByDiamondNumber,
      cardBoxSeed: this.cardBoxSeed || RandomGenerator.generateSeed(),
      hadGuide: this.hadGuide,
      mergeRecords: [...this.mergeRecords],
      shareNumber: this.shareNumber,
      receiveNumber: this.receiveNumber,
      luckNum: this.luckNumber,
    });
  }

  deserialization(message: UserCardData | undefined): this {
    this.matchId = message?.matchId ?? '';
    this.cardCollect = message?.cardCollect ?? 0;
    this.videoChestBuyNumber = message?.videoChestBuyNumber ?? 0;
    this.videoChestByDiamondNumber = message?.videoChestByDiamondNumber ?? 0;
    this.cardBoxSeed = message?.cardBoxSeed || RandomGenerator.generateSeed();
    this.hadGuide = message?.hadGuide ?? false;
    this.mergeRecords = [...(message?.mergeRecords ?? [])];
    this.shareNumber = message?.shareNumber ?? 0;
    this.receiveNumber = message?.receiveNumber ?? 0;
    this.luckNumber = message?.luckNum ?? 0;
    this.readAlbums(message);
    return this;
  }

  /**
   * Reads all albums from the save. Updates the records in the maps instead of replacing them, because windows keep
   * references to them.
   */
  private readAlbums(message: UserCardData | undefined): void {
    for (const group of this.groupDataMap.values()) group.cardDatas = [];
    this.addCards(MaincardModel.modelsArray, (id) => this.getOrCreateMainGroupData(id));
    this.addCards(SeasoncardModel.modelsArray, (id) => this.getOrCreateMatchGroupData(id));
    readSavedAlbums(this.mainDatas, message?.mainDatas);
    for (const album of readSavedAlbums(this.matchDatas, message?.matchDatas)) album.hadJoin = true;
  }

  private addCards(
    rows: readonly { readonly id: string; readonly groupId: string }[],
    getGroup: (id: string) => CardGroupData | undefined,
  ): void {
    for (const { id, groupId } of [...rows].sort(byCardId))
      getGroup(groupId)?.cardDatas.push(this.getOrCreateCardData(id));
  }

  private getOrCreateGroup({ id }: GroupRow, album: CardMatchData): CardGroupData {
    return getOrCreate(this.groupDataMap, id, () => {
      const group = new CardGroupData(id);
      album.groupDatas.push(group);
      return group;
    });
  }

  private getOrCreateAlbum({ matchId, groupType }: GroupRow, albums: Map<string, CardMatchData>): CardMatchData {
    return getOrCreate(albums, matchId, () => {
      const album = new CardMatchData(matchId, groupType);
      this.areaDataMap.set(matchId, album);
      return album;
    });
  }
}

/** Fills the albums from the save and returns those that the save contains. */
function readSavedAlbums(albums: readonly CardMatchData[], saved: readonly SavedAlbum[] = []): CardMatchData[] {
  const byId = new Map(saved.map((album) => [album.matchId, album]));
  for (const album of albums) album.deserialization(byId.get(album.matchId));
  return albums.filter(({ matchId }) => byId.has(matchId));
}

declare module '#data/UserDataModel' {
  interface SaveModels {
    cardData: UserCardDataModel;
  }
}
saveModel('cardData', () => new UserCardDataModel());
