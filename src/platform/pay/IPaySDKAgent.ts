import type { PayFailCode, PayOrderInfo } from './PayOrderInfo';
import type { PaySDKInfo } from './PaySDKInfo';

/** Starts payments of one channel. */
export interface IPaySDKAgent {
  readonly info?: PaySDKInfo;
  /** False: nothing can be sold here. */
  readonly canPay?: boolean;
  /** Told when the channel reports a payment; resolves when its goods were looked for. */
  paiedCall?: ((paid: boolean) => Promise<void>) | undefined;
  pay(order: PayOrderInfo, callback: (code: PayFailCode) => void): void;
  /** Takes up purchases that an earlier run left open. */
  warmUp?(): void;
  /** The game server has closed the order behind this one of the channel. */
  dispelOrder?(linkOrder: string): void;
  checkDispelOrder?(): void;
  isNativeH5Pay(): boolean;
  setUserId(uid: string): void;
}
