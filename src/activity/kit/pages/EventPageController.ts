import type { ActivityChange, VisitEnd } from '#activity/Activity';
import type { BaseActivityController } from '#activity/BaseActivityController';
import { showComingSoon } from '#activity/entrances/ActivityBtnData';
import { type EarningBoard, goToBoard } from '#activity/kit/board/goToBoard';
import { prefetchRequested } from '#common/prefetchRequested';
import { hideDuringTransition, runDuringTransition } from '#common/runDuringTransition';
import { downloadPart } from '#framework/assets/downloadPart';
import { openBundleOf } from '#framework/assets/openBundleOf';
import { createInstance, nameOf } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { Logger } from '#framework/host/Logger';
import { AudioManager } from '#framework/sound/AudioManager';
import type { BaseView } from '#framework/views/BaseView';
import { BaseViewController } from '#framework/views/BaseViewController';
import { TipsManager } from '#framework/views/TipsManager';
import { type ContinueTouch, captureTouch } from '#framework/views/WindowRequests';
import type { EnActivityType } from '#schema/pb';

/**
 * Base class for the controller of a live event's page. Opens the page only while the event can be visited. Save each
 * change before it is animated, because the page can close when the event ends.
 */
export abstract class EventPageController<V extends BaseView> extends BaseViewController<V> {
  protected abstract get rules(): BaseActivityController | undefined;
  /** How long the page can be visited. */
  protected readonly until: VisitEnd = 'endOfPlay';
  /**
   * True to cover the screen with a transition while the page opens or closes. With an event type, the event's own
   * transition is used, if there is one.
   */
  protected readonly curtain: boolean | EnActivityType = false;
  /** Music while the page is visible. With an empty string, the current music continues. */
  protected readonly music: string = '';
  /** Where the player earns items for the event. This decides which board `goToBoard` opens. */
  protected readonly earningBoard: EarningBoard = 'atHome';
  private isBeingOpened = false;
  /** Runs the next step, unless the player has opened something else since they requested the page. */
  private continueTouch: ContinueTouch = (run) => run();

  override onGameStart(): void {
    const events = Entry.getManager(EventManager);
    // Ignores the changes of other events. Otherwise, another event that ends in the same second could close the page
    // before the rules of this event are informed. Some rules show the last rewards only if the page is open.
    const closeAtEnd = (change?: ActivityChange) => {
      if (change?.type === this.rules?.activityType) this.checkActivityClose();
    };
    for (const event of [EventName.ACTIVITY_OPEN_STATUS_CHANGE, EventName.ACTIVITY_ONLINE_STATUS_CHANGE] as const)
      events?.addListener(event, closeAtEnd, this);
    prefetchRequested.attach(nameOf(this) ?? this.constructor.name, () => {
      if (this.rules?.canVisit(this.until)) void this.preload();
    });
  }

  /** `callback` is also called if the page stays closed. */
  override showView(arg?: unknown, callback?: (controller: this) => void): void {
    const show = () => new Promise<unknown>((shown) => super.showView(arg, shown));
    if (this.isBeingOpened) this.continueTouch = captureTouch();
    if (this.isBeingOpened || !this.canOpenOrShowReason()) callback?.(this);
    else if (this.view?.isActive() || !(this.checkReady || this.curtain)) super.showView(arg, callback);
    else void this.viewManager?.countAsLoading(this, () => this.openWhenReady(show)).then(() => callback?.(this));
  }

  override hideView(callback?: () => void): void {
    if (!this.curtain || !this.view?.isActive()) super.hideView(callback);
    else void hideDuringTransition(this, (hidden) => super.hideView(hidden), this.eventOfTransition).then(callback);
  }

  override vm_load(): Promise<unknown> | undefined {
    const [code, more] = [super.vm_load(), this.prepare && downloadPart(() => Promise.resolve(this.prepare?.()))];
    return code || more ? Promise.all([code, more]) : undefined;
  }

  override viewDidAppear(): void {
    if (this.music) Entry.getManager(AudioManager)?.playMusic(this.music);
    // The event can end while the page is loading.
    if (!this.rules?.canVisit(this.until)) super.hideView(() => this.showOver());
  }

  override viewDidDisappear(): void {
    const audio = Entry.getManager(AudioManager);
    if (this.music) audio?.playMusic(audio.getCurBGM());
  }

  goToBoard(): void {
    this.hideView(() => goToBoard(this.earningBoard));
  }

  /**
   * Closes the page if the event can no longer be visited. Call it after the player has claimed a last reward for which
   * the page stayed open.
   */
  checkActivityClose(): void {
    if (!this.isViewVisible || this.rules?.canVisit(this.until)) return;
    this.hideView();
    this.showOver();
  }

  /**
   * Called before the page opens, for example to ask the server. To keep the page closed, tell the player why and
   * resolve to false.
   */
  protected checkReady?(): Promise<boolean>;

  /** Loads what the page needs besides its code and prefab. An error counts as a failed download. */
  protected prepare?(): Promise<void>;

  protected showLevelTooLow(): void {
    this.rules?.checkLevelCanPlayAndShowTip();
  }

  /** Tells the player that the event has not started yet. */
  protected showTooEarly(): void {
    showComingSoon();
  }

  protected showOver(): void {
    TipsManager.instance?.show('UI_national_end');
  }

  private get eventOfTransition(): EnActivityType | undefined {
    return typeof this.curtain === 'number' ? this.curtain : undefined;
  }

  /** Loads the page's code and the bundle of its prefab in advance. */
  private async preload(): Promise<void> {
    try {
      await super.vm_load();
      await openBundleOf(createInstance<BaseView>(this.viewName)?.viewPrefabPath ?? '');
    } catch (error) {
      Logger.info(`${this.viewName} could not be loaded in advance. It is loaded when it opens.`, error);
    }
  }

  private async openWhenReady(show: () => Promise<unknown>): Promise<void> {
    this.isBeingOpened = true;
    this.continueTouch = captureTouch();
    try {
      const isReady = (await this.checkReady?.()) ?? true;
      if (isReady)
        await this.continueTouch(() => (this.curtain ? runDuringTransition(show, this.eventOfTransition) : show()));
    } catch (error) {
      Logger.error(`${this.viewName} could not check whether it can open, so it stays closed.`, error);
    } finally {
      this.isBeingOpened = false;
    }
  }

  private canOpenOrShowReason(): boolean {
    const { rules } = this;
    if (!rules?.activity) return false;
    if (rules.canVisit(this.until)) return true;
    if (!rules.levelCanPlay) this.showLevelTooLow();
    else if (rules.activity.isOnlineButNotOpen()) this.showTooEarly();
    else if (rules.isActivityEnd) this.showOver();
    return false;
  }
}
