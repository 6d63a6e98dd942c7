import { BoardType } from '#framework/BoardType';
import { YXBoardSize } from '../grid/BoardSizes';
import { GameBoardHelper } from '../grid/GameBoardHelper';
import { BaseBoardData } from './BaseBoardData';

/** The smallest board, of the dumpling event; it lies without a tray on the event's page. */
export class YuanXiaoMiniBoardData extends BaseBoardData {
  readonly boardType = BoardType.YUANXIAO;

  /** One dumpling of each kind that can still be merged. */
  initBoardData(): void {
    GameBoardHelper.initBoardFromConfig(this.gameBoard, YXBoardSize, [
      { grid: [0, 1], item: '2200001', type: 0 },
      { grid: [1, 1], item: '2200002', type: 0 },
      { grid: [2, 1], item: '2200003', type: 0 },
    ]);
  }

  override getBoardBgEnable(): boolean {
    return false;
  }
}
