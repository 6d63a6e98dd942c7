import type { ResourceType } from '#framework/ResourceDefine';
import type { EnMid } from '#schema/pb';
import type { Friend } from './Friend';

/** Amounts by the kind of resource. */
export type Goods = Partial<Record<ResourceType, number>>;

/** A chance out of so many: from 0, and below the limit. */
export type Roll = (limit: number) => number;

/** Something that friends hold and the server grants. Whatever gets lost on the way, there is never more or less of it. */
export interface Wares {
  /** To these requests the server can say yes, and nobody hears of it. */
  readonly grants: readonly EnMid[];
  /** Somebody gets what he begins with. */
  begin(friend: Friend): void;
  /** He does something with it, alone or with another one. */
  deal(friend: Friend, other: Friend, roll: Roll): Promise<unknown>;
  /** What he holds, by its name; all friends together keep it, in whatever form. */
  worth(friend: Friend): Readonly<Record<string, number>>;
  /** What it has paid him for that so far. */
  paid?(friend: Friend): Goods;
}
