import { PrefUtils } from '#framework/PrefUtils';

/** A building of the town, as the server tells of it. */
export interface Building {
  /** From 1, in the order of the way. */
  readonly roomId: number;
  /** Who holds the big gift; "" while it can be had. */
  readonly occupyUser: string;
  readonly bigReward: string;
  readonly freeReward: string;
  readonly occupyCost: number;
  readonly arriveCost: number;
}

/** One of the four in the town. */
export interface TownPlayer {
  readonly rankId: number;
  readonly userId: string;
  readonly userName: string;
  /** The building that he has reached. */
  readonly value: number;
  /** From 1: his place in the first list that named him. */
  readonly color: number;
  /** Buildings that he holds. */
  readonly flag: number;
}

export interface TownLook {
  readonly list: readonly Building[];
  /** The best first. */
  readonly rankList: readonly TownPlayer[];
}

const KEY = 'candy_match_data';
const NOTHING: TownLook = { list: [], rankList: [] };

/** As the player has seen the town last: what has happened since is shown by the cars. */
export const lastLook = {
  read(): TownLook {
    const { list, rankList } = PrefUtils.getObject<TownLook>(KEY);
    return Array.isArray(list) && Array.isArray(rankList) ? { list, rankList } : NOTHING;
  },
  keep(look: TownLook): void {
    PrefUtils.setObject(KEY, look);
  },
  forget(): void {
    lastLook.keep(NOTHING);
  },
};
