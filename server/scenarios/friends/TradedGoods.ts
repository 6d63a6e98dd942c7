import type { ResourceType } from '#framework/constants/ResourceDefine';
import type { EnMid } from '#schema/pb';
import type { Friend } from './Friend';

/** Amounts of resources that a player has received. */
export type ResourceAmounts = Partial<Record<ResourceType, number>>;

/** Returns a random whole number from 0 to `limit - 1`. */
export type Roll = (limit: number) => number;

/** Something that players own and the server changes, such as cards. Whatever fails, nothing may be lost or doubled. */
export interface TradedGoods {
  /** Types of requests that the server grants. The test can cut the connection before the response arrives. */
  readonly grants: readonly EnMid[];
  /** Adds the initial goods, if there are any, to the player's save. */
  begin(friend: Friend): void;
  /** Makes a player use these goods, alone or with another player. */
  deal(friend: Friend, other: Friend, roll: Roll): Promise<unknown>;
  /** Amounts by name. The test adds them up for all players, to check that nothing was lost or doubled. */
  countGoods(friend: Friend): Readonly<Record<string, number>>;
  /** Resources that the player has received for these goods. */
  receivedResources?(friend: Friend): ResourceAmounts;
}
