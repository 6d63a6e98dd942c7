import { create } from '@bufbuild/protobuf';
import { CupBoardData } from '#board/data/CupBoardData';
import { CleanItemEvent } from '#board/items/ItemDefine';
import { gridsWithLines } from '#board/recycling/lineRecycling';
import { ChallengeChapterModel, type LevelChallengePassModel } from '#config/generated/models';
import { PlayerManager } from '#data/PlayerManager';
import { UnclaimedData } from '#data/parts/UnclaimedData';
import { dispatch } from '#framework/hooks/EventManager';
import { TickManager } from '#framework/time/TickManager';
import * as pb from '#schema/pb';

/** Time limit of a cup that is not part of the event: seven days. */
export const TIME_LIMIT_SECONDS = 604_800;

/** The player's progress in the room of a cup. */
export interface CupSceneData {
  sceneId: string;
  readonly builtObjects: string[];
  complete: boolean;
}

/** The player's progress in one cup: the board, the room, the received items and the time limit. */
export class CupData {
  /** Unix time in seconds when the time limit ends. 0 if the cup was never started. */
  endTime = 0;
  isCupTaken = false;
  hadShowRule = false;
  /** True if the player has chosen to start the cup again. The order bar then starts it. */
  needCollect = false;
  readonly sceneData: CupSceneData = { sceneId: '', builtObjects: [], complete: false };
  readonly boardData: CupBoardData;
  readonly unclaimedItemData = new UnclaimedData();
  /** Fields that a newer version of the game has saved. They are saved again unchanged. */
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

  /** True if the cup was started, or if it has received items. A cup can get received items before its start. */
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

  /** Starts the cup with a time limit of seven days. */
  onStart(): void {
    this.setEndTime(TickManager.timestamp + TIME_LIMIT_SECONDS);
  }

  /** Starts the cup of the event. If `endTime` is 0, the time limit is seven days. */
  onStartLimit(endTime: number): void {
    if (endTime > 0) this.setEndTime(endTime);
    else this.onStart();
  }

  /**
   * Removes items of the lines in `resetChains` from the board and from the received items. Returns true if it has
   * removed any.
   */
  removeTrophyItems(): boolean {
    const { boardData, resetChains, unclaimedItemData: received } = this;
    const grids = gridsWithLines(boardData.gameBoard, resetChains);
    const hasRemovedItems = grids.length > 0 || received.hadLineItems(resetChains).length > 0;
    for (const grid of grids) grid.discardItem();
    received.clearLineItems(resetChains);
    dispatch(CleanItemEvent, grids);
    return hasRemovedItems;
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

  /** Id of the room. Each cup has only one. */
  private get firstRoom(): string {
    const rooms = ChallengeChapterModel.getModelById(this.config.chapter)?.belongArea ?? [];
    return [...rooms].sort((a, b) => Number(a) - Number(b))[0] ?? '';
  }
}
