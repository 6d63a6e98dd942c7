import { BehaviorSubject } from 'rxjs';
import { askApp, callApp, hearApp, isAndroid, numberOf, recordOf, textOf } from '../app';
import { nativeHost } from '../NativeBridge';
import { Waiting } from '../Waiting';

/** Holds a credential. */
export interface NBLogin {
  readonly uid: string;
  readonly token: string;
}

const activity = (method: string) => ({ Android: ['nb/NBActivity', method] }) as const;

/** The service of the NB store. */
export class NBNative {
  /** Whether the service has come up; ends with the first news. */
  static readonly initSignal = new BehaviorSubject(false);
  private static readonly waitingForLogin = new Waiting<NBLogin | undefined>(undefined);
  private static readonly waitingForPay = new Waiting<string | undefined>(undefined);

  /** Before the login: the service comes up by itself. */
  static onInit(): void {
    hearApp('NB_INIT_RESULT', (text) => {
      NBNative.initSignal.next(isGood(recordOf(text)));
      NBNative.initSignal.complete();
    });
    hearApp('NB_LOGIN_RESULT', (text) => {
      const record = recordOf(text);
      const player = isGood(record) ? { uid: textOf(record?.uid), token: textOf(record?.token) } : undefined;
      NBNative.waitingForLogin.answer(player);
    });
    hearApp('NB_PAY_RESULT', (text) => {
      const record = recordOf(text);
      NBNative.waitingForPay.answer(isGood(record) ? textOf(record?.orderId) : undefined);
    });
  }

  static initSuccess(): boolean {
    return callApp(activity('init')) === true;
  }

  static async login(): Promise<NBLogin> {
    const login = () => askApp({ Android: ['nb/NBMainActivity', 'login'] });
    const player = isAndroid() ? await NBNative.waitingForLogin.ask(login) : undefined;
    if (!player) throw new Error('登录失败');
    return player;
  }

  /** In fen. Resolves with the order's id. */
  static async pay(sku: string, orderId: string, price: number, desc: string): Promise<string> {
    if (!isAndroid()) return '';
    const order = JSON.stringify({ order_id: orderId, sku, price, desc });
    const paid = await NBNative.waitingForPay.ask(() => askApp(activity('pay'), order));
    if (paid === undefined) throw new Error('支付失败');
    return paid;
  }

  static exit(): void {
    callApp(activity('exit'));
  }

  static showUserAgreement(): void {
    openPage('user');
  }

  static showPrivacy(): void {
    openPage('privacy');
  }
}

const isGood = (record: Readonly<Record<string, unknown>> | undefined): boolean => numberOf(record?.result) > 0;

function openPage(name: 'user' | 'privacy'): void {
  const url = textOf(recordOf(callApp(activity('agreementUrls')))?.[name]);
  if (url) nativeHost.bridge?.open?.(url);
}
