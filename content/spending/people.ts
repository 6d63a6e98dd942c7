/** How a simulated player plays and pays. */
export interface Habits {
  /** Length of each of the five daily sessions, in minutes. */
  readonly minutes: number;
  /**
   * Maximum number of videos that the player watches for energy each day. `boxes` is the number of gift boxes that they
   * open with videos each day.
   */
  readonly videos: number;
  readonly boxes: number;
  /** Highest price in diamonds that the player pays for an energy refill. */
  readonly refill: number;
  /** True if the player visits the store. */
  readonly store?: boolean;
  /** True if the player claims the rewards of passes, rankings and cards. */
  readonly events?: boolean;
  /** Special cards that the player buys, as ids in the table `hotsells`. */
  readonly cards?: readonly string[];
  readonly packs?: boolean;
  /** Diamonds that the player buys once a month, as an id in the table `shops`. */
  readonly bag?: string;
}

export interface Person extends Habits {
  /**
   * Name of the group to compare with. On average, a `Person` may get at most `maxRatio` times as many stars as that
   * group.
   */
  readonly comparedWith?: string;
  readonly maxRatio?: number;
}

/**
 * `maxRatio` for players who use the store and events, but pay nothing. `MAX_RATIO_STORE` is for players who use only
 * the store.
 */
const MAX_RATIO_FREE = 1.3;
const MAX_RATIO_STORE = 1.1;
/** Default value of `maxRatio`, for players who pay money. */
export const MAX_RATIO_PAYING = 1.8;

const nothing = { videos: 0, boxes: 0, refill: 0 };
const free = { store: true, events: true, videos: 2, boxes: 3, refill: 15 };
const all = {
  store: true,
  events: true,
  videos: 5,
  boxes: 6,
  refill: 40,
  cards: ['170003', '170005', '170020'],
  packs: true,
  bag: '1090066',
};

export const people: Readonly<Record<string, Person>> = {
  'board alone': { minutes: 8, ...nothing },
  'free store': { minutes: 8, ...free, events: false, comparedWith: 'board alone', maxRatio: MAX_RATIO_STORE },
  free: { minutes: 8, ...free, comparedWith: 'board alone', maxRatio: MAX_RATIO_FREE },
  'board alone, no energy left': { minutes: 12, ...nothing, refill: 15 },
  'free, no energy left': {
    minutes: 12,
    ...free,
    comparedWith: 'board alone, no energy left',
    maxRatio: MAX_RATIO_FREE,
  },
  'month card': { minutes: 10, ...free, refill: 25, cards: ['170003'], comparedWith: 'free' },
  everything: { minutes: 13, ...all, comparedWith: 'free' },
  'free, long evenings': { minutes: 20, ...free, videos: 5, boxes: 6, refill: 40 },
  'everything, long evenings': { minutes: 20, ...all, comparedWith: 'free, long evenings' },
};
