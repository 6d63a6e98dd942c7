import type { Activity, ActivityChange, VisitEnd } from '#activity/Activity';
import { ActivityEvent } from '#activity/ActivityDefines';
import { ActivityManager } from '#activity/ActivityManager';
import { playerLevel } from '#activity/playerLevel';
import { refreshRedDots } from '#common/redDots/refreshRedDots';
import { packNumber } from '#config/packNumber';
import { PlayerManager } from '#data/PlayerManager';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { dispatch, EventManager } from '#framework/hooks/EventManager';
import { PrefUtils } from '#framework/host/PrefUtils';
import type { BaseView } from '#framework/views/BaseView';
import { BaseViewController } from '#framework/views/BaseViewController';
import { SDKManager } from '#platform/SDKManager';
import type { EnActivityType, PassCardData } from '#schema/pb';
import { type PassLevel, PassLevels } from './PassLevels';
import { lookOf, type PassLook } from './PassLook';
import type { PassSettings } from './passes';
import { createRecord, notesOfPasses, pointsOf, recordsOfPasses } from './records';
import { saveShownProgress } from './screen/ShownProgressStore';

/** The player's progress in a pass, as the screen shows it. */
export interface PassStanding {
  /** Progress to the next level, from 0 to 1. */
  readonly progress: number;
  /** Number of the next level, or of the last one if all are reached. */
  readonly level: number;
  readonly currentExp: number;
  readonly needExp: number;
}

/** Minimum number of reached levels for congratulating the player. */
const CONGRATULATION_LEVEL = 30;

/** The levels and points of one pass, and its records in the save. */
export abstract class PassProgress<V extends BaseView> extends BaseViewController<V> {
  abstract readonly pass: PassSettings;
  private levels = new PassLevels([]);

  /** How the pass looks. undefined while the code of its event is not loaded. */
  get look(): PassLook | undefined {
    return lookOf(this.pass);
  }

  get activityType(): EnActivityType {
    return this.pass.event;
  }

  get activity(): Activity | undefined {
    return Entry.getManager('ActivityManager')?.getActivityByType(this.activityType);
  }

  /** All levels of the pass. If the pass has no last level, more are added as the player advances. */
  get showModels(): readonly PassLevel[] {
    return this.levels.shown;
  }

  get fixedModels(): readonly PassLevel[] {
    return this.levels.fixedLevels;
  }

  /** Minimum level of the player for this pass. */
  get targetLevel(): number {
    return packNumber(this.pass.opensAt ?? 'eventLevel');
  }

  get levelOK(): boolean {
    return playerLevel() >= this.targetLevel;
  }

  /** Id of the event run. "" if there is none, or after its `offlineTime`. */
  get runId(): string {
    const { activity } = this;
    return activity && activity.intervalToOffline() > 0 ? String(activity.id) : '';
  }

  /** True while the event run is visible, even if it can't be played. */
  get isOnline(): boolean {
    return this.activity?.isOnline() ?? false;
  }

  /** True while the event run is open for play. `isPlayable` also checks the player's level. */
  get isOpen(): boolean {
    return this.activity?.isOpenCanPlay() ?? false;
  }

  /** For testers: makes `firstOpen` true for all passes. */
  static forceTest = false;

  /** True if the player can't earn points any more, but can still claim rewards. */
  get isOver(): boolean {
    return this.activity?.isOnlineButClose() ?? false;
  }

  /** True if the event run of this record is no longer visible. */
  isPast({ activityId = '' }: PassCardData): boolean {
    // Returns false until the event calendar is loaded.
    if (!ActivityManager.data) return false;
    return !Entry.getManager('ActivityManager')?.getActivityById(activityId)?.isOnline();
  }

  /** Unix time in seconds at which the event run closes for play. */
  get endOpenTime(): number {
    return this.activity?.endOpenTime ?? 0;
  }

