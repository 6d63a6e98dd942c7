import { playerLevel } from '#activity/playerLevel';
import { isOnTab } from '#activity/playerLocation';
import { canOpenWindowNow, runAfterMove } from '#board/registry/automaticWindows';
import { buy } from '#common/pay/buy';
import { TabStage } from '#common/tabs/TabStage';
import { GiftModel } from '#config/generated/models';
import { packNumber } from '#config/packNumber';
import { PlayerManager } from '#data/PlayerManager';
import { viewController } from '#framework/classes/decorators';
import { GamePreferenceKey } from '#framework/constants/GameConst';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { Logger } from '#framework/host/Logger';
import { PrefUtils } from '#framework/host/PrefUtils';
import { TimerManager } from '#framework/time/TimerManager';
import { md5 } from '#framework/utils/md5';
import { BaseViewController } from '#framework/views/BaseViewController';
import { PLATFORM_TYPE } from '#platform/AppEnum';
import { buildSettings } from '#platform/buildSettings';
import { channelSettings } from '#platform/channelSettings';
import { PlatformManager } from '#platform/PlatformManager';
import type { ShortVideoGift } from '#schema/pb';
import { createPackPurchase } from '../packs/createPackPurchase';
import type { ShortVideoView } from './ShortVideoView';

const PACK_ID = '180080';
/** Number of times per day that the window may open because the player has spent energy. */
const ENERGY_OPENINGS_PER_DAY = 2;

export enum OpenType {
  Entrance = '1',
  Time = '2',
  Energy = '3',
}

/** Sells a short drama. The game plays the first episode. All others are in the mini game of a partner. */
@viewController('ShortVideoViewController')
export class ShortVideoViewController extends BaseViewController<ShortVideoView> {
  /** Number of free episodes. */
  readonly showVideoCount = 1;
  private timer = 0;

  override onGameStart(): void {
    this.onStartCountTime();
  }

  override onDestroy(): void {
    this.onStopCountTime();
  }

  get targetGiftModel(): GiftModel | undefined {
    return GiftModel.getModelById(PACK_ID);
  }

  get shortVideoGift(): ShortVideoGift | undefined {
    return PlayerManager.instance?.userData.shopData.shortVideoGift;
  }

  get isBought(): boolean {
    return this.shortVideoGift?.isPaied ?? false;
  }

  get countTime(): number {
    return packNumber('dramaTime');
  }

  get isWeChat(): boolean {
    return PlatformManager.instance.platform?.platformType() === PLATFORM_TYPE.MiniWechat;
  }

  get timeSatisfyShowCount(): number {
    return PrefUtils.getInt(GamePreferenceKey.ShortVideoTimeStaisfyShowCountKey, 1);
  }

  set timeSatisfyShowCount(left: number) {
    PrefUtils.setInt(GamePreferenceKey.ShortVideoTimeStaisfyShowCountKey, left);
  }

  get powerSatisfyShowCount(): number {
    return PrefUtils.getInt(GamePreferenceKey.ShortVideoPowerStaisfyShowCountKey, ENERGY_OPENINGS_PER_DAY);
  }

  set powerSatisfyShowCount(left: number) {
    PrefUtils.setInt(GamePreferenceKey.ShortVideoPowerStaisfyShowCountKey, left);
  }

  isShowBtn(): boolean {
    return this.targetGiftModel !== undefined && playerLevel() >= packNumber('dramaLevel');
  }

  open(type: OpenType): void {
    this.showView(undefined, () => trackEvent('shortvideo_gift_open', { open_type: type }));
  }

  onStartCountTime(): void {
    this.onStopCountTime();
    if (!this.isShowBtn() || this.timeSatisfyShowCount <= 0 || !this.isWeChat) return;
    const { countTime } = this;
    this.timer =
      Entry.getManager(TimerManager)?.loopCall(countTime, countTime, () => runAfterMove(() => this.popUpByTime())) ?? 0;
  }

  onStopCountTime(): void {
    Entry.getManager(TimerManager)?.cancel(this.timer);
    this.timer = 0;
  }

  /** True if the window may open automatically now. */
  popUpLimit(): boolean {
    const isAtHome = isOnTab(TabStage.Board) || isOnTab(TabStage.Room);
    return isAtHome && !this.isBought && this.isShowBtn() && canOpenWindowNow();
  }

  /**
   * Opens the window after the player has spent energy, if `popUpLimit()` and the daily limit allow it. Waits until the
   * player no longer touches the screen.
   */
  autoPopViewByPower(): void {
    runAfterMove(() => {
      if (this.powerSatisfyShowCount <= 0 || !this.popUpLimit()) return;
      this.powerSatisfyShowCount -= 1;
      this.open(OpenType.Energy);
    });
  }

  /**
   * Adds the spent energy to the total of the day. Opens the window at certain totals, which depend on the setting
   * `dramaEnergy`.
   */
  countEnergy(amount: number): void {
    const step = packNumber('dramaEnergy');
    if (!this.isWeChat || step <= 0) return;
    const spent = PrefUtils.getInt(GamePreferenceKey.DailyConsumePower) + amount;
    PrefUtils.setInt(GamePreferenceKey.DailyConsumePower, spent);
    const steps = Math.floor(spent / step);
    if (steps > 0 && steps === ENERGY_OPENINGS_PER_DAY + 1 - this.powerSatisfyShowCount) this.autoPopViewByPower();
  }

  /** Starts the payment. The contents of the pack are granted separately. */
  async pay(): Promise<void> {
    const { targetGiftModel: pack } = this;
    if (!pack || this.isBought) return;
    trackEvent('GiftClickBtn', { gift_id: pack.id });
    Entry.getController('ActivityGiftpackController')?.trackViewBuyEvent(pack.id);
    await buy(createPackPurchase(pack));
  }

  /** Page of the partner's mini game that shows the drama. The signature is valid only for this player. */
  get targetURL(): string {
    const { dramaPlayId, dramaPromotionId, dramaKey } = channelSettings;
    const uid = PlayerManager.instance?.userData.userId ?? '';
    const sign = md5(`${dramaPromotionId}${uid}${dramaKey}`);
    return `pages/index/index?playId=${dramaPlayId}&episode=1&promotionId=${dramaPromotionId}&sign=${sign}&roleId=${uid}`;
  }

  /** Opens the drama in the partner's mini game. */
  goToDrama(): Promise<void> {
    return this.navigateTo(channelSettings.dramaAppId, this.targetURL);
  }

  /** Opens another mini game. If the player refuses, the game continues. */
  async navigateTo(appId: string, path: string): Promise<void> {
    if (!this.isWeChat || !path) return;
    const uid = PlayerManager.instance?.userData.userId ?? '';
    try {
      await PlatformManager.instance.platform?.openOtherApp({ appId, path, extraData: { uid } });
    } catch (error) {
      Logger.info('The drama was not opened.', error);
    }
  }

  videoPathAt(episode: number): string {
    if (episode < 0 || episode > this.showVideoCount) return '';
    return `${buildSettings.shareHost}/ormelMerge/dramaVideos/${episode}.mp4`;
  }

  private popUpByTime(): void {
    if (this.timeSatisfyShowCount <= 0 || !this.popUpLimit()) return;
    this.timeSatisfyShowCount -= 1;
    this.open(OpenType.Time);
  }
}
