import { BehaviorSubject } from 'rxjs';
import { device } from '#platform/page';
import { callApp, isAndroid, numberOf, onAppEvent, recordOf, textOf, tryCallApp } from '../app';
import { PendingAnswer } from '../PendingAnswer';

/** The player's account at the NB store. `token` is secret. */
export interface NBLogin {
  readonly uid: string;
  readonly token: string;
}

const activity = (method: string) => ({ Android: ['nb/NBActivity', method] }) as const;

/** Calls the Android code of the NB store, such as its payment. */
export class NBNative {
  /** Becomes true when the store's service has started. Completes then, or when the start has failed. */
  static readonly initSignal = new BehaviorSubject(false);
  private static readonly pendingLogin = new PendingAnswer<NBLogin | undefined>(undefined);
  /** Callbacks for the results of payments, by the id of the order. The last payment is the last one. */
  private static readonly pendingPayments = new Map<string, (isPaid: boolean) => void>();

  /** Starts to listen to the events of the store's service. */
  static onInit(): void {
    onAppEvent('NB_INIT_RESULT', (text) => {
      NBNative.initSignal.next(isGood(recordOf(text)));
      NBNative.initSignal.complete();
    });
    onAppEvent('NB_LOGIN_RESULT', (text) => {
      const record = recordOf(text);
      const player = isGood(record) ? { uid: textOf(record?.uid), token: textOf(record?.token) } : undefined;
      NBNative.pendingLogin.answer(player);
    });
    onAppEvent('NB_PAY_RESULT', (text) => {
      const record = recordOf(text);
      // The result can arrive late, when the player is already paying another order.
      const orderId = textOf(record?.orderId) || [...NBNative.pendingPayments.keys()].at(-1);
      NBNative.endPayment(orderId, isGood(record));
    });
  }

  static initSuccess(): boolean {
    return callApp(activity('init')) === true;
  }

  static async login(): Promise<NBLogin> {
    const login = () => tryCallApp({ Android: ['nb/NBMainActivity', 'login'] });
    const player = isAndroid() ? await NBNative.pendingLogin.request(login) : undefined;
    if (!player) throw new Error('登录失败');
    return player;
  }

  /** Lets the player pay an order, and resolves with the order's id. `price` is in fen. */
  static async pay(sku: string, orderId: string, price: number, desc: string): Promise<string> {
    if (!isAndroid()) return '';
    const order = JSON.stringify({ order_id: orderId, sku, price, desc });
    const isPaid = await new Promise<boolean>((resolve) => {
      NBNative.pendingPayments.set(orderId, resolve);
      if (!tryCallApp(activity('pay'), order)) NBNative.endPayment(orderId, false);
    });
    if (!isPaid) throw new Error('支付失败');
    return orderId;
  }

  private static endPayment(orderId = '', isPaid: boolean): void {
    NBNative.pendingPayments.get(orderId)?.(isPaid);
    NBNative.pendingPayments.delete(orderId);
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
  if (url) device.page?.open(url);
}
