/*
 * Supplies the shared board page with the kitchen's prefabs, wall ornaments and saved board, and
 * passes the back button on to the page's controller.
 */
import type { ChefBoardData } from '#board/data/ChefBoardData';
import { BaseBoardView } from '#board/screen/BaseBoardView';
import type { Ornament } from '#board/screen/Ornament';
import { PlayerManager } from '#data/PlayerManager';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';

/** The page of the kitchen, with its order bar, the board with the machines, and the bar below the board. */
@registerClass('ChefBoardView')
export class ChefBoardView extends BaseBoardView {
  override viewPrefabDirectory(): string {
    return 'remote/-activity/-chef/board/prefab';
  }

  /**
   * Read from the save at each access, so the page follows a newly loaded save and keeps no old
   * board.
   */
  get boardData(): ChefBoardData {
    const record = PlayerManager.instance?.userData.chefData;
    if (!record) throw new Error('The kitchen cannot be shown: the save has not been loaded.');
    return record.boardData;
  }

  override onOpen(): void {
    super.onOpen();
    this.onShow();
  }

  protected override createOrnaments(): readonly Ornament[] {
    return this.createWallOrnaments('remote/-activity/-chef/board/prefab/wall');
  }

  /**
   * Repeated presses do no harm, because `toMainBoard()` returns at once while the page is leaving
   * or hidden.
   */
  override onBackButtonHandle(): void {
    Entry.getController('ChefBoardViewController')?.toMainBoard();
  }
}
