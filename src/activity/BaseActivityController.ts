import { PlayerManager } from '#data/PlayerManager';
import { unsentPlay } from '#data/unsentPlay';
import { BaseController } from '#framework/BaseController';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/EventManager';
import type { EventPayloads } from '#framework/EventPayloads';
import { EventName } from '#framework/GameEnum';
import type { PlayedEvent } from '#framework/LiveEvent';
import { Logger } from '#framework/Logger';
import { PrefUtils } from '#framework/PrefUtils';
import type { ResourceType } from '#framework/ResourceDefine';
import { TimerManager } from '#framework/TimerManager';
import { TipsManager } from '#framework/views/TipsManager';
import { SDKManager } from '#platform/SDKManager';
import { EnActivityType, type RewardItem } from '#schema/pb';
import type { Activity, ActivityChange, RunEnd, VisitEnd } from './Activity';
import { ActivityManager } from './ActivityManager';
import { refundPurse } from './boughtTools';
import { forgetLeft, markAsLeft, markAsSpent } from './leftRuns';
import { showLater } from './paidAtLeaving';
import { playerLevel } from './playerLevel';

/** What the save remembers of a live event; `savedRecord` makes one. */
export interface RunRecord {
  /** The run to which it belongs. */
  readonly activityId: string;
  startAfresh(first: { readonly activityId: string }): void;
}

/**
 * The rules of one live event. A subclass names its type and its record in the save. Its life is led from here: the
 * record begins anew with each run (`clearOldActivityData`), play begins (`onPlayable`), the run is left (`leaveRun`).
 */
export abstract class BaseActivityController extends BaseController implements PlayedEvent {
  abstract readonly activityType: EnActivityType;
  private listeners: readonly (readonly [event: keyof EventPayloads, handle: number])[] = [];
  private wasPlayable = false;

  constructor() {
    super();
    Entry.getManager('ActivityCtrlManager')?.registerActivityController(this);
  }

  abstract get record(): RunRecord | undefined;

  get isPlayable(): boolean {
    return this.isActivityOpen && this.isForPlayer;
  }

  /** Its page, its entrance and the like can be visited: while one can play, and after that as long as they stay open. */
  canVisit(until: VisitEnd): boolean {
    return this.isForPlayer && (this.activity?.isOpenUntil(until) ?? false);
  }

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

  /**
   * Its entrance beside the room shows from a while before the event on. Where all of it stays open to the end of the show,
   * so does the entrance; what somebody may still have to do after play concerns only those who could play.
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

  /** False for an event that is also played where nothing is for sale. */
  protected get needsShop(): boolean {
    return true;
  }

  /** When a run is left: the end of the show suits events in which something can still be done after play. */
  protected get leavesAt(): RunEnd {
    return 'endOfPlay';
  }

  /** The player can play from now on: since the game began, the event opened, or he reached its level. */
  protected onPlayable(): void {}

  /**
   * The run that the record tells of is over: pay what was earned and not fetched, take back what the event has put on
   * the board. Comes once, also for a player who was away: then at his next start, before another run begins. Gives what
   * it has paid, for the player to see.
   */
  protected leaveRun(): readonly RewardItem[] {
    return [];
  }

  /**
   * What only its runs give and spend: it goes with its run. What was paid for comes back as energy.
   */
  protected get purses(): readonly ResourceType[] {
    return [];
  }

  /** Until when these can be spent, where that is not until the run is left. */
  protected get spendsUntil(): RunEnd {
    return this.leavesAt;
  }

  /** The event's own play window has opened or closed, or the player has reached its level. */
  onCurActivityOpenStatusChange(): void {}

  /** An event whose code came during play has missed the common start: for everybody else it opens now. */
  override gameStart(): void {
    const isLate = !this.listeners.length;
    if (isLate) this.$onActivityGameStart();
    super.gameStart();
    if (isLate) this.tellIfPlayable();
    this.followPlay();
  }

  $onActivityGameStart(): void {
    this.$followRun();
    if (this.listeners.length) return;
    const follow = (change?: ActivityChange) => this.$onActivityOpenStatusChange(change);
    const hear = <Name extends keyof EventPayloads>(event: Name, listener: (payload: EventPayloads[Name]) => void) =>
      [event, this.eventManager?.addListener(event, listener, this) ?? 0] as const;
    this.listeners = [
      hear(EventName.ACTIVITY_OPEN_STATUS_CHANGE, follow),
      hear(EventName.ACTIVITY_ONLINE_STATUS_CHANGE, () => this.$followRun()),
      // For whoever reaches the level during the event, it opens in this moment.
      hear(EventName.UP_LEVEL, () => this.tellIfPlayable()),
    ];
  }

  $onActivityDestroy(): void {
    for (const [event, handle] of this.listeners) this.eventManager?.removeListener(event, handle);
    this.listeners = [];
  }

  $onActivityOpenStatusChange(change?: ActivityChange): void {
    if (change?.type !== this.activityType) return;
    this.$followRun();
    this.followPlay();
    this.onCurActivityOpenStatusChange();
  }

  /** Leaves a run that is over, and begins the one that is open. */
  $followRun(): void {
    // Without a list nobody knows what is over.
    if (ActivityManager.data) unsentPlay.ignoreDuring(() => this.changeRun());
  }

  private changeRun(): void {
    const run = String(this.cacheActivityId);
    // A run that the server had taken back goes on.
    if (this.isActivityOpen && this.isRecordOfRun) forgetLeft(run);
    if (this.isOver(run, this.leavesAt)) this.leaveOnce(run);
    else if (this.isOver(run, this.spendsUntil)) this.emptyPurses(run);
    // Where something can still be done after play, some come only then.
    if (!this.activity?.isOpenUntil(this.leavesAt) || this.isRecordOfRun) return;
    forgetLeft(run);
    this.clearOldActivityData();
    Logger.debug(`清除过期的活动数据,type: ${EnActivityType[this.activityType]}`);
  }

  /** What the server does not list is over as well. */
  private isOver(run: string, end: RunEnd): boolean {
    return Entry.getManager('ActivityManager')?.getActivityById(run)?.isOver(end) ?? true;
  }

  private leaveOnce(run: string): void {
    if (!markAsLeft(run)) return;
    try {
      showLater(this.leaveRun());
    } catch (error) {
      Logger.error(`Run ${run} of ${EnActivityType[this.activityType]} could not be left.`, error);
    }
    this.emptyPurses(run);
    PlayerManager.sync();
  }

  private emptyPurses(run: string): void {
    if (this.spendsUntil !== this.leavesAt && !markAsSpent(run)) return;
    showLater(this.purses.flatMap(refundPurse));
  }

  private followPlay(): void {
    const { isPlayable } = this;
    if (isPlayable && !this.wasPlayable) unsentPlay.ignoreDuring(() => this.onPlayable());
    this.wasPlayable = isPlayable;
  }

  private tellIfPlayable(): void {
    if (this.isPlayable && !this.wasPlayable) this.activity?.dispathOpenEvent();
  }

  private get isForPlayer(): boolean {
    return this.levelCanPlay && this.hasShop;
  }

  private get hasShop(): boolean {
    return !this.needsShop || SDKManager.Pay.hasPay;
  }

  /** The preference that remembers it. */
  protected get themeKey(): string {
    return `activity_theme_changed_${this.activity?.id}`;
  }
}
