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
  /** Gives a player the initial items. */
  begin(friend: Friend): void;
  /** Makes a player use these goods, alone or with another player. */
  deal(friend: Friend, other: Friend, roll: Roll): Promise<unknown>;
  /** Amounts that the player owns or has spent, by name. */
  worth(friend: Friend): Readonly<Record<string, number>>;
  /** Resources that the player has received for these goods. */
  paid?(friend: Friend): Goods;
}
