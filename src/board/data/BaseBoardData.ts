import { create } from '@bufbuild/protobuf';
import type { BoardType } from '#framework/BoardType';
import { TickManager } from '#framework/TickManager';
import * as pb from '#schema/pb';
import { GameBoard } from '../grid/GameBoard';
import { GameBoardHelper } from '../grid/GameBoardHelper';
import { GameBoardBubble } from './GameBoardBubble';

/** One board as the save knows it: its cells and the bubbles over them. */
export abstract class BaseBoardData {
  abstract readonly boardType: BoardType;
  private readonly board = new GameBoard();
  private bubbles: GameBoardBubble[] = [];

  /** Lays out a board that has no cells yet. */
  abstract initBoardData(): void;

  get gameBoard(): GameBoard {
    return this.board;
  }

  get gameBubbles(): readonly GameBoardBubble[] {
    return this.bubbles;
  }

  /** Tints the wooden tray; six hexadecimal digits, like those of the milk-white cells. */
  getBoardBgColor(): string {
    return 'ffffff';
  }

  getBoardBgEnable(): boolean {
    return true;
  }

  /** They take turns like those of a chessboard. */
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

  /** The board begins anew when it is opened next. */
  reset(): void {
    this.stop();
    this.resetBubbleData();
    this.board.clear();
  }

  /** Nothing on it runs on. */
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

  /** Refills the producers for the time away; the first login of a day shortens their rounds again. */
  recoverProduceItemStore(lastTime: number): void {
    if (!TickManager.isTimeToday(lastTime)) GameBoardHelper.resetProduceRecoverTimes(this.board);
    GameBoardHelper.recoverProduceItemStore(this.board);
  }
}
