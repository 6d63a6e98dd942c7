import { isPlayerBusy } from '#board/boardMoments';
import { guideManager, startGuide } from '#common/guides';
import { TabStage } from '#common/tabs/TabStage';
import { engine } from '#engine/Engine';
import { type Touch, TouchEvent } from '#engine/Touches';
import { registerClass } from '#framework/classes/registry';
import { FrameworkEvent } from '#framework/constants/FrameworkDefine';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';
import { ports } from '#framework/host/ports';
import { BaseView } from '#framework/views/BaseView';
import { ViewManager } from '#framework/views/ViewManager';
import { askForProfile, canAskForProfile } from '#shell/profileLogin';

const DOUBLE_TAP_MS = 500;
/** Seconds without a touch until a hint appears. */
const HINT_DELAY_SECONDS = 3;
const OFFER_DELAY_SECONDS = 180;

/** Tutorial steps that point at the tab of the board, and at the build button. */
const ROOM_HINTS = ['210036', '210037'] as const;

const guides = () => Entry.getManager('GuideManager');

/** Watches all touches without blocking them, and shows hints to idle players. */
@registerClass('ScreenTouchView')
export class ScreenTouchView extends BaseView {
  private readonly listeners = new Map<number, () => void>();
  private lastHandle = 0;
  private hintTimer = 0;
  private offerTimer = 0;
  private lastTapTime = 0;

  override viewPrefabDirectory(): string {
    return 'gameassets/-views/screen';
  }

  override onInit(): void {
    const { screen } = engine.touches;
    screen.on(TouchEvent.Start, this.onTouch, this);
    screen.on(TouchEvent.End, this.onTap, this);
    screen.on(TouchEvent.Cancel, this.restartTimers, this);
    this.addEventListener(EventName.GUIDE_END, () => {
      const node = this.isValid() && guides()?.isRookieLastGuide() && canAskForProfile() ? this.boundNode : undefined;
      if (node) void askForProfile(node);
    });
    // Ends the hints when a window opens, because the hand that a hint shows would cover the window.
    this.addEventListener(FrameworkEvent.OpenView, () => {
      if (Entry.getManager(ViewManager)?.showingMaskCount) endHints();
    });
    this.addEventListener(EventName.TAB_BAR_VIEW_FOCUS_CHANGED, endHints);
  }

  override onOpen(): void {
    this.restartTimers();
  }

  override onDestroy(): void {
    engine.touches.screen.offAll(this);
    this.stopTimers();
  }

  registerClickEvent(callback: () => void): number {
    this.listeners.set(++this.lastHandle, callback);
    return this.lastHandle;
  }

  unRegisterClickEvent(handle: number): void {
    this.listeners.delete(handle);
  }

  onRoomViewFocus(): void {
    this.restartTimers();
  }

  private onTouch(touch: Touch): void {
    if (!touch.stopped) Entry.getController('MainViewController')?.checkHideDrawerView(touch.location);
    this.stopTimers();
  }

  private onTap(): void {
    this.restartTimers();
    const now = ports.clock.now();
    if (now - this.lastTapTime < DOUBLE_TAP_MS) this.eventManager?.dispatchEvent(EventName.DOUBLE_CLICK);
    this.lastTapTime = now;
    for (const listener of [...this.listeners.values()]) {
      try {
        listener();
      } catch (error) {
        Logger.error('A listener for taps has failed.', error);
      }
    }
  }

  private stopTimers(): void {
    this.timerManager?.cancel(this.hintTimer);
    this.timerManager?.cancel(this.offerTimer);
  }

  /**
   * Uses the timer manager directly. `delayCall` of the view would store the id of each timer, and each touch starts
   * new timers.
   */
  private delay(seconds: number, run: () => void): number {
    return this.timerManager?.delayCall(seconds, run) ?? 0;
  }

  private restartTimers(): void {
    this.stopTimers();
    this.offerTimer = this.delay(OFFER_DELAY_SECONDS, () => {
      if (!isIdleInRoom()) return;
      Entry.getController('AdGiftBoxViewController')?.tryShowView(true);
    });
    if (!guides()?.isGuideLevelSatisfied()) return;
    this.hintTimer = this.delay(HINT_DELAY_SECONDS, () => {
      if (!isIdleInRoom()) return;
      if (!startGuide('checkMainBuildRoomGuide') && !startGuide('checkMainToBoardGuide')) this.restartTimers();
    });
  }
}

function endHints(): void {
  for (const hint of ROOM_HINTS) guideManager()?.finishGuideById(hint);
}

/** True if the room is visible, no window covers it, and the player is not busy. */
function isIdleInRoom(): boolean {
  const stage = Entry.getManager('TabBarManager')?.currentTabViewController?.currentTabBarStage;
  const masks = Entry.getManager(ViewManager)?.showingMaskCount ?? 0;
  return stage === TabStage.Room && masks === 0 && !isPlayerBusy.ask();
}
