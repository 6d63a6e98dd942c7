import { Logger } from '#framework/host/Logger';
import { RewardAdSpot } from '#platform/RewardAdSpot';
import { isAndroid, recordOf, textOf } from '../app';
import type { DnBridge } from '../DnBridge';
import { nativeHost } from '../NativeBridge';

/** Kinds of accounts that the DN store supports. */
export enum LoginType {
  TYPE_NULL = 0,
  TYPE_WX = 1,
  TYPE_QQ = 2,
  TYPE_FACEBOOK = 3,
  TYPE_MSDK = 4,
  TYPE_AliGame = 5,
  TYPE_Downjoy = 6,
  TYPE_Vivo = 7,
  TYPE_AliPay = 8,
  TYPE_Common = 9,
  TYPE_Huawei = 10,
  TYPE_Xiaomi = 11,
  TYPE_Oppo = 12,
  CopyRight = 13,
}

/** The player's account at the DN store. `token` is secret. */
export class DnLoginCallModel {
  reason = '';
  openid = '';
  nickname = '';
  retCode = '';
  token = '';
  headimgUrl = '';
  playerid = '';

  static from(record: Readonly<Record<string, unknown>>): DnLoginCallModel {
    const model = new DnLoginCallModel();
    for (const name of Object.keys(model)) Reflect.set(model, name, textOf(record[name]));
    return model;
  }
}

export interface DnLogin {
  readonly data: DnLoginCallModel | null;
  readonly isSuccess: boolean;
}

export interface DnOrder {
  readonly id: number;
  /** Price in fen. `giftPrice` is in fen, too. */
  readonly price: number;
  readonly payDesc: string;
  readonly payCode: string;
  readonly giftId: string;
  readonly giftType: string;
  readonly giftNum: number;
  readonly giftPrice: string;
  readonly levelId: string;
  readonly custom: string;
  readonly userId: string;
}

const LOGIN_FAILED: DnLogin = { data: null, isSuccess: false };
const NETWORK_ERROR = -1;
/** Products whose code gets the prefix "N" for players with a Huawei account. */
const RENAMED_AT_HUAWEI = ['170005', '170012'];

/** Calls the library of the DN store. If it is missing, videos, logins and payments fail at once. */
export class DnNative {
  private static get store(): DnBridge {
    return (isAndroid() && nativeHost.dn) || {};
  }

  static showVideoAd(spot: RewardAdSpot, callback: (watched: boolean) => void): void {
    const { Ad } = DnNative.store;
    if (Ad?.openAd) Ad.openAd(RewardAdSpot[spot] ?? '', callback);
    else callback(false);
  }

  static isVideoAdReady(spot: RewardAdSpot): boolean {
    return DnNative.store.Ad?.isAdReady?.(RewardAdSpot[spot] ?? '') === true;
  }

  /**
   * Calls `callback` for each order that the store reports as not delivered, with a list of its id. If there is no such
   * order, the list is empty.
   */
  static setInventoryCallBack(callback: (orderIds: readonly string[]) => void): void {
    DnNative.store.Pay?.setInventoryCallBack?.((status, payId, _extra, orderId) => {
      Logger.info(`setInventoryCallBack: payId = ${payId} orderId = ${orderId}`);
      callback(status ? [orderId] : []);
    });
  }

  /** Lets the store ask the player whether to leave. Does nothing if the store has no such window. */
  static exitGame(): void {
    const { Pay } = DnNative.store;
    if (Pay?.isSupportExit?.()) Pay.openExitGame?.();
  }

  static tJCustomEventLabel(name: string, json: string): void {
    DnNative.store.Tj?.tJCustomEventHashMap?.(name, json);
  }

  static startLevel(level: string): void {
    DnNative.store.Tj?.startLevel?.(level);
  }

  static finishLevel(level: string): void {
    DnNative.store.Tj?.finishLevel?.(level, '0');
  }

  static payOnAccount(json: string): void {
    DnNative.tJCustomEventLabel('kwendo_pay_on_account', json);
  }

  static payPurchase(json: string): void {
    DnNative.tJCustomEventLabel('pay_purchase', json);
  }

  static trackAppLoadingShow(): void {
    DnNative.store.Tj?.tJCustomEvent?.('app_loading_show');
  }

  static trackHomeShow(): void {
    DnNative.store.Tj?.tJCustomEvent?.('app_home_show');
  }

  static getLoginType(): LoginType {
    return DnNative.store.Social?.getLoginType?.() ?? LoginType.TYPE_NULL;
  }

  /** Logs in and returns the player's account. If that fails, `isSuccess` is false. */
  static async login(): Promise<DnLogin> {
    const { Social } = DnNative.store;
    const isLoggedIn = await new Promise<boolean>((resolve) => {
      if (Social?.login) Social.login(DnNative.getLoginType(), resolve);
      else resolve(false);
    });
    return isLoggedIn ? DnNative.getUserInfo() : LOGIN_FAILED;
  }

  /** Returns the player's account. If that fails, `isSuccess` is false. */
  static getUserInfo(): Promise<DnLogin> {
    const { Social } = DnNative.store;
    return new Promise((resolve) => {
      if (!Social?.getUserInfo) resolve(LOGIN_FAILED);
      Social?.getUserInfo?.(DnNative.getLoginType(), (success, json) => {
        const record = success && recordOf(json);
        resolve(record ? { data: DnLoginCallModel.from(record), isSuccess: true } : LOGIN_FAILED);
      });
    });
  }

  static loginOut(): void {}

  /**
   * Lets the player pay an order. Resolves with 1 if it was paid, or 2 if the player has cancelled. All other numbers
   * mean a failure.
   */
  static pay(order: DnOrder): Promise<number> {
    const isRenamed = DnNative.getLoginType() === LoginType.TYPE_Huawei && RENAMED_AT_HUAWEI.includes(order.giftId);
    const sentOrder = isRenamed ? { ...order, payCode: `N${order.payCode}` } : order;
    const { Pay } = DnNative.store;
    return new Promise((resolve) => {
      if (Pay?.orderPay6) Pay.orderPay6(false, sentOrder, resolve);
      else resolve(NETWORK_ERROR);
    });
  }

  static getEmail(): string {
    return DnNative.store.Core?.getConfigValue?.('Email') ?? '';
  }

  /** Tells the store that the order was delivered. */
  static dispelOrder(orderId: string): void {
    DnNative.store.Tj?.tJPayOnAccount?.(orderId);
  }

  static shwoProivacy(): void {
    DnNative.store.Core?.openPrivacyPolicy?.();
  }

  static showUserAgreement(): void {
    DnNative.store.Core?.openUserAgreement?.();
  }
}
