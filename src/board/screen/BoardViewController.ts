import { isMainBoardOnTop, receivedItemsPosition } from '#common/rewards/itemTargets';
import { boardPage } from '#common/tabs/boardPage';
import { inspection } from '#engine/inspection';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { boardPageHidden } from '../boardMoments';
import { ItemHelper } from '../items/ItemHelper';
import { getOrderManager } from '../orders';
import * as recycling from '../recycling/lineRecycling';
import { BoardController } from '../registry/BoardController';
import { BaseTabBarBoardViewController } from './BaseTabBarBoardViewController';

/** Manages the page of the main board. Tells other features about it, for example when it is hidden. */
@registerClass('BoardViewController')
export class BoardViewController extends BaseTabBarBoardViewController {
  static readonly recycleItemsWhenSpecificTaskComplete = recycling.recycleItemsWhenSpecificTaskComplete;
  static readonly recycleIdsFromTask = recycling.recycleIdsFromTask;
  static readonly recycleItemLines = recycling.recycleItemLines;
  static readonly recycleTransformer = recycling.recycleTransformer;
  static readonly newMergeItemFrom = recycling.newMergeItemFrom;
  static readonly isItemIdBelongToProduceLine = ItemHelper.isItemProduceLine;

  override onInit(): void {
    boardPage.attach('board', () => BoardController.curTabBarBoardViewController as BoardViewController | undefined);
    isMainBoardOnTop.attach('board', () => BoardController.isTabBoardViewTop());
    receivedItemsPosition.attach('board', () => {
      const { x, y } = this.unclaimedBtnWorldPos;
      return x || y ? { x, y } : undefined;
    });
    inspection.provide('board', () => this.items());
  }

  /** Starts the automatic windows of the board, unless the player must first decide about an expired order. */
  override viewDidAppear(): void {
    if (!this.isViewVisible || getOrderManager()?.needAskKeepTask()) return;
    const giftPacks = () => Entry.getStatic('GiftPackController')?.checkGiftPackViewTask();
    const popups = Entry.getStatic('ViewAutoPopupFlow');
    if (popups) popups.joinGameBoardView(giftPacks);
    else giftPacks();
  }

  override viewDidDisappear(): void {
    super.viewDidDisappear();
    Entry.getStatic('ViewAutoPopupFlow')?.executeGiftViewProcess2();
    Entry.getController('BankFloatingWindowController')?.playingHideAnimation();
    boardPageHidden.emit();
  }

  /**
   * Returns the items of the main board, or of the cup's board while the player is in a cup, by cell ("x,y"). An id
   * ends with "?" if the item is in a box, and with "!" if it is under ice.
   */
  private items(): Record<string, string> {
    const page = BoardController.curTabBarBoardViewController ?? this;
    const grids = page.gameBoardView?.gameBoard.boardGrids ?? [];
    return Object.fromEntries(
      grids.flatMap(({ vector, item }) => {
        if (!item?.itemId) return [];
        const state = item.isInvisible ? '?' : item.isFrozen ? '!' : '';
        return [[`${vector.x},${vector.y}`, item.itemId + state]];
      }),
    );
  }
}
