import type { ResourceType } from '#framework/ResourceDefine';
import type { EnMid } from '#schema/pb';
import type { Friend } from './Friend';

/** Amounts by resource type. */
export type Goods = Partial<Record<ResourceType, number>>;

/** Returns a random whole number from 0 up to the limit, without the limit itself. */
export type Roll = (limit: number) => number;

/** Something that players own and the server grants or moves. Nothing may be lost or doubled, whatever fails. */
export interface TradedGoods {
  /** Requests whose response the test may lose after the server has granted them. */
  readonly grants: readonly EnMid[];
  /** Adds the initial goods, if there are any, to the player's save. */
  begin(friend: Friend): void;
  /** Makes a player use these goods, alone or with another player. */
  deal(friend: Friend, other: Friend, roll: Roll): Promise<unknown>;
  /** Amounts by name. The test adds them up for all players, to check that nothing was lost or doubled. */
  worth(friend: Friend): Readonly<Record<string, number>>;
  /** Resources that the player has received for these goods. */
  paid?(friend: Friend): Goods;
}
