import type { PayFailCode, PayOrderInfo } from './PayOrderInfo';
import type { PaySDKInfo } from './PaySDKInfo';

/** Starts payments through one channel. */
export interface IPaySDKAgent {
  readonly info?: PaySDKInfo;
  /** False if the channel cannot take payments. */
  readonly canPay?: boolean;
  /** True if the player pays with credit. The server can then sell something without a payment window. */
  readonly usesCredit?: boolean;
  pay(order: PayOrderInfo, callback: (code: PayFailCode) => void): void;
  /** Called at the start of the game, but not before the first tutorial has ended. */
  warmUp?(): void;
  /** Tells the channel that an order was delivered. `linkOrder` is the id of the order at the channel. */
  dispelOrder?(linkOrder: string): void;
  checkDispelOrder?(): void;
  isNativeH5Pay(): boolean;
  setUserId(uid: string): void;
}
