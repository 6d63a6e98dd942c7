import { create } from '@bufbuild/protobuf';
import type { BoardType } from '#framework/constants/BoardType';
import { TickManager } from '#framework/time/TickManager';
import * as pb from '#schema/pb';
import { GameBoard } from '../grid/GameBoard';
import { GameBoardHelper } from '../grid/GameBoardHelper';
import { GameBoardBubble } from './GameBoardBubble';

/** The saved state of one board: its cells and the bubbles above them. */
export abstract class BaseBoardData {
  abstract readonly boardType: BoardType;
  private readonly board = new GameBoard();
  private bubbles: GameBoardBubble[] = [];

  /** Creates the cells and their first items. Called if the board has no cells yet. */
  abstract initBoardData(): void;

  get gameBoard(): GameBoard {
    return this.board;
  }

  get gameBubbles(): readonly GameBoardBubble[] {
    return this.bubbles;
  }

  /** Tint of the tray behind the cells, as six hexadecimal digits. */
  getBoardBgColor(): string {
    return 'ffffff';
  }

  getBoardBgEnable(): boolean {
    return true;
  }

  /** The two colours of the cells, which alternate like on a chessboard. Each has six hexadecimal digits. */
  getBoardGridColors(): readonly string[] {
    return ['fef5e6', 'ffffff'];
  }

  resetBubbleData(): void {
    this.bubbles = [];
  }

  addBubble(...bubbles: readonly GameBoardBubble[]): void {
    this.bubbles.push(...bubbles);
  }

  removeBubbleWithId(id: string): void {
    this.bubbles = this.bubbles.filter((bubble) => bubble.id !== id);
  }

  /** Removes all cells and bubbles, so that the board starts with its first items again. */
  reset(): void {
    this.stop();
    this.resetBubbleData();
    this.board.clear();
  }

  /** Stops the countdowns of all bubbles and items. */
  stop(): void {
    for (const bubble of this.bubbles) bubble.pause();
    for (const { item } of this.board.boardGrids) item?.stopPlaying();
  }

  serialization(): pb.UserBoardData {
    return create(pb.UserBoardDataSchema, {
      grids: this.board.serialization(),
      bubbles: this.bubbles.map((bubble) => bubble.serialization()),
    });
  }

  deserialization(record: pb.UserBoardData | undefined): this {
    if (record?.grids.length) this.board.initBoardFromCache(record.grids);
    this.bubbles = (record?.bubbles ?? []).map((bubble) => GameBoardBubble.deserialization(bubble));
    return this;
  }

  /**
   * Refills the producers for the time that the game was closed. Refills can get slower during a day. If `lastTime` was
   * not today, they first return to their normal speed.
   */
  recoverProduceItemStore(lastTime: number): void {
    if (!TickManager.isTimeToday(lastTime)) GameBoardHelper.resetProduceRecoverTimes(this.board);
    GameBoardHelper.recoverProduceItemStore(this.board);
  }
}
