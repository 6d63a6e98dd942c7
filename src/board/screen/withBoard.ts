import { packNumber } from '#config/packNumber';
import { PlayerManager } from '#data/PlayerManager';
import { type Point, ZERO } from '#engine/math';
import { Entry } from '#framework/Entry';
import type { BaseViewController } from '#framework/views/BaseViewController';
import type { BaseBoardView, OrderBar } from './BaseBoardView';
import type { BoardBottomView } from './BoardBottomView';
import type { GameBoardView } from './GameBoardView';

const FREE_BUBBLE_LEVEL = 7;

// biome-ignore lint/suspicious/noExplicitAny: what is to be extended may take any arguments
type Extendable = abstract new (...args: any[]) => BaseViewController<BaseBoardView>;

/** Adds the members that the controllers of board pages and board windows have in common. */
export function withBoard<Base extends Extendable>(Base: Base) {
  abstract class BoardController extends Base {
    /** True while the player leaves the board for the build window. No offer opens then. */
    protected _notTriggerTaskFlag = false;

    get gameBoardView(): GameBoardView | undefined {
      return this.getView()?.gameBoardView;
    }

    get taskView(): OrderBar | undefined {
      return this.getView()?.taskView;
    }

    get bottomView(): BoardBottomView | undefined {
      return this.getView()?.bottomView;
    }

    get isBoardFull(): boolean {
      return this.getView()?.isBoardFull() ?? false;
    }

    get roseWorldPositon(): Point {
      return this.getView()?.getRoseWorldPositon() ?? ZERO;
    }

    get unclaimedBtnWorldPos(): Point {
      return (this.isViewVisible && this.getView()?.receiveWorldPositionForAnimation()) || ZERO;
    }

    get freeBubbleLimit(): number {
      return packNumber('freeBubbles');
    }

    get hasFreeBubble(): boolean {
      const player = PlayerManager.instance?.userData.playerData;
      return Boolean(player && player.level <= FREE_BUBBLE_LEVEL && player.freeBubbleTimes < this.freeBubbleLimit);
    }

    override viewDidDisappear(): void {
      if (!this._notTriggerTaskFlag) Entry.getStatic('GiftPackController')?.checkGiftPackViewTask();
      this._notTriggerTaskFlag = false;
    }

    /** Shows or hides the page without closing it. Returns undefined if it is not open. */
    protected setViewActive(isActive: boolean): BaseBoardView | undefined {
      const view = this.getView();
      if (!view?.node?.isValid) return undefined;
      view.node.active = isActive;
      return view;
    }
  }
  return BoardController;
}
