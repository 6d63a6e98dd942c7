import type { Activity, ActivityChange, VisitEnd } from '#activity/Activity';
import { ActivityEvent } from '#activity/ActivityDefines';
import { ActivityManager } from '#activity/ActivityManager';
import { playerLevel } from '#activity/playerLevel';
import { refreshRedDots } from '#common/redDots/refreshRedDots';
import { packNumber } from '#config/packNumber';
import { PlayerManager } from '#data/PlayerManager';
import { Entry } from '#framework/Entry';
import { dispatch, EventManager } from '#framework/EventManager';
import { EventName } from '#framework/GameEnum';
import { PrefUtils } from '#framework/PrefUtils';
import type { BaseView } from '#framework/views/BaseView';
import { BaseViewController } from '#framework/views/BaseViewController';
import { SDKManager } from '#platform/SDKManager';
import type { EnActivityType, PassCardData } from '#schema/pb';
import { type PassLevel, PassLevels } from './PassLevels';
import { lookOf, type PassLook } from './PassLook';
import type { PassSettings } from './passes';
import { newRecord, pointsOf, recordsOfPasses } from './records';
import { noteShown } from './screen/ShownWay';

/** Where the player stands, as entrances and screens show it. */
export interface PassStanding {
  /** Of the way through the level, 0 to 1. */
  readonly progress: number;
  /** The one that fills now; at the end the last one. */
  readonly level: number;
  readonly currentExp: number;
  readonly needExp: number;
}

/** So many levels are celebrated once. */
const ALL_IN_BLOOM = 30;

/** How far the player is on one pass: its levels, its record of the present run, and the walk from points to levels. */
export abstract class PassProgress<V extends BaseView> extends BaseViewController<V> {
  abstract readonly pass: PassSettings;
  private levels = new PassLevels([]);

  /** How players see it; nothing while the code of its event is not there. */
  get look(): PassLook | undefined {
    return lookOf(this.pass);
  }

  get activityType(): EnActivityType {
    return this.pass.event;
  }

  get activity(): Activity | undefined {
    return Entry.getManager('ActivityManager')?.getActivityByType(this.activityType);
  }

  /** The levels of the table, and repeated ones as far as the player comes. */
  get showModels(): readonly PassLevel[] {
    return this.levels.shown;
  }

  get fixedModels(): readonly PassLevel[] {
    return this.levels.fixed;
  }

  /** The player's level from which it is played. */
  get targetLevel(): number {
    return packNumber(this.pass.opensAt ?? 'eventLevel');
  }

  get levelOK(): boolean {
    return playerLevel() >= this.targetLevel;
  }

  /** The present run, as its record in the save is called; "" when there is none. */
  get runId(): string {
    const { activity } = this;
    return activity && activity.intervalToOffline() > 0 ? String(activity.id) : '';
  }

  /** It shows: levels can be claimed. */
  get isOnline(): boolean {
    return this.activity?.isOnline() ?? false;
  }

  /** Points can be earned. */
  get isOpen(): boolean {
    return this.activity?.isOpenCanPlay() ?? false;
  }

  /** For testers: every pass opens as if for the first time. */
  static forceTest = false;

  /** Nothing is earned any more, but what was reached can still be claimed. */
  get isOver(): boolean {
    return this.activity?.isOnlineButClose() ?? false;
  }

  /** The run of this record shows no more. */
  hasGone({ activityId = '' }: PassCardData): boolean {
    // Without a list nobody knows what is over.
    if (!ActivityManager.data) return false;
    return !Entry.getManager('ActivityManager')?.getActivityById(activityId)?.isOnline();
  }

  /** Until when they can. */
  get endOpenTime(): number {
    return this.activity?.endOpenTime ?? 0;
  }

  /** The player himself can earn them. */
  get isPlayable(): boolean {
    return SDKManager.Pay.hasPay && this.levelOK && this.isOpen;
  }

  /** What belongs to it can be visited, such as its ranking: while one can play, and after that as long as it says. */
  canVisit(until: VisitEnd): boolean {
    return SDKManager.Pay.hasPay && this.levelOK && (this.activity?.isOpenUntil(until) ?? false);
  }

  /** The record of the present run, in the live save. Without a run it is an empty one that nobody keeps. */
  get passCardData(): PassCardData {
    const { runId } = this;
    const known = runId && recordsOfPasses().find(({ activityId }) => activityId === runId);
    if (known) return known;
    const record = newRecord(runId, this.activityType);
    if (runId) recordsOfPasses().push(record);
    return record;
  }

  /** By what points name this pass on their way to it. */
  get pointsId(): string {
    return this.passCardData.activityId ?? '';
  }

  /** Passes with several records override it. */
  getPasscardDataByCupId(_cupId?: string): PassCardData {
    return this.passCardData;
  }

  get passCardValue(): number {
    return this.passCardData.exp ?? 0;
  }

  /** The player's score in the ranking. */
  get rankedPoints(): number {
    return this.passCardValue;
  }

