/*
 * Opens the window about double energy by itself after enough time on a board. Entering a board
 * starts a repeating check, and leaving the board or opening the window automatically stops it.
 * The window opens this way only if no automatic window has been shown and this one has never
 * appeared before, which `viewWillAppear` records in a preference.
 */
import {
  canOpenWindowNow,
  hasShownAutomaticWindow,
  recordAutomaticWindow,
  runAfterMove,
} from '#board/registry/automaticWindows';
import { BoardController } from '#board/registry/BoardController';
import { BoardFuncHelper } from '#board/registry/BoardFuncHelper';
import { registerClass } from '#framework/classes/registry';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { PrefUtils } from '#framework/host/PrefUtils';
import { TimerManager } from '#framework/time/TimerManager';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { DoubleBetView } from './DoubleBetView';

const CHECK_INTERVAL_SECONDS = 10;
/** Seconds on a board until `checkTime()` can open the window. */
const MIN_SECONDS_ON_BOARD = 60;

/** Controller of the window about double energy, which can open automatically. */
@registerClass('DoubleBetViewController')
export class DoubleBetViewController extends BaseViewController<DoubleBetView> {
  readonly powerType: ResourceType = ResourceType.Power;
  /**
   * A value of 0 means that no timer is running.
   */
  private timer = 0;
  private secondsOnBoard = 0;

  override onGameStart(): void {
    BoardController.registerEnterBoardEvent(() => this.countDownForAutoPopup());
    BoardController.registerExitBoardEvent(() => this.stopCountDown());
  }

  override viewWillAppear(): void {
    PrefUtils.setBool(BoardFuncHelper.doubleBetUsedPrefKeyFrom(this.powerType), true);
  }

  countDownForAutoPopup(): void {
    // Stops an earlier timer first, so that entering twice doesn't leave two timers that both add
    // seconds.
    this.stopCountDown();
    if (BoardFuncHelper.powerType !== this.powerType) return;
    this.timer =
      Entry.getManager(TimerManager)?.loopCall(CHECK_INTERVAL_SECONDS, CHECK_INTERVAL_SECONDS, () =>
        this.checkTime(),
      ) ?? 0;
  }

  stopCountDown(): void {
    if (this.timer) Entry.getManager(TimerManager)?.cancel(this.timer);
    this.timer = 0;
    this.secondsOnBoard = 0;
  }

  popup(): void {
    this.stopCountDown();
    recordAutomaticWindow();
    this.showView();
  }

  isBoardViewTop(): boolean {
    return BoardController.isTabBoardViewTop();
  }

  private checkTime(): void {
    this.secondsOnBoard += CHECK_INTERVAL_SECONDS;
    // The sixth check reaches the limit (6 × 10 = 60 seconds). If the window can't open then,
    // later checks try again.
    if (this.secondsOnBoard >= MIN_SECONDS_ON_BOARD && !hasShownAutomaticWindow()) this.tryPopup();
  }

  /** After the current move, checks if the window is still needed and can open. If so, opens it. */
  protected tryPopup(): void {
    // The conditions are checked inside the callback, because the player may switch on double
    // energy or leave the board before the move ends.
    runAfterMove(() => {
      if (this.isSwitchUnknown() && this.isBoardViewTop() && canOpenWindowNow(BoardController.curBoardType))
        this.popup();
    });
  }

  private isSwitchUnknown(): boolean {
    const wasUsed = PrefUtils.getBool(BoardFuncHelper.doubleBetUsedPrefKeyFrom(this.powerType));
    return (
      !wasUsed &&
      !BoardFuncHelper.isDoubleBetEnable(this.powerType) &&
      BoardFuncHelper.isDoubleBetFuncOpen(this.powerType)
    );
  }
}
