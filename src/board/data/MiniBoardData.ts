import { BoardType } from '#framework/constants/BoardType';
import { MiniBoardSize } from '../grid/BoardSizes';
import { GameBoardHelper } from '../grid/GameBoardHelper';
import { getFestivalItems } from '../items/festivalItems';
import { BaseBoardData } from './BaseBoardData';

/** The 5 x 5 board on the page of the mid-autumn event. It has no tray behind its cells. */
export class MiniBoardData extends BaseBoardData {
  readonly boardType = BoardType.AUTUMN;

  /** Puts two items of the lowest level on the board, ready to be merged. */
  initBoardData(): void {
    const item = getFestivalItems()[0]?.id ?? '';
    GameBoardHelper.initBoardFromConfig(this.gameBoard, MiniBoardSize, [
      { grid: [2, 0], item, type: 0 },
      { grid: [3, 0], item, type: 0 },
    ]);
  }

  override getBoardBgEnable(): boolean {
    return false;
  }
}
