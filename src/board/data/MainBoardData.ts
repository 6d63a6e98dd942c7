/*
 * Ties the shared board data to the main board, whose cells get their first items from the rows of
 * the `MainboardModel` table.
 */
import { MainboardModel } from '#config/generated/models';
import { BoardType } from '#framework/constants/BoardType';
import { BoardSize } from '../grid/BoardSizes';
import { GameBoardHelper } from '../grid/GameBoardHelper';
import { BaseBoardData } from './BaseBoardData';

export class MainBoardData extends BaseBoardData {
  readonly boardType = BoardType.MAIN;

  initBoardData(): void {
    GameBoardHelper.initBoardFromConfig(this.gameBoard, BoardSize, MainboardModel.modelsArray);
  }
}
