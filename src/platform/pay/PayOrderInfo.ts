import type { EnPayPointType, RewardItem } from '#schema/pb';

/** Describes a purchase: the goods, their price and the player. */
export interface PayOrderInfo {
  readonly userId: string;
  readonly point_type: EnPayPointType;
  /** Id of the goods, such as "180030". */
  readonly pId: string | number;
  /** Price in yuan. */
  readonly price: number;
  readonly level: number;
  readonly propCount: number;
  readonly details: string;
  /** Name of the goods in the payment dialog. `details` by default. */
  readonly title?: string | undefined;
  readonly time: number;
  /** Rewards that are not fixed in the tables, such as cards that the player has chosen. */
  readonly rewards?: readonly RewardItem[];
}

/** Result of a payment. The game delivers only orders that the server lists as paid, whatever this result is. */
export enum PayFailCode {
  None = 0,
  Cancel = 1,
  NetworkError = 2,
  AntiAddiction = 3,
  ConfigError = 4,
  /** The player pays outside of the game, or the result is not known yet. */
  Elsewhere = 5,
  /** The player has not paid, because the goods of an earlier payment must arrive first. */
  GoodsPending = 6,
}
