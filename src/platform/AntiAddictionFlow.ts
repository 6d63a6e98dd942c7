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

/** Real names, play time and spending of minors. Where no service watches over them, everything is allowed. */
export class AntiAddictionFlow {
  private static bridge: AntiAddictionBridge | undefined;

  /** Rejects when the player may not play. */
  static start(uid: string, isNew: boolean): Promise<void> {
    const bridge = createInstance<object>('AntiAddictionBridge') as AntiAddictionBridge | undefined;
    AntiAddictionFlow.bridge = bridge;
    bridge?.onInit(isNew);
    return answer(bridge && ((callback) => bridge.setUserId(uid, callback)), 'The real-name check refused the player.');
  }

  static countingPlayGameTime(): void {
    AntiAddictionFlow.bridge?.onEnterGame();
  }

  /** In yuan; rejects when the payment is not allowed. */
  static checkPay(price: number): Promise<void> {
    const { bridge } = AntiAddictionFlow;
    const fen = Math.round(price * FEN);
    return answer(bridge && ((callback) => bridge.checkPay(fen, callback)), `A payment of ${price} yuan was refused.`);
  }

  /** In yuan; once the server has confirmed the payment. */
  static submitPay(price: number): void {
    AntiAddictionFlow.bridge?.submitPay(Math.round(price * FEN));
  }
}

function answer(ask: ((callback: (yes: boolean) => void) => void) | undefined, refusal: string): Promise<void> {
  if (!ask) return Promise.resolve();
  return new Promise((resolve, reject) => ask((yes) => (yes ? resolve() : reject(new Error(refusal)))));
}
