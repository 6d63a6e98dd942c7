import { PlayerManager } from '#data/PlayerManager';
import type { UnclaimedData, UnclaimedEntry } from '#data/parts/UnclaimedData';
import type { Point } from '#engine/math';
import { registerClass } from '#framework/classes/registry';
import { BoardType } from '#framework/constants/BoardType';
import { BaseViewController } from '#framework/views/BaseViewController';
import { TipsManager } from '#framework/views/TipsManager';
import { BoardController } from '../registry/BoardController';
import { getOtherBoard } from '../registry/otherBoards';
import type { UnclaimedItemListView } from './UnclaimedItemListView';

/** Finds the received items of each board. Can put a received item on the current board. */
@registerClass('UnclaimedItemListViewController')
export class UnclaimedItemListViewController extends BaseViewController<UnclaimedItemListView> {
  /** Index of the received item at which a tutorial points. */
  guideItemIndex = 0;

  /**
   * Returns the received items of a board. Don't keep the result, because the list is replaced when another save is
   * loaded.
   */
  getUnclaimedData(boardType: BoardType | undefined): UnclaimedData | undefined {
    if (boardType !== BoardType.MAIN) return getOtherBoard(boardType)?.received();
    return PlayerManager.instance?.userData.unclaimedData.unclaimedItemData;
  }

  getUnclaimedGridDatas(boardType: BoardType | undefined): readonly UnclaimedEntry[] {
    return this.getUnclaimedData(boardType)?.datas ?? [];
  }

  /** Puts one received item on the current board. Returns false if this fails. `from` is in world coordinates. */
  putOnBoard(itemId: string, from: Point): boolean {
    const list = this.getUnclaimedData(BoardController.curBoardType);
    const board = BoardController.getCurBoard();
    if (!board || !list?.has(itemId)) return false;
    if (board.isBoardFull) {
      TipsManager.instance?.show('tishi_qpfull');
      return false;
    }
    const { x, y } = from;
    return board.putItemInBoardInsteadOfEvent({ manual: true, itemId, x, y }).isSuccess && list.takeItemWithId(itemId);
  }

  takeUnclaimedItem(index: number): boolean {
    return this.view?.takeTargetUnclaimed(index) ?? false;
  }

  getUnclaimedItemWorldPos(index: number): Point | undefined {
    return this.view?.getTargetItemWorldPos(index);
  }
}
