import { callApp, isAndroid, onAppEvent, recordOf, textOf, tryCallApp } from '../app';
import { PendingAnswer } from '../PendingAnswer';

/** Result of a login. `token` is secret. */
export interface MqawLogin {
  readonly isSuccess: boolean;
  readonly userId?: string;
  readonly userName?: string;
  readonly token?: string;
}

export interface MqawRole {
  readonly roleID: string;
  readonly nickName: string;
  readonly level: string;
  readonly key: string;
}

export interface MqawOrder {
  readonly goodsId: string;
  readonly goodsName: string;
  /** Price in yuan. */
  readonly amount: number;
  readonly count: number;
  readonly orderId: string;
}

export interface MqawPayResult {
  readonly isSucc: boolean;
  readonly par: object;
}

const NOT_PAID: MqawPayResult = { isSucc: false, par: {} };
const MAX_RETRIES = 5;

const sdk = (method: string) => ({ Android: ['sdk/MqawSdkUtil', method] }) as const;

/** The native calls for the stores TapTap and hykb. */
export class MqawNative {
  private static readonly pendingLogin = new PendingAnswer<MqawLogin>({ isSuccess: false });
  private static readonly pendingPayment = new PendingAnswer<MqawPayResult>(NOT_PAID);
  private static role: MqawRole = { roleID: '', nickName: '', level: '', key: '' };
  private static unreadableLogins = 0;

  static onInit(): void {
    onAppEvent('loginCall', (text) => MqawNative.onLogin(text));
    onAppEvent('payCall', (text) =>
      MqawNative.pendingPayment.answer((recordOf(text) as MqawPayResult | undefined) ?? NOT_PAID),
    );
  }

  static login(): Promise<MqawLogin> {
    if (!isAndroid()) return Promise.resolve({ isSuccess: true });
    return MqawNative.pendingLogin.request(() => tryCallApp(sdk('login')));
  }

  static setGameRoleInfo(role: MqawRole): void {
    MqawNative.role = role;
    callApp(sdk('setGameRoleInfo'), JSON.stringify(role));
  }

  /** Opens the payment page. False if the app has none. */
  static pay(order: MqawOrder, callback: (result: MqawPayResult) => void): boolean {
    MqawNative.pendingPayment.onAnswer(callback);
    const hasStarted = tryCallApp(sdk('payReport'), JSON.stringify(order), JSON.stringify(MqawNative.role));
    if (!hasStarted) MqawNative.pendingPayment.answer(NOT_PAID);
    return hasStarted;
  }

  static getChannelID(): string {
    return textOf(callApp(sdk('channelID')));
  }

  static exit(): void {
    callApp(sdk('exit'));
  }

  /**
   * Called with the app's answer to a login. If the answer cannot be read, opens the login window again, at most
   * `MAX_RETRIES` times since the start of the game.
   */
  private static onLogin(text: string): void {
    const record = recordOf(text);
    if (record) {
      const { userId, userName, token } = record;
      const player = { userId: textOf(userId), userName: textOf(userName), token: textOf(token) };
      MqawNative.pendingLogin.answer({ isSuccess: true, ...player });
      return;
    }
    const hasFailed = MqawNative.unreadableLogins++ >= MAX_RETRIES || !tryCallApp(sdk('login'));
    if (hasFailed) MqawNative.pendingLogin.answer({ isSuccess: false });
  }
}
