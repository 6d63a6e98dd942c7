import { StartRefusal } from '#framework/boot/StartRefusal';
import { createInstance } from '#framework/classes/registry';
import { delayPromise } from '#framework/utils/GameUtils';
import { UnfinishedLogin } from './login/UnfinishedLogin';
import { WindowLogin } from './login/WindowLogin';

/**
 * Service of a store that limits the play time and spending of minors. Hosts with such a service register it as
 * "AntiAddictionBridge".
 */
export interface AntiAddictionBridge {
  onInit(isNew: boolean): void;
  setUserId(uid: string, callback: (accepted: boolean) => void): void;
  onEnterGame(): void;
  /** Prices are in fen. */
  checkPay(price: number, callback: (allowed: boolean) => void): void;
  submitPay(price: number): void;
}

const FEN_PER_YUAN = 100;
/** Seconds after which a payment counts as refused if the service has not answered. */
const PAYMENT_TIMEOUT_SECONDS = 60;

/** Checks real names, play time and spending of minors. Without a service of the store, everything is allowed. */
export class AntiAddictionFlow {
  private static bridge: AntiAddictionBridge | undefined;
  private static nameCheck = { uid: '', window: new WindowLogin<true>() };

  /**
   * Checks whether the player may play. Rejects if not, and with a `StartRefusal` if there is no answer in time. A late
   * answer then counts for the next check of this player.
   */
  static async start(uid: string, isNew: boolean): Promise<void> {
    AntiAddictionFlow.bridge ??= createInstance<object>('AntiAddictionBridge') as AntiAddictionBridge | undefined;
    const { bridge } = AntiAddictionFlow;
    if (!bridge) return;
    bridge.onInit(isNew);
    if (AntiAddictionFlow.nameCheck.uid !== uid) AntiAddictionFlow.nameCheck = { uid, window: new WindowLogin() };
    const refusal = 'The real-name check refused the player.';
    try {
      await AntiAddictionFlow.nameCheck.window.run(() => ask((callback) => bridge.setUserId(uid, callback), refusal));
    } catch (error) {
      throw error instanceof UnfinishedLogin
        ? new StartRefusal('UI_start_no_real_name', error, error.completed)
        : error;
    }
  }

  static countingPlayGameTime(): void {
    AntiAddictionFlow.bridge?.onEnterGame();
  }

  /** Checks whether the player may pay `price`, which is in yuan. Rejects if not, or if there is no answer in time. */
  static async checkPay(price: number): Promise<void> {
    const { bridge } = AntiAddictionFlow;
    if (!bridge) return;
    const fen = Math.round(price * FEN_PER_YUAN);
    const refusal = `A payment of ${price} yuan was refused.`;
    const timeout = delayPromise(PAYMENT_TIMEOUT_SECONDS).then(() => Promise.reject(new Error(refusal)));
    await Promise.race([ask((callback) => bridge.checkPay(fen, callback), refusal), timeout]);
  }

  /** Reports a payment to the service. `price` is in yuan. Call it when the server has confirmed the payment. */
  static submitPay(price: number): void {
    AntiAddictionFlow.bridge?.submitPay(Math.round(price * FEN_PER_YUAN));
  }
}

/** Runs a check of the service. Rejects with the text `refusal` if the answer is no. */
const ask = (check: (callback: (isAllowed: boolean) => void) => void, refusal: string): Promise<true> =>
  new Promise((resolve, reject) => {
    check((isAllowed) => (isAllowed ? resolve(true) : reject(new Error(refusal))));
  });