  /** True if the pass is open, the player has reached `targetLevel`, and purchases are enabled. */
  get isPlayable(): boolean {
    return SDKManager.Pay.hasPay && this.levelOK && this.isOpen;
  }

  /**
   * True if the player can open pages that belong to the pass, such as its ranking. `until` says how long after the end
   * this is possible.
   */
  canVisit(until: VisitEnd): boolean {
    return SDKManager.Pay.hasPay && this.levelOK && (this.activity?.isOpenUntil(until) ?? false);
  }

  /** Record of the current event run in the save. Without an event run, returns an empty record that is not saved. */
  get passCardData(): PassCardData {
    const { runId } = this;
    if (runId) notesOfPasses().passTypes[runId] = this.activityType;
    const known = runId && recordsOfPasses().find(({ activityId }) => activityId === runId);
    if (known) return known;
    const record = createRecord(runId);
    if (runId) recordsOfPasses().push(record);
    return record;
  }

  /** Identifies this pass in `EventName.UP_PASSCARD_RES`, which reports changed points. */
  get pointsId(): string {
    return this.passCardData.activityId ?? '';
  }

  /** Returns the record of a cup. Passes without cups ignore `_cupId`. */
  getPasscardDataByCupId(_cupId?: string): PassCardData {
    return this.passCardData;
  }

  get passCardValue(): number {
    return this.passCardData.exp ?? 0;
  }

  get rankedPoints(): number {
    return this.passCardValue;
  }

  /** Returns earned and bought points. */
  getAllPassCardExp(): number {
    return pointsOf(this.passCardData);
  }

  /** Number of reached levels. At least 1, because the first level needs no points. */
  get reachedLevels(): number {
    return this.passCardData.levels ?? 1;
  }

  get passCardDisplayData(): PassStanding {
    const shown = this.showModels.length;
    const level = Math.min(this.reachedLevels, Math.max(1, shown - 1));
    const [currentExp, needExp] = [this.getLevelHasExp(level), this.getLevelNeedValue(level)];
    const progress = needExp > 0 ? Math.min(1, currentExp / needExp) : Number(this.reachedLevels >= shown);
    return { progress, level: Math.min(this.reachedLevels + 1, shown || 1), currentExp, needExp };
  }

  /** Level as text, for the order bar and the page. */
  get shownLevel(): string {
    return String(this.passCardDisplayData.level);
  }

  /** True if the last level is reached. */
  getFinishAll(): boolean {
    return this.reachedLevels >= this.showModels.length;
  }

  getCardHasValue(): string {
    const { currentExp, needExp } = this.passCardDisplayData;
    return `${currentExp}/${needExp}`;
  }

  /** Returns the points needed for a level. Levels start at 1. */
  getTargetByLevel(level: number): number {
    return this.levels.pointsAt(level - 1);
  }

  getNextTargetByLevel(level: number): number {
    return this.levels.pointsAt(level);
  }

  getLevelHasExp(level: number): number {
    return this.getAllPassCardExp() - this.getTargetByLevel(level);
  }

  getLevelNeedValue(level: number): number {
    return this.getNextTargetByLevel(level) - this.getTargetByLevel(level);
  }

  /**
   * Returns how many points the player must have earned in total to reach the level after `level`. Bought points reduce
   * this number.
   */
  getCurLevelTotalNeed(level = this.reachedLevels): number {
    return this.getNextTargetByLevel(level) - (this.passCardData.buyScore ?? 0);
  }

  /** True on the first level of an event run, unless `firstOpen` was already set to false in this event run. */
  get firstOpen(): boolean {
    return (
      PassProgress.forceTest || (this.reachedLevels <= 1 && PrefUtils.getBool(this.preferenceKey('passCard_'), true))
    );
  }

  set firstOpen(isFirst: boolean) {
    PrefUtils.setBool(this.preferenceKey('passCard_'), isFirst);
  }

