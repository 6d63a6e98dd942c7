/*
 * Requests permission for reminders on WeChat and keeps the window, the red dot and the saved list
 * of accepted kinds in step. Answers from the platform go through `storeAnswers()` into that list,
 * which `checkIsSubscribed()` reads for nearly every decision here. On start and on return to the
 * foreground, the base class loads the server's counts and then calls `onCountsLoaded()`, which
 * compares the list with the WeChat settings. The same step starts a timer that withdraws the gift
 * reminder shortly before noon, and moving to the background stops it.
 */
import { playerLevel } from '#activity/playerLevel';
import { RedDotManager } from '#common/redDots/RedDotManager';
import { RedDotType } from '#common/redDots/RedDotType';
import { refreshRedDots } from '#common/redDots/refreshRedDots';
import { packNumber } from '#config/packNumber';
import { registerClass } from '#framework/classes/registry';
import { GamePreferenceKey } from '#framework/constants/GameConst';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { PrefUtils } from '#framework/host/PrefUtils';
import { ports } from '#framework/host/ports';
import { TimerManager } from '#framework/time/TimerManager';
import { ViewManager } from '#framework/views/ViewManager';
import { PlatformManager } from '#platform/PlatformManager';
import { BaseSubscribeViewController } from '../reminders/BaseSubscribeViewController';
import { REMINDERS, type ReminderKind, WECHAT_REMINDERS } from '../reminders/kinds';
import type { SubscribeData } from '../reminders/SubscribeData';
import type { SubscribeView } from './SubscribeView';

/** Up to this player level, `tryShowView(kinds)` does nothing. */
const MAX_LEVEL_WITHOUT_QUESTION = 5;
const ALL = 'subscribeAll';
/** The reminder `giftRemind` is canceled if the player is in the game shortly before this hour. */
const REWARD_HOUR = 12;
/**
 * The comparison is strict, so the reminder is canceled from 11:56 to 11:59 local time.
 */
const MIN_MINUTE = 55;
/**
 * Interval of the gift timer. It must stay shorter than the four minutes in which canceling is
 * possible, or a check could miss them.
 */
const MINUTE_SECONDS = 60;

/**
 * Asks players on WeChat for permission to send reminders. `tryShowView(kinds)` asks for certain kinds, and the window
 * offers all kinds.
 */
@registerClass('SubscribeViewController')
export class SubscribeViewController extends BaseSubscribeViewController<SubscribeView> {
  readonly subscribeTypesAry = WECHAT_REMINDERS;
  protected readonly reward = 'wechatReminders';
  /**
   * Handle of the running timer, or 0 if there is none.
   */
  private giftWatch = 0;

  override onGameStart(): void {
    super.onGameStart();
    refreshRedDots(RedDotType.SubscribeReward);
  }

  override onAppEnterBackground(): void {
    // The timer is started again by `onCountsLoaded()` after the game returns to the foreground.
    super.onAppEnterBackground();
    this.stopGiftWatch();
  }

  getRemainKeys(): readonly ReminderKind[] {
    return this.subscribeTypesAry.filter((kind) => !this.checkIsSubscribed(kind));
  }

  /**
   * Without loaded player data no kind counts as accepted, so all kinds remain and the reward
   * can't be claimed.
   */
  checkIsSubscribed(kind: ReminderKind): boolean {
    return this.answers?.subscribeIds.includes(REMINDERS[kind]) ?? false;
  }

  /**
   * Asks the player to agree to these kinds of reminders, and may open the window with all kinds. Without `kinds`, only
   * opens the window.
   */
  tryShowView(kinds?: readonly ReminderKind[]): void {
    if (!PlatformManager.instance.platform?.enableSubscribe() || isBusy()) return;
    // Comes before the level check, so a call without kinds opens the window at any level.
    if (!kinds) {
      this.open(1);
      return;
    }
    if (playerLevel() <= MAX_LEVEL_WITHOUT_QUESTION) return;
    const missingKinds = kinds.filter((kind) => !this.checkIsSubscribed(kind));
    // Does not wait for the answer, so the code below can open the window while the request is
    // still pending. An empty list is harmless because `requestWxSubscribe()` returns early.
    this.requestWxSubscribe(missingKinds);
    // Number of times the window may still open from here. With 2 left, two calls open it and
    // store 1 and then 0; later calls only send the platform request.
    const left = PrefUtils.getInt(GamePreferenceKey.subscribePopCount, packNumber('remindersADay'));
    if (left <= 0 || missingKinds.length === 0 || this.haveReward) return;
    PrefUtils.setInt(GamePreferenceKey.subscribePopCount, left - 1);
    this.open(2);
  }

