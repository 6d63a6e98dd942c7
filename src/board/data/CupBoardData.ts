import { LevelChallengePassModel, SummerBoardModel } from '#config/generated/models';
import { BoardType } from '#framework/constants/BoardType';
import { BoardSize } from '../grid/BoardSizes';
import { GameBoardHelper } from '../grid/GameBoardHelper';
import { BaseBoardData } from './BaseBoardData';

/**
 * The board of one cup. All cups start with the same items, but the colours of the background and the cells can differ.
 */
export class CupBoardData extends BaseBoardData {
  readonly boardType = BoardType.CUP;

  constructor(readonly cupId: string) {
    super();
  }

  initBoardData(): void {
    GameBoardHelper.initBoardFromConfig(this.gameBoard, BoardSize, SummerBoardModel.modelsArray);
  }

  override getBoardBgColor(): string {
    return this.row?.boardColor || super.getBoardBgColor();
  }

  override getBoardGridColors(): readonly string[] {
    const { cellColors = [] } = this.row ?? {};
    return cellColors.length === 2 ? cellColors : super.getBoardGridColors();
  }

  private get row(): LevelChallengePassModel | undefined {
    return LevelChallengePassModel.getModelById(this.cupId);
  }
}
