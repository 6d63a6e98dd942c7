import { BoardType } from '#framework/constants/BoardType';
import { YXBoardSize } from '../grid/BoardSizes';
import { GameBoardHelper } from '../grid/GameBoardHelper';
import { BaseBoardData } from './BaseBoardData';

/** The 4 x 4 board on the page of the dumpling event. It has no tray behind its cells. */
export class YuanXiaoMiniBoardData extends BaseBoardData {
  readonly boardType = BoardType.YUANXIAO;

  /** Puts three dumplings of different levels on the board. */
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
