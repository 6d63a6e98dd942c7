import { playerLevel } from '#activity/playerLevel';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { NewPlayerGiftModel } from '#config/generated/models';
import { packNumber } from '#config/packNumber';
import { GetType } from '#data/GetType';
import { PlayerManager } from '#data/PlayerManager';
import { BaseController } from '#framework/BaseController';
import { controller } from '#framework/decorators';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/EventManager';
import { EventName } from '#framework/GameEnum';
import { delayPromise } from '#framework/GameUtils';
import { Logger } from '#framework/Logger';
import { PrefUtils } from '#framework/PrefUtils';
import { redactorFor } from '#framework/redaction';
import { TickManager } from '#framework/TickManager';
import { trackEvent } from '#framework/trackEvent';
import { TipsManager } from '#framework/views/TipsManager';
import { CREDENTIAL_FIELDS } from '#net/credentials';
import type { ActivityResult } from '#platform/plugin/PluginAgent';
import { SDKManager } from '#platform/SDKManager';

const GIFT = '1310000';
const SHOWED = `Showed_PuginActivity_${GIFT}`;
const HAS_BUTTON = `Showed_PuginActivity_ShowButton_${GIFT}`;

/** Purchases that have been paid out, should the machine tell of one again. */
const PAID_OUT = `PaidOut_PuginActivity_${GIFT}`;

const CANCELLED = -2;
/** The machine has nothing to offer to this player. */
const NO_OFFER = 10_007;
/** Seconds for which other windows wait for the player's answer. */
const PATIENCE = 60;

const shop = () => PlayerManager.instance?.userData.shopData;
const withoutSecrets = redactorFor(CREDENTIAL_FIELDS);

/** The pack for new players that the machine itself sells: when it is offered, and what a purchase brings. */
@controller('PluginActivityController')
export class PluginActivityController extends BaseController {
  private gameStartTime = 0;

  override onGameStart(): void {
    this.gameStartTime = TickManager.timestamp;
  }

  get isShowed(): boolean {
    return PrefUtils.getBool(SHOWED);
  }

  get isShowButton(): boolean {
    return PrefUtils.getBool(HAS_BUTTON);
  }

  canShwo(): boolean {
    const level = playerLevel();
    const isNew = level >= 2 && level < packNumber('newcomerBelowLevel');
    return isNew && SDKManager.Plugin.isEnable() && this.hasNumber() && SDKManager.Pay.hasPay;
  }

  /** Once on each device, to who has played for a while. */
  isDue(): boolean {
    return this.canShwo() && !this.isShowed && this.onLineTime() >= packNumber('newcomerAfterOnline');
  }

  async popUp(): Promise<void> {
    PrefUtils.setBool(SHOWED, true);
    await Promise.race([new Promise<boolean>((resolve) => this.showView(resolve, 2)), delayPromise(PATIENCE)]);
  }

  /** `type` 1: the player has tapped the button; 2: it opens by itself. */
  showView(callback?: (ok: boolean) => void, type = 1): void {
    SDKManager.Plugin.showActivity((ok, result) => {
      if (result.errCode !== NO_OFFER) {
        PrefUtils.setBool(HAS_BUTTON, true);
        refreshButtons();
        trackEvent('trigger_gift_model', { type, msg: JSON.stringify(withoutSecrets(result)) });
      }
      Logger.info('----------wx_plugin_showView', result.errCode, this.isShowButton);
      this.addRewards(ok, result);
      callback?.(ok);
    });
  }

  /** Seconds of this run. */
  onLineTime(): number {
    return TickManager.timestamp - this.gameStartTime;
  }

  hasNumber(): boolean {
    return this.getBuyCount(GIFT) > 0;
  }

  /** How often it can still be bought. */
  getBuyCount(id: string): number {
    const limit = NewPlayerGiftModel.getModelById(id)?.buyLimit ?? 1;
    return limit - (shop()?.getGoodsBuyNumberById(id, 0) ?? 0);
  }

  addBuyCount(id: string): void {
    shop()?.addGoodsBuyNumberById(id, 0);
  }

  addRewards(ok: boolean, { errCode, payInfo = '', outTradeNo = '', level = 1 }: ActivityResult): void {
    if (!ok) {
      if (errCode === CANCELLED) TipsManager.instance?.show('pay_fail');
      return;
    }
    const paidOut = PrefUtils.getString(PAID_OUT).split(',').filter(Boolean);
    if (paidOut.includes(outTradeNo)) return;
    const paid = String(payInfo);
    if (!paid) {
      report(-10_000, '插件充值返回id不正常');
      return;
    }
    const row = NewPlayerGiftModel.modelsArray.find(({ id }) => id.startsWith(paid.slice(0, 4)));
    if (!row) {
      report(-10_001, '插件充值找不到对应的奖励');
      return;
    }
    if (outTradeNo) PrefUtils.setString(PAID_OUT, [...paidOut, outTradeNo].join(','));
    const place = Math.max(0, row.priceLevel.split(',').indexOf(paid));
    const rewards = FunctionsUtils.convertConfigPropsToPbDatas(row.giftId.split(',')[place] ?? '');
    this.addBuyCount(row.id);
    FunctionsUtils.takeAndForceSyncPbRewards(rewards, GetType.WxPlugin);
    FunctionsUtils.showFullScreenRewardViewWithPbData(rewards);
    const price = Number.parseInt(row.prices.split(',')[place] ?? '', 10) || 0;
    trackEvent('MoneyBuy', { gift_id: GIFT, order_id: outTradeNo, buy_level: level, price });
    refreshButtons();
  }
}

const refreshButtons = () => Entry.getManager(EventManager)?.dispatchEvent(EventName.UPDATE_BUTTONS);

function report(code: number, words: string): void {
  trackEvent('ConfigError', { gift_id: GIFT, error_code: code });
  Logger.warn(words);
}

declare module '#framework/Controllers' {
  interface Controllers {
    PluginActivityController: PluginActivityController;
  }
}
