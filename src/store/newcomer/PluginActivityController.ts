import { playerLevel } from '#activity/playerLevel';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { NewPlayerGiftModel } from '#config/generated/models';
import { packNumber } from '#config/packNumber';
import { GetType } from '#data/enums/GetType';
import { PlayerManager } from '#data/PlayerManager';
import { BaseController } from '#framework/classes/BaseController';
import { controller } from '#framework/classes/decorators';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { trackEvent } from '#framework/hooks/trackEvent';
import { Logger } from '#framework/host/Logger';
import { PrefUtils } from '#framework/host/PrefUtils';
import { redactorFor } from '#framework/host/redaction';
import { TickManager } from '#framework/time/TickManager';
import { delayPromise } from '#framework/utils/GameUtils';
import { TipsManager } from '#framework/views/TipsManager';
import { CREDENTIAL_FIELDS } from '#net/credentials';
import type { ActivityResult } from '#platform/plugin/PluginAgent';
import { SDKManager } from '#platform/SDKManager';

const GIFT_ID = '1310000';
const SHOWN_KEY = `Showed_PuginActivity_${GIFT_ID}`;
const HAS_BUTTON_KEY = `Showed_PuginActivity_ShowButton_${GIFT_ID}`;

/**
 * Preference key for the ids of granted purchases. WeChat may report a purchase twice, but the game must grant it only
 * once.
 */
const GRANTED_ORDERS_KEY = `PaidOut_PuginActivity_${GIFT_ID}`;

const CANCELLED_CODE = -2;
/** Error code of WeChat if it has no offer for this player. */
const NO_OFFER_CODE = 10_007;
/** Seconds after which the next automatic window may open, even if WeChat has not answered. */
const ANSWER_TIMEOUT_SECONDS = 60;

const shop = () => PlayerManager.instance?.userData.shopData;
const withoutSecrets = redactorFor(CREDENTIAL_FIELDS);

/**
 * The pack for new players that WeChat sells in a window of its own. This class decides when it is offered, and grants
 * its rewards.
 */
@controller('PluginActivityController')
export class PluginActivityController extends BaseController {
  private gameStartTime = 0;

  override onGameStart(): void {
    this.gameStartTime = TickManager.timestamp;
  }

  get isShowed(): boolean {
    return PrefUtils.getBool(SHOWN_KEY);
  }

  get isShowButton(): boolean {
    return PrefUtils.getBool(HAS_BUTTON_KEY);
  }

  canShwo(): boolean {
    const level = playerLevel();
    const isNew = level >= 2 && level < packNumber('newcomerBelowLevel');
    return isNew && SDKManager.Plugin.isEnable() && this.hasNumber() && SDKManager.Pay.hasPay;
  }

  /** True if a new player has played for some minutes, and the pack was not offered on this device yet. */
  isDue(): boolean {
    return this.canShwo() && !this.isShowed && this.onLineTime() >= packNumber('newcomerAfterOnline');
  }

  async popUp(): Promise<void> {
    PrefUtils.setBool(SHOWN_KEY, true);
    await Promise.race([
      new Promise<boolean>((resolve) => this.showView(resolve, 2)),
      delayPromise(ANSWER_TIMEOUT_SECONDS),
    ]);
  }

  /**
   * Opens the window in which WeChat sells the pack. `type` is used in reports: 1 if the player tapped the button, 2 if
   * the window opens automatically.
   */
  showView(callback?: (ok: boolean) => void, type = 1): void {
    SDKManager.Plugin.showActivity((ok, result) => {
      if (result.errCode !== NO_OFFER_CODE) {
        PrefUtils.setBool(HAS_BUTTON_KEY, true);
        refreshButtons();
        trackEvent('trigger_gift_model', { type, msg: JSON.stringify(withoutSecrets(result)) });
      }
      Logger.info('----------wx_plugin_showView', result.errCode, this.isShowButton);
      this.addRewards(ok, result);
      callback?.(ok);
    });
  }

  /** Seconds since the game was started. */
  onLineTime(): number {
    return TickManager.timestamp - this.gameStartTime;
  }

  hasNumber(): boolean {
    return this.getBuyCount(GIFT_ID) > 0;
  }

  /** How often the player can still buy the pack. */
  getBuyCount(id: string): number {
    const limit = NewPlayerGiftModel.getModelById(id)?.buyLimit ?? 1;
    return limit - (shop()?.getGoodsBuyNumberById(id, 0) ?? 0);
  }

  addBuyCount(id: string): void {
    shop()?.addGoodsBuyNumberById(id, 0);
  }

  addRewards(ok: boolean, { errCode, payInfo = '', outTradeNo = '', level = 1 }: ActivityResult): void {
    if (!ok) {
      if (errCode === CANCELLED_CODE) TipsManager.instance?.show('pay_fail');
      return;
    }
    const grantedOrders = PrefUtils.getString(GRANTED_ORDERS_KEY).split(',').filter(Boolean);
    if (grantedOrders.includes(outTradeNo)) return;
    const priceId = String(payInfo);
    if (!priceId) {
      report(-10_000, '插件充值返回id不正常');
      return;
    }
    const row = NewPlayerGiftModel.modelsArray.find(({ id }) => id.startsWith(priceId.slice(0, 4)));
    if (!row) {
      report(-10_001, '插件充值找不到对应的奖励');
      return;
    }
    if (outTradeNo) PrefUtils.setString(GRANTED_ORDERS_KEY, [...grantedOrders, outTradeNo].join(','));
    const priceIndex = Math.max(0, row.priceLevel.split(',').indexOf(priceId));
    const rewards = FunctionsUtils.convertConfigPropsToPbDatas(row.giftId.split(',')[priceIndex] ?? '');
    this.addBuyCount(row.id);
    FunctionsUtils.takeAndForceSyncPbRewards(rewards, GetType.WxPlugin);
    FunctionsUtils.showFullScreenRewardViewWithPbData(rewards);
    const price = Number.parseInt(row.prices.split(',')[priceIndex] ?? '', 10) || 0;
    trackEvent('MoneyBuy', { gift_id: GIFT_ID, order_id: outTradeNo, buy_level: level, price });
    refreshButtons();
  }
}

const refreshButtons = () => Entry.getManager(EventManager)?.dispatchEvent(EventName.UPDATE_BUTTONS);

function report(code: number, words: string): void {
  trackEvent('ConfigError', { gift_id: GIFT_ID, error_code: code });
  Logger.warn(words);
}
