import { createInstance } from '#framework/classes/registry';
import { delayPromise } from '#framework/utils/GameUtils';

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
/** Seconds after which a check without an answer counts as refused. */
const TIMEOUT_SECONDS = { name: 600, payment: 60 };

/** Checks real names, play time and spending of minors. Without a service of the store, everything is allowed. */
export class AntiAddictionFlow {
  private static bridge: AntiAddictionBridge | undefined;

  /** Checks whether the player may play. Rejects if not. */
  static start(uid: string, isNew: boolean): Promise<void> {
    AntiAddictionFlow.bridge ??= createInstance<object>('AntiAddictionBridge') as AntiAddictionBridge | undefined;
    const { bridge } = AntiAddictionFlow;
    bridge?.onInit(isNew);
    const refusal = 'The real-name check refused the player.';
    return runCheck(bridge && ((callback) => bridge.setUserId(uid, callback)), refusal, TIMEOUT_SECONDS.name);
  }

  static countingPlayGameTime(): void {
    AntiAddictionFlow.bridge?.onEnterGame();
  }

  /** Checks whether the player may pay `price`, which is in yuan. Rejects if not. */
  static checkPay(price: number): Promise<void> {
    const { bridge } = AntiAddictionFlow;
    const fen = Math.round(price * FEN_PER_YUAN);
    const refusal = `A payment of ${price} yuan was refused.`;
    return runCheck(bridge && ((callback) => bridge.checkPay(fen, callback)), refusal, TIMEOUT_SECONDS.payment);
  }

  /** Reports a payment to the service. `price` is in yuan. Call it when the server has confirmed the payment. */
  static submitPay(price: number): void {
    AntiAddictionFlow.bridge?.submitPay(Math.round(price * FEN_PER_YUAN));
  }
}

type AsyncCheck = (callback: (isAllowed: boolean) => void) => void;

/** Runs a check. Rejects if the answer is no, or if there is no answer in time. */
function runCheck(check: AsyncCheck | undefined, refusal: string, timeoutSeconds: number): Promise<void> {
  if (!check) return Promise.resolve();
  return new Promise((resolve, reject) => {
    const refuse = () => reject(new Error(refusal));
    check((isAllowed) => (isAllowed ? resolve() : refuse()));
    void delayPromise(timeoutSeconds).then(refuse);
  });
}
