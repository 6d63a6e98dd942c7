import type { EnRewardType, RewardItem } from '#schema/pb';
import type { SaveChange } from './SaveChange';

/** Puts one reward into the part of the save that knows its kind: `change.open(Part.X, XSchema)`. */
export type Taker = (change: SaveChange, reward: RewardItem) => void;

/**
 * What live events teach the server to give, by the kind of reward: `takers.set(EnRewardType.X, (change, reward) => ...)`
 * in the file with the event's requests. From then on packs, codes, mails and prizes can hold it.
 */
export const takers = new Map<EnRewardType, Taker>();
