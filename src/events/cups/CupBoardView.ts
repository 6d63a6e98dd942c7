import { boardFocused } from '#board/boardMoments';
import type { BaseBoardData } from '#board/data/BaseBoardData';
import { BaseBoardView } from '#board/screen/BaseBoardView';
import type { Ornament } from '#board/screen/Ornament';
import { PlayerManager } from '#data/PlayerManager';
import { registerClass } from '#framework/classes/registry';

/** The page with the board of a cup. Its background is that of the cup, not the theme that the player has selected. */
@registerClass('CupBoardView')
export class CupBoardView extends BaseBoardView {
  private lastBoardData: BaseBoardData | undefined;

  override viewPrefabDirectory(): string {
    return 'remote/-cup/board/prefab';
  }

  /**
   * The board of the current cup. After the player has left the cup, still the board of that cup, because the hidden
   * page needs a board.
   */
  get boardData(): BaseBoardData {
    const shown = PlayerManager.instance?.userData.cupData?.currentCupData?.boardData ?? this.lastBoardData;
    if (!shown) throw new Error('The board of a cup cannot be shown: no cup is in play.');
    this.lastBoardData = shown;
    return shown;
  }

  override get themeName(): string {
    return PlayerManager.instance?.userData.cupData?.currentCupData?.config.cloth || 'theme4';
  }

  /** Returns the decorations of the wall. Each cup has its own. */
  protected override createOrnaments(): readonly Ornament[] {
    const cups = PlayerManager.instance?.userData.cupData;
    return (cups?.cupDatas ?? []).flatMap(({ cupId }) =>
      this.createWallOrnaments(
        `remote/-cup/wall/wall_${cupId}`,
        () => PlayerManager.instance?.userData.cupData?.curCupId === cupId,
      ),
    );
  }

  /** Loads the background again, because the player may have entered another cup. */
  override onShow(): void {
    super.onShow();
    void this.loadBackgroundTheme();
  }

  override onFocusEnd(): void {
    this.gameBoardView?.checkCollectItems();
    boardFocused.emit(this.boardData.boardType);
  }
}
