import { PlayerManager } from '#data/PlayerManager';
import type { UnclaimedData, UnclaimedEntry } from '#data/parts/UnclaimedData';
import type { Point } from '#engine/math';
import { BoardType } from '#framework/BoardType';
import { registerClass } from '#framework/registry';
import { BaseViewController } from '#framework/views/BaseViewController';
import { TipsManager } from '#framework/views/TipsManager';
import { BoardController } from '../registry/BoardController';
import { otherBoard } from '../registry/otherBoards';
import type { UnclaimedItemListView } from './UnclaimedItemListView';

/** Knows which won items wait for a place on a board, and brings them there. */
@registerClass('UnclaimedItemListViewController')
export class UnclaimedItemListViewController extends BaseViewController<UnclaimedItemListView> {
  /** The kind that the guide will take. */
  guideItemIndex = 0;

  /** Lists are replaced with the save: fetch them anew, don't keep them. */
  getUnclaimedData(boardType: BoardType | undefined): UnclaimedData | undefined {
    if (boardType !== BoardType.MAIN) return otherBoard(boardType)?.received();
    return PlayerManager.instance?.userData.unclaimedData.unclaimedItemData;
  }

  getUnclaimedGridDatas(boardType: BoardType | undefined): readonly UnclaimedEntry[] {
    return this.getUnclaimedData(boardType)?.datas ?? [];
  }

  /** Brings one waiting item to the board in play; false when it goes on waiting. `from` is in the world. */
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

declare module '#framework/Controllers' {
  interface Controllers {
    UnclaimedItemListViewController: UnclaimedItemListViewController;
  }
}
