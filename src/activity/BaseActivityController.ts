import { BaseController } from '#framework/BaseController';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/EventManager';
import { EventName } from '#framework/GameEnum';
import { Logger } from '#framework/Logger';
import { PrefUtils } from '#framework/PrefUtils';
import { TimerManager } from '#framework/TimerManager';
import { TipsManager } from '#framework/views/TipsManager';
import { EnActivityType } from '#schema/pb';
import type { Activity, ActivityChange } from './Activity';
import { playerLevel } from './playerLevel';

/** What the save remembers of a live event; `savedRecord` makes one. */
export interface RunRecord {
  /** The run to which it belongs. */
  readonly activityId: string;
  startAfresh(first: { readonly activityId: string }): void;
}

/**
 * The rules of one live event. A subclass names its type and its record in the save; a record of an earlier run is
 * emptied here as soon as a new run can be played.
 */
export abstract class BaseActivityController extends BaseController {
  abstract readonly activityType: EnActivityType;
  private listener = 0;

  constructor() {
    super();
    Entry.getManager('ActivityCtrlManager')?.registerActivityController(this);
  }

  abstract get record(): RunRecord | undefined;

  /** The run to which the saved record belongs. */
  get cacheActivityId(): string | number {
    return this.record?.activityId ?? '';
  }

  /** The saved record tells of the present run, not of one that the player has left behind. */
  get isRecordOfRun(): boolean {
    return this.activity !== undefined && String(this.cacheActivityId) === String(this.activity.id);
  }

  /** Begins the record anew for the present run. */
  clearOldActivityData(): void {
    this.record?.startAfresh({ activityId: String(this.activity?.id) });
  }

  get eventManager(): EventManager | undefined {
    return Entry.getManager(EventManager);
  }

  get timerManager(): TimerManager | undefined {
    return Entry.getManager(TimerManager);
  }

  get activity(): Activity | undefined {
    return Entry.getManager('ActivityManager')?.getActivityByType(this.activityType);
  }

  get isActivityOpen(): boolean {
    return this.activity?.isOpenCanPlay() ?? false;
  }

  get isActivityOnline(): boolean {
    return this.activity?.isOnline() ?? false;
  }

  get isActivityEnd(): boolean {
    return this.activity?.isOnlineButClose() ?? false;
  }

  get displayLevel(): number {
    return 4;
  }

  get playLevel(): number {
    return 10;
  }

  get levelCanShow(): boolean {
    return playerLevel() >= this.displayLevel;
  }

  get levelCanPlay(): boolean {
    return playerLevel() >= this.playLevel;
  }

  /** Whether the player has joined the present run. */
  get isParticipated(): boolean {
    return true;
  }

  /** Whether the board has put on the event's theme in this run. */
  get hasChangeTheme(): boolean {
    return this.activity !== undefined && PrefUtils.getBool(this.themeKey);
  }

  set hasChangeTheme(changed: boolean) {
    if (this.activity) PrefUtils.setBool(this.themeKey, changed);
  }

  /** Its entrance beside the room shows from a while before the event until its end. */
  isButtonShow(): boolean {
    return this.levelCanShow && (this.isActivityOpen || this.activity?.isOnlineButNotOpen() === true);
  }

  activityCanPlay(): boolean {
    return this.levelCanPlay && this.isActivityOpen;
  }

  checkLevelCanPlayAndShowTip(): boolean {
    if (this.levelCanPlay) return true;
    TipsManager.instance?.show('activity_start_level', [String(this.playLevel)]);
    return false;
  }

  /** The event's own play window has opened or closed. */
  onCurActivityOpenStatusChange(): void {}

  /** An event whose code came during play has missed the common start. */
  override gameStart(): void {
    if (!this.listener) this.$onActivityGameStart();
    super.gameStart();
  }

  $onActivityGameStart(): void {
    this.$tryClearActivityData();
    this.listener ||=
      this.eventManager?.addListener(
        EventName.ACTIVITY_OPEN_STATUS_CHANGE,
        (change?: ActivityChange) => this.$onActivityOpenStatusChange(change),
        this,
      ) ?? 0;
  }

  $onActivityDestroy(): void {
    this.eventManager?.removeListener(EventName.ACTIVITY_OPEN_STATUS_CHANGE, this.listener);
    this.listener = 0;
  }

  $onActivityOpenStatusChange(change?: ActivityChange): void {
    if (change?.type !== this.activityType) return;
    this.$tryClearActivityData();
    this.onCurActivityOpenStatusChange();
  }

  $tryClearActivityData(): void {
    if (!this.isActivityOpen || this.isRecordOfRun) return;
    this.clearOldActivityData();
    Logger.debug(`清除过期的活动数据,type: ${EnActivityType[this.activityType]}`);
  }

  private get themeKey(): string {
    return `activity_theme_changed_${this.activity?.id}`;
  }
}
