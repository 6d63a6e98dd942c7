import type { EnPayPointType, RewardItem } from '#schema/pb';

/** What a feature wants to sell. */
export interface PayOrderInfo {
  readonly userId: string;
  readonly point_type: EnPayPointType;
  /** The row of the config tables that describes the goods. */
  readonly pId: string | number;
  /** In yuan. */
  readonly price: number;
  readonly level: number;
  readonly propCount: number;
  readonly details: string;
  /** How the player reads it, where orders call it otherwise. */
  readonly title?: string | undefined;
  readonly time: number;
  /** Goods whose content the client puts together. */
  readonly rewards?: readonly RewardItem[];
}

/** How the payment step went. Goods never depend on it. */
export enum PayFailCode {
  None = 0,
  Cancel = 1,
  NetworkError = 2,
  AntiAddiction = 3,
  ConfigError = 4,
  /** The player pays outside of the game, or nobody knows yet: what comes of it shows with the orders. */
  Elsewhere = 5,
}
