import { PrefUtils } from '#framework/host/PrefUtils';

/** A building of the town, as sent by the server. */
export interface Building {
  /** Number of the building, starting at 1. The buildings are reached in this order. */
  readonly roomId: number;
  /** Id of the player who has the big reward. Empty if it is still available. */
  readonly occupyUser: string;
  readonly bigReward: string;
  readonly freeReward: string;
  readonly occupyCost: number;
  readonly arriveCost: number;
}

/** One of the four players in the match. */
export interface TownPlayer {
  readonly rankId: number;
  readonly userId: string;
  readonly userName: string;
  /** Number of the building that the player has reached. */
  readonly value: number;
  /** Number of the player's color, from 1 to 4. */
  readonly color: number;
  /** Number of big rewards that the player has exchanged candies for. */
  readonly flag: number;
}

export interface TownState {
  readonly list: readonly Building[];
  readonly rankList: readonly TownPlayer[];
}

const KEY = 'candy_match_data';
const EMPTY_TOWN: TownState = { list: [], rankList: [] };

/** Stores on the device what the town's page last showed of a running match: the buildings and the players. */
export const shownTownStore = {
  read(): TownState {
    const { list, rankList } = PrefUtils.getObject<TownState>(KEY);
    return Array.isArray(list) && Array.isArray(rankList) ? { list, rankList } : EMPTY_TOWN;
  },
  write(town: TownState): void {
    PrefUtils.setObject(KEY, town);
  },
  clear(): void {
    shownTownStore.write(EMPTY_TOWN);
  },
};
