import { TabBarViewController } from '#common/tabs/TabBarViewController';
import { TabStage } from '#common/tabs/TabStage';
import { packNumber } from '#config/packNumber';
import { PlayerManager } from '#data/PlayerManager';
import { type Point, ZERO } from '#engine/math';
import { Entry } from '#framework/Entry';
import { TimerManager } from '#framework/TimerManager';
import type { BaseBoardView, OrderBar } from './BaseBoardView';
import type { BoardBottomView } from './BoardBottomView';
import type { GameBoardView } from './GameBoardView';

const FREE_BUBBLE_LEVEL = 7;
const TAB_CHANGE = 0.8;

/** A board as a page of the tabs. */
export abstract class BaseTabBarBoardViewController extends TabBarViewController<BaseBoardView> {
  /** The player has left for the room to build: nothing else wants his attention now. */
  private _notTriggerTaskFlag = false;

  override get showTabBar(): boolean {
    return false;
  }

  onFocus(): void {
    if (!this.view?.isValid()) return;
    if (this.view.node) this.view.node.active = true;
    this.view.onShow();
  }

  onResign(): void {
    if (!this.view?.isValid()) return;
    if (this.view.node) this.view.node.active = false;
    this.view.gameBoardView?.prompts.endGuides();
  }

  override onTabBarTransiteFocus(): void {
    this.view?.onFocusEnd();
  }

  override viewDidDisappear(): void {
    if (!this._notTriggerTaskFlag) Entry.getStatic('GiftPackController')?.checkGiftPackViewTask();
    this._notTriggerTaskFlag = false;
  }

  get gameBoardView(): GameBoardView | undefined {
    return this.view?.gameBoardView;
  }

  get taskView(): OrderBar | undefined {
    return this.view?.taskView;
  }

  get bottomView(): BoardBottomView | undefined {
    return this.view?.bottomView;
  }

  get isBoardFull(): boolean {
    return this.view?.isBoardFull() ?? false;
  }

  get roseWorldPositon(): Point {
    return this.view?.getRoseWorldPositon() ?? ZERO;
  }

  get unclaimedBtnWorldPos(): Point {
    return (this.isViewVisible && this.view?.receiveWorldPositionForAnimation()) || ZERO;
  }

  get freeBubbleLimit(): number {
    return packNumber('30039', 3);
  }

  get hasFreeBubble(): boolean {
    const player = PlayerManager.instance?.userData.playerData;
    return Boolean(player && player.level <= FREE_BUBBLE_LEVEL && player.freeBubbleTimes < this.freeBubbleLimit);
  }

  /** To the room, and straight to what can be built there. */
  jumpToBuild(): void {
    this._notTriggerTaskFlag = true;
    const tabs = Entry.getManager('TabBarManager');
    tabs?.currentTabViewController?.selectTabBarItemAtStage(TabStage.Room);
    Entry.getManager(TimerManager)?.delayCall(TAB_CHANGE, () =>
      Entry.getController('BuildRoomViewController')?.showView(),
    );
  }
}
