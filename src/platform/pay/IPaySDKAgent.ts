import type { PayFailCode, PayOrderInfo } from './PayOrderInfo';
import type { PaySDKInfo } from './PaySDKInfo';

/** Starts payments through one channel. */
export interface IPaySDKAgent {
  readonly info?: PaySDKInfo;
  /** False if the channel cannot take payments. */
  readonly canPay?: boolean;
  /** Called when the channel reports a payment. Resolves when the paid orders were requested. */
  paiedCall?: ((paid: boolean) => Promise<void>) | undefined;
  pay(order: PayOrderInfo, callback: (code: PayFailCode) => void): void;
  /** Handles purchases that were unfinished when the game last ended. */
  warmUp?(): void;
  /** Tells the channel that the order with its id `linkOrder` was delivered. */
  dispelOrder?(linkOrder: string): void;
  checkDispelOrder?(): void;
  isNativeH5Pay(): boolean;
  setUserId(uid: string): void;
}