  requestWxSubscribe(kinds: readonly ReminderKind[]): void {
    const templates = this.templatesOf(kinds);
    if (templates.length === 0) return;
    const onResult = (accepted: ReadonlyMap<string, boolean>) => {
      // Must come first: the refresh, the red dot and `getRemainKeys()` below all read the list
      // that this updates.
      this.storeAnswers(accepted);
      this.refreshView();
      refreshRedDots(RedDotType.SubscribeReward);
      if (![...accepted.values()].includes(true)) return;
      // `only` counts as the accepted kind just when a single kind was requested. For two kinds
      // with others still remaining, no success event is sent.
      const [only, ...others] = kinds;
      if (this.getRemainKeys().length === 0) trackEvent('SubscribeSuccess', { subscribe_item: ALL });
      else if (only && others.length === 0) trackEvent('SubscribeSuccess', { subscribe_item: only });
    };
    PlatformManager.instance.platform?.requestSubscribe(templates, onResult, () => undefined);
  }

  protected override isWanted(kind: ReminderKind): boolean {
    return this.checkIsSubscribed(kind);
  }

  /** Leaves out `giftRemind`, which `cancelGiftReminder()` reports. */
  protected override dueRecords(): readonly SubscribeData[] {
    // `giftRemind` has the due time 1 whenever it has quota, so without this filter it would be
    // reported with the other due reminders.
    return super.dueRecords().filter(({ subscribeType }) => subscribeType !== 'giftRemind');
  }

  /** Removes the kinds of reminders that the player has turned off in the settings of WeChat. */
  protected override onCountsLoaded(): void {
    // Runs after the counts have updated the list, but before the settings arrive. The timer
    // therefore checks the subscription again at each call.
    this.watchGift();
    PlatformManager.instance.platform?.getSubscribeSetting(null, (isOn, accepted) => {
      // Only an explicit `false` counts as refused. A kind whose id is absent from the answer
      // stays in the list.
      const refused = this.subscribeTypesAry.filter((kind) =>
        this.templatesOf([kind]).some((id) => accepted.get(id) === false),
      );
      this.removeKinds(isOn ? refused : this.subscribeTypesAry);
      this.refreshView();
    });
  }

  protected override onPaid(): void {
    super.onPaid();
    trackEvent('SubscribeBonusReceive');
    this.refreshView();
    refreshRedDots(RedDotType.SubscribeReward);
  }

  /**
   * `type` is 1 for a direct request to open the window and 2 when it opens along with a request
   * for certain kinds.
   */
  private open(type: number): void {
    trackEvent('OpenSubscribe', { type });
    this.showView();
  }

  private refreshView(): void {
    // Platform answers arrive later, when the window may already be closed.
    if (this.view?.isValid()) this.view.refresh();
  }

  private watchGift(): void {
    // The counts are loaded on each return to the foreground, so an earlier timer must be stopped
    // to avoid two at once.
    this.stopGiftWatch();
    if (!this.checkIsSubscribed('giftRemind')) return;
    const timers = Entry.getManager(TimerManager);
    this.giftWatch = timers?.loopCallWithoutDelay(MINUTE_SECONDS, () => this.cancelGiftReminder()) ?? 0;
  }

  private stopGiftWatch(): void {
    Entry.getManager(TimerManager)?.cancel(this.giftWatch);
    this.giftWatch = 0;
  }

  private cancelGiftReminder(): void {
    const now = new Date(ports.clock.now());
    if (now.getHours() >= REWARD_HOUR) this.stopGiftWatch();
    const isSoon = now.getHours() === REWARD_HOUR - 1 && now.getMinutes() > MIN_MINUTE;
    const reminder = this.recordOf('giftRemind');
    if (!isSoon || !reminder || !this.checkIsSubscribed('giftRemind')) return;
    // Must be set before the report, which copies both values. With `isWxSubscribed` false,
    // `report()` sends the record only if it still has quota.
    Object.assign(reminder, { remindTime: 0, isWxSubscribed: false });
    this.report([reminder]);
    // The kind now counts as not accepted, so the window offers it again.
    this.removeKinds(['giftRemind']);
    this.stopGiftWatch();
  }
}

/** True while a tutorial blocks the player or a window is open. */
function isBusy(): boolean {
  const isGuided = Entry.getManager('GuideManager')?.isExecuteForceGuide() ?? false;
  return isGuided || (Entry.getManager(ViewManager)?.showingMaskCount ?? 0) > 0;
}

// Shows the dot when all kinds are accepted but the reward is not claimed yet, which happens when
// the last answer arrives while the window is closed.
RedDotManager.setCondition(RedDotType.SubscribeReward, () => {
  const reminders = Entry.getController('SubscribeViewController');
  return reminders !== undefined && !reminders.haveReward && reminders.getRemainKeys().length === 0;
});
