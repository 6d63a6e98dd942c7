import { delayPromise } from '#framework/GameUtils';
import { createInstance } from '#framework/registry';

/** A store's service against play and spending without measure; registered as "AntiAddictionBridge" where there is one. */
export interface AntiAddictionBridge {
  onInit(isNew: boolean): void;
  setUserId(uid: string, callback: (accepted: boolean) => void): void;
  onEnterGame(): void;
  /** Prices in fen. */
  checkPay(price: number, callback: (allowed: boolean) => void): void;
  submitPay(price: number): void;
}

const FEN = 100;
/** Seconds. Whoever is asked for his name has to find his papers first; the limits of spending are known at once. */
const PATIENCE = { name: 600, payment: 60 };

/** Real names, play time and spending of minors. Where no service watches over them, everything is allowed. */
export class AntiAddictionFlow {
  private static bridge: AntiAddictionBridge | undefined;

  /** Rejects when the player may not play. */
  static start(uid: string, isNew: boolean): Promise<void> {
    AntiAddictionFlow.bridge ??= createInstance<object>('AntiAddictionBridge') as AntiAddictionBridge | undefined;
    const { bridge } = AntiAddictionFlow;
    bridge?.onInit(isNew);
    const refusal = 'The real-name check refused the player.';
    return answer(bridge && ((callback) => bridge.setUserId(uid, callback)), refusal, PATIENCE.name);
  }

  static countingPlayGameTime(): void {
    AntiAddictionFlow.bridge?.onEnterGame();
  }

  /** In yuan; rejects when the payment is not allowed. */
  static checkPay(price: number): Promise<void> {
    const { bridge } = AntiAddictionFlow;
    const fen = Math.round(price * FEN);
    const refusal = `A payment of ${price} yuan was refused.`;
    return answer(bridge && ((callback) => bridge.checkPay(fen, callback)), refusal, PATIENCE.payment);
  }

  /** In yuan; once the server has confirmed the payment. */
  static submitPay(price: number): void {
    AntiAddictionFlow.bridge?.submitPay(Math.round(price * FEN));
  }
}

type Question = (callback: (yes: boolean) => void) => void;

/** No answer is a no. */
function answer(ask: Question | undefined, refusal: string, patience: number): Promise<void> {
  if (!ask) return Promise.resolve();
  return new Promise((resolve, reject) => {
    const refuse = () => reject(new Error(refusal));
    ask((yes) => (yes ? resolve() : refuse()));
    void delayPromise(patience).then(refuse);
  });
}
