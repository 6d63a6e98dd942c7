/*
 * Picks the event that owns the large button and answers what the button needs to know about it.
 * `chooseEvent()` stores its choice in `activityType`, and the other methods derive their results
 * from that field, through the activity manager and the registered center events.
 */
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { EnActivityType } from '#schema/pb';
import type { Activity } from '../../Activity';
import { BaseEntranceBtnData } from '../BaseEntranceBtnData';
import type { ButtonSpineInfo } from '../ButtonDefine';
import { centerEventOf } from './centerEvents';

/** Events that can get the large button, highest priority first. */
const CENTER_EVENTS: readonly EnActivityType[] = [
  EnActivityType.ACTIVITY_TYPE_CHALLENGE_CUP,
  EnActivityType.ACTIVITY_TYPE_CHEF,
  EnActivityType.ACTIVITY_TYPE_HALLOWEEN,
  EnActivityType.ACTIVITY_TYPE_CHRISTMAS,
  EnActivityType.ACTIVITY_TYPE_YEAR_EVE,
  EnActivityType.ACTIVITY_TYPE_LOVER,
];

/**
 * Undefined if there is no manager or no activity of this type.
 */
const runOf = (type: EnActivityType): Activity | undefined =>
  Entry.getManager('ActivityManager')?.getActivityByType(type);

/** Data of the large entrance on the main screen, which belongs to one event at a time. */
@registerClass('CenterBtnData')
export class CenterBtnData extends BaseEntranceBtnData {
  activityType = EnActivityType.ACTIVITY_TYPE_NONE;

  get activity(): Activity | undefined {
    return runOf(this.activityType);
  }

  get isValid(): boolean {
    return this.activityType !== EnActivityType.ACTIVITY_TYPE_NONE && this.activity !== undefined;
  }

  /** Selects the event for the large button. The current event stays selected while it is visible. */
  chooseEvent(): void {
    // Each pass first tests the candidate set by the pass before. If the chef event is online but
    // not visible, a later online event replaces it. The last candidate is not tested here, so
    // callers still have to ask `isVisible()`.
    for (const type of CENTER_EVENTS) {
      if (this.isVisible()) return;
      if (runOf(type)?.isOnline()) this.activityType = type;
    }
  }

  override isVisible(): boolean {
    return this.canShow();
  }

  override canShow(): boolean {
    return this.isValid && (centerEventOf(this.activityType)?.isVisible() ?? false);
  }

  override canShowCountDown(): boolean {
    return this.isVisible() && this.getCountDownInterval() > 0;
  }

  override getCountDownInterval(): number {
    const run = this.activity;
    // Counts to the opening first, then to the closing. Outside both phases the result is 0, which
    // `canShowCountDown()` takes as "no countdown".
    if (run?.isOnlineButNotOpen()) return run.intervalToOpen();
    return run?.isOpenCanPlay() ? run.intervalToClose() : 0;
  }

  override getIconName(): string {
    return '';
  }

  override getTitleName(): string {
    return '';
  }

  override getSpineData(): ButtonSpineInfo | undefined {
    if (!this.isValid) return undefined;
    return {
      path: 'remote/-activity/entrybuttons-j/center/',
      fileName: `EventIcon${this.activityType}`,
      anim: 'EventIcon',
      position: { x: 0, y: 60 },
    };
  }

  override onClickHandle(): void {
    centerEventOf(this.activityType)?.onClick();
  }
}