  /** True if 30 levels are reached and the player has not been congratulated in this event run. */
  get unLockMaxLevel(): boolean {
    return (
      this.reachedLevels >= CONGRATULATION_LEVEL && PrefUtils.getBool(this.preferenceKey('unlock_max_lelve'), true)
    );
  }

  set unLockMaxLevel(isDue: boolean) {
    PrefUtils.setBool(this.preferenceKey('unlock_max_lelve'), isDue);
  }

  override onInit(): void {
    const events = Entry.getManager(EventManager);
    const runIfOwnEvent = (then: () => void) => (change?: ActivityChange) => {
      if (change?.type === this.activityType) then();
    };
    const [finish, join] = [runIfOwnEvent(() => this.onActivityFinish()), runIfOwnEvent(() => this.tryParticipateIn())];
    events?.addListener(EventName.ACTIVITY_ONLINE_STATUS_CHANGE, finish, this);
    events?.addListener(EventName.ACTIVITY_OPEN_STATUS_CHANGE, join, this);
    events?.addListener(EventName.CONFIG_DATA_UPDATE, () => this.readLevels(), this);
  }

  override onGameStart(): void {
    this.readLevels();
    saveShownProgress(this.runId, { level: this.reachedLevels, exp: this.getAllPassCardExp() });
    this.tryParticipateIn();
  }

  /** Reads the table of levels, and updates the reached levels, because the save or the table may contain new points. */
  private readLevels(): void {
    this.levels = new PassLevels(this.pass.levels());
    this.passCardUpLevel();
  }

  /** Returns all levels that a record has reached, starting with the first. */
  protected levelsOf({ levels = 1 }: PassCardData): readonly PassLevel[] {
    this.levels.extendFor(levels);
    return this.showModels.slice(0, levels);
  }

  /**
   * Updates the reached levels after points were added. Returns true if the player has reached a new level. The caller
   * must save.
   */
  passCardUpLevel(): boolean {
    const isHigher = this.updateLevels(this.passCardData);
    // Only passes without a last level can unlock orders.
    if (isHigher && this.levels.step > 0) dispatch(EventName.PASS_CARD_UP_LEVEL);
    return isHigher;
  }

  /** Updates the reached levels of any record. Returns true if there are new ones. */
  protected updateLevels(record: PassCardData): boolean {
    const before = record.levels ?? 1;
    const points = pointsOf(record);
    let reachedLevels = before;
    this.levels.extendFor(reachedLevels);
    while (reachedLevels < this.showModels.length && this.levels.pointsAt(reachedLevels) <= points) {
      reachedLevels++;
      this.levels.extendFor(reachedLevels);
    }
    record.levels = reachedLevels;
    return reachedLevels > before;
  }

  /**
   * If the event is open, adds points and updates the reached levels. Returns true if the player has reached a new
   * level. The caller must save.
   */
  addExpAndUplevel(points: number): boolean {
    if (!this.isOpen) return false;
    const record = this.passCardData;
    record.exp = (record.exp ?? 0) + points;
    const isHigher = this.passCardUpLevel();
    this.refreshRedDot();
    dispatch(EventName.ADD_PASS_EXP);
    return isHigher;
  }

  /** If the event run is open, saves that the player takes part in it. */
  tryParticipateIn(): void {
    if (!this.isOpen) return;
    const record = this.passCardData;
    if (!record.participate) {
      record.participate = true;
      PlayerManager.forceSync();
    }
    dispatch(ActivityEvent.PassCardParticipate);
    this.refreshRedDot();
  }

  refreshRedDot(): void {
    const redDot = this.look?.redDot;
    if (redDot !== undefined) refreshRedDots(redDot);
  }

  /** Called when the event appears or disappears. Closes the page if the event has disappeared. */
  protected onActivityFinish(): void {
    if (this.isViewVisible && !this.isOnline) this.hideView();
    this.refreshRedDot();
  }

  private preferenceKey(flag: string): string {
    return flag + this.runId;
  }
}
