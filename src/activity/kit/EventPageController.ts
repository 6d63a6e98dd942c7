import { deliver } from '#framework/delivery';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/EventManager';
import { EventName } from '#framework/GameEnum';
import type { BaseView } from '#framework/views/BaseView';
import { BaseViewController } from '#framework/views/BaseViewController';
import { TipsManager } from '#framework/views/TipsManager';
import type { BaseActivityController } from '../BaseActivityController';
import { tellComingSoon } from '../entrances/ActivityBtnData';
import { goToBoard } from './goToBoard';

/**
 * Owns the page on which a live event is played. It opens only while the player can play, and tells why not; it goes by
 * itself when the event ends, so whatever the page shows must be in the save already.
 */
export abstract class EventPageController<V extends BaseView> extends BaseViewController<V> {
  protected abstract get rules(): BaseActivityController | undefined;

  override onGameStart(): void {
    Entry.getManager(EventManager)?.addListener(
      EventName.ACTIVITY_OPEN_STATUS_CHANGE,
      () => this.leaveWithEvent(),
      this,
    );
  }

  /** `callback` is told also when the page stays closed. */
  override showView(arg?: unknown, callback?: (controller: this) => void): void {
    if (this.letIn()) super.showView(arg, callback);
    else callback?.(this);
  }

  override vm_load(): Promise<unknown> | undefined {
    const [code, more] = [super.vm_load(), this.prepare && deliver(() => Promise.resolve(this.prepare?.()))];
    return code || more ? Promise.all([code, more]) : undefined;
  }

  goToBoard(): void {
    this.hideView(goToBoard);
  }

  /** Loads what the page needs besides its code and template; without it the page does not open. */
  protected prepare?(): Promise<void>;

  protected tellLevelTooLow(): void {
    this.rules?.checkLevelCanPlayAndShowTip();
  }

  private letIn(): boolean {
    const { rules } = this;
    if (!rules?.activity) return false;
    if (!rules.levelCanPlay) this.tellLevelTooLow();
    else if (rules.activity.isOnlineButNotOpen()) tellComingSoon();
    else if (rules.isActivityEnd) tellOver();
    return rules.isPlayable;
  }

  private leaveWithEvent(): void {
    if (!this.isViewVisible || this.rules?.isActivityOpen) return;
    this.hideView();
    tellOver();
  }
}

const tellOver = (): void => TipsManager.instance?.show('UI_national_end');
