import { PlayerManager } from '#data/PlayerManager';
import { unsentPlay } from '#data/sync/unsentPlay';
import { BaseController } from '#framework/classes/BaseController';
import type { PlayedEvent } from '#framework/classes/LiveEvent';
import { EventName } from '#framework/constants/GameEnum';
import type { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import type { GameEvents } from '#framework/hooks/EventPayloads';
import { Logger } from '#framework/host/Logger';
import { PrefUtils } from '#framework/host/PrefUtils';
import { TimerManager } from '#framework/time/TimerManager';
import { TipsManager } from '#framework/views/TipsManager';
import { SDKManager } from '#platform/SDKManager';
import { EnActivityType, type RewardItem } from '#schema/pb';
import type { Activity, ActivityChange, RunEnd, VisitEnd } from './Activity';
import { ActivityManager } from './ActivityManager';
import { refundTools } from './boughtTools';
import { markAsLeft, markAsSpent, removeLeftRun } from './leftRuns';
import { showLater } from './paidAtLeaving';
import { playerLevel } from './playerLevel';

/** The record of a live event in the save. Create its class with `savedRecord`. */
export interface RunRecord {
  /** ID of the event run that the record belongs to. */
  readonly activityId: string;
  startAfresh(first: { readonly activityId: string }): void;
}

/**
 * Base class for the rules of a live event. A subclass defines the event type and the record in the save. This class
 * calls `clearOldActivityData` at the start of an event run, `onPlayable` when the player can play, and `leaveRun` at
 * the end.
 */
export abstract class BaseActivityController extends BaseController implements PlayedEvent {
  abstract readonly activityType: EnActivityType;
  private listeners: readonly (readonly [event: keyof GameEvents, handle: number])[] = [];
  private wasPlayable = false;

  constructor() {
    super();
    Entry.getManager('ActivityCtrlManager')?.registerActivityController(this);
  }

  abstract get record(): RunRecord | undefined;

  get isPlayable(): boolean {
    return this.isActivityOpen && this.isForPlayer;
  }

  /**
   * True if the player can visit the event or a part of it, such as its page. `until` says how long this is possible
   * after the end of play.
   */
  canVisit(until: VisitEnd): boolean {
    return this.isForPlayer && (this.activity?.isOpenUntil(until) ?? false);
  }

  /** ID of the event run that the saved record belongs to. */
  get cacheActivityId(): string | number {
    return this.record?.activityId ?? '';
  }

  /** True if the saved record belongs to the current event run, not to an earlier one. */
  get isRecordOfRun(): boolean {
    return this.activity !== undefined && String(this.cacheActivityId) === String(this.activity.id);
  }

  /** Resets the record for the current event run. */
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

  /** True if the player has joined the event. Override it for events that players have to join. */
  get isParticipated(): boolean {
    return true;
  }

  /** True if the board has already changed to the event's theme in this event run. */
  get hasChangeTheme(): boolean {
    return this.activity !== undefined && PrefUtils.getBool(this.themeKey);
  }

  set hasChangeTheme(changed: boolean) {
    if (this.activity) PrefUtils.setBool(this.themeKey, changed);
  }

  /**
   * True if the event's entrance can be shown. The player must have reached `displayLevel`. `until` can keep the
   * entrance visible after the end of play.
   */
  isButtonShow(until: VisitEnd = 'endOfPlay'): boolean {
    const run = this.activity;
    if (!run || !this.levelCanShow || !this.hasShop) return false;
    if (until === 'endOfShow') return run.isOnline();
    return run.isOnlineButNotOpen() || run.isOpenCanPlay() || (this.levelCanPlay && run.isOpenUntil(until));
  }

  checkLevelCanPlayAndShowTip(): boolean {
    if (this.levelCanPlay) return true;
    TipsManager.instance?.show('activity_start_level', [String(this.playLevel)]);
    return false;
  }

  /** False if the event also runs on platforms without purchases. */
  protected get needsShop(): boolean {
    return true;
  }

  /**
   * When `leaveRun` is called: at the end of play by default. Use 'endOfShow' if the player can still do something
   * after the end of play.
   */
  protected get leavesAt(): RunEnd {
    return 'endOfPlay';
  }

  /** Called when the player can play the event, for example at the start of the game or when they reach its level. */
  protected onPlayable(): void {}

  /**
   * Called when the event run of the record is over, or at the next start of the game if the player was away.
   * Grant rewards that were earned but not claimed, and remove what the event has put on the board. The returned
   * rewards are shown to the player.
   */
  protected leaveRun(): readonly RewardItem[] {
    return [];
  }

  /**
   * Resources that only this event uses, such as its tools. They are removed when the event run is over. Bought ones
   * are refunded as energy.
   */
  protected get currencies(): readonly ResourceType[] {
    return [];
  }

  /** When the `currencies` are removed from the save. The same moment as `leavesAt` by default. */
  protected get spendsUntil(): RunEnd {
    return this.leavesAt;
  }

  /**
   * Called when the event opens or closes, and when the player reaches its level. Also called when the code of the
   * event is loaded while the player can already play.
   */
  onCurActivityOpenStatusChange(): void {}

  /**
   * Called when the game starts, or when the code of the event is loaded later. If it is loaded later, this method
   * first does what `ActivityCtrlManager` has already done for the other events.
   */
  override gameStart(): void {
    const isLoadedLate = !this.listeners.length;
    if (isLoadedLate) this.$onActivityGameStart();
    super.gameStart();
    if (isLoadedLate) this.dispatchOpenIfPlayable();
    this.updatePlayable();
  }

  $onActivityGameStart(): void {
    this.$updateRun();
    if (this.listeners.length) return;
    const follow = (change?: ActivityChange) => this.$onActivityOpenStatusChange(change);
    const listen = <Name extends keyof GameEvents>(event: Name, listener: (payload: GameEvents[Name]) => void) =>
      [event, this.eventManager?.addListener(event, listener, this) ?? 0] as const;
    this.listeners = [
      listen(EventName.ACTIVITY_OPEN_STATUS_CHANGE, follow),
      listen(EventName.ACTIVITY_ONLINE_STATUS_CHANGE, () => this.$updateRun()),
      // The event opens for the player when they reach its level.
      listen(EventName.UP_LEVEL, () => this.dispatchOpenIfPlayable()),
    ];
  }

  $onActivityDestroy(): void {
    for (const [event, handle] of this.listeners) this.eventManager?.removeListener(event, handle);
    this.listeners = [];
  }

  $onActivityOpenStatusChange(change?: ActivityChange): void {
    if (change?.type !== this.activityType) return;
    this.$updateRun();
    this.updatePlayable();
    this.onCurActivityOpenStatusChange();
  }

  /** Leaves the event run of the record if it is over, and resets the record for a new event run. */
  $updateRun(): void {
    // Without the server's list, it is unknown which event runs are over.
    if (ActivityManager.data) unsentPlay.ignoreDuring(() => this.changeRun());
  }

  private changeRun(): void {
    const run = String(this.cacheActivityId);
    // The server can postpone the end of an event run that was already left. Then the run continues, so `leaveRun` must
    // be called again at its end.
    if (this.isActivityOpen && this.isRecordOfRun) removeLeftRun(run);
    if (this.isOver(run, this.leavesAt)) this.leaveOnce(run);
    else if (this.isOver(run, this.spendsUntil)) this.clearCurrencies(run);
    // With `leavesAt` = 'endOfShow', the record is also reset for players who come after the end of play.
    if (!this.activity?.isOpenUntil(this.leavesAt) || this.isRecordOfRun) return;
    removeLeftRun(run);
    this.clearOldActivityData();
    Logger.debug(`清除过期的活动数据,type: ${EnActivityType[this.activityType]}`);
  }

  /** True if the event run has ended, or if `ActivityManager` does not list it. */
  private isOver(run: string, end: RunEnd): boolean {
    return Entry.getManager('ActivityManager')?.getActivityById(run)?.isOver(end) ?? true;
  }

  private leaveOnce(run: string): void {
    if (!markAsLeft(run)) return;
    try {
      showLater(this.leaveRun());
    } catch (error) {
      Logger.error(`Failed to leave the event run ${run} of ${EnActivityType[this.activityType]}.`, error);
    }
    this.clearCurrencies(run);
    PlayerManager.sync();
  }

  private clearCurrencies(run: string): void {
    if (this.spendsUntil !== this.leavesAt && !markAsSpent(run)) return;
    showLater(this.currencies.flatMap(refundTools));
  }

  private updatePlayable(): void {
    const { isPlayable } = this;
    if (isPlayable && !this.wasPlayable) unsentPlay.ignoreDuring(() => this.onPlayable());
    this.wasPlayable = isPlayable;
  }

  private dispatchOpenIfPlayable(): void {
    if (this.isPlayable && !this.wasPlayable) this.activity?.dispathOpenEvent();
  }

  private get isForPlayer(): boolean {
    return this.levelCanPlay && this.hasShop;
  }

  private get hasShop(): boolean {
    return !this.needsShop || SDKManager.Pay.hasPay;
  }

  /** Preference key of `hasChangeTheme`. */
  protected get themeKey(): string {
    return `activity_theme_changed_${this.activity?.id}`;
  }
}
