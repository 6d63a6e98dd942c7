/*
 * Combines a row of a column, the feature's registered `Entrance` and the running event into the
 * answers that the entrance views need. The row gives the types, and each getter looks up the
 * event and the `Entrance` through them at the time of the call. Where an event is running, its
 * state decides the countdown and the labels, and otherwise the `Entrance` does. A tap goes to the
 * feature first and can then lead to an offer of reminders.
 */
import { RedDotType } from '#common/redDots/RedDotType';
import { Entry } from '#framework/Entry';
import { GameModule } from '#framework/GameEnum';
import { TipsManager } from '#framework/views/TipsManager';
import type { Activity } from '../Activity';
import { type Entrance, entranceOf } from './Entrance';
import { BtnBgType, type ButtonSpineInfo, type EntranceButtonRow } from './EntranceButtonRow';
import { ButtonSpineInfoMap, ShowIconBgBtnTypeMap, ShowTitleBtnTypeList } from './looks';

/** Reminders that a player may ask for, by the platform's own messages. */
const OPENING = 'activityOpenNotice';
const CLOSING = 'activityCloseNotice';

/** One entrance as the views see it: everything is asked anew, nothing is kept. */
export class EntranceButtonData {
  /** Higher ones stand first; equal ones keep the order of their column. */
  priority = 0;

  constructor(readonly data: EntranceButtonRow) {}

  get eventNames(): readonly string[] {
    return this.data.updateEvents ?? [];
  }

  /**
   * Key for `entranceOf` and the tables in `looks`. The event's client type wins over the button
   * type, and 0 stands for a row with neither.
   */
  get type(): number {
    return this.data.clientActivityType ?? this.data.clientButtonType ?? 0;
  }

  get activity(): Activity | undefined {
    const { activityType } = this.data;
    return activityType === undefined
      ? undefined
      : Entry.getManager('ActivityManager')?.getActivityByType(activityType);
  }

  get redDotType(): RedDotType {
    return this.entrance?.redDot ?? RedDotType.None;
  }

  raisePriority(): void {
    this.priority++;
  }

  reducePriority(): void {
    this.priority--;
  }

  isVisible(): boolean {
    const module = Entry.getManager('TabBarManager')?.currentGameModule ?? GameModule.Main;
    // Modules are bit flags: an entrance with `validModule` 6 is visible in modules 2 and 4, but
    // not in 1. Without `validModule`, the mask is `GameModule.All`.
    return (module & (this.data.validModule ?? GameModule.All)) > 0 && (this.entrance?.canShow() ?? false);
  }

  hasActivityData(): boolean {
    return this.data.activityType !== undefined;
  }

  canShowCountDown(): boolean {
    // For an event entrance, a known event is enough, and visibility is not checked here.
    if (this.hasActivityData()) return this.activity !== undefined;
    return this.isVisible() && (this.getCountDownInterval() > 0 || this.showOverLabel());
  }

  getCountDownInterval(): number {
    const run = this.activity;
    // With a running event, the feature's own `countDown` is not asked.
    if (!run) return this.entrance?.countDown?.() ?? 0;
    return run.isOnlineButNotOpen() ? run.intervalToOpen() : run.intervalToClose();
  }

  showOpenSoonLabel(): boolean {
    // `??` passes on only null and undefined. An event that answers false therefore settles the
    // matter, and the `Entrance` is asked only when there is no event.
    return this.activity?.isOnlineButNotOpen() ?? this.entrance?.isComingSoon?.() ?? false;
  }

  showOverLabel(): boolean {
    return this.activity?.isOnlineButClose() ?? this.entrance?.isOver?.() ?? false;
  }

  getIconName(): string {
    const { activityType } = this.data;
    const usual =
      activityType === undefined ? `icon_client_btn_${this.type}` : `icon_activity_${activityType}_${this.type}`;
    return this.entrance?.icon?.() ?? usual;
  }

  showTitle(): boolean {
    return ShowTitleBtnTypeList.has(this.type);
  }

  getTitleName(): string {
    const { activityType } = this.data;
    return activityType === undefined
      ? `icon_client_btn_title_${this.type}`
      : `icon_activity_title_${activityType}_${this.type}`;
  }

  getRemoteIconPath(): string {
    return '';
  }

  getSpineData(): ButtonSpineInfo | undefined {
    const usual = ButtonSpineInfoMap[this.type];
    // The feature's values override the table's one by one: a `figure` with only `scale` keeps the
    // table's `fileName` and `anim`. A type without a table entry gets no skeleton, and its
    // `figure` is not called.
    const figure = usual && { ...usual, ...this.entrance?.figure?.() };
    return figure?.fileName ? figure : undefined;
  }

  getShowIconBgType(): BtnBgType {
    return ShowIconBgBtnTypeMap[this.type] ?? BtnBgType.NONE;
  }

  getBtnSelfBgName(): string {
    const { activityType } = this.data;
    return activityType === undefined ? `icon_client_bg_${this.type}` : `icon_activity_bg_${activityType}_${this.type}`;
  }

  getBtnBgName(): string {
    const plate = this.getShowIconBgType();
    if (plate === BtnBgType.NORMAL) return 'icon_bg';
    return plate === BtnBgType.CUSTOM ? this.getBtnSelfBgName() : '';
  }

  needBreathAnim(): boolean {
    return this.entrance?.breathes ?? false;
  }

  onClickHandle(): void {
    // Only an exact true prevents the reminder. A handler that returns nothing, or a type with no
    // registered entrance, leads on to `offerReminder`.
    if (this.entrance?.onClick() !== true) this.offerReminder();
  }

  private get entrance(): Entrance | undefined {
    return entranceOf(this.type);
  }

  /** Who comes too early or too late may want to hear of the next time. */
  private offerReminder(): void {
    const run = this.activity;
    if (!run?.activityName || !run.activityDesc || run.isOpenCanPlay()) return;
    if (!Entry.getManager('ActivityManager')?.checkLevelIsOk(run.type)) return;
    const reminders = Entry.getController('SubscribeViewController');
    // Before the start, both the opening and the closing are still ahead, so both reminders are
    // offered. After the end, only the closing one is.
    if (run.isOnlineButNotOpen()) reminders?.tryShowView([OPENING, CLOSING]);
    else if (run.isOnlineButClose()) reminders?.tryShowView([CLOSING]);
  }
}

export class EntranceButtonFactory {
  /** An event without a client type has no entrance of its own. */
  static getEntranceBtnData(row: EntranceButtonRow | undefined): EntranceButtonData | undefined {
    return row && new EntranceButtonData(row);
  }
}

/** The common answer to a tap that comes before the event begins. */
export const tellComingSoon = (): void => TipsManager.instance?.show('UI_national_comingsoon');
