import { SummerBoardModel } from '#config/generated/models';
import { BoardType } from '#framework/BoardType';
import { BoardSize } from '../grid/BoardSizes';
import { GameBoardHelper } from '../grid/GameBoardHelper';
import { BaseBoardData } from './BaseBoardData';
import { CupConfig } from './CupConfig';

/** The board of one cup; all cups begin alike and differ in their colours. */
export class CupBoardData extends BaseBoardData {
  readonly boardType = BoardType.CUP;

  constructor(readonly cupId: string) {
    super();
  }

  initBoardData(): void {
    GameBoardHelper.initBoardFromConfig(this.gameBoard, BoardSize, SummerBoardModel.modelsArray);
  }

  override getBoardBgColor(): string {
    return CupConfig.CupBoardConfigMap.get(this.cupId)?.bgColor ?? super.getBoardBgColor();
  }

  override getBoardGridColors(): readonly string[] {
    return CupConfig.CupBoardConfigMap.get(this.cupId)?.gridColors ?? super.getBoardGridColors();
  }
}
