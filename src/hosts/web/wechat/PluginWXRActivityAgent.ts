/*
 * Connects the platform's plugin system to the activity functions of the global object `wx`.
 * Availability is asked from `wx` at each call, and the outcome of a shown activity goes back
 * through the caller's callback.
 */
import { registerClass } from '#framework/classes/registry';
import { Logger } from '#framework/host/Logger';
import { channelSettings } from '#platform/channelSettings';
import { PlatformManager } from '#platform/PlatformManager';
import { type ActivityCallback, type ActivityResult, PluginAgent } from '#platform/plugin/PluginAgent';
import type { PluginInfo } from '#platform/plugin/PluginInfo';

/** Functions of WeChat's global object `wx`. Each of them may be missing. */
export interface WechatPage {
  hasPopupActivity?(): boolean;
  WxRActivityOnInit?(): void;
  ShowWxRActivity?(
    options: { readonly offerId: string; readonly exchangeRate: number },
    callback: (ok: boolean, result?: ActivityResult) => void,
  ): void;
}

/**
 * Read anew for each use, so a `wx` that is defined after this module has loaded is still found.
 */
const wechat = (): WechatPage | undefined => (globalThis as { readonly wx?: WechatPage }).wx;

/** Opens an offer that WeChat itself shows. */
@registerClass('PluginWXRActivityAgent')
export class PluginWXRActivityAgent extends PluginAgent {
  isEnable(): boolean {
    if (PlatformManager.instance.platform?.os() === 'iOS') return false;
    // The comparison turns a missing `wx` or a missing function, which give `undefined`, into
    // false.
    return wechat()?.hasPopupActivity?.() === true;
  }

  showActivity(callback: ActivityCallback): void {
    Logger.info('PluginWXRActivityAgent showActivity');
    // The default replaces only an omitted or undefined `result`, so `callback` then gets an empty
    // object. If the function is missing, the optional call does nothing and `callback` is not
    // called.
    wechat()?.ShowWxRActivity?.({ offerId: channelSettings.payOfferId, exchangeRate: 100 }, (ok, result = {}) => {
      Logger.info('PluginWXRActivityAgent call = ', result);
      callback(ok, result);
    });
  }

  protected onInit(info: PluginInfo): void {
    Logger.info('PluginWXRActivityAgent onInit', info);
    wechat()?.WxRActivityOnInit?.();
  }
}