  /** Earned and bought. */
  getAllPassCardExp(): number {
    return pointsOf(this.passCardData);
  }

  /** How many levels are reached; the first one is from the start. */
  get reached(): number {
    return this.passCardData.levels ?? 1;
  }

  get passCardDisplayData(): PassStanding {
    const shown = this.showModels.length;
    const level = Math.min(this.reached, Math.max(1, shown - 1));
    const [currentExp, needExp] = [this.getLevelHasExp(level), this.getLevelNeedValue(level)];
    const progress = needExp > 0 ? Math.min(1, currentExp / needExp) : Number(this.reached >= shown);
    return { progress, level: Math.min(this.reached + 1, shown || 1), currentExp, needExp };
  }

  /** The level as heads and entrances write it. */
  get shownLevel(): string {
    return String(this.passCardDisplayData.level);
  }

  /** All levels of a pass that ends are reached. */
  getFinishAll(): boolean {
    return this.reached >= this.showModels.length;
  }

  getCardHasValue(): string {
    const { currentExp, needExp } = this.passCardDisplayData;
    return `${currentExp}/${needExp}`;
  }

  /** Points of the last reached level; levels count from 1. */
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

  /** What is to be earned for the next level, without what was bought. */
  getCurLevelTotalNeed(level = this.reached): number {
    return this.getNextTargetByLevel(level) - (this.passCardData.buyScore ?? 0);
  }

  /** The list shows itself from end to end when it is opened for the first time in a run. */
  get firstOpen(): boolean {
    return PassProgress.forceTest || (this.reached <= 1 && PrefUtils.getBool(this.keyOf('passCard_'), true));
  }

  set firstOpen(isFirst: boolean) {
    PrefUtils.setBool(this.keyOf('passCard_'), isFirst);
  }

  /** Thirty levels are reached, and this was not celebrated in this run. */
  get unLockMaxLevel(): boolean {
    return this.reached >= ALL_IN_BLOOM && PrefUtils.getBool(this.keyOf('unlock_max_lelve'), true);
  }

  set unLockMaxLevel(isDue: boolean) {
    PrefUtils.setBool(this.keyOf('unlock_max_lelve'), isDue);
  }

  override onInit(): void {
    const events = Entry.getManager(EventManager);
    const ifOurs = (then: () => void) => (change?: ActivityChange) => {
      if (change?.type === this.activityType) then();
    };
    const [finish, join] = [ifOurs(() => this.onActivityFinish()), ifOurs(() => this.tryParticipateIn())];
    events?.addListener(EventName.ACTIVITY_ONLINE_STATUS_CHANGE, finish, this);
    events?.addListener(EventName.ACTIVITY_OPEN_STATUS_CHANGE, join, this);
  }

  /** Points may have come while the game was closed. */
  override onGameStart(): void {
    this.levels = new PassLevels(this.pass.levels());
    this.passCardUpLevel();
    noteShown(this.runId, { level: this.reached, exp: this.getAllPassCardExp() });
    this.tryParticipateIn();
  }

  /** The levels that a record has reached, from the first one on. */
  protected levelsOf({ levels = 1 }: PassCardData): readonly PassLevel[] {
    this.levels.extendFor(levels);
    return this.showModels.slice(0, levels);
  }

  /** Levels after the points; true when new ones are reached. Whoever calls has the save kept. */
  passCardUpLevel(): boolean {
    const isHigher = this.raise(this.passCardData);
    // Orders and boards follow the passes that go on without end.
    if (isHigher && this.levels.step > 0) dispatch(EventName.PASS_CARD_UP_LEVEL);
    return isHigher;
  }

  /** The same for any run. */
  protected raise(record: PassCardData): boolean {
    const before = record.levels ?? 1;
    const points = pointsOf(record);
    let reached = before;
    this.levels.extendFor(reached);
    while (reached < this.showModels.length && this.levels.pointsAt(reached) <= points) {
      reached++;
      this.levels.extendFor(reached);
    }
    record.levels = reached;
    return reached > before;
  }

  /** For events that count their own points. Whoever calls has the save kept. */
  addExpAndUplevel(points: number): boolean {
    if (!this.isOpen) return false;
    const record = this.passCardData;
    record.exp = (record.exp ?? 0) + points;
    const isHigher = this.passCardUpLevel();
    this.refreshRedDot();
    dispatch(EventName.ADD_PASS_EXP);
    return isHigher;
  }

  /** The player takes part as soon as the run can be played. */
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

  /** The run has appeared or gone; a screen that shows it goes along. */
  protected onActivityFinish(): void {
    if (this.isViewVisible && !this.isOnline) this.hideView();
    this.refreshRedDot();
  }

  private keyOf(flag: string): string {
    return flag + this.runId;
  }
}

declare module '#framework/EventPayloads' {
  interface EventPayloads {
    [EventName.ADD_PASS_EXP]: undefined;
    [EventName.PASS_CARD_UP_LEVEL]: undefined;
  }
}
