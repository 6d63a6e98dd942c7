/*
 * Exchanges events with the Android app: requests leave through `sendEvent` as JSON, and answers
 * reach the listeners that the private constructor registers. These listeners exist only after the
 * first read of `quickGame`, which keeps one instance so that they are registered once. An answer
 * goes to the function that is in `loginFinish`, `realnameCall` or `payCall` at that moment.
 * Callers therefore set it before they send the request.
 */
import { Logger } from '#framework/host/Logger';
import { PrefUtils } from '#framework/host/PrefUtils';
import type { RoleReport } from '#platform/login/ILoginSDKAgent';
import { SDKManager } from '#platform/SDKManager';
import { isAndroid, numberOf, onAppEvent, recordOf, sendToApp, textOf } from '../app';

export enum QuickLoginCode {
  None = 0,
  Cancel = -1,
  Failed = -2,
}

export enum QuickGameEvent {
  LoginCall = 'loginCall',
  OnLogin = 'onLogin',
  SetParameter = 'setParameter',
  Exit = 'exit',
  RealNameCall = 'realNameCall',
  Pay = 'pay',
  SetGameRoleInfo = 'setGameRoleInfo',
  LogOut = 'logOut',
  ClearCache = 'clearCache',
}

/** The player's account at the store. `token` is secret. */
export class LoginCallModel {
  readonly success: boolean;
  readonly userId: string;
  readonly token: string;
  readonly code: QuickLoginCode;
  readonly name: string;
  readonly channelCode: string;

  /**
   * Without a record, the result is a failed login with code -2. Only the boolean true counts as
   * success: the text "true" or the number 1 does not.
   */
  constructor(record: Readonly<Record<string, unknown>> = {}) {
    this.success = record.success === true;
    this.userId = textOf(record.userId);
    this.token = textOf(record.token);
    // An answer that lacks the field has to count as `Failed`, so it is tested before `numberOf`
    // gets to convert anything.
    this.code = 'code' in record ? numberOf(record.code) : QuickLoginCode.Failed;
    this.name = textOf(record.name);
    this.channelCode = textOf(record.channelCode);
  }
}

export interface RealNameCallModel {
  readonly realName: boolean;
  /** True if the player may play. */
  readonly resumeGame: boolean;
}

/** Data for the store: about an order, or only about the player. */
export class QuickPayModel {
  roleID = '';
  level = 1;
  orderId = '';
  propCount = 0;
  /** Price in fen. */
  amount = 0;
  goodsId = '';
  details = '';
  isCreateRole = false;
  time = 0;

  /**
   * Runs after the field defaults, so fields that are left out keep them: a role report goes out
   * with `amount` 0 and `propCount` 0. A field passed explicitly as undefined would overwrite its
   * default.
   */
  constructor(values: Partial<QuickPayModel> = {}) {
    Object.assign(this, values);
  }
}

/** The native calls of a service that combines many Android stores. Calls and answers are sent as events. */
export class QuickGameNative {
  private static instance: QuickGameNative | undefined;
  loginFinish: ((player: LoginCallModel) => void) | undefined;
  realnameCall: ((answer: RealNameCallModel) => void) | undefined;
  /**
   * The callback stays set after an answer. A second PAY_CALL event calls the same function again
   * unless it was replaced.
   */
  payCall: ((paid: boolean) => void) | undefined;

  static get quickGame(): QuickGameNative {
    QuickGameNative.instance ??= new QuickGameNative();
    return QuickGameNative.instance;
  }

  static get canInvoke(): boolean {
    return isAndroid();
  }

  private constructor() {
    // Outside Android the instance still exists, but it has no listeners and its requests return
    // false.
    if (!QuickGameNative.canInvoke) return;
    onAppEvent(QuickGameEvent.LoginCall, (text) => {
      const player = new LoginCallModel(recordOf(text));
      Logger.info(`QuickGameNative ${player.success ? '登录成功' : '登录失败'}`);
      this.loginFinish?.(player);
    });
    onAppEvent(QuickGameEvent.RealNameCall, (text) => {
      const { realName, resumeGame } = recordOf(text) ?? {};
      this.realnameCall?.({ realName: realName === true, resumeGame: resumeGame === true });
    });
    onAppEvent(QuickGameEvent.ClearCache, () => PrefUtils.clearAll());
    onAppEvent('PAY_CALL', (text) => {
      // Zero means paid: "0" gives true, while "1" and "-1" give false. Text that is not a number
      // parses to NaN, which also counts as not paid.
      const isPaid = Number.parseInt(text, 10) === 0;
      this.payCall?.(isPaid);
      // Starts after `payCall` has been told, and also when no `payCall` is set. Nothing here
      // waits for its result.
      if (isPaid) void SDKManager.Pay.orders.awaitOrder();
    });
  }

  /** Opens the login window. False if the app has none. */
  onLogin(): boolean {
    return this.sendEvent(QuickGameEvent.OnLogin);
  }

  setNativeParameter(productCode: string, productKey: string): void {
    this.sendEvent(QuickGameEvent.SetParameter, { productCode, productKey });
  }

  /** Opens the payment window. False if the app has none. */
  pay(order: QuickPayModel): boolean {
    return this.sendEvent(QuickGameEvent.Pay, order);
  }

  static setGameRoleInfo({ roleID, level, isCreateRole, time }: RoleReport): void {
    const role = new QuickPayModel({ roleID, level, isCreateRole, time });
    QuickGameNative.quickGame.sendEvent(QuickGameEvent.SetGameRoleInfo, role);
  }

  logOut(): void {
    this.sendEvent(QuickGameEvent.LogOut);
  }

  exit(): void {
    this.sendEvent(QuickGameEvent.Exit);
  }

  /**
   * Returns false without sending anything outside Android. Events without data, such as `logOut`,
   * pass undefined instead of a JSON text.
   */
  private sendEvent(event: QuickGameEvent, record?: object): boolean {
    return QuickGameNative.canInvoke && sendToApp(event, record && JSON.stringify(record));
  }
}
