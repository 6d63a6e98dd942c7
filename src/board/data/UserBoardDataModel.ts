import type { ISerializationModel } from '#data/models/ISerializationModel';
import type { WareItem } from '#data/SavedItem';
import { createItemFromId, storedItemsReplaced } from '#data/saveMoments';
import { saveModel, type UserDataModel } from '#data/UserDataModel';
import { TickManager } from '#framework/time/TickManager';
import type * as pb from '#schema/pb';
import type { GameBoard } from '../grid/GameBoard';
import { GameBoardHelper } from '../grid/GameBoardHelper';
import { ItemFactory } from '../items/ItemFactory';
import { ProduceItem } from '../items/ProduceItem';
import { calculateProduceCount } from '../items/producerStock';
import type { GameBoardBubble } from './GameBoardBubble';
import { MainBoardData } from './MainBoardData';

/** The main board in the player's save. */
export class UserBoardDataModel implements ISerializationModel<pb.UserBoardData> {
  readonly boardData = new MainBoardData();
  /** Unix time in seconds of the last reset by `beginDay()`; 0 if there was none yet. Not saved. */
  private dayStart = 0;

  constructor(private readonly save: Pick<UserDataModel, 'unclaimedData'>) {}

  get gameBoard(): GameBoard {
    return this.boardData.gameBoard;
  }

  get gameBubbles(): readonly GameBoardBubble[] {
    return this.boardData.gameBubbles;
  }

  serialization(): pb.UserBoardData {
    return this.boardData.serialization();
  }

  deserialization(record: pb.UserBoardData | undefined): this {
    this.boardData.deserialization(record);
    return this;
  }

  /** Applies changes by the server to the cells. The server changes no bubbles. */
  override({ grids }: pb.UserBoardData): void {
    this.gameBoard.override(grids);
  }

  /** Refills the producers on the board and in the warehouse for the time that the game was closed. */
  recoverProduceItemStore(lastLoginTime: number): void {
    if (!TickManager.isTimeToday(lastLoginTime)) this.beginDay();
    GameBoardHelper.recoverProduceItemStore(this.gameBoard);
    for (const item of this.storedItems) calculateProduceCount(item);
  }

  /**
   * Resets the refills on the board and in the warehouse to their normal speed, because they can get slower during a
   * day. Does this at most once a day.
   */
  beginDay(): void {
    if (TickManager.isTimeToday(this.dayStart)) return;
    this.dayStart = TickManager.timestamp;
    GameBoardHelper.resetProduceRecoverTimes(this.gameBoard);
    for (const item of this.storedItems) if (item instanceof ProduceItem) item.recoverTimes = 0;
  }

  leave(): void {
    this.boardData.stop();
  }

  private get storedItems(): readonly WareItem[] {
    const { wareHouseDatas, vipWareHouseDatas } = this.save.unclaimedData;
    return [...vipWareHouseDatas, ...wareHouseDatas].flatMap(({ itemData }) => itemData ?? []);
  }
}

saveModel('boardData', (save) => new UserBoardDataModel(save));
createItemFromId.attach('board', (id) => ItemFactory.createItem(id));
storedItemsReplaced.attach('board', (oldItems, newItems) => {
  for (const item of oldItems) item.stopPlaying();
  for (const item of newItems) calculateProduceCount(item);
});

declare module '#data/UserDataModel' {
  interface SaveModels {
    boardData: UserBoardDataModel;
  }
}
