import type { EnPayPointType, RewardItem } from '#schema/pb';

/** What a feature wants to sell. */
export interface PayOrderInfo {
  readonly userId: string;
  readonly point_type: EnPayPointType;
  /** Row of the config table that describes the goods. */
  readonly pId: string | number;
  /** Price in yuan. */
  readonly price: number;
  readonly level: number;
  readonly propCount: number;
  readonly details: string;
  /** Name of the goods that is shown to the player, if it differs from `details`. */
  readonly title?: string | undefined;
  readonly time: number;
  /** Content of the goods, if the game chooses it. */
  readonly rewards?: readonly RewardItem[];
}

/** Result of the payment step. Goods are delivered by the list of paid orders, whatever this result is. */
export enum PayFailCode {
  None = 0,
  Cancel = 1,
  NetworkError = 2,
  AntiAddiction = 3,
  ConfigError = 4,
  /** The player pays outside of the game, or the result is not known yet. The list of paid orders will tell. */
  Elsewhere = 5,
}
