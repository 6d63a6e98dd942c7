import { isPlayerBusy } from '#board/boardMoments';
import { guideManager, startGuide } from '#common/guides';
import { TabStage } from '#common/tabs/TabStage';
import { engine } from '#engine/Engine';
import { type Touch, TouchEvent } from '#engine/Touches';
import { Entry } from '#framework/Entry';
import { FrameworkEvent } from '#framework/FrameworkDefine';
import { EventName } from '#framework/GameEnum';
import { Logger } from '#framework/Logger';
import { ports } from '#framework/ports';
import { registerClass } from '#framework/registry';
import { BaseView } from '#framework/views/BaseView';
import { ViewManager } from '#framework/views/ViewManager';
import { askForProfile, canAskForProfile } from '#shell/profileLogin';

/** Milliseconds between two taps of one double tap. */
const DOUBLE = 500;
/** Seconds without a touch. */
const HINT_AFTER = 3;
const OFFER_AFTER = 180;

/** What helps in the open room: the way to the board, and something to build. */
const ROOM_HINTS = ['210036', '210037'] as const;

const guides = () => Entry.getManager('GuideManager');

/** Sees every touch and takes none: helps who does nothing for a while, and tells features of taps. */
@registerClass('ScreenTouchView')
export class ScreenTouchView extends BaseView {
  private readonly listeners = new Map<number, () => void>();
  private lastHandle = 0;
  private hintTimer = 0;
  private offerTimer = 0;
  private lastTap = 0;

  viewPrefabDirectory(): string {
    return 'gameassets/-views/screen';
  }

  override onInit(): void {
    const { screen } = engine.touches;
    screen.on(TouchEvent.Start, this.onTouch, this);
    screen.on(TouchEvent.End, this.onTap, this);
    screen.on(TouchEvent.Cancel, this.waitAgain, this);
    this.addEventListener(EventName.GUIDE_END, () => {
      const node = this.isValid() && guides()?.isRookieLastGuide() && canAskForProfile() ? this.boundNode : undefined;
      if (node) void askForProfile(node);
    });
    // A window that opens by itself must not lie under the hint's hand.
    this.addEventListener(FrameworkEvent.OpenView, () => {
      if (Entry.getManager(ViewManager)?.showingMaskCount) endHints();
    });
    // One may begin while the player is on his way to another page already.
    this.addEventListener(EventName.TAB_BAR_VIEW_FOCUS_CHANGED, endHints);
  }

  override onOpen(): void {
    this.waitAgain();
  }

  override onDestroy(): void {
    engine.touches.screen.offAll(this);
    this.stopWaiting();
  }

  registerClickEvent(callback: () => void): number {
    this.listeners.set(++this.lastHandle, callback);
    return this.lastHandle;
  }

  unRegisterClickEvent(handle: number): void {
    this.listeners.delete(handle);
  }

  onRoomViewFocus(): void {
    this.waitAgain();
  }

  private onTouch(touch: Touch): void {
    if (!touch.stopped) Entry.getController('MainViewController')?.checkHideDrawerView(touch.location);
    this.stopWaiting();
  }

  private onTap(): void {
    this.waitAgain();
    const now = ports.clock.now();
    if (now - this.lastTap < DOUBLE) this.eventManager?.dispatchEvent(EventName.DOUBLE_CLICK);
    this.lastTap = now;
    for (const listener of [...this.listeners.values()]) {
      try {
        listener();
      } catch (error) {
        Logger.error('A feature failed to follow a tap.', error);
      }
    }
  }

  private stopWaiting(): void {
    this.timerManager?.cancel(this.hintTimer);
    this.timerManager?.cancel(this.offerTimer);
  }

  /** Set anew with every touch, so the view does not keep a list of them. */
  private after(seconds: number, run: () => void): number {
    return this.timerManager?.delayCall(seconds, run) ?? 0;
  }

  private waitAgain(): void {
    this.stopWaiting();
    this.offerTimer = this.after(OFFER_AFTER, () => {
      if (!isIdleInRoom()) return;
      Entry.getController('AdGiftBoxViewController')?.tryShowView(true);
    });
    if (!guides()?.isGuideLevelSatisfied()) return;
    this.hintTimer = this.after(HINT_AFTER, () => {
      if (!isIdleInRoom()) return;
      if (!startGuide('checkMainBuildRoomGuide') && !startGuide('checkMainToBoardGuide')) this.waitAgain();
    });
  }
}

function endHints(): void {
  for (const hint of ROOM_HINTS) guideManager()?.finishGuideById(hint);
}

/** The room lies open before the player, and nothing else wants his attention. */
function isIdleInRoom(): boolean {
  const stage = Entry.getManager('TabBarManager')?.currentTabViewController?.currentTabBarStage;
  const masks = Entry.getManager(ViewManager)?.showingMaskCount ?? 0;
  return stage === TabStage.Room && masks === 0 && !isPlayerBusy.ask();
}

declare module '#framework/EventPayloads' {
  interface EventPayloads {
    [EventName.DOUBLE_CLICK]: undefined;
  }
}
