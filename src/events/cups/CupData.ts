import { create } from '@bufbuild/protobuf';
import { CupBoardData } from '#board/data/CupBoardData';
import { CleanItemEvent } from '#board/items/ItemDefine';
import { gridsWithLines } from '#board/recycling/lineRecycling';
import { ChallengeChapterModel, type LevelChallengePassModel } from '#config/generated/models';
import { PlayerManager } from '#data/PlayerManager';
import { UnclaimedData } from '#data/parts/UnclaimedData';
import { dispatch } from '#framework/EventManager';
import { TickManager } from '#framework/TickManager';
import * as pb from '#schema/pb';

/** A player's own run of a cup. */
const TIME_LIMIT_SECONDS = 604_800;

/** How far the room of a cup is built. */
export interface CupSceneData {
  sceneId: string;
  readonly builtObjects: string[];
  complete: boolean;
}

/** The player's progress in one cup: its board, its room, what waits for a place, and the time that is left. */
export class CupData {
  /** Server seconds; 0 for a cup that was never begun. */
  endTime = 0;
  isCupTaken = false;
  hadShowRule = false;
  /** The player wants to begin anew; the order bar does it. */
  needCollect = false;
  readonly sceneData: CupSceneData = { sceneId: '', builtObjects: [], complete: false };
  readonly boardData: CupBoardData;
  readonly unclaimedItemData = new UnclaimedData();
  /** Fields that a newer game has written. */
  private unknownFields: pb.CupData['$unknown'];

  constructor(readonly config: LevelChallengePassModel) {
    this.boardData = new CupBoardData(config.id);
  }

  get cupId(): string {
    return this.config.id;
  }

  get levelLimit(): number {
    return this.config.level;
  }

  get resetChains(): readonly string[] {
    return this.config.resetChain;
  }

  get interval(): number {
    return Math.max(0, this.endTime - TickManager.timestamp);
  }

  hadOpen(): boolean {
    return this.endTime > 0;
  }

  /** Things may be waiting in a cup before it is begun. */
  get shouldSave(): boolean {
    return this.hadOpen() || this.unclaimedItemData.count > 0;
  }

  isLevelValid(): boolean {
    return (PlayerManager.instance?.userData.level ?? 1) >= this.levelLimit;
  }

  isChallenging(): boolean {
    return this.interval > 0;
  }

  canRestart(): boolean {
    return this.hadOpen() && !this.isChallenging() && !this.isCupTaken;
  }

  /** The player begins it by himself. */
  onStart(): void {
    this.setEndTime(TickManager.timestamp + TIME_LIMIT_SECONDS);
  }

  /** It is the cup of the live event, and ends with it. */
  onStartLimit(endTime: number): void {
    if (endTime > 0) this.setEndTime(endTime);
    else this.onStart();
  }

  /** What the last order wants has to be made anew. True when the player had something of it. */
  removeTrophyItems(): boolean {
    const { boardData, resetChains, unclaimedItemData: received } = this;
    const grids = gridsWithLines(boardData.gameBoard, resetChains);
    const isLess = grids.length > 0 || received.hadLineItems(resetChains).length > 0;
    for (const grid of grids) {
      grid.item?.stopPlaying();
      grid.clearItem();
    }
    received.clearLineItems(resetChains);
    dispatch(CleanItemEvent, grids);
    return isLess;
  }

  addActivityTime(seconds: number): void {
    this.endTime += seconds;
  }

  addUnclaimedItem(itemId: string, count = 1): void {
    this.unclaimedItemData.addItem(itemId, count);
  }

  recoverProduceItemStore(lastLoginTime: number): void {
    this.boardData.recoverProduceItemStore(lastLoginTime);
  }

  serialization(): pb.CupData {
    const { sceneId: id, builtObjects, complete: roomComplete } = this.sceneData;
    const message = create(pb.CupDataSchema, {
      cupId: this.cupId,
      endTime: this.endTime,
      isCupTaken: this.isCupTaken,
      hadShowRule: this.hadShowRule,
      sceneData: create(pb.CupSceneDataSchema, { id, unlockObjects: [...builtObjects], roomComplete }),
      boardData: this.boardData.serialization(),
      unclaimedDatas: this.unclaimedItemData.serialization(),
    });
    return Object.assign(message, { $unknown: this.unknownFields });
  }

  deserialization(record: pb.CupData | undefined): this {
    this.unknownFields = record?.$unknown;
    this.endTime = record?.endTime ?? 0;
    this.isCupTaken = record?.isCupTaken ?? false;
    this.hadShowRule = record?.hadShowRule ?? false;
    const scene = record?.sceneData;
    this.sceneData.sceneId = scene?.id || this.firstRoom;
    this.sceneData.builtObjects.splice(0, Infinity, ...new Set(scene?.unlockObjects));
    this.sceneData.complete = scene?.roomComplete ?? false;
    this.boardData.deserialization(record?.boardData);
    this.unclaimedItemData.initWithDatas(record?.unclaimedDatas ?? []);
    return this;
  }

  private setEndTime(endTime: number): void {
    this.endTime = endTime;
    this.needCollect = false;
  }

  /** A cup has one room for good. */
  private get firstRoom(): string {
    const rooms = ChallengeChapterModel.getModelById(this.config.chapter)?.belongArea ?? [];
    return [...rooms].sort((a, b) => Number(a) - Number(b))[0] ?? '';
  }
}
