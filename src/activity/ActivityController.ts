import { BaseController } from '#framework/classes/BaseController';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { SDKManager } from '#platform/SDKManager';
import type { EnActivityType } from '#schema/pb';
import type { Activity } from './Activity';

/**
 * Base class for the rules of gift packs that are sold with a live event. Their record is reset when a new event run is
 * online.
 */
export abstract class ActivityController extends BaseController {
  abstract activityType: EnActivityType;
  /** ID of the event run that the saved record belongs to. */
  abstract get activityId(): string | number;
  abstract get levelOK(): boolean;
  abstract deleteData(): void;

  get activity(): Activity | undefined {
    return Entry.getManager('ActivityManager')?.getActivityByType(this.activityType);
  }

  get activityOnline(): boolean {
    return this.isActivityOnline();
  }

  override onInit(): void {
    Entry.getManager(EventManager)?.addListener(
      EventName.ACTIVITY_ONLINE_STATUS_CHANGE,
      () => this.deleteObsoleteData(),
      this,
    );
  }

  override onGameStart(): void {
    this.deleteObsoleteData();
  }

  isActivityOnline(): boolean {
    return this.activity?.isOnline() ?? false;
  }

  isShowActivityButton(): boolean {
    return this.levelOK && SDKManager.Pay.hasPay && (this.activity?.isOpenCanPlay() ?? false);
  }

  deleteObsoleteData(): void {
    const run = this.activity;
    if (run?.isOnline() && String(this.activityId) !== String(run.id)) this.deleteData();
  }
}
