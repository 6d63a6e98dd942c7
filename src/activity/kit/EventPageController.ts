import { prefetchRequested } from '#common/prefetchRequested';
import { hideDuringTransition, runDuringTransition } from '#common/runDuringTransition';
import { AudioManager } from '#framework/AudioManager';
import { openBundleOf } from '#framework/assets/openBundleOf';
import { downloadPart } from '#framework/downloadPart';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/EventManager';
import { EventName } from '#framework/GameEnum';
import { Logger } from '#framework/Logger';
import { createInstance, nameOf } from '#framework/registry';
import type { BaseView } from '#framework/views/BaseView';
import { BaseViewController } from '#framework/views/BaseViewController';
import { TipsManager } from '#framework/views/TipsManager';
import { type ContinueTouch, captureTouch } from '#framework/views/WindowRequests';
import type { EnActivityType } from '#schema/pb';
import type { VisitEnd } from '../Activity';
import type { BaseActivityController } from '../BaseActivityController';
import { showComingSoon } from '../entrances/ActivityBtnData';
import { type EarningPlace, goToBoard } from './goToBoard';

/**
 * Owns the page on which a live event is played. It opens only while it can be visited, and tells why not; it goes by
 * itself when that ends, so whatever the page shows must be in the save already.
 */
export abstract class EventPageController<V extends BaseView> extends BaseViewController<V> {
  protected abstract get rules(): BaseActivityController | undefined;
  /** How long it can be visited. */
  protected readonly until: VisitEnd = 'endOfPlay';
  /** It comes and goes behind the curtain; some events have a curtain of their own. */
  protected readonly curtain: boolean | EnActivityType = false;
  /** Plays as long as the page shows. */
  protected readonly music: string = '';
  /** Where its button "go" leads. */
  protected readonly earned: EarningPlace = 'atHome';
  private isComing = false;
  /** Of the last touch that has asked for it. */
  private goOn: ContinueTouch = (run) => run();

  override onGameStart(): void {
    const events = Entry.getManager(EventManager);
    for (const change of [EventName.ACTIVITY_OPEN_STATUS_CHANGE, EventName.ACTIVITY_ONLINE_STATUS_CHANGE]) {
      events?.addListener(change, () => this.checkActivityClose(), this);
    }
    prefetchRequested.attach(nameOf(this) ?? this.constructor.name, () => {
      if (this.rules?.canVisit(this.until)) void this.loadAhead();
    });
  }

  /** `callback` is told also when the page stays closed. */
  override showView(arg?: unknown, callback?: (controller: this) => void): void {
    const show = () => new Promise<unknown>((shown) => super.showView(arg, shown));
    if (this.isComing) this.goOn = captureTouch();
    if (this.isComing || !this.letIn()) callback?.(this);
    else if (this.view?.isActive() || !(this.checkReady || this.curtain)) super.showView(arg, callback);
    else void this.viewManager?.countAsLoading(this, () => this.come(show)).then(() => callback?.(this));
  }

  override hideView(callback?: () => void): void {
    if (!this.curtain || !this.view?.isActive()) super.hideView(callback);
    else void hideDuringTransition(this, (hidden) => super.hideView(hidden), this.ownCurtain).then(callback);
  }

  override vm_load(): Promise<unknown> | undefined {
    const [code, more] = [super.vm_load(), this.prepare && downloadPart(() => Promise.resolve(this.prepare?.()))];
    return code || more ? Promise.all([code, more]) : undefined;
  }

  override viewDidAppear(): void {
    if (this.music) Entry.getManager(AudioManager)?.playMusic(this.music);
    // It was on its way for long, and the event has ended meanwhile.
    if (!this.rules?.canVisit(this.until)) super.hideView(() => this.showOver());
  }

  override viewDidDisappear(): void {
    const audio = Entry.getManager(AudioManager);
    if (this.music) audio?.playMusic(audio.getCurBGM());
  }

  goToBoard(): void {
    this.hideView(() => goToBoard(this.earned));
  }

  /** Leaves with the event; a page that was kept open for a last prize asks when that is fetched. */
  checkActivityClose(): void {
    if (!this.isViewVisible || this.rules?.canVisit(this.until)) return;
    this.hideView();
    this.showOver();
  }

  /** Asked before each opening, for what only the server knows. When it says no it has told the player why. */
  protected checkReady?(): Promise<boolean>;

  /** Loads what the page needs besides its code and template; what fails here counts as a broken download. */
  protected prepare?(): Promise<void>;

  protected showLevelTooLow(): void {
    this.rules?.checkLevelCanPlayAndShowTip();
  }

  /** Some events open their invitation, which counts down to the beginning. */
  protected showTooEarly(): void {
    showComingSoon();
  }

  protected showOver(): void {
    TipsManager.instance?.show('UI_national_end');
  }

  private get ownCurtain(): EnActivityType | undefined {
    return typeof this.curtain === 'number' ? this.curtain : undefined;
  }

  /** The code of the page and the list of its pictures, which the first visit would have to wait for one by one. */
  private async loadAhead(): Promise<void> {
    try {
      await super.vm_load();
      await openBundleOf(createInstance<BaseView>(this.viewName)?.viewPrefabPath ?? '');
    } catch (error) {
      Logger.info(`${this.viewName} comes when it opens.`, error);
    }
  }

  private async come(show: () => Promise<unknown>): Promise<void> {
    this.isComing = true;
    this.goOn = captureTouch();
    try {
      const isReady = (await this.checkReady?.()) ?? true;
      if (isReady) await this.goOn(() => (this.curtain ? runDuringTransition(show, this.ownCurtain) : show()));
    } catch (error) {
      Logger.error(`Whether ${this.viewName} may open could not be told.`, error);
    } finally {
      this.isComing = false;
    }
  }

  private letIn(): boolean {
    const { rules } = this;
    if (!rules?.activity) return false;
    if (rules.canVisit(this.until)) return true;
    if (!rules.levelCanPlay) this.showLevelTooLow();
    else if (rules.activity.isOnlineButNotOpen()) this.showTooEarly();
    else if (rules.isActivityEnd) this.showOver();
    return false;
  }
}
