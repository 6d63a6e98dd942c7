import { BoardType } from '#framework/BoardType';
import { MiniBoardSize } from '../grid/BoardSizes';
import { GameBoardHelper } from '../grid/GameBoardHelper';
import { festivalChain } from '../items/festivalChain';
import { BaseBoardData } from './BaseBoardData';

/** The small board of the mid-autumn event; it lies without a tray on the event's page. */
export class MiniBoardData extends BaseBoardData {
  readonly boardType = BoardType.AUTUMN;

  /** Two of the first item of the event's line, ready to be merged. */
  initBoardData(): void {
    const item = festivalChain()[0]?.id ?? '';
    GameBoardHelper.initBoardFromConfig(this.gameBoard, MiniBoardSize, [
      { grid: [2, 0], item, type: 0 },
      { grid: [3, 0], item, type: 0 },
    ]);
  }

  override getBoardBgEnable(): boolean {
    return false;
  }
}
