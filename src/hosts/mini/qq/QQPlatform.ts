/*
 * Connects the game to QQ, from sharing and launch scenes to shortcuts, signs and subscriptions.
 * `init` registers the listeners, after which the runtime triggers share messages and reward
 * checks. Methods such as `addDesktop` only open a window, while `requestAction` makes the actual
 * request to the runtime. Whether an entrance is still offered depends on the player's saved data,
 * which is read again at each question.
 */
import { PlayerManager } from '#data/PlayerManager';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';
import { TickManager } from '#framework/time/TickManager';
import { ServerConfigManager } from '#net/ServerConfigManager';
import { PLATFORM_TYPE } from '#platform/AppEnum';
import { consentText } from '#platform/buildSettings';
import { channelSettings } from '#platform/channelSettings';
import type { PlatformAction, PrivacyConfig } from '#platform/PlatformBase';
import { EnPlatform } from '#schema/pb';
import { callRuntime } from '../MiniGame';
import { MiniGamePlatform } from '../MiniGamePlatform';

/**
 * A function and not a constant, because the manager may not exist yet when this module loads.
 * Callers must cope with undefined.
 */
const player = () => PlayerManager.instance?.userData.playerData;

@registerClass('QQPlatform')
export class QQPlatform extends MiniGamePlatform {
  protected readonly loginFailure = 'QQ登录失败';
  protected override readonly shareEvent = 'qq_share';

  init(): void {
    Logger.info('QQ小游戏平台');
    this.runtime.showShareMenu?.({ showShareItems: ['qq', 'qzone', 'wechatFriends', 'wechatMoment'] });
    // The runtime calls this whenever the player shares from its menu, and takes the returned
    // message. The share is reported before the message is picked.
    this.runtime.onShareAppMessage?.(() => {
      this.report();
      return this.pickShareMessage(this.shareAppMessages);
    });
    this.onShow(({ scene }) => {
      // A missing scene is passed on as an empty text. Either check is skipped if its controller
      // is not available.
      Entry.getController('QqCollectionViewController')?.checkGetAddReward(String(scene ?? ''));
      Entry.getController('NewYearGiftViewController')?.checkGetReward();
    });
  }

  platformType(): PLATFORM_TYPE {
    return PLATFORM_TYPE.QQ;
  }

  pbPlatformType(): EnPlatform {
    return EnPlatform.PLATFORM_QQ_MINI;
  }

  version(): string {
    return '2.7.5';
  }

  enablePrivacy(): boolean {
    return ServerConfigManager.isInReview;
  }

  override enableMainPrivacy(): boolean {
    return true;
  }

  override useKwendoPrivacy(): boolean {
    return false;
  }

  override customPrivacyConfig(): PrivacyConfig {
    return {
      title: consentText(),
      privacyTitle: '隐私政策',
      privacyFileName: 'qq_privacy_policy',
      agreementTitle: '用户协议',
      agreementFileName: 'qq_user_agreement',
    };
  }

  override enableReview(): boolean {
    return true;
  }

  override getLaunchScene(): string {
    return String(this.runtime.getLaunchOptionsSync?.().scene ?? '');
  }

  override addDesktop(): void {
    Entry.getController('QqCollectionViewController')?.showView();
  }

  override addToSigns(): void {
    Entry.getController('QqSignsViewController')?.showView();
  }

  override addToSubscribtion(): void {
    Entry.getController('QqSubscribeViewController')?.showView();
  }

  override dailyShare(): void {
    Entry.getController('QqShareViewController')?.showView();
  }

  /**
   * Returns the runtime's promise, so that the caller learns whether the request succeeded. An
   * action other than 'desktop' and 'sign' is treated as a subscription.
   */
  override requestAction(action: PlatformAction): Promise<unknown> {
    if (action === 'desktop') return callRuntime(this.runtime.saveAppToDesktop, {});
    if (action === 'sign') return callRuntime(this.runtime.addColorSign, {});
    return callRuntime(this.runtime.subscribeAppMsg, { subscribe: true });
  }

  override checkCanAddShortcut(): boolean {
    // The comparison with true keeps the shortcut on offer while the player's data or the flag is
    // missing.
    return player()?.addToDesk !== true;
  }

  override checkCanGetShortcutReward(): boolean {
    return true;
  }

  override enableAddSigns(): boolean {
    return player()?.addToSigns !== true;
  }

  override otherEnableSubscribe(): boolean {
    return player()?.addToSubscribtion !== true;
  }

  override enableDailyShare(): boolean {
    // A player without a recorded share is checked with the time 0.
    return !TickManager.isTimeToday(player()?.dailyShareTime ?? 0);
  }

  override showEmail(): boolean {
    return true;
  }

  override emailAdress(): string {
    return channelSettings.contactNumber;
  }
}
