import type { ClientActivityType } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { TipsManager } from '#framework/views/TipsManager';
import type { EnActivityType } from '#schema/pb';
import type { Activity } from '../Activity';
import { BaseEntranceBtnData } from './BaseEntranceBtnData';
import type { EntranceButtonRow } from './ButtonDefine';

const OPENING_REMINDER = 'activityOpenNotice';
const CLOSING_REMINDER = 'activityCloseNotice';

const events = () => Entry.getManager('ActivityManager');

/** Data for an entrance of a live event. */
export class ActivityBtnData extends BaseEntranceBtnData {
  constructor(
    readonly type: EnActivityType,
    row?: EntranceButtonRow,
  ) {
    super(row);
  }

  get activity(): Activity | undefined {
    return events()?.getActivityByType(this.type);
  }

  get isActivityValid(): boolean {
    return events()?.isActivityOpen(this.type) ?? false;
  }

  override hasActivityData(): boolean {
    return true;
  }

  override canShowCountDown(): boolean {
    return this.activity !== undefined;
  }

  /** Seconds until the event starts. After the start, seconds until the end of play. */
  override getCountDownInterval(): number {
    const run = this.activity;
    return (run?.isOnlineButNotOpen() ? run.intervalToOpen() : run?.intervalToClose()) ?? 0;
  }

  override showOpenSoonLabel(): boolean {
    return this.activity?.isOnlineButNotOpen() ?? false;
  }

  override showOverLabel(): boolean {
    return this.activity?.isOnlineButClose() ?? false;
  }

  override getIconName(): string {
    return `icon_activity_${this.type}`;
  }

  override getTitleName(): string {
    return `icon_activity_title_${this.type}`;
  }

  override onClickHandle(): void {
    if (this.activity?.isOnlineButNotOpen()) showComingSoon();
  }
}

/** Entrance to one part of a live event, such as its page, pass, ranking or gift pack. */
export class ClientActivityBtnData extends ActivityBtnData {
  constructor(
    type: EnActivityType,
    readonly clientActivityType: ClientActivityType,
    row?: EntranceButtonRow,
  ) {
    super(type, row);
  }

  protected override get entranceType(): number {
    return this.clientActivityType;
  }

  /**
   * Seconds that the entrance's `countDown` returns. If the entrance has no such function, the event's countdown is
   * used.
   */
  override getCountDownInterval(): number {
    return this.ownSecondsLeft ?? super.getCountDownInterval();
  }

  override showOpenSoonLabel(): boolean {
    return this.ownSecondsLeft === undefined && super.showOpenSoonLabel();
  }

  override showOverLabel(): boolean {
    return this.ownSecondsLeft === undefined ? super.showOverLabel() : this.ownSecondsLeft <= 0;
  }

  private get ownSecondsLeft(): number | undefined {
    return this.entrance?.countDown?.();
  }

  override getIconName(): string {
    return this.entrance?.icon?.() ?? `icon_activity_${this.type}_${this.clientActivityType}`;
  }

  override getTitleName(): string {
    return this.entrance?.title?.() ?? `icon_activity_title_${this.type}_${this.clientActivityType}`;
  }

  override getBtnSelfBgName(): string {
    return `icon_activity_bg_${this.type}_${this.clientActivityType}`;
  }

  override onClickHandle(): void {
    if (this.entrance?.onClick() !== true) this.offerReminder();
  }

  /** On WeChat, offers reminders of the event if play has not started yet or has ended. */
  private offerReminder(): void {
    const run = this.activity;
    if (!run?.activityName || !run.activityDesc || !events()?.checkLevelIsOk(run.type)) return;
    const reminders = Entry.getController('SubscribeViewController');
    if (run.isOnlineButNotOpen()) reminders?.tryShowView([OPENING_REMINDER, CLOSING_REMINDER]);
    else if (run.isOnlineButClose()) reminders?.tryShowView([CLOSING_REMINDER]);
  }
}

/** Tells the player that the event has not started yet. */
export const showComingSoon = (): void => TipsManager.instance?.show('UI_national_comingsoon');
