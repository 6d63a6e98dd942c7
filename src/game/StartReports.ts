import { BoardFuncHelper } from '#board/registry/BoardFuncHelper';
import { PlayerManager } from '#data/PlayerManager';
import { ReportLineIds } from '#framework/constants/GameConst';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { PrefUtils } from '#framework/host/PrefUtils';
import { TickManager } from '#framework/time/TickManager';
import { SocketLoginTask } from '#net/SocketLoginTask';
import { AnalyticsChannel } from '#platform/analytics/AnalyticsSDKInfo';
import { AnalyticsSpot } from '#platform/analytics/AnalyticsSpot';
import { SDKManager } from '#platform/SDKManager';

/** Reports the start of the game to analytics. */
export class StartReports {
  /** Unix time in seconds of the last daily reset before this start. */
  private lastDailyReset = 0;

  /** Call this before the daily reset of this start. */
  recordLastReset(): void {
    this.lastDailyReset = PlayerManager.instance?.userData.resData.loginTime ?? 0;
  }

  /**
   * Reports a step of the start. While the player's `isNew` is true, also reports each step once per device as
   * `NoviceEnter`.
   */
  reportStep(step: string): void {
    const { Analytics } = SDKManager;
    const key = `spot_${AnalyticsSpot.NoviceEnter}_step_${step}`;
    if (SocketLoginTask.userData?.playerData.isNew && !PrefUtils.getBool(key)) {
      Analytics.trackEvent(AnalyticsSpot.NoviceEnter).parameter('step', step).flush();
      Analytics.whenStarted(() => PrefUtils.setBool(key, true));
    }
    Analytics.trackEvent('game_enter').parameter('step', step).flush();
  }

  /** Reports that the player sees the game now. */
  reportStart(): void {
    this.reportStep('enter_game');
    const { Analytics } = SDKManager;
    Analytics.trackEvent(AnalyticsSpot.Activate).flush(
      AnalyticsChannel.Gravity | AnalyticsChannel.NB | AnalyticsChannel.DN,
    );
    const statistic = PlayerManager.instance?.userData.statisticData;
    const unlocked = ReportLineIds.flatMap((item_id) => {
      const item_level = statistic?.getItemAtlasUnlockLevel(item_id) ?? 0;
      return item_level > 0 ? [{ item_id, item_level }] : [];
    });
    Analytics.trackEvent(AnalyticsSpot.GameStart)
      .parameter('double_bet_switch', BoardFuncHelper.isDoubleBetEnable(ResourceType.Power))
      .parameter('altas_unlocked_items', unlocked)
      .parameter('data', this.unclaimedItems ?? '')
      .flush();
  }

  reportUnclaimedItems(): void {
    const data = this.unclaimedItems;
    if (data !== undefined) SDKManager.Analytics.trackEvent('user_unclaimed_data').parameter('data', data).flush();
  }

  /** Counts the days on which the player has played, and reports each one after the first. */
  countOnlineDay(): void {
    const resources = PlayerManager.instance?.userData.resData;
    if (!resources || TickManager.isSameDay(this.lastDailyReset, TickManager.timestamp)) return;
    resources.onlineDay++;
    if (resources.onlineDay < 2) return;
    SDKManager.Analytics.trackEvent(AnalyticsSpot.Twice).parameter('day', resources.onlineDay).flush();
  }

  /** Received items as "id:count", joined with commas. */
  private get unclaimedItems(): string | undefined {
    return PlayerManager.instance?.userData.unclaimedData.unclaimedItemData.datas
      .map(({ itemId, count }) => `${itemId}:${count}`)
      .join(',');
  }
}
