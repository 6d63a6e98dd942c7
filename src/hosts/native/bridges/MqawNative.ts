import { askApp, callApp, hearApp, isAndroid, recordOf, textOf } from '../app';
import { Waiting } from '../Waiting';

/** Holds a credential. */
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
  /** In yuan. */
  readonly amount: number;
  readonly count: number;
  readonly orderId: string;
}

export interface MqawPaid {
  readonly isSucc: boolean;
  readonly par: object;
}

const NOT_PAID: MqawPaid = { isSucc: false, par: {} };
const TRIES = 5;

const sdk = (method: string) => ({ Android: ['sdk/MqawSdkUtil', method] }) as const;

/** The service of the stores TapTap and hykb. */
export class MqawNative {
  private static readonly waitingForLogin = new Waiting<MqawLogin>({ isSuccess: false });
  private static readonly waitingForPay = new Waiting<MqawPaid>(NOT_PAID);
  private static role: MqawRole = { roleID: '', nickName: '', level: '', key: '' };
  /** Answers that could not be read, in this run. */
  private static failures = 0;

  static onInit(): void {
    hearApp('loginCall', (text) => MqawNative.onLogin(text));
    hearApp('payCall', (text) => MqawNative.waitingForPay.answer((recordOf(text) as MqawPaid | undefined) ?? NOT_PAID));
  }

  static login(): Promise<MqawLogin> {
    if (!isAndroid()) return Promise.resolve({ isSuccess: true });
    return MqawNative.waitingForLogin.ask(() => askApp(sdk('login')));
  }

  static setGameRoleInfo(role: MqawRole): void {
    MqawNative.role = role;
    callApp(sdk('setGameRoleInfo'), JSON.stringify(role));
  }

  static pay(order: MqawOrder, callback: (paid: MqawPaid) => void): void {
    MqawNative.waitingForPay.for(callback);
    if (!askApp(sdk('payReport'), JSON.stringify(order), JSON.stringify(MqawNative.role))) {
      MqawNative.waitingForPay.answer(NOT_PAID);
    }
  }

  static getChannelID(): string {
    return textOf(callApp(sdk('channelID')));
  }

  static exit(): void {
    callApp(sdk('exit'));
  }

  /** The store's window may fail to open; then it is opened again, a few times in all. */
  private static onLogin(text: string): void {
    const record = recordOf(text);
    if (record) {
      const { userId, userName, token } = record;
      const player = { userId: textOf(userId), userName: textOf(userName), token: textOf(token) };
      MqawNative.waitingForLogin.answer({ isSuccess: true, ...player });
      return;
    }
    const isOver = MqawNative.failures++ >= TRIES || !askApp(sdk('login'));
    if (isOver) MqawNative.waitingForLogin.answer({ isSuccess: false });
  }
}
