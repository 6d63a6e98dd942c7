/** How somebody plays and pays. */
export interface Habits {
  /** Minutes of each of the five sessions. */
  readonly minutes: number;
  /** A day. */
  readonly videos: number;
  readonly boxes: number;
  /** He fills up his energy while that costs no more diamonds. */
  readonly refill: number;
  /** Takes what the store gives away. */
  readonly store?: boolean;
  /** Takes what passes, rankings and cards give to everybody. */
  readonly events?: boolean;
  /** The till's ids of cards that he buys. */
  readonly cards?: readonly string[];
  readonly packs?: boolean;
  /** Diamonds that he buys once a month. */
  readonly bag?: string;
}

export interface Person extends Habits {
  /** Whom he is compared with, and how much faster he may be. */
  readonly comparedWith?: string;
  readonly maxRatio?: number;
}

/** How much faster than without anything of it: about a quarter, when one plays until the energy is gone. */
const MAX_RATIO_FREE = 1.3;
const MAX_RATIO_STORE = 1.1;
/** How much faster than who pays nothing. */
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
